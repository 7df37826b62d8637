import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'
import type { Collected } from './records'

/** All that the user has: series with their copies, and collectibles of the digital section. */
export const loadCollection = (): Promise<Collected[]> =>
  granted(request(apiTable.xlUerHave, { limit: 10000, page: 1 }))
