import type { PagePath } from '@/app/openPage'
import { apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, request } from '@/utils/request'
import { Mall } from '../product/records'
import type { AuctionSummary } from './records'

/** The scene whose deposit opens the way to a lot: one that has not ended. */
export async function findAuctionOfLot(id: number, platform: Mall): Promise<AuctionSummary | undefined> {
  const { before, start } = await dataOrThrow(request(apiTable.getAuctionList, { platform }))
  return [...start, ...before].find(
    ({ deposit, goodsIds }) => deposit > 0 && goodsIds.some((goodsId) => isSameId(goodsId, id)),
  )
}

const shared = '/pageCopy/pages/topicSence/topicSence'
const pages: Record<Mall, PagePath> = {
  [Mall.main]: shared,
  [Mall.digital]: shared,
  [Mall.cultural]: '/culCreation/pages/culCreationAuction/culCreationAuction',
  [Mall.modern]: shared,
}
/** Where a scene opens; coupons can name no mall, too. */
export const auctionPagePath = (mall?: number): PagePath => pages[mall as Mall] ?? shared
