import { reactive } from 'vue'
import { localized } from '@/app/language'
import { pickPictures, pickVideo, makeThumbnail, uploadFile, type PickedFile } from '@/platform/media'
import { showConfirm, showAlert, showErrorToast, showToast } from '@/utils/feedback'
import { session } from '@/utils/session'
import { isImageUrl, isVideoUrl } from '@/utils/validators'

export interface Upload {
  /** The local file, or the URL of an earlier upload. */
  path: string
  /** Small preview image; empty until it is generated. */
  thumbnail: string
  /** URL on the server; empty until the upload is complete. */
  url: string
  isVideo: boolean
  state: 'running' | 'done' | 'failed'
  /** Percentage of the file that has been sent. */
  progress: number
}

interface UploadOptions {
  /** Maximum number of pictures or videos in the form. */
  max: number
  maxPerPick?: number
  /** The user can also select videos, but can't mix them with pictures. */
  allowVideos?: boolean
}

/** Resolves with the index of the tapped text, or with -1 if the user cancels. */
const showActionSheet = (texts: string[]) =>
  new Promise<number>((resolve) =>
    uni.showActionSheet({
      itemList: texts,
      success: ({ tapIndex }) => resolve(tapIndex),
      fail: () => resolve(-1),
    }),
  )

/** The pictures or videos of a form. They are uploaded in the background as soon as the user has selected them. */
export function useUploads({ max, maxPerPick = max, allowVideos = false }: UploadOptions) {
  const runningUploads = new Map<Upload, { settled: Promise<void>; abort: () => void }>()
  let errorDialog: Promise<void> | undefined
  /** Error message of the upload that failed last. */
  let latestError = ''
  /** Cancels the submission of the form, which is waiting until all uploads have ended. */
  let cancelPendingSubmission: (() => void) | undefined

  function startUpload(upload: Upload): Promise<void> {
    Object.assign(upload, { state: 'running', progress: 0 })
    let abort = () => {}
    const whenAborted = new Promise<void>((resolve) => (abort = resolve))
    const transfer = uploadFile(upload.path, (percent) => (upload.progress = percent), whenAborted).then(
      (url) => void Object.assign(upload, { url, state: 'done' }),
      ({ message }: Error) => {
        upload.state = 'failed'
        latestError = message
        // if the user has already tapped the submit button, `confirmReady` reports the failure
        if (cancelPendingSubmission || !uploads.items.includes(upload)) return
        // if the connection is lost, all uploads fail, but only one dialog is shown
        errorDialog ??= showAlert('错误', message).finally(() => (errorDialog = undefined))
      },
    )
    const settled = Promise.race([transfer, whenAborted]).then(() => void runningUploads.delete(upload))
    runningUploads.set(upload, { settled, abort })
    return settled
  }

  function addFiles(files: PickedFile[], isVideo: boolean) {
    for (const file of files.slice(0, max - uploads.items.length)) {
      uploads.items.push({
        path: file.path,
        thumbnail: '',
        url: '',
        isVideo,
        state: 'running',
        progress: 0,
      })
      const upload = uploads.items[uploads.items.length - 1]
      if (!isVideo) void makeThumbnail(file).then((thumbnail) => (upload.thumbnail = thumbnail))
      void startUpload(upload)
    }
  }

  const uploads = reactive({
    items: [] as Upload[],
    max,

    /** URLs of the completed uploads, to be sent with the form. */
    get urls(): string[] {
      return uploads.items.flatMap(({ url }) => url || [])
    },
    async add() {
      const mediaTypeIndex = allowVideos && (await showActionSheet(['图片', '视频']))
      if (mediaTypeIndex === -1) return
      const isVideo = mediaTypeIndex === 1
      if (uploads.items.some((item) => item.isVideo !== isVideo)) return showToast('图片视频不能混合上传')
      const remainingCount = max - uploads.items.length
      if (!remainingCount) return showErrorToast(isVideo ? `只能上传${max}个视频` : `只能上传${max}张图片`)
      addFiles(
        isVideo ? await pickVideo() : await pickPictures(Math.min(remainingCount, maxPerPick)),
        isVideo,
      )
    },
    retry: (item: Upload) => startUpload(item),
    remove(item: Upload) {
      uploads.items = uploads.items.filter((otherUpload) => otherUpload !== item)
      runningUploads.get(item)?.abort()
    },
    async waitUntilSettled() {
      while (runningUploads.size)
        await Promise.all([...runningUploads.values()].map(({ settled }) => settled))
    },
    /** Call this when the user opens the form again. They may edit it, so an earlier tap no longer sends it. */
    onReopen() {
      if (!cancelPendingSubmission) return
      cancelPendingSubmission()
      cancelPendingSubmission = undefined
      showToast(
        localized('内容尚未提交，请检查后再次提交', 'Not sent yet. Please check the form and send it again'),
      )
    },
    /**
     * Call this before sending the form. Returns false if the user has opened the form again or signed out during the
     * uploads, or if an upload failed and the user wants to retry it first.
     */
    async confirmReady(): Promise<boolean> {
      const { lastUserId } = session
      const whenCancelled = new Promise<'cancelled'>(
        (resolve) => (cancelPendingSubmission = () => resolve('cancelled')),
      )
      if ((await Promise.race([whenCancelled, uploads.waitUntilSettled()])) === 'cancelled') return false
      cancelPendingSubmission = undefined
      // otherwise, the form would be sent in the name of the next user
      if (lastUserId && lastUserId !== session.lastUserId) return false
      const failedCount = uploads.items.filter(({ url }) => !url).length
      if (!failedCount) return true
      // in browsers, the question replaces the dialog with the error, which then never settles
      errorDialog = undefined
      return showConfirm(
        localized('还没有传完', 'Some uploads failed'),
        localized(
          `${latestError}。有${failedCount}个文件没有传完，提交时不会带上。`,
          `${failedCount} files could not be uploaded and will not be sent.`,
        ),
        { confirmText: localized('仍要提交', 'Send anyway'), cancelText: localized('返回重试', 'Back') },
      )
    },
    /** Replaces all items with files that are already on the server. */
    reset(urls: string[] = []) {
      uploads.items = urls.map((url) => ({
        path: url,
        thumbnail: url,
        url,
        // the name of the server can look like a video ending: "files.data.cn" contains ".dat"
        isVideo: isVideoUrl(url) && !isImageUrl(url),
        state: 'done',
        progress: 100,
      }))
    },
  })
  return uploads
}

export type Uploads = ReturnType<typeof useUploads>
