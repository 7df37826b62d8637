import type { Browser, Page } from '@playwright/test'
import { phone, signedInAs } from './browser'
import { expect, LIN, test, type App, type Sandbox } from './fixtures'
import { inUse, paths } from './screens'
import { elsewhere, isOn } from './steps'
import { steps, taps, unlinked, type Tap } from './taps'

const PATIENCE = 8000
const GROUP = 20

/** Says in an address which record is meant, or which part of a page: all that a notice, a link or a code holds. */
const CHOICE =
  /^(id|\w+[iI]d|tab|type|option|status|active|switchs|number|code|navtype|platform|tradingType|cardType|author|productName)$/

function bare(address: string) {
  const [path, query = ''] = address.split('?')
  // a page of the web has no record
  if (path === '/pages/webView/webView') return address
  const kept = query.split('&').filter((pair) => CHOICE.test(pair.split('=')[0]))
  return kept.length ? `${path}?${kept.join('&')}` : path
}

const addressOf = (page: Page) => decodeURIComponent(page.url().split('#')[1] ?? '')
const pathOf = (page: Page) => addressOf(page).split('?')[0]

/** All that the screen says, but for how often it was looked at, and what people chat. */
const said = async (page: Page) => {
  const text = await page.evaluate(() => {
    const fields = [...document.querySelectorAll<HTMLInputElement>('input, textarea')]
    const typed = fields.filter((field) => field.offsetParent).map(({ value }) => value)
    const talk = document.querySelector<HTMLElement>('.talk')?.innerText ?? ''
    const readers = document.querySelector('.eye')?.nextSibling?.textContent ?? ''
    return [document.body.innerText.replace(talk, '').replace(readers, ''), ...typed].join('\n')
  })
  return (
    text
      .replace(/\d+(?=次围观|人浏览|次浏览)/g, '')
      .replace(/验证码 \d+|\(\d+S\)/g, '')
      // the two are not read at the same moment
      .replace(/(\d:\d\d):\d\d/g, '$1')
      .split(/\s*\n\s*/)
      .filter(Boolean)
  )
}

type Orders = { data: { id: number; refundId?: number }[] }

async function usual(sandbox: Sandbox, path: string) {
  if (path.includes('?')) return path
  const list = (tab: number) => elsewhere<Orders>(sandbox, LIN, `order/list?showType=${tab}&page=1&size=9`)
  const [orders, returns] = await Promise.all([list(0), list(6)])
  return inUse(path, orders.data[0].id, returns.data[0])
}

async function follow(app: App, road: Tap | Tap[]) {
  for (const what of [road].flat()) {
    const found = /^(\.|uni-)/.test(what) ? app.page.locator(what) : app.page.getByText(what, { exact: true })
    // the slides of a carousel come by themselves
    if (what.startsWith('uni-swiper-item')) await found.dispatchEvent('click', {}, { timeout: PATIENCE })
    else await found.filter({ visible: true }).first().tap({ timeout: PATIENCE })
  }
}

/** What only one of two screens says. */
const difference = (one: string[], other: string[]) => [
  ...one.filter((line) => !other.includes(line)).map((line) => `- ${line}`),
  ...other.filter((line) => !one.includes(line)).map((line) => `+ ${line}`),
]

/** A second phone, which knows nothing but who is signed in. */
async function compare(alone: Page, used: Page, base: string, address: string): Promise<string[]> {
  await alone.goto(`${base}/#${address}`)
  await settled(alone)
  let lines: string[] = []
  await expect
    .poll(async () => (lines = difference(...(await Promise.all([said(used), said(alone)])))), {
      timeout: PATIENCE,
    })
    .toEqual([])
    .catch(() => undefined)
  await alone.evaluate(() => (localStorage.clear(), sessionStorage.clear()))
  await alone.goto('about:blank')
  return lines.length ? [[`${address} is not what taps lead to:`, ...lines].join('\n  ')] : []
}

/** A carousel, a film or a live room never rests. */
const settled = (page: Page) => page.waitForLoadState('networkidle', { timeout: 3000 }).catch(() => undefined)

async function another(browser: Browser, sandbox: Sandbox, isVisitor = false) {
  const context = await browser.newContext({ ...phone, deviceScaleFactor: 1 })
  const page = await context.newPage()
  if (!isVisitor) await signedInAs(page, sandbox.base, LIN)
  return page
}

test('every page has its place among the taps', () => {
  const found = [...Object.values(taps).flatMap(Object.keys), ...Object.keys(steps), ...unlinked]
  expect([...new Set(found)].sort()).toEqual([...paths].sort())
})

for (const [opener, targets] of Object.entries(taps)) {
  test(`what ${opener} leads to says the same by its address alone`, async ({ app, browser, sandbox }) => {
    test.setTimeout(30_000 + 15_000 * Object.keys(targets).length)
    const from = await usual(sandbox, opener)
    const isVisitor = opener.includes('/auth/')
    const alone = await another(browser, sandbox, isVisitor)
    if (!isVisitor) await app.signIn()
    const faults: string[] = []
    for (const [path, road] of Object.entries(targets)) {
      if (addressOf(app.page) !== from) await app.open(from)
      try {
        await follow(app, road)
        await expect.poll(() => pathOf(app.page), { timeout: PATIENCE }).toBe(path)
      } catch {
        faults.push(`${road} leads to ${addressOf(app.page)} in place of ${path}`)
        await app.page.goto('about:blank')
        continue
      }
      faults.push(...(await compare(alone, app.page, sandbox.base, bare(addressOf(app.page)))))
      const isOnTop = await app.page.evaluate(() => history.state?.__type__ === 'navigateTo')
      if (isOnTop && typeof road === 'string') await app.page.goBack()
      else await app.page.goto('about:blank')
    }
    await alone.context().close()
    expect(faults.join('\n')).toBe('')
  })
}

for (let first = 0; first < unlinked.length; first += GROUP) {
  test(`pages that nothing leads to say the same to a new phone, from ${unlinked[first]}`, async ({
    app,
    browser,
    sandbox,
  }) => {
    test.setTimeout(120_000)
    const alone = await another(browser, sandbox)
    await app.signIn()
    const faults: string[] = []
    for (const path of unlinked.slice(first, first + GROUP)) {
      const address = await usual(sandbox, path)
      await app.open(address)
      faults.push(...(await compare(alone, app.page, sandbox.base, address)))
    }
    await alone.context().close()
    expect(faults.join('\n')).toBe('')
  })
}

test('a step without the step before it leads back to that', async ({ app }) => {
  for (const [path, before] of Object.entries(steps)) {
    await app.signIn()
    await app.open(path)
    await isOn(app, before)
  }
})
