import { onShow } from '@dcloudio/uni-app'
import { beforeEach, expect, test, vi } from 'vitest'
import { apiTable } from '@/utils/apiTable'
import { session } from '@/utils/session'
import { useUserCenter } from './useUserCenter'

vi.mock('@dcloudio/uni-app', () => ({ onLoad: vi.fn(), onShow: vi.fn() }))

type SendReply = (reply: unknown) => void
/** For each URL, a function that replies to the request that the page has sent when it was last shown. */
let sendReplyByUrl: Record<string, SendReply>
/** For each URL, a function that replies to the request that the page has sent when it was first shown. */
let sendFirstVisitReplyByUrl: Record<string, SendReply>

beforeEach(() => {
  session.start({ token: 'a', userInfo: { userId: 7 } })
  sendReplyByUrl = {}
  uni.request = vi.fn(({ url, success }) => {
    sendReplyByUrl[url] = (data) => success({ statusCode: 200, data })
  }) as unknown as typeof uni.request
})

const flushPromises = () => new Promise((resolve) => setTimeout(resolve))

function openUserCenter() {
  const center = useUserCenter()
  const showPage = vi.mocked(onShow).mock.lastCall![0] as () => void
  showPage()
  sendFirstVisitReplyByUrl = sendReplyByUrl
  sendReplyByUrl = {}
  return { center, showPage }
}

test('loads the numbers of auctions, favorites, invited users and orders when the page opens', async () => {
  const { center } = openUserCenter()
  expect(Object.keys(sendFirstVisitReplyByUrl)).toEqual([
    apiTable.UserIndex,
    apiTable.getShareList,
    apiTable.selfAuctionList,
    apiTable.orderListNumber,
  ])
  sendFirstVisitReplyByUrl[apiTable.UserIndex]({
    errno: 0,
    data: { auctionCount: 2, newActivity: { id: '', entrancePic: 'x' } },
  })
  sendFirstVisitReplyByUrl[apiTable.selfAuctionList]({ errno: 0, data: [{}, {}, {}] })
  sendFirstVisitReplyByUrl[apiTable.orderListNumber]({ PendingPayment: 2 })
  await flushPromises()
  expect(center).toMatchObject({ auctionCount: 2, cardAuctionCount: 3, collectCount: 0, newActivity: null })
  expect(center.orderCounts).toEqual({ unpaid: 2, unshipped: 0, notReceived: 0, notReviewed: 0 })
})

test('shows the last activity until the server has replied', async () => {
  const newActivity = { id: 5, entrancePic: 'x' }
  openUserCenter()
  sendFirstVisitReplyByUrl[apiTable.UserIndex]({ errno: 0, data: { newActivity } })
  await flushPromises()

  const { center } = openUserCenter()
  expect(center.newActivity).toEqual(newActivity)
  sendFirstVisitReplyByUrl[apiTable.UserIndex]({ errno: 0, data: { newActivity: null } })
  await flushPromises()
  expect(center.newActivity).toBeNull()
  expect(openUserCenter().center.newActivity).toBeNull()
})

test('ignores replies that arrive after the user has signed out', async () => {
  const { center, showPage } = openUserCenter()
  session.markExpired()
  showPage()
  expect(Object.keys(sendReplyByUrl)).toEqual([apiTable.orderListNumber])
  sendFirstVisitReplyByUrl[apiTable.UserIndex]({ errno: 0, data: { collectCount: 7 } })
  sendFirstVisitReplyByUrl[apiTable.orderListNumber]({ PendingPayment: 2 })
  sendReplyByUrl[apiTable.orderListNumber]({ errno: 501 })
  await flushPromises()
  expect(center).toMatchObject({ collectCount: undefined, orderCounts: undefined })
})
