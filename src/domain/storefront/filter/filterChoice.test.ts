import { expect, test } from 'vitest'
import { toggled, useFilterChoice } from './filterChoice'

test.each([
  ['opens again with what is applied', {}, [1]],
  ['opens again as it was left', { keeps: true }, [1, 2]],
])('a panel that is closed without a confirmation %s', (_, options, shown) => {
  const filter = useFilterChoice({ ids: [] as number[] }, options)
  filter.open()
  filter.draft.ids = toggled(filter.draft.ids, 1)
  filter.confirm()
  filter.open()
  filter.draft.ids = toggled(filter.draft.ids, 2)
  filter.close()
  expect(filter.applied.ids).toEqual([1])
  filter.open()
  expect(filter.draft.ids).toEqual(shown)
  filter.reset()
  expect([filter.draft.ids, filter.applied.ids]).toEqual([[], [1]])
})
