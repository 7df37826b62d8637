import { isValidPhone } from '@/utils/validators'
import { defineControls, reject, defineEndpoints, requireUser, type Fields } from '../core/endpoints'
import { createState } from '../core/state'

const letters = createState((): Fields[] => [])

defineEndpoints({
  'feedback/submit': requireUser(({ input, user }) => {
    if (!input.feedType || !input.content || !isValidPhone(String(input.mobile)))
      return reject(700, '请填写完整的反馈内容')
    letters.value.push({ ...input, userId: user.id })
  }),
})

defineControls({
  /** What users have written to the platform, oldest first. */
  feedback: () => letters.value,
})
