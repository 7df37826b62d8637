import { reactive, watch } from 'vue'
import { useAsyncData } from '@/components/asyncData'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'

/** 1 province, 2 city, 3 district. */
type Level = 1 | 2 | 3

export interface RegionRow {
  id: number
  name: string
  /** The region around it; 0 for provinces. */
  pid: number
  type: Level
  code?: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    RegionList: RegionRow[]
  }
}

export interface Region {
  provinceId: number
  provinceName: string
  cityId: number
  cityName: string
  areaId: number
  areaName: string
  /** Code of the district. */
  code?: string
}

const placeholder = (type: Level): RegionRow => ({
  id: 0,
  name: ['省份', '城市', '区县'][type - 1],
  pid: 0,
  type,
})

const entriesOf = (region: Region): RegionRow[] => [
  { id: region.provinceId, name: region.provinceName, pid: 0, type: 1 },
  { id: region.cityId, name: region.cityName, pid: region.provinceId, type: 2 },
  { id: region.areaId, name: region.areaName, pid: region.cityId, type: 3, code: region.code },
]

/** The steps of choosing a district: one list a level, each loaded when it is shown. */
export function useRegionPicker() {
  const regions = useAsyncData((query: { pid?: number }) => dataOrThrow(request(apiTable.RegionList, query)))

  const picker = reactive({
    /** What is chosen of each level, or its placeholder. */
    selectRegionList: [placeholder(1), placeholder(2), placeholder(3)],
    /** The level on display. */
    regionType: 1 as Level,
    regions,

    get selectRegionDone(): boolean {
      return picker.selectRegionList.every(({ id }) => id !== 0)
    },
    get selected(): RegionRow | undefined {
      const { id } = picker.selectRegionList[picker.regionType - 1]
      return regions.data?.find((row) => row.type === picker.regionType && row.id === id)
    },
    get region(): Region {
      const [province, city, area] = picker.selectRegionList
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

    /** Begins at the districts beside the one given, else at the provinces. */
    chooseRegion(region?: Region) {
      const known = region && region.provinceId > 0 && region.cityId > 0 && region.areaId > 0
      picker.selectRegionList = known ? entriesOf(region) : [placeholder(1), placeholder(2), placeholder(3)]
      picker.regionType = known ? 3 : 1
      return regions.reload({ pid: known ? region.cityId : 0 })
    },
    selectRegion(row: RegionRow) {
      picker.selectRegionList = picker.selectRegionList.map((entry) =>
        entry.type < row.type ? entry : entry.type === row.type ? row : placeholder(entry.type),
      )
      if (row.type === 3) return
      picker.regionType = (row.type + 1) as Level
      void regions.reload({ pid: row.id })
    },
    /** A level can be shown once the one above it is chosen. */
    selectRegionType(type: Level) {
      if (type === picker.regionType || (type > 1 && picker.selectRegionList[type - 2].id <= 0)) return
      picker.regionType = type
      void regions.reload({ pid: picker.selectRegionList[type - 1].pid })
    },
  })
  // a city without districts stands for its own: an address needs one
  watch(
    () => regions.empty && picker.regionType === 3,
    (isUndivided) => {
      const [province, city] = picker.selectRegionList
      if (isUndivided)
        picker.selectRegionList = [province, city, { ...city, type: 3, pid: city.id, name: '' }]
    },
  )
  return picker
}
