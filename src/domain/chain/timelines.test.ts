import { expect, test } from 'vitest'
import { extractCertificateUrl, toTimelines } from './timelines'

const createRecord = (
  time: unknown,
  detailLines: string[] | null = null,
  transactionId = '',
  createTime = '2026-05-02 09:30:00',
) => ({
  bid: transactionId,
  createTime,
  chainContent: JSON.stringify({ time, content: detailLines }),
})

test.each([
  ['2026-05-01 20:00:07.123', ['2026-05-01', '20:00:07']],
  ['2026-05-01 20:00:07', ['2026-05-01', '20:00:07']],
  ['2026-05-01T20:00:07.123+08:00', ['2026-05-01', '20:00:07']],
])('splits the time of a transaction into date and time: %s', (time, dateAndTime) => {
  const { transactions } = toTimelines([createRecord(time, null, '0x1', '2026-05-02 09:30:00.5')])
  expect(transactions).toEqual([
    {
      happenedAt: dateAndTime,
      newOwnerId: '',
      transactionId: '0x1',
      recordedAt: ['2026-05-02', '09:30:00'],
      details: [],
    },
  ])
})

test('lists blockchain records with a new owner as ownership changes, and those with an id as transactions', () => {
  const { ownershipChanges, transactions } = toTimelines([
    createRecord('2026-05-03 10:00:00', ['成交价：￥12', '藏品持有人BID：甲', '藏品持有人BID：乙'], '0x3'),
    createRecord('2026-05-02 10:00:00', ['藏品持有人BID：丙']),
    createRecord('2026-05-01 10:00:00', ['藏品持有人BID：'], '0x1'),
  ])
  expect(ownershipChanges.map(({ newOwnerId, details }) => [newOwnerId, details])).toEqual([
    ['甲', ['成交价：￥12']],
    ['丙', []],
  ])
  expect(transactions.map(({ transactionId }) => transactionId)).toEqual(['0x3', '0x1'])
})

test.each([
  ['invalid JSON', { ...createRecord('', []), chainContent: 'oops' }],
  ['null instead of an object', { ...createRecord('', []), chainContent: 'null' }],
  ['a missing time', createRecord(undefined, ['藏品持有人BID：甲'])],
  [
    'a missing recording time',
    { ...createRecord('2026-05-01 10:00:00'), createTime: null as unknown as string },
  ],
])('returns no timelines if any blockchain record has %s', (_, invalidRecord) => {
  const validRecord = createRecord('2026-05-01 10:00:00', ['藏品持有人BID：甲'], '0x1')
  expect(toTimelines([validRecord, invalidRecord])).toEqual({ ownershipChanges: [], transactions: [] })
})

test.each([
  [
    'extracts the certificate URL from HTML',
    '<img alt="a.jpg" src="https://x.example/c.jpg" width="9">',
    'https://x.example/c.jpg',
  ],
  [
    'extracts a certificate URL that does not end in .jpg',
    "<img src='https://x.example/c.png'>",
    'https://x.example/c.png',
  ],
  [
    'returns the certificate URL unchanged if the server sends it without HTML',
    'https://x.example/c.jpg',
    'https://x.example/c.jpg',
  ],
  ['returns an empty URL if there is no certificate', null, ''],
])('%s', (_, html, url) => expect(extractCertificateUrl(html)).toBe(url))
