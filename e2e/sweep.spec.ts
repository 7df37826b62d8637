import { phone } from './browser'
import { createApp, expect, LIN, test, visitInParallel, waitForNetworkIdle, type App } from './fixtures'
import { paths, exampleUrl } from './pageUrls'
import { latestOrderId } from './steps'
import { loadingMask, expectContent } from './pageContent'

const GROUP = 20
/** More of them would keep each other from being done in time. */
const AT_ONCE = 3

/** Pages that say that nothing was handed to them, which no server has to confirm. */
const handedOver = [
  '/ucenter/pages/ucenter/returnRefund/returnRefund',
  '/pages/auction/auction',
  '/culCreation/pages/aucsDetail/aucsDetail',
  '/modernArt/pages/auction/auction',
]

/** The face of a list in which the server has said that there is nothing. */
const NONE = '.face:not(.failed):not(.waiting):visible'

/** A page whose own script has arrived and run. */
const DRAWN = 'uni-page-body > :not(.uni-async-loading)'

const visits = [
  { name: 'signed out', user: false },
  { name: 'signed in', user: true, tag: ['@phone', '@older'] },
  {
    name: 'by a server that refuses everything',
    user: true,
    damage: { errno: 502, errmsg: '系统繁忙' },
  },
  { name: 'by a dead server', user: true, damage: { drop: true } },
]

/**
 * Every page opens by its path alone: no error in the console, nothing blank, nothing blocked. Visitors come by a link,
 * users go on in the app that runs.
 */
for (const { name, user, damage, tag = [] } of visits) {
  for (let first = 0; first < paths.length; first += GROUP) {
    test(
      `pages ${first + 1} to ${Math.min(first + GROUP, paths.length)} open ${name}`,
      { tag },
      async ({ phones, sandbox }) => {
        test.setTimeout(180_000)
        for (const app of phones) {
          if (user) await app.signIn()
          if (damage?.drop) app.allowErrors(/^Failed to load resource: net::ERR_EMPTY_RESPONSE/)
        }
        // signed in, look.spec.ts opens the others just so, and finds out the same
        const isNew = (path: string) => sandbox.phone || !user || damage || exampleUrl(path, 0) !== path
        // an article without a number goes back at once: on a phone, where no page is below it, out of the app
        const orderId = await latestOrderId(sandbox, LIN)
        const address = (path: string) => (sandbox.phone ? exampleUrl(path, orderId) : path)
        if (damage) await sandbox.control('disturb', { ...damage, times: 1e9 })
        await visitInParallel(
          phones,
          paths.slice(first, first + GROUP).filter(isNew),
          ({ open, goTo, page }, path) =>
            test.step(path, async () => {
              await (user ? goTo(address(path)) : open(path))
              await waitForNetworkIdle(page)
              await expectContent(page, path)
              // an article has gone back to the page before it
              const isHanded = handedOver.some((path) => page.url().endsWith(path))
              if (damage && !isHanded) await expect(page.locator(NONE)).toHaveCount(0)
              await expect(loadingMask(page)).toHaveCount(0)
            }),
        )
      },
    )
  }
}

interface Visit extends App {
  path: string
}

/**
 * A server that takes the calls and keeps silent holds nothing for more than five seconds: a page says that it
 * waits, then that it failed, never that there is nothing, and the next try shows what there is.
 */
for (let first = 0; first < paths.length; first += GROUP) {
  test(`a silent server blocks none of the pages ${first + 1} to ${Math.min(first + GROUP, paths.length)}`, async ({
    browser,
    sandbox,
  }) => {
    test.setTimeout(180_000)
    const orderId = await latestOrderId(sandbox, LIN)
    const faults: string[] = []

    async function start() {
      // a browser has six calls under way at most: each page gets its own
      const context = await browser.newContext({ ...phone, deviceScaleFactor: 1 })
      const { app, expectNoErrors } = createApp(await context.newPage(), sandbox)
      app.allowErrors(/^Failed to load resource: net::ERR_EMPTY_RESPONSE/)
      await app.signIn()
      await app.page.clock.install()
      await app.page.addInitScript(noteFaces)
      return { ...app, expectNoErrors }
    }
    async function sitThrough({ page, open, path }: Visit) {
      const address = exampleUrl(path, orderId)
      if (sandbox.phone) await open(address)
      else {
        // pictures wait behind the calls
        await page.goto(`${sandbox.base}/#${address}`, { waitUntil: 'commit' })
        await page.locator(DRAWN).first().waitFor({ state: 'attached', timeout: 60_000 })
      }
      // nobody has to sit there for it; in steps, for what a page loads on the way
      for (let second = 0; second < 6; second++) await page.clock.runFor(1000)
      await expectContent(page, path, 40_000)
      if (await loadingMask(page).count()) faults.push(`${path} is blocked`)
      const faces = await page.evaluate(() => (window as unknown as { faces: Record<string, string> }).faces)
      if (faces.none && !handedOver.includes(path))
        faults.push(`${path} says "${faces.none}" before the server has`)
      if (faces.failed && !faces.waiting) faults.push(`${path} fails without having waited`)
    }

    const phones = await Promise.all(Array.from({ length: AT_ONCE }, start))
    for (const few of inParts(paths.slice(first, first + GROUP), AT_ONCE)) {
      const visits = few.map((path, place) => ({ ...phones[place], path }))
      await sandbox.control('disturb', { delay: 60_000, times: 1e9 })
      await Promise.all(visits.map(sitThrough))
      await sandbox.control('calm')
      await sandbox.control('hangUp')
      await Promise.all(visits.map(tryAgain))
    }
    expect.soft(faults).toEqual([])
    for (const { page, expectNoErrors } of phones) {
      expectNoErrors()
      await page.context().close()
    }
  })
}

const inParts = <Item>(all: Item[], size: number) =>
  all.flatMap((_, place) => (place % size ? [] : [all.slice(place, place + size)]))

async function tryAgain({ page, path }: Visit) {
  const failed = page.locator('.face.failed:visible')
  // one try can bring back what the others wait for
  for (const face of (await failed.all()).reverse())
    await face
      .locator('.button')
      .tap({ timeout: 3000 })
      .catch(() => undefined)
  // a refusal in the server's own words is an answer, too
  const unanswered = page.locator('.face.waiting:visible, .face.failed:visible', { hasText: /加载中|网络/ })
  await expect(unanswered, `${path} loads when it is tried again`).toHaveCount(0)
  // the next page finds nothing of this one
  await page.evaluate(() => (localStorage.clear(), sessionStorage.clear()))
  await page.goto('about:blank')
}

/** Keeps which faces of records and lists have been on screen. */
function noteFaces() {
  const faces: Record<string, string> = {}
  Object.assign(window, { faces })
  setInterval(() => {
    for (const face of document.querySelectorAll<HTMLElement>('.face')) {
      const name = ['waiting', 'failed'].find((name) => face.classList.contains(name)) ?? 'none'
      if (face.offsetHeight) faces[name] ??= face.innerText
    }
  }, 50)
}
