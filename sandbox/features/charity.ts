import {
  DisclosureType,
  type DisclosureRow,
  type CharityActivity,
  type SignUp,
} from '@/domain/charity/records'
import { charityActivities, auditReports, spendingPlans } from '../catalogue/charity'
import { REJECTED, paginate, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { DAY, createState, now, formatServerTime } from '../core/state'
import { formatMoney, getCertificateUrl, defineCertificates } from '../certificates'
import { getArtUrl, products, toProductSummary } from './products'
import { findChannelById } from './channels'
import { escapeHtml } from './productDetails'
import { sum } from './order'

const FIRST_ACTIVITY_ID = 401
const LOTS_PER_ACTIVITY = 4

/** Sign-ups since the start of the sandbox. The number on the page also includes made-up earlier sign-ups. */
const signUps = createState((): SignUp[] => [])
const sandboxStartTime = createState(now)

export const findActivityId = (partOfName: string) =>
  FIRST_ACTIVITY_ID + charityActivities.findIndex(([title]) => title.includes(partOfName))

/** Converts a charity activity to the format of the API, which calls it "public benefit". */
function toCharityActivity(activityIndex: number, origin: string): CharityActivity {
  const [activeName, activeAddress, imageKey, description] = charityActivities[activityIndex]
  const id = FIRST_ACTIVITY_ID + activityIndex
  const signUpCount = signUps.value.filter(({ publicBenefitId }) => publicBenefitId === id).length
  const html = `<p>${description}</p><p>活动全程免费，名额以报名顺序为准。本场拍卖所得在扣除手续费后全部进入公益账户，使用计划与审计报告在公益页公示。</p>`
  return {
    id,
    picUrl: getArtUrl(origin, imageKey),
    activeName,
    activeTime: `${formatServerTime(sandboxStartTime.value + (activityIndex * 5 + 3) * DAY).slice(0, 10)} 14:00`,
    activeAddress,
    count: 36 + ((activityIndex * 37) % 90) + signUpCount,
    activeDetail: escapeHtml(html),
  }
}

const findActivityLots = (activityIndex: number, origin: string) =>
  products.value
    .filter(({ channelIds }) => channelIds.includes(findChannelById(200101448)!.id))
    .slice(activityIndex * LOTS_PER_ACTIVITY, (activityIndex + 1) * LOTS_PER_ACTIVITY)
    .map((product) => toProductSummary(product, origin))

const disclosures = [
  ...spendingPlans.map((report) => ({ type: DisclosureType.spendingPlan, report })),
  ...auditReports.map((report) => ({ type: DisclosureType.auditReport, report })),
].map((fields, index) => ({ ...fields, id: index + 1 }))

defineEndpoints({
  'public/list': ({ input, origin }) => ({
    benefitList: paginate(
      charityActivities.map((_, index) => toCharityActivity(index, origin)),
      input,
    ).rows,
    userApplyList: signUps.value,
  }),
  'public/detail'({ input, origin }) {
    const activityIndex = Number(input.id) - FIRST_ACTIVITY_ID
    if (!charityActivities[activityIndex]) return reject(REJECTED, '活动不存在或已结束')
    return {
      publicBenefit: {
        ...toCharityActivity(activityIndex, origin),
        goodsDVOList: findActivityLots(activityIndex, origin),
      },
      userApplyList: signUps.value.length ? signUps.value : null,
    }
  },
  'public/apply': requireUser(({ input, user }) => {
    const publicBenefitId = Number(input.publicBenefitId)
    if (!charityActivities[publicBenefitId - FIRST_ACTIVITY_ID]) return reject(REJECTED, '活动不存在或已结束')
    const isSignedUp = (signUp: SignUp) =>
      signUp.userId === user.id && signUp.publicBenefitId === publicBenefitId
    if (signUps.value.some(isSignedUp)) return reject(REJECTED, '您已报名')
    signUps.value.push({ userId: user.id, publicBenefitId })
    return undefined
  }),
  'public/infolist': ({ input, origin }) =>
    paginate(disclosures, input).rows.map(({ id, type, report: [infoName, imageKey] }): DisclosureRow => ({
      id,
      infoType: type,
      infoName,
      picUrl: getArtUrl(origin, imageKey),
      updateTime: formatServerTime(sandboxStartTime.value - id * 11 * DAY),
    })),
  'public/infodetail'({ input, origin }) {
    const disclosure = disclosures.find(({ id }) => id === Number(input.id))
    if (!disclosure) return reject(REJECTED, '文件不存在')
    const [infoName, imageKey] = disclosure.report
    return {
      infoName,
      infoFile: [getCertificateUrl(origin, 'charity', disclosure.id), getArtUrl(origin, imageKey)],
    }
  },
})

defineCertificates({
  charity(disclosureId) {
    const disclosure = disclosures.find(({ id }) => id === disclosureId)
    if (!disclosure) return undefined
    const [title, , lines] = disclosure.report
    const total = sum(lines.map(([, fen]) => fen))
    const totalLabel = disclosure.type === DisclosureType.spendingPlan ? '合计' : '期末结余'
    return {
      title,
      rows: [...lines, [totalLabel, total] as const].map(([name, fen]) => [name, formatMoney(fen)] as const),
      endsWithTotal: true,
    }
  },
})
