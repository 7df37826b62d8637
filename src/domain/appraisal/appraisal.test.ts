import { expect, test } from 'vitest'
import { serveInfo } from '@/lang/serveInfo'
import { validateAppraisal, regionText, type Fields } from './draft'
import { canCancel, toAppraisalView } from './face'
import type { AppraisalStatus } from './records'

test.each<[status: number, label: string, headline?: string, action?: string, cancels?: boolean]>([
  [101, '平台审核申请中', '您已提交鉴定申请', undefined, true],
  [102, '待预约鉴定时间', '待预约鉴定时间', undefined, true],
  [103, '待审核', '待审核'],
  [104, '待鉴定', '待现场鉴定', undefined, true],
  [109, '审核未通过，已取消', '已取消鉴定', 'reapply'],
  [201, '已通过，请支付鉴定费', '已通过，请支付鉴定费', 'pay', true],
  [202, '请修改鉴定申请', '请修改鉴定申请', 'amend', true],
  [301, '已鉴定完毕', '已鉴定'],
  [302, '已取消', '已取消鉴定'],
  [999, '', undefined, undefined, true],
])('an application at %i', (code, label, headline, action, cancels = false) => {
  const status = code as AppraisalStatus
  const face = toAppraisalView(status, serveInfo.zh)
  expect([face.label, face.banner?.[0], face.action, canCancel(status)]).toEqual([
    label,
    headline,
    action,
    cancels,
  ])
})

test.each([
  ['浙江省', '杭州市', '西湖区', '浙江省杭州市西湖区'],
  ['上海市', '上海市', '黄浦区', '上海市黄浦区'],
  ['重庆市', '县', '城口县', '重庆市城口县'],
])('the region %s %s %s', (provinceName, cityName, areaName, text) => {
  expect(regionText({ provinceName, cityName, areaName, provinceId: 1, cityId: 2, areaId: 3 })).toBe(text)
})

const form: Fields = {
  inputValue: '青花',
  size: '高 300',
  location: '上海市黄浦区',
  phone: '13800000001',
  code: '123456',
  mail: '',
  checkSee: true,
}
const there = { items: [{ state: 'done' as const }] }
const photos = { front: there, side: there, top: there, others: { items: [] } }

test.each<[what: string, change: Partial<Fields>, views: Partial<typeof photos>, fault?: string]>([
  ['whole', {}, {}],
  ['with a photo on its way', {}, { side: { items: [{ state: 'running' as never }] } }],
  ['without a top view', {}, { top: { items: [] } }, '请上传俯视图'],
  ['with a photo that failed', {}, { side: { items: [{ state: 'failed' as never }] } }, '请上传侧视图'],
  ['with blanks only', { inputValue: '  ' }, {}, '请输入说明'],
  ['with a wrong number', { phone: '12800000001', code: '' }, {}, '手机格式错误'],
  ['with half an address', { mail: 'lin@velmora' }, {}, '邮箱格式错误'],
])('a form %s', (_, change, views, fault) => {
  expect(validateAppraisal({ ...form, ...change }, { ...photos, ...views })).toBe(fault)
})
