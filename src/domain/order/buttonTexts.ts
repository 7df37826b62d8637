import { localized } from '@/app/language'
import type { orderInfo } from '@/lang/orderInfo'
import type { OrderButton } from './face'

export const buttonTexts = (texts: (typeof orderInfo)['zh']): Record<OrderButton, string> => ({
  detail: texts.viewdetails,
  cancel: texts.cancelorder,
  pickup: texts.Pickupway,
  pay: texts.immediatepayment,
  logistics: texts.logistics,
  remind: texts.remaindelivery,
  refund: localized('申请售后', 'After-sale service'),
  refunding: localized('售后进度', 'After-sale progress'),
  receive: texts.confirmreceipt,
  comment: texts.evaluation,
})
