import { reactive } from 'vue'
import { openPage } from '@/app/openPage'
import { trackCurrentPage } from '@/app/currentPage'
import { usePayment, type PaymentFlow } from '@/domain/payment/pay'
import { showToast, showPaidToast } from '@/utils/feedback'
import { multiply } from '@/utils/money'
import type { ApiReply } from '@/utils/request'
import { showFailure } from '@/domain/payment/showFailure'

const PAUSE = 2000

interface Sale<Wish> {
  /** Loads anew what the page shows, and tells what one copy costs by now; rejects without an answer. */
  fetchPrice: () => Promise<number>
  order: (wish: Wish) => Promise<ApiReply<number>>
}

/** Buying copies in any number: the sheet's state and the way to the payment. */
export function useSeriesPurchase<Wish extends { number: number; price: number }>({
  fetchPrice,
  order,
}: Sale<Wish>) {
  const payment = usePayment()
  const flow: Omit<PaymentFlow<Wish>, 'displayedPrice'> = {
    kind: 'series',
    fetchPrice: async ({ number }) => multiply(await fetchPrice(), number),
    order,
    onPaid() {
      showPaidToast(PAUSE)
      purchase.buy = false
      return openCollection
    },
    onOrderFailed(reply) {
      showFailure('预支付失败', reply)
      // others may have been faster
      void fetchPrice().catch(() => undefined)
    },
    onPrepayFailed: (_, reply) => showFailure('预支付失败', reply),
    onFailed: () => showToast('支付失败'),
  }

  const purchase = reactive({
    /** The sheet is open. */
    buy: false,
    seriesNum: 1,
    get busy(): boolean {
      return payment.busy
    },
    buyOpen() {
      purchase.buy = true
    },
    /** Stays open while it is being paid, so that no payment comes up for a closed sheet. */
    buyClose() {
      if (!payment.busy) purchase.buy = false
    },
    count(number: number) {
      if (!payment.busy) purchase.seriesNum = number
    },
    goPay: (wish: Wish) => payment.pay({ ...flow, displayedPrice: multiply(wish.price, wish.number) }, wish),
  })
  return purchase
}

/** Once the word of the payment has been read, unless the user goes elsewhere meanwhile. */
function openCollection() {
  const isHere = trackCurrentPage()
  setTimeout(() => isHere() && openPage('/seriesNft/pages/seriesCollect/seriesCollect'), PAUSE)
}
