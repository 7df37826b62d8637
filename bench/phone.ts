import { execSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { launch, phone, startSandbox } from '../e2e/browser'
import { phoneArguments, phonePage } from '../e2e/phonePackage'
import putIntoContainer from '../phone/build'
import { fillLists, GOODS_LIST, grow, LOTS, LOTS_LIST, PAGE } from './lists'
import { TIMEOUT_MS, withTimeout, type Result } from './measure'

const SECONDS = 10

/** What goes over between the logic and the pages of a phone: each message costs time on both sides. */
export async function benchPhone(): Promise<Result[]> {
  if (!process.env.APP_DIR || !existsSync('dist/build/app/app-service.js')) execSync('npm run build:app')
  await putIntoContainer()
  const { base, stop } = await startSandbox(process.env)
  const browser = await launch(phoneArguments(base))
  try {
    await fillLists(base)
    const context = await browser.newContext(phone)
    context.setDefaultTimeout(TIMEOUT_MS)
    await context.addInitScript('globalThis.__name = (named) => named')
    const { page, screen, traffic, ...phonePages } = phonePage(await context.newPage(), 'os=Android', base)
    const open = (path: string) => withTimeout(300, `the app at ${path}`, phonePages.open(path))

    async function during(work: () => Promise<unknown>) {
      const before = await traffic()
      await work()
      const after = await traffic()
      return { messages: after.messages - before.messages, kilobytes: (after.bytes - before.bytes) / 1000 }
    }
    async function openList(path: string) {
      await open(path)
      await screen().locator('.card').first().waitFor()
      await page.waitForLoadState('networkidle')
    }

    await open('/pages/first/first')
    await screen().locator('.promotion').first().waitFor()
    await page.waitForLoadState('networkidle')
    const home = await traffic()

    await openList(GOODS_LIST)
    const more = await during(async () => {
      await grow(page)
      await page.waitForLoadState('networkidle')
    })

    await openList(LOTS_LIST)
    for (let rows = PAGE; rows < LOTS; rows += PAGE) await grow(page)
    await page.evaluate(() => scrollTo(0, 5000))
    await page.waitForLoadState('networkidle')
    const ticks = await during(() => page.waitForTimeout(SECONDS * 1000))

    return [
      { name: 'between logic and page: home opens', value: home.bytes / 1000, unit: 'kB', limit: 8 },
      { name: 'messages for it', value: home.messages, unit: '', limit: 16 },
      { name: 'a list grows by a page', value: more.kilobytes, unit: 'kB', limit: 10 },
      { name: 'messages for it', value: more.messages, unit: '', limit: 8 },
      // only what changes, on the few cards near the screen
      { name: `one tick on ${LOTS} cards`, value: ticks.kilobytes / SECONDS, unit: 'kB', limit: 0.5 },
      { name: 'messages for it', value: ticks.messages / SECONDS, unit: '', limit: 1.5 },
    ]
  } finally {
    await browser.close()
    stop()
  }
}
