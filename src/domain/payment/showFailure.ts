import { ALREADY_SUBMITTED } from '@/app/sendOnce'
import { requireSignIn } from '@/domain/account/requireSignIn'
import { showToast } from '@/utils/feedback'
import { NOT_SIGNED_IN, errorMessageOf, type ApiReply } from '@/utils/request'

/** What came to nothing, and why, when the server says so; who is not signed in can do it now. */
export function showFailure(what: string, reply?: ApiReply) {
  if (!reply) return showToast(errorMessageOf())
  if (reply.errno === ALREADY_SUBMITTED) return showToast(errorMessageOf(reply))
  showToast(reply.errmsg ? `${what}，${reply.errmsg}` : what)
  if (reply.errno === NOT_SIGNED_IN) requireSignIn()
}
