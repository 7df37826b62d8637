import { showToast } from '@/utils/feedback'

const MAX_MESSAGE_LENGTH = 255

export const isMessageTooLong = (message: string) => message.length > MAX_MESSAGE_LENGTH

/** Returns false and shows `messageTooLong` if the message to the seller is too long to be stored with the order. */
export function validateMessage(message: string, { messageTooLong }: { messageTooLong: string }): boolean {
  if (isMessageTooLong(message)) showToast(messageTooLong)
  return !isMessageTooLong(message)
}
