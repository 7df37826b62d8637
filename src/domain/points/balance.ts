import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import type { PointsBalance, ShopPointsBalance } from './records'

/** The user's points of the platform itself. */
export async function loadBalance(): Promise<PointsBalance> {
  const [own] = await dataOrThrow(request(apiTable.UserCredit))
  return own ?? { activePoints: 0, lockedPoints: 0 }
}

/** The user's points at each brand. */
export const loadShopPoints = async () =>
  (await dataOrThrow(request(apiTable.UserCredit, { type: 1 }))) as ShopPointsBalance[]
