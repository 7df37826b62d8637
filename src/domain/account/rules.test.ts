import { expect, it } from 'vitest'
import {
  validateBankCard,
  validateContact,
  isAvatarFile,
  isNickname,
  isPlatformName,
  validateNewPassword,
  validateRegistration,
  validateSignIn,
} from './rules'

const mobile = '13800000001'
const contact = { mobile, phoneCode: '1234', email: '', region: '东海省临川市青石区', address: '松涛路 8 号' }
const card = {
  bankName: '招商银行',
  openBankName: '',
  bankNumber: '6225880000000001',
  bankUserMobile: mobile,
}

it.each([
  ['sign-in with an empty field before a wrong number', validateSignIn('12', ''), '请输入手机号和密码'],
  ['sign-in with a number that is none', validateSignIn('12800000001', 'Velmora2026'), '手机号输入不正确'],
  ['a sign-in', validateSignIn(mobile, 'x'), ''],
  ['a short password before an empty number', validateRegistration('', '1234567', ''), '密码不得少于8位'],
  ['a registration without a code', validateRegistration(mobile, '12345678', ''), '手机号和验证码不能为空'],
  [
    'a registration with a wrong number',
    validateRegistration('1380000', '12345678', '1'),
    '手机号输入不正确',
  ],
  ['a registration', validateRegistration(mobile, '12345678', '1234'), ''],
  ['a short new password', validateNewPassword('1234567', '1234567'), '密码不得少于8位'],
  [
    'another confirmation',
    validateNewPassword('12345678', '12345679', '两次密码输入不一致'),
    '两次密码输入不一致',
  ],
  ['the longest new password', validateNewPassword('x'.repeat(16), 'x'.repeat(16)), ''],
  ['a longer one', validateNewPassword('x'.repeat(17), 'x'.repeat(17)), '密码不得超过16位'],
  [
    'a longer one of a new user',
    validateRegistration('13800000001', 'x'.repeat(17), '1234'),
    '密码不得超过16位',
  ],
  [
    'contact details without a number',
    validateContact({ ...contact, mobile: '', phoneCode: '' }),
    '请输入手机号码',
  ],
  ['contact details without a code', validateContact({ ...contact, phoneCode: '' }), '请输入验证码'],
  ['contact details without a region', validateContact({ ...contact, region: '' }), '请输入省市区'],
  ['an address of blanks', validateContact({ ...contact, address: '  ', mobile: '1' }), '请输入详细地址'],
  ['contact details with a wrong number', validateContact({ ...contact, mobile: '1' }), '手机号不正确'],
  ['contact details', validateContact(contact), ''],
  ['a card without a phone', validateBankCard({ ...card, bankUserMobile: '' }), '请输入预留手机号'],
  ['a card without the branch', validateBankCard(card), ''],
])('%s', (_name, fault, text) => expect(fault).toBe(text))

it.each([
  ['听松客', false],
  ['听松客人', true],
  ['听松客Collector2026'.slice(0, 16), true],
  ['a'.repeat(17), false],
  ['听松 客人', false],
  ['song_ke', false],
  ['听松客🖼🖼', false],
  ['画龙点睛', false], // 龙 lies above the range that the platform takes
])('nickname %s', (text, fine) => expect(isNickname(text)).toBe(fine))

it.each([
  ['photo.JPG', true],
  ['a.b.jpeg', true],
  ['photo.gif', false],
  ['photo', false],
  ['photo.png.exe', false],
])('avatar file %s', (name, fine) => expect(isAvatarFile(name)).toBe(fine))

it.each([
  ['Velmora官方', true],
  ['ＶＥＬ mora客服', true],
  ['官\u200b方 客服', true],
  ['Vеlmоra', true], // two letters are Cyrillic
  ['VeImora 小助手', true],
  ['Velm0ra', true],
  ['平台客服', true],
  ['拍卖师', true],
  ['听松客', false],
  ['Oliver2010', false],
])('"%s" speaks for the platform: %s', (name, does) => expect(isPlatformName(name)).toBe(does))

it('hears every sign that Unicode reads as a part of such a name', () => {
  const fold = (text: string) =>
    text
      .replace(/[^\dA-Za-z\u4e00-\u9fff]/g, '')
      .toLowerCase()
      .replace(/0/g, 'o')
      .replace(/[1i]/g, 'l')
  const unheard: string[] = []
  for (let code = 0x80; code < 0x30000; code++) {
    const sign = String.fromCodePoint(code)
    const part = fold(sign.normalize('NFKC'))
    for (const name of ['velmora', '官方', '客服', '平台'])
      if (part && name.includes(part) && !isPlatformName(name.replace(part, sign)))
        unheard.push(`${code.toString(16)} ${sign} is ${part}`)
  }
  expect(unheard).toEqual([])
})
