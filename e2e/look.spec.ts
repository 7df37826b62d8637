import { requestAs } from './steps'
import { expect, LIN, test, visitInParallel, waitForNetworkIdle, type Sandbox } from './fixtures'
import { findCoveredElements, findLayoutFaults } from './layoutChecks'
import { paths, exampleUrl } from './pageUrls'
import { loadingMask, expectContent } from './pageContent'

const GROUP = 10
const screens = [
  { width: 375, height: 812 },
  { width: 320, height: 568 },
]

type Orders = { data: { id: number; refundId?: number }[] }
/** All orders, or those in another tab of the lists. */
const ordersOf = (sandbox: Sandbox, tab = 0) =>
  requestAs<Orders>(sandbox, LIN, `order/list?showType=${tab}&page=1&size=9`)

/** Every page, as a signed-in user finds it: read without glasses, hit by a thumb. */
for (let first = 0; first < paths.length; first += GROUP) {
  test(`pages ${first + 1} to ${Math.min(first + GROUP, paths.length)} are easy to read and to hit`, async ({
    phones,
    sandbox,
  }) => {
    test.setTimeout(120_000)
    const { data: orders } = await ordersOf(sandbox)
    const { data: returns } = await ordersOf(sandbox, 6)
    for (const app of phones) await app.signIn()
    const faults: string[] = []
    await visitInParallel(phones, paths.slice(first, first + GROUP), async ({ page, goTo, screen }, path) => {
      for (const size of screens) {
        await page.setViewportSize(size)
        // a phone never changes its size while it shows a page
        if (sandbox.phone || size === screens[0]) {
          await goTo(exampleUrl(path, orders[0].id, returns[0]))
          await waitForNetworkIdle(page)
          await expect(screen()).toBeVisible()
          await expectContent(page, path)
          await expect(loadingMask(page)).toHaveCount(0)
        }
        await page.waitForTimeout(100)
        const message = `nothing lies under the service button of ${path} at ${size.width} px`
        await expect.soft.poll(() => findCoveredElements(page), { message }).toEqual([])
        for (const fault of await findLayoutFaults(page)) faults.push(`${path} at ${size.width} px: ${fault}`)
      }
    })
    expect(faults).toEqual([])
  })
}

const priced = [
  '/pages/category/category',
  '/pages/goods/goods',
  '/pages/auction/auction',
  '/pages/cart/cart',
  '/pages/checkout/checkout',
  '/culCreation/pages/allOrder/allOrder',
  '/ucenter/pages/ucenter/orderDetail/orderDetail',
]

test('a price of nine digits is seen whole on the smallest phone', async ({ app, sandbox }) => {
  test.setTimeout(120_000)
  const { data: orders } = await ordersOf(sandbox)
  await app.page.route('**/tamricwx/wx/**', async (route) => {
    const response = await route.fetch()
    const body = await response.text()
    const money = /"(\w*(?:[pP]rice|Amount)|deposit|increaseRate)":"?[\d.]+"?/g
    await route.fulfill({ response, body: body.replace(money, '"$1":118600000') })
  })
  await app.page.setViewportSize(screens[1])
  await app.signIn()
  const faults: string[] = []
  for (const path of priced) {
    await app.open(exampleUrl(path, orders[0].id))
    await expect(app.screen()).toContainText('118,600,000')
    for (const fault of await findLayoutFaults(app.page)) faults.push(`${path}: ${fault}`)
  }
  expect(faults).toEqual([])
})
