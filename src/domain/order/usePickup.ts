import { reactive } from 'vue'
import { trackCurrentPage } from '@/app/currentPage'
import { goBack, openPage } from '@/app/openPage'
import { useSubmit } from '@/app/submit'
import { apiTable } from '@/utils/apiTable'
import { showErrorToast } from '@/utils/feedback'
import { isDefinitiveReply, errorMessageOf, request } from '@/utils/request'
import { choosesPickup } from './face'
import { TakeMethod, type OrderHead } from './records'

const results: Record<TakeMethod, [string, string?]> = {
  [TakeMethod.mail]: ['您已选择邮寄发货'],
  [TakeMethod.collect]: ['您已选择现场自提', '请联系客服预约取货时间'],
  [TakeMethod.custody]: ['将在平台托管'],
}

/** How the buyer gets the goods of an order: by mail, in person, or not yet. */
export function usePickup(refused: () => void) {
  let followed: number | undefined
  const submit = useSubmit()
  const pickup = reactive({
    method: TakeMethod.mail as TakeMethod,
    isOpen: false,
    /** What has been chosen, while the page says so. */
    result: undefined as [string, string?] | undefined,

    /** An order that is ready to go out asks until there is a choice. */
    follow(order: OrderHead) {
      // what the buyer is choosing right now stays
      if (order.id !== followed && order.continueSave) pickup.method = TakeMethod.custody
      else if (order.id !== followed && order.selfTake) pickup.method = TakeMethod.collect
      followed = order.id
      pickup.isOpen = choosesPickup(order) && (pickup.isOpen || order.selfTakeId === null)
    },
    confirmWaySubmit({ id: orderId, address }: OrderHead) {
      const { method } = pickup
      if (method === TakeMethod.mail && !address)
        return openPage('/ucenter/pages/ucenter/address/address', { orderId })
      const isHere = trackCurrentPage()
      return submit.run(async () => {
        const reply = await request(apiTable.takeMethod, { orderId, method }, 'POST')
        if (reply.errno !== 0) {
          const isUnfit = method === TakeMethod.collect && isDefinitiveReply(reply)
          showErrorToast(isUnfit ? '商品不支持自提' : errorMessageOf(reply))
          return refused()
        }
        pickup.isOpen = false
        pickup.result = results[method]
        setTimeout(() => isHere() && goBack(), 3000)
      })
    },
  })
  return pickup
}

export type Pickup = ReturnType<typeof usePickup>
