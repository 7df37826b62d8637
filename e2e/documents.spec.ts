import { expect, test } from './fixtures'
import { expectPath, tap } from './steps'

const ucenter = '/ucenter/pages/ucenter'
/** In cultural-creative art, with a deposit. */
const CICADA = '/culCreation/pages/aucsDetail/aucsDetail?id=10045'

test('a document leads to those that belong to it, and the way back ends where it began', async ({ app }) => {
  await app.signIn()
  await app.open(`${ucenter}/user/user`)
  await tap(app, 'Velmora交易服务用户协议')
  await expectPath(app, `${ucenter}/serviceUserAgreement/serviceUserAgreement`)
  const links = app.screen().getByRole('link')
  await expect(links).toHaveCount(5)
  const place = () => links.first().boundingBox()
  const documents = [
    ['platformRules', '第八十二条'],
    ['jingpaifuwu', '七、生效'],
    ['zhiliangjianguan', '第十七条'],
    ['xiaofeizhequanyi', '第七十二条'],
    ['jinzhihexianzhi', '法律相关规定与举例'],
  ]
  // letters that come late move the lines
  await app.page.evaluate(() => document.fonts.ready.then(() => undefined))
  await app.page.waitForLoadState('networkidle')
  await links.last().scrollIntoViewIfNeeded()
  const before = await place()
  for (const [index, [name, text]] of documents.entries()) {
    await links.nth(index).tap()
    await expectPath(app, `${ucenter}/${name}/${name}`)
    await expect(app.screen()).toContainText(text)
    await app.page.goBack()
    await expectPath(app, `${ucenter}/serviceUserAgreement/serviceUserAgreement`)
    expect(await place()).toEqual(before)
  }
})

test('whoever reads the rules on deposits finds the payment as it was', async ({ app }) => {
  await app.signIn()
  await app.open(CICADA)
  await app.screen().locator('.main .button').tap()
  const pay = app.screen().locator('.sheet .pay')
  await expect(pay).toBeVisible()
  await tap(app, '《Velmora竞拍服务保证金规范》')
  await expect(app.screen()).toContainText('中拍后48小时内未付清货款')
  await app.page.goBack()
  await expect(pay).toBeVisible()
})
