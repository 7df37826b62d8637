import { reactive } from 'vue'
import { trackCurrentPage } from '@/app/currentPage'
import { goBack, openPage } from '@/app/openPage'
import { useSubmit } from '@/app/submit'
import { apiTable } from '@/utils/apiTable'
import { showErrorToast } from '@/utils/feedback'
import { isDefinitiveReply, getErrorMessage, request } from '@/utils/request'
import { mayChooseDelivery } from './view'
import { DeliveryMethod, type OrderBase } from './records'

/** Title and text of the dialog that confirms the choice. */
const confirmationTexts: Record<DeliveryMethod, [string, string?]> = {
  [DeliveryMethod.mail]: ['您已选择邮寄发货'],
  [DeliveryMethod.collect]: ['您已选择现场自提', '请联系客服预约取货时间'],
  [DeliveryMethod.custody]: ['将在平台托管'],
}

/** Lets the buyer choose whether an order is shipped, collected in person, or kept by the platform. */
export function useDeliveryChoice(reloadOrder: () => void) {
  let currentOrderId: number | undefined
  const submission = useSubmit()
  const delivery = reactive({
    method: DeliveryMethod.mail as DeliveryMethod,
    isOpen: false,
    /** `undefined` while the dialog is closed. */
    confirmationText: undefined as [string, string?] | undefined,

    /** Opens the sheet if the buyer hasn't chosen a delivery method yet. Called each time the order has loaded. */
    onOrderLoaded(order: OrderBase) {
      // if the same order is loaded again, the buyer's current selection stays
      if (order.id !== currentOrderId && order.continueSave) delivery.method = DeliveryMethod.custody
      else if (order.id !== currentOrderId && order.selfTake) delivery.method = DeliveryMethod.collect
      currentOrderId = order.id
      delivery.isOpen = mayChooseDelivery(order) && (delivery.isOpen || order.selfTakeId === null)
    },
    submit({ id: orderId, address }: OrderBase) {
      const { method } = delivery
      if (method === DeliveryMethod.mail && !address)
        return openPage('/ucenter/pages/ucenter/address/address', { orderId })
      const isStillOnPage = trackCurrentPage()
      return submission.run(async () => {
        const reply = await request(apiTable.takeMethod, { orderId, method }, 'POST')
        // after a success, the address and the notice change. After a rejection, the order was probably out of date
        reloadOrder()
        if (reply.errno !== 0) {
          const isUnsupported = method === DeliveryMethod.collect && isDefinitiveReply(reply)
          return showErrorToast(isUnsupported ? '商品不支持自提' : getErrorMessage(reply))
        }
        delivery.isOpen = false
        delivery.confirmationText = confirmationTexts[method]
        // the page stays open if the user has already closed the confirmation
        setTimeout(() => delivery.confirmationText && isStillOnPage() && goBack(), 3000)
      })
    },
  })
  return delivery
}

export type DeliveryChoice = ReturnType<typeof useDeliveryChoice>
