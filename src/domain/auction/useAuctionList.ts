import { useAsyncData } from '@/components/asyncData'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import type { Mall } from '../product/records'

/** The auctions of a mall: running ones first, then upcoming ones, then those that have ended. */
export const useAuctionList = (mall: Mall) =>
  useAsyncData(async () => {
    const { before, start, after } = await dataOrThrow(request(apiTable.getAuctionList, { platform: mall }))
    return [...start, ...before, ...after]
  })

export type AuctionList = ReturnType<typeof useAuctionList>
