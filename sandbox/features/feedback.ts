import { isValidPhone } from '@/utils/validators'
import { control, refuse, serve, signedIn, type Fields } from '../core/endpoints'
import { held } from '../core/world'

const letters = held((): Fields[] => [])

serve({
  'feedback/submit': signedIn(({ input, user }) => {
    if (!input.feedType || !input.content || !isValidPhone(String(input.mobile)))
      return refuse(700, '请填写完整的反馈内容')
    letters.value.push({ ...input, userId: user.id })
  }),
})

control({
  /** What users have written to the platform, oldest first. */
  feedback: () => letters.value,
})
