import { reactive, shallowReactive } from 'vue'
import { withSlowNotice } from '@/app/submit'
import { useLatestRequest, type Loadable } from '@/components/asyncData'
import type { useDeliveryAddress } from '@/domain/address/useDeliveryAddress'
import { CartMallId } from '@/domain/cart/records'
import { checkInvitee } from '@/domain/referral/inviteePrice'
import { dataOrThrow } from '@/utils/request'
import { requestPrices, hasInviteeOffer, type CheckoutOptions } from './placeOrder'
import {
  hasDeclinedCoupons,
  emptyPrices,
  normalizePrices,
  getShippingNotice,
  type CouponChoice,
} from './couponChoice'
import type { CheckoutReply } from './records'

/** Error code if a user who was not invited requests the price for invited users. */
const NOT_INVITED = 502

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
  /** Whether the next reply should update the shipping notice. */
  let updatesShippingNotice = true

  function applyPrices(reply: CheckoutReply) {
    priceRequest.hasData = true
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
    isCheckingInviteeDiscount: false,

    get isPriceUpdating(): boolean {
      return priceRequest.state === 'loading' || pricing.isCheckingInviteeDiscount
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
        // the address or coupons have been changed during the request; the next request will use them
        const isStale = options.addressId !== delivery.addressId || options.couponId !== pricing.couponId
        if (isStale) priceRequest.state = 'loading'
        else applyPrices(reply)
      })
    },
    /** Loads the initial price, which depends on whether the user was invited. */
    async loadInitialPrices() {
      pricing.isInvited = Boolean(await checkInvitee())
      if (pricing.isInvited) await pricing.checkInviteeDiscount()
      else await pricing.loadPrices()
    },
    /** Checks whether the order is discounted for invited users. If so, loads the discounted price. */
    async checkInviteeDiscount() {
      const couponId = pricing.hasDeclinedCoupons ? pricing.couponId : 0
      pricing.isCheckingInviteeDiscount = true
      const requestInviteePrices = () =>
        requestPrices({ ...pricing.getOptions(), couponUser: true, couponId })
      const firstReply = await withSlowNotice(requestInviteePrices()).catch(() => undefined)
      // a busy server replies with the same error code, so ask again before the discount is given up
      const reply =
        firstReply?.errno === 0
          ? firstReply
          : await withSlowNotice(requestInviteePrices()).catch(() => undefined)
      if (reply?.errno === NOT_INVITED) pricing.isInvited = false
      else if (reply?.errno === 0)
        pricing.hasInviteeOffer = await withSlowNotice(hasInviteeOffer(reply.data.brandCartgoods))
      pricing.isCheckingInviteeDiscount = false
      if (reply?.errno === NOT_INVITED || pricing.hasInviteeOffer) await pricing.loadPrices()
    },
  })
  return pricing
}
