import { reactive } from 'vue'
import { openPage } from '@/app/openPage'
import { onThisPage } from '@/app/onThisPage'
import { usePayment, type Payer } from '@/domain/payment/pay'
import { toast, tellPaid } from '@/utils/feedback'
import { multiply } from '@/utils/money'
import type { Envelope } from '@/utils/request'
import { tellRefusal } from '@/domain/payment/refusal'

const PAUSE = 2000

interface Sale<Wish> {
  /** Loads anew what the page shows, and tells what one copy costs by now; rejects without an answer. */
  priceNow: () => Promise<number>
  order: (wish: Wish) => Promise<Envelope<number>>
}

/** Buying copies in any number: the sheet's state and the way to the payment. */
export function useSeriesPurchase<Wish extends { number: number; price: number }>({
  priceNow,
  order,
}: Sale<Wish>) {
  const payment = usePayment()
  const payer: Omit<Payer<Wish>, 'shown'> = {
    kind: 'series',
    priceNow: async ({ number }) => multiply(await priceNow(), number),
    order,
    paid() {
      tellPaid(PAUSE)
      purchase.buy = false
      return openCollection
    },
    notOrdered(reply) {
      tellRefusal('预支付失败', reply)
      // others may have been faster
      void priceNow().catch(() => undefined)
    },
    refused: (_, reply) => tellRefusal('预支付失败', reply),
    failed: () => toast('支付失败'),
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
    goPay: (wish: Wish) => payment.pay({ ...payer, shown: multiply(wish.price, wish.number) }, wish),
  })
  return purchase
}

/** Once the word of the payment has been read, unless the user goes elsewhere meanwhile. */
function openCollection() {
  const isHere = onThisPage()
  setTimeout(() => isHere() && openPage('/seriesNft/pages/seriesCollect/seriesCollect'), PAUSE)
}
