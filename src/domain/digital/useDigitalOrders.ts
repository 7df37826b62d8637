import { shallowReactive, type Ref } from 'vue'
import { openPage } from '@/app/openPage'
import { useSubmit } from '@/app/submit'
import { usePagedList } from '@/components/pagedList'
import { requireSignIn, showApiError } from '@/domain/account/requireSignIn'
import { fetchOrderPrice } from '@/domain/order/loadOrder'
import { orderPaymentKind } from '@/domain/order/orderPayment'
import { usePayment, type PayableId } from '@/domain/payment/pay'
import { showToast } from '@/utils/feedback'
import { NOT_SIGNED_IN, getErrorMessage, type ApiReply } from '@/utils/request'
import { ownsWorkOfSeries, loadDigitalPurchases, type DigitalPurchase } from './purchases'

export function useDigitalOrders(now: Ref<number>) {
  const list = usePagedList(loadDigitalPurchases, { reloadsAllPages: true })
  const payment = usePayment()
  const submission = useSubmit()

  const orders = shallowReactive({
    now,
    list,
    hasPaymentFailed: false,
    /** The server's explanation of a failed payment, if there is one. */
    failureReason: '',
    /** Whether a dialog explains that the user has already sold or given away the tapped work. */
    isSoldNoticeOpen: false,
    closeNotices() {
      orders.hasPaymentFailed = orders.isSoldNoticeOpen = false
    },

    onButtonTap(purchase: DigitalPurchase) {
      const { button, goodsId, order } = purchase
      if (button === 'pay') void pay(purchase)
      else if (button === 'collection')
        openPage('/quillanCollection/pages/ShowDetail/ShowDetail', { goodsId, orderId: order!.id })
      else if (button === 'card') openPage('/zefDANFT/pages/myCard/myCard', { goodsId })
      else void openSeries(purchase)
    },
  })

  function pay({ order, price }: DigitalPurchase) {
    if (requireSignIn('digital')) return
    const showFailure = (failureReason = '') =>
      void Object.assign(orders, { hasPaymentFailed: true, failureReason })
    const onPaid = () => {
      void list.reload()
      return () => openPage('/zefDANFT/pages/zefDANFTsuccessful/zefDANFTsuccessful')
    }
    const onPrepayFailed = (_: PayableId, reply?: ApiReply) => {
      if (reply?.errno === NOT_SIGNED_IN) return showApiError(reply)
      showFailure(getErrorMessage(reply))
      // the order may have been cancelled on another device
      void list.reload()
    }
    return payment.pay(
      {
        kind: orderPaymentKind,
        displayedPrice: price,
        fetchPrice: fetchOrderPrice,
        onPaid,
        onFailed: () => showFailure(),
        onPrepayFailed,
      },
      order!.id,
    )
  }
  const openSeries = ({ seriesId }: DigitalPurchase) =>
    submission.run(async () => {
      const isOwned = await ownsWorkOfSeries(seriesId)
      if (isOwned) return () => openPage('/seriesNft/pages/seriesDetail/seriesDetail', { id: seriesId })
      if (isOwned === undefined) showToast('系统内部错误')
      else orders.isSoldNoticeOpen = true
      return undefined
    })
  return orders
}

export type DigitalOrders = ReturnType<typeof useDigitalOrders>
