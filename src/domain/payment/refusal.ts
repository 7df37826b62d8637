import { ALREADY_SUBMITTED } from '@/app/sendOnce'
import { needSignIn } from '@/domain/account/gate'
import { toast } from '@/utils/feedback'
import { NOT_SIGNED_IN, reasonOf, type Envelope } from '@/utils/request'

/** Shows what failed, with the server's reason if there is one. Opens the sign-in page if the session has expired. */
export function tellRefusal(what: string, reply?: Envelope) {
  if (!reply) return toast(reasonOf())
  if (reply.errno === ALREADY_SUBMITTED) return toast(reasonOf(reply))
  toast(reply.errmsg ? `${what}，${reply.errmsg}` : what)
  if (reply.errno === NOT_SIGNED_IN) needSignIn()
}
