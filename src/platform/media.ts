import { apiTable } from '@/utils/apiTable'
import { showToast } from '@/utils/feedback'
import { isBrowser } from './host'
import { stripPhotoMetadata } from './photo'

export type Source = 'album' | 'camera'

export interface PickedFile {
  path: string
  /** A browser has the file itself. */
  file?: Blob
  /** File name with its ending; a browser's paths have none. */
  name: string
}

const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1)

/** Pictures that the user picks or takes; none when the picker is closed. */
export function choosePictures(count = 1, sourceType: Source[] = ['album', 'camera']): Promise<PickedFile[]> {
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
            name: files[i]?.name ?? nameOf(path),
            file: isBrowser ? (files[i] as Blob) : undefined,
          })),
        )
      },
      fail: () => resolve([]),
    }),
  )
}

/** Runs beside the page: making a large picture small takes as long as many frames. */
const shrink = `onmessage = async ({ data }) => {
  const picture = await createImageBitmap(data, { resizeWidth: 320, resizeQuality: 'medium' })
  const canvas = new OffscreenCanvas(picture.width, picture.height)
  canvas.getContext('2d').drawImage(picture, 0, 0)
  postMessage(await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.85 }))
}
onunhandledrejection = () => postMessage(null)`

/** A picked picture as a tile shows it; where it cannot be made small, the picture itself. */
export const smallPicture = ({ path, file }: PickedFile): Promise<string> =>
  new Promise((resolve) => {
    if (!file || typeof OffscreenCanvas === 'undefined') return resolve(path)
    const worker = new Worker(URL.createObjectURL(new Blob([shrink])))
    const end = (small?: Blob | null) => {
      worker.terminate()
      resolve(small ? URL.createObjectURL(small) : path)
    }
    worker.onmessage = ({ data }: MessageEvent<Blob | null>) => end(data)
    worker.onerror = () => end()
    worker.postMessage(file)
  })

export function chooseVideo(sourceType: Source[] = ['album', 'camera']): Promise<PickedFile[]> {
  return new Promise((resolve) =>
    uni.chooseVideo({
      sourceType,
      success: ({ tempFilePath, name }) =>
        resolve([{ path: tempFilePath, name: name ?? nameOf(tempFilePath) }]),
      fail: () => resolve([]),
    }),
  )
}

export const previewPictures = (urls: string[], current = 0) => uni.previewImage({ urls, current })

interface Stored {
  errno: number
  data?: { url?: string }
}

/** A photo as others may see it; nothing where the file goes as it is. Phones have its path only. */
async function plainPhoto(path: string): Promise<File | undefined> {
  if (!isBrowser) return undefined
  const photo = await (await fetch(path)).blob()
  const { type } = photo
  return type === 'image/jpeg'
    ? new File([await stripPhotoMetadata(photo)], 'photo.jpg', { type })
    : undefined
}

/**
 * Sends a file to the platform, unless it is `dropped` before it is there. Resolves with its address, or with nothing when the server refuses it;
 * rejects when the transfer fails or its reply cannot be read.
 */
export async function uploadFile(
  path: string,
  onProgress?: (percent: number) => void,
  dropped?: Promise<void>,
): Promise<string | undefined> {
  const file = await plainPhoto(path).catch(() => undefined)
  return new Promise((resolve, reject) => {
    const task = uni.uploadFile({
      url: apiTable.StorageUpload,
      filePath: path,
      ...(file ? { file } : {}),
      name: 'file',
      success({ data }) {
        try {
          const reply = JSON.parse(data) as Stored
          resolve(reply.errno === 0 ? reply.data?.url : undefined)
        } catch (error) {
          reject(error)
        }
      },
      fail: reject,
    })
    task?.onProgressUpdate?.(({ progress }) => onProgress?.(progress))
    void dropped?.then(() => task?.abort())
  })
}

/** Puts a text on the clipboard and says so. */
export function copyText(text: string | number, done = '复制成功'): Promise<boolean> {
  return new Promise((resolve) =>
    uni.setClipboardData({
      data: String(text),
      showToast: false,
      success() {
        showToast(done)
        resolve(true)
      },
      fail: () => resolve(false),
    }),
  )
}
