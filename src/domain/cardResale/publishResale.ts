import { addOnce } from '@/app/sendOnce'
import { apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'
import type { CardBack } from '../card/backs'
import { fetchOwnAuctions, fetchOwnListings } from './ownResales'

export interface ResaleRequest {
  goodsId: number
  back: CardBack
  isAuction: boolean
  price: string
  increaseRate: string
  deposit: string
  /** The server's code for the duration of the auction. */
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

/** Puts a card on sale. A retry after a lost reply does not publish it twice. */
export const publishResale = addOnce({
  kind: 'resale',
  send: (resale: ResaleRequest) =>
    request(resale.isAuction ? apiTable.publicAuction : apiTable.publicSale, toRequestBody(resale), 'POST'),
  fetchRows: ({ isAuction }) => (isAuction ? fetchOwnAuctions() : fetchOwnListings()),
  requestKey: ({ isAuction, back, price }) => [isAuction, back, Number(price)],
  rowKey: ({ isAuction, back, price }) => [isAuction, back, price],
})
