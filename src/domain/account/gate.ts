import { watch } from 'vue'
import { openPage } from '@/app/openPage'
import { useRecord } from '@/components/record'
import { toast } from '@/utils/feedback'
import { granted, NOT_SIGNED_IN, reasonOf, refusalOf, type Envelope } from '@/utils/request'
import { session } from '@/utils/session'
import { families, type FamilyName } from './family'

/**
 * True for a signed-out user, with the sign-in page opened on top. What the user wanted is not taken up
 * again: the page below refreshes when it shows, and the next tap goes through.
 */
export function needSignIn(family: FamilyName = 'main'): boolean {
  if (session.hasLogin) return false
  openPage(families[family].signIn)
  return true
}

/** For what is the user's own, where the server answers a guest that there is nothing. */
export async function grantedToUser<Data>(call: () => Promise<Envelope<Data>>): Promise<Data> {
  if (!session.hasLogin) throw refusalOf({ errno: NOT_SIGNED_IN, data: undefined })
  return granted(call())
}

/** Tells why the server refused; after a session that has ended, the sign-in page does. */
export function sayRefusal(reply: Envelope | undefined, say: (reason: string) => unknown = toast) {
  if (reply?.errno !== NOT_SIGNED_IN) return void say(reasonOf(reply))
  session.refuse()
  needSignIn()
}

/**
 * What a page loads about its user. Signed out, it opens the sign-in page only once, so that going back from
 * there leads out of the page. `tell` hears of other failures, where no frame shows them.
 */
export function useOwnRecord<Data>(load: () => Promise<Data>, tell?: (reason: string) => unknown) {
  const record = useRecord(load)
  const isSignedOut = () => record.refusal?.isSignedOut
  watch(isSignedOut, (is) => is && needSignIn())
  watch(
    () => record.state,
    (state) => state === 'failed' && !isSignedOut() && tell?.(record.refusal?.reason ?? reasonOf()),
  )
  return record
}
