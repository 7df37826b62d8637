import { areaList } from '@vant/area-data'
import type { RegionRow } from '@/domain/region/regions'
import { serve } from '../core/endpoints'

const rowsOf = (names: Record<string, string>, type: RegionRow['type'], parent: (code: string) => string) =>
  Object.entries(names).map(([code, name]): RegionRow => ({
    id: Number(code),
    name,
    pid: Number(parent(code)),
    type,
    code,
  }))

const regions = [
  ...rowsOf(areaList.province_list, 1, () => '0'),
  ...rowsOf(areaList.city_list, 2, (code) => `${code.slice(0, 2)}0000`),
  ...rowsOf(areaList.county_list, 3, (code) => `${code.slice(0, 4)}00`),
]

serve({
  'region/list': ({ input }) => regions.filter(({ pid }) => pid === Number(input.pid ?? 0)),
})
