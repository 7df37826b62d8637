/**
 * Some fields complete or limit their value when the user leaves them. If the user leaves the field by tapping the submit
 * button, the same tap would submit a value that the user has never seen. The fields therefore report such corrections,
 * and `useSubmit` ignores the next tap and asks the user to check the value.
 */
import { nextTick } from 'vue'
import { monotonicNow } from '@/utils/time'
import { trackCurrentPage } from './currentPage'

/** A later tap is a new one: the user has had time to read the corrected value. */
const READING_TIME_MS = 1000

/**
 * Tells whether the user is still on the page where a typed value was corrected. Undefined if there is no correction that
 * the user still has to check.
 */
let isOnCorrectedPage: (() => boolean) | undefined
let correctedAt = 0

/** Called when leaving a field has changed a value on screen. */
export function reportCorrection() {
  isOnCorrectedPage = trackCurrentPage()
  correctedAt = monotonicNow()
  // the user can only read the value after the page has been updated, which can take long on a slow phone
  void nextTick(() => (correctedAt = monotonicNow()))
}

/** Called when the tap that left the field turns out to be no submission, for example because it focused another field. */
export function acceptCorrection() {
  isOnCorrectedPage = undefined
}

/** Whether a value on this page was corrected only just now. Accepts it, so that the next submission succeeds. */
export function takeCorrection(): boolean {
  const isUnseen = monotonicNow() - correctedAt < READING_TIME_MS && (isOnCorrectedPage?.() ?? false)
  acceptCorrection()
  return isUnseen
}
