import { beforeEach, expect, test, vi } from 'vitest'
import { apiTable } from '@/utils/apiTable'
import type { CartLine, CartReply } from './records'
import { useCart } from './useCart'

vi.mock('@dcloudio/uni-app', () => ({ onLoad: vi.fn(), onShow: vi.fn(), onUnload: vi.fn() }))

const line = (productId: number, change: Partial<CartLine> = {}): CartLine => ({
  id: productId,
  productId,
  goodsId: productId,
  goodsName: '',
  picUrl: '',
  specifications: ['标准'],
  price: 0.1,
  number: 1,
  checked: true,
  freeShipping: true,
  platform: 1,
  brandId: 1,
  ...change,
})

const grouped = (...groups: CartLine[][]): CartReply => ({
  isMultiOrderModel: 1,
  brandCartgoods: groups.map((cartList, brandId) => ({ brandId, brandName: '', cartList })),
  // what the server sums up may be older than its lines
  cartTotal: { goodsCount: 9, goodsAmount: 9, checkedGoodsCount: 9, checkedGoodsAmount: 9 },
})

const sent = vi.fn()
let answers: Record<string, unknown>

beforeEach(() => {
  sent.mockClear()
  uni.request = vi.fn(({ url, data, success }) => {
    sent(url, data)
    success({ statusCode: 200, data: structuredClone(answers[url]) })
  }) as unknown as typeof uni.request
})

const cartWith = async (reply: CartReply, form = {}) => {
  answers = {
    [apiTable.CartList]: { errno: 0, data: reply },
    [apiTable.CartChecked]: { errno: 0, data: reply },
  }
  const cart = useCart(form)
  await cart.getCartList()
  sent.mockClear()
  return cart
}

test('a load unticks what is sold out, leaves empty groups away and sums up by itself', async () => {
  const reply = grouped([line(1, { number: 0 }), line(2, { number: 3 })], [], [line(3, { checked: false })])
  answers = {
    [apiTable.CartList]: { errno: 0, data: reply },
    [apiTable.CartChecked]: { errno: 0, data: reply },
  }
  const cart = useCart()
  await cart.getCartList()
  expect(sent).toHaveBeenLastCalledWith(apiTable.CartChecked, { productIds: [1], isChecked: 0 })
  expect(cart.brandCartgoods).toHaveLength(2)
  expect([cart.checkedTotal, cart.cartTotal.checkedGoodsAmount, cart.checkedAllStatus]).toEqual([
    3,
    0.3,
    false,
  ])
  // the sums of a reply to a tick are the server's
  await cart.checkedItem(3)
  expect([cart.checkedTotal, cart.cartTotal.checkedGoodsAmount]).toEqual([9, 9])
})

test('a cart that is sold out counts as ticked, and is unticked with no line', async () => {
  const cart = await cartWith(grouped([line(1, { number: 0, checked: false })]))
  expect(cart.checkedAllStatus).toBe(true)
  await cart.checkedAll()
  expect(sent).toHaveBeenCalledExactlyOnceWith(apiTable.CartChecked, { productIds: [], isChecked: 0 })
})

test('one brand leaves the meaning of a tap to the server', async () => {
  const cart = await cartWith(grouped([line(1), line(2, { brandId: 7 })]), { undecidedBrand: 7 })
  await cart.checkedItem(1)
  await cart.checkedItem(2)
  expect(sent.mock.calls.map(([, { isChecked }]) => isChecked)).toEqual([0, null])
})

test('the last piece stays, and is sent again', async () => {
  const cart = await cartWith(grouped([line(1)]))
  answers[apiTable.CartUpdate] = { errno: 700 }
  await cart.cutNumber(1)
  expect(sent).toHaveBeenCalledExactlyOnceWith(apiTable.CartUpdate, {
    productId: 1,
    goodsId: 1,
    number: 1,
    id: 1,
  })
})

test.each([
  ['closes', {}, null],
  ['stays open in one cart', { keepsStepper: true }, 1],
])('a tap beside an open stepper: it %s', async (_, form, open) => {
  const cart = await cartWith(grouped([line(1)]), form)
  cart.changeBoolValue(1)
  cart.closeEdit()
  expect([cart.isEditCart, cart.editcartActiv]).toEqual([false, open])
})

test('an ungrouped cart is shown as it comes', async () => {
  const { freeShipping, ...row } = line(1, { number: 2 })
  const cart = await cartWith({
    ...grouped(),
    isMultiOrderModel: 0,
    cartList: [{ ...row, freeshipping: freeShipping, goodsSpecificationValues: '标准' }],
  })
  expect([cart.lines.length, cart.checkedTotal, cart.checkedAllStatus]).toEqual([1, 9, true])
  await cart.checkedAll()
  expect(sent).toHaveBeenCalledExactlyOnceWith(apiTable.CartChecked, { productIds: [1], isChecked: 0 })
})
