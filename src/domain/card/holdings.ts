import { apiPath, apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import { cardBacks, type CardBack } from './backs'
import type { BackCounts, CardHoldings, PrizeTier } from './records'

const countCards = (counts: BackCounts | undefined, back: CardBack) => counts?.[back] ?? 0

export const countRevealed = ({ card = {} }: CardHoldings) =>
  Object.values(card).reduce((sum, count) => sum + count, 0)

export function moveToRevealed(
  { card, close: unrevealedCount = 0 }: CardHoldings,
  revealed: BackCounts,
): CardHoldings {
  const backs = cardBacks.filter((back) => card?.[back] !== undefined || revealed[back])
  return {
    card: Object.fromEntries(
      backs.map((back) => [back, countCards(card, back) + countCards(revealed, back)]),
    ),
    close: unrevealedCount - countRevealed({ card: revealed }),
  }
}

/**
 * If the reply to revealing cards was lost, finds the revealed cards by comparing the user's cards before and after the
 * request.
 */
export function findRevealedCards(before: CardHoldings, after: CardHoldings): BackCounts {
  if ((after.close ?? 0) >= (before.close ?? 0)) return {}
  const countAdded = (back: CardBack) => countCards(after.card, back) - countCards(before.card, back)
  return Object.fromEntries(
    cardBacks.filter((back) => countAdded(back) > 0).map((back) => [back, countAdded(back)]),
  )
}

export const getRequiredBacks = ({ card }: PrizeTier) => card.split(',') as CardBack[]

/** Whether the user owns all cards of a set and can exchange it for money. */
export const isRedeemable = (tier: PrizeTier, holdings: BackCounts) =>
  getRequiredBacks(tier).every((back) => countCards(holdings, back) > 0)

/** Returns the id of the first box on sale. Requests about the user's cards must contain it. */
export async function fetchFirstBoxId(): Promise<number | undefined> {
  const boxes = await dataOrThrow(request(apiTable.getNFTList, { page: 1, limit: 10 }))
  return boxes?.[0]?.id
}

export const fetchHoldings = (goodsId: number | string) =>
  dataOrThrow(request(apiPath('getHoldCard', goodsId)))

/** Loads the user's cards and returns those revealed since `before`; undefined if there are none. */
export async function fetchRevealedSince(
  goodsId: number,
  before: CardHoldings,
): Promise<BackCounts | undefined> {
  const revealed = findRevealedCards(before, await fetchHoldings(goodsId))
  return countRevealed({ card: revealed }) ? revealed : undefined
}

export const fetchPrizeTiers = async (goodsId: number | string) =>
  (await dataOrThrow(request(apiPath('exchangeRule', goodsId)))) ?? []

/**
 * Index of the most valuable set that the user can exchange for money, or 0 if there is none. `tiers` are sorted by
 * value, lowest first.
 */
export const findBestTierIndex = (tiers: readonly PrizeTier[], holdings: BackCounts) =>
  Math.max(0, tiers.map((tier) => isRedeemable(tier, holdings)).lastIndexOf(true))
