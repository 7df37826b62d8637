import { isBrowser } from '@/platform/host'
import { SocketMessageType } from './socketMessages'
import { socketHub } from './socketHub'

const HEARTBEAT_INTERVAL_MS = 30_000

interface SocketOptions {
  url: string
  success?: (result: unknown) => void
  fail?: (reason: unknown) => void
}

const invokeCallback = (callback: ((value: unknown) => void) | undefined, value: unknown) => {
  if (typeof callback === 'function') callback(value)
  else console.log('参数的类型必须为函数')
}

const getReconnectDelayMs = (attempts: number) => (attempts < 30 ? 3000 : attempts < 50 ? 10000 : 350000)

let isNetworkDialogOpen = false

/**
 * The app's WebSocket connection for live data of auctions. Only one socket is open at a time. Events of earlier
 * sockets are ignored: otherwise a late event could stop the heartbeat or open a second connection.
 */
export class WebSocketClient {
  isConnected = false
  hasNetwork = true
  isClosed = false

  private readonly sendsHeartbeat: boolean
  private readonly reconnectsOnClose: boolean
  private heartbeatTimer?: ReturnType<typeof setInterval>
  private reconnectCount = 0

  private task?: UniApp.SocketTask
  private latestAttemptNumber = 0
  private reconnectTimer?: ReturnType<typeof setTimeout>
  private url = ''
  private reconnectOptions?: SocketOptions
  private networkListener?: (status: UniApp.OnNetworkStatusChangeSuccess) => void

  constructor(options: { sendsHeartbeat: boolean; reconnects: boolean }) {
    this.sendsHeartbeat = options.sendsHeartbeat
    this.reconnectsOnClose = options.reconnects
  }

  private stopHeartbeat() {
    clearInterval(this.heartbeatTimer)
  }

  private startHeartbeat() {
    this.stopHeartbeat()
    this.heartbeatTimer = setInterval(() => {
      this.send({
        data: JSON.stringify({ type: SocketMessageType.heartbeat, data: null }),
        success: () => undefined,
        fail: (reason) => {
          console.log(reason)
          this.stopHeartbeat()
        },
      })
    }, HEARTBEAT_INTERVAL_MS)
  }

  setReconnectOptions(options: SocketOptions) {
    this.reconnectOptions = options
  }

  reconnectWhenOnline(options: SocketOptions) {
    this.networkListener = ({ isConnected }) => {
      console.log(`当前网络状态:${isConnected}`)
      if (this.isClosed) return
      if (!isConnected) {
        this.hasNetwork = false
        this.handleClose('network')
      } else if (!this.hasNetwork) {
        this.hasNetwork = true
        clearTimeout(this.reconnectTimer)
        this.open({ ...options, url: this.url })
      }
    }
    uni.onNetworkStatusChange(this.networkListener)
  }

  /** Calls the handler for every message until the returned function is called. */
  onMessage(handler: (event: { data: string }) => void) {
    return socketHub.listen((_message, text) =>
      invokeCallback(handler as (value: unknown) => void, { data: text }),
    )
  }

  open(options: SocketOptions) {
    if (this.isConnected) {
      console.log('您已经登录了')
      return
    }
    this.isClosed = false
    this.url = options.url
    clearTimeout(this.reconnectTimer)
    const attempt = ++this.latestAttemptNumber
    uni.getNetworkType({
      complete: (network) => {
        if (attempt !== this.latestAttemptNumber) return
        if ((network as UniApp.GetNetworkTypeSuccess).networkType === 'none') this.handleNoNetwork()
        else this.connect(options)
      },
    })
  }

  private connect({ url, success, fail }: SocketOptions) {
    this.closeSocket()
    const task = uni.connectSocket({
      url,
      success: (result) => {
        console.log('建立连接')
        invokeCallback(success, result)
      },
      fail: (reason) => invokeCallback(fail, reason),
    })
    if (!task) return
    this.task = task
    const isCurrentSocket = () => this.task === task
    task.onOpen(() => isCurrentSocket() && this.handleOpen())
    task.onMessage(({ data }) => isCurrentSocket() && socketHub.deliver(String(data)))
    task.onClose((closeReason) => isCurrentSocket() && this.handleClose(closeReason))
    task.onError((reason) => isCurrentSocket() && this.handleClose(reason))
  }

  private handleOpen() {
    console.log('websocket已打开')
    this.isConnected = true
    this.hasNetwork = true
    if (this.sendsHeartbeat) this.startHeartbeat()
    socketHub.attach((text) => this.send({ data: text, success: () => undefined, fail: console.log }))
  }

  private handleClose(closeReason: unknown) {
    console.log('当前websocket连接已关闭,错误信息为:' + JSON.stringify(closeReason))
    this.closeSocket()
    if (!this.isClosed && this.reconnectsOnClose && this.hasNetwork && this.reconnectOptions) {
      this.scheduleReconnect({ ...this.reconnectOptions, url: this.url })
    }
  }

  private handleNoNetwork() {
    console.log('网络已断开')
    this.hasNetwork = false
    // Phones would open a second dialog on top of the first one. Browsers replace the first one without calling its
    // `complete`, so `isNetworkDialogOpen` may be wrong there.
    if (isNetworkDialogOpen && !isBrowser) return
    isNetworkDialogOpen = true
    uni.showModal({
      title: '网络错误',
      content: '请重新打开网络',
      showCancel: false,
      complete: () => (isNetworkDialogOpen = false),
    })
  }

  /** Closes the current socket and ignores its further events. */
  private closeSocket() {
    const { task } = this
    this.task = undefined
    this.isConnected = false
    this.stopHeartbeat()
    if (!task) return
    socketHub.detach()
    task.close({})
  }

  send({ data, success, fail }: { data: string } & Omit<SocketOptions, 'url'>) {
    if (!this.task || !this.isConnected)
      invokeCallback(fail, { errMsg: 'sendSocketMessage:fail not connected' })
    else
      this.task.send({
        data,
        success: (result) => invokeCallback(success, result),
        fail: (reason) => invokeCallback(fail, reason),
      })
  }

  private scheduleReconnect(options: SocketOptions) {
    clearTimeout(this.reconnectTimer)
    this.reconnectTimer = setTimeout(() => this.open(options), getReconnectDelayMs(this.reconnectCount++))
  }

  close() {
    console.log('关闭websocket连接')
    this.isClosed = true
    this.latestAttemptNumber++
    clearTimeout(this.reconnectTimer)
    if (this.networkListener) uni.offNetworkStatusChange(this.networkListener)
    this.networkListener = undefined
    this.closeSocket()
  }
}
