import { localized } from '@/app/language'
import type { orderTexts } from '@/lang/orderTexts'
import type { OrderButton } from './view'

export const getButtonTexts = (texts: (typeof orderTexts)['zh']): Record<OrderButton, string> => ({
  detail: texts.viewDetails,
  cancel: texts.cancelOrder,
  pickup: texts.deliveryMethod,
  pay: texts.payNow,
  logistics: texts.trackDelivery,
  remind: texts.remindToShip,
  afterSale: localized('售后', 'After-sale'),
  refund: localized('申请售后', 'After-sale service'),
  refunding: localized('售后进度', 'After-sale progress'),
  receive: texts.confirmReceipt,
  comment: texts.reviewNow,
})
