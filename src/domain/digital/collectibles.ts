import type { Page } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import type { CollectibleRow } from './records'

export const loadCollectible = (query: { goodsId?: string | number }) =>
  dataOrThrow(request(apiTable.vlDigitDetails, { ...query }))

const SIZE = 10

/** All collectibles, those of a category, or those that are found by a word. */
export async function loadCollectibles(
  chosen: { categoryId?: number; searchData?: string },
  number: number,
): Promise<Page<CollectibleRow>> {
  const isChosen = Boolean(chosen.categoryId) || chosen.searchData !== undefined
  const query = isChosen ? { page: number, size: SIZE, ...chosen } : { limit: SIZE, page: number }
  const {
    data,
    total = 0,
    totalPages = 0,
  } = (await dataOrThrow(request(apiTable.getSeriesList, query))) ?? {}
  return { rows: data ?? [], more: number * SIZE < total || number < totalPages }
}
