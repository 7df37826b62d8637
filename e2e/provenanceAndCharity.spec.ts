import { expect, LIN, test, type App } from './fixtures'
import { dialog, expectPath, fill, requestAs, signInByPassword, takeRequests, tap } from './steps'

const provenanceFolder = '/blockChain/pages/blockChainQklsy'
const ownershipFolder = '/blockChain/pages/blockChainQqzy'
const charityFolder = '/blockChain/pages/blockChainGy'

async function searchByNumber(app: App, artworkNumber: string) {
  await fill(app, '查询码', artworkNumber)
  await tap(app, '查询')
}

test('opens the record of the found artwork even if the user has since typed another number', async ({
  app,
  sandbox,
}) => {
  app.allowErrors(/Failed to load resource/)
  await app.open(`${ownershipFolder}/qqzyIndex/qqzyIndex`)
  const searchResult = app.screen().locator('.result')
  await searchByNumber(app, '99999')
  await expect(dialog(app)).toContainText('该藏品不存在')
  await dialog(app).getByText('确定').tap()
  await expect(searchResult).toBeHidden()

  // if the request fails, the app must not claim that the artwork doesn't exist
  await sandbox.control('injectFault', { endpoint: 'goods/detail', status: 500, times: 3 })
  await searchByNumber(app, '10097')
  await app.screen().getByText('重新加载').tap()
  await expect(searchResult).toContainText('10097')
  await expect(dialog(app)).toBeHidden()

  await fill(app, '查询码', '10018')
  await searchResult.tap()
  await expectPath(app, `${ownershipFolder}/qqzyDetail/qqzyDetail`)
  await expect(app.screen().locator('.head')).toContainText('10097')
  await expect(app.screen().locator('.fact')).toContainText('山**客')

  await tap(app, '确权转移')
  const entries = app.screen().locator('.entry')
  await expect(entries).toHaveCount(4)
  await expect(entries.first()).toContainText('平台成交')
  await expect(entries.last()).toContainText('0x')
})

test('shows the start of a short tab after the user has scrolled down a long one', async ({ app }) => {
  await app.open(`${ownershipFolder}/qqzyDetail/qqzyDetail?id=10018`)
  await app.screen().getByText('痕迹防伪').scrollIntoViewIfNeeded()
  await tap(app, '确权转移')
  const measureTop = async (text: string) =>
    (await app.screen().getByText(text, { exact: true }).boundingBox())!.y
  const measureDistance = async () => (await measureTop('确权转移说明')) - (await measureTop('确权转移'))
  await expect.poll(measureDistance).toBeGreaterThan(40)
})

test('rejects artwork numbers that would change the path of the request', async ({ app, sandbox }) => {
  await takeRequests(sandbox, '')
  for (const id of ['..', '../../goods/count', '10018?x=1', '10018/..']) {
    await app.open(`${provenanceFolder}/qklsyDetails/qklsyDetails?id=${encodeURIComponent(id)}`)
    await expect(app.screen()).toContainText('没有找到编号为')
  }
  const requests = await sandbox.control<{ endpoint: string }[]>('takeRequests')
  expect(requests.filter(({ endpoint }) => endpoint === 'goods/count')).toEqual([])
})

test('offers a retry if a provenance record fails to load, instead of showing it as missing', async ({
  app,
  sandbox,
}) => {
  app.allowErrors(/Failed to load resource/)
  await sandbox.control('injectFault', { endpoint: 'chain/art/info/:id', status: 500, times: 3 })
  await app.open(`${provenanceFolder}/qklsyDetails/qklsyDetails?id=10018`)
  await expect(app.screen()).not.toContainText('尚未上链')
  await app.screen().getByText('重新加载').tap()
  await expect(app.screen()).toContainText('登记信息')
  await sandbox.control('updateProduct', { id: 10003, serial: '' })
  await app.open(`${provenanceFolder}/qklsyDetails/qklsyDetails?id=10003`)
  await expect(app.screen()).toContainText('尚未上链')
})

test('signs a user up for a charity activity only once when the reply is lost', async ({ app, sandbox }) => {
  app.allowErrors(/Failed to load resource/)
  await app.signIn()
  await app.open(`${charityFolder}/blockChainGyindex/blockChainGyindex`)
  await app.screen().getByText('一支画笔').tap()
  await expect(app.screen()).toContainText('已有36人报名')
  await sandbox.control('injectFault', { endpoint: 'public/apply', dropReply: true })
  await app.screen().getByText('立即报名').tap()
  await expect(app.screen()).toContainText('已报名（已有37人报名）')

  await takeRequests(sandbox, '')
  await app.open(`${charityFolder}/activityDetail/activityDetail?id=402`)
  await sandbox.control('injectFault', { endpoint: 'public/apply', delay: 500 })
  const signUpButton = app.screen().getByText('立即报名')
  await signUpButton.tap()
  await signUpButton.tap({ force: true })
  await app.screen().locator('.success').tap()
  await expect(app.screen()).toContainText('已报名（已有74人报名）')
  expect(await takeRequests(sandbox, 'public/apply')).toHaveLength(1)
})

test('lets a user sign up for a charity activity after an expired session', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(`${charityFolder}/activityList/activityList`)
  const activityRow = app.screen().locator('.row').first()
  await expect(activityRow).toContainText('立即报名')
  await activityRow.tap()
  await expectPath(app, `${charityFolder}/activityDetail/activityDetail`)
  await sandbox.control('injectFault', { endpoint: 'public/apply', errno: 501, errmsg: '请登录' })
  await app.screen().getByText('立即报名').tap()
  await expectPath(app, '/pages/auth/login/login')
  await signInByPassword(app)
  await expectPath(app, `${charityFolder}/activityDetail/activityDetail`)
  await app.screen().getByText('立即报名').tap()
  await app.screen().locator('.success').tap()
  await app.page.goBack()
  await expect(activityRow).toContainText('已报名')
})

test('does not record the buyer of an artwork as its owner before the order is paid', async ({ sandbox }) => {
  const fetchOwnershipRecords = () => requestAs(sandbox, LIN, 'chain/exchange/10030')
  const initialRecords = await fetchOwnershipRecords()
  const cartId = await requestAs(sandbox, LIN, 'cart/fastadd', { productId: 1003001, number: 1 })
  await requestAs(sandbox, LIN, 'order/submit', { cartId, addressId: 11 })
  const product = await requestAs(sandbox, LIN, 'goods/detail?id=10030')
  expect(product.info.sold).toBe(true)
  expect(await fetchOwnershipRecords()).toEqual(initialRecords)
})
