import { apiPath, apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import { cardBacks, type CardBack } from './backs'
import type { BackCounts, CardHoldings, PrizeTier } from './records'

const countOf = (counts: BackCounts | undefined, back: CardBack) => counts?.[back] ?? 0

export const openCount = ({ card = {} }: CardHoldings) =>
  Object.values(card).reduce((sum, count) => sum + count, 0)

/** The holdings as they are once these cards have been turned. */
export function turned({ card, close = 0 }: CardHoldings, shown: BackCounts): CardHoldings {
  const backs = cardBacks.filter((back) => card?.[back] !== undefined || shown[back])
  return {
    card: Object.fromEntries(backs.map((back) => [back, countOf(card, back) + countOf(shown, back)])),
    close: close - openCount({ card: shown }),
  }
}

/** What was turned meanwhile, for who has not heard it. */
export function turnedBetween(before: CardHoldings, after: CardHoldings): BackCounts {
  if ((after.close ?? 0) >= (before.close ?? 0)) return {}
  const more = (back: CardBack) => countOf(after.card, back) - countOf(before.card, back)
  return Object.fromEntries(cardBacks.filter((back) => more(back) > 0).map((back) => [back, more(back)]))
}

export const backsOf = ({ card }: PrizeTier) => card.split(',') as CardBack[]

export const isRedeemable = (tier: PrizeTier, held: BackCounts) =>
  backsOf(tier).every((back) => countOf(held, back) > 0)

/** The issue that all calls about cards name: the first box on sale. */
export async function loadIssueId(): Promise<number | undefined> {
  const boxes = await dataOrThrow(request(apiTable.getNFTList, { page: 1, limit: 10 }))
  return boxes?.[0]?.id
}

export const loadHoldings = (goodsId: number | string) =>
  dataOrThrow(request(apiPath('getHoldCard', goodsId)))

/** What was turned since then; nothing while all cards lie as they did. */
export async function turnedSince(goodsId: number, before: CardHoldings): Promise<BackCounts | undefined> {
  const shown = turnedBetween(before, await loadHoldings(goodsId))
  return openCount({ card: shown }) ? shown : undefined
}

export const loadTiers = async (goodsId: number | string) =>
  (await dataOrThrow(request(apiPath('exchangeRule', goodsId)))) ?? []

/** Where the best set lies that the user has together; without one the first of all. */
export const bestTier = (tiers: readonly PrizeTier[], held: BackCounts) =>
  Math.max(0, tiers.map((tier) => isRedeemable(tier, held)).lastIndexOf(true))
