import { createHash, randomUUID } from 'node:crypto'
import { held, nextId } from './world'

export interface User {
  id: number
  mobile: string
  /** SHA-1 digest, as it comes over the wire. */
  password: string
  nickname: string
  avatar: string
  gender: number
  /** 0: phone only, 1: real name checked. */
  validateLevel: number
  email?: string
  region?: string
  detailsAddress?: string
  realName?: string
  idCard?: string
  bank?: BankCard
  /** The account that the demo's WeChat signs in. */
  weixin?: boolean
}

export interface BankCard {
  bankName: string
  openBankName: string
  bankNumber: string
  bankUserMobile: string
}

export const digest = (text: string) => createHash('sha1').update(text).digest('hex')

const person = (id: number, mobile: string, nickname: string, avatar: string): User => ({
  id,
  mobile,
  password: digest('Velmora2026'),
  nickname,
  avatar,
  gender: 1,
  validateLevel: 1,
})

/** The two demo users: one to use the app with, one to bid against. */
export const users = held(() => [
  person(1, '13800000001', '听松客', '/art/portrait-1.jpg'),
  person(2, '13800000002', '青瓦居', '/art/portrait-2.jpg'),
])

const sessions = held(() => new Map<string, number>())

export const userOf = (token: string | undefined): User | undefined =>
  users.value.find(({ id }) => id === sessions.value.get(token ?? ''))

export const userById = (id: number) => users.value.find((user) => user.id === id)

export function signIn(user: User): string {
  const token = randomUUID().replaceAll('-', '')
  sessions.value.set(token, user.id)
  return token
}

export const signOut = (token: string) => sessions.value.delete(token)

export function signOutEverywhere(user: User) {
  for (const [token, id] of sessions.value) if (id === user.id) sessions.value.delete(token)
}

export function register(mobile: string, password: string): User {
  const user = person(nextId(), mobile, `藏友${mobile.slice(-4)}`, `/art/portrait-${mobile.slice(-2)}.jpg`)
  users.value.push(Object.assign(user, { password, validateLevel: 0 }))
  return user
}
