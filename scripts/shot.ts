/**
 * A picture of a screen: npm run shot -- '/pages/goods/goods?id=10003' goods.png
 * --user 13800000001 signs in, --tap 'text' taps (repeatable), --width 320, --full the whole page,
 * --wait 1500, --url http://localhost:8080. Console errors are printed.
 */
import { parseArgs } from 'node:util'
import { launch, phone, signedInAs } from '../e2e/browser'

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
const [path, file = 'shot.png'] = positionals
const base = values.url ?? `http://localhost:${process.env.PORT ?? 8080}`
const pause = Number(values.wait ?? 1500)

const browser = await launch()
const context = await browser.newContext({
  ...phone,
  viewport: { width: Number(values.width ?? 375), height: values.width === '320' ? 568 : 812 },
})
const page = await context.newPage()
page.on('console', (message) => message.type() === 'error' && console.log('console:', message.text()))
page.on('pageerror', (error) => console.log('error:', error.message))
if (values.user) await signedInAs(page, base, values.user)
await page.goto(`${base}/#${path}`)
await page.waitForLoadState('networkidle').catch(() => undefined)
await page.waitForTimeout(pause)
for (const text of values.tap ?? []) {
  const target = /^[.#[]/.test(text) ? page.locator(text) : page.getByText(text, { exact: false })
  await target.first().tap()
  await page.waitForTimeout(pause)
}
await page.screenshot({ path: file, fullPage: values.full })
await browser.close()
