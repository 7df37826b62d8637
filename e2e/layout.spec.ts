import { holdRequests, requestAs } from './steps'
import { expect, LIN, test, visitInParallel, waitForNetworkIdle, type Sandbox } from './fixtures'
import { findTextsUnderServiceButton, findLayoutProblems } from './layoutChecks'
import { describePages, pagePaths, getExampleUrl } from './pageUrls'
import { loadingMask, expectContent } from './pageContent'

const PAGES_PER_TEST = 10
const screenSizes = [
  { width: 375, height: 812 },
  { width: 320, height: 568 },
]

/** Fetches all orders, or those in one tab of the order list. */
const fetchOrders = (sandbox: Sandbox, tab = 0) =>
  requestAs(sandbox, LIN, `order/list?showType=${tab}&page=1&size=9`)

/**
 * Checks every page, as a signed-in user sees it, for small or faint text, cut-off prices and small touch targets.
 */
for (let firstIndex = 0; firstIndex < pagePaths.length; firstIndex += PAGES_PER_TEST) {
  const paths = pagePaths.slice(firstIndex, firstIndex + PAGES_PER_TEST)
  test(`${describePages(firstIndex, paths)} have readable text and large enough touch targets`, async ({
    phones,
    sandbox,
  }) => {
    test.setTimeout(120_000)
    const { data: orders } = await fetchOrders(sandbox)
    const { data: ordersInAfterSale } = await fetchOrders(sandbox, 6)
    for (const app of phones) await app.signIn()
    const problems: string[] = []
    await visitInParallel(phones, paths, async ({ page, goTo, screen }, path) => {
      for (const size of screenSizes) {
        await page.setViewportSize(size)
        // the phone build does not react to a new screen size, because phone screens never change their size. Its
        // pages must therefore be opened again for each size
        if (sandbox.phone || size === screenSizes[0]) {
          await goTo(getExampleUrl(path, orders[0].id, ordersInAfterSale[0]))
          await waitForNetworkIdle(page)
          await expect(screen()).toBeVisible()
          await expectContent(page, path)
          await expect(loadingMask(page)).toHaveCount(0)
        }
        await page.waitForTimeout(100)
        const message = `no text is covered by the service button on ${path} at ${size.width} px`
        await expect.soft.poll(() => findTextsUnderServiceButton(page), { message }).toEqual([])
        for (const problem of await findLayoutProblems(page))
          problems.push(`${path} at ${size.width} px: ${problem}`)
      }
    })
    expect(problems).toEqual([])
  })
}

const pagesWithPrices = [
  '/pages/category/category',
  '/pages/goods/goods',
  '/pages/auction/auction',
  '/pages/cart/cart',
  '/pages/checkout/checkout',
  '/culCreation/pages/allOrder/allOrder',
  '/ucenter/pages/ucenter/orderDetail/orderDetail',
]

test('shows nine-digit prices completely on the smallest phone', async ({ app, sandbox }) => {
  test.setTimeout(120_000)
  const { data: orders } = await fetchOrders(sandbox)
  await app.page.route('**/tamricwx/wx/**', async (route) => {
    const response = await route.fetch()
    const body = await response.text()
    const priceFields = /"(\w*(?:[pP]rice|Amount)|deposit|increaseRate)":"?[\d.]+"?/g
    await route.fulfill({ response, body: body.replace(priceFields, '"$1":118600000') })
  })
  await app.page.setViewportSize(screenSizes[1])
  await app.signIn()
  const problems: string[] = []
  for (const path of pagesWithPrices) {
    await app.open(getExampleUrl(path, orders[0].id))
    await expect(app.screen()).toContainText('118,600,000')
    for (const problem of await findLayoutProblems(app.page)) problems.push(`${path}: ${problem}`)
  }
  expect(problems).toEqual([])
})

/** Pages with an element that must not move when the reply from an endpoint arrives after all other data. */
const latePageParts = [
  { path: '/ancientArt/pages/otherModule/otherModule', endpoint: 'ad/list', element: '.section' },
  {
    path: '/navModule/pages/memberZone/memberZoneindex/memberZoneindex',
    endpoint: 'ad/list',
    element: '.charter',
  },
  { path: '/culCreation/pages/currentType/currentType', endpoint: 'catalog/current', element: '.filter-bar' },
  {
    path: '/pages/buyTogether/buyTogether/buyTogether',
    endpoint: 'userCredit/getUserCredit',
    element: '.confirm',
  },
  {
    path: '/ucenter/pages/ucenter/afterSaleDetail/afterSaleDetail',
    endpoint: 'order/detail',
    element: '.service',
  },
]

test('keeps links and buttons in place when a part of the page arrives late', async ({ app, sandbox }) => {
  const { page } = app
  const { data: orders } = await fetchOrders(sandbox)
  const { data: ordersInAfterSale } = await fetchOrders(sandbox, 6)
  await app.signIn()
  for (const { path, endpoint, element } of latePageParts)
    await test.step(path, async () => {
      const endpointUrl = new RegExp(`/wx/${endpoint}\\b`)
      const releaseRequests = await holdRequests(app, endpointUrl)
      await app.open(getExampleUrl(path, orders[0].id, ordersInAfterSale[0]))
      const getTop = async () => (await app.screen().locator(element).first().boundingBox())!.y
      await expect(app.screen().locator(element).first()).toBeVisible()
      await page.waitForTimeout(500)
      const topBefore = await getTop()
      const reply = page.waitForResponse(endpointUrl)
      releaseRequests()
      await reply
      await waitForNetworkIdle(page)
      await page.waitForTimeout(100)
      expect(Math.abs((await getTop()) - topBefore)).toBeLessThan(10)
      await page.unroute(endpointUrl)
    })
})
