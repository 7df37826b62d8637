import { expect, test } from 'vitest'
import { apiPath, apiTable } from './apiTable'
import { endpointPathOf, coerceToType, type FieldType } from './normalize'

const LOT = 0
const PAGE = 1
const NOTE = 2
const SCENE = 3
const FOUND = 4
const RIGHTS = 5
const ORDER = 6
const records: Record<string, FieldType>[] = [
  { id: 'n', name: 't', isOpen: 'y', bids: ['n'], brand: { '?': LOT } },
  { rows: [LOT], total: 'n' },
  { text: { '-': 't' }, lot: { '-': LOT } },
  { id: 'n', lots: PAGE, first: LOT, note: NOTE },
  { data: ['n'], total: 'n' },
  { pay: 'y', cancel: 'y' },
  { id: 'n', rights: RIGHTS },
]
/** What a lot has when the platform says nothing about it. */
const LACKING = { name: '', isOpen: false, bids: [], brand: null }

test.each<[told: string, data: unknown, form: FieldType, arrived: unknown]>([
  ['a number as text', '12.50', 'n', 12.5],
  ['yes where 1 is meant', true, 'n', 1],
  ['a price that nobody tells', null, 'p', NaN],
  ['a number that text would cut short', '20261224093015123456', 'n', '20261224093015123456'],
  ['no number', '', 'n', ''],
  ['text as a number', 13800000001, 't', '13800000001'],
  ['yes as 1', '1', 'y', true],
  ['no as 0', 0, 'y', false],
  ['nothing for a list', undefined, [LOT], []],
  ['nothing for what may be missing', null, { '?': [LOT] }, null],
  ['a list one level deeper', { data: ['1', 2] }, ['n'], [1, 2]],
  ['nothing for a list one level deeper', { data: null }, [LOT], []],
  ['a list without its envelope', ['1', 2], FOUND, { data: [1, 2], total: 0 }],
  ['a row without its list', { id: '7', bids: [] }, [LOT], [{ ...LACKING, id: 7 }]],
  ['nothing for a page of a list', null, PAGE, { rows: [], total: 0 }],
  ['nothing for a record', null, LOT, undefined],
  ['a record without fields for none', {}, LOT, undefined],
  ['nothing for a record that may be empty', null, NOTE, {}],
  ['null for what may be missing', { text: null, lot: {} }, NOTE, {}],
  [
    'null for what is always there',
    { id: 7, name: null, isOpen: null, bids: null },
    LOT,
    { ...LACKING, id: 7 },
  ],
  [
    'nothing for records within another one: only lists and sums can be empty',
    { id: 7, lots: null, first: null, note: null },
    SCENE,
    { id: 7, lots: { rows: [], total: 0 }, first: null, note: null },
  ],
  ['nothing for what is allowed', { id: 7 }, ORDER, { id: 7, rights: { pay: false, cancel: false } }],
  ['empty entries of a list', [null, {}, { id: 7 }], [LOT], [{ ...LACKING, id: 7 }]],
  [
    'a record in a record',
    { rows: [{ id: '1', name: 2, isOpen: 1, bids: null, brand: { id: '3' } }], total: '1' },
    PAGE,
    {
      rows: [{ id: 1, name: '2', isOpen: true, bids: [], brand: { ...LACKING, id: 3 } }],
      total: 1,
    },
  ],
])('%s', (_, data, form, arrived) => expect(coerceToType(data, form, records)).toEqual(arrived))

test.each([
  [apiTable.CartList, 'cart/index'],
  [apiPath('getSeriesDetail', 7), 'series'],
  [apiPath('givulgeDetail', 7), 'series/works'],
  [apiPath('nftUpMoney', 7, 1200), 'cardAuction/handsUp'],
  ['https://elsewhere.example/wx/cart', ''],
])('%s asks %s', (url, path) => expect(endpointPathOf(url)).toBe(path))
