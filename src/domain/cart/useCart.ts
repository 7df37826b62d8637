import { onLoad, onShow, onUnload } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { globalData } from '@/app/globalData'
import { localized, textsFor } from '@/app/language'
import { openPage, type PagePath, type Query } from '@/app/openPage'
import { setOnce } from '@/app/sendOnce'
import { withSlowNotice, useSubmit } from '@/app/submit'
import type { Loadable } from '@/components/asyncData'
import { showApiError } from '@/domain/account/requireSignIn'
import { productRoute } from '@/domain/product/productRoute'
import { NavType, navtypeOf } from '@/domain/mall/tabs'
import { first } from '@/lang/first'
import { apiTable } from '@/utils/apiTable'
import { showAlert, showErrorToast, showToast } from '@/utils/feedback'
import { notifyIfSlow } from '@/utils/timeouts'
import { errorMessageOf, toApiError, request, type ApiReply } from '@/utils/request'
import { linesInCart } from './calls'
import { checkedAmount, checkedCount, isChanged, isChildCheckedAll, linesOf } from './lines'
import { mallOfLine, type BrandGroup, type CartLine, type CartReply, type FlatLine } from './records'

/** What one of the four carts does in its own way. */
export interface CartPageOptions {
  /** Refusals are told in the app's language, not always in Chinese. */
  translated?: boolean
  /** The home page that the empty cart opens, by the mall that the user is in. */
  home?: (navType: NavType) => Home | undefined
  /** The check mark of this brand's lines leaves it to the server what a tap means. */
  undecidedBrand?: number
  /** A tap beside an open stepper ends the edit mode, but leaves the stepper open. */
  keepsStepper?: boolean
}

type Home = [PagePath, Query?]
type AnyLine = CartLine | FlatLine

const STOCK_SHORT = 711
const OVER_LIMIT = 503

export const indexRouteMap: Record<NavType, Home> = {
  [NavType.ancient]: ['/ancientArt/pages/index/index'],
  [NavType.cultural]: ['/culCreation/pages/index/index'],
  [NavType.modern]: ['/modernArt/pages/index/index'],
  [NavType.digital]: ['/zefDANFT/pages/zefDA-NFT/zefDA-NFT', { navtype: 3 }],
  [NavType.main]: ['/pages/first/first'],
}

/** The server's one cart as a page shows it; every change is a call whose reply is the new state. */
export function useCart(form: CartPageOptions = {}) {
  const { home = (navType) => indexRouteMap[navType] } = form
  let underWay = 0
  let isMixed = false
  let steps = Promise.resolve()
  let waiting = 0
  let isOutdated = false
  const settling = useSubmit()
  let changes: Promise<unknown> = Promise.resolve()

  /** Follows what the user has changed: nothing that fails or takes long does so in silence. */
  async function answerTo<Data>(call: Promise<ApiReply<Data> | undefined>, known?: number) {
    const reply = await withSlowNotice(call).catch(() => undefined)
    if (!reply) showToast(errorMessageOf())
    else if (reply.errno !== 0 && reply.errno !== known) showApiError(reply)
    return reply
  }

  /** A tick or a delete; a checkout waits for what it does to the cart. */
  function change<Data>(task: () => Promise<ApiReply<Data> | undefined>): Promise<unknown> {
    const done = answerTo(task())
    changes = Promise.all([changes, done])
    return done
  }

  /**
   * Takes over the cart in a reply, however late. Calls that overlap may be answered in any order: the last of them
   * is followed by a fresh look.
   */
  async function cartIn(
    call: Promise<ApiReply<CartReply>>,
    take: (data: CartReply) => unknown,
  ): Promise<ApiReply<CartReply> | undefined> {
    isMixed ||= underWay++ > 0
    const end = notifyIfSlow(() => (cart.state = 'failed'))
    const reply = await call.catch(() => undefined)
    end()
    const data = reply?.errno === 0 ? reply.data : undefined
    if (!data) Object.assign(cart, { state: 'failed', refusal: toApiError(reply) })
    if (!--underWay && isMixed) {
      isMixed = false
      void cart.getCartList(0)
    }
    if (data) await take(data)
    return reply
  }

  /** One quantity after the other, so that quick taps add up; the sums follow after the last one. */
  function step(productId: number, change: (line: AnyLine) => Promise<boolean>) {
    waiting++
    steps = steps.then(async () => {
      const line = cart.getProductItem(productId)
      if (line && (await change(line))) isOutdated = true
      if (--waiting || !isOutdated) return
      isOutdated = false
      await cart.editCart()
    })
    return steps
  }

  const cart = reactive({
    texts: textsFor(first),
    environment: globalData.environment,
    settling,
    /** Whose tabs the mall's bar shows. */
    navtype: '' as number | string,

    /** A question without an answer, or refused, says nothing about what is in the cart. */
    state: 'loading' as Loadable['state'],
    refusal: undefined as Loadable['refusal'],
    isMultiOrderModel: 0,
    brandCartgoods: [] as BrandGroup[],
    cartGoods: [] as FlatLine[],
    cartTotal: { goodsCount: 0, goodsAmount: 0, checkedGoodsCount: 0, checkedGoodsAmount: 0 },
    checkedTotal: 0,

    isEditCart: false,
    /** `productId` of the line whose stepper is open. */
    editcartActiv: null as number | null,
    /** The notice about changed stock, or with `freeValid` about changed postage. */
    showModal: false,
    freeValid: false,
    /** The hint about the most that one payment can take. */
    tipsPopup: false,

    get lines(): AnyLine[] {
      return cart.isMultiOrderModel === 1 ? linesOf(cart.brandCartgoods) : cart.cartGoods
    },
    get full(): boolean {
      return cart.lines.length > 0
    },
    get empty(): boolean {
      return cart.state === 'idle' && !cart.full
    },
    next: () => cart.getCartList(),
    get checkedAllStatus(): boolean {
      return cart.isCheckedAll()
    },

    isCheckedAll(): boolean {
      return cart.isMultiOrderModel === 1
        ? cart.brandCartgoods.every(({ cartList }) => isChildCheckedAll(cartList))
        : cart.cartGoods.every(({ checked }) => checked)
    },
    getCheckedGoodsCount: (): number => checkedCount(cart.lines),
    getProductItem: (productId: number): AnyLine | undefined =>
      cart.lines.find((line) => line.productId === productId),
    /** The value that toggles a line; null leaves that to the server. */
    getProductChecked(productId: number): 0 | 1 | null {
      const line = cart.getProductItem(productId)
      if (!line || line.brandId === form.undecidedBrand) return null
      return line.checked ? 0 : 1
    },

    async getCartList(cart_index?: number) {
      if (cart.state === 'failed') cart.state = 'loading'
      await cartIn(request(apiTable.CartList), (data) => {
        if (data.isMultiOrderModel !== 1) return cart.updateData(data, cart_index)
        const soldOut = linesOf(data.brandCartgoods ?? []).filter(({ number }) => number === 0)
        return cart.check(
          soldOut.map(({ productId }) => productId),
          0,
          cart_index,
        )
      })
    },
    /** Takes a reply over. After a plain reload the checked pieces and their price are summed up here. */
    updateData(data: CartReply, cart_index?: number) {
      Object.assign(cart, { state: 'idle', refusal: undefined })
      const isGrouped = data.isMultiOrderModel === 1
      cart.isMultiOrderModel = data.isMultiOrderModel
      cart.brandCartgoods = isGrouped
        ? (data.brandCartgoods ?? []).filter(({ cartList }) => cartList.length)
        : []
      cart.cartGoods = isGrouped ? [] : (data.cartList ?? [])
      cart.cartTotal = data.cartTotal
      cart.checkedTotal = data.cartTotal.checkedGoodsCount
      if (isGrouped && cart_index === undefined) {
        cart.checkedTotal = cart.getCheckedGoodsCount()
        cart.cartTotal.checkedGoodsAmount = checkedAmount(cart.lines)
      }
      // a sum that the platform leaves out comes as 0
      cart.cartTotal.checkedGoodsAmount ||= checkedAmount(cart.lines)
    },
    async check(productIds: number[], isChecked: 0 | 1 | null, cart_index?: number) {
      const call = request(apiTable.CartChecked, { productIds, isChecked }, 'POST')
      return cartIn(call, (data) => cart.updateData(data, cart_index))
    },

    checkedItem(productId: number) {
      if (cart.isEditCart) cart.leaveEdit()
      return change(() => cart.check([productId], cart.getProductChecked(productId), 0))
    },
    checkedAll() {
      const lines = cart.isMultiOrderModel === 1 ? cart.lines.filter(({ number }) => number > 0) : cart.lines
      const productIds = lines.map(({ productId }) => productId)
      return change(() => cart.check(productIds, cart.isCheckedAll() ? 0 : 1, 0))
    },

    /** Shows the lower number at once, and the old one again when the server doesn't take it. */
    cutNumber: (productId: number) =>
      step(productId, async ({ goodsId, number, id }) => {
        const lower = Math.max(1, number - 1)
        cart.setProductItem(productId, { number: lower })
        const isChanged = await cart.updateCart(productId, goodsId, lower, id)
        if (!isChanged) cart.setProductItem(productId, { number })
        return isChanged
      }),
    addNumber: (productId: number) =>
      step(productId, async ({ goodsId, number, id }) => {
        const isChanged = await cart.updateCart(productId, goodsId, number + 1, id)
        if (isChanged) cart.setProductItem(productId, { number: number + 1 })
        return isChanged
      }),
    setProductItem(productId: number, change: Partial<CartLine>) {
      Object.assign(cart.getProductItem(productId) ?? {}, change)
    },
    async updateCart(productId: number, goodsId: number, number: number, id: number): Promise<boolean> {
      const call = request(apiTable.CartUpdate, { productId, goodsId, number, id }, 'POST')
      const reply = await answerTo(call, STOCK_SHORT)
      if (reply?.errno === STOCK_SHORT) showErrorToast(refusals().understock)
      return reply?.errno === 0
    },
    /** After a confirmed quantity. */
    editCart: () => cart.getCartList(cart.isEditCart ? 0 : undefined),

    deleteCart: (productId: number) =>
      change(async () => {
        const reply = await setOnce(
          request(apiTable.CartDelete, { productIds: [productId] }, 'POST'),
          async () => !(await linesInCart()).some((line) => line.productId === productId),
        )
        if (reply.errno !== 0) return reply
        cart.isEditCart = false
        await cart.getCartList(0)
        return reply
      }),

    /** The checkout opens only on what the user has seen here: stock, postage, and a sum that can be paid. */
    checkoutOrder: () =>
      settling.run(
        async () => {
          // what the user has changed must be in the server's cart before that is priced
          await Promise.all([steps, changes])
          if (cart.getCheckedGoodsCount() <= 0) {
            const { errorMsg, check } = refusals()
            return showAlert(errorMsg, check)
          }
          const lines = linesOf(cart.brandCartgoods).map((line) => ({ ...line }))
          const wish = { cartId: 0, addressId: 0, couponId: 0, grouponRulesId: 0 }
          const reply = await request(apiTable.CartCheckout, wish)
          if (reply.errno === STOCK_SHORT) return cart.tellChange(false)
          if (reply.errno === OVER_LIMIT) return void (cart.tipsPopup = true)
          if (reply.errno !== 0) return showToast(errorMessageOf(reply))
          const now = linesOf(reply.data?.brandCartgoods ?? [])
          if (isChanged('freeShipping', lines, now)) return cart.tellChange(true)
          if (isChanged('price', lines, now)) {
            showToast(localized('价格已变化，请确认后再结算', 'Prices have changed, please check them'))
            return void cart.getCartList()
          }
          return () => openPage('/pages/checkout/checkout')
        },
        { again: true },
      ),
    tellChange(isShipping: boolean) {
      cart.freeValid = isShipping
      cart.showModal = true
      cart.getCartList()
    },

    goDeatil(platform: number, id: number) {
      if (cart.isEditCart) cart.leaveEdit()
      else openPage(...productRoute({ id }, 'fixed', mallOfLine({ platform })))
    },
    gotoIndex() {
      const navType: number | string = uni.getStorageSync('navType')
      const [path, query] =
        home(navType === '' ? NavType.main : (Number(navType) as NavType)) ?? indexRouteMap[NavType.main]
      openPage(path, query, 'replace')
    },

    changeBoolValue(productId: number) {
      cart.isEditCart = true
      cart.editcartActiv = productId
    },
    leaveEdit() {
      cart.isEditCart = false
      cart.editcartActiv = null
    },
    closeEdit() {
      cart.isEditCart = false
      if (!form.keepsStepper) cart.editcartActiv = null
    },
    hideModal() {
      cart.showModal = false
    },
    closeTips() {
      cart.tipsPopup = false
    },
  })

  const refusals = () => (form.translated ? cart.texts : first.zh)

  onLoad(({ navtype }: { navtype?: string } = {}) => {
    cart.navtype = navtypeOf(navtype)
  })
  const lookAnew = () => void cart.getCartList()
  uni.$on('ordered', lookAnew)
  onUnload(() => uni.$off('ordered', lookAnew))
  onShow(() => {
    cart.texts = textsFor(first)
    cart.getCartList()
    if (!form.keepsStepper) cart.isEditCart = false
  })

  return cart
}

export type Cart = ReturnType<typeof useCart>
