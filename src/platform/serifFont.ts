import { settings } from '@/settings'

/** Loads the serif font in browsers. The phone app contains it, see `App.vue`. */
export function loadSerifFont() {
  uni.loadFontFace({
    global: true,
    family: 'siyuansongti',
    source: `url("${settings.mediaUrl}/fonts/SourceHanSerifCN-Regular-1.otf")`,
    success: () => console.log('字体文件加载成功'),
    fail: () => console.log('字体文件加载失败'),
  })
}
