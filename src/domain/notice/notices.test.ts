import { expect, it } from 'vitest'
import { parseNoticeBody, getSystemNoticePath, mergeUnreadNotices } from './notices'
import { NoticeType, type NoticeSummary } from './records'

/** Creates the server's summary of the unread notices of one type: their number, and the title of the latest notice. */
const createSummary = (type: number, count: number, title = 'new') =>
  ({ type, count, message: { title } }) as NoticeSummary

it('a reply updates only the unread counts of the notice types that it contains', () => {
  const { system, community, logistics } = NoticeType
  const unreadAfterFirstReply = mergeUnreadNotices([
    createSummary(system, 3),
    createSummary(logistics, 1),
    createSummary(3, 9),
  ])
  expect([system, community, logistics].map((type) => unreadAfterFirstReply[type].count)).toEqual([3, 0, 1])
  expect(Object.keys(unreadAfterFirstReply)).toHaveLength(3)
  const unreadAfterSecondReply = mergeUnreadNotices(
    [createSummary(system, 5, 'old'), createSummary(system, 2, 'last')],
    unreadAfterFirstReply,
  )
  expect(unreadAfterSecondReply[system]).toEqual({ count: 2, title: 'last' })
  expect(unreadAfterSecondReply[logistics].count).toBe(1)
  expect(
    mergeUnreadNotices([{ type: system, count: 0, message: null }], unreadAfterSecondReply)[system],
  ).toEqual({
    count: 0,
    title: '',
  })
  expect(mergeUnreadNotices([], unreadAfterSecondReply)[system].count).toBe(0)
})

it('returns an empty object for a notice with invalid JSON', () => {
  expect(parseNoticeBody({ message: '{"content":"好"}' })).toEqual({ content: '好' })
  for (const message of ['不是 JSON', '', 'null']) expect(parseNoticeBody({ message })).toEqual({})
})

it.each([
  ['its link', '/pages/goods/goods?id=1', '鉴定完成', '/pages/goods/goods?id=1'],
  [
    'the list of appraisals if it is about an appraisal and has no link',
    '',
    '鉴定完成',
    '/blockChain/pages/blockChainJdpg/appraisalList/appraisalList',
  ],
  [
    'the list of orders if it is not about an appraisal and has no link',
    undefined,
    '付款成功',
    '/culCreation/pages/allOrder/allOrder',
  ],
])('a system notice opens %s', (_, link, title, pagePath) => {
  expect(getSystemNoticePath({ link, title })).toBe(pagePath)
})
