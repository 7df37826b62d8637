import { settings } from '@/settings'
import { savePicture } from './album'
import { localPicture } from './canvas'
import { isBrowser } from './host'
import { copyText } from './media'

export interface ShareCard {
  title: string
  /** A line below the title, where the other app shows one. */
  summary?: string
  /** A page of the app with its query: "pages/first/first?recommand=…". */
  path: string
  imageUrl?: string
}

async function shareInBrowser(data: ShareData): Promise<boolean> {
  try {
    await navigator.share(data)
    return true
  } catch {
    return false
  }
}

const pagePath = (path: string) => path.replace(/^\//, '')

/** Sends a card that opens a page of the app to a WeChat chat; a browser shares or copies the page's address. */
export function shareCard({ title, summary, path, imageUrl }: ShareCard): Promise<boolean> {
  if (isBrowser) {
    const url = `${location.origin}/#/${pagePath(path)}`
    return 'share' in navigator ? shareInBrowser({ title, text: summary, url }) : copyText(url, '链接已复制')
  }
  return new Promise((resolve) =>
    uni.share({
      provider: 'weixin',
      scene: 'WXSceneSession',
      type: 5,
      title,
      summary,
      imageUrl: imageUrl ?? '/static/static/images/vlmrlogo.png',
      miniProgram: {
        id: settings.wechatProgram,
        path: pagePath(path),
        type: 0,
        webUrl: settings.outside.default,
      },
      success: () => resolve(true),
      fail: () => resolve(false),
    }),
  )
}

/** Offers a picture to the other apps of the phone; a browser that can't saves it. */
export async function sharePicture(address: string): Promise<'shared' | 'saved' | 'failed'> {
  const file = await localPicture(address).catch(() => '')
  if (!file) return 'failed'
  if (isBrowser) {
    const content = await (await fetch(file)).blob()
    const data = { files: [new File([content], 'velmora.jpg', { type: content.type })] }
    if (navigator.canShare?.(data)) return (await shareInBrowser(data)) ? 'shared' : 'failed'
    return (await savePicture(file)) === 'saved' ? 'saved' : 'failed'
  }
  return new Promise((resolve) =>
    uni.shareWithSystem({
      type: 'image',
      imageUrl: file,
      success: () => resolve('shared'),
      fail: () => resolve('failed'),
    }),
  )
}
