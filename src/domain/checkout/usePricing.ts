import { reactive, shallowReactive } from 'vue'
import { withSlowNotice } from '@/app/submit'
import { useLatestRequest, type Loadable } from '@/components/asyncData'
import type { useDelivery } from '@/domain/address/useDelivery'
import { LinePlatform } from '@/domain/cart/records'
import { apiTable } from '@/utils/apiTable'
import { dataOrUndefined, dataOrThrow, request } from '@/utils/request'
import { askPrices, isGuestOffer, type Wish } from './calls'
import { isWithoutCoupon, nothingPriced, priced, shippingNotice, type CouponChoice } from './choice'
import type { CheckoutReply } from './records'

const GUEST_REFUSED = 502

interface Page {
  delivery: ReturnType<typeof useDelivery>
  /** What was to be ordered is ordered: it has no price any more. */
  isOrdered: () => boolean
}

/** What an order costs, asked anew with each choice of coupons and address. Called in the setup of the page itself. */
export function usePricing({ delivery, isOrdered }: Page) {
  const prices = shallowReactive<Omit<Loadable, 'next'>>({ state: 'loading', full: false, empty: false })
  const { ask } = useLatestRequest(prices)
  /** The notice about postage still follows the goods. */
  let showCheckoutTip = true

  function takePrices(reply: CheckoutReply) {
    prices.full = true
    pricing.order = priced(reply, pricing.couponId)
    pricing.couponId = pricing.sign ? -1 : reply.couponId
    delivery.addressId = reply.addressId
    pricing.grouponRulesId = reply.grouponRulesId
    if (!showCheckoutTip) return
    pricing.isShowShipping = shippingNotice(reply)
    const lines = (reply.brandCartgoods ?? []).flatMap(({ cartList }) => cartList)
    showCheckoutTip =
      !pricing.isShowShipping || lines.every(({ platform }) => platform === LinePlatform.cultural)
  }

  const pricing = reactive({
    /** Only an order whose price is on screen is submitted. */
    prices,
    order: nothingPriced,
    /** 0: the checked lines of the cart, else the one purchase of "buy now". */
    cartId: 0,
    grouponRulesId: 0,
    /** `sign` is true when the user ticked none. */
    couponId: 0 as CouponChoice,
    sign: false,
    isShowShipping: 2 as 0 | 1 | 2,
    /** The user came by an invitation … */
    isInvited: false,
    /** … and all goods are on offer for such guests. */
    usableGoods: false,
    isAskingGuestOffer: false,

    /** The price may be another one in a moment. */
    get isPricing(): boolean {
      return prices.state === 'loading' || pricing.isAskingGuestOffer
    },
    get isGuest(): boolean {
      return pricing.isInvited && pricing.usableGoods
    },
    get payable(): number {
      const { couponId, order } = pricing
      return isWithoutCoupon(couponId) ? order.goodsTotalPrice : order.orderTotalPrice
    },

    wish(): Wish {
      const { isGuest: couponUser, couponId, cartId, grouponRulesId } = pricing
      return { couponUser, couponId, addressId: delivery.addressId, cartId, grouponRulesId }
    },
    async getCheckoutInfo() {
      if (isOrdered()) return
      const wish = pricing.wish()
      void delivery.load()
      await ask(dataOrThrow(askPrices(wish)), (reply) => {
        // chosen on the page on top meanwhile: the next question takes it along
        const isOutdated = wish.addressId !== delivery.addressId || wish.couponId !== pricing.couponId
        if (isOutdated) prices.state = 'loading'
        else takePrices(reply)
      })
    },
    /** The first question, which may go by the price for invited guests. */
    async getUserInfo() {
      const userinfo = await dataOrUndefined(request(apiTable.UserIndex))
      if (!userinfo) return
      pricing.isInvited = Boolean(userinfo.couponUser)
      if (pricing.isInvited) await pricing.CheckoutInfo()
      else await pricing.getCheckoutInfo()
    },
    /** Asks whether the order is sold at the price for invited guests. */
    async CheckoutInfo() {
      const couponId = pricing.sign ? pricing.couponId : 0
      pricing.isAskingGuestOffer = true
      const reply = await withSlowNotice(askPrices({ ...pricing.wish(), couponUser: true, couponId })).catch(
        () => undefined,
      )
      if (reply?.errno === GUEST_REFUSED) pricing.isInvited = false
      else if (reply?.errno === 0)
        pricing.usableGoods = await withSlowNotice(isGuestOffer(reply.data.brandCartgoods))
      pricing.isAskingGuestOffer = false
      if (reply?.errno === GUEST_REFUSED || pricing.usableGoods) await pricing.getCheckoutInfo()
    },
  })
  return pricing
}
