import { setOnce } from '@/app/sendOnce'
import { apiPath, apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, request, type ApiReply, type toApiError } from '@/utils/request'
import { session, type UserInfo } from '@/utils/session'
import type { BankCard, ContactInfo } from './rules'

interface ProfileFields {
  avatar: string
  gender: number
  nickname: string
}

/** The stored record has names of its own for what the server takes. */
const storedName = { avatar: 'avatarUrl', gender: 'gender', nickname: 'nickName' } as const satisfies Record<
  keyof ProfileFields,
  keyof UserInfo
>

/** Changes one field of the signed-in user; the stored record follows once the server has agreed. */
export async function updateProfile<Name extends keyof ProfileFields>(
  name: Name,
  value: ProfileFields[Name],
): Promise<ApiReply> {
  const reply = await request(apiTable.UserUpdate, { id: session.user.userId, [name]: value }, 'POST')
  if (reply.errno === 0) session.patch({ [storedName[name]]: value })
  return reply
}

export interface UserIndex {
  /** Contact details, real name and bank card are all there. */
  isSetInfo?: boolean
  realName?: string
  idCard?: string
}

/** The account's details, kept for other pages, except for the identity number, which never stays on the phone. */
export async function loadUserIndex(): Promise<ApiReply<UserIndex>> {
  const reply = await request(apiTable.getwxUserInfo)
  if (reply.errno === 0) uni.setStorageSync('userIndex', { ...reply.data, idCard: undefined })
  return reply
}

/** What was so before a code was sent does not tell whether the code was taken. */
async function newly(isSo: () => Promise<boolean>): Promise<() => Promise<boolean>> {
  const wasSo = await isSo().catch((reason: ReturnType<typeof toApiError>) => {
    // only a line that is down, or a session that has ended, keeps the code from being sent
    if (!reason?.errno || reason.isSignedOut) throw reason
  })
  return async () => wasSo === false && isSo()
}

/**
 * A number for the signed-in account, proved by its SMS code. A code counts once: without an answer the server is asked
 * whose number it is.
 */
export async function bindMobile(mobile: string, code: string): Promise<ApiReply> {
  const isBound = await newly(async () => {
    const owners = (await dataOrThrow(request(apiPath('getUserOfMobile', mobile)))) ?? []
    return owners.some(({ id }) => isSameId(id, session.user.userId))
  })
  const reply = await setOnce(request(apiTable.AuthBindMobile, { mobile, code }, 'POST'), isBound)
  if (reply.errno === 0) session.patch({ phone: reply.data?.phone || mobile })
  return reply
}

export interface UserDetails {
  mobile?: string
  /** The text "null" when there is none. */
  email?: string
  region?: string
  detailsAddress?: string
  realName?: string
  idCard?: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    getwxUserInfo: UserIndex
    getUserById: UserDetails
    getBankInfo: BankCard | undefined
    idCardValidate: boolean | undefined
    AuthBindMobile: { phone: string }
    AuthBindPhone: { phone: string }
  }
}

export const getUserById = () => request(apiTable.getUserById)

/** The card that the platform pays out to, once there is one. */
export const getBankInfo = () => request(apiTable.getBankInfo)

/** Saves them once, as the code counts once: with a lost answer the server is asked what it has. */
export async function setContactMode({ mobile, phoneCode, email, region, address }: ContactInfo) {
  const details = { mobile, email, region, detailsAddress: address.trim() }
  const isSaved = await newly(async () => {
    const { email, ...known } = await dataOrThrow(getUserById())
    const now: UserDetails = { ...known, email: email === 'null' ? '' : email }
    return Object.entries(details).every(([name, value]) => (now[name as keyof UserDetails] ?? '') === value)
  })
  return setOnce(request(apiTable.setContactMode, { ...details, code: phoneCode }, 'POST'), isSaved)
}

export const addBankCard = (card: BankCard) => request(apiTable.addBankCard, { ...card }, 'POST')

export const idCardValidate = (name: string, idCard: string) =>
  request(apiTable.idCardValidate, { idCard, name }, 'POST')
