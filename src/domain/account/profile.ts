import { setOnce } from '@/app/sendOnce'
import { apiPath, apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, ignoreServerError, request, type ApiReply } from '@/utils/request'
import { session, type UserInfo } from '@/utils/session'
import type { BankCard, ContactInfo } from './validation'

interface ProfileFields {
  avatar: string
  /** 0: unknown, 1: male, 2: female. */
  gender: number
  nickname: string
}

/** Maps the name of each profile field in requests to its name in the user data on the phone. */
const storedFieldNames = {
  avatar: 'avatarUrl',
  gender: 'gender',
  nickname: 'nickName',
} as const satisfies Record<keyof ProfileFields, keyof UserInfo>

export async function updateProfile<Name extends keyof ProfileFields>(
  fieldName: Name,
  value: ProfileFields[Name],
): Promise<ApiReply> {
  const reply = await request(apiTable.UserUpdate, { id: session.user.userId, [fieldName]: value }, 'POST')
  if (reply.errno === 0) session.updateUser({ [storedFieldNames[fieldName]]: value })
  return reply
}

export interface AccountDetails {
  /** Whether the user has entered their contact details, real name and bank card. */
  isSetInfo?: boolean
  realName?: string
  /** Number of the identity card. */
  idCard?: string
}

/**
 * Loads the account details and stores them on the phone for other pages, but without the identity number, which must
 * never be stored there.
 */
export async function loadAccountDetails(): Promise<ApiReply<AccountDetails>> {
  const reply = await request(apiTable.getwxUserInfo)
  if (reply.errno === 0) uni.setStorageSync('userIndex', { ...reply.data, idCard: undefined })
  return reply
}

/**
 * Returns a function that checks, after a lost reply, whether the server has applied a change. Call
 * `prepareChangeCheck` before you send the change: if the server already has the new data then, a later check would
 * prove nothing. The returned function then resolves with false.
 */
async function prepareChangeCheck(isApplied: () => Promise<boolean>): Promise<() => Promise<boolean>> {
  // if the server can't tell, the change is sent without the check
  const wasApplied = await isApplied().catch(ignoreServerError)
  return async () => wasApplied === false && isApplied()
}

/**
 * Adds a phone number to the account. An SMS code can only be used once. If the reply is lost, the app therefore
 * doesn't send the code again, but checks whether the number now belongs to the user.
 */
export async function bindMobile(mobile: string, code: string): Promise<ApiReply> {
  const isBound = await prepareChangeCheck(async () => {
    const usersWithMobile = (await dataOrThrow(request(apiPath('getUserOfMobile', mobile)))) ?? []
    return usersWithMobile.some(({ id }) => isSameId(id, session.user.userId))
  })
  const reply = await setOnce(request(apiTable.AuthBindMobile, { mobile, code }, 'POST'), isBound)
  if (reply.errno === 0) session.updateUser({ phone: reply.data?.phone || mobile })
  return reply
}

export interface UserDetails {
  mobile?: string
  /** Email address, or the text "null" if the user has none. */
  email?: string
  /** Names of province, city and district in one text. */
  region?: string
  /** Street and house number. */
  detailsAddress?: string
  realName?: string
  /** Number of the identity card. */
  idCard?: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    getwxUserInfo: AccountDetails
    /** The contact details of the signed-in user. */
    getUserById: UserDetails
    /** The bank card that receives the user's withdrawals. */
    getBankInfo: BankCard | undefined
    /** Whether the name matches the number of the identity card. */
    idCardValidate: boolean | undefined
    /** Adds a phone number that is confirmed with an SMS code. */
    AuthBindMobile: { phone: string }
    /** Adds the number of the phone's SIM card, which the carrier confirms. */
    AuthBindPhone: { phone: string }
  }
}

export const fetchUserDetails = () => request(apiTable.getUserById)

export const fetchBankCard = () => request(apiTable.getBankInfo)

/**
 * Saves the contact details. The SMS code can only be used once. If the reply is lost, the app therefore doesn't send
 * the details again, but compares them with those stored on the server.
 */
export async function saveContact({ mobile, smsCode, email, region, address }: ContactInfo) {
  const contactDetails = { mobile, email, region, detailsAddress: address.trim() }
  const isSaved = await prepareChangeCheck(async () => {
    const { email, ...otherDetails } = await dataOrThrow(fetchUserDetails())
    const storedDetails: UserDetails = { ...otherDetails, email: email === 'null' ? '' : email }
    return Object.entries(contactDetails).every(
      ([name, value]) => (storedDetails[name as keyof UserDetails] ?? '') === value,
    )
  })
  return setOnce(request(apiTable.setContactMode, { ...contactDetails, code: smsCode }, 'POST'), isSaved)
}

export async function addBankCard(card: BankCard) {
  const isSaved = await prepareChangeCheck(async () => {
    const storedCard = await dataOrThrow(fetchBankCard())
    return Object.entries(card).every(([name, value]) => storedCard?.[name as keyof BankCard] === value)
  })
  return setOnce(request(apiTable.addBankCard, { ...card }, 'POST'), isSaved)
}

export const verifyIdCard = (name: string, idCard: string) =>
  request(apiTable.idCardValidate, { idCard, name }, 'POST')
