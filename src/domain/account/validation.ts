import { replaceLookalikes } from '@/utils/lookalikeLetters'
import { isValidPhone } from '@/utils/validators'

/** Returns the text of the first failed check, or an empty text if the form is valid. */
const findFirstError = (...checks: [isInvalid: boolean, text: string][]) =>
  checks.find(([isInvalid]) => isInvalid)?.[1] ?? ''

export const validateSignIn = (mobile: string, password: string) =>
  findFirstError([!mobile || !password, '请输入手机号和密码'], [!isValidPhone(mobile), '手机号输入不正确'])

const getPasswordChecks = ({ length }: string): [isInvalid: boolean, text: string][] => [
  [length < 8, '密码不得少于8位'],
  [length > 16, '密码不得超过16位'],
]

export const validateRegistration = (mobile: string, password: string, smsCode: string) =>
  findFirstError(
    ...getPasswordChecks(password),
    [!mobile || !smsCode, '手机号和验证码不能为空'],
    [!isValidPhone(mobile), '手机号输入不正确'],
  )

export const validateNewPassword = (
  password: string,
  repeatedPassword: string,
  mismatchText = '确认密码不一致',
) => findFirstError(...getPasswordChecks(password), [password !== repeatedPassword, mismatchText])

export interface ContactInfo {
  mobile: string
  smsCode: string
  email: string
  /** Names of province, city and district in one text. */
  region: string
  /** Street and house number. */
  address: string
}

export const validateContact = ({ mobile, smsCode, region, address }: ContactInfo) =>
  findFirstError(
    [!mobile, '请输入手机号码'],
    [!smsCode, '请输入验证码'],
    [!region, '请输入省市区'],
    [!address.trim(), '请输入详细地址'],
    [!isValidPhone(mobile), '手机号不正确'],
  )

export interface BankCard {
  bankName: string
  /** Branch of the bank. */
  openBankName: string
  bankNumber: string
  /** Phone number that is registered with the bank. */
  bankUserMobile: string
}

export const validateBankCard = ({ bankName, bankNumber, bankUserMobile }: BankCard) =>
  findFirstError(
    [!bankName, '请输入银行名称'],
    [!bankNumber, '请输入银行卡号'],
    [!bankUserMobile, '请输入预留手机号'],
  )

export const isValidNickname = (text: string) => /^[\dA-Za-z\u4e00-\u9f5a]{4,16}$/.test(text)

/** Letters of other scripts, or with diacritics, that can be mistaken for Latin letters. */
const lookalikeLetters = /[\u00c0-\u058f\u13a0-\u13ff\u1d00-\u1fff\ua640-\ua7ff]/

/** Whether a name could be mistaken for that of the platform or its staff, for example because of similar letters. */
export function isReservedName(name: string): boolean {
  const normalized = replaceLookalikes(name)
  const comparableName = normalized
    .replace(/[^\dA-Za-z\u4e00-\u9fff]/g, '')
    .toLowerCase()
    .replace(/0/g, 'o')
    .replace(/[1i]/g, 'l')
  return (
    lookalikeLetters.test(normalized) || /velmora|维墨拉|官方|客服|平台|拍卖师|管理员/.test(comparableName)
  )
}

export const isAcceptedAvatarFile = (name: string) => /\.(png|jpe?g)$/i.test(name)
