import { onShow } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { toast } from '@/utils/feedback'
import { reasonOf } from '@/utils/request'
import { onThisPage } from './onThisPage'

/**
 * One submit of a page at a time: taps are dropped until the answer is there. A task that leaves the page
 * returns how, which counts only while the page is on screen, or true if it has left already; taps count again
 * when the page is back on screen.
 */
export function useSubmit() {
  let left = false
  const submit = shallowReactive({
    busy: false,
    async run(task: () => Promise<boolean | void | (() => void)>) {
      if (submit.busy) return
      const isHere = onThisPage()
      submit.busy = true
      try {
        const leave = await task()
        const leads = typeof leave === 'function'
        left = leads || leave === true
        if (leads && isHere()) leave()
      } catch (reason) {
        // a call without a reply rejects with the container's record, never with an Error
        if (reason instanceof Error) throw reason
        toast(reasonOf())
      } finally {
        submit.busy = left
      }
    },
  })
  onShow(() => {
    if (left) left = submit.busy = false
  })
  return submit
}
