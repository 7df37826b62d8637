import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { openPage, type Query } from '@/app/openPage'
import { useSubmit } from '@/app/submit'
import type { BuyGate } from '@/domain/account/buyGate'
import { apiTable } from '@/utils/apiTable'
import { inTime } from '@/utils/patience'
import { toast } from '@/utils/feedback'
import { dataOf, reasonOf, request, trackingEvent } from '@/utils/request'
import { choose, firstChoice, obstacle, type Choice } from './choice'
import type { GoodsDetail } from './record'
import { refuse } from './refuse'

interface Options {
  gate: BuyGate
  /** Asks for the record, unless it is on its way. */
  load: () => Promise<void>
  /** Whether the goods is for sale at the moment of a tap. */
  isOpen: () => boolean
  /** Goes along to the checkout. */
  checkout?: Query
}

const countInCart = () => dataOf(request(apiTable.CartGoodsCount))

/** From the buy buttons over the choice of a product into the cart or to the checkout. */
export function usePurchase({ gate, load, isOpen, checkout }: Options) {
  let record: GoodsDetail
  let onScreen = false
  /** What the cart held before an add that got no answer. */
  let before: number | undefined
  const submit = useSubmit()
  let tellOffer = () => {}
  const offered = new Promise<void>((resolve) => (tellOffer = resolve))

  const purchase = shallowReactive({
    choice: undefined as Choice | undefined,
    number: 1,
    cartGoodsCount: 0,
    /** The sheet with the choice is open. */
    openAttr: false,
    /** Its button adds to the cart; else it buys at once. */
    corfimbtnShow: false,

    offer(detail: GoodsDetail) {
      record = detail
      purchase.choice = firstChoice(detail)
      tellOffer()
    },
    clickSkuValue(group: number, id: number) {
      purchase.choice = choose(record, purchase.choice!, group, id)
      purchase.number = 1
      before = undefined
    },
    setNumber(number: number) {
      purchase.number = number
    },
    beyondStock() {
      if (!purchase.choice!.complete) refuse('请选择完整规格')
      else if (purchase.choice!.stock > 0) refuse('已最大库存')
    },

    addToCartCorfim: () => open(true),
    /** First it opens the sheet, from there it buys. */
    addFast: () => (purchase.openAttr ? buyNow() : open(false)),
    closeAttr() {
      purchase.openAttr = purchase.corfimbtnShow = false
    },

    addToCart() {
      trackingEvent('藏品相关', '加入购物车', 'Click', 'detailspage_shoppingcart_click', record.info.name)
      return submit.run(async () => {
        const fields = toBuy()
        if (!fields || (before !== undefined && !(await isMissing()))) return
        before = purchase.cartGoodsCount
        const reply = await request(apiTable.CartAdd, fields, 'POST').catch(() => undefined)
        if (!reply) {
          await isMissing()
          if (purchase.openAttr) toast(reasonOf())
          return
        }
        before = undefined
        if (reply.errno === 0) added(reply.data)
        else refuse(reply.errmsg)
      })
    },
  })

  async function open(intoCart: boolean) {
    // the buttons are there before the record: an early tap waits for it, and asks again for a lost one
    if (!purchase.choice) void load()
    await offered
    if (!onScreen || !isOpen() || !(await gate.confirmVerify(record.info.validateLevel))) return
    purchase.corfimbtnShow = intoCart
    purchase.openAttr = true
  }

  function buyNow() {
    return submit.run(
      async () => {
        const fields = (await gate.confirmVerify(record.info.validateLevel)) && toBuy()
        if (!fields) return
        const reply = await request(apiTable.CartFastAdd, fields, 'POST')
        // whoever has gone on meanwhile is not called back
        if (!onScreen || !purchase.openAttr) return
        if (reply.errno !== 0) return void refuse(reply.errmsg)
        return () => openPage('/pages/checkout/checkout', { ...checkout, cartId: reply.data })
      },
      { again: true },
    )
  }

  function toBuy() {
    const { choice, number } = purchase
    const reason = obstacle(choice!)
    if (reason) return void refuse(reason)
    return { goodsId: record.info.id, number, productId: choice!.product!.id }
  }

  function added(count: number) {
    purchase.cartGoodsCount = count
    purchase.closeAttr()
    uni.showToast({ title: '添加成功', icon: 'success' })
  }

  /** An add without an answer may have arrived all the same; only when it has not, it can be sent again. */
  async function isMissing(): Promise<boolean> {
    const count = await inTime(countInCart()).catch(() => undefined)
    if (count === undefined) return false
    const hasArrived = count > before!
    before = undefined
    if (hasArrived) added(count)
    return !hasArrived
  }

  onShow(async () => {
    onScreen = true
    before = undefined
    purchase.cartGoodsCount = (await countInCart()) ?? purchase.cartGoodsCount
  })
  const leave = () => void (onScreen = false)
  onHide(leave)
  onUnload(leave)

  return purchase
}
