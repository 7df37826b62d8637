import { showConfirm, showAlert } from '@/utils/feedback'
import { localPicture } from './canvas'
import { isBrowser } from './host'

/** 'denied' while the user keeps the photo album from the app. */
type Saved = 'saved' | 'denied' | 'failed'

const allowed = () => uni.getAppAuthorizeSetting().albumAuthorized !== 'denied'

/** Puts a picture into the photo album; a browser downloads it. */
export async function savePicture(address: string): Promise<Saved> {
  try {
    const filePath = await localPicture(address)
    if (isBrowser) {
      const link = document.createElement('a')
      link.href = filePath
      link.download = 'velmora.jpg'
      link.click()
      return 'saved'
    }
    return await new Promise((resolve) =>
      uni.saveImageToPhotosAlbum({
        filePath,
        success: () => resolve('saved'),
        fail: () => resolve(allowed() ? 'failed' : 'denied'),
      }),
    )
  } catch {
    return 'failed'
  }
}

/** After a refusal: asks, opens the phone's settings, and tells on the user's return whether the album is open now. */
async function askForAlbum(question: string, confirmText?: string): Promise<boolean> {
  if (!confirmText) await showAlert('提示', question)
  else if (!(await showConfirm('提示', question, { confirmText }))) return false
  return new Promise((resolve) => {
    const back = () => {
      uni.offAppShow(back)
      resolve(allowed())
    }
    uni.openAppAuthorizeSetting({ success: () => uni.onAppShow(back), fail: () => resolve(false) })
  })
}

interface Question {
  question: string
  /** With it the user can decline. */
  confirmText?: string
}
const about: Question = {
  question: '您当前没有授权相册信息将无法正常保存图片，点击确定重新授权',
  confirmText: '去授权',
}

/** Saves a picture. While the album is closed to the app it asks for it: 'granted' when the next try can do it. */
export async function keepPicture(
  address: string,
  { question, confirmText } = about,
): Promise<Saved | 'granted'> {
  const outcome = await savePicture(address)
  return outcome === 'denied' && (await askForAlbum(question, confirmText)) ? 'granted' : outcome
}
