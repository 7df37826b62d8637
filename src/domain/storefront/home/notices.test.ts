import { expect, test } from 'vitest'
import { addNewerOutbids, addOutbidLot, shouldShowLotDialog } from './notices'

test.each([
  ['is not shown again if only the order of the lots has changed', [5, 7], [7, 5], false],
  ['is not shown if there are no such lots any more', [5], [], false],
  ['is shown again if another lot is added', [5], [5, 7], true],
  ['is shown again if it is about another lot than last time', [5], [7], true],
  ['is shown for the first lot', [], [5], true],
])('the dialog about won or outbid lots %s', (_, shownIds, currentIds, isDialogShown) => {
  expect(shouldShowLotDialog(shownIds, currentIds)).toBe(isDialogShown)
})

test('addOutbidLot keeps one entry with the latest price for each lot', () => {
  const outbidLots = [{ goodsId: 1, currentPrice: 10 }]
  expect(addOutbidLot(outbidLots, { goodsId: 1, currentPrice: 20 })).toEqual([
    { goodsId: 1, currentPrice: 20 },
  ])
  expect(addOutbidLot(outbidLots, { goodsId: 2, currentPrice: 5 })).toHaveLength(2)
})

test('addNewerOutbids only adds what the socket has reported since the request was sent', () => {
  const shownBefore = [
    { goodsId: 1, currentPrice: 10 },
    { goodsId: 2, currentPrice: 10 },
  ]
  const reply = [{ goodsId: 4, currentPrice: 10 }]
  const reported = [
    { goodsId: 2, currentPrice: 20 },
    { goodsId: 3, currentPrice: 10 },
  ]
  expect(addNewerOutbids(reply, shownBefore, [shownBefore[0], ...reported])).toEqual([...reply, ...reported])
})
