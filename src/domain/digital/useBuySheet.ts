import { shallowReactive } from 'vue'
import { inLanguage } from '@/app/language'
import { onThisPage } from '@/app/onThisPage'
import { openPage } from '@/app/openPage'
import { useSubmit } from '@/app/submit'
import { useBuyGate } from '@/domain/account/buyGate'
import { isForGuests } from '@/domain/checkout/calls'
import type { GoodsDetail } from '@/domain/goods/detail/record'
import { apiTable } from '@/utils/apiTable'
import { notice, toast } from '@/utils/feedback'
import { reasonOf, request } from '@/utils/request'
import type { PayRecord } from './deal'
import { passwords } from './signature'

const LONGEST = 20

/** Where the buyer of a collectible signs it, before the order. */
export function useBuySheet() {
  const gate = useBuyGate()
  const submit = useSubmit()

  const sheet = shallowReactive({
    gate,
    show: false,
    detail: undefined as GoodsDetail | undefined,
    isGuest: false,
    source: '',
    password: '',

    open: (id: number) =>
      submit.run(async () => {
        const isHere = onThisPage()
        const [reply, user, isOffered] = await Promise.all([
          request(apiTable.GoodsDetail, { id }).catch(() => undefined),
          request(apiTable.UserIndex).catch(() => undefined),
          isForGuests([id]),
        ])
        if (!isHere()) return
        // without an answer nobody knows who pays the guest price
        if (!reply || !user || isOffered === undefined) return toast(reasonOf())
        if (reply.errno !== 0) return void notice('提示', '网络错误或该商品已下架')
        if (!(await gate.confirmVerify(reply.data.info.validateLevel))) return
        const isGuest = user.errno === 0 && Boolean(user.data.couponUser) && isOffered
        Object.assign(sheet, { detail: reply.data, isGuest, source: '', password: '', show: true })
      }),
    close() {
      sheet.show = false
    },
    write: (typed: { source?: string; password?: string }) => void Object.assign(sheet, typed),
    buy() {
      const { info, productList } = sheet.detail!
      const source = sheet.source.trim()
      if (source.length > LONGEST)
        return toast(inLanguage('签名不能超过20个字符', 'A signature has 20 characters at most'))
      if (!source || !sheet.password)
        return toast(inLanguage('请填写私人签名和密码', 'Please fill in signature and password'))
      const { id: goodsId, goodsSn, brandId, name: goodsName, picUrl, retailPrice: goodsPrice } = info
      const payObj: PayRecord = {
        couponUser: sheet.isGuest ? 1 : 0,
        goodsPrice,
        NFTPrice: 0,
        goodsId,
        goodsSn,
        productId: productList[0].id,
        goodsName,
        picUrl,
        brandId,
        source,
      }
      passwords.set(goodsId, sheet.password)
      sheet.show = false
      openPage('/zefDANFT/pages/digitOrder/digitOrder', { goodsId, payObj: JSON.stringify(payObj) })
    },
  })
  return sheet
}
