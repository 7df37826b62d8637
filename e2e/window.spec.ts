import { expect, test } from './fixtures'

test.use({ viewport: { width: 1440, height: 900 }, hasTouch: false, isMobile: false })

test('a large screen shows the app in a column, with the address and the way back of its page', async ({
  page,
  sandbox,
}) => {
  const phone = page.frameLocator('#phone')
  const isOn = (path: string) => expect(page).toHaveURL(`${sandbox.base}/#${path}`)
  await page.goto(`${sandbox.base}/#/ucenter/pages/ucenter/myPurse/myPurse`)
  await phone.getByText('优惠券').click()
  await isOn('/ucenter/pages/ucenter/couponList/couponList')
  await page.reload()
  await expect(phone.locator('uni-page-head')).toContainText('优惠券')
  await page.goBack()
  await isOn('/ucenter/pages/ucenter/myPurse/myPurse')
  await expect(phone.getByText('优惠券')).toBeVisible()
  await expect(page).toHaveTitle('我的钱包')

  // in no other frame: a tap there would be meant for something else
  await page.goto('about:blank')
  const address = encodeURIComponent(encodeURIComponent(`${sandbox.base}/#/pages/cart/cart`))
  await page.goto(`${sandbox.base}/#/pages/webView/webView?url=${address}`)
  const nested = phone.frameLocator('iframe').locator('body')
  await expect(nested).toBeAttached()
  await expect(nested.locator('uni-page')).toHaveCount(0)
})
