import { shallowReactive, type Ref } from 'vue'
import { openPage } from '@/app/openPage'
import { usePagedList } from '@/components/pagedList'
import { requireSignIn, showApiError } from '@/domain/account/requireSignIn'
import { usePayment, type PayableId } from '@/domain/payment/pay'
import { showToast } from '@/utils/feedback'
import { NOT_SIGNED_IN, errorMessageOf, type ApiReply } from '@/utils/request'
import { holdsSeries, loadDigital, type DigitalRow } from './lists'
import { orderPrice } from './loadOrder'

/** What the user has bought in the digital section, tab by tab, and what can be done with it. */
export function useDigitalOrders(now: Ref<number>) {
  const list = usePagedList(loadDigital)
  const payment = usePayment()

  const orders = shallowReactive({
    now,
    list,
    /** A payment has come to nothing. */
    isUnpaid: false,
    /** Why, when the platform says so. */
    reason: '',
    /** The tapped series is no longer the user's. */
    isSold: false,
    closeTips() {
      orders.isUnpaid = orders.isSold = false
    },

    press(row: DigitalRow) {
      const { button, goodsId, order } = row
      if (button === 'pay') void submit(row)
      else if (button === 'collection')
        openPage('/quillanCollection/pages/ShowDetail/ShowDetail', { goodsId, orderId: order!.id })
      else if (button === 'card') openPage('/zefDANFT/pages/myCard/myCard', { goodsId })
      else void switchSwiperIndex(row)
    },
  })

  function submit({ order, price }: DigitalRow) {
    if (requireSignIn('digital')) return
    const fail = (reason = '') => void Object.assign(orders, { isUnpaid: true, reason })
    const onPaid = () => {
      void list.reload()
      return () => openPage('/zefDANFT/pages/zefDANFTsuccessful/zefDANFTsuccessful')
    }
    const onPrepayFailed = (_: PayableId, reply?: ApiReply) => {
      if (reply?.errno === NOT_SIGNED_IN) return showApiError(reply)
      fail(errorMessageOf(reply))
      // it can have been cancelled elsewhere
      void list.reload()
    }
    return payment.pay(
      {
        kind: 'order',
        displayedPrice: price,
        fetchPrice: orderPrice,
        onPaid,
        onFailed: () => fail(),
        onPrepayFailed,
      },
      order!.id,
    )
  }
  async function switchSwiperIndex({ seriesId }: DigitalRow) {
    const isHeld = await holdsSeries(seriesId)
    if (isHeld === undefined) showToast('系统内部错误')
    else if (isHeld) openPage('/quillanCollection/pages/index/index', { seriesid: seriesId })
    else orders.isSold = true
  }
  return orders
}

export type DigitalOrders = ReturnType<typeof useDigitalOrders>
