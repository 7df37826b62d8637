import { reactive, shallowReactive } from 'vue'
import { withSlowNotice } from '@/app/submit'
import { useLatestRequest, type Loadable } from '@/components/asyncData'
import type { useDeliveryAddress } from '@/domain/address/useDeliveryAddress'
import { CartMallId } from '@/domain/cart/records'
import { checkInvitee } from '@/domain/referral/inviteePrice'
import { pollUntil } from '@/utils/poll'
import { dataOrThrow } from '@/utils/request'
import { checkInviteeOrder, requestPrices, type CheckoutOptions } from './placeOrder'
import {
  hasDeclinedCoupons,
  emptyPrices,
  normalizePrices,
  getShippingNotice,
  type CouponChoice,
} from './couponChoice'
import type { CheckoutReply } from './records'

/** How long the pay button waits for the prices for invited users. After that, the page offers a retry. */
const INVITEE_PRICE_TIMEOUT_MS = 10_000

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
     * Loading state of the prices for invited users. Unless it is `idle`, the displayed prices may be too high, so the order
     * can't be submitted.
     */
    inviteePriceState: 'idle' as Loadable['state'],

    get isPriceUpdating(): boolean {
      return priceRequest.state === 'loading' || pricing.inviteePriceState === 'loading'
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
    async loadInitialPrices() {
      // if the server doesn't answer this question, the regular price applies, so that users can still buy
      pricing.isInvited = Boolean(await checkInvitee())
      if (pricing.isInvited) await pricing.loadInviteePrices()
      else await pricing.loadPrices()
    },
    /** Loads the reduced prices if the order is cheaper for invited users. */
    async loadInviteePrices() {
      pricing.inviteePriceState = 'loading'
      const couponId = pricing.hasDeclinedCoupons ? pricing.couponId : 0
      const hasOffer = await withSlowNotice(
        pollUntil(
          () => checkInviteeOrder({ ...pricing.getOptions(), couponId }),
          () => true,
          { timeoutMs: INVITEE_PRICE_TIMEOUT_MS },
        ),
      )
      if (hasOffer === undefined) return void (pricing.inviteePriceState = 'failed')
      pricing.hasInviteeOffer = hasOffer
      if (hasOffer) await pricing.loadPrices()
      pricing.inviteePriceState = 'idle'
    },
  })
  return pricing
}
