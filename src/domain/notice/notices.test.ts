import { expect, it } from 'vitest'
import { parseNoticeBody, systemNoticePath, mergeUnread } from './notices'
import { NoticeType, type NoticeSummary } from './records'

const summary = (type: number, count: number, title = 'new') =>
  ({ type, count, message: { title } }) as NoticeSummary

it('updates the unread counts with each reply', () => {
  const { system, community, logistics } = NoticeType
  const first = mergeUnread([summary(system, 3), summary(logistics, 1), summary(3, 9)])
  expect([system, community, logistics].map((type) => first[type].count)).toEqual([3, 0, 1])
  expect(Object.keys(first)).toHaveLength(3)
  const second = mergeUnread([summary(system, 5, 'old'), summary(system, 2, 'last')], first)
  expect(second[system]).toEqual({ count: 2, title: 'last' })
  expect(second[logistics].count).toBe(1)
  expect(mergeUnread([{ type: system, count: 0, message: null }], second)[system]).toEqual({
    count: 0,
    title: '',
  })
  expect(mergeUnread([], second)[system].count).toBe(0)
})

it('returns an empty notice body if its JSON is invalid', () => {
  expect(parseNoticeBody({ message: '{"content":"好"}' })).toEqual({ content: '好' })
  for (const message of ['不是 JSON', '', 'null']) expect(parseNoticeBody({ message })).toEqual({})
})

it.each([
  ['the link of a system notice', '/pages/goods/goods?id=1', '鉴定完成', '/pages/goods/goods?id=1'],
  [
    'the appraisals for an appraisal notice without a link',
    '',
    '鉴定完成',
    '/blockChain/pages/blockChainJdpg/appraisalList/appraisalList',
  ],
  [
    'the orders for any other notice without a link',
    undefined,
    '付款成功',
    '/culCreation/pages/allOrder/allOrder',
  ],
])('opens %s', (_, link, title, target) => {
  expect(systemNoticePath({ link, title })).toBe(target)
})
