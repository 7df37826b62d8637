import { expect, it } from 'vitest'
import {
  validateBankCard,
  validateContact,
  isAcceptedAvatarFile,
  isValidNickname,
  isReservedName,
  validateNewPassword,
  validateRegistration,
  validateSignIn,
} from './validation'

const mobile = '13800000001'
const contact = { mobile, smsCode: '1234', email: '', region: '东海省临川市青石区', address: '松涛路 8 号' }
const bankCard = {
  bankName: '招商银行',
  openBankName: '',
  bankNumber: '6225880000000001',
  bankUserMobile: mobile,
}

it.each([
  [
    'sign-in: reports only the missing password if the phone number is also invalid',
    validateSignIn('12', ''),
    '请输入手机号和密码',
  ],
  [
    'sign-in: rejects an invalid phone number',
    validateSignIn('12800000001', 'Velmora2026'),
    '手机号输入不正确',
  ],
  ['sign-in: accepts a password of any length', validateSignIn(mobile, 'x'), ''],
  [
    'registration: reports only the short password if the phone number is also missing',
    validateRegistration('', '1234567', ''),
    '密码不得少于8位',
  ],
  [
    'registration: rejects a missing SMS code',
    validateRegistration(mobile, '12345678', ''),
    '手机号和验证码不能为空',
  ],
  [
    'registration: rejects an invalid phone number',
    validateRegistration('1380000', '12345678', '1'),
    '手机号输入不正确',
  ],
  ['registration: accepts a password of 8 characters', validateRegistration(mobile, '12345678', '1234'), ''],
  [
    'new password: rejects fewer than 8 characters',
    validateNewPassword('1234567', '1234567'),
    '密码不得少于8位',
  ],
  [
    'new password: rejects a confirmation that differs from the password',
    validateNewPassword('12345678', '12345679', '两次密码输入不一致'),
    '两次密码输入不一致',
  ],
  ['new password: accepts 16 characters', validateNewPassword('x'.repeat(16), 'x'.repeat(16)), ''],
  [
    'new password: rejects more than 16 characters',
    validateNewPassword('x'.repeat(17), 'x'.repeat(17)),
    '密码不得超过16位',
  ],
  [
    'registration: rejects a password of more than 16 characters',
    validateRegistration('13800000001', 'x'.repeat(17), '1234'),
    '密码不得超过16位',
  ],
  [
    'contact details: rejects a missing phone number',
    validateContact({ ...contact, mobile: '', smsCode: '' }),
    '请输入手机号码',
  ],
  [
    'contact details: rejects a missing SMS code',
    validateContact({ ...contact, smsCode: '' }),
    '请输入验证码',
  ],
  ['contact details: rejects a missing region', validateContact({ ...contact, region: '' }), '请输入省市区'],
  [
    'contact details: rejects an address that contains only spaces',
    validateContact({ ...contact, address: '  ', mobile: '1' }),
    '请输入详细地址',
  ],
  [
    'contact details: rejects an invalid phone number',
    validateContact({ ...contact, mobile: '1' }),
    '手机号不正确',
  ],
  ['contact details: does not require an email address', validateContact(contact), ''],
  [
    'bank card: rejects a missing phone number',
    validateBankCard({ ...bankCard, bankUserMobile: '' }),
    '请输入预留手机号',
  ],
  ['bank card: does not require the name of the bank branch', validateBankCard(bankCard), ''],
])('%s', (_, validationError, expectedError) => expect(validationError).toBe(expectedError))

it.each([
  ['rejects a nickname of 3 characters (allowed: 4 to 16)', '听松客', false],
  ['accepts a nickname of 4 characters', '听松客人', true],
  ['accepts a nickname of 16 characters', '听松客Collector2026'.slice(0, 16), true],
  ['rejects a nickname of 17 characters (allowed: 4 to 16)', 'a'.repeat(17), false],
  ['rejects a nickname with a space', '听松 客人', false],
  ['rejects a nickname with an underscore', 'song_ke', false],
  ['rejects a nickname with emoji', '听松客🖼🖼', false],
  ['rejects a nickname with a Chinese character that the server does not accept', '画龙点睛', false],
])('%s', (_, nickname, isValid) => expect(isValidNickname(nickname)).toBe(isValid))

it.each([
  ['accepts a .JPG file', 'photo.JPG', true],
  ['accepts a .jpeg file with another dot in its name', 'a.b.jpeg', true],
  ['rejects a .gif file', 'photo.gif', false],
  ['rejects a file without an extension', 'photo', false],
  ['rejects an .exe file with .png in its name', 'photo.png.exe', false],
])('%s as an avatar', (_, fileName, isAccepted) => expect(isAcceptedAvatarFile(fileName)).toBe(isAccepted))

it.each([
  ['recognizes a name that contains the name of the platform', 'Velmora官方', true],
  ['recognizes the platform name written with full-width letters and a space', 'ＶＥＬ mora客服', true],
  ['recognizes the word for "official" even if it contains an invisible character', '官\u200b方 客服', true],
  ['recognizes the platform name with two Cyrillic letters', 'Vеlmоra', true],
  ['recognizes the platform name with a capital I instead of an l', 'VeImora 小助手', true],
  ['recognizes the platform name with a zero instead of an o', 'Velm0ra', true],
  ['recognizes the words for "platform support"', '平台客服', true],
  ['recognizes the word for "auctioneer"', '拍卖师', true],
  ['ignores a Chinese pen name', '听松客', false],
  ['ignores a Latin name with digits', 'Oliver2010', false],
])('isReservedName %s', (_, name, isReserved) => expect(isReservedName(name)).toBe(isReserved))

it('recognizes reserved names that are spelled with Unicode variants of their letters', () => {
  const normalize = (text: string) =>
    text
      .replace(/[^\dA-Za-z\u4e00-\u9fff]/g, '')
      .toLowerCase()
      .replace(/0/g, 'o')
      .replace(/[1i]/g, 'l')
  const unrecognized: string[] = []
  for (let codePoint = 0x80; codePoint < 0x30000; codePoint++) {
    const character = String.fromCodePoint(codePoint)
    const normalizedCharacter = normalize(character.normalize('NFKC'))
    for (const name of ['velmora', '官方', '客服', '平台'])
      if (
        normalizedCharacter &&
        name.includes(normalizedCharacter) &&
        !isReservedName(name.replace(normalizedCharacter, character))
      )
        unrecognized.push(`${codePoint.toString(16)} ${character} is ${normalizedCharacter}`)
  }
  expect(unrecognized).toEqual([])
})
