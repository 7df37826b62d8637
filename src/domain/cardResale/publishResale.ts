import { addOnce } from '@/app/sendOnce'
import { apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'
import type { CardBack } from '../card/backs'
import { fetchOwnAuctions, fetchOwnListings } from './ownResales'

/** A card that the user wants to sell. `increaseRate`, `deposit` and `timeType` are only used for auctions. */
export interface ResaleRequest {
  /** Id of the box that the card came from. */
  goodsId: number
  back: CardBack
  isAuction: boolean
  /** The fixed price, or the starting price of the auction. */
  price: string
  /** The bid increment. */
  increaseRate: string
  deposit: string
  /** Duration of the auction: 1 is a day, 2 is three days, 3 is two weeks, and 4 is a month. */
  timeType: number
}

const toRequestBody = ({
  goodsId,
  back,
  isAuction,
  price,
  increaseRate,
  deposit,
  timeType,
}: ResaleRequest) =>
  isAuction
    ? {
        goodsId,
        startPrice: Number(price),
        deposit: Number(deposit),
        increaseRate: Number(increaseRate),
        timeType,
        hasDeposit: true,
        goodsType: back,
      }
    : { goodsId, saleTyep: 0, number: 1, price, type: back }

/** Puts a card on sale. If the reply is lost and the user tries again, the card is still published only once. */
export const publishResale = addOnce({
  kind: 'resale',
  send: (resale: ResaleRequest) =>
    request(resale.isAuction ? apiTable.publicAuction : apiTable.publicSale, toRequestBody(resale), 'POST'),
  fetchRows: ({ isAuction }) => (isAuction ? fetchOwnAuctions() : fetchOwnListings()),
  requestKey: ({ isAuction, back, price }) => [isAuction, back, Number(price)],
  rowKey: ({ isAuction, back, price }) => [isAuction, back, price],
})
