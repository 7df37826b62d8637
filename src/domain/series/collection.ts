import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'
import type { Collected } from './records'

/** All that the user has: series with their copies, and collectibles of the digital section. */
export async function loadCollection(): Promise<Collected[]> {
  const rows = await granted(request(apiTable.xlUerHave, { limit: 10000, page: 1 }))
  return (Array.isArray(rows) ? rows : rows?.data) ?? []
}
