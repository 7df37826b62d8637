import { expect, test } from 'vitest'
import { certificatePicture, timelines } from './history'

const row = (
  time: unknown,
  content: string[] | null = null,
  bid = '',
  createTime = '2026-05-02 09:30:00',
) => ({
  bid,
  createTime,
  chainContent: JSON.stringify({ time, content }),
})

test.each([
  ['2026-05-01 20:00:07.123', ['2026-05-01', '20:00:07']],
  ['2026-05-01 20:00:07', ['2026-05-01', '20:00:07']],
  ['2026-05-01T20:00:07.123+08:00', ['2026-05-01', '20:00:07']],
])('a transaction of %s', (time, date) => {
  const { transferUserRecords } = timelines([row(time, null, '0x1', '2026-05-02 09:30:00.5')])
  expect(transferUserRecords).toEqual([
    { Date: date, bid: '', artBid: '0x1', createDate: ['2026-05-02', '09:30:00'], lines: [] },
  ])
})

test('holders and trades are told apart, each with its own data', () => {
  const { transferRecords, transferUserRecords } = timelines([
    row('2026-05-03 10:00:00', ['成交价：￥12', '藏品持有人BID：甲', '藏品持有人BID：乙'], '0x3'),
    row('2026-05-02 10:00:00', ['藏品持有人BID：丙']),
    row('2026-05-01 10:00:00', ['藏品持有人BID：'], '0x1'),
  ])
  expect(transferRecords.map(({ bid, lines }) => [bid, lines])).toEqual([
    ['甲', ['成交价：￥12']],
    ['丙', []],
  ])
  expect(transferUserRecords.map(({ artBid }) => artBid)).toEqual(['0x3', '0x1'])
})

test.each([
  ['no JSON', { ...row('', []), chainContent: 'oops' }],
  ['no object', { ...row('', []), chainContent: 'null' }],
  ['no time', row(undefined, ['藏品持有人BID：甲'])],
  ['no time of its record', { ...row('2026-05-01 10:00:00'), createTime: null as unknown as string }],
])('nothing is told of a history with %s', (_, broken) => {
  const sound = row('2026-05-01 10:00:00', ['藏品持有人BID：甲'], '0x1')
  expect(timelines([sound, broken])).toEqual({ transferRecords: [], transferUserRecords: [] })
})

test.each([
  ['<img alt="a.jpg" src="https://x.example/c.jpg" width="9">', 'https://x.example/c.jpg'],
  ["<img src='https://x.example/c.png'>", 'https://x.example/c.png'],
  ['https://x.example/c.jpg', 'https://x.example/c.jpg'],
  [null, ''],
])('the certificate in %s', (html, address) => expect(certificatePicture(html)).toBe(address))
