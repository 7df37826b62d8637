import type { Page } from '@playwright/test'
import { expect, LIN, test, type App, type Sandbox } from './fixtures'
import { getExampleUrl, pagePaths } from './pageUrls'
import { expectPath, requestAs, tap } from './steps'
import { previousPageByPath, linksByPage, pagesWithoutLink, type NavigationStep } from './navigation'

/** Timeout for one tap and the page that it opens; generous for busy machines. */
const STEP_TIMEOUT_MS = 10_000

/** Selects the elements with which users can leave a page: its back button, or the tab bar of a mall. */
const EXIT_SELECTOR = '.uni-page-head-btn, [aria-label=返回], .bar .tab'

/** Names of the query parameters that deep links may contain, because they select a record or a part of a page. */
const DEEP_LINK_PARAMETERS =
  /^(id|\w+[iI]d|tab|type|option|active|switchs|number|code|navtype|platform|tradingType|cardType|author|productName)$/

/** Removes all query parameters that a deep link would not contain. */
function toDeepLink(pageUrl: string) {
  const [path, query = ''] = pageUrl.split('?')
  // this page needs its complete query, which contains the address of an external website
  if (path === '/pages/webView/webView') return pageUrl
  // keep `status` in links to coupon lists, where it selects the kind of coupons
  const isKept = (name: string) =>
    DEEP_LINK_PARAMETERS.test(name) || (name === 'status' && /coupon/i.test(path))
  const parameters = query.split('&').filter((pair) => isKept(pair.split('=')[0]))
  return parameters.length ? `${path}?${parameters.join('&')}` : path
}

/** Returns the path and query of the open page, which follow the `#` of the browser's URL. */
const getPageUrl = (page: Page) => decodeURIComponent(page.url().split('#')[1] ?? '')
const getPath = (page: Page) => getPageUrl(page).split('?')[0]

/**
 * Returns all lines of text on screen, or undefined while requests are pending. Leaves out what differs between two
 * visits: view counts, chat messages, SMS codes and seconds.
 */
async function readVisibleLines(page: Page): Promise<string[] | undefined> {
  const text = await page.evaluate(() => {
    if (!(window as unknown as { isIdle(): boolean }).isIdle()) return undefined
    const fields = [...document.querySelectorAll<HTMLInputElement>('input:not([type=file]), textarea')]
    const inputValues = fields.filter((field) => field.offsetParent).map(({ value }) => value)
    const chatText = document.querySelector<HTMLElement>('.talk')?.innerText ?? ''
    const viewCount = document.querySelector('.eye')?.nextSibling?.textContent ?? ''
    return [document.body.innerText.replace(chatText, '').replace(viewCount, ''), ...inputValues].join('\n')
  })
  return text
    ?.replace(/\d+(?=次围观|人浏览|次浏览)|验证码 \d+|（本机演示）|\(\d+S\)/g, '')
    .replace(/(\d\s*:\s*\d\d?)\s*:\s*\d\d?|(\d+分)\d+秒|(距结束 \d\d \d\d) \d\d/g, '$1$2$3')
    .split(/\s*\n\s*/)
    .filter(Boolean)
}

/** Adds `window.isIdle()` to a page, which returns whether all requests have finished. */
function trackRequests() {
  const { send } = XMLHttpRequest.prototype
  let pendingCount = 0
  let lastReplyAt = 0
  XMLHttpRequest.prototype.send = function (body) {
    pendingCount++
    this.addEventListener('loadend', () => {
      pendingCount--
      lastReplyAt = performance.now()
    })
    send.call(this, body)
  }
  // the page is idle only 100 ms after the last reply, because a reply can trigger another request
  Object.assign(window, { isIdle: () => !pendingCount && performance.now() - lastReplyAt > 100 })
}

/** Adds a query with demo data, unless the path already has a query. */
async function withExampleQuery(sandbox: Sandbox, path: string) {
  if (path.includes('?')) return path
  const fetchOrders = (tab: number) => requestAs(sandbox, LIN, `order/list?showType=${tab}&page=1&size=9`)
  const [orders, ordersInAfterSale] = await Promise.all([fetchOrders(0), fetchOrders(6)])
  return getExampleUrl(path, orders.data[0].id, ordersInAfterSale.data[0])
}

async function followSteps(app: App, sandbox: Sandbox, steps: NavigationStep | NavigationStep[]) {
  for (const step of [steps].flat()) {
    if (typeof step === 'function') {
      await app.page.waitForFunction(() => (window as unknown as { isIdle(): boolean }).isIdle())
      await step(app, sandbox)
      continue
    }
    const stepElement = /^(\.|uni-)/.test(step)
      ? app.page.locator(step)
      : app.page.getByText(step, { exact: true })
    // the carousel may not show this slide yet. A tap would wait for the slide to appear, so dispatch a click instead
    if (step.startsWith('uni-swiper-item'))
      await stepElement.dispatchEvent('click', {}, { timeout: STEP_TIMEOUT_MS })
    else await stepElement.filter({ visible: true }).first().tap({ timeout: STEP_TIMEOUT_MS })
  }
}

/** Returns the lines that only one of two screens shows, or an empty list if both show the same. */
function diffLines(expectedLines?: string[], actualLines?: string[]) {
  if (!expectedLines || !actualLines) return ['requests are still pending']
  const differentLines = [
    ...expectedLines.filter((line) => !actualLines.includes(line)).map((line) => `- ${line}`),
    ...actualLines.filter((line) => !expectedLines.includes(line)).map((line) => `+ ${line}`),
  ]
  return differentLines.length || expectedLines.join() === actualLines.join()
    ? differentLines
    : ['the order of the lines differs']
}

/**
 * Opens a URL on a fresh phone, which has no stored data except the signed-in user, and compares the result with the
 * page that the used phone shows. Returns the differences.
 */
async function compareScreens(
  freshPhone: Page,
  usedPhone: Page,
  baseUrl: string,
  pageUrl: string,
): Promise<string[]> {
  await freshPhone.goto(`${baseUrl}/#${pageUrl}`)
  let differences: string[] = []
  await expect
    .poll(
      async () =>
        (differences = diffLines(
          ...(await Promise.all([readVisibleLines(usedPhone), readVisibleLines(freshPhone)])),
        )),
      { timeout: 2 * STEP_TIMEOUT_MS, intervals: [50, 100] },
    )
    .toEqual([])
    .catch(() => undefined)
  await freshPhone.evaluate(() => (localStorage.clear(), sessionStorage.clear()))
  await freshPhone.goto('about:blank')
  return differences.length ? [[`${pageUrl} differs when opened directly:`, ...differences].join('\n  ')] : []
}

/**
 * Prepares the phone that opens pages by tapping, and the fresh phone, which has no stored data and opens pages by URL.
 * Signs both in, unless `isGuest` is set. Returns a function that undoes the changes to the fresh phone.
 */
async function preparePhones(app: App, freshPhone: App, isGuest = false) {
  if (!isGuest) await Promise.all([app.signIn(), freshPhone.signIn()])
  await app.page.addInitScript(trackRequests)
  const initScripts = [
    await freshPhone.page.addInitScript(trackRequests),
    await freshPhone.page.addInitScript(setClockAhead),
  ]
  return () => Promise.all(initScripts.map((script) => script.dispose()))
}

/** Sets the phone's clock 26 hours ahead. This must not change any page, because pages use the server's time. */
function setClockAhead() {
  const offsetMs = 26 * 3600_000
  const { now } = Date
  Date.now = () => now() + offsetMs
  window.Date = new Proxy(Date, {
    construct: (target, dateArguments) =>
      Reflect.construct(target, dateArguments.length ? dateArguments : [Date.now()]) as Date,
  })
}

test('navigation.ts lists every registered page', () => {
  const listedPaths = [
    ...Object.values(linksByPage).flatMap(Object.keys),
    ...Object.keys(previousPageByPath),
    ...Object.values(pagesWithoutLink).flat(),
  ]
  expect([...new Set(listedPaths)].sort()).toEqual([...pagePaths].sort())
})

for (const [startPage, links] of Object.entries(linksByPage)) {
  test(
    `pages linked from ${startPage} look the same whether opened by a tap or by URL`,
    { tag: '@browser-only' },
    async ({ app, phones: [freshPhone], sandbox }) => {
      test.setTimeout(30_000 + 15_000 * Object.keys(links).length)
      const startUrl = await withExampleQuery(sandbox, startPage)
      const isGuest = startPage.includes('/auth/')
      const resetFreshPhone = await preparePhones(app, freshPhone, isGuest)
      const problems: string[] = []
      for (const [path, steps] of Object.entries(links)) {
        if (getPageUrl(app.page) !== startUrl) await app.goTo(startUrl)
        try {
          await followSteps(app, sandbox, steps)
          await expect.poll(() => getPath(app.page), { timeout: STEP_TIMEOUT_MS }).toBe(path)
        } catch (error) {
          const reason = error instanceof Error ? error.message.split('\n')[0] : ''
          problems.push(`the steps to ${path} end on ${getPageUrl(app.page)}: ${reason}`)
          await app.page.goto('about:blank')
          continue
        }
        const deepLink = toDeepLink(getPageUrl(app.page))
        problems.push(...(await compareScreens(freshPhone.page, app.page, sandbox.baseUrl, deepLink)))
        const hasPageBelow = await app.page.evaluate(() => history.state?.__type__ === 'navigateTo')
        if (hasPageBelow && !(await app.page.locator(EXIT_SELECTOR).filter({ visible: true }).count()))
          problems.push(`${path} has no back button or tab bar`)
        if (hasPageBelow && typeof steps === 'string') await app.page.goBack()
      }
      await resetFreshPhone()
      expect(problems.join('\n')).toBe('')
    },
  )
}

for (const [pageGroup, paths] of Object.entries(pagesWithoutLink)) {
  test(
    `${pageGroup} look the same on phones with and without stored data when opened by URL`,
    { tag: '@browser-only' },
    async ({ app, phones: [freshPhone], sandbox }) => {
      test.setTimeout(30_000 + 6_000 * paths.length)
      const resetFreshPhone = await preparePhones(app, freshPhone)
      const problems: string[] = []
      // visit other pages first, because the data that they store must not affect the pages under test
      for (const path of ['/pages/first/first', '/culCreation/pages/index/index']) {
        await app.open(path)
        await app.page.waitForLoadState('networkidle')
      }
      for (const path of paths) {
        const pageUrl = await withExampleQuery(sandbox, path)
        await app.open(pageUrl)
        problems.push(...(await compareScreens(freshPhone.page, app.page, sandbox.baseUrl, pageUrl)))
      }
      await resetFreshPhone()
      expect(problems.join('\n')).toBe('')
    },
  )
}

test('redirects to the first step of a password reset when the second step is opened by URL', async ({
  app,
}) => {
  for (const [path, previousStep] of Object.entries(previousPageByPath)) {
    await app.signIn()
    await app.open(path)
    await expectPath(app, previousStep)
  }
})

test(
  'the back button opens the home page after a reload, because the app no longer knows the previous page',
  { tag: '@browser-only' },
  async ({ app }) => {
    await app.open('/pages/auth/login/login')
    await tap(app, '没有账号，去注册！')
    await expectPath(app, '/pages/auth/register/register')
    const backButton = app.page.locator('.uni-page-head-btn')
    await expect(backButton).toBeVisible()
    await app.page.reload()
    await backButton.tap()
    await expectPath(app, '/pages/first/first')
  },
)
