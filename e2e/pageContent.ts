import { expect, type Page } from '@playwright/test'

/** Pages without any content below their title. */
const empty = ['/navModule/pages/memberZone/memberPass/memberPass']

const hasContent = (page: Page) =>
  page.evaluate(() => {
    const screen = [...document.querySelectorAll('uni-page-wrapper')].pop() ?? document.getElementById('app')
    const seen =
      screen?.querySelector('img, video, canvas, uni-image, svg, .iconfont') ??
      document.querySelector('iframe')
    return Boolean(screen && (screen.textContent?.trim() || seen))
  })

/** Until a page is not blank. */
export async function expectContent(page: Page, path: string, timeout?: number) {
  if (empty.includes(path)) return expect(page.locator('.uni-page-head:visible')).toHaveText(/./)
  const message = `${path} shows something`
  await expect.poll(() => hasContent(page), { message, timeout }).toBe(true)
}

/** What says that it is loading, and lets no tap through. */
export const loadingMask = (page: Page) => page.locator('uni-toast .uni-mask:visible')
