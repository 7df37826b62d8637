import { SaleType } from '@/domain/goods/records'
import type { CardRecords, SeriesOrder } from '@/domain/order/records'
import { page, serve, signedIn } from '../core/endpoints'
import { users } from '../core/users'
import { DAY, now, timeText } from '../core/world'
import { artUrl, goods, yuan } from './goods'

/** The first user has bought cards and series; one series has been given away since. */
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
  'series/order': signedIn(({ user, origin }): SeriesOrder[] =>
    isCollector(user.id)
      ? motifs(0, 3).map(({ id, name, art }, place) => ({
          seriesPic: artUrl(origin, art),
          seriesName: `${name}系列`,
          number: 1,
          payTime: timeText(now() - (place + 4) * DAY),
          orderSn: `${20260700 + place}${id}`,
          price: 199,
          seriesId: id,
        }))
      : [],
  ),
  'goods/getMyCollection': signedIn(({ user, origin }) =>
    isCollector(user.id)
      ? motifs(0, 2).map(({ art, ...held }) => ({ ...held, pic: artUrl(origin, art), number: 1 }))
      : [],
  ),
})
