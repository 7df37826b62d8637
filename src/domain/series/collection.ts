import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import type { CollectionEntry } from './records'

/** Loads the user's collection: copies from series, and collectibles bought in the digital mall. */
export const fetchCollection = (): Promise<CollectionEntry[]> =>
  dataOrThrow(request(apiTable.xlUerHave, { limit: 10000, page: 1 }))
