import { expect, test } from './fixtures'
import { expectPath, tap } from './steps'

const memberZoneFolder = '/navModule/pages/memberZone'

test('shows the member zone to guests, but asks them to sign in for its services', async ({ app }) => {
  await app.open('/ancientArt/pages/otherModule/otherModule')
  await tap(app, '会员专区')
  await expectPath(app, `${memberZoneFolder}/memberZoneindex/memberZoneindex`)
  await tap(app, '跨境电商')
  await expect(app.page.frameLocator('iframe').getByRole('heading')).toHaveText('合作伙伴')
  await app.page.goBack()

  await app.screen().locator('.cover').tap()
  await app.screen().locator('.poster .area').tap()
  await expectPath(app, '/pageCopy/pages/topicSence/topicSence')
  await expect(app.screen()).toContainText('距本场结束')
  await app.page.goBack()
  await app.page.goBack()

  await tap(app, '藏品溯源')
  await expectPath(app, '/pages/auth/login/login')
  await app.signIn()
  await app.open(`${memberZoneFolder}/memberZoneindex/memberZoneindex`)
  await tap(app, '藏品溯源')
  await tap(app, '区块链确权')
  await expect(app.page.locator('.uni-page-head:visible')).toContainText('区块链确权')
  await expect(app.screen().locator('.step')).toHaveCount(2)
})
