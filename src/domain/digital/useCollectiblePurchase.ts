import { shallowReactive } from 'vue'
import { trackCurrentPage } from '@/app/currentPage'
import { openPage } from '@/app/openPage'
import { useSubmit } from '@/app/submit'
import { useBuyGate } from '@/domain/account/buyGate'
import { showAlert, showToast } from '@/utils/feedback'
import { getErrorMessage, isDefinitiveReply, toErrorReply } from '@/utils/request'
import { fetchOffer, type Offer } from './offer'
import { validateSignature, updateSignature, getSignature, type Signature } from './signature'

const openCheckout = (goodsId: number) => openPage('/zefDANFT/pages/digitOrder/digitOrder', { goodsId })

/**
 * State of the sheet in which the buyer of a collectible enters a private signature. `onSigned` then opens the
 * checkout.
 */
export function useCollectiblePurchase(onSigned: (goodsId: number) => void = openCheckout) {
  const gate = useBuyGate()
  const submission = useSubmit()

  const purchase = shallowReactive({
    /** Asks the buyer for identity verification if the collectible requires it. */
    gate,
    isOpen: false,
    offer: undefined as Offer | undefined,
    get signature(): Signature {
      return getSignature(purchase.offer!.info.id)
    },

    open: (goodsId: number | string) =>
      submission.run(async () => {
        const isStillOnPage = trackCurrentPage()
        const offer = await fetchOffer({ goodsId }).catch((error) => {
          const reply = toErrorReply(error)
          if (isDefinitiveReply(reply)) void showAlert('提示', '网络错误或该商品已下架')
          else showToast(getErrorMessage(reply))
        })
        if (!offer || !isStillOnPage()) return
        if (await gate.ensureVerified(offer.info.validateLevel))
          Object.assign(purchase, { offer, isOpen: true })
      }),
    close() {
      purchase.isOpen = false
    },
    updateSignature: (changes: Partial<Signature>) => updateSignature(purchase.offer!.info.id, changes),
    buy() {
      const validationError = validateSignature(purchase.signature)
      if (validationError) return showToast(validationError)
      purchase.isOpen = false
      onSigned(purchase.offer!.info.id)
    },
  })
  return purchase
}
