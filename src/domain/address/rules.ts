import { isValidPhone } from '@/utils/validators'
import type { AddressRow } from './records'

export const fitsName = (name: string) => name.length >= 2 && name.length <= 8

export const defaultFirst = (rows: readonly AddressRow[]) => [
  ...rows.filter(({ isDefault }) => isDefault),
  ...rows.filter(({ isDefault }) => !isDefault),
]

/** What is missing or wrong before a save, in the order of the form. */
export function validateAddress({ mobile, areaId, address }: AddressRow): string | undefined {
  if (!mobile) return '请输入手机号码'
  if (!areaId) return '请输入省市区'
  if (!address.trim()) return '请输入详细地址'
  if (!isValidPhone(mobile)) return '手机号不正确'
  return undefined
}
