import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'
import type { PointsBalance, ShopPointsRow } from './records'

/** The user's own points; the server tells them alone or as a list. */
export async function loadBalance(): Promise<PointsBalance> {
  const data = await granted(request(apiTable.UserCredit))
  return (Array.isArray(data) ? data[0] : data) ?? { activePoints: 0, lockedPoints: 0 }
}

/** What each shop keeps for the user. */
export const loadShopPoints = async () =>
  (await granted(request(apiTable.UserCredit, { type: 1 }))) as ShopPointsRow[]
