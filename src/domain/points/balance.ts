import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import type { PointsBalance, ShopPointsRow } from './records'

/** The user's own points. */
export async function loadBalance(): Promise<PointsBalance> {
  const [own] = await dataOrThrow(request(apiTable.UserCredit))
  return own ?? { activePoints: 0, lockedPoints: 0 }
}

/** What each shop keeps for the user. */
export const loadShopPoints = async () =>
  (await dataOrThrow(request(apiTable.UserCredit, { type: 1 }))) as ShopPointsRow[]
