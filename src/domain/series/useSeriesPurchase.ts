import { reactive } from 'vue'
import { openPage } from '@/app/openPage'
import { trackCurrentPage } from '@/app/currentPage'
import { usePayment, type PaymentFlow } from '@/domain/payment/pay'
import { showPaidToast } from '@/utils/feedback'
import { multiply } from '@/utils/money'
import type { ApiReply } from '@/utils/request'
import { showFailure } from '@/domain/payment/showFailure'
import { seriesPaymentKind } from './payments'

const SUCCESS_TOAST_MS = 2000

/** The requests that each page defines for the copies that it sells. */
interface SaleRequests<Selection> {
  /** Reloads the page data and returns the current price of one copy. Rejects if the server does not reply. */
  fetchPrice: () => Promise<number>
  /** Resolves with the id of the order. */
  placeOrder: (selection: Selection) => Promise<ApiReply<number>>
}

/** State of the purchase sheet, in which the user chooses the number of copies and pays for them. */
export function useSeriesPurchase<Selection extends { number: number; price: number }>({
  fetchPrice,
  placeOrder,
}: SaleRequests<Selection>) {
  const payment = usePayment()
  const flow: Omit<PaymentFlow<Selection>, 'displayedPrice'> = {
    kind: seriesPaymentKind,
    fetchPrice: async ({ number }) => multiply(await fetchPrice(), number),
    placeOrder,
    onPaid(_, wasSettled) {
      if (!wasSettled) showPaidToast(SUCCESS_TOAST_MS)
      purchase.isOpen = false
      return openCollection
    },
    onOrderFailed(reply) {
      showFailure('预支付失败', reply)
      // reloads the number of available copies, because other buyers may have bought them
      void fetchPrice().catch(() => undefined)
    },
    onPrepayFailed: (_, reply) => showFailure('预支付失败', reply),
  }

  const purchase = reactive({
    isOpen: false,
    count: 1,
    get isBusy(): boolean {
      return payment.isBusy
    },
    open() {
      purchase.isOpen = true
    },
    /** Does nothing during a payment, so that the payment app cannot open after the sheet was closed. */
    close() {
      if (!payment.isBusy) purchase.isOpen = false
    },
    setCount(count: number) {
      if (!payment.isBusy) purchase.count = count
    },
    pay: (selection: Selection) =>
      payment.pay({ ...flow, displayedPrice: multiply(selection.price, selection.number) }, selection),
  })
  return purchase
}

/** Opens the collection after the success toast, unless the user has left the page. */
function openCollection() {
  const isStillOnPage = trackCurrentPage()
  setTimeout(
    () => isStillOnPage() && openPage('/seriesNft/pages/seriesCollect/seriesCollect'),
    SUCCESS_TOAST_MS,
  )
}
