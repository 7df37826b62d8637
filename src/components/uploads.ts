import { reactive } from 'vue'
import { localized } from '@/app/language'
import { choosePictures, chooseVideo, smallPicture, uploadFile, type PickedFile } from '@/platform/media'
import { showConfirm, showAlert, showErrorToast, showToast } from '@/utils/feedback'
import { isVideoUrl } from '@/utils/validators'

export interface Upload {
  /** What the strip shows: the file on the phone, or an address from before. */
  local: string
  /** Its picture for the strip, as soon as there is one. */
  small: string
  /** Where the server keeps it; empty until it does. */
  url: string
  video: boolean
  state: 'running' | 'done' | 'failed'
  /** Per cent sent. */
  progress: number
}

interface Options {
  max: number
  /** How many pictures one choice may add. */
  atOnce?: number
  /** Videos can be chosen in place of pictures. */
  videos?: boolean
}

const choice = (texts: string[]) =>
  new Promise<number>((resolve) =>
    uni.showActionSheet({
      itemList: texts,
      success: ({ tapIndex }) => resolve(tapIndex),
      fail: () => resolve(-1),
    }),
  )

/** Pictures or videos of a form: each is one record, so that what is removed, late or failed never mixes them up. */
export function useUploads({ max, atOnce = max, videos = false }: Options) {
  const running = new Map<Upload, { settled: Promise<void>; drop: () => void }>()
  let told: Promise<void> | undefined

  function send(upload: Upload): Promise<void> {
    Object.assign(upload, { state: 'running', progress: 0 })
    let drop = () => {}
    const dropped = new Promise<void>((resolve) => (drop = resolve))
    const sending = uploadFile(upload.local, (percent) => (upload.progress = percent), dropped).then(
      (url) => void Object.assign(upload, url ? { url, state: 'done' } : { state: 'failed' }),
      () => {
        upload.state = 'failed'
        // a lost connection fails them all, and says so once
        if (uploads.items.includes(upload))
          told ??= showAlert('错误', '上传失败').finally(() => (told = undefined))
      },
    )
    const settled = Promise.race([sending, dropped]).then(() => void running.delete(upload))
    running.set(upload, { settled, drop })
    return settled
  }

  function take(files: PickedFile[], video: boolean) {
    for (const file of files.slice(0, max - uploads.items.length)) {
      uploads.items.push({ local: file.path, small: '', url: '', video, state: 'running', progress: 0 })
      const upload = uploads.items[uploads.items.length - 1]
      if (!video) void smallPicture(file).then((small) => (upload.small = small))
      void send(upload)
    }
  }

  const uploads = reactive({
    items: [] as Upload[],
    max,

    /** Addresses to send with the form, in the order shown. */
    get urls(): string[] {
      return uploads.items.flatMap(({ url }) => url || [])
    },
    async add() {
      const video = videos && (await choice(['图片', '视频']))
      if (video === -1) return
      const isVideo = video === 1
      if (uploads.items.some((item) => item.video !== isVideo)) return showToast('图片视频不能混合上传')
      const free = max - uploads.items.length
      if (!free) return showErrorToast(isVideo ? `只能上传${max}个视频` : `只能上传${max}张图片`)
      take(isVideo ? await chooseVideo() : await choosePictures(Math.min(free, atOnce)), isVideo)
    },
    retry: (item: Upload) => send(item),
    remove(item: Upload) {
      uploads.items = uploads.items.filter((one) => one !== item)
      running.get(item)?.drop()
    },
    /** Resolves when nothing is on its way any more. */
    async settled() {
      while (running.size) await Promise.all([...running.values()].map(({ settled }) => settled))
    },
    /** A form waits for it before it is sent; false when the user wants to see to a failed one first. */
    async ready(): Promise<boolean> {
      await uploads.settled()
      const failed = uploads.items.filter(({ url }) => !url).length
      if (!failed) return true
      return showConfirm(
        localized('还没有传完', 'Not all uploaded'),
        localized(`有${failed}个文件上传失败，提交时不会带上。`, `${failed} failed and will not be sent.`),
        { confirmText: localized('仍要提交', 'Send'), cancelText: localized('返回重试', 'Back') },
      )
    },
    /** Starts over with files that the server has already. */
    reset(urls: string[] = []) {
      uploads.items = urls.map((url) => ({
        local: url,
        small: url,
        url,
        video: isVideoUrl(url),
        state: 'done',
        progress: 100,
      }))
    },
  })
  return uploads
}

export type Uploads = ReturnType<typeof useUploads>
