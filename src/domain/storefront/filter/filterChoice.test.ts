import { expect, test } from 'vitest'
import { toggleItem, useFilterChoice } from './filterChoice'

test.each([
  ['resets the draft to the applied choice', {}, [1]],
  ['keeps the draft with the option keepsDraft', { keepsDraft: true }, [1, 2]],
])('closing the panel without confirming %s', (_, options, reopenedDraft) => {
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
