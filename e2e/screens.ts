import { existsSync } from 'node:fs'
import { routes } from '../src/app/routes'

/** Every page that is built. */
export const built = Object.keys(routes).filter((path) => existsSync(`src${path}.vue`))

/** What a page needs in its address to show something real. */
const queries: Record<string, string> = {
  '/pages/goods/goods': 'id=10003',
  '/pages/auction/auction': 'id=10182',
  '/pages/category/category': 'id=200101448&type=1&platform=0',
  '/pages/search/search': 'tradingType=0',
  '/pages/payResult/payResult': 'status=1&orderId=ORDER',
  '/culCreation/pages/search/search': 'tradingType=3',
  '/culCreation/pages/goodsDetail/goodsDetail': 'id=10036',
  '/culCreation/pages/aucsDetail/aucsDetail': 'id=10045',
  '/culCreation/pages/currentType/currentType': 'pid=3105&childsid=3106',
  '/modernArt/pages/goods/goods': 'id=10003',
  '/modernArt/pages/auction/auction': 'id=10107',
  '/ucenter/pages/ucenter/addressAdd/addressAdd': 'id=11',
  '/ucenter/pages/ucenter/orderDetail/orderDetail': 'id=ORDER',
}

/** A page as it is found in daily use. */
export const inUse = (path: string, orderId: number) =>
  path in queries ? `${path}?${queries[path].replace('ORDER', String(orderId))}` : path
