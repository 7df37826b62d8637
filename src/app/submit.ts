import { onShow } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { toast } from '@/utils/feedback'
import { NoAnswer } from '@/utils/patience'
import { reasonOf } from '@/utils/request'
import { onThisPage } from './onThisPage'

/**
 * One submit of a page at a time: taps are dropped until the answer is there. A task that leaves the page
 * returns how, which counts only while the page is on screen; taps count again when it is back on screen.
 */
export function useSubmit() {
  let left = false
  const submit = shallowReactive({
    busy: false,
    async run(task: () => Promise<void | (() => void)>) {
      if (submit.busy) return
      const isHere = onThisPage()
      submit.busy = true
      try {
        const leave = await task()
        if (typeof leave === 'function') {
          left = true
          if (isHere()) leave()
        }
      } catch (reason) {
        // a call without a reply rejects with the container's record, never with an Error
        if (reason instanceof Error) throw reason
        toast(reason instanceof NoAnswer ? '暂未收到答复，请稍后确认结果' : reasonOf())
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
