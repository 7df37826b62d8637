import { openDraft, type Draft, type DraftContent } from '@/components/draft'
import { useUploads, type Upload } from '@/components/uploads'
import type { Region } from '@/domain/region/regions'
import { isValidMail, isValidPhone } from '@/utils/validators'
import type { Wish } from './calls'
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

export type Fields = ReturnType<typeof blank>

/** The three views that every application needs, and as many more as the owner likes. */
const views = ['front', 'side', 'top', 'others'] as const
type View = (typeof views)[number]

/** A region as one text. Some districts lie right under their province. */
export function regionText({ provinceName, cityName, areaName }: Region) {
  const hasNoCity = cityName === provinceName || cityName === '县'
  return provinceName + (hasNoCity ? '' : cityName) + areaName
}

/** What is wrong with a form, in the order in which it is filled in. Photos on their way will do for now. */
export function validateAppraisal(form: Fields, photos: Record<View, { items: Pick<Upload, 'state'>[] }>) {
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

export type Application = Draft<Fields, View>

const contentOf = ({
  pics,
  description,
  size,
  location,
  phone,
  email,
}: AppraisalRow): DraftContent<Fields, View> => {
  const [front = [], side = [], top = [], ...others] = pics.split(',').map((url) => (url ? [url] : []))
  return {
    form: { ...blank(), inputValue: description, size, location, phone, mail: email ?? '' },
    urls: { front, side, top, others: others.flat() },
  }
}

const none = (): DraftContent<Fields, View> => ({
  form: blank(),
  urls: { front: [], side: [], top: [], others: [] },
})

const slots = () => ({
  front: useUploads({ max: 1 }),
  side: useUploads({ max: 1 }),
  top: useUploads({ max: 1 }),
  others: useUploads({ max: Infinity, atOnce: 1 }),
})

/** An application as far as it is written, or the correction of one that was filed. */
export function openApplication(filed?: AppraisalRow): Application {
  const draft = openDraft(`appraisalDraft${filed?.id ?? ''}`, filed ? contentOf(filed) : none(), slots)
  // each visit confirms the phone and the terms anew
  Object.assign(draft.form, { code: '', checkSee: false })
  return draft
}

export const picturesOf = ({ files }: Application): Upload[] => views.flatMap((view) => files[view].items)

/** The application as it is sent. */
export const wishOf = ({ form, files }: Application, category: number): Wish => ({
  authenticateType: category,
  code: form.code.trim(),
  pics: views.flatMap((view) => files[view].urls).join(','),
  size: form.size.trim(),
  location: form.location,
  description: form.inputValue.trim(),
  phone: form.phone.trim(),
  email: form.mail.trim(),
})
