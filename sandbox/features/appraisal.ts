import { AppraisalStatus, type AppraisalRow } from '@/domain/appraisal/records'
import { NoticeType } from '@/domain/notice/records'
import { isValidPhone } from '@/utils/validators'
import { createPayment } from '../core/cashier'
import {
  defineControls,
  paginate,
  reject,
  defineEndpoints,
  requireUser,
  type Fields,
} from '../core/endpoints'
import type { User } from '../core/users'
import { schedule, DAY, createState, HOUR, MINUTE, nextId, now, formatServerTime } from '../core/state'
import { moneyText } from '../certificates'
import { artUrl, categoryById, fen } from './products'
import { notify } from './notices'
import { spendSms } from './sms'

const REFUSED = 700

const { filed, refused, sentBack, accepted, toBook, toAppraise, inReview, appraised, cancelled } =
  AppraisalStatus

interface Application extends Omit<AppraisalRow, 'pics' | 'typeString'> {
  userId: number
  money: number
  /** Addresses, or art keys of the demo's own. */
  pics: string[]
  cancelReason?: string
  /** The owner wants the platform to sell the piece. */
  sale?: boolean
}

const closed: AppraisalStatus[] = [refused, appraised, cancelled]
const isFixed = ({ status }: Application) => closed.includes(status) || status === inReview

/** What the experts can do at each stage, and with which words. */
const steps: Partial<
  Record<AppraisalStatus, Partial<Record<AppraisalStatus, [title: string, text: string]>>>
> = {
  [filed]: {
    [accepted]: ['鉴定申请已通过', '请支付鉴定费，客服随后与您预约现场鉴定时间。'],
    [sentBack]: ['鉴定申请需要修改', '请补拍底足与款识的清晰照片，并注明藏品的重量。'],
    [refused]: ['鉴定申请未通过', '您的藏品不在本中心的鉴定范围内。'],
  },
  [toBook]: { [toAppraise]: ['现场鉴定时间已确定', '请携带藏品按预定时间前往鉴定中心。'] },
  [toAppraise]: { [inReview]: ['鉴定意见正在复核', '复核完成后即出具鉴定报告。'] },
  [inReview]: { [appraised]: ['鉴定已完成', '请携带藏品受理单到鉴定中心领取鉴定报告。'] },
}

const next: Partial<Record<AppraisalStatus, AppraisalStatus>> = {
  [filed]: accepted,
  [toBook]: toAppraise,
  [toAppraise]: inReview,
  [inReview]: appraised,
}

const pages = '/blockChain/pages/blockChainJdpg'

function move(
  application: Application,
  status: AppraisalStatus,
  { money, remark }: { money?: number; remark?: string } = {},
) {
  const words = steps[application.status]?.[status]
  if (!words) return false
  const [title, text] = words
  application.status = status
  if (money) application.money = money
  if (status === sentBack) application.auditingDesc = remark ?? text
  if (status === appraised) application.authenticateTime = formatServerTime(now())
  const to = status === accepted ? 'paymentOfAppraisalFee' : 'appraisalDetails'
  notify(application.userId, NoticeType.system, {
    title,
    message: remark ?? text,
    link: `${pages}/${to}/${to}?id=${application.id}`,
  })
  leaveToExperts(application)
  return true
}

/** In the demo the experts go on by themselves after a while. */
function leaveToExperts(application: Application) {
  const { status } = application
  const then = next[status]
  if (then) schedule(now() + 2 * MINUTE, () => application.status === status && move(application, then))
}

type Seed = [
  status: AppraisalStatus,
  category: number,
  art: string,
  description: string,
  size: string,
  location: string,
  more?: Partial<Application>,
]

const seeds: Seed[] = [
  [
    filed,
    2101,
    'porcelain-540',
    '青花缠枝莲纹梅瓶，釉面温润，重约 2.6 公斤，家传三代。',
    '高 342，口径 61',
    '浙江省杭州市西湖区',
  ],
  [
    sentBack,
    2126,
    'jade-51',
    '黄玉手镯，重 58 克，内侧有一处天然绵纹。',
    '外径 76，内径 58',
    '浙江省杭州市西湖区',
    { auditingDesc: '侧视图光线偏暗，看不清绵纹走向。请在自然光下重拍侧视图，并补一张内侧的细节图。' },
  ],
  [
    accepted,
    2120,
    'bronze-80',
    '兽面纹三足圆鼎，通体绿锈，重约 5.1 公斤。',
    '高 248，口径 210',
    '上海市黄浦区',
    { money: 4600 },
  ],
  [
    toBook,
    2101,
    'porcelain-183',
    '甜白釉赏瓶，釉色匀净，底书双圈款。',
    '高 388，腹径 196',
    '江苏省苏州市姑苏区',
    { money: 4000 },
  ],
  [
    toAppraise,
    2126,
    'jade-148',
    '翡翠山子，阳绿带飘花，连座。',
    '长 186，高 112',
    '上海市静安区',
    { money: 5200 },
  ],
  [
    inReview,
    2120,
    'bronze-196',
    '冲耳乳足炉，栗壳色皮壳，底有三字款。',
    '高 92，口径 128',
    '浙江省宁波市海曙区',
    { money: 4000 },
  ],
  [
    appraised,
    2101,
    'porcelain-361',
    '祭红釉玉壶春瓶，撇口细颈，釉面有自然橘皮纹。',
    '高 296，口径 82',
    '浙江省杭州市西湖区',
    { money: 4800 },
  ],
  [
    refused,
    2132,
    'furniture-24',
    '黄花梨圈椅一对，其中一把扶手后配。',
    '高 996，宽 612',
    '浙江省杭州市西湖区',
  ],
  [
    cancelled,
    2111,
    'ink-54',
    '《湿云出岫》立轴，纸本，有三方鉴藏印。',
    '纵 1320，横 660',
    '浙江省杭州市西湖区',
    { cancelReason: '近期没时间' },
  ],
]

const paidBy = (time: number) => ({ payId: `AP${time}`, payTime: formatServerTime(time) })

export const applications = createState(() =>
  seeds.map(([status, authenticateType, art, description, size, location, more], place): Application => {
    const applied = now() - (place * 5 + 1) * DAY - 3 * HOUR
    const isPaid = [toBook, toAppraise, inReview, appraised].some((one) => one === status)
    return {
      id: 901 + place,
      userId: 1,
      status,
      authenticateType,
      pics: ['', '-2', '-3', '-1', ...(status === sentBack ? ['-4'] : [])].map((view) => art + view),
      size,
      location,
      description,
      phone: '13800000001',
      email: place % 2 ? null : 'lin@velmora.example',
      authenticateSn: `${formatServerTime(applied).slice(0, 10).replaceAll('-', '')}${10_017 + place * 31}`,
      applyTime: formatServerTime(applied),
      auditingDesc: '',
      authenticateTime: status === appraised ? formatServerTime(applied + 9 * DAY) : '',
      money: 0,
      ...(isPaid ? paidBy(applied + DAY) : { payId: '', payTime: '' }),
      ...more,
    }
  }),
)

const row = (application: Application, origin: string): AppraisalRow => ({
  ...application,
  typeString: categoryById(application.authenticateType)?.name ?? '',
  pics: application.pics.map((one) => (one.includes('/') ? one : artUrl(origin, one))).join(','),
})

const applicationOf = (user: User, id: unknown) =>
  applications.value.find((one) => one.userId === user.id && one.id === Number(id))

/** Why an application is not taken. */
function faultOf({ authenticateType, code, pics, size, location, description, phone }: Fields) {
  if (!categoryById(authenticateType)) return '请选择鉴定类别'
  if (String(pics).split(',').filter(Boolean).length < 3) return '请上传三张照片'
  if (!size || !location || !description) return '请填写完整的藏品信息'
  if (!isValidPhone(String(phone))) return '手机格式错误'
  return spendSms(phone, code) ? undefined : '验证码错误'
}

const contentOf = (input: Fields) => ({
  authenticateType: Number(input.authenticateType),
  pics: String(input.pics).split(','),
  size: String(input.size),
  location: String(input.location),
  description: String(input.description),
  phone: String(input.phone),
  email: String(input.email ?? '') || null,
})

defineEndpoints({
  'authenticate/add': requireUser(({ input, user }) => {
    const fault = faultOf(input)
    if (fault) return reject(REFUSED, fault)
    const id = nextId()
    const applied = formatServerTime(now())
    const application: Application = {
      id,
      userId: user.id,
      status: filed,
      authenticateSn: `${applied.slice(0, 10).replaceAll('-', '')}${10_000 + id}`,
      applyTime: applied,
      auditingDesc: '',
      authenticateTime: '',
      money: 4000,
      payId: '',
      payTime: '',
      ...contentOf(input),
    }
    applications.value.unshift(application)
    leaveToExperts(application)
  }),
  'authenticate/update': requireUser(({ input, user }) => {
    const application = applicationOf(user, input.id)
    if (application?.status !== sentBack) return reject(REFUSED, '该申请无需修改')
    const fault = faultOf(input)
    if (fault) return reject(REFUSED, fault)
    Object.assign(application, { status: filed, auditingDesc: '', ...contentOf(input) })
    leaveToExperts(application)
  }),
  'authenticate/get': requireUser(({ input, user, origin }) => {
    const application = applicationOf(user, input.id)
    return application ? row(application, origin) : reject(REFUSED, '鉴定申请不存在')
  }),
  'authenticate/list': requireUser(({ input, user, origin }) => {
    const isClosed = Number(input.type) === 1
    const mine = applications.value.filter(
      (one) => one.userId === user.id && closed.includes(one.status) === isClosed,
    )
    const { rows, totalPages } = paginate(mine, { ...input, size: input.pageSize })
    return { list: rows.map((one) => row(one, origin)), totalPages }
  }),
  'authenticate/cancel': requireUser(({ input, user }) => {
    const application = applicationOf(user, input.id)
    if (!application || isFixed(application) || !input.cancelReason) return reject(REFUSED, '该申请不能取消')
    Object.assign(application, { status: cancelled, cancelReason: input.cancelReason })
    if (application.payId)
      notify(user.id, NoticeType.system, {
        title: '鉴定已取消',
        message: `鉴定费 ${moneyText(fen(application.money))} 已按原支付方式退回。`,
        link: `${pages}/appraisalDetails/appraisalDetails?id=${application.id}`,
      })
  }),
  'authenticate/prepay': requireUser(({ input, user }) => {
    const application = applicationOf(user, input.id)
    if (application?.payId) return reject(REFUSED, '鉴定费已支付')
    if (application?.status !== accepted) return reject(REFUSED, '该申请暂不需要支付')
    const { money, authenticateSn } = application
    return createPayment(input, `鉴定费 ${authenticateSn}`, money.toFixed(2), () => {
      if (application.status !== accepted || application.money !== money) return false
      Object.assign(application, { status: toBook, sale: String(input.sale) === 'true', ...paidBy(now()) })
      leaveToExperts(application)
    })
  }),
})

defineControls({
  /** What the experts do with an application, by default the newest: {id, status, money, remark}. */
  appraise({ id, status, ...more }) {
    const application = id ? applications.value.find((one) => one.id === Number(id)) : applications.value[0]
    if (!application || !move(application, status as AppraisalStatus, more))
      throw new Error(`application ${application?.id} at ${application?.status} cannot go to ${status}`)
    return application
  },
  /** What the platform holds of applications, newest first. */
  applications: () => applications.value,
})
