import { showToast } from '@/utils/feedback'

const LONGEST = 255

export const isTooLong = (message: string) => message.length > LONGEST

/** Whether an order can hold the whole message; if not, the user is told before anything is sent. */
export function fitsOrder(message: string, { bigger }: { bigger: string }): boolean {
  if (isTooLong(message)) showToast(bigger)
  return !isTooLong(message)
}
