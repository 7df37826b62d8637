import { shallowReactive, type Ref } from 'vue'
import { openPage } from '@/app/openPage'
import { usePagedList } from '@/components/pagedList'
import { needSignIn } from '@/domain/account/gate'
import { usePayment } from '@/domain/payment/pay'
import { toast } from '@/utils/feedback'
import { holdsSeries, loadDigital, type DigitalRow } from './lists'

/** What the user has bought in the digital section, tab by tab, and what can be done with it. */
export function useDigitalOrders(now: Ref<number>) {
  const list = usePagedList(loadDigital)
  const payment = usePayment()

  const orders = shallowReactive({
    now,
    list,
    /** A payment has come to nothing. */
    isUnpaid: false,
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

  function submit({ order }: DigitalRow) {
    if (needSignIn('digital')) return
    const fail = () => void (orders.isUnpaid = true)
    const paid = () => {
      void list.reload()
      return () => openPage('/zefDANFT/pages/zefDANFTsuccessful/zefDANFTsuccessful')
    }
    return payment.pay({ idField: 'orderId', paid, failed: fail, refused: fail }, order!.id)
  }
  async function switchSwiperIndex({ seriesId }: DigitalRow) {
    const isHeld = await holdsSeries(seriesId)
    if (isHeld === undefined) toast('系统内部错误')
    else if (isHeld) openPage('/quillanCollection/pages/index/index', { seriesid: seriesId })
    else orders.isSold = true
  }
  return orders
}

export type DigitalOrders = ReturnType<typeof useDigitalOrders>
