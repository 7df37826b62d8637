import { reactive } from 'vue'
import { onThisPage } from '@/app/onThisPage'
import { goBack, openPage } from '@/app/openPage'
import { apiTable } from '@/utils/apiTable'
import { showErrorToast, toast } from '@/utils/feedback'
import { reasonOf, request } from '@/utils/request'
import { choosesPickup } from './face'
import { TakeMethod, type OrderHead } from './records'

const results: Record<TakeMethod, [string, string?]> = {
  [TakeMethod.mail]: ['您已选择邮寄发货'],
  [TakeMethod.collect]: ['您已选择现场自提', '请联系客服预约取货时间'],
  [TakeMethod.custody]: ['将在平台托管'],
}

/** How the buyer gets the goods of an order: by mail, in person, or not yet. */
export function usePickup() {
  let followed: number | undefined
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
      if (choosesPickup(order) && order.selfTakeId === null) pickup.isOpen = true
    },
    async confirmWaySubmit({ id: orderId, address }: OrderHead) {
      const { method } = pickup
      if (method === TakeMethod.mail && !address)
        return openPage('/ucenter/pages/ucenter/address/address', { orderId })
      const isHere = onThisPage()
      const reply = await request(apiTable.takeMethod, { orderId, method }, 'POST').catch(() => undefined)
      if (!reply) return toast(reasonOf())
      if (reply.errno !== 0) return showErrorToast('商品不支持自提')
      pickup.isOpen = false
      pickup.result = results[method]
      setTimeout(() => isHere() && goBack(), 3000)
    },
  })
  return pickup
}

export type Pickup = ReturnType<typeof usePickup>
