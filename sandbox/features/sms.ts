import { randomInt } from 'node:crypto'
import { control, refuse, serve } from '../core/endpoints'
import { held, MINUTE, now } from '../core/world'

const codes = held(() => new Map<string, { code: string; until: number }>())

/** Whether a code was sent to this number in the last five minutes. */
function checkSms(mobile: unknown, code: unknown): boolean {
  const sent = codes.value.get(String(mobile))
  return sent !== undefined && sent.until > now() && sent.code === code
}

/** The same for what a code may do only once. */
export const spendSms = (mobile: unknown, code: unknown) =>
  checkSms(mobile, code) && codes.value.delete(String(mobile))

serve({
  'auth/regCaptcha'({ input }) {
    const mobile = String(input.mobile ?? '')
    if (!/^1\d{10}$/.test(mobile)) return refuse(700, '手机号不正确')
    const code = String(randomInt(100_000, 1_000_000))
    codes.value.set(mobile, { code, until: now() + 5 * MINUTE })
    console.log(`SMS to ${mobile}: ${code}`)
  },
})

control({
  /** The code that was sent to a number last. */
  lastSms: ({ mobile }) => ({ code: codes.value.get(String(mobile))?.code }),
})
