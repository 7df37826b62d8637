import type { Page } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'
import type { CollectibleRow } from './records'

export const loadCollectible = (query: { goodsId?: string | number }) =>
  granted(request(apiTable.vlDigitDetails, { ...query }))

const SIZE = 10

/** All collectibles, or those of a category. */
export async function loadCollectibles(
  { categoryId }: { categoryId?: number },
  number: number,
): Promise<Page<CollectibleRow>> {
  const query = categoryId ? { page: number, size: SIZE, categoryId } : { limit: SIZE, page: number }
  const { data, total = 0 } = (await granted(request(apiTable.getSeriesList, query))) ?? {}
  return { rows: data ?? [], more: number * SIZE < total }
}
