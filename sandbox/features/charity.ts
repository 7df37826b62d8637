import { InfoType, type DisclosureRow, type PublicBenefit, type SignUp } from '@/domain/charity/records'
import { activities, auditReports, usePlans } from '../catalogue/charity'
import { paginate, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { DAY, createState, now, formatServerTime } from '../core/state'
import { moneyText, paperUrl, writePapers } from '../certificates'
import { artUrl, products, toProductSummary } from './products'
import { channelById } from './channels'
import { escaped } from './productDetails'
import { sum } from './order'

const REFUSED = 700
const FIRST = 401
const LOTS = 4

/** Who takes part in what; those before the start have no names. */
const signUps = createState((): SignUp[] => [])
const start = createState(now)

/** The activity that an event is tied to. */
export const activityId = (name: string) => FIRST + activities.findIndex(([title]) => title.includes(name))

function benefit(place: number, origin: string): PublicBenefit {
  const [activeName, activeAddress, art, about] = activities[place]
  const id = FIRST + place
  const joined = signUps.value.filter(({ publicBenefitId }) => publicBenefitId === id).length
  const html = `<p>${about}</p><p>活动全程免费，名额以报名顺序为准。本场拍卖所得在扣除手续费后全部进入公益账户，使用计划与审计报告在公益页公示。</p>`
  return {
    id,
    picUrl: artUrl(origin, art),
    activeName,
    activeTime: `${formatServerTime(start.value + (place * 5 + 3) * DAY).slice(0, 10)} 14:00`,
    activeAddress,
    count: 36 + ((place * 37) % 90) + joined,
    activeDetail: escaped(html),
  }
}

const lotsFor = (place: number, origin: string) =>
  products.value
    .filter(({ channels }) => channels.includes(channelById(200101448)!.id))
    .slice(place * LOTS, (place + 1) * LOTS)
    .map((one) => toProductSummary(one, origin))

const accounts = [
  ...usePlans.map((account) => ({ type: InfoType.usePlan, account })),
  ...auditReports.map((account) => ({ type: InfoType.auditReport, account })),
].map((one, place) => ({ ...one, id: place + 1 }))

defineEndpoints({
  'public/list': ({ input, origin }) => ({
    benefitList: paginate(
      activities.map((_, place) => benefit(place, origin)),
      input,
    ).rows,
    userApplyList: signUps.value,
  }),
  'public/detail'({ input, origin }) {
    const place = Number(input.id) - FIRST
    if (!activities[place]) return reject(REFUSED, '活动不存在或已结束')
    return {
      publicBenefit: { ...benefit(place, origin), goodsDVOList: lotsFor(place, origin) },
      userApplyList: signUps.value.length ? signUps.value : null,
    }
  },
  'public/apply': requireUser(({ input, user }) => {
    const publicBenefitId = Number(input.publicBenefitId)
    if (!activities[publicBenefitId - FIRST]) return reject(REFUSED, '活动不存在或已结束')
    const isIn = (one: SignUp) => one.userId === user.id && one.publicBenefitId === publicBenefitId
    if (signUps.value.some(isIn)) return reject(REFUSED, '您已报名')
    signUps.value.push({ userId: user.id, publicBenefitId })
    return undefined
  }),
  'public/infolist': ({ input, origin }) =>
    paginate(accounts, input).rows.map(({ id, type, account: [infoName, art] }): DisclosureRow => ({
      id,
      infoType: type,
      infoName,
      picUrl: artUrl(origin, art),
      updateTime: formatServerTime(start.value - id * 11 * DAY),
    })),
  'public/infodetail'({ input, origin }) {
    const found = accounts.find(({ id }) => id === Number(input.id))
    if (!found) return reject(REFUSED, '文件不存在')
    const [infoName, art] = found.account
    return { infoName, infoFile: [paperUrl(origin, 'charity', found.id), artUrl(origin, art)] }
  },
})

writePapers({
  charity(number) {
    const found = accounts.find(({ id }) => id === number)
    if (!found) return undefined
    const [title, , lines] = found.account
    const total = sum(lines.map(([, fen]) => fen))
    const last = found.type === InfoType.usePlan ? '合计' : '期末结余'
    return {
      title,
      rows: [...lines, [last, total] as const].map(([name, fen]) => [name, moneyText(fen)] as const),
      sum: true,
    }
  },
})
