import { expect, test } from 'vitest'
import { newAddress, type AddressRow } from './records'
import { validateAddress, defaultFirst } from './rules'

const complete: AddressRow = { ...newAddress, mobile: '13800000001', areaId: 330106, address: '松涛路 8 号' }

test.each<[Partial<AddressRow>, string | undefined]>([
  [{}, undefined],
  [{ mobile: '', areaId: 0 }, '请输入手机号码'],
  [{ areaId: 0, address: '' }, '请输入省市区'],
  [{ address: '  ', mobile: '123' }, '请输入详细地址'],
  [{ mobile: '12345678901' }, '手机号不正确'],
  [{ address: '长'.repeat(60) }, undefined],
])('an address with %j', (change, fault) => expect(validateAddress({ ...complete, ...change })).toBe(fault))

test('the default address leads, the others keep their order', () => {
  const rows = [1, 2, 3].map((id) => ({ ...complete, id, isDefault: id === 3 }))
  expect(defaultFirst(rows).map(({ id }) => id)).toEqual([3, 1, 2])
})
