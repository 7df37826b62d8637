/** The phone's own requests and sockets, made by the browser around the stand-in. */
import { defer, type Listener } from './messaging'

/** Where the platform runs that the package knows by a phone's name for this machine. */
export const host = new URLSearchParams(location.search).get('host') ?? 'localhost:8080'
export const here = (url: string) => url.replace('10.0.2.2:8080', host)

interface Call {
  method: string
  url: string
  headers: Record<string, string>
  body?: BodyInit
  type?: string
}

async function base64(reply: Response) {
  const bytes = new Uint8Array(await reply.arrayBuffer())
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''))
}
const bytesOf = (text: string) => Uint8Array.from(atob(text), (sign) => sign.charCodeAt(0))

async function ask({ method, url, headers, body, type }: Call) {
  try {
    const reply = await fetch(here(url), {
      method,
      headers: { ...headers },
      body: method === 'GET' ? undefined : body,
    })
    const data = type === 'base64' ? await base64(reply) : await reply.text()
    return { ok: reply.ok, status: reply.status, data, headers: Object.fromEntries(reply.headers) }
  } catch (error) {
    return { ok: false, status: -1, errorMsg: String(error) }
  }
}

export const stream = {
  fetch: (call: Call, done: Listener) => void ask(call).then(done),
  fetchWithArrayBuffer: ({ base64 }: { base64: string }, call: Call, done: Listener) =>
    void ask({ ...call, body: bytesOf(base64) }).then(done),
}

const open = new Map<string, WebSocket>()
const heard: Record<string, Listener> = {}

export const sockets = {
  onopen: (listener: Listener) => void (heard.open = listener),
  onmessage: (listener: Listener) => void (heard.message = listener),
  onerror: (listener: Listener) => void (heard.error = listener),
  onclose: (listener: Listener) => void (heard.close = listener),
  WebSocket({ id, url, protocol }: { id: string; url: string; protocol?: string }) {
    const socket = new WebSocket(here(url), protocol || [])
    open.set(id, socket)
    socket.onopen = () => heard.open({ id })
    socket.onmessage = ({ data }) => heard.message({ id, data })
    socket.onerror = () => heard.error({ id })
    socket.onclose = ({ code, reason }) => {
      open.delete(id)
      heard.close({ id, code, reason })
    }
  },
  send({ id, data }: { id: string; data: string | { base64: string } }) {
    open.get(id)?.send(typeof data === 'string' ? data : bytesOf(data.base64))
  },
  close({ id, args }: { id: string; args?: { code?: number; reason?: string } }) {
    open.get(id)?.close(args?.code, args?.reason)
  },
}

/** A file on its way up or down. */
abstract class Transfer {
  protected headers: Record<string, string> = {}
  constructor(
    protected url: string,
    protected done: (transfer: object, status: number) => void,
  ) {}
  setRequestHeader(name: string, value: string) {
    this.headers[name] = value
  }
  addEventListener() {}
  abort() {}
  protected end(status: number) {
    defer(() => this.done(this, status))
  }
}

class Upload extends Transfer {
  responseText = ''
  private form = new FormData()
  private files: Promise<void>[] = []
  addData(name: string, value: string) {
    this.form.append(name, value)
  }
  addFile(path: string, { key }: { key: string }) {
    const add = async () => this.form.append(key, await (await fetch(path)).blob(), path.split('/').pop())
    this.files.push(add())
  }
  async start() {
    await Promise.all(this.files)
    const reply = await fetch(here(this.url), {
      method: 'POST',
      headers: this.headers,
      body: this.form,
    }).catch(() => null)
    this.responseText = (await reply?.text()) ?? ''
    this.end(reply?.status ?? 0)
  }
}

class Download extends Transfer {
  filename = ''
  async start() {
    const reply = await fetch(here(this.url), { headers: this.headers }).catch(() => null)
    if (reply) this.filename = `data:${reply.headers.get('Content-Type')};base64,${await base64(reply)}`
    this.end(reply?.status ?? 0)
  }
}

export const uploader = {
  createUpload: (url: string, _: object, done: Transfer['done']) => new Upload(url, done),
}
export const downloader = {
  createDownload: (url: string, _: object, done: Transfer['done']) => new Download(url, done),
}
