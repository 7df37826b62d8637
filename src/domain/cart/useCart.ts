import { onHide, onLoad, onShow, onUnload } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { globalData } from '@/app/globalData'
import { localized, textsFor } from '@/app/language'
import { openPage, type PagePath, type Query } from '@/app/openPage'
import { setOnce } from '@/app/sendOnce'
import { withSlowNotice, useSubmit } from '@/app/submit'
import type { Loadable } from '@/components/asyncData'
import { showApiError } from '@/domain/account/requireSignIn'
import { getProductRoute } from '@/domain/product/productRoute'
import { NavType, resolveNavType } from '@/domain/mall/tabs'
import { commonTexts } from '@/lang/commonTexts'
import { apiTable } from '@/utils/apiTable'
import { scrollToTop } from '@/utils/display'
import { showAlert, showErrorToast, showToast } from '@/utils/feedback'
import { notifyIfSlow } from '@/utils/timeouts'
import {
  getErrorMessage,
  NOT_SIGNED_IN,
  toApiError,
  toErrorReply,
  request,
  requestWithoutRetry,
  type ApiReply,
} from '@/utils/request'
import { fetchCartLines } from './fetchCartLines'
import { sumChecked, countChecked, hasFieldChanged, areAllChecked, flattenGroups } from './lines'
import { getMallOfLine, type BrandGroup, type CartLine, type CartReply, type FlatLine } from './records'

export interface CartPageConfig {
  /** Shows errors in the app's language instead of always in Chinese. */
  translatesErrors?: boolean
  /** The page that the button of the empty cart opens, depending on the user's mall. */
  getHomePage?: (navType: NavType) => HomeRoute | undefined
  /**
   * For products of this brand, a tap on the checkbox does not tell the server whether to check or uncheck the product.
   * The server decides.
   */
  serverToggledBrandId?: number
  /** Keeps the open quantity stepper of a line visible when the user taps outside of it. */
  keepsStepperOpen?: boolean
}

type HomeRoute = [PagePath, Query?]
export type AnyCartLine = CartLine | FlatLine

const INSUFFICIENT_STOCK = 711
const PAYMENT_LIMIT_EXCEEDED = 503

export const homePages: Record<NavType, HomeRoute> = {
  [NavType.ancient]: ['/ancientArt/pages/index/index'],
  [NavType.cultural]: ['/culCreation/pages/index/index'],
  [NavType.modern]: ['/modernArt/pages/index/index'],
  [NavType.digital]: ['/zefDANFT/pages/zefDA-NFT/zefDA-NFT', { navtype: 3 }],
  [NavType.main]: ['/pages/first/first'],
}

/** State and actions of a cart page. All pages show the same cart. */
export function useCart(config: CartPageConfig = {}) {
  const { getHomePage = (navType) => homePages[navType] } = config
  let pendingRequestCount = 0
  let haveRequestsOverlapped = false
  let quantityQueue = Promise.resolve()
  let queuedChangeCount = 0
  let areTotalsStale = false
  const checkoutSubmission = useSubmit()
  let pendingChanges: Promise<unknown> = Promise.resolve()

  /**
   * Shows a notice if a change takes long, and an error if it fails. Shows nothing for the error code `expectedErrno`,
   * which the caller handles.
   */
  async function reportProgress<Data>(change: Promise<ApiReply<Data> | undefined>, expectedErrno?: number) {
    const reply = await withSlowNotice(change).catch(() => undefined)
    if (!reply) showToast(getErrorMessage())
    else if (reply.errno !== 0 && reply.errno !== expectedErrno) showApiError(reply)
    return reply
  }

  /** Runs a change that must be completed before the checkout can open. */
  function trackChange<Data>(change: () => Promise<ApiReply<Data> | undefined>): Promise<unknown> {
    const result = reportProgress(change())
    pendingChanges = Promise.all([pendingChanges, result])
    return result
  }

  /**
   * Waits for a reply that contains the cart, and shows this cart. If several requests overlap, their replies
   * can arrive in the wrong order, so the cart is reloaded after the last reply.
   */
  async function applyCartReply(
    sentRequest: Promise<ApiReply<CartReply>>,
    applyData: (data: CartReply) => unknown,
  ): Promise<ApiReply<CartReply> | undefined> {
    haveRequestsOverlapped ||= pendingRequestCount++ > 0
    const cancelNotice = notifyIfSlow(() => (cart.state = 'failed'))
    const reply = await sentRequest.catch(toErrorReply)
    cancelNotice()
    const data = reply?.errno === 0 ? reply.data : undefined
    if (!data) Object.assign(cart, { state: 'failed', error: toApiError(reply) })
    if (!--pendingRequestCount && haveRequestsOverlapped) {
      haveRequestsOverlapped = false
      void cart.reload(true)
    }
    if (data) await applyData(data)
    return reply
  }

  /**
   * Sends quantity changes one after the other, so that quick taps add up. Reloads the totals after the last change.
   */
  function queueQuantity(variantId: number, change: (line: AnyCartLine) => Promise<boolean>) {
    queuedChangeCount++
    quantityQueue = quantityQueue.then(async () => {
      const line = cart.findLine(variantId)
      if (line && (await change(line))) areTotalsStale = true
      if (--queuedChangeCount || !areTotalsStale) return
      areTotalsStale = false
      await cart.reloadTotals()
    })
    return quantityQueue
  }

  const cart = reactive({
    texts: textsFor(commonTexts),
    isTradingEnabled: globalData.isTradingEnabled,
    checkoutSubmission,
    /** The mall whose tab bar is shown. */
    tabBarMall: '' as number | string,

    // `AsyncContent` shows the loading state and the error, so that a cart that could not be loaded doesn't look empty
    state: 'loading' as Loadable['state'],
    error: undefined as Loadable['error'],
    /** If this is 1, the lines are in `brandGroups`. Otherwise they are in `flatLines`. */
    isMultiOrderModel: 0,
    brandGroups: [] as BrandGroup[],
    flatLines: [] as FlatLine[],
    /** Displayed totals. See `applyReply` for when the app calculates them itself. */
    total: { goodsCount: 0, goodsAmount: 0, checkedGoodsCount: 0, checkedGoodsAmount: 0 },
    /** A quantity, not the number of lines. */
    checkedCount: 0,

    isEditing: false,
    /** Id of the variant whose quantity stepper is open. */
    editedVariantId: null as number | null,
    /** Whether a notice about changed stock or shipping costs is open. `hasShippingChanged` selects the text. */
    isChangeNoticeOpen: false,
    hasShippingChanged: false,
    /** Whether the hint about the maximum amount of a single payment is open. */
    isLimitHintOpen: false,

    get lines(): AnyCartLine[] {
      return cart.isMultiOrderModel === 1 ? flattenGroups(cart.brandGroups) : cart.flatLines
    },
    get hasData(): boolean {
      return cart.lines.length > 0
    },
    get isEmpty(): boolean {
      return cart.state === 'idle' && !cart.hasData
    },
    retry: () => cart.reload(),
    get isAllChecked(): boolean {
      return cart.isMultiOrderModel === 1
        ? cart.brandGroups.every(({ cartList }) => areAllChecked(cartList))
        : cart.flatLines.every(({ checked }) => checked)
    },
    countChecked: (): number => countChecked(cart.lines),
    findLine: (variantId: number): AnyCartLine | undefined =>
      cart.lines.find((line) => line.productId === variantId),
    /** Returns the `isChecked` value for the request that toggles a line. With `null`, the server decides. */
    getNewCheckedValue(variantId: number): 0 | 1 | null {
      const line = cart.findLine(variantId)
      if (!line || line.brandId === config.serverToggledBrandId) return null
      return line.checked ? 0 : 1
    },

    /**
     * Loads the cart and, if the lines are grouped by brand, unchecks sold-out lines on the server. The cart is shown
     * even if that request fails. See `applyReply` for `usesServerTotals`.
     */
    async reload(usesServerTotals = false) {
      if (cart.state === 'failed') cart.state = 'loading'
      await applyCartReply(request(apiTable.CartList), async (data) => {
        if (data.isMultiOrderModel !== 1) return cart.applyReply(data, usesServerTotals)
        const soldOutLines = flattenGroups(data.brandCartgoods ?? []).filter(({ number }) => number === 0)
        for (const line of soldOutLines) line.checked = false
        // the totals of this reply still include the sold-out lines
        cart.applyReply(data, false)
        const soldOutIds = soldOutLines.map(({ productId }) => productId)
        const reply = await cart.setChecked(soldOutIds, 0, usesServerTotals)
        if (reply?.errno !== NOT_SIGNED_IN) Object.assign(cart, { state: 'idle', error: undefined })
      })
    },
    /**
     * Shows the cart that a reply contains. Unless `usesServerTotals` is set, the app calculates the totals itself,
     * because the totals that the server sends after a reload can be stale.
     */
    applyReply(data: CartReply, usesServerTotals: boolean) {
      Object.assign(cart, { state: 'idle', error: undefined })
      const isGrouped = data.isMultiOrderModel === 1
      cart.isMultiOrderModel = data.isMultiOrderModel
      cart.brandGroups = isGrouped
        ? (data.brandCartgoods ?? []).filter(({ cartList }) => cartList.length)
        : []
      cart.flatLines = isGrouped ? [] : (data.cartList ?? [])
      cart.total = data.cartTotal
      cart.checkedCount = data.cartTotal.checkedGoodsCount
      if (isGrouped && !usesServerTotals) {
        cart.checkedCount = cart.countChecked()
        cart.total.checkedGoodsAmount = sumChecked(cart.lines)
      }
      // 0 can mean that the server has left out the amount, so the app calculates it
      cart.total.checkedGoodsAmount ||= sumChecked(cart.lines)
    },
    async setChecked(variantIds: number[], isChecked: 0 | 1 | null, usesServerTotals: boolean) {
      const sentRequest = request(apiTable.CartChecked, { productIds: variantIds, isChecked }, 'POST')
      return applyCartReply(sentRequest, (data) => cart.applyReply(data, usesServerTotals))
    },

    toggleLine(variantId: number) {
      if (cart.isEditing) cart.stopEditing()
      return trackChange(() => cart.setChecked([variantId], cart.getNewCheckedValue(variantId), true))
    },
    toggleAll() {
      const lines = cart.isMultiOrderModel === 1 ? cart.lines.filter(({ number }) => number > 0) : cart.lines
      const variantIds = lines.map(({ productId }) => productId)
      return trackChange(() => cart.setChecked(variantIds, cart.isAllChecked ? 0 : 1, true))
    },

    /** Shows the lower quantity immediately, and restores the old one if the server rejects it. */
    decreaseQuantity: (variantId: number) =>
      queueQuantity(variantId, async ({ goodsId, number: quantity, id }) => {
        const newQuantity = Math.max(1, quantity - 1)
        cart.updateLine(variantId, { number: newQuantity })
        const isAccepted = await cart.sendQuantity(variantId, goodsId, newQuantity, id)
        if (!isAccepted) cart.updateLine(variantId, { number: quantity })
        return isAccepted
      }),
    increaseQuantity: (variantId: number) =>
      queueQuantity(variantId, async ({ goodsId, number: quantity, id }) => {
        const isAccepted = await cart.sendQuantity(variantId, goodsId, quantity + 1, id)
        if (isAccepted) cart.updateLine(variantId, { number: quantity + 1 })
        return isAccepted
      }),
    updateLine(variantId: number, fields: Partial<CartLine>) {
      Object.assign(cart.findLine(variantId) ?? {}, fields)
    },
    async sendQuantity(
      variantId: number,
      productId: number,
      quantity: number,
      lineId: number,
    ): Promise<boolean> {
      const fields = { productId: variantId, goodsId: productId, number: quantity, id: lineId }
      const reply = await reportProgress(
        setOnce(request(apiTable.CartUpdate, fields, 'POST'), async () =>
          (await fetchCartLines()).some((line) => line.productId === variantId && line.number === quantity),
        ),
        INSUFFICIENT_STOCK,
      )
      if (reply?.errno === INSUFFICIENT_STOCK) showErrorToast(getErrorTexts().notEnoughStock)
      return reply?.errno === 0
    },
    reloadTotals: () => cart.reload(cart.isEditing),

    deleteLine: (variantId: number) =>
      trackChange(async () => {
        const reply = await setOnce(
          request(apiTable.CartDelete, { productIds: [variantId] }, 'POST'),
          async () => !(await fetchCartLines()).some((line) => line.productId === variantId),
        )
        if (reply.errno !== 0) return reply
        cart.isEditing = false
        await cart.reload(true)
        return reply
      }),

    /** Opens the checkout, unless stock, shipping costs or prices have changed since the cart was loaded. */
    openCheckout: () =>
      checkoutSubmission.run(
        async () => {
          // all changes must have reached the server before it calculates the price
          await Promise.all([quantityQueue, pendingChanges])
          if (cart.countChecked() <= 0) {
            const { errorMessage, selectProducts } = getErrorTexts()
            return showAlert(errorMessage, selectProducts)
          }
          const shownLines = flattenGroups(cart.brandGroups).map((line) => ({ ...line }))
          const fields = { cartId: 0, addressId: 0, couponId: 0, grouponRulesId: 0 }
          const reply = await requestWithoutRetry(apiTable.CartCheckout, fields)
          if (reply.errno === INSUFFICIENT_STOCK) return cart.showChangeNotice(false)
          if (reply.errno === PAYMENT_LIMIT_EXCEEDED) return void (cart.isLimitHintOpen = true)
          if (reply.errno !== 0) return showToast(getErrorMessage(reply))
          const currentLines = flattenGroups(reply.data?.brandCartgoods ?? [])
          if (hasFieldChanged('freeShipping', shownLines, currentLines)) return cart.showChangeNotice(true)
          if (hasFieldChanged('price', shownLines, currentLines)) {
            showToast(localized('价格已变化，请确认后再结算', 'Prices have changed. Please check them again'))
            return void cart.reload()
          }
          return () => openPage('/pages/checkout/checkout')
        },
        { isRepeatable: true },
      ),
    showChangeNotice(isShippingChange: boolean) {
      cart.hasShippingChanged = isShippingChange
      cart.isChangeNoticeOpen = true
      cart.reload()
    },

    openProduct(platform: number, id: number) {
      if (cart.isEditing) cart.stopEditing()
      else openPage(...getProductRoute({ id }, 'fixed', getMallOfLine({ platform })))
    },
    openHome() {
      const navType: number | string = uni.getStorageSync('navType')
      const [path, query] =
        getHomePage(navType === '' ? NavType.main : (Number(navType) as NavType)) ?? homePages[NavType.main]
      openPage(path, query, 'replace')
    },

    startEditing(variantId: number) {
      cart.isEditing = true
      cart.editedVariantId = variantId
    },
    stopEditing() {
      cart.isEditing = false
      cart.editedVariantId = null
    },
    onTapOutside() {
      cart.isEditing = false
      if (!config.keepsStepperOpen) cart.editedVariantId = null
    },
    closeChangeNotice() {
      cart.isChangeNoticeOpen = false
    },
    closeLimitHint() {
      cart.isLimitHintOpen = false
    },
  })

  const getErrorTexts = () => (config.translatesErrors ? cart.texts : commonTexts.zh)

  onLoad(({ navtype }: { navtype?: string } = {}) => {
    cart.tabBarMall = resolveNavType(navtype)
  })
  const onCartChanged = () => void cart.reload()
  uni.$on('cartChanged', onCartChanged)
  onUnload(() => uni.$off('cartChanged', onCartChanged))
  let firstLineId: number | undefined
  onHide(() => (firstLineId = cart.lines[0]?.id))
  onShow(() => {
    // A product that the user has just added is the first line, which may be off screen. The timer is necessary because
    // browsers restore the previous scroll position after this function.
    if (cart.lines[0]?.id !== firstLineId) setTimeout(scrollToTop)
    cart.texts = textsFor(commonTexts)
    cart.reload()
    if (!config.keepsStepperOpen) cart.isEditing = false
  })

  return cart
}

export type Cart = ReturnType<typeof useCart>
