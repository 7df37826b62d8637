import { reactive } from 'vue'
import { useSubmit } from '@/app/submit'
import { showErrorToast, showToast } from '@/utils/feedback'
import { errorMessageOf, type ApiReply } from '@/utils/request'
import { sendCancel, sendReceipt } from './changes'
import { OrderType, type OrderHead } from './records'

export const cancelReasons = ['地址信息填写有误', '暂时不想要了', '价格有点贵', '没用/少用/错用优惠', '其他']

/**
 * Cancelling an order and confirming its receipt, in list and detail; both end in what `after` says. A refusal may
 * mean that the order is another one by now.
 */
export function useOrderActions(after: Record<'cancelled' | 'received' | 'refused', () => void>) {
  const submit = useSubmit()
  let order: Pick<OrderHead, 'id' | 'orderType'> | undefined

  const act = (reply: () => Promise<ApiReply<unknown>>, done: string, next: () => void) =>
    submit.run(async () => {
      const answer = await reply()
      actions.open = ''
      if (answer.errno === 0) {
        showToast(done)
        return next
      }
      showErrorToast(errorMessageOf(answer))
      after.refused()
    })

  const actions = reactive({
    open: '' as '' | 'cancel' | 'surely' | 'receive',
    /** Of the order that the open sheet is about. */
    orderType: undefined as OrderType | undefined,
    /** Place of the chosen reason, from 1; 0 before a choice. */
    reason: 0,

    cancelOrder(chosen: typeof order) {
      order = chosen
      actions.orderType = chosen?.orderType
      actions.open = 'cancel'
    },
    getName(reason: number) {
      actions.reason = reason
    },
    onCancel() {
      if (!actions.reason) return
      if (order?.orderType === OrderType.auction) actions.open = 'surely'
      else void actions.cancelOrderYes()
    },
    cancelOrderYes() {
      const reason = cancelReasons[actions.reason - 1]
      return act(() => sendCancel(order!.id, reason), '取消订单成功', after.cancelled)
    },

    confirmOrder(chosen: typeof order) {
      order = chosen
      actions.open = 'receive'
    },
    confirmOrderSub: () => act(() => sendReceipt(order!.id), '确认收货成功！', after.received),

    close() {
      actions.open = ''
    },
  })
  return actions
}

export type OrderActions = ReturnType<typeof useOrderActions>
