import { onShow } from '@dcloudio/uni-app'
import { ref, shallowReactive, watch } from 'vue'
import { allowLeavingDuring } from '@/platform/backButton'
import { showToast } from '@/utils/feedback'
import { notifyIfSlow } from '@/utils/timeouts'
import { getErrorMessage, watchSessionExpiry, type toApiError } from '@/utils/request'
import { session } from '@/utils/session'
import { localized } from './language'
import { trackCurrentPage } from './currentPage'
import { watchPageOpening, openPage } from './openPage'
import { takeCorrection } from './unseenCorrection'

type ApiError = NonNullable<ReturnType<typeof toApiError>>

interface SubmitOptions {
  /** The user may submit again while a slow request is still pending. Only for requests that are safe to repeat. */
  isRepeatable?: boolean
  /** Shown in a toast if the request succeeds after the user has left the page. */
  messageAfterLeaving?: string
}

export const showSlowNotice = () =>
  showToast(localized('暂未收到答复，正在继续等待', 'No reply yet. Still waiting…'))

/** Returns a function that runs a callback, unless another user has signed in since the function was created. */
function createSameUserGuard() {
  const { userId } = session.user
  return (callback: () => void) => {
    const currentUserId = session.user.userId
    if (!userId || !currentUserId || currentUserId === userId) callback()
  }
}

/**
 * Resolves with the reply, and informs the user if it is slow, unless `isAwaited` returns false by then. For changes that
 * are made without a form.
 */
export async function withSlowNotice<Result>(
  reply: Promise<Result>,
  isAwaited = () => true,
): Promise<Result> {
  const runIfSameUser = createSameUserGuard()
  const stopNotice = notifyIfSlow(() => isAwaited() && runIfSameUser(showSlowNotice))
  try {
    return await reply
  } finally {
    stopNotice()
  }
}

/**
 * Opens the sign-in page, unless another page is already opening. Hides the error toast, which the sign-in page
 * makes unnecessary.
 */
function openSignIn(isOtherPageOpening: boolean) {
  uni.hideToast()
  if (!isOtherPageOpening) openPage('/pages/auth/login/login')
}

const lateReplyCount = ref(0)

/**
 * Reports that the reply to a change has arrived after the user has left the page of that change. Only needed for
 * changes that are sent without `useSubmit`, which does this itself.
 */
export const reportLateReply = () => void lateReplyCount.value++

/**
 * Reloads a record or list if the reply to a change on another page arrives late: the user has gone back in the
 * meantime, so this page has loaded the data from before the change. Returns the record or list. Must be called in the
 * `setup` of a page.
 */
export function reloadAfterLateReply<Source extends { reload: () => unknown }>(source: Source): Source {
  let isStillOnPage = () => false
  onShow(() => void (isStillOnPage = trackCurrentPage()))
  watch(lateReplyCount, () => void (isStillOnPage() && source.reload()))
  return source
}

/**
 * Submits a page's form.
 *
 * - Taps are ignored until the reply arrives, and the user is informed if it is slow.
 * - If the tap has changed a value by leaving its field, the user is asked to check the value first.
 * - To leave the page after a success, `task` returns a function that opens another page. This function is called only
 *   while the page is still on screen. When the user returns to the page, it accepts taps again.
 * - If the session has expired, the sign-in page opens on top, so that the form keeps its input.
 */
export function useSubmit() {
  let hasLeftPage = false
  let isReplySlow = false
  let latestRunNumber = 0
  const submission = shallowReactive({
    isBusy: false,
    async run(
      task: () => Promise<void | (() => void)>,
      { isRepeatable, messageAfterLeaving }: SubmitOptions = {},
    ) {
      if (submission.isBusy) return void (isReplySlow && showSlowNotice())
      if (takeCorrection())
        return showToast(
          localized('输入内容已自动调整，请确认后再提交', 'Your input was adjusted. Please check it first'),
        )
      const isStillOnPage = trackCurrentPage()
      const runIfSameUser = createSameUserGuard()
      const needsSignIn = watchSessionExpiry()
      const hasOpenedPage = watchPageOpening()
      const runNumber = ++latestRunNumber
      submission.isBusy = true
      const stopNotice = notifyIfSlow(() => {
        runIfSameUser(showSlowNotice)
        if (runNumber !== latestRunNumber) return
        isReplySlow = true
        if (isRepeatable) submission.isBusy = false
      })
      try {
        const leavePage = await allowLeavingDuring(task())
        if (!isStillOnPage()) reportLateReply()
        if (typeof leavePage === 'function') {
          hasLeftPage = true
          if (isStillOnPage()) leavePage()
          else if (messageAfterLeaving) runIfSameUser(() => showToast(messageAfterLeaving))
        } else if (needsSignIn() && isStillOnPage()) openSignIn(hasOpenedPage())
      } catch (reason) {
        // uni.request rejects with a plain object, so an Error is a bug in the code
        if (reason instanceof Error) throw reason
        if (needsSignIn() && isStillOnPage()) openSignIn(hasOpenedPage())
        else
          runIfSameUser(() =>
            showToast((reason as Partial<ApiError> | undefined)?.reason ?? getErrorMessage()),
          )
      } finally {
        stopNotice()
        if (runNumber === latestRunNumber) {
          isReplySlow = false
          submission.isBusy = hasLeftPage
        }
      }
    },
  })
  onShow(() => {
    if (hasLeftPage) hasLeftPage = submission.isBusy = false
  })
  return submission
}
