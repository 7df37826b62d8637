import { onShow } from '@dcloudio/uni-app'
import { goBack } from './openPage'

const passed = new WeakSet<object>()

/** The topmost pages have done what they were opened for: nobody should come back to them. */
export const skipOnBack = (count = 1) =>
  getCurrentPages()
    .slice(-count)
    .forEach((page) => passed.add(page))

/**
 * On a page that can be passed by: who comes back to it later goes on to the page below, in one step over all
 * that are passed by, since a step back while the one before still goes on can get lost.
 */
export const useSkipOnBack = () =>
  onShow(() => {
    const stack = getCurrentPages()
    let count = 0
    while (passed.has(stack.at(-1 - count)!)) count++
    if (count) goBack(count)
  })
