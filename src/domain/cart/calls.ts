import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import { linesOf } from './lines'

/** All that lies in the cart, however the server groups it. */
export async function linesInCart() {
  const { brandCartgoods, cartList } = await dataOrThrow(request(apiTable.CartList))
  return [...linesOf(brandCartgoods ?? []), ...(cartList ?? [])]
}
