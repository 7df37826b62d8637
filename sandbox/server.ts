import './timezone'
import { createReadStream, existsSync, readdirSync, readFileSync, statSync } from 'node:fs'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import { extname, join, normalize } from 'node:path'
import { fileURLToPath } from 'node:url'
import { gzipSync } from 'node:zlib'
import type { PaymentProvider } from '@/platform/payment'
import { serveQrCode } from './qrCodes'
import { findPayment, renderPaymentPage, completePayment } from './core/cashier'
import { acceptChat, dropChats } from './core/chat'
import { defineControls, findControl } from './core/endpoints'
import { readInput, getOrigin, send, sendJson } from './core/http'
import { serveRestApi } from './core/rest'
import { acceptSocket, listConnections, dropSockets } from './core/sockets'
import { advanceClock, now, resetState } from './core/state'
import { serveMedia, saveUpload, serveUpload } from './media'
import { serveExternalPage } from './externalPages'
import { serveCertificate } from './certificates'
import { renderPlayerPage } from './features/livePlayer'
import { renderMuseumPage } from './features/museum'

const resolvePath = (path: string) => fileURLToPath(new URL(path, import.meta.url))
/** Folder of the built app. Set APP_DIR to serve another build. */
const appFolder = process.env.APP_DIR ?? resolvePath('../dist/build/h5')

/**
 * Address to listen on. By default, only this machine can connect, because the controls for tests need no password.
 */
const host = process.env.HOST ?? '127.0.0.1'

const contentTypes: Record<string, string> = {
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
  listConnections: () => listConnections(),
  advanceClock: ({ ms }) => (advanceClock(Number(ms)), now()),
})

const compressedFiles = new Map<string, Buffer>()

/** Compresses text files like a production web server, so that benchmarks measure real sizes. */
function compress(file: string): Buffer {
  const cacheKey = `${file} ${statSync(file).mtimeMs}`
  let content = compressedFiles.get(cacheKey)
  if (!content) compressedFiles.set(cacheKey, (content = gzipSync(readFileSync(file), { level: 9 })))
  return content
}

function serveApp(request: IncomingMessage, response: ServerResponse, path: string) {
  const requestedFile = join(appFolder, normalize(path))
  const isFile =
    requestedFile.startsWith(appFolder) && existsSync(requestedFile) && statSync(requestedFile).isFile()
  const file = isFile ? requestedFile : ''
  if (!file && path !== '/') return send(response, 404, 'text/plain', 'not found')
  const servedFile = file || join(appFolder, 'index.html')
  if (!existsSync(servedFile)) return send(response, 503, 'text/plain', 'the app is not built')
  const extension = extname(servedFile)
  const isCompressed =
    /\bgzip\b/.test(String(request.headers['accept-encoding'])) &&
    ['.html', '.js', '.css', '.json', '.svg'].includes(extension)
  response.writeHead(200, {
    'Content-Type': contentTypes[extension] ?? 'application/octet-stream',
    // prevents clickjacking: other sites can't embed the app
    'Content-Security-Policy': "frame-ancestors 'self'",
    'Cache-Control': path.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache',
    ...(isCompressed ? { 'Content-Encoding': 'gzip' } : {}),
  })
  if (isCompressed) response.end(compress(servedFile))
  else createReadStream(servedFile).pipe(response)
}

async function handleRequest(request: IncomingMessage, response: ServerResponse) {
  const url = new URL(request.url ?? '/', 'http://sandbox')
  const path = url.pathname
  if (request.method === 'OPTIONS') {
    response.writeHead(204, { 'Access-Control-Allow-Origin': '*', 'Access-Control-Allow-Headers': '*' })
    return response.end()
  }
  if (path === '/tamricwx/wx/storage/upload') return saveUpload(request, response)
  if (path.startsWith('/tamricwx/wx/')) return serveRestApi(request, response, url, path.slice(13))
  if (path.startsWith('/tamricwx/vr/')) return serveRestApi(request, response, url, path.slice(10))
  if (path.startsWith('/uploads/')) return serveUpload(response, path.slice(9))
  if (path.startsWith('/art/') || path.startsWith('/media/')) return serveMedia(response, url)
  if (path.startsWith('/codes/')) return serveQrCode(response, decodeURIComponent(path.slice(7)))
  if (path.startsWith('/papers/')) return serveCertificate(response, path.slice(8), getOrigin(request))
  if (path === '/outside/livePlayer') {
    const page = renderPlayerPage(Object.fromEntries(url.searchParams))
    return send(response, page ? 200 : 404, contentTypes['.html'], page ?? '')
  }
  if (path.startsWith('/outside/livePlayer/')) return serveRestApi(request, response, url, path.slice(9))
  if (path.startsWith('/outside/museum/')) {
    const page = renderMuseumPage(path.slice(16), Object.fromEntries(url.searchParams))
    return send(response, 200, contentTypes['.html'], page)
  }
  if (path.startsWith('/outside/')) return serveExternalPage(response, path.slice(9), url.searchParams)
  if (path.startsWith('/cashier/')) {
    const [id, action] = path.slice(9).split('/')
    if (action === 'pay') return sendJson(response, {}, completePayment(id) ? 200 : 409)
    return send(
      response,
      findPayment(id) ? 200 : 404,
      contentTypes['.html'],
      renderPaymentPage(id, url.searchParams.get('way') as PaymentProvider),
    )
  }
  if (path.startsWith('/sandbox/')) {
    // controls don't accept GET requests, because any website could send one by using the URL as an image
    const control = request.method === 'POST' ? findControl(path.slice(9)) : undefined
    if (!control) return sendJson(response, { error: 'unknown control' }, 404)
    return sendJson(response, (await control(await readInput(request, url))) ?? {})
  }
  return serveApp(request, response, path)
}

/** Loads all features and starts the server. Port 0 picks a free port. */
export async function startSandbox(port: number): Promise<{ port: number; close(): void }> {
  for (const file of readdirSync(resolvePath('./features'))) {
    if (file.endsWith('.ts') && !file.endsWith('.test.ts')) await import(`./features/${file}`)
  }
  const server = createServer((request, response) => {
    handleRequest(request, response).catch((error) => {
      console.error(`sandbox: ${request.method} ${request.url}\n`, error)
      if (!response.headersSent) sendJson(response, { errno: 500, errmsg: String(error) }, 500)
    })
  })
  // keep idle connections open longer than clients do: a request fails if the server closes its connection first
  server.keepAliveTimeout = 120_000
  server.on('upgrade', (request, stream, head) => {
    const socketPath = '/tamricwx/wx/auction/'
    const path = request.url ?? ''
    if (path.startsWith(socketPath)) acceptSocket(request, stream, head, path.slice(socketPath.length))
    else if (path === '/chat') acceptChat(request, stream, head)
    else stream.destroy()
  })
  await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, host, resolve))
  const address = server.address()
  return { port: typeof address === 'object' && address ? address.port : port, close: () => server.close() }
}
