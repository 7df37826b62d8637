import { randomInt } from 'node:crypto'
import { defineControls, reject, defineEndpoints } from '../core/endpoints'
import { createState, MINUTE, now } from '../core/state'

const codes = createState(() => new Map<string, { code: string; until: number }>())

/** Whether a code was sent to this number in the last five minutes. */
function checkSms(mobile: unknown, code: unknown): boolean {
  const sent = codes.value.get(String(mobile))
  return sent !== undefined && sent.until > now() && sent.code === code
}

/** The same for what a code may do only once. */
export const spendSms = (mobile: unknown, code: unknown) =>
  checkSms(mobile, code) && codes.value.delete(String(mobile))

defineEndpoints({
  'auth/regCaptcha'({ input }) {
    const mobile = String(input.mobile ?? '')
    if (!/^1\d{10}$/.test(mobile)) return reject(700, '手机号不正确')
    const code = String(randomInt(100_000, 1_000_000))
    codes.value.set(mobile, { code, until: now() + 5 * MINUTE })
    console.log(`SMS to ${mobile}: ${code}`)
  },
})

defineControls({
  /** The code that was sent to a number last. */
  lastSms: ({ mobile }) => ({ code: codes.value.get(String(mobile))?.code }),
})
