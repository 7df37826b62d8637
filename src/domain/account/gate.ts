import { onUnload } from '@dcloudio/uni-app'
import { openPage } from '@/app/openPage'
import { toast } from '@/utils/feedback'
import { NOT_SIGNED_IN, reasonOf, type Envelope } from '@/utils/request'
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

/** Tells why the server refused; after a session that has ended, the sign-in page does. */
export function sayRefusal(reply: Envelope, say: (reason: string) => unknown = toast) {
  if (reply.errno !== NOT_SIGNED_IN) return void say(reasonOf(reply))
  session.refuse()
  needSignIn()
}

/**
 * For what a page loads about its user by itself: resolves with a reply that succeeded. Signed out, it opens
 * the sign-in page only once, so that going back from there leads out of the page, and never after the page
 * has gone.
 */
export function useUserLoads() {
  let asked = false
  let gone = false
  onUnload(() => void (gone = true))
  return async <Data>(call: Promise<Envelope<Data>>): Promise<Envelope<Data> | undefined> => {
    const reply = await call.catch((): Envelope<Data> | undefined => undefined)
    if (gone) return undefined
    if (!reply) toast(reasonOf())
    else if (reply.errno === 0) {
      asked = false
      return reply
    } else if (reply.errno !== NOT_SIGNED_IN || !asked) sayRefusal(reply)
    asked ||= reply?.errno === NOT_SIGNED_IN
    return undefined
  }
}
