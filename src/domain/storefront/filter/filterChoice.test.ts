import { expect, test } from 'vitest'
import { toggleItem, useFilterChoice } from './filterChoice'

test.each([
  ['discards the changes', {}, [1]],
  ['keeps the changes if `keepsDraft` is set', { keepsDraft: true }, [1, 2]],
])('closing the filter panel without confirming it %s', (_, options, reopenedDraft) => {
  const filter = useFilterChoice({ ids: [] as number[] }, options)
  filter.open()
  filter.draft.ids = toggleItem(filter.draft.ids, 1)
  filter.confirm()
  filter.open()
  filter.draft.ids = toggleItem(filter.draft.ids, 2)
  filter.close()
  expect(filter.applied.ids).toEqual([1])
  filter.open()
  expect(filter.draft.ids).toEqual(reopenedDraft)
  filter.reset()
  expect([filter.draft.ids, filter.applied.ids]).toEqual([[], [1]])
})
