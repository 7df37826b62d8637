import { replaceLookalikes } from '@/utils/lookalikeLetters'
import { isValidPhone } from '@/utils/validators'

/** Each names the first thing wrong with a form, in the order in which its fields are asked for; or nothing. */

const firstFault = (...checks: [wrong: boolean, text: string][]) => checks.find(([wrong]) => wrong)?.[1] ?? ''

export const validateSignIn = (mobile: string, password: string) =>
  firstFault([!mobile || !password, '请输入手机号和密码'], [!isValidPhone(mobile), '手机号输入不正确'])

/** One rule wherever a password is chosen, as the fields say it. */
const passwordChecks = ({ length }: string): [wrong: boolean, text: string][] => [
  [length < 8, '密码不得少于8位'],
  [length > 16, '密码不得超过16位'],
]

export const validateRegistration = (mobile: string, password: string, code: string) =>
  firstFault(
    ...passwordChecks(password),
    [!mobile || !code, '手机号和验证码不能为空'],
    [!isValidPhone(mobile), '手机号输入不正确'],
  )

export const validateNewPassword = (password: string, again: string, different = '确认密码不一致') =>
  firstFault(...passwordChecks(password), [password !== again, different])

export interface ContactInfo {
  mobile: string
  phoneCode: string
  email: string
  /** Names of province, city and district, run together. */
  region: string
  address: string
}

export const validateContact = ({ mobile, phoneCode, region, address }: ContactInfo) =>
  firstFault(
    [!mobile, '请输入手机号码'],
    [!phoneCode, '请输入验证码'],
    [!region, '请输入省市区'],
    [!address.trim(), '请输入详细地址'],
    [!isValidPhone(mobile), '手机号不正确'],
  )

export interface BankCard {
  bankName: string
  openBankName: string
  bankNumber: string
  bankUserMobile: string
}

export const validateBankCard = ({ bankName, bankNumber, bankUserMobile }: BankCard) =>
  firstFault(
    [!bankName, '请输入银行名称'],
    [!bankNumber, '请输入银行卡号'],
    [!bankUserMobile, '请输入预留手机号'],
  )

export const isNickname = (text: string) => /^[\dA-Za-z\u4e00-\u9f5a]{4,16}$/.test(text)

/** Letters of other scripts, and with marks, that pass for Latin ones. */
const lookAlike = /[\u00c0-\u058f\u13a0-\u13ff\u1d00-\u1fff\ua640-\ua7ff]/

/** A name in which only the platform itself may speak, also one that only looks like it. */
export function isPlatformName(name: string): boolean {
  const plain = replaceLookalikes(name)
  const letters = plain
    .replace(/[^\dA-Za-z\u4e00-\u9fff]/g, '')
    .toLowerCase()
    .replace(/0/g, 'o')
    .replace(/[1i]/g, 'l')
  return lookAlike.test(plain) || /velmora|维墨拉|官方|客服|平台|拍卖师|管理员/.test(letters)
}

export const isAvatarFile = (name: string) => /\.(png|jpe?g)$/i.test(name)
