import { shallowReactive } from 'vue'
import { useSubmit } from '@/app/submit'
import { useSendOnce } from '@/app/sendOnce'
import { apiTable } from '@/utils/apiTable'
import { toast } from '@/utils/feedback'
import { reasonOf, request } from '@/utils/request'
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

const own = ({ isAuction }: ResaleWish) => (isAuction ? loadOwnAuctions() : loadOwnListings())

/** Puts a card on sale, and no second one while nobody knows what became of the first. */
export function usePublishing(published: (wish: ResaleWish) => void) {
  const submit = useSubmit()
  /** What was on sale before. */
  let earlier: number[] = []

  const place = useSendOnce<ResaleWish>({
    send: (wish) =>
      wish.isAuction
        ? request(apiTable.publicAuction, fieldsOf(wish), 'POST')
        : request(apiTable.publicSale, fieldsOf(wish), 'POST'),
    isThere: (wish) =>
      own(wish).then(
        (rows) =>
          rows.some(
            ({ id, back, price }) =>
              !earlier.includes(id) && back === wish.back && price === Number(wish.price),
          ),
        () => undefined,
      ),
    settled(fate, wish) {
      publishing.pending = undefined
      if (fate === 'placed') published(wish)
      else toast(fate === 'lost' ? reasonOf() : '发布失败')
    },
  })

  const publishing = shallowReactive({
    /** On its way, and nobody knows yet whether it has arrived. */
    pending: undefined as ResaleWish | undefined,
    get busy(): boolean {
      return submit.busy || !!publishing.pending
    },
    send: (wish: ResaleWish) =>
      submit.run(async () => {
        if (!publishing.pending) {
          const known = await own(wish).catch(
            (refusal?: { errno?: number }) => void toast(refusal?.errno ? '发布失败' : reasonOf()),
          )
          if (!known) return
          earlier = known.map(({ id }) => id)
          publishing.pending = wish
        }
        if (!(await place(publishing.pending))) toast('暂未收到答复，正在确认发布结果')
      }),
  })
  return publishing
}
