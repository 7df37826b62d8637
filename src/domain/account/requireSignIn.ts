import { watch } from 'vue'
import { openPage } from '@/app/openPage'
import { useAsyncData } from '@/components/asyncData'
import { showToast } from '@/utils/feedback'
import { dataOrThrow, NOT_SIGNED_IN, errorMessageOf, toApiError, type ApiReply } from '@/utils/request'
import { session } from '@/utils/session'
import { families, type FamilyName } from './family'

/**
 * True for a signed-out user, with the sign-in page opened on top. What the user wanted is not taken up
 * again: the page below refreshes when it shows, and the next tap goes through.
 */
export function requireSignIn(family: FamilyName = 'main'): boolean {
  if (session.hasLogin) return false
  openPage(families[family].signIn)
  return true
}

/** For what is the user's own, where the server answers a guest that there is nothing. */
export async function userDataOrThrow<Data>(call: () => Promise<ApiReply<Data>>): Promise<Data> {
  if (!session.hasLogin) throw toApiError({ errno: NOT_SIGNED_IN, data: undefined })
  return dataOrThrow(call())
}

/** Tells why the server refused; after a session that has ended, the sign-in page does. */
export function showApiError(reply: ApiReply | undefined, say: (reason: string) => unknown = showToast) {
  if (reply?.errno !== NOT_SIGNED_IN) return void say(errorMessageOf(reply))
  session.refuse()
  requireSignIn()
}

/**
 * What a page loads about its user. Signed out, it opens the sign-in page only once, so that going back from
 * there leads out of the page. `tell` hears of other failures, where no frame shows them.
 */
export function useOwnData<Data>(load: () => Promise<Data>, tell?: (reason: string) => unknown) {
  const record = useAsyncData(load)
  const isSignedOut = () => record.refusal?.isSignedOut
  watch(isSignedOut, (is) => is && requireSignIn())
  watch(
    () => record.state,
    (state) => state === 'failed' && !isSignedOut() && tell?.(record.refusal?.reason ?? errorMessageOf()),
  )
  return record
}
