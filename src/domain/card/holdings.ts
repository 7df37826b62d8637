import { apiPath, apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import { cardBacks, type CardBack } from './backs'
import type { BackCounts, CardHoldings, PrizeTier } from './records'

const countCards = (counts: BackCounts | undefined, back: CardBack) => counts?.[back] ?? 0

export const countRevealed = ({ card = {} }: CardHoldings) =>
  Object.values(card).reduce((sum, count) => sum + count, 0)

/** The holdings after the given cards have been revealed. */
export function applyRevealed({ card, close = 0 }: CardHoldings, revealed: BackCounts): CardHoldings {
  const backs = cardBacks.filter((back) => card?.[back] !== undefined || revealed[back])
  return {
    card: Object.fromEntries(
      backs.map((back) => [back, countCards(card, back) + countCards(revealed, back)]),
    ),
    close: close - countRevealed({ card: revealed }),
  }
}

/** The cards revealed between two states of the holdings. Recovers the result of a request whose reply was lost. */
export function revealedBetween(before: CardHoldings, after: CardHoldings): BackCounts {
  if ((after.close ?? 0) >= (before.close ?? 0)) return {}
  const added = (back: CardBack) => countCards(after.card, back) - countCards(before.card, back)
  return Object.fromEntries(cardBacks.filter((back) => added(back) > 0).map((back) => [back, added(back)]))
}

export const requiredBacks = ({ card }: PrizeTier) => card.split(',') as CardBack[]

export const isRedeemable = (tier: PrizeTier, holdings: BackCounts) =>
  requiredBacks(tier).every((back) => countCards(holdings, back) > 0)

/** Requests about cards refer to them by the id of the first box on sale. */
export async function fetchIssueId(): Promise<number | undefined> {
  const boxes = await dataOrThrow(request(apiTable.getNFTList, { page: 1, limit: 10 }))
  return boxes?.[0]?.id
}

export const fetchHoldings = (goodsId: number | string) =>
  dataOrThrow(request(apiPath('getHoldCard', goodsId)))

/** The cards revealed since `before`; undefined if there are none. */
export async function fetchRevealedSince(
  goodsId: number,
  before: CardHoldings,
): Promise<BackCounts | undefined> {
  const revealed = revealedBetween(before, await fetchHoldings(goodsId))
  return countRevealed({ card: revealed }) ? revealed : undefined
}

export const fetchPrizeTiers = async (goodsId: number | string) =>
  (await dataOrThrow(request(apiPath('exchangeRule', goodsId)))) ?? []

/** Index of the highest tier that the user can redeem; 0 if there is none. */
export const findBestTierIndex = (tiers: readonly PrizeTier[], holdings: BackCounts) =>
  Math.max(0, tiers.map((tier) => isRedeemable(tier, holdings)).lastIndexOf(true))
