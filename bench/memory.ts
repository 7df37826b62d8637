import { waitForFrames, heap, slowPhone, type Bench, type Result } from './measure'

const visits = [
  '/pages/goods/goods?id=1',
  '/pages/search/search',
  '/pages/auth/login/login',
  '/pages/category/category',
]

const HOME = '/pages/first/first'

/** Memory after opening and closing 50 pages: what stays behind grows with every visit. */
export async function benchMemory({ browser, app }: Bench): Promise<Result[]> {
  const { page, session, close } = await slowPhone(browser)
  await page.goto(`${app}/#${HOME}`)
  await page.waitForLoadState('networkidle')
  /** On a busy machine a page takes its time: going back before it stands would leave the app. */
  async function stands(path: string) {
    const shown = `uni-page[data-page="${path.slice(1).replace(/\?.*/, '')}"] uni-page-body`
    await page.locator(shown).waitFor()
    await page.waitForTimeout(300)
  }

  async function visit(count: number) {
    for (let i = 0; i < count; i++) {
      const path = visits[i % visits.length]
      await page.evaluate((path) => location.assign(`#${path}`), path)
      await stands(path)
      await page.evaluate(() => history.back())
      await stands(HOME)
    }
    await waitForFrames(page)
    return (await heap(session)) / 1e6
  }
  // the first visits load the pages' own scripts
  const before = await visit(visits.length * 2)
  const after = await visit(50)
  await close()
  return [
    { name: 'memory before 50 pages', value: before, unit: 'MB' },
    { name: 'growth after opening and closing them', value: after - before, unit: 'MB', limit: 1 },
  ]
}
