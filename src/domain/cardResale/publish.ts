import { sendOnce } from '@/app/sendOnce'
import { useSubmit } from '@/app/submit'
import { apiTable } from '@/utils/apiTable'
import { toast } from '@/utils/feedback'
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
export function usePublishing(published: (wish: ResaleWish) => void) {
  const submit = useSubmit()
  const send = (wish: ResaleWish) =>
    submit.run(async () => {
      const { isAuction, back, price } = wish
      const sent = sendOnce({
        key: ['resale', wish],
        send: () => request(isAuction ? apiTable.publicAuction : apiTable.publicSale, fieldsOf(wish), 'POST'),
        async look() {
          const own = await (isAuction ? loadOwnAuctions() : loadOwnListings())
          return own.filter((row) => row.back === back && row.price === Number(price)).map(({ id }) => id)
        },
      })
      const { errno } = await sent
      if (errno === 0) published(wish)
      else toast('发布失败')
    })
  return {
    get busy(): boolean {
      return submit.busy
    },
    send,
  }
}
