import { expect, it } from 'vitest'
import { bodyOf, systemTarget, unreadAfter } from './notices'
import { NoticeType, type NoticeSummary } from './records'

const summary = (type: number, count: number, title = 'new') =>
  ({ type, count, message: { title } }) as NoticeSummary

it('knows what is unread from reply to reply', () => {
  const { system, community, logistics } = NoticeType
  const first = unreadAfter([summary(system, 3), summary(logistics, 1), summary(3, 9)])
  expect([system, community, logistics].map((type) => first[type].count)).toEqual([3, 0, 1])
  expect(Object.keys(first)).toHaveLength(3)
  const second = unreadAfter([summary(system, 5, 'old'), summary(system, 2, 'last')], first)
  expect(second[system]).toEqual({ count: 2, title: 'last' })
  expect(second[logistics].count).toBe(1)
  expect(unreadAfter([{ type: system, count: 0, message: null }], second)[system]).toEqual({
    count: 0,
    title: '',
  })
  expect(unreadAfter([], second)[system].count).toBe(0)
})

it('reads what it can of a body', () => {
  expect(bodyOf({ message: '{"content":"好"}' })).toEqual({ content: '好' })
  for (const message of ['不是 JSON', '', 'null']) expect(bodyOf({ message })).toEqual({})
})

it.each([
  ['/pages/goods/goods?id=1', '鉴定完成', '/pages/goods/goods?id=1'],
  ['', '鉴定完成', '/blockChain/pages/blockChainJdpg/appraisalList/appraisalList'],
  [undefined, '付款成功', '/culCreation/pages/allOrder/allOrder'],
])('a notice with the link %s and the title %s leads to %s', (link, title, target) => {
  expect(systemTarget({ link, title })).toBe(target)
})
