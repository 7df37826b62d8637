import { watch } from 'vue'
import { trackCurrentPage } from '@/app/currentPage'
import { openPage } from '@/app/openPage'
import { useAsyncData } from '@/components/asyncData'
import { showToast } from '@/utils/feedback'
import { dataOrThrow, NOT_SIGNED_IN, getErrorMessage, toApiError, type ApiReply } from '@/utils/request'
import { session } from '@/utils/session'
import { signInPages, type SignInMall } from './signInPages'

/**
 * Opens the sign-in page and returns true if the user is a guest. The interrupted action is not resumed: after signing
 * in, the user returns to the page and has to repeat the tap.
 */
export function requireSignIn(mall: SignInMall = 'main'): boolean {
  if (session.isSignedIn) return false
  openPage(signInPages[mall].signIn)
  return true
}

/**
 * Loads data from an endpoint that returns an empty list to guests. Throws a "not signed in" error for guests, so that
 * the page asks them to sign in instead of showing an empty list.
 */
export async function userDataOrThrow<Data>(sendRequest: () => Promise<ApiReply<Data>>): Promise<Data> {
  if (!session.isSignedIn) throw toApiError({ errno: NOT_SIGNED_IN, data: undefined })
  return dataOrThrow(sendRequest())
}

/** Shows the server's error message, or opens the sign-in page if the session has expired. */
export function showApiError(
  reply: ApiReply | undefined,
  showMessage: (message: string) => unknown = showToast,
) {
  if (reply?.errno !== NOT_SIGNED_IN) return void showMessage(getErrorMessage(reply))
  session.markExpired()
  requireSignIn()
}

/**
 * Loads data of the signed-in user for a page. Guests are sent to the sign-in page, but only once, so that they can go
 * back and leave the page. `onError` receives the messages of other errors, for pages without an `AsyncContent`. It is
 * not called after the user has left the page.
 */
export function useUserData<Data>(load: () => Promise<Data>, onError?: (message: string) => unknown) {
  let isStillOnPage: () => boolean
  const userData = useAsyncData(() => {
    isStillOnPage = trackCurrentPage()
    return load()
  })
  const needsSignIn = () => userData.error?.isSignedOut
  watch(needsSignIn, (isGuest) => isGuest && requireSignIn())
  watch(
    () => userData.state,
    (state) => {
      if (state === 'failed' && !needsSignIn() && isStillOnPage())
        onError?.(userData.error?.reason ?? getErrorMessage())
    },
  )
  return userData
}
