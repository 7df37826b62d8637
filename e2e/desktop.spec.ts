import { expect, LIN, test } from './fixtures'

test.use({ viewport: { width: 1440, height: 900 }, hasTouch: false, isMobile: false })

const walletPage = '/ucenter/pages/ucenter/myPurse/myPurse'

test('keeps the URL, history and title of the browser up to date', async ({ page, sandbox }) => {
  const phoneFrame = page.frameLocator('#phone')
  const expectUrl = (path: string) => expect(page).toHaveURL(`${sandbox.baseUrl}/#${path}`)
  await page.goto(`${sandbox.baseUrl}/#${walletPage}`)
  await phoneFrame.getByText('优惠券').click()
  await expectUrl('/ucenter/pages/ucenter/couponList/couponList')
  await page.reload()
  await expect(phoneFrame.locator('uni-page-head')).toContainText('优惠券')
  await page.goBack()
  await expectUrl(walletPage)
  await expect(phoneFrame.getByText('优惠券')).toBeVisible()
  await expect(page).toHaveTitle('我的钱包')
})

// other websites could otherwise show the app in a frame and trick users into tapping it
test('does not start the app in a frame inside another page', async ({ page, sandbox }) => {
  const phoneFrame = page.frameLocator('#phone')
  await page.goto(`${sandbox.baseUrl}/#${walletPage}`)
  await expect(phoneFrame.getByText('优惠券')).toBeVisible()
  await phoneFrame.locator('body').evaluate(async (body) => {
    const frame = document.createElement('iframe')
    Object.assign(frame, { id: 'phone', src: '/#/pages/cart/cart' })
    body.append(frame)
    await new Promise((resolve) => (frame.onload = resolve))
  })
  const nestedFrame = phoneFrame.frameLocator('#phone')
  await expect(nestedFrame.locator('template')).toBeAttached()
  await expect(nestedFrame.locator('uni-app, uni-page')).toHaveCount(0)
})

test('opens a link to a page of the app directly, not embedded like an external website', async ({
  page,
  sandbox,
}) => {
  const encodedPageUrl = encodeURIComponent(`${sandbox.baseUrl}/#${walletPage}`)
  await page.goto(`${sandbox.baseUrl}/#/pages/webView/webView?url=${encodedPageUrl}`)
  await expect(page).toHaveURL(`${sandbox.baseUrl}/#${walletPage}`)
  await expect(page.frameLocator('#phone').getByText('优惠券')).toBeVisible()
})

test('signs in with the complete input when the user presses Enter right after typing', async ({
  page,
  sandbox,
}) => {
  await page.goto(`${sandbox.baseUrl}/#/pages/auth/login/login`)
  const fields = page.frameLocator('#phone').locator('input')
  await fields.first().click()
  await page.keyboard.type(LIN)
  await fields.last().click()
  await page.keyboard.type('Velmora2026')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(`${sandbox.baseUrl}/#/pages/first/first`)
})

test('sets the window title on pages that draw their own title bar', async ({ app, page, sandbox }) => {
  await app.signIn()
  await page.goto(`${sandbox.baseUrl}/#/seriesNft/pages/saleWorks/saleWorks`)
  await expect(page).toHaveTitle('数字艺术品寄售')
})

test('does not keep the title of the previous page in the browser tab', async ({ page, sandbox }) => {
  await page.goto(`${sandbox.baseUrl}/#/blockChain/pages/blockChainHyxw/blockChainHyxw`)
  await expect(page).toHaveTitle('行业新闻')
  // keep the article from loading, because a loaded article sets its own title
  await page.route('**/article/detail*', () => {})
  await page.frameLocator('#phone').locator('.row').first().click()
  await expect(page).toHaveURL(/article/)
  await expect(page).toHaveTitle('Velmora')
  await page.goBack()
  await expect(page).toHaveTitle('行业新闻')
})

test('the mouse wheel does not scroll the page behind an open dialog', async ({ page, app, sandbox }) => {
  await app.signIn()
  await page.setViewportSize({ width: 1440, height: 620 })
  await page.goto(`${sandbox.baseUrl}/#/culCreation/pages/allOrder/allOrder`)
  const phoneFrame = page.frameLocator('#phone')
  const readScrollPosition = (selector: string) =>
    phoneFrame.locator(selector).evaluate(async (element) => {
      // wait until the page has finished scrolling
      await new Promise((resolve) => setTimeout(resolve, 300))
      return element.scrollTop
    })

  await phoneFrame.getByText('取消订单').first().click()
  await phoneFrame.getByText('暂时不想要了').hover()
  // read the position only after the click, because the click may have scrolled its button into view
  const scrollPositionBelowSheet = await readScrollPosition('html')
  const reasonList = phoneFrame.locator('.sheet:visible .body .uni-scroll-view .uni-scroll-view')
  // `hover` may have scrolled the list while the sheet was opening
  await reasonList.evaluate((list) => void (list.scrollTop = 0))
  await page.mouse.wheel(0, 2000)
  await expect
    .poll(() => reasonList.evaluate((list) => list.scrollHeight - list.clientHeight - list.scrollTop))
    .toBeLessThanOrEqual(1)
  await page.mouse.wheel(0, 2000)
  expect(await readScrollPosition('html')).toBe(scrollPositionBelowSheet)
  await phoneFrame.locator('.sheet:visible .close').click()

  await phoneFrame.getByText('立即付款').first().click()
  await phoneFrame.getByText('提交订单').hover()
  await page.mouse.wheel(0, 100)
  const scrollPositionBelowPayment = await readScrollPosition('html')
  await phoneFrame.getByText('提交订单').click()
  const paymentPage = phoneFrame.frameLocator('iframe[title=cashier]')
  await paymentPage.getByText('确认支付').hover()
  await page.mouse.wheel(0, 2000)
  expect(await readScrollPosition('html')).toBe(scrollPositionBelowPayment)
  await paymentPage.getByText('取消').click()
  await phoneFrame.getByText('付款失败').waitFor()
  await page.goBack()
  await phoneFrame.getByText('立即付款').first().hover()
  await page.mouse.wheel(0, 2000)
  await expect.poll(() => readScrollPosition('html')).toBeGreaterThan(0)
})
