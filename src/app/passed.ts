import { onShow } from '@dcloudio/uni-app'
import { goBack } from './openPage'

const passed = new WeakSet<object>()

/** The topmost pages have done what they were opened for: nobody should come back to them. */
export const passBy = (count = 1) =>
  getCurrentPages()
    .slice(-count)
    .forEach((page) => passed.add(page))

/** On a page that can be passed by: who comes back to it later goes on to the page below. */
export const usePassing = () =>
  onShow(() => {
    const page = getCurrentPages().at(-1)
    if (page && passed.has(page)) goBack()
  })
