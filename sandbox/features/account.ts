import { isReservedName } from '@/domain/account/validation'
import {
  REJECTED,
  defineControls,
  reject,
  defineEndpoints,
  requireUser,
  type EndpointRequest,
  type SignedInRequest,
} from '../core/endpoints'
import {
  getAvatarUrl,
  sha1,
  hasPayoutDetails,
  registerUser,
  signIn,
  signOut,
  signOutEverywhere,
  users,
  type User,
} from '../core/users'
import { redeemSmsCode } from './sms'

/** The user data that the app stores after sign-in. */
export const toUserInfo = (user: User, origin = '') => ({
  userId: user.id,
  nickName: user.nickname,
  avatarUrl: getAvatarUrl(user, origin),
  gender: user.gender,
  phone: user.mobile,
})

const findUserByMobile = (mobile: unknown) =>
  users.value.find((user) => user.mobile && user.mobile === mobile)
const findWeChatUser = () => users.value.find((user) => user.isWeChatUser)

/**
 * Accepts only images that are stored on the sandbox. An external URL could track the people who see the image, and
 * another URL of the sandbox could trigger an action when it is loaded.
 */
export const isStoredImage = (picture: string, { origin }: Pick<EndpointRequest, 'origin'>) =>
  ['uploads', 'art'].some((folder) => picture.startsWith(`${origin}/${folder}/`)) && !picture.includes('..')

const isSha1 = (password: unknown): password is string => /^[\da-f]{40}$/.test(String(password))

const createSession = (user: User, { origin }: EndpointRequest) => ({
  token: signIn(user),
  userInfo: toUserInfo(user, origin),
})

/** Replaces a forgotten password. The user needs no session, because an SMS code proves the identity. */
function resetPassword({ input }: EndpointRequest) {
  const user = findUserByMobile(input.mobile)
  if (!user) return reject(REJECTED, '该手机号尚未注册')
  if (!isSha1(input.password)) return reject(REJECTED, '密码格式不正确')
  if (!redeemSmsCode(input.mobile, input.code)) return reject(REJECTED, '验证码不正确或已过期')
  user.passwordHash = input.password
}

/** Replaces the initial password that the user got by SMS. The app sends `oldPassword` in plain text, not as a hash. */
function changePassword({ input, user }: SignedInRequest) {
  if (user.passwordHash !== sha1(String(input.oldPassword))) return reject(REJECTED, '原密码不正确')
  if (!isSha1(input.password)) return reject(REJECTED, '密码格式不正确')
  user.passwordHash = input.password
}

function bindMobile(user: User, mobile: string) {
  const owner = findUserByMobile(mobile)
  if (owner && owner !== user) return reject(REJECTED, '该手机号已被其他账号使用')
  user.mobile = mobile
  return { phone: mobile }
}

defineEndpoints({
  // the sandbox ignores usage statistics
  tracking: () => undefined,

  'auth/login/vlmr'(request) {
    const user = findUserByMobile(request.input.mobile)
    if (user?.passwordHash !== request.input.password) return reject(REJECTED, '手机号或密码不正确')
    return createSession(user!, request)
  },
  'auth/login_by_mobile'(request) {
    const { mobile, code } = request.input
    const user = findUserByMobile(mobile)
    if (!user) return reject(REJECTED, '该手机号尚未注册')
    if (!redeemSmsCode(mobile, code)) return reject(REJECTED, '验证码不正确或已过期')
    return createSession(user, request)
  },
  'auth/vlmr_register'({ input }) {
    if (findUserByMobile(input.mobile)) return reject(REJECTED, '该手机号已注册，请直接登录')
    if (!isSha1(input.password)) return reject(REJECTED, '密码格式不正确')
    if (!redeemSmsCode(input.mobile, input.code)) return reject(REJECTED, '验证码不正确或已过期')
    registerUser(String(input.mobile), input.password)
  },
  'auth/retrievePwd/vlmr': resetPassword,
  'auth/reset': (request) =>
    'oldPassword' in request.input ? requireUser(changePassword)(request) : resetPassword(request),
  'auth/logout': requireUser(({ token }) => void signOut(token)),

  // the sandbox accepts every WeChat code and always signs in the same WeChat user
  'auth/checkUserMobile': () => ({ hasMobile: Boolean(findWeChatUser()?.mobile) }),
  'auth/login_by_weixin'(request) {
    const profile = request.input.userInfo as { nickName?: string; avatarUrl?: string; gender?: number }
    const user =
      findWeChatUser() ??
      Object.assign(registerUser('', ''), { isWeChatUser: true, avatar: '/art/portrait-3.jpg' })
    if (profile.nickName && !isReservedName(profile.nickName)) user.nickname = profile.nickName
    if (profile.avatarUrl && isStoredImage(profile.avatarUrl, request)) user.avatar = profile.avatarUrl
    return createSession(user, request)
  },
  'auth/get_wx_mobile': requireUser(({ input, user }) =>
    input.iv && input.encryptedData ? bindMobile(user, '13900000003') : reject(REJECTED, '未能获取手机号'),
  ),
  'auth/bindPhone': requireUser(({ input, user }) => {
    if (!redeemSmsCode(input.mobile, input.code)) return reject(REJECTED, '验证码不正确或已过期')
    const reply = bindMobile(user, String(input.mobile))
    if (user.passwordHash || !reply) return reply
    const initialPassword = `Vlmr${user.mobile.slice(-4)}`
    user.passwordHash = sha1(initialPassword)
    console.log(`SMS to ${user.mobile}: your initial password is ${initialPassword}`)
    return reply
  }),

  'user/wxUserInfo': requireUser(({ user }) => ({
    isSetInfo: hasPayoutDetails(user),
    realName: user.realName,
    idCard: user.idCard,
  })),
  'user/update': requireUser(({ input, user, origin }) => {
    if (input.id !== user.id) return reject(REJECTED, '无权修改他人资料')
    const { avatar, gender, nickname } = input
    if (typeof avatar === 'string') {
      if (!isStoredImage(avatar, { origin })) return reject(REJECTED, '请上传头像图片')
      user.avatar = avatar
    }
    if (typeof gender === 'number') user.gender = gender
    if (typeof nickname === 'string') {
      if (isReservedName(nickname)) return reject(REJECTED, '该昵称不可使用')
      if (users.value.some((otherUser) => otherUser !== user && otherUser.nickname === nickname))
        return reject(REJECTED, '该昵称已被使用')
      user.nickname = nickname
    }
  }),
  'user/user/getUserById': requireUser(({ user }) => {
    const { email = 'null', region, detailsAddress, realName, idCard } = user
    return { mobile: user.contactMobile ?? user.mobile, email, region, detailsAddress, realName, idCard }
  }),
  'user/user/setContactMode': requireUser(({ input, user }) => {
    const { mobile, code, email, region, detailsAddress } = input
    if (!redeemSmsCode(mobile, code)) return reject(REJECTED, '验证码不正确或已过期')
    Object.assign(user, { contactMobile: mobile, email, region, detailsAddress })
  }),
  'user/getBankInfo': requireUser(({ user }) => user.bank),
  'user/addBankCard': requireUser(({ input, user }) => {
    const { bankName, openBankName, bankNumber, bankUserMobile } = input as Record<string, string>
    if (!/^\d{12,19}$/.test(bankNumber)) return reject(REJECTED, '银行卡号不正确')
    user.bank = { bankName, openBankName, bankNumber, bankUserMobile }
  }),
  'user/wxIdCardValidate': requireUser(({ input, user }) => {
    const { idCard, name } = input as Record<string, string>
    if (!/^\d{17}[\dX]$/.test(idCard)) return false
    Object.assign(user, { idCard, realName: name, validateLevel: Math.max(1, user.validateLevel) })
    return true
  }),
})

const requireUserByMobile = (mobile: unknown) => {
  const user = findUserByMobile(mobile)
  if (!user) throw new Error(`unknown user ${mobile}`)
  return user
}

defineControls({
  signIn({ mobile, origin = '' }) {
    const user = requireUserByMobile(mobile)
    return { token: signIn(user), userInfo: toUserInfo(user, String(origin)) }
  },
  expireSessions: ({ mobile }) => signOutEverywhere(requireUserByMobile(mobile)),
})
