import { mkdtempSync, rmSync, statSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import sharp from 'sharp'
import { slowPhone, type Bench, type Result } from './measure'

const PICTURES = 5

/** As a phone takes them: twelve million points, some ten megabytes. */
const photo = (file: string, place: number) =>
  sharp({
    create: {
      width: 4000,
      height: 3000,
      channels: 3,
      background: { r: 40 * place, g: 120, b: 90 },
      noise: { type: 'gaussian', mean: 128, sigma: 48 },
    },
  })
    .jpeg({ quality: 90 })
    .toFile(file)

/** How long a tap waits while large pictures come into a form and go to the server. */
export async function benchForms({ browser, app }: Bench): Promise<Result[]> {
  const { page, close } = await slowPhone(browser, { base: app, mobile: '13800000001' })
  await page.goto(`${app}/#/ucenter/pages/ucenter/feedback/feedback`)
  const chooser = page.waitForEvent('filechooser')
  await page.locator('.add').tap()
  await page.locator('uni-actionsheet').getByText('图片', { exact: true }).tap()
  const folder = mkdtempSync(join(tmpdir(), 'photos-'))
  const files = Array.from({ length: PICTURES }, (_, place) => join(folder, `${place}.jpg`))
  await Promise.all(files.map(photo))
  await page.evaluate(() => {
    const taps: number[] = []
    addEventListener(
      'click',
      ({ timeStamp }) =>
        requestAnimationFrame(() => setTimeout(() => taps.push(performance.now() - timeStamp))),
      { capture: true },
    )
    Object.assign(window, { taps })
  })
  const chosen = (await chooser).setFiles(files)
  const end = Date.now() + 8000
  while (Date.now() < end) {
    await page.touchscreen.tap(187, 300)
    await page.waitForTimeout(50)
  }
  await chosen
  const taps = await page.evaluate(() => (window as unknown as { taps: number[] }).taps)
  const shown = await page.locator('.tile .picture').count()
  await close()
  const size = statSync(files[0]).size / 1e6
  rmSync(folder, { recursive: true })
  return [
    { name: 'pictures that were chosen', value: shown, unit: '' },
    {
      name: `slowest tap beside ${PICTURES} pictures of ${size.toFixed(0)} MB`,
      value: Math.max(...taps),
      unit: 'ms',
      limit: 100,
    },
  ]
}
