import { areaList } from '@vant/area-data'
import type { AddressRow } from '@/domain/address/records'
import { REJECTED, reject, defineEndpoints, requireUser, type JsonObject } from '../core/endpoints'
import { users } from '../core/users'
import { createState, nextId } from '../core/state'
import { districts, isDistrict } from './region'

/** Derives the names of province, city and district from the district's code, such as 330106. */
function toLocation(areaId: number, street: string) {
  const code = String(areaId)
  const provinceId = Number(`${code.slice(0, 2)}0000`)
  const cityId = Number(`${code.slice(0, 4)}00`)
  const provinceName = areaList.province_list[provinceId]
  const cityName = areaList.city_list[cityId]
  const areaName = districts[areaId] ?? ''
  return {
    provinceId,
    cityId,
    areaId,
    provinceName,
    cityName,
    areaName,
    address: street,
    detailedAddress: provinceName + (cityName === provinceName ? '' : cityName) + areaName + street,
    code,
  }
}

const createAddress = (
  id: number,
  name: string,
  mobile: string,
  street: string,
  isDefault: boolean,
  areaId = 330106,
): AddressRow => ({ id, name, mobile, isDefault, ...toLocation(areaId, street) })

export const addressesByUserId = createState(() => {
  const [firstUser, secondUser] = users.value
  return new Map([
    [
      firstUser.id,
      [
        createAddress(11, '林听松', firstUser.mobile, '松涛路 8 号 2 幢 301 室', true),
        createAddress(12, '林听松', firstUser.mobile, '龙井路 1 号茶舍', false),
        createAddress(
          15,
          '沈砚秋',
          '13900000015',
          '藕花巷 17 号听雨画室（请送至二楼前台，周一闭馆）',
          false,
          320508,
        ),
      ],
    ],
    [
      secondUser.id,
      [
        createAddress(13, '宋青瓦', secondUser.mobile, '青瓦巷 21 号', true),
        createAddress(14, '宋青瓦', secondUser.mobile, '满觉陇路 7 号', false),
      ],
    ],
  ])
})

const getAddresses = (userId: number) => addressesByUserId.value.get(userId) ?? []

/** If the user has no address with this id, returns the default address, or the first one if none is the default. */
export function findAddress(userId: number, id: unknown): AddressRow | undefined {
  const ownAddresses = getAddresses(userId)
  return (
    ownAddresses.find((address) => address.id === Number(id)) ??
    ownAddresses.find(({ isDefault }) => isDefault) ??
    ownAddresses[0]
  )
}

function saveAddress(userId: number, input: JsonObject) {
  const ownAddresses = getAddresses(userId)
  const existingAddress = ownAddresses.find(({ id }) => id === Number(input.id))
  const { name, mobile, address } = input as Record<string, string>
  if (Number(input.id) && !existingAddress) return reject(REJECTED, '地址不存在')
  if (!name || !mobile || !address || !isDistrict(String(input.areaId))) {
    return reject(REJECTED, '地址信息不完整')
  }
  const isDefault = Number(input.isDefault) === 1
  const savedAddress = createAddress(
    existingAddress?.id ?? nextId(),
    name,
    mobile,
    address,
    isDefault,
    Number(input.areaId),
  )
  const otherAddresses = ownAddresses.map((address): AddressRow =>
    isDefault ? { ...address, isDefault: false } : address,
  )
  addressesByUserId.value.set(
    userId,
    existingAddress
      ? otherAddresses.map((address) => (address.id === savedAddress.id ? savedAddress : address))
      : [savedAddress, ...otherAddresses],
  )
  return savedAddress.id
}

defineEndpoints({
  'address/list': requireUser(({ user }) => getAddresses(user.id)),
  'address/detail': requireUser(
    ({ input, user }) =>
      getAddresses(user.id).find(({ id }) => id === Number(input.id)) ?? reject(REJECTED, '地址不存在'),
  ),
  'address/save': requireUser(({ input, user }) => saveAddress(user.id, input)),
  'address/delete': requireUser(({ input, user }) => {
    const ownAddresses = getAddresses(user.id)
    const remainingAddresses = ownAddresses.filter(({ id }) => id !== Number(input.id))
    if (remainingAddresses.length === ownAddresses.length) return reject(REJECTED, '地址不存在')
    addressesByUserId.value.set(user.id, remainingAddresses)
  }),
})
