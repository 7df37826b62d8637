import { beforeEach, expect, test, vi } from 'vitest'
import { useRegionPicker, type RegionRow } from './regions'

const row = (id: number, pid: number, type: 1 | 2 | 3): RegionRow => ({
  id,
  pid,
  type,
  name: `r${id}`,
  code: `${id}`,
})
const rows = [row(1, 0, 1), row(2, 0, 1), row(11, 1, 2), row(21, 2, 2), row(111, 11, 3), row(112, 11, 3)]

let replies: Record<number, () => void>
beforeEach(() => {
  replies = {}
  vi.mocked(uni.request).mockImplementation((options) => {
    const { pid } = options.data as { pid: number }
    const data = rows.filter((one) => one.pid === pid)
    replies[pid] = () => options.success?.({ statusCode: 200, data: { errno: 0, data } } as never)
    return undefined as never
  })
})
const answer = async (pid: number) => {
  replies[pid]()
  await new Promise((resolve) => setTimeout(resolve))
}
const ids = (list?: RegionRow[]) => list?.map(({ id }) => id)

test('province, city and district are chosen one after the other', async () => {
  const picker = useRegionPicker()
  picker.chooseRegion()
  await answer(0)
  expect(ids(picker.regions.data)).toEqual([1, 2])

  picker.selectRegion(rows[0])
  await answer(1)
  picker.selectRegion(rows[2])
  await answer(11)
  expect(picker.selectRegionDone).toBe(false)
  picker.selectRegion(rows[5])
  expect(picker.selectRegionDone).toBe(true)
  expect(picker.selected?.id).toBe(112)
  expect(picker.region).toMatchObject({ provinceId: 1, cityName: 'r11', areaId: 112, code: '112' })

  picker.selectRegionType(1)
  await answer(0)
  expect(picker.selected?.id).toBe(1)
  picker.selectRegion(rows[1])
  expect(picker.selectRegionList.map(({ name }) => name)).toEqual(['r2', '城市', '区县'])
  picker.selectRegionType(3)
  expect(picker.regionType).toBe(2)
})

test('a city without districts is chosen by itself', async () => {
  const picker = useRegionPicker()
  picker.chooseRegion()
  await answer(0)
  picker.selectRegion(rows[1])
  await answer(2)
  // the first question is lost
  vi.mocked(uni.request).mockImplementationOnce((options) => options.fail?.({ errMsg: 'fail' }) as never)
  picker.selectRegion(rows[3])
  await vi.waitFor(() => expect(picker.regions.state).toBe('failed'))
  expect(picker.selectRegionDone).toBe(false)
  void picker.regions.next()
  await answer(21)
  expect(picker.selectRegionDone).toBe(true)
  expect(picker.region).toMatchObject({ cityName: 'r21', areaId: 21, areaName: '', code: '21' })
})

test('a known region opens at its districts', async () => {
  const picker = useRegionPicker()
  picker.chooseRegion({
    provinceId: 1,
    provinceName: 'a',
    cityId: 11,
    cityName: 'b',
    areaId: 111,
    areaName: 'c',
  })
  await answer(11)
  expect([picker.regionType, picker.selected?.id, picker.selectRegionDone]).toEqual([3, 111, true])

  picker.chooseRegion()
  expect(picker.regions.data).toBeUndefined()
})

test('a late reply does not put cities under another province', async () => {
  const picker = useRegionPicker()
  picker.chooseRegion()
  await answer(0)
  picker.selectRegion(rows[0])
  picker.selectRegion(rows[1])
  await answer(2)
  await answer(1)
  expect(ids(picker.regions.data)).toEqual([21])
})
