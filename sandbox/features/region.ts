import { areaList } from '@vant/area-data'
import type { RegionRow } from '@/domain/region/regions'
import { defineEndpoints } from '../core/endpoints'

const rowsOf = (names: Record<string, string>, type: RegionRow['type'], parent: (code: string) => string) =>
  Object.entries(names).map(([code, name]): RegionRow => ({
    id: Number(code),
    name,
    pid: Number(parent(code)),
    type,
    code,
  }))

/** Cities without districts: the package lists their streets and towns as such. */
const undivided = /^(4419|4420|4604|6202)/

export const districts: Record<string, string> = Object.fromEntries(
  Object.entries(areaList.county_list).filter(([code]) => !undivided.test(code)),
)

/** What an address can name as its district. */
export const isDistrict = (code: string) =>
  code in districts || (undivided.test(code) && code in areaList.city_list)

const regions = [
  ...rowsOf(areaList.province_list, 1, () => '0'),
  ...rowsOf(areaList.city_list, 2, (code) => `${code.slice(0, 2)}0000`),
  ...rowsOf(districts, 3, (code) => `${code.slice(0, 4)}00`),
]

defineEndpoints({
  'region/list': ({ input }) => regions.filter(({ pid }) => pid === Number(input.pid ?? 0)),
})
