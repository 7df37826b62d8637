import { SocketMessageType } from './socketMessages'
import { socketHub } from './socketHub'

interface SocketOptions {
  url: string
  success?: (result: unknown) => void
  fail?: (reason: unknown) => void
}

const call = (callback: ((value: unknown) => void) | undefined, value: unknown) => {
  if (typeof callback === 'function') callback(value)
  else console.log('参数的类型必须为函数')
}

/** Wait before the next attempt: short at first, then ever longer. */
const reconnectWait = (attempts: number) => (attempts < 30 ? 3000 : attempts < 50 ? 10000 : 350000)

/**
 * The app's one connection for auction events. Every event is tied to the connection that this client
 * made last, so that a late event of an older one can neither stop the heartbeat nor open a second one.
 */
export class WebSocketClient {
  _isLogin = false
  _netWork = true
  _isClosed = false
  _timeout = 30000
  _timeoutObj?: ReturnType<typeof setInterval>
  _connectNum = 0
  _heartCheck: boolean
  _isReconnection: boolean

  private task?: UniApp.SocketTask
  private attempt = 0
  private waiting?: ReturnType<typeof setTimeout>
  private address = ''
  private kept?: SocketOptions
  private networkListener?: (status: UniApp.OnNetworkStatusChangeSuccess) => void

  constructor(options: { heartCheck: boolean; isReconnection: boolean }) {
    this._heartCheck = options.heartCheck
    this._isReconnection = options.isReconnection
  }

  _reset() {
    clearInterval(this._timeoutObj)
    return this
  }

  _start() {
    this._timeoutObj = setInterval(() => {
      this.sendWebSocketMsg({
        data: JSON.stringify({ type: SocketMessageType.heartbeat, data: null }),
        success: () => undefined,
        fail: (reason) => {
          console.log(reason)
          this._reset()
        },
      })
    }, this._timeout)
  }

  /** Keeps what a reconnection after a drop needs. */
  onSocketClosed(options: SocketOptions) {
    this.kept = options
  }

  /** Comes back by itself when the network does. */
  onNetworkChange(options: SocketOptions) {
    this.networkListener = ({ isConnected }) => {
      console.log(`当前网络状态:${isConnected}`)
      if (this._isClosed) return
      if (!isConnected) {
        this._netWork = false
        this.lost('network')
      } else if (!this._netWork) {
        this._netWork = true
        clearTimeout(this.waiting)
        this.initWebSocket({ ...options, url: this.address })
      }
    }
    uni.onNetworkStatusChange(this.networkListener)
  }

  /** Hands every frame to the handler; the result ends that. */
  onReceivedMsg(handler: (event: { data: string }) => void) {
    return socketHub.listen((_frame, text) => call(handler as (value: unknown) => void, { data: text }))
  }

  initWebSocket(options: SocketOptions) {
    if (this._isLogin) {
      console.log('您已经登录了')
      return
    }
    this._isClosed = false
    this.address = options.url
    clearTimeout(this.waiting)
    const attempt = ++this.attempt
    uni.getNetworkType({
      complete: (network) => {
        if (attempt !== this.attempt) return
        if ((network as UniApp.GetNetworkTypeSuccess).networkType === 'none') this.noNetwork()
        else this.connect(options)
      },
    })
  }

  private connect({ url, success, fail }: SocketOptions) {
    this.drop()
    const task = uni.connectSocket({
      url,
      success: (result) => {
        console.log('建立连接')
        call(success, result)
      },
      fail: (reason) => call(fail, reason),
    })
    if (!task) return
    this.task = task
    const current = () => this.task === task
    task.onOpen(() => current() && this.opened())
    task.onMessage(({ data }) => current() && socketHub.deliver(String(data)))
    task.onClose((info) => current() && this.lost(info))
    task.onError((reason) => current() && this.lost(reason))
  }

  private opened() {
    console.log('websocket已打开')
    this._isLogin = true
    this._netWork = true
    if (this._heartCheck) this._reset()._start()
    socketHub.attach((text) =>
      this.sendWebSocketMsg({ data: text, success: () => undefined, fail: console.log }),
    )
  }

  private lost(info: unknown) {
    console.log('当前websocket连接已关闭,错误信息为:' + JSON.stringify(info))
    this.drop()
    if (!this._isClosed && this._isReconnection && this._netWork && this.kept) {
      this._reConnect({ ...this.kept, url: this.address })
    }
  }

  private noNetwork() {
    console.log('网络已断开')
    this._netWork = false
    uni.showModal({ title: '网络错误', content: '请重新打开网络', showCancel: false })
  }

  /** Lets go of the connection: whatever it still reports is not heard any more. */
  private drop() {
    const { task } = this
    this.task = undefined
    this._isLogin = false
    this._reset()
    if (!task) return
    socketHub.detach()
    task.close({})
  }

  sendWebSocketMsg({ data, success, fail }: { data: string } & Omit<SocketOptions, 'url'>) {
    if (!this.task || !this._isLogin) call(fail, { errMsg: 'sendSocketMessage:fail not connected' })
    else
      this.task.send({
        data,
        success: (result) => call(success, result),
        fail: (reason) => call(fail, reason),
      })
  }

  _reConnect(options: SocketOptions) {
    clearTimeout(this.waiting)
    this.waiting = setTimeout(() => this.initWebSocket(options), reconnectWait(this._connectNum++))
  }

  closeWebSocket() {
    console.log('关闭websocket连接')
    this._isClosed = true
    this.attempt++
    clearTimeout(this.waiting)
    if (this.networkListener) uni.offNetworkStatusChange(this.networkListener)
    this.networkListener = undefined
    this.drop()
  }
}
