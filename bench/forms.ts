import sharp from 'sharp'
import { slowPhone, type Bench, type Result } from './measure'

const PICTURES = 5

/** As a phone takes them: twelve million points, some ten megabytes. */
const photo = (place: number) =>
  sharp({
    create: {
      width: 4000,
      height: 3000,
      channels: 3,
      background: { r: 40 * place, g: 120, b: 90 },
      noise: { type: 'gaussian', mean: 128, sigma: 34 },
    },
  })
    .jpeg({ quality: 90 })
    .toBuffer()

/** How long a tap waits while large pictures come into a form and go to the server. */
export async function benchForms({ browser, app }: Bench): Promise<Result[]> {
  const { page, close } = await slowPhone(browser, { base: app, mobile: '13800000001' })
  await page.goto(`${app}/#/ucenter/pages/ucenter/feedback/feedback`)
  const chooser = page.waitForEvent('filechooser')
  await page.locator('.add').tap()
  await page.locator('uni-actionsheet').getByText('图片', { exact: true }).tap()
  const pictures = await Promise.all(Array.from({ length: PICTURES }, (_, place) => photo(place)))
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
  const files = pictures.map((buffer, place) => ({ name: `${place}.jpg`, mimeType: 'image/jpeg', buffer }))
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
  const size = pictures.reduce((total, { length }) => total + length, 0) / PICTURES / 1e6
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
