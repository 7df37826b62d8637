import { onShow } from '@dcloudio/uni-app'
import { beforeEach, expect, test, vi } from 'vitest'
import { apiTable } from '@/utils/apiTable'
import { session } from '@/utils/session'
import { useCentre } from './useCentre'

vi.mock('@dcloudio/uni-app', () => ({ onLoad: vi.fn(), onShow: vi.fn() }))

type Answer = (reply: unknown) => void
let waiting: Record<string, Answer>
let answers: Record<string, Answer>

beforeEach(() => {
  session.begin({ token: 'a', userInfo: { userId: 7 } })
  waiting = {}
  uni.request = vi.fn(({ url, success }) => {
    waiting[url] = (data) => success({ statusCode: 200, data })
  }) as unknown as typeof uni.request
})

const settled = () => new Promise((resolve) => setTimeout(resolve))

function shown() {
  const centre = useCentre()
  const show = vi.mocked(onShow).mock.lastCall![0] as () => void
  show()
  answers = waiting
  waiting = {}
  return { centre, show }
}

test('adds card auctions to the others', async () => {
  const { centre } = shown()
  expect(Object.keys(answers)).toEqual([
    apiTable.UserIndex,
    apiTable.getShareList,
    apiTable.selfAuctionList,
    apiTable.orderListNumber,
  ])
  answers[apiTable.UserIndex]({
    errno: 0,
    data: { auctionCount: 2, newActivity: { id: '', entrancePic: 'x' } },
  })
  answers[apiTable.selfAuctionList]({ errno: 0, data: [{}, {}, {}] })
  answers[apiTable.orderListNumber]({ PendingPayment: 2 })
  await settled()
  expect(centre).toMatchObject({ auctionCount: 2, digitalCount: 3, collectCount: 0, newActivity: null })
  expect(centre.order).toEqual({ unpaid: 2, unship: 0, unrecv: 0, uncomment: 0 })
})

test('a reply that comes after the sign-out shows nothing of the member', async () => {
  const { centre, show } = shown()
  session.refuse()
  show()
  expect(Object.keys(waiting)).toEqual([apiTable.orderListNumber])
  answers[apiTable.UserIndex]({ errno: 0, data: { collectCount: 7 } })
  answers[apiTable.orderListNumber]({ PendingPayment: 2 })
  waiting[apiTable.orderListNumber]({ errno: 501 })
  await settled()
  expect(centre).toMatchObject({ collectCount: 0, order: { unpaid: 0 } })
})
