import { bidRights, NOTHING_LEFT_TO_PAY } from '@/domain/payment/kinds'
import type { Payer } from '@/domain/payment/pay'
import { request } from '@/utils/request'

/** Pays the deposit of a lot or a scene, unless the user may bid already: by another deposit, or from another phone. */
export const depositPayer = (
  kind: keyof typeof bidRights,
  more: Pick<Payer, 'priceNow' | 'loading' | 'paid' | 'refused'>,
): Omit<Payer, 'shown'> => ({
  kind,
  ordersOnce: true,
  async order(id) {
    const { errno } = await request(bidRights[kind](id))
    return { errno: errno === 0 ? NOTHING_LEFT_TO_PAY : 0, data: id }
  },
  ...more,
})
