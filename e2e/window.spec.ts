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
  await phone.locator('body').evaluate(async (body) => {
    const frame = document.createElement('iframe')
    Object.assign(frame, { id: 'phone', src: '/#/pages/cart/cart' })
    body.append(frame)
    await new Promise((load) => (frame.onload = load))
  })
  const nested = phone.frameLocator('#phone')
  await expect(nested.locator('template')).toBeAttached()
  await expect(nested.locator('uni-app, uni-page')).toHaveCount(0)

  // a link to the app that stands in a text opens in the column, too
  await page.goto('about:blank')
  const address = encodeURIComponent(`${sandbox.base}/#/ucenter/pages/ucenter/myPurse/myPurse`)
  await page.goto(`${sandbox.base}/#/pages/webView/webView?url=${address}`)
  await isOn('/ucenter/pages/ucenter/myPurse/myPurse')
  await expect(phone.getByText('优惠券')).toBeVisible()
})
