import { addOnce } from '@/app/sendOnce'
import { apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'
import type { CardBack } from '../card/backs'
import { loadOwnAuctions, loadOwnListings } from './ownResales'

export interface ResaleWish {
  goodsId: number
  back: CardBack
  isAuction: boolean
  price: string
  increaseRate: string
  deposit: string
  /** How long the auction runs, by the key of its length. */
  timeType: number
}

const fieldsOf = ({ goodsId, back, isAuction, price, increaseRate, deposit, timeType }: ResaleWish) =>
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

/** Puts a card on sale, once. */
export const publishResale = addOnce({
  kind: 'resale',
  send: (wish: ResaleWish) =>
    request(wish.isAuction ? apiTable.publicAuction : apiTable.publicSale, fieldsOf(wish), 'POST'),
  fetchRows: ({ isAuction }) => (isAuction ? loadOwnAuctions() : loadOwnListings()),
  requestKey: ({ isAuction, back, price }) => [isAuction, back, Number(price)],
  rowKey: ({ isAuction, back, price }) => [isAuction, back, price],
})
