import { beforeEach, expect, test, vi } from 'vitest'
import { ask } from '@/utils/feedback'
import type { Envelope } from '@/utils/request'
import { useDelivery } from './delivery'

vi.mock('@dcloudio/uni-app')
vi.mock('@/utils/feedback')

const good = { errno: 0, data: undefined }
const bad = { errno: 700, errmsg: '金额不正确', data: undefined }

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('getCurrentPages', () => ['form'])
  return () => vi.useRealTimers()
})

function form(answers: (() => Promise<Envelope>)[], isThere = false) {
  const letter = {
    send: vi.fn(() => answers.shift()!()),
    hasArrived: vi.fn(() => Promise.resolve(isThere)),
    arrived: vi.fn(() => () => undefined),
    refused: vi.fn(),
  }
  const { deliver } = useDelivery()
  return { letter, deliver, tap: () => deliver(letter) }
}
const resolved = (reply: Envelope) => () => Promise.resolve(reply)
const lost = () => Promise.reject('connection closed')

test.each([
  ['taken', [resolved(good)], false, { sent: 1, arrived: 1, refused: 0 }],
  ['refused', [resolved(bad)], false, { sent: 1, arrived: 0, refused: 1 }],
  ['refused because it is there', [resolved(bad)], true, { sent: 1, arrived: 1, refused: 0 }],
  ['lost on its way, then sent again', [lost, resolved(good)], false, { sent: 2, arrived: 1, refused: 0 }],
  ['taken without an answer', [lost], true, { sent: 1, arrived: 1, refused: 0 }],
])('%s', async (_, answers, isThere, { sent, arrived, refused }) => {
  const { letter, tap } = form([...answers], isThere)
  await tap()
  if (answers[0] === lost) await tap()
  expect(letter.send).toHaveBeenCalledTimes(sent)
  expect(letter.arrived).toHaveBeenCalledTimes(arrived)
  expect(letter.refused).toHaveBeenCalledTimes(refused)
})

test('where the server cannot say, the user decides', async () => {
  const { letter, deliver } = form([lost, resolved(good)])
  const feedback = { ...letter, hasArrived: undefined }
  await deliver(feedback)
  vi.mocked(ask).mockResolvedValueOnce(false).mockResolvedValueOnce(true)
  await deliver(feedback)
  expect(letter.send).toHaveBeenCalledOnce()
  await deliver(feedback)
  expect(letter.send).toHaveBeenCalledTimes(2)
  expect(letter.arrived).toHaveBeenCalledOnce()
})
