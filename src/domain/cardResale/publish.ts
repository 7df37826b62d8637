import { sendOnce } from '@/app/sendOnce'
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
export const publishResale = (wish: ResaleWish) =>
  sendOnce({
    key: ['resale', wish],
    send: () =>
      request(wish.isAuction ? apiTable.publicAuction : apiTable.publicSale, fieldsOf(wish), 'POST'),
    async look() {
      const own = await (wish.isAuction ? loadOwnAuctions() : loadOwnListings())
      return own
        .filter(({ back, price }) => back === wish.back && price === Number(wish.price))
        .map(({ id }) => id)
    },
  })
