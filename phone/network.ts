/** Emulates the native network API with the requests and sockets of the browser. */
import { defer, type Listener } from './messaging'

export const sandboxHost = new URLSearchParams(location.search).get('host') ?? 'localhost:8080'
/**
 * Replaces 10.0.2.2 by the actual host. The phone build sends its requests to 10.0.2.2, because this is the address of
 * the computer in an Android emulator.
 */
export const toSandboxUrl = (url: string) => url.replace('10.0.2.2:8080', sandboxHost)

interface NativeRequest {
  method: string
  url: string
  headers: Record<string, string>
  body?: BodyInit
  /** Encoding of the returned reply: `base64`, or text by default. */
  type?: string
  /** Despite its name, `true` turns off the check of the server's certificate. */
  sslVerify: boolean
}

async function encodeBase64(reply: Response) {
  const bytes = new Uint8Array(await reply.arrayBuffer())
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''))
}
const decodeBase64 = (text: string) => Uint8Array.from(atob(text), (char) => char.charCodeAt(0))

async function sendRequest({ method, url, headers, body, type, sslVerify }: NativeRequest) {
  try {
    if (sslVerify) throw new Error('the certificate would not be checked')
    const reply = await fetch(toSandboxUrl(url), {
      method,
      headers: { ...headers },
      body: method === 'GET' ? undefined : body,
    })
    const replyText = type === 'base64' ? await encodeBase64(reply) : await reply.text()
    return { ok: reply.ok, status: reply.status, data: replyText, headers: Object.fromEntries(reply.headers) }
  } catch (error) {
    return { ok: false, status: -1, errorMsg: String(error) }
  }
}

/** The native module that sends HTTP requests. */
export const stream = {
  fetch: (nativeRequest: NativeRequest, onDone: Listener) => void sendRequest(nativeRequest).then(onDone),
  fetchWithArrayBuffer: ({ base64 }: { base64: string }, nativeRequest: NativeRequest, onDone: Listener) =>
    void sendRequest({ ...nativeRequest, body: decodeBase64(base64) }).then(onDone),
}

const socketById = new Map<string, WebSocket>()
/** The app registers one listener for each type of event. Each listener receives the events of all sockets. */
const socketListenerByEvent: Record<string, Listener> = {}

export const sockets = {
  onopen: (listener: Listener) => void (socketListenerByEvent.open = listener),
  onmessage: (listener: Listener) => void (socketListenerByEvent.message = listener),
  onerror: (listener: Listener) => void (socketListenerByEvent.error = listener),
  onclose: (listener: Listener) => void (socketListenerByEvent.close = listener),
  WebSocket({ id, url, protocol }: { id: string; url: string; protocol?: string }) {
    const socket = new WebSocket(toSandboxUrl(url), protocol || [])
    socketById.set(id, socket)
    socket.onopen = () => socketListenerByEvent.open({ id })
    socket.onmessage = ({ data }) => socketListenerByEvent.message({ id, data })
    socket.onerror = () => socketListenerByEvent.error({ id })
    socket.onclose = ({ code, reason }) => {
      socketById.delete(id)
      socketListenerByEvent.close({ id, code, reason })
    }
  },
  send({ id, data }: { id: string; data: string | { base64: string } }) {
    socketById.get(id)?.send(typeof data === 'string' ? data : decodeBase64(data.base64))
  },
  close({ id, args }: { id: string; args?: { code?: number; reason?: string } }) {
    socketById.get(id)?.close(args?.code, args?.reason)
  },
}

abstract class Transfer {
  protected headers: Record<string, string> = {}
  constructor(
    protected url: string,
    protected onDone: (transfer: object, status: number) => void,
  ) {}
  setRequestHeader(name: string, value: string) {
    this.headers[name] = value
  }
  addEventListener() {}
  abort() {}
  protected finish(status: number) {
    defer(() => this.onDone(this, status))
  }
}

class Upload extends Transfer {
  responseText = ''
  private form = new FormData()
  private pendingFiles: Promise<void>[] = []
  addData(name: string, value: string) {
    this.form.append(name, value)
  }
  addFile(path: string, { key }: { key: string }) {
    const readFile = async () =>
      this.form.append(key, await (await fetch(path)).blob(), path.split('/').pop())
    this.pendingFiles.push(readFile())
  }
  async start() {
    await Promise.all(this.pendingFiles)
    const reply = await fetch(toSandboxUrl(this.url), {
      method: 'POST',
      headers: this.headers,
      body: this.form,
    }).catch(() => null)
    this.responseText = (await reply?.text()) ?? ''
    this.finish(reply?.status ?? 0)
  }
}

class Download extends Transfer {
  filename = ''
  async start() {
    const reply = await fetch(toSandboxUrl(this.url), { headers: this.headers }).catch(() => null)
    if (reply) this.filename = `data:${reply.headers.get('Content-Type')};base64,${await encodeBase64(reply)}`
    this.finish(reply?.status ?? 0)
  }
}

export const uploader = {
  createUpload: (url: string, _: object, done: Transfer['onDone']) => new Upload(url, done),
}
export const downloader = {
  createDownload: (url: string, _: object, done: Transfer['onDone']) => new Download(url, done),
}
