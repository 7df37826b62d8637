import { shallowReactive } from 'vue'
import { trackCurrentPage } from '@/app/currentPage'
import { openPage } from '@/app/openPage'
import { useSubmit } from '@/app/submit'
import { useBuyGate } from '@/domain/account/buyGate'
import type { ApiError } from '@/components/asyncData'
import { showAlert, showToast } from '@/utils/feedback'
import { errorMessageOf } from '@/utils/request'
import { loadOffer, type Offer } from './offer'
import { validateSignature, sign, signatureOf, type Signature } from './signature'

const openOrder = (goodsId: number) => openPage('/zefDANFT/pages/digitOrder/digitOrder', { goodsId })

/** Where the buyer of a collectible signs it; `signed` follows. */
export function useBuySheet(signed: (goodsId: number) => void = openOrder) {
  const gate = useBuyGate()
  const submit = useSubmit()

  const sheet = shallowReactive({
    gate,
    show: false,
    offer: undefined as Offer | undefined,
    get signature(): Signature {
      return signatureOf(sheet.offer!.info.id)
    },

    open: (goodsId: number | string) =>
      submit.run(async () => {
        const isHere = trackCurrentPage()
        const offer = await loadOffer({ goodsId }).catch(
          (refusal?: Partial<ApiError>) =>
            void (refusal?.errno ? showAlert('提示', '网络错误或该商品已下架') : showToast(errorMessageOf())),
        )
        if (!offer || !isHere()) return
        if (await gate.confirmVerify(offer.info.validateLevel)) Object.assign(sheet, { offer, show: true })
      }),
    close() {
      sheet.show = false
    },
    write: (typed: Partial<Signature>) => sign(sheet.offer!.info.id, typed),
    buy() {
      const fault = validateSignature(sheet.signature)
      if (fault) return showToast(fault)
      sheet.show = false
      signed(sheet.offer!.info.id)
    },
  })
  return sheet
}
