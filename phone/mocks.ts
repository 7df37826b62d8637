/**
 * All that no machine without a phone can give. Each answers as the real one does when all goes well; what it looks
 * like, what it costs and how it fails is seen on phones only.
 */
import { host } from './network'
import { defer, type Emitter } from './messaging'

type Give<Reply = object> = (reply: Reply) => void

/** WeChat Pay and Alipay: the sandbox's cashier page over the app, which lies in the background meanwhile. */
export const payment = (app: Emitter) => ({
  getChannels: (give: Give) => give([{ id: 'wxpay' }, { id: 'alipay' }]),
  request({ id }: { id: string }, order: string | { prepayid: string }, paid: Give, failed: Give) {
    const bill = typeof order === 'string' ? order.split('=')[1] : order.prepayid
    const cashier = document.createElement('iframe')
    cashier.src = `http://${host}/cashier/${bill}?way=${id}`
    cashier.title = 'cashier'
    cashier.className = 'over'
    document.body.append(cashier)
    app.fire('pause')
    addEventListener('message', function hear({ data }) {
      if (data?.cashier !== bill) return
      removeEventListener('message', hear)
      cashier.remove()
      app.fire('resume')
      defer(() => (data.outcome === 'paid' ? paid({}) : failed({ code: -100, message: data.outcome })))
    })
  },
})

/** Whether the package has the carrier's sign-in by one tap, and as what number it fails. */
export const carrier = { isThere: true, fault: 0 }

const service = (id: string) => ({
  id,
  authResult: { openid: 'visitor' },
  userInfo: { openid: 'visitor', nickname: '微信访客', headimgurl: '', sex: 0 },
  authorize: (give: Give) => defer(() => give({ code: 'visitor' })),
  login: (give: Give, fail: Give) =>
    defer(() =>
      id === 'univerify' && carrier.fault
        ? fail({ code: carrier.fault, message: 'fail' })
        : give({ target: { authResult: { openid: 'visitor', access_token: 'visitor' } } }),
    ),
  logout: (give: Give) => defer(() => give({})),
  getUserInfo: (give: Give) => defer(() => give({})),
  closeAuthView() {},
})

/** WeChat, and the carrier's sign-in by one tap. */
export const oauth = {
  getServices: (give: Give) =>
    give(carrier.isThere ? [service('weixin'), service('univerify')] : [service('weixin')]),
}

/** The album opens the browser's file dialog; a file's path is its content, with its name at the end. */
export const gallery = {
  pick(give: Give<{ files: string[] }>, fail: Give) {
    const input = document.createElement('input')
    Object.assign(input, { type: 'file', multiple: true })
    input.oncancel = () => fail({ code: 12, message: 'cancel' })
    input.onchange = async () => give({ files: await Promise.all(Array.from(input.files!, pathOf)) })
    input.click()
  },
  save: (path: string, saved: Give) => defer(() => saved({ path })),
}

const pathOf = (file: File) =>
  new Promise<string>((resolve) => {
    const reader = new FileReader()
    reader.onload = () => resolve(`${reader.result}#/${file.name}`)
    reader.readAsDataURL(file)
  })

export const camera = {
  getCamera: () => ({
    captureImage: (give: Give<string>, fail: Give) => gallery.pick(({ files }) => give(files[0]), fail),
  }),
}

/** Sharing finds no app to share with, and nothing is ever pushed. */
export const share = {
  getServices: (give: Give) => give([]),
  sendWithSystem: (_message: object, sent: Give) => defer(() => sent({})),
}
export const push = {
  getClientInfo: () => ({ clientid: '' }),
  getClientInfoAsync: (give: Give) => defer(() => give({ clientid: '' })),
  addEventListener() {},
}
