import { InfoType, type DisclosureRow, type PublicBenefit, type SignUp } from '@/domain/charity/records'
import { activities, auditReports, usePlans } from '../catalogue/charity'
import { page, refuse, serve, signedIn } from '../core/endpoints'
import { DAY, held, now, timeText } from '../core/world'
import { moneyText, paperUrl, writePapers } from '../papers'
import { artUrl, goods, goodsCard } from './goods'
import { channelById } from './channels'
import { escaped } from './goodsDetail'
import { sum } from './order'

const REFUSED = 700
const FIRST = 401
const LOTS = 4

/** Who takes part in what; those before the start have no names. */
const signUps = held((): SignUp[] => [])
const start = held(now)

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
    activeTime: `${timeText(start.value + (place * 5 + 3) * DAY).slice(0, 10)} 14:00`,
    activeAddress,
    count: 36 + ((place * 37) % 90) + joined,
    activeDetail: escaped(html),
  }
}

const lotsFor = (place: number, origin: string) =>
  goods.value
    .filter(({ channels }) => channels.includes(channelById(200101448)!.id))
    .slice(place * LOTS, (place + 1) * LOTS)
    .map((one) => goodsCard(one, origin))

const accounts = [
  ...usePlans.map((account) => ({ type: InfoType.usePlan, account })),
  ...auditReports.map((account) => ({ type: InfoType.auditReport, account })),
].map((one, place) => ({ ...one, id: place + 1 }))

serve({
  'public/list': ({ input, origin }) => ({
    benefitList: page(
      activities.map((_, place) => benefit(place, origin)),
      input,
    ).rows,
    userApplyList: signUps.value,
  }),
  'public/detail'({ input, origin }) {
    const place = Number(input.id) - FIRST
    if (!activities[place]) return refuse(REFUSED, '活动不存在或已结束')
    return {
      publicBenefit: { ...benefit(place, origin), goodsDVOList: lotsFor(place, origin) },
      userApplyList: signUps.value.length ? signUps.value : null,
    }
  },
  'public/apply': signedIn(({ input, user }) => {
    const publicBenefitId = Number(input.publicBenefitId)
    if (!activities[publicBenefitId - FIRST]) return refuse(REFUSED, '活动不存在或已结束')
    const isIn = (one: SignUp) => one.userId === user.id && one.publicBenefitId === publicBenefitId
    if (signUps.value.some(isIn)) return refuse(REFUSED, '您已报名')
    signUps.value.push({ userId: user.id, publicBenefitId })
    return undefined
  }),
  'public/infolist': ({ input, origin }) =>
    page(accounts, input).rows.map(({ id, type, account: [infoName, art] }): DisclosureRow => ({
      id,
      infoType: type,
      infoName,
      picUrl: artUrl(origin, art),
      updateTime: timeText(start.value - id * 11 * DAY),
    })),
  'public/infodetail'({ input, origin }) {
    const found = accounts.find(({ id }) => id === Number(input.id))
    if (!found) return refuse(REFUSED, '文件不存在')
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
