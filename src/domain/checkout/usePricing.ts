import { reactive, shallowReactive } from 'vue'
import { reloadAfterLateReply } from '@/app/submit'
import { useLatestRequest, type Loadable } from '@/components/asyncData'
import type { useDeliveryAddress } from '@/domain/address/useDeliveryAddress'
import { CartMallId } from '@/domain/cart/records'
import { checkInvitee } from '@/domain/referral/inviteePrice'
import { dataOrThrow } from '@/utils/request'
import { withTimeout } from '@/utils/timeouts'
import { checkInviteeOrder, requestPrices, type CheckoutOptions } from './placeOrder'
import {
  hasDeclinedCoupons,
  emptyPrices,
  normalizePrices,
  getShippingNotice,
  type CouponChoice,
} from './couponChoice'
import type { CheckoutReply } from './records'

interface PricingOptions {
  delivery: ReturnType<typeof useDeliveryAddress>
  /** Whether the order has been submitted. Its price can then no longer be requested. */
  isOrderPlaced: () => boolean
}

/** The price of the order, which is requested again after each change of the coupons or the address. */
export function usePricing({ delivery, isOrderPlaced }: PricingOptions) {
  const priceRequest = shallowReactive<Omit<Loadable, 'retry'>>({
    state: 'loading',
    hasData: false,
    isEmpty: false,
  })
  const { track } = useLatestRequest(priceRequest)
  let updatesShippingNotice = true

  function applyPrices(reply: CheckoutReply) {
    priceRequest.hasData = true
    // the discount for invited users replaces all coupons, even if the user has chosen or declined some
    if (pricing.hasInviteePrice) Object.assign(pricing, { couponId: 0, hasDeclinedCoupons: false })
    pricing.order = normalizePrices(reply, pricing.couponId)
    pricing.couponId = pricing.hasDeclinedCoupons ? -1 : reply.couponId
    delivery.addressId = reply.addressId
    pricing.grouponRulesId = reply.grouponRulesId
    if (!updatesShippingNotice) return
    pricing.shippingNotice = getShippingNotice(reply)
    const lines = (reply.brandCartgoods ?? []).flatMap(({ cartList }) => cartList)
    updatesShippingNotice =
      !pricing.shippingNotice || lines.every(({ platform }) => platform === CartMallId.cultural)
  }

  const pricing = reactive({
    /** Loading state of the prices. The order can only be submitted while its current price is shown. */
    prices: priceRequest,
    order: emptyPrices,
    /** Id of the cart line for "buy now"; 0 for all checked lines of the cart. */
    cartId: 0,
    /** Id of the discount for ordering as a group; 0 if there is none. */
    grouponRulesId: 0,
    couponId: 0 as CouponChoice,
    /** Whether the user has removed all coupons. */
    hasDeclinedCoupons: false,
    /** 0: shipping is free. 1: the buyer pays for shipping. 2: shipping is free for some products only. */
    shippingNotice: 2 as 0 | 1 | 2,
    /** Whether the user was invited by another user. Some products are discounted for invited users. */
    isInvited: false,
    /** Whether all products of the order are discounted for invited users. */
    hasInviteeOffer: false,
    /**
     * Loading state of the discount for invited users. While it is `loading`, the order can't be submitted, because it may
     * become cheaper. If it has `failed`, the regular price applies, but the user can try again.
     */
    inviteeDiscountState: 'loading' as Loadable['state'],

    get isPriceUpdating(): boolean {
      return priceRequest.state === 'loading' || pricing.inviteeDiscountState === 'loading'
    },
    get hasInviteePrice(): boolean {
      return pricing.isInvited && pricing.hasInviteeOffer
    },
    get amountDue(): number {
      const { couponId, order } = pricing
      return hasDeclinedCoupons(couponId) ? order.goodsTotalPrice : order.orderTotalPrice
    },

    getOptions(): CheckoutOptions {
      const { hasInviteePrice: couponUser, couponId, cartId, grouponRulesId } = pricing
      return { couponUser, couponId, addressId: delivery.addressId, cartId, grouponRulesId }
    },
    async loadPrices() {
      if (isOrderPlaced()) return
      const options = pricing.getOptions()
      void delivery.load()
      await track(dataOrThrow(requestPrices(options)), (reply) => {
        // ignores the reply if the user has changed the address or coupons during the request: another one follows
        const isStale = options.addressId !== delivery.addressId || options.couponId !== pricing.couponId
        if (isStale) priceRequest.state = 'loading'
        else applyPrices(reply)
      })
    },
    /** Applies the discount for invited users if the user was invited, and it is valid for this order. */
    async loadInviteeDiscount() {
      pricing.inviteeDiscountState = 'loading'
      const invitee = checkInvitee()
      const isInvited = await withTimeout(invitee).catch(() => undefined)
      if (isInvited) return applyInviteeDiscount()
      pricing.inviteeDiscountState = 'idle'
      // the regular price applies, unless a late reply says that the user was invited
      if (isInvited === undefined)
        void invitee.then((isInvited) => {
          if (isInvited && !isOrderPlaced()) return applyInviteeDiscount()
        })
    },
  })

  async function applyInviteeDiscount() {
    Object.assign(pricing, { isInvited: true, inviteeDiscountState: 'loading' })
    const couponId = pricing.hasDeclinedCoupons ? pricing.couponId : 0
    const inviteeOrder = checkInviteeOrder({ ...pricing.getOptions(), couponId })
    const isDiscounted = await withTimeout(inviteeOrder).catch(() => undefined)
    if (isDiscounted !== undefined) return setInviteeOffer(isDiscounted)
    pricing.inviteeDiscountState = 'failed'
    // the regular price applies, unless a late reply says that the order is discounted
    void inviteeOrder.then((isDiscounted) => {
      const isStillUnknown = pricing.inviteeDiscountState === 'failed' && !isOrderPlaced()
      if (isDiscounted !== undefined && isStillUnknown) return setInviteeOffer(isDiscounted)
    })
  }

  async function setInviteeOffer(isDiscounted: boolean) {
    Object.assign(pricing, { hasInviteeOffer: isDiscounted, inviteeDiscountState: 'loading' })
    if (isDiscounted) await pricing.loadPrices()
    pricing.inviteeDiscountState = 'idle'
  }
  // the user may have edited or deleted the chosen address
  reloadAfterLateReply({ reload: pricing.loadPrices })
  return pricing
}
