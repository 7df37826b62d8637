/**
 * Takes a screenshot of a page and prints console errors:
 *   npm run shot -- '/pages/goods/goods?id=10003' goods.png
 *
 * Options:
 *   --user 13800000001              sign in with this phone number
 *   --tap 'text or selector'        tap an element; can be repeated
 *   --width 320                     screen width in px
 *   --full                          capture the whole page, not only the visible part
 *   --wait 1500                     milliseconds to wait after loading and after each tap
 *   --url http://localhost:8080     address of the running app
 */
import { parseArgs } from 'node:util'
import { launchBrowser, phoneDevice, signInBeforeStart } from '../e2e/browser'

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    user: { type: 'string' },
    tap: { type: 'string', multiple: true },
    width: { type: 'string' },
    full: { type: 'boolean' },
    wait: { type: 'string' },
    url: { type: 'string' },
  },
})
const [path, imageFile = 'shot.png'] = positionals
const appUrl = values.url ?? `http://localhost:${process.env.PORT ?? 8080}`
const waitMs = Number(values.wait ?? 1500)

const browser = await launchBrowser()
const context = await browser.newContext({
  ...phoneDevice,
  viewport: { width: Number(values.width ?? 375), height: values.width === '320' ? 568 : 812 },
})
const page = await context.newPage()
page.on('console', (message) => message.type() === 'error' && console.log('console:', message.text()))
page.on('pageerror', (error) => console.log('error:', error.message))
if (values.user) await signInBeforeStart(page, appUrl, values.user)
await page.goto(`${appUrl}/#${path}`)
await page.waitForLoadState('networkidle').catch(() => undefined)
await page.waitForTimeout(waitMs)
for (const textOrSelector of values.tap ?? []) {
  const target = /^[.#[]/.test(textOrSelector)
    ? page.locator(textOrSelector)
    : page.getByText(textOrSelector, { exact: false })
  await target.first().tap()
  await page.waitForTimeout(waitMs)
}
await page.screenshot({ path: imageFile, fullPage: values.full })
await browser.close()
