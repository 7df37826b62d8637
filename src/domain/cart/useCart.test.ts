import { beforeEach, expect, test, vi } from 'vitest'
import { apiTable } from '@/utils/apiTable'
import type { CartLine, CartReply } from './records'
import { useCart, type CartPageConfig } from './useCart'

vi.mock('@dcloudio/uni-app', () => ({ onHide: vi.fn(), onLoad: vi.fn(), onShow: vi.fn(), onUnload: vi.fn() }))

/** Creates a cart line. `id` is also the id of its product and of its variant. */
const createLine = (id: number, fields: Partial<CartLine> = {}): CartLine => ({
  id,
  productId: id,
  goodsId: id,
  goodsName: '',
  picUrl: '',
  specifications: ['标准'],
  price: 0.1,
  number: 1,
  checked: true,
  freeShipping: true,
  platform: 1,
  brandId: 1,
  ...fields,
})

const createReply = (...groups: CartLine[][]): CartReply => ({
  isMultiOrderModel: 1,
  brandCartgoods: groups.map((cartList, brandId) => ({ brandId, brandName: '', cartList })),
  // deliberately wrong: the server's totals can be stale
  cartTotal: { goodsCount: 9, goodsAmount: 9, checkedGoodsCount: 9, checkedGoodsAmount: 9 },
})

const onRequest = vi.fn()
let replyByUrl: Record<string, unknown>

beforeEach(() => {
  onRequest.mockClear()
  uni.request = vi.fn(({ url, data, success }) => {
    onRequest(url, data)
    success({ statusCode: 200, data: structuredClone(replyByUrl[url]) })
  }) as unknown as typeof uni.request
})

const loadCart = async (reply: CartReply, config: CartPageConfig = {}) => {
  replyByUrl = {
    [apiTable.CartList]: { errno: 0, data: reply },
    [apiTable.CartChecked]: { errno: 0, data: reply },
  }
  const cart = useCart(config)
  await cart.reload()
  onRequest.mockClear()
  return cart
}

test('unchecks sold-out products and recalculates the totals when the cart is loaded', async () => {
  const reply = createReply(
    [createLine(1, { number: 0 }), createLine(2, { number: 3 })],
    [],
    [createLine(3, { checked: false })],
  )
  replyByUrl = {
    [apiTable.CartList]: { errno: 0, data: reply },
    [apiTable.CartChecked]: { errno: 0, data: reply },
  }
  const cart = useCart()
  await cart.reload()
  expect(onRequest).toHaveBeenLastCalledWith(apiTable.CartChecked, { productIds: [1], isChecked: 0 })
  expect(cart.brandGroups).toHaveLength(2)
  expect([cart.checkedCount, cart.total.checkedGoodsAmount, cart.isAllChecked]).toEqual([3, 0.3, false])
  // after the user has checked a line, the page shows the totals of the server
  await cart.toggleLine(3)
  expect([cart.checkedCount, cart.total.checkedGoodsAmount]).toEqual([9, 9])
})

test('shows sold-out products as unchecked even if the server fails to uncheck them', async () => {
  const reply = createReply([createLine(1, { number: 0 }), createLine(2, { number: 3 })])
  replyByUrl = { [apiTable.CartList]: { errno: 0, data: reply }, [apiTable.CartChecked]: { errno: 502 } }
  const cart = useCart()
  await cart.reload()
  expect(cart.lines.map(({ checked }) => checked)).toEqual([false, true])
  expect([cart.state, cart.checkedCount, cart.total.checkedGoodsAmount]).toEqual(['idle', 3, 0.3])
})

test('"select all" is checked and has no effect if all products are sold out', async () => {
  const cart = await loadCart(createReply([createLine(1, { number: 0, checked: false })]))
  expect(cart.isAllChecked).toBe(true)
  await cart.toggleAll()
  expect(onRequest).toHaveBeenCalledExactlyOnceWith(apiTable.CartChecked, { productIds: [], isChecked: 0 })
})

test('lets the server toggle products of the brand `serverToggledBrandId`, without sending the new state', async () => {
  const cart = await loadCart(createReply([createLine(1), createLine(2, { brandId: 7 })]), {
    serverToggledBrandId: 7,
  })
  await cart.toggleLine(1)
  await cart.toggleLine(2)
  expect(onRequest.mock.calls.map(([, { isChecked }]) => isChecked)).toEqual([0, null])
})

test('does not lower the quantity of a product below 1', async () => {
  const cart = await loadCart(createReply([createLine(1)]))
  replyByUrl[apiTable.CartUpdate] = { errno: 700 }
  await cart.decreaseQuantity(1)
  expect(onRequest).toHaveBeenCalledWith(apiTable.CartUpdate, {
    productId: 1,
    goodsId: 1,
    number: 1,
    id: 1,
  })
})

test('shows the previous quantity again if the server rejects a lower one', async () => {
  const cart = await loadCart(createReply([createLine(1, { number: 3 })]))
  replyByUrl[apiTable.CartUpdate] = { errno: 700 }
  await cart.decreaseQuantity(1)
  expect(cart.findLine(1)?.number).toBe(3)
})

test.each([
  ['a tap outside an open quantity stepper closes it', {}, null],
  [
    'a tap outside an open quantity stepper does not close it if `keepsStepperOpen` is set',
    { keepsStepperOpen: true },
    1,
  ],
])('%s', async (_, config, editedVariantId) => {
  const cart = await loadCart(createReply([createLine(1)]), config)
  cart.startEditing(1)
  cart.onTapOutside()
  expect([cart.isEditing, cart.editedVariantId]).toEqual([false, editedVariantId])
})

test('uses the totals of the server if the cart is not grouped by brand', async () => {
  const { freeShipping, ...otherFields } = createLine(1, { number: 2 })
  const cart = await loadCart({
    ...createReply(),
    isMultiOrderModel: 0,
    cartList: [{ ...otherFields, freeshipping: freeShipping, goodsSpecificationValues: '标准' }],
  })
  expect([cart.lines.length, cart.checkedCount, cart.isAllChecked]).toEqual([1, 9, true])
  await cart.toggleAll()
  expect(onRequest).toHaveBeenCalledExactlyOnceWith(apiTable.CartChecked, { productIds: [1], isChecked: 0 })
})
