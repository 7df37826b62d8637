import { apiTable } from '@/utils/apiTable'

/** The page for adding a phone number with an SMS code, if the carrier doesn't provide the number. */
export const bindPhonePage = '/pages/auth/bindPhone/bindPhone'

export const signInPages = {
  main: {
    /** Opened when a guest tries to do something that requires an account. */
    signIn: '/pages/auth/login/login',
    passwordSignIn: '/pages/auth/login/login',
    /** Sign-in with an SMS code. */
    codeSignIn: '/pages/auth/codeLogin/codeLogin',
    /** First step of a password reset: phone number and SMS code. */
    resetCode: '/pages/auth/reset/reset',
    /** Second step of a password reset: the new password. */
    newPassword: '/pages/auth/resetTwo/resetTwo',
    resetSuccess: '/pages/auth/resetSuccess/resetSuccess',
    /** Endpoint that sets the new password. */
    resetUrl: apiTable.RetrievePwdvlmr,
  },
  digital: {
    signIn: '/zefDANFT/pages/auth/login/login',
    passwordSignIn: '/zefDANFT/pages/auth/accountLogin/accountLogin',
    codeSignIn: '/zefDANFT/pages/auth/codeLogin/codeLogin',
    resetCode: '/zefDANFT/pages/auth/reset/reset',
    newPassword: '/zefDANFT/pages/auth/resetTwo/resetTwo',
    resetSuccess: '/zefDANFT/pages/auth/resetSuccess/resetSuccess',
    resetUrl: apiTable.AuthReset,
  },
} as const

/** The main mall and the mall for digital art have their own pages for signing in. */
export type SignInMall = keyof typeof signInPages
