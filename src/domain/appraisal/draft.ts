import { openDraft, type Draft, type DraftContent } from '@/components/draft'
import { useUploads, type Upload } from '@/components/uploads'
import type { Region } from '@/domain/region/useRegionPicker'
import { isValidEmail, isValidPhone } from '@/utils/validators'
import type { ApplicationRequest } from './requests'
import type { AppraisalRow } from './records'

const createEmptyForm = () => ({
  /** Description of the item. */
  inputValue: '',
  size: '',
  /** Region of the applicant. */
  location: '',
  phone: '',
  /** SMS code. */
  code: '',
  mail: '',
  /** Whether the user has accepted the terms. */
  checkSee: false,
})

export type ApplicationFields = ReturnType<typeof createEmptyForm>

/** The front, side and top view need one photo each. `others` takes any number of photos, or none. */
const photoSlots = ['front', 'side', 'top', 'others'] as const
type PhotoSlot = (typeof photoSlots)[number]

/**
 * Formats a region as one text. Some districts belong directly to a province: their `cityName` is left out, because it
 * only repeats the province or says "县" (county).
 */
export function formatRegion({ provinceName, cityName, areaName }: Region) {
  const belongsToProvince = cityName === provinceName || cityName === '县'
  return provinceName + (belongsToProvince ? '' : cityName) + areaName
}

/** Returns the first validation error, in the order of the fields. Photos that are still uploading are accepted. */
export function validateAppraisal(
  form: ApplicationFields,
  photos: Record<PhotoSlot, { items: Pick<Upload, 'state'>[] }>,
) {
  const isPhotoMissing = ({ items: [photo] }: { items: Pick<Upload, 'state'>[] }) =>
    !photo || photo.state === 'failed'
  if (isPhotoMissing(photos.front)) return '请上传正视图'
  if (isPhotoMissing(photos.side)) return '请上传侧视图'
  if (isPhotoMissing(photos.top)) return '请上传俯视图'
  if (!form.inputValue.trim()) return '请输入说明'
  if (!form.size.trim()) return '请输入尺寸'
  if (!form.location) return '请选择地区'
  if (!isValidPhone(form.phone.trim())) return '手机格式错误'
  if (!form.code.trim()) return '请输入验证码'
  const mail = form.mail.trim()
  return mail && !isValidEmail(mail) ? '邮箱格式错误' : undefined
}

export type ApplicationDraft = Draft<ApplicationFields, PhotoSlot>

const toDraftContent = ({
  pics,
  description,
  size,
  location,
  phone,
  email,
}: AppraisalRow): DraftContent<ApplicationFields, PhotoSlot> => {
  const [front = [], side = [], top = [], ...others] = pics.split(',').map((url) => (url ? [url] : []))
  return {
    form: { ...createEmptyForm(), inputValue: description, size, location, phone, mail: email ?? '' },
    urls: { front, side, top, others: others.flat() },
  }
}

const createEmptyContent = (): DraftContent<ApplicationFields, PhotoSlot> => ({
  form: createEmptyForm(),
  urls: { front: [], side: [], top: [], others: [] },
})

const createUploads = () => ({
  front: useUploads({ max: 1 }),
  side: useUploads({ max: 1 }),
  top: useUploads({ max: 1 }),
  others: useUploads({ max: Infinity, maxPerPick: 1 }),
})

/** Opens the draft of a new application or, with `submittedApplication`, of a correction to that application. */
export function openApplicationDraft(submittedApplication?: AppraisalRow): ApplicationDraft {
  const draft = openDraft(
    `appraisalDraft${submittedApplication?.id ?? ''}`,
    submittedApplication ? toDraftContent(submittedApplication) : createEmptyContent(),
    createUploads,
  )
  // the user has to confirm the phone number and the terms on each visit
  Object.assign(draft.form, { code: '', checkSee: false })
  return draft
}

export const getPhotos = ({ files }: ApplicationDraft): Upload[] =>
  photoSlots.flatMap((slot) => files[slot].items)

export const toApplicationRequest = (
  { form, files }: ApplicationDraft,
  categoryId: number,
): ApplicationRequest => ({
  authenticateType: categoryId,
  code: form.code.trim(),
  pics: photoSlots.flatMap((slot) => files[slot].urls).join(','),
  size: form.size.trim(),
  location: form.location,
  description: form.inputValue.trim(),
  phone: form.phone.trim(),
  email: form.mail.trim(),
})
