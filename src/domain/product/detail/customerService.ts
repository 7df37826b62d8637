import { openPage } from '@/app/openPage'
import { session } from '@/utils/session'

export interface ServiceCard {
  id: number | string
  name: string
  picUrl: string
  price?: number | string
  /** List price before discounts. */
  counterPrice?: number | string | null
  /** URL of the app's page about the topic. */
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
