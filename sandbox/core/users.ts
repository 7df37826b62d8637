import { createHash, randomUUID } from 'node:crypto'
import { createState, nextId } from './state'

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
  /** The number for contact, which may differ from the one that signs in. */
  contactMobile?: string
  email?: string
  region?: string
  detailsAddress?: string
  realName?: string
  idCard?: string
  bank?: BankCard
  /** Invited guests buy at prices of their own. */
  couponUser?: boolean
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

const person = (
  id: number,
  mobile: string,
  nickname: string,
  avatar: string,
  more?: Partial<User>,
): User => ({
  id,
  mobile,
  password: digest('Velmora2026'),
  nickname,
  avatar,
  gender: 1,
  validateLevel: 1,
  ...more,
})

/** The two demo users: one to use the app with, one to bid against. */
export const users = createState(() => [
  person(1, '13800000001', '听松客', '/art/portrait-1.jpg', {
    realName: '林听松',
    idCard: '990101198806120014',
    detailsAddress: '松涛路 8 号 2 幢 301 室',
    region: '浙江省杭州市西湖区',
    email: 'lin@velmora.example',
    bank: {
      bankName: '招商银行',
      openBankName: '招商银行西湖支行',
      bankNumber: '6225880100008821',
      bankUserMobile: '13800000001',
    },
  }),
  person(2, '13800000002', '青瓦居', '/art/portrait-2.jpg', {
    realName: '宋青瓦',
    idCard: '990101199203080023',
  }),
])

/** The drawn avatars lie on the sandbox itself, uploaded ones have their whole address. */
export const avatarOf = ({ avatar }: Pick<User, 'avatar'>, origin: string) =>
  avatar.startsWith('/') ? origin + avatar : avatar

const sessions = createState(() => new Map<string, number>())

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

/** Whatever is needed for money to be paid out is there. */
export const isComplete = ({ detailsAddress, realName, bank }: User) =>
  Boolean(detailsAddress && realName && bank)

/** Other trades hear here of users who have just registered. */
export const onRegistered: ((user: User) => void)[] = []

export function register(mobile: string, password: string): User {
  const name = `藏友${mobile.slice(-4)}`
  const user = person(nextId(), mobile, name, `/art/portrait-${mobile.slice(-2)}.jpg`, {
    password,
    gender: 0,
    validateLevel: 0,
  })
  users.value.push(user)
  for (const hear of onRegistered) hear(user)
  return user
}
