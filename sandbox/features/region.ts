import { areaList } from '@vant/area-data'
import type { RegionRow } from '@/domain/region/useRegionPicker'
import { defineEndpoints } from '../core/endpoints'

const toRegionRows = (
  nameByCode: Record<string, string>,
  type: RegionRow['type'],
  getParentCode: (code: string) => string,
) =>
  Object.entries(nameByCode).map(([code, name]): RegionRow => ({
    id: Number(code),
    name,
    pid: Number(getParentCode(code)),
    type,
    code,
  }))

/** Codes of cities without districts. `areaList` contains streets and towns instead of districts for these cities. */
const citiesWithoutDistricts = /^(4419|4420|4604|6202)/

export const districts: Record<string, string> = Object.fromEntries(
  Object.entries(areaList.county_list).filter(([code]) => !citiesWithoutDistricts.test(code)),
)

/** Whether an address may use this code as its district. */
export const isDistrict = (code: string) =>
  code in districts || (citiesWithoutDistricts.test(code) && code in areaList.city_list)

const regions = [
  ...toRegionRows(areaList.province_list, 1, () => '0'),
  ...toRegionRows(areaList.city_list, 2, (code) => `${code.slice(0, 2)}0000`),
  ...toRegionRows(districts, 3, (code) => `${code.slice(0, 4)}00`),
]

defineEndpoints({
  'region/list': ({ input }) => regions.filter(({ pid }) => pid === Number(input.pid ?? 0)),
})
