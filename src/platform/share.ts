import { settings } from '@/settings'
import { getThumbnailUrl } from '@/utils/mediaUrls'
import { savePicture } from './album'
import { downloadPicture } from './canvas'
import { isBrowser } from './host'
import { copyText } from './media'

export interface ShareCard {
  title: string
  /** Shown below the title if the other app supports it. */
  summary?: string
  /** Path of a page with its query: "pages/first/first?recommand=…". */
  path: string
  imageUrl?: string
}

const shareInBrowser = (data: ShareData): Promise<'shared' | 'cancelled' | 'failed'> =>
  navigator.share(data).then(
    () => 'shared',
    // browsers report an AbortError if the user closes the share menu
    ({ name }: Error) => (name === 'AbortError' ? 'cancelled' : 'failed'),
  )

const removeLeadingSlash = (path: string) => path.replace(/^\//, '')

/** Shares a link to a page in a WeChat chat. In a browser, the URL is shared or copied. */
export function shareCard({ title, summary, path, imageUrl }: ShareCard): Promise<boolean> {
  if (isBrowser) {
    const url = `${location.origin}/#/${removeLeadingSlash(path)}`
    return 'share' in navigator
      ? shareInBrowser({ title, text: summary, url }).then((outcome) => outcome === 'shared')
      : copyText(url, '链接已复制')
  }
  return new Promise((resolve) =>
    uni.share({
      provider: 'weixin',
      scene: 'WXSceneSession',
      type: 5,
      title,
      summary,
      // WeChat only accepts pictures below 128 KB
      imageUrl: imageUrl ? getThumbnailUrl(imageUrl) : '/static/static/images/vlmrlogo.png',
      miniProgram: {
        id: settings.miniProgramId,
        path: removeLeadingSlash(path),
        type: 0,
        webUrl: settings.externalPages.default,
      },
      success: () => resolve(true),
      fail: () => resolve(false),
    }),
  )
}

/**
 * Shares a picture in a WeChat chat. In a browser, the user chooses the app; browsers that don't support this save the
 * picture instead.
 */
export async function sharePicture(url: string): Promise<'shared' | 'saved' | 'cancelled' | 'failed'> {
  const file = await downloadPicture(url).catch(() => '')
  if (!file) return 'failed'
  if (isBrowser) {
    const pictureBlob = await (await fetch(file)).blob()
    const data = { files: [new File([pictureBlob], 'velmora.jpg', { type: pictureBlob.type })] }
    if (navigator.canShare?.(data)) return shareInBrowser(data)
    return (await savePicture(file)) === 'saved' ? 'saved' : 'failed'
  }
  // the phone's own share dialog can't send this file: Android allows only pictures from the photo album, and on iPhones,
  // WeChat requires a link
  return new Promise((resolve) =>
    uni.share({
      provider: 'weixin',
      scene: 'WXSceneSession',
      type: 2,
      imageUrl: file,
      success: () => resolve('shared'),
      fail: () => resolve('failed'),
    }),
  )
}
