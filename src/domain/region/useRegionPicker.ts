import { reactive, watch } from 'vue'
import { useAsyncData } from '@/components/asyncData'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'

/** A level of the administrative regions: 1 for provinces, 2 for cities, 3 for districts. */
type Level = 1 | 2 | 3

export interface RegionRow {
  id: number
  name: string
  /** Id of the parent region; 0 for provinces. */
  pid: number
  type: Level
  /** Official administrative code. */
  code?: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** The regions within the province or city `pid`; all provinces if `pid` is 0. */
    RegionList: RegionRow[]
  }
}

/** A district with the city and province that it belongs to. */
export interface Region {
  provinceId: number
  provinceName: string
  cityId: number
  cityName: string
  /** Id of the district. */
  areaId: number
  areaName: string
  /** Official administrative code of the district. */
  code?: string
}

/** Creates the row that is shown until the user has selected a province, city or district. */
const createPlaceholder = (level: Level): RegionRow => ({
  id: 0,
  name: ['省份', '城市', '区县'][level - 1],
  pid: 0,
  type: level,
})

const toRows = (region: Region): RegionRow[] => [
  { id: region.provinceId, name: region.provinceName, pid: 0, type: 1 },
  { id: region.cityId, name: region.cityName, pid: region.provinceId, type: 2 },
  { id: region.areaId, name: region.areaName, pid: region.cityId, type: 3, code: region.code },
]

/** Lets the user choose a province, then a city and then a district. Each list is loaded when it is displayed. */
export function useRegionPicker() {
  const regions = useAsyncData((query: { pid?: number }) => dataOrThrow(request(apiTable.RegionList, query)))

  const picker = reactive({
    /** The selected province, city and district. Levels without a selection contain a placeholder. */
    selection: [createPlaceholder(1), createPlaceholder(2), createPlaceholder(3)],
    /** Whether the list shows provinces (1), cities (2) or districts (3). */
    level: 1 as Level,
    regions,

    get isComplete(): boolean {
      return picker.selection.every(({ id }) => id !== 0)
    },
    /** The row that is selected in the displayed list; `undefined` if none is. */
    get selectedRow(): RegionRow | undefined {
      const { id } = picker.selection[picker.level - 1]
      return regions.data?.find((region) => region.type === picker.level && region.id === id)
    },
    get region(): Region {
      const [province, city, area] = picker.selection
      return {
        provinceId: province.id,
        provinceName: province.name,
        cityId: city.id,
        cityName: city.name,
        areaId: area.id,
        areaName: area.name,
        code: area.code,
      }
    },

    /** Opens the list of districts if a region is already selected, otherwise the list of provinces. */
    start(region?: Region) {
      const hasIds = region && region.provinceId > 0 && region.cityId > 0 && region.areaId > 0
      picker.selection = hasIds
        ? toRows(region)
        : [createPlaceholder(1), createPlaceholder(2), createPlaceholder(3)]
      picker.level = hasIds ? 3 : 1
      return regions.reload({ pid: hasIds ? region.cityId : 0 })
    },
    select(region: RegionRow) {
      picker.selection = picker.selection.map((entry) =>
        entry.type < region.type
          ? entry
          : entry.type === region.type
            ? region
            : createPlaceholder(entry.type),
      )
      if (region.type === 3) return
      picker.level = (region.type + 1) as Level
      void regions.reload({ pid: region.id })
    },
    /** Shows the list of a level. Does nothing if nothing is selected on the level above. */
    showLevel(level: Level) {
      if (level === picker.level || (level > 1 && picker.selection[level - 2].id <= 0)) return
      picker.level = level
      void regions.reload({ pid: level > 1 ? picker.selection[level - 2].id : 0 })
    },
  })
  // Addresses require a district. If a city has none, the city itself is used as the district.
  watch(
    () => regions.isEmpty && picker.level === 3,
    (isCityUndivided) => {
      const [province, city] = picker.selection
      if (isCityUndivided) picker.selection = [province, city, { ...city, type: 3, pid: city.id, name: '' }]
    },
  )
  return picker
}
