import { SaleType } from '@/domain/goods/records'
import type { CardRecords } from '@/domain/order/records'
import { page, serve, signedIn } from '../core/endpoints'
import { users } from '../core/users'
import { DAY, now, timeText } from '../core/world'
import { artUrl, goods, yuan } from './goods'

/** The first user has bought cards. */
const isCollector = (userId: number) => userId === users.value[0].id

const motifs = (place: number, count: number) =>
  goods.value
    .filter(({ saleType }) => saleType === SaleType.digital)
    .slice(place, place + count)
    .map(({ id, work }) => ({ id, name: work.name, art: work.art }))

serve({
  'box/record': signedIn(({ input, user, origin }): CardRecords => {
    if (!isCollector(user.id)) return { reserve: [], auction: [] }
    const reserve = motifs(5, 12).map(({ id, name, art }, place) => ({
      pic: artUrl(origin, art),
      name: `${name} · 藏卡`,
      number: (place % 3) + 1,
      createTime: timeText(now() - (place + 1) * 2 * DAY),
      paySn: `${20260800 + place}${id}`,
      price: yuan(990 * ((place % 3) + 1)),
      goodsId: id,
    }))
    const auction = motifs(18, 1).map(({ name, art }) => ({
      bidPrice: 66,
      goodsName: `${name} · 藏卡`,
      goodsPicUrl: artUrl(origin, art),
    }))
    return { reserve: page(reserve, input).rows, auction: page(auction, input).rows }
  }),
})
