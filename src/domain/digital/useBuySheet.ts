import { shallowReactive } from 'vue'
import { onThisPage } from '@/app/onThisPage'
import { openPage } from '@/app/openPage'
import { useSubmit } from '@/app/submit'
import { useBuyGate } from '@/domain/account/buyGate'
import type { Refusal } from '@/components/record'
import { notice, toast } from '@/utils/feedback'
import { reasonOf } from '@/utils/request'
import { loadOffer, type Offer } from './offer'
import { faultOf, sign, signatureOf, type Signature } from './signature'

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
        const isHere = onThisPage()
        const offer = await loadOffer({ goodsId }).catch(
          (refusal?: Partial<Refusal>) =>
            void (refusal?.errno ? notice('提示', '网络错误或该商品已下架') : toast(reasonOf())),
        )
        if (!offer || !isHere()) return
        if (await gate.confirmVerify(offer.info.validateLevel)) Object.assign(sheet, { offer, show: true })
      }),
    close() {
      sheet.show = false
    },
    write: (typed: Partial<Signature>) => sign(sheet.offer!.info.id, typed),
    buy() {
      const fault = faultOf(sheet.signature)
      if (fault) return toast(fault)
      sheet.show = false
      signed(sheet.offer!.info.id)
    },
  })
  return sheet
}
