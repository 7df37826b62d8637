import { onShow } from '@dcloudio/uni-app'
import { getPageAt, goBack, openPage, type PagePath, type Query } from './openPage'

const pagesToSkip = new WeakSet<object>()

/** Marks the last opened pages as finished, so that going back skips them. These pages must call `useSkipOnBack`. */
export const skipOnBack = (count = 1) =>
  getCurrentPages()
    .slice(-count)
    .forEach((page) => pagesToSkip.add(page))

/**
 * Goes back further when the user returns to a page that is marked as finished. All finished pages are skipped in one
 * step, because a second step back can get lost while the first one is still in progress.
 */
export const useSkipOnBack = () =>
  onShow(() => {
    const stack = getCurrentPages()
    let count = 0
    while (pagesToSkip.has(stack.at(-1 - count)!)) count++
    if (count) goBack(count)
  })

/**
 * Replaces the current page with a list in which something has changed. If the user came from this list, going back
 * skips the old one. The list must call `useSkipOnBack`.
 */
export function openListAgain(path: PagePath, query: Query = {}) {
  if (getPageAt(1)?.route === path.slice(1)) skipOnBack(2)
  openPage(path, query, 'replace')
}
