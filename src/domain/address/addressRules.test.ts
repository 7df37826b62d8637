import { expect, test } from 'vitest'
import { newAddress, type AddressRow } from './records'
import { validateAddress, sortDefaultFirst } from './addressRules'

const completeAddress: AddressRow = {
  ...newAddress,
  mobile: '13800000001',
  areaId: 330106,
  address: '松涛路 8 号',
}

test.each<[title: string, changedFields: Partial<AddressRow>, validationError?: string]>([
  ['accepts a complete address', {}],
  ['rejects an address without a phone number', { mobile: '', areaId: 0 }, '请输入手机号码'],
  ['rejects an address without a region', { areaId: 0, address: '' }, '请输入省市区'],
  [
    'rejects an address whose street contains only spaces',
    { address: '  ', mobile: '123' },
    '请输入详细地址',
  ],
  ['rejects an address with an invalid phone number', { mobile: '12345678901' }, '手机号不正确'],
  ['accepts an address with a long street name', { address: '长'.repeat(60) }],
])('%s', (_, changedFields, validationError) =>
  expect(validateAddress({ ...completeAddress, ...changedFields })).toBe(validationError),
)

test('puts the default address first without reordering the others', () => {
  const addresses = [1, 2, 3].map((id) => ({ ...completeAddress, id, isDefault: id === 3 }))
  expect(sortDefaultFirst(addresses).map(({ id }) => id)).toEqual([3, 1, 2])
})
