import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import {
  paymentPage,
  dialog,
  expectPath,
  findCardAuctionId,
  payButReportCancelled,
  requestAs,
  tap,
  toast,
} from './steps'

const accountFolder = '/ucenter/pages/ucenter'

/**
 * Running lots on which neither demo user has bid yet. They are named by what happens to their deposits in the first
 * test: one is deducted, one is returned, and one is still held at the end.
 */
const ID_OF_LOT_WITH_DEDUCTED_DEPOSIT = 10045
const ID_OF_LOT_WITH_RETURNED_DEPOSIT = 10107
const ID_OF_LOT_WITH_HELD_DEPOSIT = 10222

const MINUTE = 60_000
const HOUR = 60 * MINUTE

/** Makes a lot require a deposit and end in `endsIn` milliseconds, then pays the deposit as Song and places a bid. */
async function payDepositAndBid(sandbox: Sandbox, lotId: number, deposit: number, endsIn: number) {
  await sandbox.control('updateLot', { id: lotId, deposit, startsIn: -1, endsIn })
  const prepayEndpoint = 'auction/prepayDeposit'
  const { prepayId } = await requestAs(sandbox, SONG, prepayEndpoint, {
    goodsId: lotId,
    payType: 'APP',
  })
  await fetch(`${sandbox.baseUrl}/cashier/${prepayId}/pay`, { method: 'POST' })
  await sandbox.control('placeBid', { id: lotId, mobile: SONG })
}

/** Opens a tab of the deposit list, and expects deposits of these amounts. */
async function expectDeposits(app: App, tabName: string, amounts: number[]) {
  await app.screen().locator('.tab', { hasText: tabName }).tap()
  const depositAmounts = app.screen().locator('.card .amount')
  await expect
    .poll(async () =>
      (await depositAmounts.allTextContents()).map((text) => Number(text.replace(/[￥,]/g, ''))),
    )
    .toEqual(amounts)
}

test('lists each deposit as paid, returned or deducted', async ({ app, sandbox }) => {
  await payDepositAndBid(sandbox, ID_OF_LOT_WITH_DEDUCTED_DEPOSIT, 100.5, MINUTE)
  await payDepositAndBid(sandbox, ID_OF_LOT_WITH_RETURNED_DEPOSIT, 200, 2 * MINUTE)
  await payDepositAndBid(sandbox, ID_OF_LOT_WITH_HELD_DEPOSIT, 3000, 90 * HOUR)
  await sandbox.control('updateLot', { id: ID_OF_LOT_WITH_RETURNED_DEPOSIT, deposit: 0 })
  await sandbox.control('placeBid', { id: ID_OF_LOT_WITH_RETURNED_DEPOSIT, mobile: LIN })
  // end the first two lots one after the other, and then exceed the payment deadline of the lot that Song has won
  for (const ms of [MINUTE, MINUTE, 49 * HOUR]) await sandbox.control('advanceClock', { ms })

  await app.signIn(SONG)
  await app.open(`${accountFolder}/myPurse/myPurse`)
  await tap(app, '保证金')
  await expectPath(app, `${accountFolder}/deposit/deposit`)
  await expectDeposits(app, '全部', [3000, 200, 100.5])
  await expectDeposits(app, '已缴纳', [3000])
  await expectDeposits(app, '已退回', [200])
  await expectDeposits(app, '已扣除', [100.5])

  await app.screen().locator('.card').tap()
  await expect(app.screen().locator('.msg')).toHaveText([
    '您未按时支付货款，保证金已扣除',
    '您已中拍，请尽快支付货款以退还保证金',
    '您已参拍,保证金缴纳成功',
  ])
  await expect(app.screen()).toContainText('￥100.50')
})

test('updates "my auctions" when the user returns there from the page of a lot', async ({ app, sandbox }) => {
  await sandbox.control('updateLot', { id: ID_OF_LOT_WITH_HELD_DEPOSIT, deposit: 0 })
  await sandbox.control('placeBid', { id: ID_OF_LOT_WITH_HELD_DEPOSIT, mobile: SONG })
  await app.signIn(SONG)
  await app.open(`${accountFolder}/joinAuction/joinAuction`)
  const lotRow = app.screen().locator('.row', { hasText: '清涟' })
  const badge = lotRow.locator('.badge img')
  await expect(badge).toHaveAttribute('src', /leading/)
  await lotRow.tap()
  await expectPath(app, '/modernArt/pages/auction/auction')
  await expect(app.screen().locator('.sale .price')).toBeVisible()
  await sandbox.control('placeBid', { id: ID_OF_LOT_WITH_HELD_DEPOSIT, mobile: LIN })
  await app.page.goBack()
  await expect(badge).toHaveAttribute('src', /outbid/)
  await sandbox.control('placeBid', { id: ID_OF_LOT_WITH_HELD_DEPOSIT, mobile: SONG })
  await sandbox.control('updateLot', { id: ID_OF_LOT_WITH_HELD_DEPOSIT, endsIn: -1 })
  await lotRow.tap()
  await expectPath(app, '/modernArt/pages/auction/auction')
  // the result must also appear if each reply takes longer than the app waits before it repeats a request
  await sandbox.control('injectFault', { endpoint: 'goods/detail', delay: 6000, times: 1e9 })
  await app.page.goBack()
  await expect(badge).toHaveAttribute('src', /won/)
  await expect(lotRow).toContainText('拍卖已结束')
})

test('does not list the lots of "my auctions" as recently viewed', async ({ app, sandbox }) => {
  const countViewedProducts = async () => (await requestAs(sandbox, LIN, 'user/index')).footprintTotal
  const initialCount = await countViewedProducts()
  await app.signIn()
  await app.open(`${accountFolder}/joinAuction/joinAuction`)
  // this label appears as soon as the details of the lots have loaded
  await expect(app.screen()).toContainText('拍卖已结束')
  expect(await countViewedProducts()).toBe(initialCount)
})

test('tells the user where to check an unconfirmed deposit payment after the auction has ended', async ({
  app,
  sandbox,
}) => {
  await app.signIn(SONG)
  const id = await findCardAuctionId(sandbox, 60)
  await app.open('/zefDANFT/pages/collectorResale/collectorResale')
  await app.screen().locator('.bar .choice').first().tap()
  await app.screen().locator('[role=radio]', { hasText: '拍卖' }).tap()
  await app.screen().locator('.card', { hasText: '￥60' }).getByText('立即出价').first().tap()
  await tap(app, '支付保证金')
  await expect(paymentPage(app).getByText('确认支付')).toBeVisible()
  await payButReportCancelled(app, sandbox, () => sandbox.control('updateCardAuction', { id, endsIn: 0 }))
  await expect(dialog(app)).toContainText('付款尚未确认')
  await expect(dialog(app)).toContainText('藏卡保证金')
})

test('does not charge the deposit for an auction that has ended since the page was loaded', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open('/pageCopy/pages/topicSence/topicSence?id=301&from=auctionNavigate')
  const payButton = app.screen().locator('.sheet .pay')
  await expect(payButton).toBeVisible()
  await sandbox.control('updateAuction', { id: 301, endsIn: 0 })
  await payButton.tap()
  await expect(toast(app)).toContainText('已售出或下架')
  await expect(paymentPage(app).locator('strong')).toHaveCount(0)
})

test('does not show a deposit as paid if an equal deposit for another lot was paid', async ({
  app,
  sandbox,
}) => {
  for (const id of [ID_OF_LOT_WITH_HELD_DEPOSIT, ID_OF_LOT_WITH_RETURNED_DEPOSIT])
    await sandbox.control('updateLot', { id, deposit: 130, endsIn: HOUR })
  await app.signIn(SONG)
  await app.open(`/modernArt/pages/auction/auction?id=${ID_OF_LOT_WITH_HELD_DEPOSIT}`)
  await app.screen().locator('.main .button').tap()
  const payButton = app.screen().locator('.sheet .pay')
  await payButton.tap()
  await expect(paymentPage(app).getByText('确认支付')).toBeVisible()
  const depositRequest = { goodsId: ID_OF_LOT_WITH_RETURNED_DEPOSIT, payType: 'APP' }
  const { prepayId } = await requestAs(sandbox, SONG, 'auction/prepayDeposit', depositRequest)
  await fetch(`${sandbox.baseUrl}/cashier/${prepayId}/pay`, { method: 'POST' })
  await paymentPage(app).getByText('取消').tap()
  await expect(toast(app)).toBeHidden()
  await payButton.tap()
  await expect(paymentPage(app).getByText('确认支付')).toBeVisible()
})
