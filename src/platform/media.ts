import { apiTable } from '@/utils/apiTable'
import { showToast } from '@/utils/feedback'
import { requestPhotoAccess } from './album'
import { closeOnBack } from './backButton'
import { isBrowser } from './host'
import { stripPhotoMetadata } from './photo'

export type MediaSource = 'album' | 'camera'

export interface PickedFile {
  path: string
  /** Only available in a browser. */
  file?: Blob
  /** File name with extension. Paths in a browser don't contain it. */
  name: string
}

const getFileName = (path: string) => path.slice(path.lastIndexOf('/') + 1)

/**
 * Explains why nothing happens if the user has refused access to the camera, the microphone or the photo album, and offers
 * the settings. Android then reports "No Permission"; iPhones report "No filming permission" or "No microphone
 * permissions". All other errors mean that the user has cancelled.
 */
function onPickFailed({ errMsg }: { errMsg: string }) {
  if (/permission/i.test(errMsg))
    void requestPhotoAccess('您没有允许使用相机、麦克风或相册，请在手机设置中允许', '去设置')
}

/** Lets the user select or take pictures. Resolves with an empty list if they cancel. */
export function pickPictures(
  count = 1,
  sourceType: MediaSource[] = ['album', 'camera'],
): Promise<PickedFile[]> {
  return new Promise((resolve) =>
    uni.chooseImage({
      count,
      sizeType: ['original', 'compressed'],
      sourceType,
      success({ tempFilePaths, tempFiles }) {
        const files = (tempFiles as { name?: string }[] | undefined) ?? []
        resolve(
          [tempFilePaths].flat().map((path, i) => ({
            path,
            name: files[i]?.name ?? getFileName(path),
            file: isBrowser ? (files[i] as Blob) : undefined,
          })),
        )
      },
      fail(error) {
        onPickFailed(error)
        resolve([])
      },
    }),
  )
}

/** Scales a picture down in a web worker, because large pictures would block the page on the main thread. */
const thumbnailWorkerCode = `onmessage = async ({ data }) => {
  const picture = await createImageBitmap(data, { resizeWidth: 320, resizeQuality: 'medium' })
  const canvas = new OffscreenCanvas(picture.width, picture.height)
  canvas.getContext('2d').drawImage(picture, 0, 0)
  postMessage(await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.85 }))
}
onunhandledrejection = () => postMessage(null)`

/** Resolves with the URL of a small version of the picture. If the picture can't be scaled down, returns its own URL. */
export const makeThumbnail = ({ path, file }: PickedFile): Promise<string> =>
  new Promise((resolve) => {
    if (!file || typeof OffscreenCanvas === 'undefined') return resolve(path)
    const worker = new Worker(URL.createObjectURL(new Blob([thumbnailWorkerCode])))
    const finish = (thumbnail?: Blob | null) => {
      worker.terminate()
      resolve(thumbnail ? URL.createObjectURL(thumbnail) : path)
    }
    worker.onmessage = ({ data }: MessageEvent<Blob | null>) => finish(data)
    worker.onerror = () => finish()
    worker.postMessage(file)
  })

export function pickVideo(sourceType: MediaSource[] = ['album', 'camera']): Promise<PickedFile[]> {
  return new Promise((resolve) =>
    uni.chooseVideo({
      sourceType,
      success: ({ tempFilePath, name }) =>
        resolve([{ path: tempFilePath, name: name ?? getFileName(tempFilePath) }]),
      fail(error) {
        onPickFailed(error)
        resolve([])
      },
    }),
  )
}

/** Opens the picture viewer. `current` is the URL or the index of the first picture to show. */
export function previewPictures(urls: string[], current: number | string = 0) {
  uni.previewImage({ urls, current })
  // the phone's own viewer handles the back button itself
  if (isBrowser)
    closeOnBack(
      () => uni.closePreviewImage(),
      // the framework displays the viewer in this element, and doesn't report when the user closes it
      { isOpen: () => Boolean(document.getElementById('u-a-p')?.hasChildNodes()) },
    )
}

interface UploadReply {
  errno: number
  errmsg?: string
  data?: { url?: string }
}

function parseUploadReply(text: string): UploadReply | undefined {
  try {
    return JSON.parse(text) as UploadReply
  } catch {
    return undefined
  }
}

/**
 * Returns a copy of a JPEG photo without metadata such as its location. Returns undefined for other files, and on
 * phones, where only the path is available.
 */
async function removePhotoMetadata(path: string): Promise<File | undefined> {
  if (!isBrowser) return undefined
  const photo = await (await fetch(path)).blob()
  const { type } = photo
  return type === 'image/jpeg'
    ? new File([await stripPhotoMetadata(photo)], 'photo.jpg', { type })
    : undefined
}

/**
 * In a browser, an upload fails if it makes no progress for this time. Its total time is not limited, because a video can
 * take many minutes. Phones need no such limit, and Android reports progress only at the start.
 */
const MAX_UPLOAD_PAUSE_MS = 60_000

/**
 * Uploads a file. Resolves with its URL, or rejects with an error whose message can be shown to the user. The upload is
 * canceled when `whenAborted` resolves.
 */
export async function uploadFile(
  path: string,
  onProgress?: (percent: number) => void,
  whenAborted?: Promise<void>,
): Promise<string> {
  const file = await removePhotoMetadata(path).catch(() => undefined)
  return new Promise((resolve, reject) => {
    const fail = (reason?: string) => reject(new Error(reason ? `上传失败：${reason}` : '上传失败'))
    let pauseTimer: ReturnType<typeof setTimeout> | undefined
    const task = uni.uploadFile({
      url: apiTable.StorageUpload,
      // in a browser, the framework would otherwise cancel every upload after a minute
      ...(isBrowser ? { timeout: 24 * 60 * 60_000 } : {}),
      filePath: path,
      ...(file ? { file } : {}),
      name: 'file',
      success({ data }) {
        const reply = parseUploadReply(data)
        if (reply?.errno === 0 && reply.data?.url) resolve(reply.data.url)
        else fail(reply?.errmsg)
      },
      fail: () => fail(),
      complete: () => clearTimeout(pauseTimer),
    })
    const restartPauseTimer = () => {
      if (!isBrowser) return
      clearTimeout(pauseTimer)
      pauseTimer = setTimeout(() => {
        task?.abort()
        fail()
      }, MAX_UPLOAD_PAUSE_MS)
    }
    restartPauseTimer()
    task?.onProgressUpdate?.(({ progress }) => {
      restartPauseTimer()
      onProgress?.(progress)
    })
    void whenAborted?.then(() => task?.abort())
  })
}

/** Copies a text to the clipboard and shows a toast if that succeeds. */
export function copyText(text: string | number, message = '复制成功'): Promise<boolean> {
  return new Promise((resolve) =>
    uni.setClipboardData({
      data: String(text),
      showToast: false,
      success() {
        showToast(message)
        resolve(true)
      },
      fail: () => resolve(false),
    }),
  )
}
