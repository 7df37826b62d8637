import { createHash, randomUUID } from 'node:crypto'
import { createState, nextId } from './state'

export interface User {
  id: number
  mobile: string
  /** SHA-1 hash, which the app sends instead of the password. */
  passwordHash: string
  nickname: string
  /** Path on the sandbox, or URL of an uploaded image. */
  avatar: string
  /** 0: unknown, 1: male, 2: female. */
  gender: number
  /** 0: phone number verified, 1: real name verified. */
  validateLevel: number
  /** Phone number for contacting the user. `mobile` is the number for signing in. */
  contactMobile?: string
  email?: string
  /** Province, city and district. */
  region?: string
  /** Street address. */
  detailsAddress?: string
  realName?: string
  /** Number of the identity card. */
  idCard?: string
  bank?: BankCard
  /** Whether the user is a special guest (特邀嘉宾), who gets a discount. */
  couponUser?: boolean
  /** The account that "sign in with WeChat" uses. */
  isWeChatUser?: boolean
}

export interface BankCard {
  bankName: string
  /** Name of the bank's branch. */
  openBankName: string
  /** Card number. */
  bankNumber: string
  /** Phone number registered with the bank. */
  bankUserMobile: string
}

export const sha1 = (text: string) => createHash('sha1').update(text).digest('hex')

const createUser = (
  id: number,
  mobile: string,
  nickname: string,
  avatar: string,
  otherFields?: Partial<User>,
): User => ({
  id,
  mobile,
  passwordHash: sha1('Velmora2026'),
  nickname,
  avatar,
  gender: 1,
  validateLevel: 1,
  ...otherFields,
})

/** The sandbox starts with two demo users, who can bid against each other. */
export const users = createState(() => [
  createUser(1, '13800000001', '山中听松客', '/art/portrait-1.jpg', {
    realName: '林听松',
    idCard: '990101198806120014',
    detailsAddress: '松涛路 8 号 2 幢 301 室',
    region: '浙江省杭州市西湖区',
    email: 'lin@velmora.test',
    bank: {
      bankName: '招商银行',
      openBankName: '招商银行西湖支行',
      bankNumber: '6225880100008821',
      bankUserMobile: '13800000001',
    },
  }),
  createUser(2, '13800000002', '江南青瓦居', '/art/portrait-2.jpg', {
    realName: '宋青瓦',
    idCard: '990101199203080023',
  }),
])

/** URL of the user's avatar. Generated avatars are stored as paths on the sandbox, uploaded avatars as full URLs. */
export const getAvatarUrl = ({ avatar }: Pick<User, 'avatar'>, origin: string) =>
  avatar.startsWith('/') ? origin + avatar : avatar

const userIdByToken = createState(() => new Map<string, number>())

export const findUserByToken = (token: string | undefined): User | undefined =>
  users.value.find(({ id }) => id === userIdByToken.value.get(token ?? ''))

export const findUserById = (id: number) => users.value.find((user) => user.id === id)

export function signIn(user: User): string {
  const token = randomUUID().replaceAll('-', '')
  userIdByToken.value.set(token, user.id)
  return token
}

export const signOut = (token: string) => userIdByToken.value.delete(token)

export function signOutEverywhere(user: User) {
  for (const [token, id] of userIdByToken.value) if (id === user.id) userIdByToken.value.delete(token)
}

/** Whether the user has entered everything that withdrawals require. */
export const hasPayoutDetails = ({ detailsAddress, realName, bank }: User) =>
  Boolean(detailsAddress && realName && bank)

export const registrationListeners: ((user: User) => void)[] = []

export function registerUser(mobile: string, passwordHash: string): User {
  const name = `藏友${mobile.slice(-4)}`
  const user = createUser(nextId(), mobile, name, `/art/portrait-${mobile.slice(-2)}.jpg`, {
    passwordHash,
    gender: 0,
    validateLevel: 0,
  })
  users.value.push(user)
  for (const listener of registrationListeners) listener(user)
  return user
}
