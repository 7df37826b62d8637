import { openPage } from '@/app/openPage'
import { session } from '@/utils/session'

/** The product or auction that the user asks about. */
export interface ServiceCard {
  id: number | string
  name: string
  picUrl: string
  price?: number | string
  /** List price before discounts. */
  counterPrice?: number | string | null
  /** Path and query of the product's or auction's page, which a tap on the card in the chat opens. */
  path: string
}

/** Opens the customer service chat with a card about the product or auction that the user came from. */
export function openCustomerService({ id, name, picUrl, price, counterPrice, path }: ServiceCard) {
  const { avatarUrl = '', nickName = '' } = session.user
  uni.setStorageSync('goodsInfo', {
    userAvator: avatarUrl,
    userNick: nickName,
    d1: name,
    d2: price,
    d3: counterPrice,
    d4: picUrl,
    d5: path,
    d6: id,
  })
  openPage('/myService/pages/myService/myService')
}
