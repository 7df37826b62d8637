import { settings } from '@/settings'
import { savePicture } from './album'
import { localPicture } from './canvas'
import { isBrowser } from './host'
import { copyText } from './media'

export interface ShareCard {
  title: string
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
export function shareCard({ title, path, imageUrl }: ShareCard): Promise<boolean> {
  if (isBrowser) {
    const url = `${location.origin}/#/${pagePath(path)}`
    return 'share' in navigator ? shareInBrowser({ title, url }) : copyText(url, '链接已复制')
  }
  return new Promise((resolve) =>
    uni.share({
      provider: 'weixin',
      scene: 'WXSceneSession',
      type: 5,
      title,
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

/** Offers a picture to the other apps of the phone. */
export async function sharePicture(address: string): Promise<boolean> {
  const file = await localPicture(address).catch(() => '')
  if (!file) return false
  if (isBrowser) {
    const content = await (await fetch(file)).blob()
    const data = { files: [new File([content], 'velmora.jpg', { type: content.type })] }
    return navigator.canShare?.(data) ? shareInBrowser(data) : (await savePicture(file)) === 'saved'
  }
  return new Promise((resolve) =>
    uni.shareWithSystem({
      type: 'image',
      imageUrl: file,
      success: () => resolve(true),
      fail: () => resolve(false),
    }),
  )
}
