import { apiTable } from '@/utils/apiTable'

/** Where an account gets its phone number when the carrier does not tell it. */
export const bindBySms = '/pages/auth/bindPhone/bindPhone'

/** The two sets of sign-in pages: the main one, and the digital section's own. */
export const families = {
  main: {
    /** Where a signed-out user is sent. */
    signIn: '/pages/auth/login/login',
    passwordSignIn: '/pages/auth/login/login',
    codeSignIn: '/pages/auth/codeLogin/codeLogin',
    reset: '/pages/auth/reset/reset',
    resetTwo: '/pages/auth/resetTwo/resetTwo',
    resetSuccess: '/pages/auth/resetSuccess/resetSuccess',
    resetUrl: apiTable.RetrievePwdvlmr,
  },
  digital: {
    signIn: '/zefDANFT/pages/auth/login/login',
    passwordSignIn: '/zefDANFT/pages/auth/accountLogin/accountLogin',
    codeSignIn: '/zefDANFT/pages/auth/codeLogin/codeLogin',
    reset: '/zefDANFT/pages/auth/reset/reset',
    resetTwo: '/zefDANFT/pages/auth/resetTwo/resetTwo',
    resetSuccess: '/zefDANFT/pages/auth/resetSuccess/resetSuccess',
    resetUrl: apiTable.AuthReset,
  },
} as const

export type FamilyName = keyof typeof families
