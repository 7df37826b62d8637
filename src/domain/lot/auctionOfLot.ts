import type { PagePath } from '@/app/openPage'
import { apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, request } from '@/utils/request'
import { Mall } from '../product/records'

/** Finds the current or upcoming auction whose deposit allows the user to bid on this lot. */
export async function findAuctionOfLot(lotId: number, mall: Mall) {
  const { before, start } = await dataOrThrow(request(apiTable.getAuctionList, { platform: mall }))
  return [...start, ...before].find(
    ({ deposit, goodsIds }) => deposit > 0 && goodsIds.some((goodsId) => isSameId(goodsId, lotId)),
  )
}

const defaultAuctionPage = '/pageCopy/pages/topicSence/topicSence'
const auctionPageByMall: Record<Mall, PagePath> = {
  [Mall.main]: defaultAuctionPage,
  [Mall.digital]: defaultAuctionPage,
  [Mall.cultural]: '/culCreation/pages/culCreationAuction/culCreationAuction',
  [Mall.modern]: defaultAuctionPage,
}
/**
 * Returns the path of a mall's auction page. Without `mall`, for example for a coupon that is valid in all malls, this
 * is the page of the main mall.
 */
export const getAuctionPagePath = (mall?: number): PagePath =>
  auctionPageByMall[mall as Mall] ?? defaultAuctionPage
