import { isPlatformName } from '@/domain/account/rules'
import {
  defineControls,
  reject,
  defineEndpoints,
  requireUser,
  type Call,
  type SignedInCall,
} from '../core/endpoints'
import {
  avatarOf,
  digest,
  isComplete,
  register,
  signIn,
  signOut,
  signOutEverywhere,
  users,
  type User,
} from '../core/users'
import { spendSms } from './sms'

const REFUSED = 700

/** The user record that the app stores on sign-in. */
export const userInfo = (user: User, origin = '') => ({
  userId: user.id,
  nickName: user.nickname,
  avatarUrl: avatarOf(user, origin),
  gender: user.gender,
  phone: user.mobile,
})

const withMobile = (mobile: unknown) => users.value.find((user) => user.mobile && user.mobile === mobile)
const withWeixin = () => users.value.find((user) => user.weixin)

/** Other hosts would learn who looks at a picture, and other addresses could do something by being asked for. */
export const isStored = (picture: string, { origin }: Pick<Call, 'origin'>) =>
  ['uploads', 'art'].some((store) => picture.startsWith(`${origin}/${store}/`)) && !picture.includes('..')

const isDigest = (password: unknown): password is string => /^[\da-f]{40}$/.test(String(password))

const welcome = (user: User, { origin }: Call) => ({ token: signIn(user), userInfo: userInfo(user, origin) })

/** A password for the number to which a code was sent. */
function retrieve({ input }: Call) {
  const user = withMobile(input.mobile)
  if (!user) return reject(REFUSED, '该手机号尚未注册')
  if (!isDigest(input.password)) return reject(REFUSED, '密码格式不正确')
  if (!spendSms(input.mobile, input.code)) return reject(REFUSED, '验证码不正确或已过期')
  user.password = input.password
}

/** The old password is one that the platform gave, so it comes as it was given. */
function changePassword({ input, user }: SignedInCall) {
  if (user.password !== digest(String(input.oldPassword))) return reject(REFUSED, '原密码不正确')
  if (!isDigest(input.password)) return reject(REFUSED, '密码格式不正确')
  user.password = input.password
}

function bind(user: User, mobile: string) {
  const owner = withMobile(mobile)
  if (owner && owner !== user) return reject(REFUSED, '该手机号已被其他账号使用')
  user.mobile = mobile
  return { phone: mobile }
}

defineEndpoints({
  tracking: () => undefined,

  'auth/login/vlmr'(call) {
    const user = withMobile(call.input.mobile)
    if (user?.password !== call.input.password) return reject(REFUSED, '手机号或密码不正确')
    return welcome(user!, call)
  },
  'auth/login_by_mobile'(call) {
    const { mobile, code } = call.input
    const user = withMobile(mobile)
    if (!user) return reject(REFUSED, '该手机号尚未注册')
    if (!spendSms(mobile, code)) return reject(REFUSED, '验证码不正确或已过期')
    return welcome(user, call)
  },
  'auth/vlmr_register'({ input }) {
    if (withMobile(input.mobile)) return reject(REFUSED, '该手机号已注册，请直接登录')
    if (!isDigest(input.password)) return reject(REFUSED, '密码格式不正确')
    if (!spendSms(input.mobile, input.code)) return reject(REFUSED, '验证码不正确或已过期')
    register(String(input.mobile), input.password)
  },
  'auth/retrievePwd/vlmr': retrieve,
  'auth/reset': (call) => ('oldPassword' in call.input ? requireUser(changePassword)(call) : retrieve(call)),
  'auth/logout': requireUser(({ token }) => void signOut(token)),

  // every code of WeChat belongs to the one visitor whom the sandbox knows
  'auth/checkUserMobile': () => ({ hasMobile: Boolean(withWeixin()?.mobile) }),
  'auth/login_by_weixin'(call) {
    const profile = call.input.userInfo as { nickName?: string; avatarUrl?: string; gender?: number }
    const user =
      withWeixin() ?? Object.assign(register('', ''), { weixin: true, avatar: '/art/portrait-3.jpg' })
    if (profile.nickName && !isPlatformName(profile.nickName)) user.nickname = profile.nickName
    if (profile.avatarUrl && isStored(profile.avatarUrl, call)) user.avatar = profile.avatarUrl
    return welcome(user, call)
  },
  'auth/get_wx_mobile': requireUser(({ input, user }) =>
    input.iv && input.encryptedData ? bind(user, '13900000003') : reject(REFUSED, '未能获取手机号'),
  ),
  'auth/bindPhone': requireUser(({ input, user }) => {
    if (!spendSms(input.mobile, input.code)) return reject(REFUSED, '验证码不正确或已过期')
    const bound = bind(user, String(input.mobile))
    if (user.password || !bound) return bound
    const initialPwd = `Vlmr${user.mobile.slice(-4)}`
    user.password = digest(initialPwd)
    console.log(`SMS to ${user.mobile}: ${initialPwd}`)
    return bound
  }),

  'user/wxUserInfo': requireUser(({ user }) => ({
    isSetInfo: isComplete(user),
    realName: user.realName,
    idCard: user.idCard,
  })),
  'user/update': requireUser(({ input, user, origin }) => {
    if (input.id !== user.id) return reject(REFUSED, '无权修改他人资料')
    const { avatar, gender, nickname } = input
    if (typeof avatar === 'string') {
      if (!isStored(avatar, { origin })) return reject(REFUSED, '请上传头像图片')
      user.avatar = avatar
    }
    if (typeof gender === 'number') user.gender = gender
    if (typeof nickname === 'string') {
      if (isPlatformName(nickname)) return reject(REFUSED, '该昵称不可使用')
      if (users.value.some((other) => other !== user && other.nickname === nickname))
        return reject(REFUSED, '该昵称已被使用')
      user.nickname = nickname
    }
  }),
  'user/user/getUserById': requireUser(({ user }) => {
    const { email = 'null', region, detailsAddress, realName, idCard } = user
    return { mobile: user.contactMobile ?? user.mobile, email, region, detailsAddress, realName, idCard }
  }),
  'user/user/setContactMode': requireUser(({ input, user }) => {
    const { mobile, code, email, region, detailsAddress } = input
    if (!spendSms(mobile, code)) return reject(REFUSED, '验证码不正确或已过期')
    Object.assign(user, { contactMobile: mobile, email, region, detailsAddress })
  }),
  'user/getBankInfo': requireUser(({ user }) => user.bank),
  'user/addBankCard': requireUser(({ input, user }) => {
    const { bankName, openBankName, bankNumber, bankUserMobile } = input as Record<string, string>
    if (!/^\d{12,19}$/.test(bankNumber)) return reject(REFUSED, '银行卡号不正确')
    user.bank = { bankName, openBankName, bankNumber, bankUserMobile }
  }),
  'user/wxIdCardValidate': requireUser(({ input, user }) => {
    const { idCard, name } = input as Record<string, string>
    if (!/^\d{17}[\dX]$/.test(idCard)) return false
    Object.assign(user, { idCard, realName: name, validateLevel: Math.max(1, user.validateLevel) })
    return true
  }),
})

const userWith = (mobile: unknown) => {
  const user = withMobile(mobile)
  if (!user) throw new Error(`no user ${mobile}`)
  return user
}

defineControls({
  signIn({ mobile, origin = '' }) {
    const user = userWith(mobile)
    return { token: signIn(user), userInfo: userInfo(user, String(origin)) }
  },
  /** Makes the user's tokens invalid, as time would. */
  expire: ({ mobile }) => signOutEverywhere(userWith(mobile)),
})
