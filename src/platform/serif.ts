import { settings } from '@/settings'

/** Loads the serif face: in a browser for the whole app, on phones for the page on screen, since each has a view of its own. */
export function loadSerif() {
  uni.loadFontFace({
    global: true,
    family: 'siyuansongti',
    source: `url("${settings.media}/fonts/SourceHanSerifCN-Regular-1.otf")`,
    success: () => console.log('字体文件加载成功'),
    fail: () => console.log('字体文件加载失败'),
  })
}
