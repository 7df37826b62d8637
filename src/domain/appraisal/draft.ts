import { effectScope, reactive, watch } from 'vue'
import { useUploads, type Upload } from '@/components/uploads'
import type { Region } from '@/domain/region/regions'
import { isValidMail, isValidPhone } from '@/utils/validators'
import type { AppraisalRow } from './records'

const blank = () => ({
  inputValue: '',
  size: '',
  location: '',
  phone: '',
  /** From the SMS. */
  code: '',
  mail: '',
  /** The terms are accepted. */
  checkSee: false,
})

export type Form = ReturnType<typeof blank>

/** The three views that every application needs, and as many more as the owner likes. */
const views = ['front', 'side', 'top', 'others'] as const
type View = (typeof views)[number]

/** A region as one text. Some districts lie right under their province. */
export function regionText({ provinceName, cityName, areaName }: Region) {
  const hasNoCity = cityName === provinceName || cityName === '县'
  return provinceName + (hasNoCity ? '' : cityName) + areaName
}

/** What is wrong with a form, in the order in which it is filled in. Photos on their way will do for now. */
export function faultOf(form: Form, photos: Record<View, { items: Pick<Upload, 'state'>[] }>) {
  const isMissing = ({ items: [photo] }: { items: Pick<Upload, 'state'>[] }) =>
    !photo || photo.state === 'failed'
  if (isMissing(photos.front)) return '请上传正视图'
  if (isMissing(photos.side)) return '请上传侧视图'
  if (isMissing(photos.top)) return '请上传俯视图'
  if (!form.inputValue.trim()) return '请输入说明'
  if (!form.size.trim()) return '请输入尺寸'
  if (!form.location) return '请选择地区'
  if (!isValidPhone(form.phone.trim())) return '手机格式错误'
  if (!form.code.trim()) return '请输入验证码'
  const mail = form.mail.trim()
  return mail && !isValidMail(mail) ? '邮箱格式错误' : undefined
}

interface Kept {
  form: Form
  urls: Record<View, string[]>
}

function contentOf({ pics, description, size, location, phone, email }: AppraisalRow): Kept {
  const [front = [], side = [], top = [], ...others] = pics.split(',').map((url) => [url])
  return {
    form: { ...blank(), inputValue: description, size, location, phone, mail: email ?? '' },
    urls: { front, side, top, others: others.flat() },
  }
}

function begin(key: string, filed?: AppraisalRow) {
  const kept = (uni.getStorageSync(key) as Kept | '') || (filed && contentOf(filed))
  const form = reactive(kept?.form ?? blank())
  const photos = {
    front: useUploads({ max: 1 }),
    side: useUploads({ max: 1 }),
    top: useUploads({ max: 1 }),
    others: useUploads({ max: Infinity, atOnce: 1 }),
  }
  if (kept) for (const view of views) photos[view].reset(kept.urls[view])

  const urls = () => Object.fromEntries(views.map((view) => [view, photos[view].urls])) as Kept['urls']
  const scope = effectScope(true)
  scope.run(() =>
    watch(
      (): Kept => ({ form: { ...form }, urls: urls() }),
      // a photo may arrive when its owner has signed out
      (content, before) => (!before || uni.getStorageSync(key)) && uni.setStorageSync(key, content),
      { immediate: true },
    ),
  )

  return {
    form,
    photos,
    /** The photos of an application that was sent, or may have been. */
    sent: '',
    get pictures(): Upload[] {
      return views.flatMap((view) => photos[view].items)
    },
    get pics(): string {
      return Object.values(urls()).flat().join(',')
    },
    end() {
      scope.stop()
      uni.removeStorageSync(key)
    },
  }
}

export type Draft = ReturnType<typeof begin>

const drafts = new Map<string, Draft>()

/**
 * What somebody has put into an application so far. It outlives its page, together with the photos on their way,
 * until it is sent or its owner signs out.
 */
export function openDraft(filed?: AppraisalRow): Draft {
  const key = `appraisalDraft${filed?.id ?? ''}`
  const open = drafts.get(key)
  if (open && uni.getStorageSync(key)) return open
  const draft = begin(key, filed)
  drafts.set(key, draft)
  return draft
}
