import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { openPage, type Query } from '@/app/openPage'
import { addOnce } from '@/app/sendOnce'
import { useSubmit } from '@/app/submit'
import type { BuyGate } from '@/domain/account/buyGate'
import { fetchCartLines } from '@/domain/cart/fetchCartLines'
import { apiTable } from '@/utils/apiTable'
import { createIdRange } from '@/utils/ids'
import { dataOrUndefined, request, trackEvent, type ApiReply } from '@/utils/request'
import {
  toggleValue,
  createInitialChoice,
  validateChoice,
  refreshChoice,
  type VariantChoice,
} from '../product/detail/variantChoice'
import type { ProductDetails } from '../product/detail/details'
import { showBlockingError } from '../product/detail/showBlockingError'

interface PurchaseOptions {
  /** Checks whether the user may buy, for example whether a phone number and an identity were verified. */
  gate: BuyGate
  /** Loads the product details, unless a request is already pending. */
  loadDetails: () => Promise<void>
  isOnSale: () => boolean
  checkoutQuery?: Query
}

const fetchCartCount = () => request(apiTable.CartGoodsCount)

const addToCart = addOnce({
  kind: 'cart',
  // `productId` is the id of the variant
  send: (cartLine: { goodsId: number; productId: number; number: number }) =>
    request(apiTable.CartAdd, cartLine, 'POST'),
  // If a variant is already in the cart, adding it again only raises the quantity of its cart line. `addOnce` looks for
  // new rows, so this function returns one row per item instead of one per cart line.
  async fetchRows({ productId }) {
    const cartLine = (await fetchCartLines()).find((line) => line.productId === productId)
    return createIdRange(1, cartLine?.number ?? 0).map((id) => ({ id, productId }))
  },
  requestKey: ({ productId }) => [productId],
  rowKey: ({ productId }) => [productId],
  isRepeatable: true,
})

/** The purchase flow of a product page: buy button, choice of a variant, then cart or checkout. */
export function usePurchase({ gate, loadDetails, isOnSale, checkoutQuery }: PurchaseOptions) {
  let details: ProductDetails
  let isOnScreen = false
  const submission = useSubmit()
  let onDetailsLoaded = () => {}
  const detailsLoaded = new Promise<void>((resolve) => (onDetailsLoaded = resolve))

  const purchase = shallowReactive({
    choice: undefined as VariantChoice | undefined,
    quantity: 1,
    cartCount: 0,
    isVariantSheetOpen: false,
    /** Whether the button of the sheet adds the product to the cart instead of opening the checkout. */
    isForCart: false,
    get isBusy(): boolean {
      return submission.isBusy
    },

    updateDetails(newDetails: ProductDetails) {
      details = newDetails
      purchase.choice = purchase.choice
        ? refreshChoice(details, purchase.choice)
        : createInitialChoice(details)
      const { isComplete, stock } = purchase.choice
      if (isComplete) purchase.quantity = Math.max(1, Math.min(purchase.quantity, stock))
      onDetailsLoaded()
    },
    toggleVariantOption(groupIndex: number, valueId: number) {
      purchase.choice = toggleValue(details, purchase.choice!, groupIndex, valueId)
      purchase.quantity = 1
    },
    setQuantity(quantity: number) {
      purchase.quantity = quantity
    },
    onStockExceeded() {
      if (!purchase.choice!.isComplete) showBlockingError('请选择完整规格')
      else if (purchase.choice!.stock > 0) showBlockingError('已最大库存')
    },

    openForCart: () => openSheet(true),
    /** Opens the sheet, or buys the chosen variant if the sheet is open. */
    openOrBuy: () => (purchase.isVariantSheetOpen ? buyNow() : openSheet(false)),
    closeSheet() {
      purchase.isVariantSheetOpen = purchase.isForCart = false
    },

    addToCart() {
      trackEvent('藏品相关', '加入购物车', 'Click', 'detailspage_shoppingcart_click', details.info.name)
      return submission.run(async () => {
        const fields = createPurchaseFields()
        if (!fields) return
        const reply = await addToCart(fields)
        if (reply.errno !== 0) return onRejected(reply)
        purchase.cartCount += fields.number
        purchase.closeSheet()
        // the user may have opened the cart during the request
        uni.$emit('cartChanged')
        uni.showToast({ title: '添加成功', icon: 'success' })
      })
    },
  })

  async function openSheet(isForCart: boolean) {
    // If the user taps the button before the product details have loaded, the sheet opens once the details are there.
    // If loading the details has failed, this tap tries again.
    if (!purchase.choice) void loadDetails()
    await detailsLoaded
    if (!isOnScreen || !isOnSale() || !(await gate.ensureVerified(details.info.validateLevel))) return
    purchase.isForCart = isForCart
    purchase.isVariantSheetOpen = true
  }

  function buyNow() {
    return submission.run(
      async () => {
        const fields = (await gate.ensureVerified(details.info.validateLevel)) && createPurchaseFields()
        if (!fields) return
        const reply = await request(apiTable.CartFastAdd, fields, 'POST')
        // don't open the checkout if the user has left or closed the sheet during the request
        if (!isOnScreen || !purchase.isVariantSheetOpen) return
        if (reply.errno !== 0) return onRejected(reply)
        return () => {
          // the sheet must not be open when the user returns from the checkout
          purchase.closeSheet()
          openPage('/pages/checkout/checkout', { ...checkoutQuery, cartId: reply.data })
        }
      },
      { isRepeatable: true },
    )
  }

  /** Shows the server's reason, and reloads the product details, because the stock has probably changed. */
  function onRejected({ errmsg }: ApiReply) {
    showBlockingError(errmsg)
    void loadDetails()
  }

  /** Returns the fields of the purchase request. If the choice can't be bought, shows why and returns undefined. */
  function createPurchaseFields() {
    const { choice, quantity } = purchase
    const validationError = validateChoice(choice!)
    if (validationError) return void showBlockingError(validationError)
    return { goodsId: details.info.id, number: quantity, productId: choice!.variant!.id }
  }

  onShow(async () => {
    isOnScreen = true
    // loads the stock again, because the user may have bought the last item, either here or from the cart
    if (purchase.choice) void loadDetails()
    purchase.cartCount = (await dataOrUndefined(fetchCartCount())) ?? purchase.cartCount
  })
  const onLeave = () => void (isOnScreen = false)
  onHide(onLeave)
  onUnload(onLeave)

  return purchase
}
