import './timezone'
import { createReadStream, existsSync, readdirSync, readFileSync, statSync } from 'node:fs'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import { extname, join, normalize } from 'node:path'
import { fileURLToPath } from 'node:url'
import { gzipSync } from 'node:zlib'
import type { Provider } from '@/platform/payment'
import { answerCode } from './qrCodes'
import { findPayment, cashierPage, completePayment } from './core/cashier'
import { acceptChat, dropChats } from './core/chat'
import { defineControls, findControl } from './core/endpoints'
import { fieldsOf, originOf, send, sendJson } from './core/http'
import { serveRestApi } from './core/rest'
import { acceptSocket, connections, dropSockets } from './core/sockets'
import { advanceClock, now, resetState } from './core/state'
import { answerMedia, upload, uploaded } from './media'
import { serveExternalPage } from './externalPages'
import { answerPaper } from './certificates'
import { playerPage } from './features/livePlayer'
import { museumPage } from './features/museum'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))
/** The built app; APP_DIR serves another build. */
const app = process.env.APP_DIR ?? here('../dist/build/h5')

/** Other machines reach it only where HOST says so: everybody may do everything here. */
const host = process.env.HOST ?? '127.0.0.1'

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.svg': 'image/svg+xml',
  '.json': 'application/json',
  '.woff2': 'font/woff2',
  '.mp4': 'video/mp4',
  '.mp3': 'audio/mpeg',
}

defineControls({
  reset: () => (resetState(), dropSockets(), dropChats()),
  dropSockets: () => dropSockets(),
  connections: () => connections(),
  moveClock: ({ ms }) => (advanceClock(Number(ms)), now()),
})

const compressed = new Map<string, Buffer>()

/** Scripts and styles go out compressed, as a web host would send them. */
function compress(file: string): Buffer {
  const key = `${file} ${statSync(file).mtimeMs}`
  let content = compressed.get(key)
  if (!content) compressed.set(key, (content = gzipSync(readFileSync(file), { level: 9 })))
  return content
}

function serveApp(response: ServerResponse, path: string) {
  const wanted = join(app, normalize(path))
  const file = wanted.startsWith(app) && existsSync(wanted) && statSync(wanted).isFile() ? wanted : ''
  if (!file && path !== '/') return send(response, 404, 'text/plain', 'not found')
  const served = file || join(app, 'index.html')
  if (!existsSync(served)) return send(response, 503, 'text/plain', 'the app is not built')
  const ending = extname(served)
  const isText = ['.html', '.js', '.css', '.json', '.svg'].includes(ending)
  response.writeHead(200, {
    'Content-Type': types[ending] ?? 'application/octet-stream',
    // in a frame of somebody else's page taps would be meant for something else
    'Content-Security-Policy': "frame-ancestors 'self'",
    'Cache-Control': path.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache',
    ...(isText ? { 'Content-Encoding': 'gzip' } : {}),
  })
  if (isText) response.end(compress(served))
  else createReadStream(served).pipe(response)
}

async function answer(request: IncomingMessage, response: ServerResponse) {
  const url = new URL(request.url ?? '/', 'http://sandbox')
  const path = url.pathname
  if (request.method === 'OPTIONS') {
    response.writeHead(204, { 'Access-Control-Allow-Origin': '*', 'Access-Control-Allow-Headers': '*' })
    return response.end()
  }
  if (path === '/tamricwx/wx/storage/upload') return upload(request, response)
  if (path.startsWith('/tamricwx/wx/')) return serveRestApi(request, response, url, path.slice(13))
  if (path.startsWith('/tamricwx/vr/')) return serveRestApi(request, response, url, path.slice(10))
  if (path.startsWith('/uploads/')) return uploaded(response, path.slice(9))
  if (path.startsWith('/art/') || path.startsWith('/media/')) return answerMedia(response, url)
  if (path.startsWith('/codes/')) return answerCode(response, decodeURIComponent(path.slice(7)))
  if (path.startsWith('/papers/')) return answerPaper(response, path.slice(8), originOf(request))
  if (path === '/outside/livePlayer') {
    const page = playerPage(Object.fromEntries(url.searchParams))
    return send(response, page ? 200 : 404, types['.html'], page ?? '')
  }
  if (path.startsWith('/outside/livePlayer/')) return serveRestApi(request, response, url, path.slice(9))
  if (path.startsWith('/outside/museum/')) {
    const page = museumPage(path.slice(16), Object.fromEntries(url.searchParams))
    return send(response, 200, types['.html'], page)
  }
  if (path.startsWith('/outside/'))
    return serveExternalPage(response, path.slice(9), url.searchParams.get('id'))
  if (path.startsWith('/cashier/')) {
    const [id, action] = path.slice(9).split('/')
    if (action === 'pay') return sendJson(response, {}, completePayment(id) ? 200 : 409)
    return send(
      response,
      findPayment(id) ? 200 : 404,
      types['.html'],
      cashierPage(id, url.searchParams.get('way') as Provider),
    )
  }
  if (path.startsWith('/sandbox/')) {
    // nothing happens by an address alone, such as that of a picture
    const run = request.method === 'POST' ? findControl(path.slice(9)) : undefined
    if (!run) return sendJson(response, { error: 'no such control' }, 404)
    return sendJson(response, (await run(await fieldsOf(request, url))) ?? {})
  }
  return serveApp(response, path)
}

/** Starts the platform with all its features; resolves with the port. */
export async function startSandbox(port: number): Promise<{ port: number; close(): void }> {
  for (const file of readdirSync(here('./features'))) {
    if (file.endsWith('.ts') && !file.endsWith('.test.ts')) await import(`./features/${file}`)
  }
  const server = createServer((request, response) => {
    answer(request, response).catch((error) => {
      console.error(`sandbox: ${request.method} ${request.url}\n`, error)
      if (!response.headersSent) sendJson(response, { errno: 500, errmsg: String(error) }, 500)
    })
  })
  // a client that asks again just as an idle connection ends would lose its call
  server.keepAliveTimeout = 120_000
  server.on('upgrade', (request, stream, head) => {
    const room = '/tamricwx/wx/auction/'
    const path = request.url ?? ''
    if (path.startsWith(room)) acceptSocket(request, stream, head, path.slice(room.length))
    else if (path === '/chat') acceptChat(request, stream, head)
    else stream.destroy()
  })
  await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, host, resolve))
  const address = server.address()
  return { port: typeof address === 'object' && address ? address.port : port, close: () => server.close() }
}
