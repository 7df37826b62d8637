import { phone, signedInAs } from './browser'
import { expect, LIN, test } from './fixtures'
import { built } from './screens'

const GROUP = 20

/** Pages without any content below their title. */
const empty = ['/navModule/pages/memberZone/memberPass/memberPass']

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

/** Every page opens by its path alone: no error in the console, nothing blank, nothing blocked. */
for (const { name, user, damage, tag = [] } of visits) {
  for (let first = 0; first < built.length; first += GROUP) {
    test(
      `pages ${first + 1} to ${Math.min(first + GROUP, built.length)} open ${name}`,
      { tag },
      async ({ app, sandbox }) => {
        test.setTimeout(180_000)
        if (user) await app.signIn()
        if (damage) await sandbox.control('disturb', { ...damage, times: 1e9 })
        if (damage?.drop) app.expectErrors(/^Failed to load resource: net::ERR_EMPTY_RESPONSE/)
        for (const path of built.slice(first, first + GROUP)) {
          await test.step(path, async () => {
            // a page of its own document: nothing left over from the one before
            await app.page.goto('about:blank')
            await app.open(path)
            await app.page.waitForLoadState('networkidle')
            if (empty.includes(path)) await expect(app.page.locator('.uni-page-head:visible')).toHaveText(/./)
            else
              await expect.poll(() => hasContent(app.page), { message: `${path} shows something` }).toBe(true)
            const covers = app.page.locator('uni-toast .uni-mask:visible')
            await expect(covers.filter({ visible: true })).toHaveCount(0)
          })
        }
      },
    )
  }
}

/** A server that takes the calls and keeps silent holds nothing for more than five seconds. */
for (let first = 0; first < built.length; first += GROUP) {
  test(`a silent server blocks none of the pages ${first + 1} to ${Math.min(first + GROUP, built.length)}`, async ({
    browser,
    sandbox,
  }) => {
    test.setTimeout(180_000)
    await sandbox.control('disturb', { delay: 60_000, times: 1e9 })
    await Promise.all(
      built.slice(first, first + GROUP).map(async (path) => {
        // a browser has six calls under way at most: each page gets its own
        const context = await browser.newContext(phone)
        const page = await context.newPage()
        await signedInAs(page, sandbox.base, LIN)
        await page.goto(`${sandbox.base}/#${path}`)
        await page.waitForTimeout(6000)
        expect(await hasContent(page), `${path} shows something`).toBe(true)
        await expect(page.locator('uni-toast .uni-mask:visible'), `${path} can be touched`).toHaveCount(0)
        await context.close()
      }),
    )
  })
}

const hasContent = (page: import('@playwright/test').Page) =>
  page.evaluate(() => {
    const screen = [...document.querySelectorAll('uni-page-wrapper')].at(-1) ?? document.getElementById('app')
    const seen =
      screen?.querySelector('img, video, canvas, uni-image, svg, .iconfont') ??
      document.querySelector('iframe')
    return Boolean(screen && (screen.textContent?.trim() || seen))
  })
