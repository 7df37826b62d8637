/**
 * Mocks of functions that only a real phone has: payment apps, WeChat, the carrier's sign-in, camera, sharing and push
 * notifications. Only payments, the carrier's sign-in, the camera and the photo album can fail. Other errors can only be
 * tested on real phones.
 */
import { sandboxHost } from './network'
import { defer, type Emitter } from './messaging'
import { isIphone } from './nativeUi'

type Callback<Reply = object> = (reply: Reply) => void

/** WeChat Pay and Alipay: opens the sandbox's payment page. While this page is open, the app is in the background. */
export const createPaymentMock = (appEvents: Emitter) => ({
  getChannels: (onSuccess: Callback) => onSuccess([{ id: 'wxpay' }, { id: 'alipay' }]),
  request(
    { id }: { id: string },
    order: string | { prepayid: string },
    onPaid: Callback,
    onFailure: Callback,
  ) {
    const paymentId = typeof order === 'string' ? order.split('=')[1] : order.prepayid
    const paymentFrame = document.createElement('iframe')
    paymentFrame.src = `http://${sandboxHost}/cashier/${paymentId}?way=${id}`
    paymentFrame.title = 'cashier'
    paymentFrame.className = 'over'
    document.body.append(paymentFrame)
    appEvents.fire('pause')
    addEventListener('message', function onPaymentMessage({ data }) {
      if (data?.cashier !== paymentId) return
      removeEventListener('message', onPaymentMessage)
      paymentFrame.remove()
      appEvents.fire('resume')
      const cancellation = id === 'wxpay' ? '[payment微信:-2]User canceled' : '[payment支付宝:62001]用户取消'
      const message = data.outcome === 'cancelled' ? cancellation : data.outcome
      defer(() => (data.outcome === 'paid' ? onPaid({}) : onFailure({ code: -100, message })))
    })
  },
})

/** One-tap sign-in by the mobile carrier. Tests can disable it, or set the error code with which it fails. */
export const carrier = { isAvailable: true, errorCode: 0 }

const createSignInService = (id: string) => ({
  id,
  authResult: { openid: 'visitor' },
  userInfo: { openid: 'visitor', nickname: '微信访客', headimgurl: '', sex: 0 },
  authorize: (onSuccess: Callback) => defer(() => onSuccess({ code: 'visitor' })),
  login: (onSuccess: Callback, onFailure: Callback) =>
    defer(() =>
      id === 'univerify' && carrier.errorCode
        ? onFailure({ code: carrier.errorCode, message: 'fail' })
        : onSuccess({ target: { authResult: { openid: 'visitor', access_token: 'visitor' } } }),
    ),
  logout: (onSuccess: Callback) => defer(() => onSuccess({})),
  getUserInfo: (onSuccess: Callback) => defer(() => onSuccess({})),
  closeAuthView() {},
})

/** The sign-in services are WeChat and the mobile carrier, which identifies the user by the SIM card. */
export const oauth = {
  getServices: (onSuccess: Callback) =>
    onSuccess(
      carrier.isAvailable
        ? [createSignInService('weixin'), createSignInService('univerify')]
        : [createSignInService('weixin')],
    ),
}

/** Whether the user allows the app to use the camera and the photo album. Tests can change it. */
export const photoAccess = { isAllowed: true }
const createPermissionError = () => ({ code: 12, message: 'No Permission' })

/**
 * The photo album opens the browser's file dialog. The path of a file is a data URL with the file name at its end.
 */
export const gallery = {
  pick(onSuccess: Callback<{ files: string[] }>, onFailure: Callback) {
    if (!photoAccess.isAllowed) return onFailure(createPermissionError())
    const input = document.createElement('input')
    Object.assign(input, { type: 'file', multiple: true })
    input.oncancel = () => onFailure({ code: 12, message: 'cancel' })
    input.onchange = async () => onSuccess({ files: await Promise.all(Array.from(input.files!, readAsPath)) })
    input.click()
  },
  save: (path: string, onSuccess: Callback, onFailure: Callback) =>
    defer(() => (photoAccess.isAllowed ? onSuccess({ path }) : onFailure(createPermissionError()))),
}

const readAsPath = (file: File) =>
  new Promise<string>((resolve) => {
    const reader = new FileReader()
    reader.onload = () => resolve(`${reader.result}#/${file.name}`)
    reader.readAsDataURL(file)
  })

export const camera = {
  getCamera: () => ({
    captureImage(onSuccess: Callback<string>, onFailure: Callback) {
      if (isIphone && !photoAccess.isAllowed) return onFailure({ message: 'No filming permission' })
      gallery.pick(({ files }) => onSuccess(files[0]), onFailure)
    },
  }),
}

/** The user can share only with WeChat. */
export const share = {
  getServices: (onSuccess: Callback) =>
    onSuccess([
      {
        id: 'weixin',
        authenticated: true,
        send: (_message: object, onSuccess: Callback) => defer(() => onSuccess({})),
      },
    ]),
}

/** The app can register for push notifications, but never receives any. */
export const push = {
  getClientInfo: () => ({ clientid: '' }),
  getClientInfoAsync: (onSuccess: Callback) => defer(() => onSuccess({ clientid: '' })),
  addEventListener() {},
}
