import { ALREADY_SUBMITTED, OUTCOME_UNKNOWN } from '@/app/sendOnce'
import { requireSignIn } from '@/domain/account/requireSignIn'
import { showToast } from '@/utils/feedback'
import { NOT_SIGNED_IN, getErrorMessage, type ApiReply } from '@/utils/request'

/**
 * Shows `message` in a toast, followed by the server's reason if there is one. Opens the sign-in page if the session has
 * expired.
 */
export function showFailure(message: string, reply?: ApiReply) {
  if (!reply) return showToast(getErrorMessage())
  // these replies don't mean that the request has failed
  if ([ALREADY_SUBMITTED, OUTCOME_UNKNOWN].includes(reply.errno)) return showToast(getErrorMessage(reply))
  showToast(reply.errmsg ? `${message}，${reply.errmsg}` : message)
  if (reply.errno === NOT_SIGNED_IN) requireSignIn()
}
