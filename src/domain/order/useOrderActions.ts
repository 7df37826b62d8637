import { reactive } from 'vue'
import { showSlowNotice, useSubmit } from '@/app/submit'
import { showErrorToast, showToast } from '@/utils/feedback'
import { getErrorMessage, type ApiReply } from '@/utils/request'
import { cancelOrder, confirmReceipt } from './updateOrder'
import { OrderType, type OrderBase } from './records'

export const cancelReasons = ['地址信息填写有误', '暂时不想要了', '价格有点贵', '没用/少用/错用优惠', '其他']

/** Called after a success. To leave the page, the listener returns a function that opens another page. */
type SuccessListener = (orderId: number) => void | (() => void)

interface Listeners {
  onCancelled: SuccessListener
  onReceived: SuccessListener
  /**
   * Called if the server rejects an action. The order on screen is then probably out of date, so the caller should
   * reload the order.
   */
  onRejected: () => void
}

/** Lets the buyer cancel an order or confirm its receipt. Used by the order list and the order's own page. */
export function useOrderActions({ onCancelled, onReceived, onRejected }: Listeners) {
  const submission = useSubmit()
  let order: Pick<OrderBase, 'id' | 'orderType'> | undefined

  const submitAction = (
    send: () => Promise<ApiReply<unknown>>,
    successText: string,
    onSuccess: SuccessListener,
  ) =>
    submission.run(async () => {
      const reply = await send()
      actions.visibleSheet = ''
      if (reply.errno === 0) {
        actions.reasonNumber = 0
        showToast(successText)
        return onSuccess(order!.id)
      }
      showErrorToast(getErrorMessage(reply))
      onRejected()
    })

  const actions = reactive({
    /** Empty if no sheet is open. */
    visibleSheet: '' as '' | 'cancel' | 'confirmCancelling' | 'receive',
    /** Type of the order that the open sheet refers to. */
    orderType: undefined as OrderType | undefined,
    /** Position of the chosen reason in `cancelReasons`, starting at 1; 0 before a choice. */
    reasonNumber: 0,

    openCancelSheet(newOrder: typeof order) {
      order = newOrder
      actions.orderType = newOrder?.orderType
      actions.visibleSheet = 'cancel'
    },
    chooseReason(reasonNumber: number) {
      actions.reasonNumber = reasonNumber
    },
    submitReason() {
      if (!actions.reasonNumber) return
      if (order?.orderType === OrderType.auction) actions.visibleSheet = 'confirmCancelling'
      else void actions.confirmCancelling()
    },
    confirmCancelling() {
      const reason = cancelReasons[actions.reasonNumber - 1]
      return submitAction(() => cancelOrder(order!.id, reason), '取消订单成功', onCancelled)
    },

    openReceiptSheet(newOrder: typeof order) {
      order = newOrder
      actions.visibleSheet = 'receive'
    },
    confirmReceipt: () => submitAction(() => confirmReceipt(order!.id), '确认收货成功！', onReceived),

    /** During the request, the sheet stays open: closing it would look as if the request had been withdrawn. */
    close() {
      if (submission.isBusy) showSlowNotice()
      else actions.visibleSheet = ''
    },
  })
  return actions
}

export type OrderActions = ReturnType<typeof useOrderActions>
