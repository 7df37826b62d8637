import { showConfirm, showAlert } from '@/utils/feedback'
import { downloadPicture } from './canvas'
import { isBrowser } from './host'

/** 'denied': the user has not allowed the app to use the photo album. */
type SaveResult = 'saved' | 'denied' | 'failed'

function isAlbumAllowed(): boolean {
  const { albumAuthorized } = uni.getAppAuthorizeSetting()
  if (albumAuthorized) return albumAuthorized !== 'denied'
  // Android doesn't report `albumAuthorized`. The types of `checkPermission` lack the names of Android's permissions
  return plus.navigator.checkPermission('android.permission.READ_EXTERNAL_STORAGE' as never) === 'authorized'
}

/** Saves a picture in the phone's photo album. In a browser, the picture is downloaded. */
export async function savePicture(url: string): Promise<SaveResult> {
  try {
    const filePath = await downloadPicture(url)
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
        fail: () => resolve(isAlbumAllowed() ? 'failed' : 'denied'),
      }),
    )
  } catch {
    return 'failed'
  }
}

/**
 * Explains the missing permission and opens the phone's settings. Resolves when the user returns, with true if they
 * have allowed access.
 */
export async function requestPhotoAccess(question: string, confirmText?: string): Promise<boolean> {
  if (!confirmText) await showAlert('提示', question)
  else if (!(await showConfirm('提示', question, { confirmText }))) return false
  return new Promise((resolve) => {
    const onReturn = () => {
      uni.offAppShow(onReturn)
      resolve(isAlbumAllowed())
    }
    uni.openAppAuthorizeSetting({ success: () => uni.onAppShow(onReturn), fail: () => resolve(false) })
  })
}

interface PermissionDialog {
  question: string
  /** Text of the button that opens the settings, next to a cancel button. If missing, the only button is "OK". */
  confirmText?: string
}
const defaultDialog: PermissionDialog = {
  question: '您当前没有授权相册信息将无法正常保存图片，点击确定重新授权',
  confirmText: '去授权',
}

/**
 * Saves a picture in the photo album. If the app has no permission, it asks the user. 'granted' means that the user has
 * given the permission, but the picture is not saved yet.
 */
export async function savePictureWithPermission(
  url: string,
  { question, confirmText } = defaultDialog,
): Promise<SaveResult | 'granted'> {
  const result = await savePicture(url)
  return result === 'denied' && (await requestPhotoAccess(question, confirmText)) ? 'granted' : result
}
