import { afterEach, expect, test, vi } from 'vitest'
import { users } from '../core/users'
import { findControl, findEndpoint } from '../core/endpoints'
import { MINUTE, now, resetState } from '../core/state'
import { auctionOfLot } from './auctions'
import './cardAuctions'
import './lots'
import { auctionLots } from './products'

const findLotIdWithoutDeposit = () => auctionLots.value.find(({ id }) => !auctionOfLot(id)?.deposit)!.id

const findRunningCardAuctionId = async () => {
  const { handler } = findEndpoint('cardAuction/findAll')!
  const request = { input: {}, pathParams: [], method: 'GET', token: '', user: undefined, origin: '' }
  const [{ tamricCardAuction }] = (await handler(request)) as { tamricCardAuction: { id: number } }[]
  return tamricCardAuction.id
}

afterEach(() => {
  vi.useRealTimers()
  resetState()
})

// the app receives the end time without its milliseconds, so bidding ends up to a second before the exact time
test.each([
  ['lot', findLotIdWithoutDeposit, 'updateLot', 'placeBid'],
  ['card auction', findRunningCardAuctionId, 'updateCardAuction', 'placeCardBid'],
])('accepts bids on a %s only before the second in which it ends', async (_, findId, update, bid) => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.UTC(2030, 0, 1) })
  resetState()
  const id = await findId()
  const placeBid = ({ mobile }: { mobile: string }) => findControl(bid)!({ id, mobile })
  findControl(update)!({ id, startsIn: -MINUTE, endsIn: 5900, deposit: 0 })
  vi.setSystemTime(now() + 4999)
  expect(placeBid(users.value[1])).toBeUndefined()
  vi.setSystemTime(now() + 1)
  expect(placeBid(users.value[0])).toMatchObject({ errmsg: '拍卖已结束' })
})
