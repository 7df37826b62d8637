import { areaList } from '@vant/area-data'
import type { AddressRow } from '@/domain/address/records'
import { reject, defineEndpoints, requireUser, type Fields } from '../core/endpoints'
import { users } from '../core/users'
import { createState, nextId } from '../core/state'
import { districts, isDistrict } from './region'

const REFUSED = 700

/** Names and the whole text, from the district's code. */
function located(areaId: number, street: string) {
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

const home = (
  id: number,
  name: string,
  mobile: string,
  street: string,
  isDefault: boolean,
  areaId = 330106,
): AddressRow => ({ id, name, mobile, isDefault, ...located(areaId, street) })

/** By user id. */
export const addresses = createState(() => {
  const [lin, song] = users.value
  return new Map([
    [
      lin.id,
      [
        home(11, '林听松', lin.mobile, '松涛路 8 号 2 幢 301 室', true),
        home(12, '林听松', lin.mobile, '龙井路 1 号茶舍', false),
        home(15, '沈砚秋', '13900000015', '藕花巷 17 号听雨画室（请送至二楼前台，周一闭馆）', false, 320508),
      ],
    ],
    [
      song.id,
      [
        home(13, '宋青瓦', song.mobile, '青瓦巷 21 号', true),
        home(14, '宋青瓦', song.mobile, '满觉陇路 7 号', false),
      ],
    ],
  ])
})

const addressesOf = (userId: number) => addresses.value.get(userId) ?? []

/** The address with this id, else the default one. */
export function addressOf(userId: number, id: unknown): AddressRow | undefined {
  const mine = addressesOf(userId)
  return mine.find((one) => one.id === Number(id)) ?? mine.find(({ isDefault }) => isDefault) ?? mine[0]
}

function save(userId: number, input: Fields) {
  const mine = addressesOf(userId)
  const old = mine.find(({ id }) => id === Number(input.id))
  const { name, mobile, address } = input as Record<string, string>
  if (Number(input.id) && !old) return reject(REFUSED, '地址不存在')
  if (!name || !mobile || !address || !isDistrict(String(input.areaId))) {
    return reject(REFUSED, '地址信息不完整')
  }
  const isDefault = Number(input.isDefault) === 1
  const saved = home(old?.id ?? nextId(), name, mobile, address, isDefault, Number(input.areaId))
  const others = mine.map((one): AddressRow => (isDefault ? { ...one, isDefault: false } : one))
  addresses.value.set(
    userId,
    old ? others.map((one) => (one.id === saved.id ? saved : one)) : [saved, ...others],
  )
  return saved.id
}

defineEndpoints({
  'address/list': requireUser(({ user }) => addressesOf(user.id)),
  'address/detail': requireUser(
    ({ input, user }) =>
      addressesOf(user.id).find(({ id }) => id === Number(input.id)) ?? reject(REFUSED, '地址不存在'),
  ),
  'address/save': requireUser(({ input, user }) => save(user.id, input)),
  'address/delete': requireUser(({ input, user }) => {
    const mine = addressesOf(user.id)
    const left = mine.filter(({ id }) => id !== Number(input.id))
    if (left.length === mine.length) return reject(REFUSED, '地址不存在')
    addresses.value.set(user.id, left)
  }),
})
