import { onShow } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { toast } from '@/utils/feedback'
import { reasonOf } from './gate'

/**
 * One submit of a page at a time: taps are dropped until the answer is there. A task that leaves the page
 * returns true, and taps count again when the page is back on screen.
 */
export function useSubmit() {
  let left = false
  const submit = shallowReactive({
    busy: false,
    async run(task: () => Promise<boolean | void>) {
      if (submit.busy) return
      submit.busy = true
      try {
        left = (await task()) === true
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
