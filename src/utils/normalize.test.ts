import { expect, test } from 'vitest'
import { apiPath, apiTable } from './apiTable'
import { getEndpointPath, coerceToType, type FieldType } from './normalize'

// indexes of the record types in `records`
const LOT_TYPE = 0
const PAGE_TYPE = 1
const OPTIONAL_NOTE_TYPE = 2
const AUCTION_TYPE = 3
const NUMBER_LIST_TYPE = 4
const PERMISSIONS_TYPE = 5
const ORDER_TYPE = 6
const records: Record<string, FieldType>[] = [
  { id: 'n', name: 't', isOpen: 'y', bids: ['n'], brand: { '?': LOT_TYPE } },
  { rows: [LOT_TYPE], total: 'n' },
  { text: { '-': 't' }, lot: { '-': LOT_TYPE } },
  { id: 'n', lots: PAGE_TYPE, first: LOT_TYPE, note: OPTIONAL_NOTE_TYPE },
  { data: ['n'], total: 'n' },
  { pay: 'y', cancel: 'y' },
  { id: 'n', rights: PERMISSIONS_TYPE },
]
/** The fields of a lot if the server sends only its id. */
const LOT_DEFAULTS = { name: '', isOpen: false, bids: [], brand: null }

test.each<[title: string, data: unknown, type: FieldType, expected: unknown]>([
  ['converts a numeric string to a number', '12.50', 'n', 12.5],
  ['converts true in a number field to 1', true, 'n', 1],
  ['returns NaN for a missing price', null, 'p', NaN],
  [
    'keeps a long identifier as a string to avoid rounding',
    '20261224093015123456',
    'n',
    '20261224093015123456',
  ],
  ['keeps an empty string in a number field', '', 'n', ''],
  ['converts a number to text', 13800000001, 't', '13800000001'],
  ['converts "1" in a boolean field to true', '1', 'y', true],
  ['converts 0 in a boolean field to false', 0, 'y', false],
  ['returns an empty list for a missing list', undefined, [LOT_TYPE], []],
  ['returns null for a missing list if its type allows null', null, { '?': [LOT_TYPE] }, null],
  ['unwraps a list that the server has wrapped in `data`', { data: ['1', 2] }, ['n'], [1, 2]],
  ['returns an empty list if the list in `data` is null', { data: null }, [LOT_TYPE], []],
  [
    'wraps a list in a record if the declared type has the list in `data`',
    ['1', 2],
    NUMBER_LIST_TYPE,
    { data: [1, 2], total: 0 },
  ],
  [
    'wraps a single record in a list if a list is expected',
    { id: '7', bids: [] },
    [LOT_TYPE],
    [{ ...LOT_DEFAULTS, id: 7 }],
  ],
  [
    'returns a page without rows if the server sends null instead of a page',
    null,
    PAGE_TYPE,
    { rows: [], total: 0 },
  ],
  ['returns undefined if the server sends null instead of a record', null, LOT_TYPE, undefined],
  ['returns undefined if the server sends a record without fields', {}, LOT_TYPE, undefined],
  ['returns an empty record instead of null if all its fields are optional', null, OPTIONAL_NOTE_TYPE, {}],
  ['removes null and empty values of optional fields', { text: null, lot: {} }, OPTIONAL_NOTE_TYPE, {}],
  [
    'replaces null in required fields with default values',
    { id: 7, name: null, isOpen: null, bids: null },
    LOT_TYPE,
    { ...LOT_DEFAULTS, id: 7 },
  ],
  [
    'creates a missing nested record only if the record consists of lists and counts',
    { id: 7, lots: null, first: null, note: null },
    AUCTION_TYPE,
    { id: 7, lots: { rows: [], total: 0 }, first: null, note: null },
  ],
  [
    'creates a missing record of permissions with all permissions set to false',
    { id: 7 },
    ORDER_TYPE,
    { id: 7, rights: { pay: false, cancel: false } },
  ],
  ['removes empty entries from a list', [null, {}, { id: 7 }], [LOT_TYPE], [{ ...LOT_DEFAULTS, id: 7 }]],
  [
    'converts nested records',
    { rows: [{ id: '1', name: 2, isOpen: 1, bids: null, brand: { id: '3' } }], total: '1' },
    PAGE_TYPE,
    {
      rows: [{ id: 1, name: '2', isOpen: true, bids: [], brand: { ...LOT_DEFAULTS, id: 3 } }],
      total: 1,
    },
  ],
])('coerceToType %s', (_, data, type, expected) =>
  expect(coerceToType(data, type, records)).toEqual(expected),
)

test.each([
  ['keeps a path without parameters', apiTable.CartList, 'cart/index'],
  ['removes an id', apiPath('getSeriesDetail', 7), 'series'],
  ['removes an id after two path segments', apiPath('givulgeDetail', 7), 'series/works'],
  ['removes an id and an amount', apiPath('nftUpMoney', 7, 1200), 'cardAuction/handsUp'],
  ['returns an empty path for another server', 'https://other.example/wx/cart', ''],
])('getEndpointPath %s: %j becomes %j', (_, url, path) => expect(getEndpointPath(url)).toBe(path))
