import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { openPage, type Query } from '@/app/openPage'
import { addOnce } from '@/app/sendOnce'
import { useSubmit } from '@/app/submit'
import type { BuyGate } from '@/domain/account/buyGate'
import { linesInCart } from '@/domain/cart/calls'
import { apiTable } from '@/utils/apiTable'
import { idsFromTo } from '@/utils/ids'
import { dataOrUndefined, request, trackEvent, type ApiReply } from '@/utils/request'
import { selectValue, firstChoice, obstacle, renewed, type Choice } from './choice'
import type { ProductDetails } from './record'
import { showBlockingError } from './showBlockingError'

interface Options {
  gate: BuyGate
  /** Asks for the record, unless it is on its way. */
  load: () => Promise<void>
  /** Whether the goods is for sale at the moment of a tap. */
  isOpen: () => boolean
  /** Goes along to the checkout. */
  checkout?: Query
}

const countInCart = () => request(apiTable.CartGoodsCount)

const addToCart = addOnce({
  kind: 'cart',
  send: (wish: { goodsId: number; productId: number; number: number }) =>
    request(apiTable.CartAdd, wish, 'POST'),
  // one more of what is there makes no new line: each piece counts
  async fetchRows({ productId }) {
    const line = (await linesInCart()).find((line) => line.productId === productId)
    return idsFromTo(1, line?.number ?? 0).map((id) => ({ id, productId }))
  },
  requestKey: ({ productId }) => [productId],
  rowKey: ({ productId }) => [productId],
})

/** From the buy buttons over the choice of a product into the cart or to the checkout. */
export function usePurchase({ gate, load, isOpen, checkout }: Options) {
  let record: ProductDetails
  let onScreen = false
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
    get busy(): boolean {
      return submit.busy
    },

    offer(detail: ProductDetails) {
      record = detail
      purchase.choice = purchase.choice ? renewed(detail, purchase.choice) : firstChoice(detail)
      const { complete, stock } = purchase.choice
      if (complete) purchase.number = Math.max(1, Math.min(purchase.number, stock))
      tellOffer()
    },
    clickSkuValue(group: number, id: number) {
      purchase.choice = selectValue(record, purchase.choice!, group, id)
      purchase.number = 1
    },
    setNumber(number: number) {
      purchase.number = number
    },
    beyondStock() {
      if (!purchase.choice!.complete) showBlockingError('请选择完整规格')
      else if (purchase.choice!.stock > 0) showBlockingError('已最大库存')
    },

    addToCartCorfim: () => open(true),
    /** First it opens the sheet, from there it buys. */
    addFast: () => (purchase.openAttr ? buyNow() : open(false)),
    closeAttr() {
      purchase.openAttr = purchase.corfimbtnShow = false
    },

    addToCart() {
      trackEvent('藏品相关', '加入购物车', 'Click', 'detailspage_shoppingcart_click', record.info.name)
      return submit.run(async () => {
        const fields = toBuy()
        if (!fields) return
        const reply = await addToCart(fields)
        if (reply.errno !== 0) return refused(reply)
        purchase.cartGoodsCount += fields.number
        purchase.closeAttr()
        uni.showToast({ title: '添加成功', icon: 'success' })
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
        if (reply.errno !== 0) return refused(reply)
        return () => {
          // whoever comes back has bought it
          purchase.closeAttr()
          openPage('/pages/checkout/checkout', { ...checkout, cartId: reply.data })
        }
      },
      { again: true },
    )
  }

  /** What is left of it has changed since it came on screen. */
  function refused({ errmsg }: ApiReply) {
    showBlockingError(errmsg)
    void load()
  }

  function toBuy() {
    const { choice, number } = purchase
    const reason = obstacle(choice!)
    if (reason) return void showBlockingError(reason)
    return { goodsId: record.info.id, number, productId: choice!.product!.id }
  }

  onShow(async () => {
    onScreen = true
    purchase.cartGoodsCount = (await dataOrUndefined(countInCart())) ?? purchase.cartGoodsCount
  })
  const leave = () => void (onScreen = false)
  onHide(leave)
  onUnload(leave)

  return purchase
}
