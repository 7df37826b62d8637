import { inLanguage } from '@/app/language'
import type { orderInfo } from '@/lang/orderInfo'
import type { OrderButton } from './face'

export const buttonTexts = (lang: (typeof orderInfo)['zh']): Record<OrderButton, string> => ({
  detail: lang.viewdetails,
  cancel: lang.cancelorder,
  pickup: lang.Pickupway,
  pay: lang.immediatepayment,
  logistics: lang.logistics,
  remind: lang.remaindelivery,
  refund: inLanguage('申请售后', 'After-sale service'),
  refunding: inLanguage('售后进度', 'After-sale progress'),
  receive: lang.confirmreceipt,
  comment: lang.evaluation,
})
