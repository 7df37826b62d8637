import type { Page } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import type { CollectibleRow } from './records'

export const fetchCollectible = (query: { goodsId?: string | number }) =>
  dataOrThrow(request(apiTable.vlDigitDetails, { ...query }))

const PAGE_SIZE = 10

/** Loads a page of collectibles: all of them, those in a category, or those that match a search. */
export async function fetchCollectibles(
  filter: { categoryId?: number; searchData?: string },
  page: number,
): Promise<Page<CollectibleRow>> {
  const isFiltered = Boolean(filter.categoryId) || filter.searchData !== undefined
  const query = isFiltered ? { page, size: PAGE_SIZE, ...filter } : { limit: PAGE_SIZE, page }
  const {
    data,
    total = 0,
    totalPages = 0,
  } = (await dataOrThrow(request(apiTable.getSeriesList, query))) ?? {}
  return { rows: data ?? [], hasMore: page * PAGE_SIZE < total || page < totalPages }
}
