import dayjs from 'dayjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

vi.mock('@dcloudio/uni-app', () => ({ onShow: vi.fn() }))

const MINUTE = 60_000
const PRICE = 100
const [FIRST_PRODUCT_ID, SECOND_PRODUCT_ID] = [1, 2]

let currentPrice = PRICE
let receivedApplications: { goodsId: number; count: number; boughtTime: string }[] = []

/** `lost`: the server receives applications, but its replies are lost. `dropped`: it receives none. */
function mockServer(fault?: 'lost' | 'dropped') {
  uni.request = vi.fn(({ method, data, success }) => {
    const isApplication = method === 'POST'
    if (isApplication && fault !== 'dropped')
      receivedApplications.push({ ...data, boughtTime: dayjs().format('YYYY-MM-DD HH:mm:ss') })
    if (isApplication && fault) return
    // all products have the same name, so that the test fails if the app confuses products of the same name
    const list = receivedApplications.map((record, id) => ({ id, name: '同名', coPurchasingRecord: record }))
    success({ statusCode: 200, data: { errno: 0, data: { list, totalPages: 1 } } })
  }) as never
}

/** Applies after a restart of the app, which clears its memory but not the phone's storage. */
async function applyAfterRestart(goodsId: number, count: number) {
  vi.resetModules()
  const { useApplication } = await import('./useApplication')
  const { send } = useApplication({ fetchPrice: async () => currentPrice, reloadBalance: () => {} })
  void send({ goodsId, name: '同名', count }, PRICE)
  await vi.advanceTimersByTimeAsync(2 * MINUTE)
}

beforeEach(() => {
  vi.useFakeTimers()
  uni.redirectTo = vi.fn()
  receivedApplications = []
  currentPrice = PRICE
})
afterEach(() => void vi.useRealTimers())

test('group buy: after a lost reply, says how many shares the user has already applied for', async () => {
  mockServer('lost')
  await applyAfterRestart(FIRST_PRODUCT_ID, 3)
  mockServer()
  await applyAfterRestart(SECOND_PRODUCT_ID, 2)
  await applyAfterRestart(FIRST_PRODUCT_ID, 1)
  expect(receivedApplications).toMatchObject([{ count: 3 }, { count: 2 }])
  expect(uni.showModal).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ content: expect.stringContaining('您之前申请的3张已提交') as string }),
  )
})

test('group buy: resends a lost application, even if the user has applied for a product with the same name', async () => {
  mockServer('dropped')
  await applyAfterRestart(FIRST_PRODUCT_ID, 3)
  mockServer()
  await applyAfterRestart(SECOND_PRODUCT_ID, 2)
  await applyAfterRestart(FIRST_PRODUCT_ID, 3)
  expect(receivedApplications).toMatchObject([
    { goodsId: SECOND_PRODUCT_ID },
    { goodsId: FIRST_PRODUCT_ID, count: 3 },
  ])
  expect(uni.showModal).not.toHaveBeenCalled()
})

test('group buy: tells the user that the price has changed, and does not charge the new price', async () => {
  mockServer()
  currentPrice = PRICE + 1
  await applyAfterRestart(FIRST_PRODUCT_ID, 1)
  expect(receivedApplications).toEqual([])
  expect(uni.showToast).toHaveBeenCalledWith(expect.objectContaining({ title: '价格已变化，请确认' }))
})
