import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import type { PointsBalance, BrandPointsBalance } from './records'

/** Loads the points that the user has received from the platform. Points from brands are separate. */
export async function loadPointsBalance(): Promise<PointsBalance> {
  const [balance] = await dataOrThrow(request(apiTable.UserCredit))
  return balance ?? { activePoints: 0, lockedPoints: 0 }
}

export const loadBrandPoints = async () =>
  (await dataOrThrow(request(apiTable.UserCredit, { type: 1 }))) as BrandPointsBalance[]
