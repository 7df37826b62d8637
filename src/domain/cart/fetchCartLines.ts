import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import { flattenGroups } from './lines'

/** All lines of the cart, whether or not the server groups them by brand. */
export async function fetchCartLines() {
  const { brandCartgoods, cartList } = await dataOrThrow(request(apiTable.CartList))
  return [...flattenGroups(brandCartgoods ?? []), ...(cartList ?? [])]
}
