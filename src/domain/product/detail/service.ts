import { openPage } from '@/app/openPage'
import { session } from '@/utils/session'

export interface ServiceCard {
  id: number | string
  name: string
  picUrl: string
  price?: number | string
  counterPrice?: number | string | null
  /** A page of the app with its query. */
  path: string
}

/** Opens the customer service, with a card of what the user asks about. */
export function openService({ id, name, picUrl, price, counterPrice, path }: ServiceCard) {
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
