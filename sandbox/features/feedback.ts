import { isValidPhone } from '@/utils/validators'
import {
  REJECTED,
  defineControls,
  reject,
  defineEndpoints,
  requireUser,
  type JsonObject,
} from '../core/endpoints'
import { createState } from '../core/state'

const feedbackMessages = createState((): JsonObject[] => [])

defineEndpoints({
  'feedback/submit': requireUser(({ input, user }) => {
    if (!input.feedType || !input.content || !isValidPhone(String(input.mobile)))
      return reject(REJECTED, '请填写完整的反馈内容')
    feedbackMessages.value.push({ ...input, userId: user.id })
  }),
})

defineControls({
  /** Oldest first. */
  listFeedback: () => feedbackMessages.value,
})
