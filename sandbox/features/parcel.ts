import { NoticeType } from '@/domain/notice/records'
import { reject, defineEndpoints, requireUser } from '../core/endpoints'
import { createState, HOUR, now, formatServerTime } from '../core/state'
import { gone, orderOf } from './myOrders'
import { notify } from './notices'
import { orders, OrderStatus, shipments, TakeMethod, type Order } from './order'

const steps: [after: number, text: string][] = [
  [0, '顺丰快递已取件，包裹已称重'],
  [3 * HOUR, '包裹已到达上海集散中心，准备发往杭州'],
  [11 * HOUR, '包裹已到达杭州集散中心'],
  [20 * HOUR, '包裹已到达西湖营业点，正在派送，派送员将提前与您联系'],
]

const split = (time: number) => {
  const [date, clock] = formatServerTime(time).split(' ')
  return { date: date.slice(5), time: clock.slice(0, 5) }
}

const waybill = ({ id }: Order) => `SF${1390000000000 + id * 7919}`

function tellOfParcel(order: Order) {
  const { id, userId, goods, brandName, takeMethod, shipTime: time } = order
  const [{ name, art }] = goods
  if (takeMethod === TakeMethod.collect)
    return notify(userId, NoticeType.system, {
      title: '您的作品可以自提了',
      message: `${name}已到店，请在七日内凭订单领取。`,
      link: `/ucenter/pages/ucenter/orderDetail/orderDetail?id=${id}`,
      time,
    })
  const goodsName = goods.length > 1 ? `${name} 等 ${goods.length} 件` : name
  const parcel = { brandName: brandName || 'Velmora', goodsName, shipSn: waybill(order) }
  notify(userId, NoticeType.logistics, { title: `${goodsName}已发货`, parcel, art, time })
}
shipments.push(tellOfParcel)

/** Of orders that are under way at the start, the buyer has been told, too. */
createState(() => orders.value.filter(({ status }) => status === OrderStatus.shipped).forEach(tellOfParcel))

defineEndpoints({
  'order/expressTrace': requireUser(({ input, user }) => {
    const order = orderOf(user, input.orderId)
    if (!order) return gone()
    const { shipTime, receiveTime, status, address } = order
    if (!shipTime) return reject(700, '商家尚未发货')
    const isHere = status === OrderStatus.received
    const passed = steps.map(([after, text]): [number, string] => [shipTime + after, text])
    if (isHere) passed.push([receiveTime ?? shipTime + 24 * HOUR, '已签收，感谢使用'])
    const sent = split(shipTime)
    return {
      state: isHere ? 3 : 2,
      shipperName: '顺丰快递',
      shipperCode: waybill(order),
      shipDate: sent.date,
      shipTime: sent.time,
      address: address?.detailedAddress ?? '',
      traces: passed
        .filter(([time]) => time <= now())
        .map(([time, acceptStation]) => ({ ...split(time), acceptStation }))
        .reverse(),
    }
  }),
})
