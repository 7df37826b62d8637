import { frames, heap, slowPhone, type Bench, type Result } from './measure'

const visits = [
  '/pages/goods/goods?id=1',
  '/pages/search/search',
  '/pages/auth/login/login',
  '/pages/category/category',
]

/** Memory after opening and closing 50 pages: what stays behind grows with every visit. */
export async function benchMemory({ browser, app }: Bench): Promise<Result[]> {
  const { page, session, close } = await slowPhone(browser)
  await page.goto(`${app}/#/pages/first/first`)
  await page.waitForLoadState('networkidle')

  async function visit(count: number) {
    for (let i = 0; i < count; i++) {
      await page.evaluate((path) => location.assign(`#${path}`), visits[i % visits.length])
      await page.waitForTimeout(400)
      await page.goBack()
      await page.waitForTimeout(400)
    }
    await frames(page)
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
