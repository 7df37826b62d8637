import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import type { PointsBalance, ShopPointsBalance } from './records'

/** Loads the user's points that the platform has issued, not a brand. */
export async function loadBalance(): Promise<PointsBalance> {
  const [balance] = await dataOrThrow(request(apiTable.UserCredit))
  return balance ?? { activePoints: 0, lockedPoints: 0 }
}

/** The user's points at each brand. */
export const loadShopPoints = async () =>
  (await dataOrThrow(request(apiTable.UserCredit, { type: 1 }))) as ShopPointsBalance[]
