import { expect, LIN, test, type App } from './fixtures'
import { dialog, expectPath, fill, requestAs, signInByPassword, takeRequests, tap } from './steps'

const trace = '/blockChain/pages/blockChainQklsy'
const rights = '/blockChain/pages/blockChainQqzy'
const charity = '/blockChain/pages/blockChainGy'

async function ask(app: App, number: string) {
  await fill(app, '查询码', number)
  await tap(app, '查询')
}

test('a piece is found by its number, and its record opens whatever is typed since', async ({
  app,
  sandbox,
}) => {
  app.allowErrors(/Failed to load resource/)
  await app.open(`${rights}/qqzyIndex/qqzyIndex`)
  const result = app.screen().locator('.result')
  await ask(app, '99999')
  await expect(dialog(app)).toContainText('该藏品不存在')
  await dialog(app).getByText('确定').tap()
  await expect(result).toBeHidden()

  // a lost answer says nothing of the piece
  await sandbox.control('disturb', { endpoint: 'goods/detail', status: 500 })
  await ask(app, '10097')
  await app.screen().getByText('重新加载').tap()
  await expect(result).toContainText('10097')
  await expect(dialog(app)).toBeHidden()

  await fill(app, '查询码', '10018')
  await result.tap()
  await expectPath(app, `${rights}/qqzyDetail/qqzyDetail`)
  await expect(app.screen().locator('.head')).toContainText('10097')
  await expect(app.screen().locator('.fact')).toContainText('听**客')

  await tap(app, '确权转移')
  const entries = app.screen().locator('.entry')
  await expect(entries).toHaveCount(4)
  await expect(entries.first()).toContainText('平台成交')
  await expect(entries.last()).toContainText('0x')
})

test('a number is never taken for another address', async ({ app, sandbox }) => {
  await takeRequests(sandbox, '')
  for (const id of ['..', '../../goods/count', '10018?x=1', '10018/..']) {
    await app.open(`${trace}/qklsyDetails/qklsyDetails?id=${encodeURIComponent(id)}`)
    await expect(app.screen()).toContainText('没有找到编号为')
  }
  const calls = await sandbox.control<{ endpoint: string }[]>('calls')
  expect(calls.filter(({ endpoint }) => endpoint === 'goods/count')).toEqual([])
})

test('a lost record is not an empty one', async ({ app, sandbox }) => {
  app.allowErrors(/Failed to load resource/)
  await sandbox.control('disturb', { endpoint: 'chain/art/info/:id', status: 500 })
  await app.open(`${trace}/qklsyDetails/qklsyDetails?id=10018`)
  await expect(app.screen()).not.toContainText('尚未上链')
  await app.screen().getByText('重新加载').tap()
  await expect(app.screen()).toContainText('登记信息')
  await sandbox.control('goods', { id: 10003, serial: '' })
  await app.open(`${trace}/qklsyDetails/qklsyDetails?id=10003`)
  await expect(app.screen()).toContainText('尚未上链')
})

test('a user signs up for an activity once, also when the answer is lost', async ({ app, sandbox }) => {
  app.allowErrors(/Failed to load resource/)
  await app.signIn()
  await app.open(`${charity}/blockChainGyindex/blockChainGyindex`)
  await app.screen().getByText('一支画笔').tap()
  await expect(app.screen()).toContainText('已有36人报名')
  await sandbox.control('disturb', { endpoint: 'public/apply', lose: true })
  await app.screen().getByText('立即报名').tap()
  await expect(app.screen()).toContainText('已报名（已有37人报名）')

  await takeRequests(sandbox, '')
  await app.open(`${charity}/activityDetail/activityDetail?id=402`)
  await sandbox.control('disturb', { endpoint: 'public/apply', delay: 500 })
  const button = app.screen().getByText('立即报名')
  await button.tap()
  await button.tap({ force: true })
  await app.screen().locator('.success').tap()
  await expect(app.screen()).toContainText('已报名（已有74人报名）')
  expect(await takeRequests(sandbox, 'public/apply')).toHaveLength(1)
})

test('a session that has ended is renewed to sign up, and the lists count along', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(`${charity}/activityList/activityList`)
  const row = app.screen().locator('.row').first()
  await expect(row).toContainText('立即报名')
  await row.tap()
  await expectPath(app, `${charity}/activityDetail/activityDetail`)
  await sandbox.control('disturb', { endpoint: 'public/apply', errno: 501, errmsg: '请登录' })
  await app.screen().getByText('立即报名').tap()
  await expectPath(app, '/pages/auth/login/login')
  await signInByPassword(app)
  await expectPath(app, `${charity}/activityDetail/activityDetail`)
  await app.screen().getByText('立即报名').tap()
  await app.screen().locator('.success').tap()
  await app.page.goBack()
  await expect(row).toContainText('已报名')
})

test("a piece is somebody's only when it is paid, and its past keeps its dates", async ({ sandbox }) => {
  const records = () => requestAs<{ chainContent: string }[]>(sandbox, LIN, 'chain/exchange/10030')
  const before = await records()
  const cartId = await requestAs(sandbox, LIN, 'cart/fastadd', { productId: 1003001, number: 1 })
  await requestAs(sandbox, LIN, 'order/submit', { cartId, addressId: 11 })
  const goods = await requestAs<{ info: { sold: boolean } }>(sandbox, LIN, 'goods/detail?id=10030')
  expect(goods.info.sold).toBe(true)
  expect(await records()).toEqual(before)
})
