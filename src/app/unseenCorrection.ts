/**
 * Some fields complete or limit their value when the user leaves them. If the user leaves the field by tapping the submit
 * button, the same tap would submit a value that the user has never seen. The fields therefore report such corrections,
 * and `useSubmit` ignores the next tap and asks the user to check the value.
 */
import { trackCurrentPage } from './currentPage'

/**
 * Tells whether the user is still on the page where a typed value was corrected. Undefined if there is no correction that
 * the user still has to check.
 */
let isOnCorrectedPage: (() => boolean) | undefined

/** Called when leaving a field has changed a value on screen. */
export function reportCorrection() {
  isOnCorrectedPage = trackCurrentPage()
}

/** Called when the tap that left the field turns out to be no submission, for example because it focused another field. */
export function acceptCorrection() {
  isOnCorrectedPage = undefined
}

/** Whether a correction on this page has not been accepted yet. Accepts it, so that the next submission succeeds. */
export function takeCorrection(): boolean {
  const isUnseen = isOnCorrectedPage?.() ?? false
  acceptCorrection()
  return isUnseen
}
