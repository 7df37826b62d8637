import { onShow } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { showToast } from '@/utils/feedback'
import { notifyIfSlow } from '@/utils/timeouts'
import { errorMessageOf, watchSessionExpiry, type toApiError } from '@/utils/request'
import { session } from '@/utils/session'
import { localized } from './language'
import { trackCurrentPage } from './currentPage'
import { watchPageOpening, openPage } from './openPage'

type Refusal = NonNullable<ReturnType<typeof toApiError>>

interface Manner {
  /** Taps count again as soon as the answer is late: for what changes nothing more the second time. */
  again?: boolean
  /** Says how it ended to a user who has left the page meanwhile. */
  elsewhere?: string
}

/** Says that nobody has been forgotten. */
const tellLate = () =>
  showToast(localized('暂未收到答复，正在继续等待', 'No answer yet. Still waiting for it'))

/** Says something to the user who is here now, and to nobody who signs in after them. */
function sayToUser() {
  const { userId } = session.user
  return (say: () => void) => {
    const now = session.user.userId
    if (!userId || !now || now === userId) say()
  }
}

/** For what is changed without a form to submit: the same answer, and the user is told when it takes long. */
export async function withSlowNotice<Answer>(answer: Promise<Answer>): Promise<Answer> {
  const tell = sayToUser()
  const end = notifyIfSlow(() => tell(tellLate))
  try {
    return await answer
  } finally {
    end()
  }
}

/** Nothing that the page said of the refusal stays on screen: it would read as if something else were wrong. */
function signIn(isOpening: boolean) {
  uni.hideToast()
  if (!isOpening) openPage('/pages/auth/login/login')
}

/**
 * One submit of a page at a time: taps are dropped until the answer is there, however late, and the user is told
 * when it takes long. A task that leaves the page returns how, which counts only while the page is on screen; taps
 * count again when it is back on screen. When the server asks who the user is, the sign-in page opens on top, whatever
 * the task makes of that answer: what was typed is still there afterwards.
 */
export function useSubmit() {
  let left = false
  let isLate = false
  let newest = 0
  const submit = shallowReactive({
    busy: false,
    async run(task: () => Promise<void | (() => void)>, { again, elsewhere }: Manner = {}) {
      if (submit.busy) return void (isLate && tellLate())
      const isHere = trackCurrentPage()
      const tell = sayToUser()
      const needsSignIn = watchSessionExpiry()
      const hasOpened = watchPageOpening()
      const mine = ++newest
      submit.busy = true
      const end = notifyIfSlow(() => {
        tell(tellLate)
        if (mine !== newest) return
        isLate = true
        if (again) submit.busy = false
      })
      try {
        const leave = await task()
        if (typeof leave === 'function') {
          left = true
          if (isHere()) leave()
          else if (elsewhere) tell(() => showToast(elsewhere))
        } else if (needsSignIn() && isHere()) signIn(hasOpened())
      } catch (reason) {
        // a call without a reply rejects with the container's record, never with an Error
        if (reason instanceof Error) throw reason
        if (needsSignIn() && isHere()) signIn(hasOpened())
        else tell(() => showToast((reason as Partial<Refusal> | undefined)?.reason ?? errorMessageOf()))
      } finally {
        end()
        if (mine === newest) {
          isLate = false
          submit.busy = left
        }
      }
    },
  })
  onShow(() => {
    if (left) left = submit.busy = false
  })
  return submit
}
