import { reactive } from 'vue'
import { openPage } from '@/app/openPage'
import { onThisPage } from '@/app/onThisPage'
import { usePayment, type Payer } from '@/domain/payment/pay'
import { toast } from '@/utils/feedback'
import type { Envelope } from '@/utils/request'
import { tellRefusal } from './refusal'

const PAUSE = 2000

/** Buying copies in any number: the sheet's state and the way to the payment. */
export function useSeriesPurchase<Wish extends { number: number }>(
  order: (wish: Wish) => Promise<Envelope<number>>,
) {
  const payment = usePayment()
  const payer: Payer<Wish> = {
    idField: 'seriesOrderId',
    order,
    paid() {
      uni.showToast({ title: '支付成功', icon: 'success', duration: PAUSE })
      purchase.buy = false
      return openCollection
    },
    notOrdered: (reply) => tellRefusal('预支付失败', reply),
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
    goPay: (wish: Wish) => payment.pay(payer, wish),
  })
  return purchase
}

/** Once the word of the payment has been read, unless the user goes elsewhere meanwhile. */
function openCollection() {
  const isHere = onThisPage()
  setTimeout(() => isHere() && openPage('/seriesNft/pages/seriesCollect/seriesCollect'), PAUSE)
}
