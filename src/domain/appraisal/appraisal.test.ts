import { expect, test } from 'vitest'
import { serviceTexts } from '@/lang/serviceTexts'
import { validateAppraisal, formatRegion, type ApplicationFields } from './draft'
import { canCancel, toAppraisalView } from './view'
import type { AppraisalStatus } from './records'

test.each<
  [title: string, status: number, label: string, headline?: string, action?: string, isCancellable?: boolean]
>([
  ['shows a new application as under review', 101, '平台审核申请中', '您已提交鉴定申请', undefined, true],
  [
    'asks the applicant to wait for an appointment after the payment',
    102,
    '待预约鉴定时间',
    '待预约鉴定时间',
    undefined,
    true,
  ],
  ['does not allow cancelling while the findings are reviewed', 103, '待审核', '待审核'],
  [
    'shows the on-site appraisal as pending once the appointment has been arranged',
    104,
    '待鉴定',
    '待现场鉴定',
    undefined,
    true,
  ],
  ['offers to apply again after a rejection', 109, '审核未通过，已取消', '已取消鉴定', 'reapply'],
  [
    'asks for the fee of an accepted application',
    201,
    '已通过，请支付鉴定费',
    '已通过，请支付鉴定费',
    'pay',
    true,
  ],
  [
    'offers to correct an application if changes were requested',
    202,
    '请修改鉴定申请',
    '请修改鉴定申请',
    'amend',
    true,
  ],
  ['shows a completed appraisal as finished', 301, '已鉴定完毕', '已鉴定'],
  ['shows a cancelled application as cancelled', 302, '已取消', '已取消鉴定'],
  ['shows no status text for an unknown status', 999, '', undefined, undefined, true],
])('appraisal status: %s', (_, statusCode, label, headline, action, isCancellable = false) => {
  const status = statusCode as AppraisalStatus
  const view = toAppraisalView(status, serviceTexts.zh)
  expect([view.label, view.statusDetails?.[0], view.action, canCancel(status)]).toEqual([
    label,
    headline,
    action,
    isCancellable,
  ])
})

test.each([
  ['names province, city and district', '浙江省', '杭州市', '西湖区', '浙江省杭州市西湖区'],
  ['names a municipality only once', '上海市', '上海市', '黄浦区', '上海市黄浦区'],
  [
    'leaves out "县", which some regions have instead of a city name',
    '重庆市',
    '县',
    '城口县',
    '重庆市城口县',
  ],
])('formatRegion %s', (_, provinceName, cityName, areaName, regionText) => {
  expect(formatRegion({ provinceName, cityName, areaName, provinceId: 1, cityId: 2, areaId: 3 })).toBe(
    regionText,
  )
})

const validForm: ApplicationFields = {
  inputValue: '青花',
  size: '高 300',
  location: '上海市黄浦区',
  phone: '13800000001',
  code: '123456',
  mail: '',
  checkSee: true,
}
const uploadedPhoto = { items: [{ state: 'done' as const }] }
const photos = { front: uploadedPhoto, side: uploadedPhoto, top: uploadedPhoto, others: { items: [] } }

test.each<
  [
    title: string,
    changedFields: Partial<ApplicationFields>,
    changedPhotos: Partial<typeof photos>,
    validationError?: string,
  ]
>([
  ['accepts a complete application', {}, {}],
  [
    'accepts an application while a photo is being uploaded',
    {},
    { side: { items: [{ state: 'running' as never }] } },
  ],
  ['rejects an application without a photo from above', {}, { top: { items: [] } }, '请上传俯视图'],
  [
    'rejects an application with a failed upload',
    {},
    { side: { items: [{ state: 'failed' as never }] } },
    '请上传侧视图',
  ],
  ['rejects a description that contains only spaces', { inputValue: '  ' }, {}, '请输入说明'],
  ['rejects an invalid phone number', { phone: '12800000001', code: '' }, {}, '手机格式错误'],
  ['rejects an invalid email address', { mail: 'lin@velmora' }, {}, '邮箱格式错误'],
])('appraisal application: %s', (_, changedFields, changedPhotos, validationError) => {
  expect(validateAppraisal({ ...validForm, ...changedFields }, { ...photos, ...changedPhotos })).toBe(
    validationError,
  )
})
