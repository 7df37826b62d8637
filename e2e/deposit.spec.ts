import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import { cashier, dialog, expectPath, payButReportCancelled, requestAs, tap, toast } from './steps'

const folder = '/ucenter/pages/ucenter'

/** Running lots without a bidder of ours. */
const [LET_GO, LOST, OPEN] = [10045, 10107, 10222]

const MINUTE = 60_000
const HOUR = 60 * MINUTE

async function payDeposit(sandbox: Sandbox, goodsId: number, deposit: number, endsIn: number) {
  await sandbox.control('lot', { id: goodsId, deposit, startsIn: -1, endsIn })
  const path = 'auction/prepayDeposit'
  const { prepayId } = await requestAs<{ prepayId: string }>(sandbox, SONG, path, { goodsId, payType: 'APP' })
  await fetch(`${sandbox.base}/cashier/${prepayId}/pay`, { method: 'POST' })
  await sandbox.control('bid', { id: goodsId, mobile: SONG })
}

/** Under a tab stand deposits of these amounts, once those of the tab before have gone. */
async function hasAmounts(app: App, name: string, amounts: number[]) {
  await app.screen().locator('.tab', { hasText: name }).tap()
  const cards = app.screen().locator('.card .amount')
  await expect
    .poll(async () => (await cards.allTextContents()).map((text) => Number(text.replace(/[￥,]/g, ''))))
    .toEqual(amounts)
}

test('each yuan of a deposit is held, returned or deducted', async ({ app, sandbox }) => {
  await payDeposit(sandbox, LET_GO, 100.5, MINUTE)
  await payDeposit(sandbox, LOST, 200, 2 * MINUTE)
  await payDeposit(sandbox, OPEN, 3000, 90 * HOUR)
  await sandbox.control('lot', { id: LOST, deposit: 0 })
  await sandbox.control('bid', { id: LOST, mobile: LIN })
  // the lot that was won is not paid in time
  for (const ms of [MINUTE, MINUTE, 49 * HOUR]) await sandbox.control('moveClock', { ms })

  await app.signIn(SONG)
  await app.open(`${folder}/myPurse/myPurse`)
  await tap(app, '保证金')
  await expectPath(app, `${folder}/deposit/deposit`)
  await hasAmounts(app, '全部', [3000, 200, 100.5])
  await hasAmounts(app, '已缴纳', [3000])
  await hasAmounts(app, '已退回', [200])
  await hasAmounts(app, '已扣除', [100.5])

  await app.screen().locator('.card').tap()
  await expect(app.screen().locator('.msg')).toHaveText([
    '您未按时支付货款，保证金已扣除',
    '您已中拍，请尽快支付货款以退还保证金',
    '您已参拍,保证金缴纳成功',
  ])
  await expect(app.screen()).toContainText('￥100.50')
})

test('a member finds the lots again, and sees on the way back who leads', async ({ app, sandbox }) => {
  await sandbox.control('lot', { id: OPEN, deposit: 0 })
  await sandbox.control('bid', { id: OPEN, mobile: SONG })
  await app.signIn(SONG)
  await app.open(`${folder}/joinAuction/joinAuction`)
  const row = app.screen().locator('.row', { hasText: '清涟' })
  const badge = row.locator('.badge img')
  await expect(badge).toHaveAttribute('src', /leading/)
  await row.tap()
  await expectPath(app, '/modernArt/pages/auction/auction')
  await expect(app.screen().locator('.sale .price')).toBeVisible()
  await sandbox.control('bid', { id: OPEN, mobile: LIN })
  await app.page.goBack()
  await expect(badge).toHaveAttribute('src', /outbid/)
  await sandbox.control('bid', { id: OPEN, mobile: SONG })
  await sandbox.control('lot', { id: OPEN, endsIn: -1 })
  await row.tap()
  await expectPath(app, '/modernArt/pages/auction/auction')
  await app.page.goBack()
  await expect(badge).toHaveAttribute('src', /won/)
  await expect(row).toContainText('拍卖已结束')
})

test('a deposit whose payment nobody heard of is told, by its sum', async ({ app, sandbox }) => {
  await app.signIn(SONG)

  // the auction ends while the payment app loses the word
  type Row = { tamricCardAuction: { id: number; startPrice: number } }
  const auctions = await requestAs<Row[]>(sandbox, SONG, 'cardAuction/findAll?page=1&size=99')
  const { id } = auctions.find((row) => row.tamricCardAuction.startPrice === 60)!.tamricCardAuction
  await app.open('/zefDANFT/pages/collectorResale/collectorResale')
  await app.screen().locator('.bar .choice').first().tap()
  await app.screen().locator('[role=radio]', { hasText: '拍卖' }).tap()
  await app.screen().locator('.card', { hasText: '￥60' }).getByText('立即出价').first().tap()
  await tap(app, '支付保证金')
  await expect(cashier(app).getByText('确认支付')).toBeVisible()
  await payButReportCancelled(app, sandbox, () => sandbox.control('cardAuction', { id, endsIn: 0 }))
  await expect(toast(app)).toContainText('支付成功')

  // the app is closed at the cashier
  await sandbox.control('lot', { id: OPEN, deposit: 130, endsIn: HOUR })
  await app.open(`/modernArt/pages/auction/auction?id=${OPEN}`)
  await app.screen().locator('.main .button').tap()
  await app.screen().locator('.sheet .pay').tap()
  await expect(cashier(app).getByText('确认支付')).toBeVisible()
  const bill = await app.page.locator('iframe[title=cashier]').getAttribute('src')
  await app.open('/pages/first/first')
  await fetch(`${sandbox.base}${new URL(bill!, sandbox.base).pathname}/pay`, { method: 'POST' })
  await expect(dialog(app)).toContainText('保证金 ￥130', { timeout: 15_000 })
})
