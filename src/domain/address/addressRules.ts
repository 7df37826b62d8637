import { isValidPhone } from '@/utils/validators'
import type { AddressRow } from './records'

export const isValidRecipientName = (name: string) => name.length >= 2 && name.length <= 8

export const sortDefaultFirst = (rows: readonly AddressRow[]) => [
  ...rows.filter(({ isDefault }) => isDefault),
  ...rows.filter(({ isDefault }) => !isDefault),
]

/** Returns the first validation error, in the order of the form's fields. */
export function validateAddress({ mobile, areaId, address }: AddressRow): string | undefined {
  if (!mobile) return '请输入手机号码'
  if (!areaId) return '请输入省市区'
  if (!address.trim()) return '请输入详细地址'
  if (!isValidPhone(mobile)) return '手机号不正确'
  return undefined
}
