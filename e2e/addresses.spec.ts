import type { Browser, Page } from '@playwright/test'
import { phone, signedInAs } from './browser'
import { expect, LIN, test, type App, type Sandbox } from './fixtures'
import { exampleUrl, paths } from './pageUrls'
import { expectPath, requestAs } from './steps'
import { steps, taps, pagesWithoutLink, type Tap } from './navigation'

/** On a busy machine. */
const PATIENCE = 10_000

/** The ways out of a page: the arrow of its bar, the container's or its own, or a mall's tabs. */
const BACK = '.uni-page-head-btn, [aria-label=返回], .bar .tab'

/** Says in an address which record is meant, or which part of a page: all that a notice, a link or a code holds. */
const CHOICE =
  /^(id|\w+[iI]d|tab|type|option|active|switchs|number|code|navtype|platform|tradingType|cardType|author|productName)$/

function bare(address: string) {
  const [path, query = ''] = address.split('?')
  // a page of the web has no record
  if (path === '/pages/webView/webView') return address
  // what coupons a list has
  const isChoice = (name: string) => CHOICE.test(name) || (name === 'status' && /coupon/i.test(path))
  const kept = query.split('&').filter((pair) => isChoice(pair.split('=')[0]))
  return kept.length ? `${path}?${kept.join('&')}` : path
}

const addressOf = (page: Page) => decodeURIComponent(page.url().split('#')[1] ?? '')
const pathOf = (page: Page) => addressOf(page).split('?')[0]

/**
 * All that the screen says once every call is answered, but for how often it was looked at, and what people chat.
 * Nothing before that.
 */
async function said(page: Page): Promise<string[] | undefined> {
  const text = await page.evaluate(() => {
    if (!(window as unknown as { isAnswered(): boolean }).isAnswered()) return undefined
    const fields = [...document.querySelectorAll<HTMLInputElement>('input:not([type=file]), textarea')]
    const typed = fields.filter((field) => field.offsetParent).map(({ value }) => value)
    const talk = document.querySelector<HTMLElement>('.talk')?.innerText ?? ''
    const readers = document.querySelector('.eye')?.nextSibling?.textContent ?? ''
    return [document.body.innerText.replace(talk, '').replace(readers, ''), ...typed].join('\n')
  })
  return text
    ?.replace(/\d+(?=次围观|人浏览|次浏览)|验证码 \d+|（本机演示）|\(\d+S\)/g, '')
    .replace(/(\d\s*:\s*\d\d?)\s*:\s*\d\d?|(\d+分)\d+秒/g, '$1$2')
    .split(/\s*\n\s*/)
    .filter(Boolean)
}

/** Lets a page tell whether the platform has answered all that it asked. */
function countCalls() {
  const { send } = XMLHttpRequest.prototype
  let open = 0
  let last = 0
  XMLHttpRequest.prototype.send = function (body) {
    open++
    this.addEventListener('loadend', () => {
      open--
      last = performance.now()
    })
    send.call(this, body)
  }
  // an answer can lead to the next question
  Object.assign(window, { isAnswered: () => !open && performance.now() - last > 100 })
}

type Orders = { data: { id: number; refundId?: number }[] }

async function usual(sandbox: Sandbox, path: string) {
  if (path.includes('?')) return path
  const list = (tab: number) => requestAs<Orders>(sandbox, LIN, `order/list?showType=${tab}&page=1&size=9`)
  const [orders, returns] = await Promise.all([list(0), list(6)])
  return exampleUrl(path, orders.data[0].id, returns.data[0])
}

async function follow(app: App, sandbox: Sandbox, road: Tap | Tap[]) {
  for (const what of [road].flat()) {
    if (typeof what === 'function') {
      await app.page.waitForFunction(() => (window as unknown as { isAnswered(): boolean }).isAnswered())
      await what(app, sandbox)
      continue
    }
    const found = /^(\.|uni-)/.test(what) ? app.page.locator(what) : app.page.getByText(what, { exact: true })
    // the slides of a carousel come by themselves
    if (what.startsWith('uni-swiper-item')) await found.dispatchEvent('click', {}, { timeout: PATIENCE })
    else await found.filter({ visible: true }).first().tap({ timeout: PATIENCE })
  }
}

/** What only one of two screens says. */
function difference(one?: string[], other?: string[]) {
  if (!one || !other) return ['still waits for the platform']
  const lines = [
    ...one.filter((line) => !other.includes(line)).map((line) => `- ${line}`),
    ...other.filter((line) => !one.includes(line)).map((line) => `+ ${line}`),
  ]
  return lines.length || one.join() === other.join() ? lines : ['says it in another order']
}

/** Opens an address on another phone, which knows nothing but who is signed in. */
async function compare(alone: Page, used: Page, base: string, address: string): Promise<string[]> {
  await alone.goto(`${base}/#${address}`)
  let lines: string[] = []
  await expect
    .poll(async () => (lines = difference(...(await Promise.all([said(used), said(alone)])))), {
      timeout: 2 * PATIENCE,
      intervals: [50, 100],
    })
    .toEqual([])
    .catch(() => undefined)
  await alone.evaluate(() => (localStorage.clear(), sessionStorage.clear()))
  await alone.goto('about:blank')
  return lines.length ? [[`${address} is not what taps lead to:`, ...lines].join('\n  ')] : []
}

/** The phone that taps, and the one that doesn't. */
async function phones(app: App, browser: Browser, sandbox: Sandbox, isVisitor = false) {
  const context = await browser.newContext({ ...phone, deviceScaleFactor: 1 })
  const alone = await context.newPage()
  if (!isVisitor) await Promise.all([app.signIn(), signedInAs(alone, sandbox.base, LIN)])
  await Promise.all([app.page, alone].map((page) => page.addInitScript(countCalls)))
  await alone.addInitScript(setClockAhead)
  return alone
}

/** What a page judges by the time, it judges by the server's. */
function setClockAhead() {
  const ahead = 26 * 3600_000
  const { now } = Date
  Date.now = () => now() + ahead
  window.Date = new Proxy(Date, {
    construct: (target, values) => Reflect.construct(target, values.length ? values : [Date.now()]) as Date,
  })
}

test('every page has its place among the taps', () => {
  const found = [
    ...Object.values(taps).flatMap(Object.keys),
    ...Object.keys(steps),
    ...Object.values(pagesWithoutLink).flat(),
  ]
  expect([...new Set(found)].sort()).toEqual([...paths].sort())
})

for (const [opener, targets] of Object.entries(taps)) {
  test(
    `what ${opener} leads to says the same by its address alone`,
    { tag: '@browser-only' },
    async ({ app, browser, sandbox }) => {
      test.setTimeout(30_000 + 15_000 * Object.keys(targets).length)
      const from = await usual(sandbox, opener)
      const isVisitor = opener.includes('/auth/')
      const alone = await phones(app, browser, sandbox, isVisitor)
      const faults: string[] = []
      for (const [path, road] of Object.entries(targets)) {
        if (addressOf(app.page) !== from) await app.goTo(from)
        try {
          await follow(app, sandbox, road)
          await expect.poll(() => pathOf(app.page), { timeout: PATIENCE }).toBe(path)
        } catch (reason) {
          const last = reason instanceof Error ? reason.message.split('\n')[0] : ''
          faults.push(`the taps to ${path} end on ${addressOf(app.page)}: ${last}`)
          await app.page.goto('about:blank')
          continue
        }
        faults.push(...(await compare(alone, app.page, sandbox.base, bare(addressOf(app.page)))))
        const isOnTop = await app.page.evaluate(() => history.state?.__type__ === 'navigateTo')
        if (isOnTop && !(await app.page.locator(BACK).filter({ visible: true }).count()))
          faults.push(`${path} has no way back`)
        if (isOnTop && typeof road === 'string') await app.page.goBack()
      }
      await alone.context().close()
      expect(faults.join('\n')).toBe('')
    },
  )
}

for (const [kind, group] of Object.entries(pagesWithoutLink)) {
  test(
    `pages ${kind} say the same to a new phone`,
    { tag: '@browser-only' },
    async ({ app, browser, sandbox }) => {
      test.setTimeout(30_000 + 6_000 * group.length)
      const alone = await phones(app, browser, sandbox)
      const faults: string[] = []
      // what was looked at before must not matter
      for (const path of ['/pages/first/first', '/culCreation/pages/index/index']) {
        await app.open(path)
        await app.page.waitForLoadState('networkidle')
      }
      for (const path of group) {
        const address = await usual(sandbox, path)
        await app.open(address)
        faults.push(...(await compare(alone, app.page, sandbox.base, address)))
      }
      await alone.context().close()
      expect(faults.join('\n')).toBe('')
    },
  )
}

test('a step without the step before it leads back to that', async ({ app }) => {
  for (const [path, before] of Object.entries(steps)) {
    await app.signIn()
    await app.open(path)
    await expectPath(app, before)
  }
})
