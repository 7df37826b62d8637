import { beforeEach, expect, test, vi } from 'vitest'
import { useRegionPicker, type RegionRow } from './useRegionPicker'

const createRegion = (id: number, parentId: number, type: 1 | 2 | 3): RegionRow => ({
  id,
  pid: parentId,
  type,
  name: `r${id}`,
  code: `${id}`,
})
const regions = [
  createRegion(1, 0, 1),
  createRegion(2, 0, 1),
  createRegion(11, 1, 2),
  createRegion(21, 2, 2),
  createRegion(111, 11, 3),
  createRegion(112, 11, 3),
]

/** Functions that reply to a pending request for regions. The key is the id of their province or city. */
let sendReplyByParentId: Record<number, () => void>
beforeEach(() => {
  sendReplyByParentId = {}
  vi.mocked(uni.request).mockImplementation((options) => {
    const { pid: parentId } = options.data as { pid: number }
    const data = regions.filter(({ pid }) => pid === parentId)
    sendReplyByParentId[parentId] = () =>
      options.success?.({ statusCode: 200, data: { errno: 0, data } } as never)
    return undefined as never
  })
})
const sendReply = async (parentId: number) => {
  sendReplyByParentId[parentId]()
  await new Promise((resolve) => setTimeout(resolve))
}
const getIds = (rows?: RegionRow[]) => rows?.map(({ id }) => id)

test('selects province, city and district one after the other', async () => {
  const picker = useRegionPicker()
  picker.start()
  await sendReply(0)
  expect(getIds(picker.regions.data)).toEqual([1, 2])

  picker.select(regions[0])
  await sendReply(1)
  picker.select(regions[2])
  await sendReply(11)
  expect(picker.isComplete).toBe(false)
  picker.select(regions[5])
  expect(picker.isComplete).toBe(true)
  expect(picker.selectedRow?.id).toBe(112)
  expect(picker.region).toMatchObject({ provinceId: 1, cityName: 'r11', areaId: 112, code: '112' })

  picker.showLevel(1)
  await sendReply(0)
  expect(picker.selectedRow?.id).toBe(1)
  picker.select(regions[1])
  expect(picker.selection.map(({ name }) => name)).toEqual(['r2', '城市', '区县'])
  picker.showLevel(3)
  expect(picker.level).toBe(2)
  picker.showLevel(1)
  await sendReply(0)
  picker.showLevel(2)
  await sendReply(2)
  expect(getIds(picker.regions.data)).toEqual([21])
})

test('lets the user select a city without a district if the city has no districts', async () => {
  const picker = useRegionPicker()
  picker.start()
  await sendReply(0)
  picker.select(regions[1])
  await sendReply(2)
  // the request for the districts fails at first, and the test retries it below
  const rejection = { statusCode: 200, data: { errno: 700 } }
  vi.mocked(uni.request).mockImplementationOnce((options) => options.success?.(rejection as never) as never)
  picker.select(regions[3])
  await vi.waitFor(() => expect(picker.regions.state).toBe('failed'))
  expect(picker.isComplete).toBe(false)
  void picker.regions.retry()
  await sendReply(21)
  expect(picker.isComplete).toBe(true)
  expect(picker.region).toMatchObject({ cityName: 'r21', areaId: 21, areaName: '', code: '21' })
})

test('opens with the list of districts if a region is already selected', async () => {
  const picker = useRegionPicker()
  picker.start({
    provinceId: 1,
    provinceName: 'a',
    cityId: 11,
    cityName: 'b',
    areaId: 111,
    areaName: 'c',
  })
  await sendReply(11)
  expect([picker.level, picker.selectedRow?.id, picker.isComplete]).toEqual([3, 111, true])

  picker.start()
  expect(picker.regions.data).toBeUndefined()
})

test('ignores a late reply with the cities of a province that is no longer selected', async () => {
  const picker = useRegionPicker()
  picker.start()
  await sendReply(0)
  picker.select(regions[0])
  picker.select(regions[1])
  await sendReply(2)
  await sendReply(1)
  expect(getIds(picker.regions.data)).toEqual([21])
})
