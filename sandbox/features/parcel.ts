import { NoticeType } from '@/domain/notice/records'
import { REJECTED, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { createState, HOUR, now, formatServerTime } from '../core/state'
import { rejectUnknownOrder, findOrder } from './myOrders'
import { notify } from './notices'
import { orders, OrderStatus, shipmentListeners, DeliveryMethod, type Order } from './order'

const getTrackingSteps = (city = '目的地', district = ''): [delayMs: number, text: string][] => [
  [0, '顺丰快递已取件，包裹已称重'],
  [3 * HOUR, `包裹已离开始发地，正发往${city}`],
  [11 * HOUR, `包裹已到达${city}集散中心`],
  [20 * HOUR, `包裹已到达${district}营业点，正在派送，派送员将提前与您联系`],
]

const splitDateTime = (time: number) => {
  const [date, timeOfDay] = formatServerTime(time).split(' ')
  return { date: date.slice(5), time: timeOfDay.slice(0, 5) }
}

const createWaybillNumber = ({ id }: Order) => `SF${1390000000000 + id * 7919}`

function notifyShipment(order: Order) {
  const { id, userId, lines, brandName, takeMethod, shipTime: time } = order
  const [{ name, imageKey }] = lines
  if (takeMethod === DeliveryMethod.collect)
    return notify(userId, NoticeType.system, {
      title: '您的作品可以自提了',
      message: `${name}已到店，请在七日内凭订单领取。`,
      link: `/ucenter/pages/ucenter/orderDetail/orderDetail?id=${id}`,
      time,
    })
  const goodsName = lines.length > 1 ? `${name} 等 ${lines.length} 件` : name
  const parcel = { brandName: brandName || 'Velmora', goodsName, shipSn: createWaybillNumber(order) }
  notify(userId, NoticeType.logistics, { title: `${goodsName}已发货`, parcel, imageKey, time })
}
shipmentListeners.push(notifyShipment)

/** Creates the shipment notices for demo orders that have already been shipped. */
createState(() => orders.value.filter(({ status }) => status === OrderStatus.shipped).forEach(notifyShipment))

defineEndpoints({
  'order/expressTrace': requireUser(({ input, user }) => {
    const order = findOrder(user, input.orderId)
    if (!order) return rejectUnknownOrder()
    const { shipTime, receiveTime, status, address } = order
    if (!shipTime) return reject(REJECTED, '商家尚未发货')
    const isDelivered = status === OrderStatus.received
    const timedSteps = getTrackingSteps(address?.cityName, address?.areaName).map(
      ([delayMs, text]): [number, string] => [shipTime + delayMs, text],
    )
    if (isDelivered) timedSteps.push([receiveTime ?? shipTime + 24 * HOUR, '已签收，感谢使用'])
    const shipDateTime = splitDateTime(shipTime)
    return {
      state: isDelivered ? 3 : 2,
      shipperName: '顺丰快递',
      shipperCode: createWaybillNumber(order),
      shipDate: shipDateTime.date,
      shipTime: shipDateTime.time,
      address: address?.detailedAddress ?? '',
      traces: timedSteps
        .filter(([time]) => time <= now())
        .map(([time, text]) => ({ ...splitDateTime(time), acceptStation: text }))
        .reverse(),
    }
  }),
})
