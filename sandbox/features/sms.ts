import { randomInt } from 'node:crypto'
import { REJECTED, defineControls, reject, defineEndpoints } from '../core/endpoints'
import { createState, MINUTE, now } from '../core/state'

const codesByMobile = createState(() => new Map<string, { code: string; expiresAt: number }>())

function isValidSmsCode(mobile: unknown, code: unknown): boolean {
  const sentCode = codesByMobile.value.get(String(mobile))
  return sentCode !== undefined && sentCode.expiresAt > now() && sentCode.code === code
}

/** Returns true if the code is valid. Each code can be used only once. */
export const redeemSmsCode = (mobile: unknown, code: unknown) =>
  isValidSmsCode(mobile, code) && codesByMobile.value.delete(String(mobile))

defineEndpoints({
  'auth/regCaptcha'({ input }) {
    const mobile = String(input.mobile ?? '')
    if (!/^1\d{10}$/.test(mobile)) return reject(REJECTED, '手机号不正确')
    const code = String(randomInt(100_000, 1_000_000))
    codesByMobile.value.set(mobile, { code, expiresAt: now() + 5 * MINUTE })
    console.log(`SMS to ${mobile}: your code is ${code}`)
  },
})

defineControls({
  /** Returns the latest code that was sent to a phone number. */
  lastSms: ({ mobile }) => ({ code: codesByMobile.value.get(String(mobile))?.code }),
})
