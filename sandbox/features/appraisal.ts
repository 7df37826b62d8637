import { AppraisalStatus, type AppraisalRow } from '@/domain/appraisal/records'
import { NoticeType } from '@/domain/notice/records'
import { isValidPhone } from '@/utils/validators'
import { createPayment } from '../core/cashier'
import {
  REJECTED,
  defineControls,
  paginate,
  reject,
  defineEndpoints,
  requireUser,
  type JsonObject,
} from '../core/endpoints'
import type { User } from '../core/users'
import { schedule, DAY, createState, HOUR, MINUTE, nextId, now, formatServerTime } from '../core/state'
import { formatMoney } from '../certificates'
import { getArtUrl, findCategoryById, toFen } from './products'
import { notify } from './notices'
import { redeemSmsCode } from './sms'

const {
  submitted,
  rejected,
  changesRequested,
  accepted,
  awaitingAppointment,
  awaitingAppraisal,
  inReview,
  appraised,
  cancelled,
} = AppraisalStatus

interface Application extends Omit<AppraisalRow, 'pics' | 'typeString'> {
  userId: number
  /** Appraisal fee in yuan. */
  money: number
  /** URLs of uploaded pictures, or image keys for demo data. */
  pictures: string[]
  cancelReason?: string
  /** Whether the owner wants the platform to sell the item after the appraisal. */
  wantsToSell?: boolean
}

const closedStatuses: AppraisalStatus[] = [rejected, appraised, cancelled]
const isTooLateToCancel = ({ status }: Application) => closedStatuses.includes(status) || status === inReview

/** Notices to the user, by the old and the new status of the application. */
const noticesByStatusChange: Partial<
  Record<AppraisalStatus, Partial<Record<AppraisalStatus, [title: string, text: string]>>>
> = {
  [submitted]: {
    [accepted]: ['鉴定申请已通过', '请支付鉴定费，客服随后与您预约现场鉴定时间。'],
    [changesRequested]: ['鉴定申请需要修改', '请补拍底足与款识的清晰照片，并注明藏品的重量。'],
    [rejected]: ['鉴定申请未通过', '您的藏品不在本中心的鉴定范围内。'],
  },
  [awaitingAppointment]: {
    [awaitingAppraisal]: ['现场鉴定时间已确定', '请携带藏品按预定时间前往鉴定中心。'],
  },
  [awaitingAppraisal]: { [inReview]: ['鉴定意见正在复核', '复核完成后即出具鉴定报告。'] },
  [inReview]: { [appraised]: ['鉴定已完成', '请携带藏品受理单到鉴定中心领取鉴定报告。'] },
}

const nextStatusByStatus: Partial<Record<AppraisalStatus, AppraisalStatus>> = {
  [submitted]: accepted,
  [awaitingAppointment]: awaitingAppraisal,
  [awaitingAppraisal]: inReview,
  [inReview]: appraised,
}

const pagesFolder = '/blockChain/pages/blockChainJdpg'

function setStatus(
  application: Application,
  status: AppraisalStatus,
  { money, remark }: { money?: number; remark?: string } = {},
) {
  const notice = noticesByStatusChange[application.status]?.[status]
  if (!notice) return false
  const [title, text] = notice
  application.status = status
  if (money) application.money = money
  if (status === changesRequested) application.auditingDesc = remark ?? text
  if (status === appraised) application.authenticateTime = formatServerTime(now())
  const page = status === accepted ? 'paymentOfAppraisalFee' : 'appraisalDetails'
  notify(application.userId, NoticeType.system, {
    title,
    message: remark ?? text,
    link: `${pagesFolder}/${page}/${page}?id=${application.id}`,
  })
  scheduleNextStatus(application)
  return true
}

/** The appraisal fee in yuan, unless the experts set another one. */
const STANDARD_FEE = 4000

function scheduleNextStatus(application: Application) {
  const { status } = application
  const nextStatus = nextStatusByStatus[status]
  if (nextStatus)
    schedule(now() + 2 * MINUTE, () => application.status === status && setStatus(application, nextStatus))
}

type ApplicationDefinition = [
  status: AppraisalStatus,
  category: number,
  imageKey: string,
  description: string,
  size: string,
  location: string,
  otherFields?: Partial<Application>,
]

const applicationDefinitions: ApplicationDefinition[] = [
  [
    submitted,
    2101,
    'porcelain-540',
    '青花缠枝莲纹梅瓶，釉面温润，重约 2.6 公斤，家传三代。',
    '高 342，口径 61',
    '浙江省杭州市西湖区',
  ],
  [
    changesRequested,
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
    awaitingAppointment,
    2101,
    'porcelain-183',
    '甜白釉赏瓶，釉色匀净，底书双圈款。',
    '高 388，腹径 196',
    '江苏省苏州市姑苏区',
    { money: 4000 },
  ],
  [
    awaitingAppraisal,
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
    rejected,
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

const createFeePayment = (time: number) => ({ payId: `AP${time}`, payTime: formatServerTime(time) })

export const applications = createState(() =>
  applicationDefinitions.map(
    ([status, authenticateType, imageKey, description, size, location, otherFields], index): Application => {
      const applyTime = now() - (index * 5 + 1) * DAY - 3 * HOUR
      const isPaid = [awaitingAppointment, awaitingAppraisal, inReview, appraised].some(
        (paidStatus) => paidStatus === status,
      )
      return {
        id: 901 + index,
        userId: 1,
        status,
        authenticateType,
        pictures: ['', '-2', '-3', '-1', ...(status === changesRequested ? ['-4'] : [])].map(
          (viewSuffix) => imageKey + viewSuffix,
        ),
        size,
        location,
        description,
        phone: '13800000001',
        email: index % 2 ? null : 'lin@velmora.test',
        authenticateSn: `${formatServerTime(applyTime).slice(0, 10).replaceAll('-', '')}${10_017 + index * 31}`,
        applyTime: formatServerTime(applyTime),
        auditingDesc: '',
        authenticateTime: status === appraised ? formatServerTime(applyTime + 9 * DAY) : '',
        money: STANDARD_FEE,
        ...(isPaid ? createFeePayment(applyTime + DAY) : { payId: '', payTime: '' }),
        ...otherFields,
      }
    },
  ),
)

const toApplicationRow = (application: Application, origin: string): AppraisalRow => ({
  ...application,
  typeString: findCategoryById(application.authenticateType)?.name ?? '',
  pics: application.pictures
    .map((picture) => (picture.includes('/') ? picture : getArtUrl(origin, picture)))
    .join(','),
})

const findApplication = (user: User, id: unknown) =>
  applications.value.find((application) => application.userId === user.id && application.id === Number(id))

function validateApplication({
  authenticateType,
  code,
  pics,
  size,
  location,
  description,
  phone,
}: JsonObject) {
  if (!findCategoryById(authenticateType)) return '请选择鉴定类别'
  if (String(pics).split(',').filter(Boolean).length < 3) return '请上传三张照片'
  if (!size || !location || !description) return '请填写完整的藏品信息'
  if (!isValidPhone(String(phone))) return '手机格式错误'
  return redeemSmsCode(phone, code) ? undefined : '验证码错误'
}

const readApplication = (input: JsonObject) => ({
  authenticateType: Number(input.authenticateType),
  pictures: String(input.pics).split(','),
  size: String(input.size),
  location: String(input.location),
  description: String(input.description),
  phone: String(input.phone),
  email: String(input.email ?? '') || null,
})

defineEndpoints({
  'authenticate/add': requireUser(({ input, user }) => {
    const validationError = validateApplication(input)
    if (validationError) return reject(REJECTED, validationError)
    const id = nextId()
    const applyTime = formatServerTime(now())
    const application: Application = {
      id,
      userId: user.id,
      status: submitted,
      authenticateSn: `${applyTime.slice(0, 10).replaceAll('-', '')}${10_000 + id}`,
      applyTime,
      auditingDesc: '',
      authenticateTime: '',
      money: STANDARD_FEE,
      payId: '',
      payTime: '',
      ...readApplication(input),
    }
    applications.value.unshift(application)
    scheduleNextStatus(application)
  }),
  'authenticate/update': requireUser(({ input, user }) => {
    const application = findApplication(user, input.id)
    if (application?.status !== changesRequested) return reject(REJECTED, '该申请无需修改')
    const validationError = validateApplication(input)
    if (validationError) return reject(REJECTED, validationError)
    Object.assign(application, { status: submitted, auditingDesc: '', ...readApplication(input) })
    scheduleNextStatus(application)
  }),
  'authenticate/get': requireUser(({ input, user, origin }) => {
    const application = findApplication(user, input.id)
    return application ? toApplicationRow(application, origin) : reject(REJECTED, '鉴定申请不存在')
  }),
  'authenticate/list': requireUser(({ input, user, origin }) => {
    const showsClosedApplications = Number(input.type) === 1
    const ownApplications = applications.value.filter(
      (application) =>
        application.userId === user.id &&
        closedStatuses.includes(application.status) === showsClosedApplications,
    )
    const { rows, totalPages } = paginate(ownApplications, { ...input, size: input.pageSize })
    return { list: rows.map((application) => toApplicationRow(application, origin)), totalPages }
  }),
  'authenticate/cancel': requireUser(({ input, user }) => {
    const application = findApplication(user, input.id)
    if (!application || isTooLateToCancel(application) || !input.cancelReason)
      return reject(REJECTED, '该申请不能取消')
    Object.assign(application, { status: cancelled, cancelReason: input.cancelReason })
    if (application.payId)
      notify(user.id, NoticeType.system, {
        title: '鉴定已取消',
        message: `鉴定费 ${formatMoney(toFen(application.money))} 已按原支付方式退回。`,
        link: `${pagesFolder}/appraisalDetails/appraisalDetails?id=${application.id}`,
      })
  }),
  'authenticate/prepay': requireUser(({ input, user }) => {
    const application = findApplication(user, input.id)
    if (application?.payId) return reject(REJECTED, '鉴定费已支付')
    if (application?.status !== accepted) return reject(REJECTED, '该申请暂不需要支付')
    const { money, authenticateSn } = application
    return createPayment(input, `鉴定费 ${authenticateSn}`, money.toFixed(2), () => {
      if (application.status !== accepted || application.money !== money) return false
      Object.assign(application, {
        status: awaitingAppointment,
        wantsToSell: String(input.sale) === 'true',
        ...createFeePayment(now()),
      })
      scheduleNextStatus(application)
    })
  }),
})

defineControls({
  /**
   * Sets the status of an application, as an expert would. Without `id`, the newest application is changed. Optional:
   * `money`, the fee in yuan, and `remark`, a message to the user.
   */
  setAppraisalStatus({ id, status, ...otherFields }) {
    const application = id
      ? applications.value.find((application) => application.id === Number(id))
      : applications.value[0]
    if (!application || !setStatus(application, status as AppraisalStatus, otherFields))
      throw new Error(
        `application ${application?.id} can't change from status ${application?.status} to ${status}`,
      )
    return application
  },
  /** Newest first. */
  listAppraisals: () => applications.value,
})
