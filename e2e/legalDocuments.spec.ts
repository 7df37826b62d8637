import { expect, test } from './fixtures'
import { expectPath, tap } from './steps'

const accountFolder = '/ucenter/pages/ucenter'
const lotWithDepositPage = '/culCreation/pages/aucsDetail/aucsDetail?id=10045'

test('keeps the scroll position of the user agreement when the user returns from a linked document', async ({
  app,
}) => {
  await app.signIn()
  await app.open(`${accountFolder}/user/user`)
  await tap(app, 'Velmora交易服务用户协议')
  await expectPath(app, `${accountFolder}/serviceUserAgreement/serviceUserAgreement`)
  const links = app.screen().getByRole('link')
  await expect(links).toHaveCount(5)
  const readLinkPosition = () => links.first().boundingBox()
  const documents = [
    ['platformRules', '第八十二条'],
    ['jingpaifuwu', '七、生效'],
    ['zhiliangjianguan', '第十七条'],
    ['xiaofeizhequanyi', '第七十二条'],
    ['jinzhihexianzhi', '法律相关规定与举例'],
  ]
  await links.last().scrollIntoViewIfNeeded()
  for (const [index, [name, text]] of documents.entries()) {
    // a new page ignores taps for a moment. Playwright then repeats the tap, which can scroll the page. So wait until
    // the page accepts taps before reading the position
    await links.nth(index).tap({ trial: true })
    const initialPosition = await readLinkPosition()
    await links.nth(index).tap()
    await expectPath(app, `${accountFolder}/${name}/${name}`)
    await expect(app.screen()).toContainText(text)
    await app.page.goBack()
    await expectPath(app, `${accountFolder}/serviceUserAgreement/serviceUserAgreement`)
    await expect.poll(readLinkPosition).toEqual(initialPosition)
  }
})

test('keeps the deposit sheet open while the user reads the deposit rules', async ({ app }) => {
  await app.signIn()
  await app.open(lotWithDepositPage)
  await app.screen().locator('.main .button').tap()
  const payButton = app.screen().locator('.sheet .pay')
  await expect(payButton).toBeVisible()
  await tap(app, '《Velmora竞拍服务保证金规范》')
  await expect(app.screen()).toContainText('中拍后48小时内未付清货款')
  await app.page.goBack()
  await expect(payButton).toBeVisible()
})
