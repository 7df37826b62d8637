import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import type { Collected } from './records'

/** All that the user has: series with their copies, and collectibles of the digital section. */
export const loadCollection = (): Promise<Collected[]> =>
  dataOrThrow(request(apiTable.xlUerHave, { limit: 10000, page: 1 }))
