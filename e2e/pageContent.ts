/*
 * Polls a page until its screen holds text or media, settles for a title on listed paths, and
 * locates the loading mask.
 */
import { expect, type Page } from '@playwright/test'

const pagesWithOnlyTitle = ['/navModule/pages/memberZone/memberPass/memberPass']

const hasContent = (page: Page) =>
  page.evaluate(() => {
    const screen = [...document.querySelectorAll('uni-page-wrapper')].pop() ?? document.getElementById('app')
    // An iframe counts anywhere in the document, even outside `screen`, but `screen` itself must
    // still exist for the result to be true.
    const visibleMedia =
      screen?.querySelector('img, video, canvas, uni-image, svg, .iconfont') ??
      document.querySelector('iframe')
    return Boolean(screen && (screen.textContent?.trim() || visibleMedia))
  })

export async function expectContent(page: Page, path: string, timeout?: number) {
  if (pagesWithOnlyTitle.includes(path)) return expect(page.locator('.uni-page-head:visible')).toHaveText(/./)
  const message = `${path} shows content`
  await expect.poll(() => hasContent(page), { message, timeout }).toBe(true)
}

/** The loading message that blocks all taps. */
export const loadingMask = (page: Page) => page.locator('uni-toast .uni-mask:visible')
