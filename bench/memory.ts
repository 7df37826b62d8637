import { waitForFrames, measureHeap, openSlowPhone, type BenchContext, type Measurement } from './measure'

const pagePaths = [
  '/pages/goods/goods?id=1',
  '/pages/search/search',
  '/pages/auth/login/login',
  '/pages/category/category',
]

const HOME_PATH = '/pages/first/first'

/** Finds memory leaks: opens and closes 50 pages and compares the memory before and after. */
export async function benchMemory({ browser, appUrl }: BenchContext): Promise<Measurement[]> {
  const { page, session, close } = await openSlowPhone(browser)
  await page.goto(`${appUrl}/#${HOME_PATH}`)
  await page.waitForLoadState('networkidle')
  /** Waits until a page is open. If the test went back earlier, it would leave the app. */
  async function waitForPage(path: string) {
    const pageSelector = `uni-page[data-page="${path.slice(1).replace(/\?.*/, '')}"] uni-page-body`
    await page.locator(pageSelector).waitFor()
    await page.waitForTimeout(300)
  }

  async function visitPages(count: number) {
    for (let i = 0; i < count; i++) {
      const path = pagePaths[i % pagePaths.length]
      await page.evaluate((path) => location.assign(`#${path}`), path)
      await waitForPage(path)
      await page.evaluate(() => history.back())
      await waitForPage(HOME_PATH)
    }
    await waitForFrames(page)
    return (await measureHeap(session)) / 1e6
  }
  // the first visits also load the scripts of the pages. This memory is not a leak, so it is part of the initial value
  const memoryBefore = await visitPages(pagePaths.length * 2)
  const memoryAfter = await visitPages(50)
  await close()
  return [
    { name: 'memory before opening 50 pages', value: memoryBefore, unit: 'MB' },
    {
      name: 'memory growth after opening and closing 50 pages',
      value: memoryAfter - memoryBefore,
      unit: 'MB',
      limit: 1,
    },
  ]
}
