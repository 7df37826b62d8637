import { createReadStream, statSync } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { createRequire } from 'node:module'
import { extname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { mimeType } from './art'
import { originOf, readBody, send, sendJson, uploadedFile } from './core/http'
import { createState } from './core/state'
import { renderArtwork } from './imageWorkers'

const require = createRequire(import.meta.url)
const here = fileURLToPath(new URL('.', import.meta.url))
const uploads = createState(() => new Map<string, { type: string; content: Buffer }>())

const FULL = 1200
/** Tests look at no picture closely, and small ones are drawn at once. */
const widest = Number(process.env.WIDEST_PICTURE ?? Infinity)
/** Posters are looked at more closely than anything else. */
const POSTER = 1920
/** Widths behind the object storage's processing suffixes. */
const widthOf = (suffix: string | null, full = FULL) =>
  Math.min(widest, suffix?.startsWith('style/') ? 600 : suffix ? 750 : full)

const files: Record<string, string> = {
  '.jpg': 'image/jpeg',
  '.png': 'image/png',
  '.mp4': 'video/mp4',
  '.mp3': 'audio/mpeg',
  '.wav': 'audio/wav',
  '.otf': 'font/woff2',
}

/** Reading all signs takes a tenth of a page's time, and those of Chinese are as wide in any font. */
const signs = widest < Infinity ? 'latin' : 'chinese-simplified'
const serif = () => require.resolve(`@fontsource/noto-serif-sc/files/noto-serif-sc-${signs}-400-normal.woff2`)

/** The films of the platform's highlights have their names from the production's storage. */
const highlight = /20220925\/1008\/ZEF-(\d)\.mp4$/

/** What a film begins with, as an art key. */
const firstFrame = (path: string) =>
  /(?:rooms|pieces)\/(.+)\.mp4$/.exec(path)?.[1] ??
  (path.endsWith('clouds.mp4') ? 'ink-9-0' : undefined) ??
  `highlight-${Number(/highlights\/(\d)/.exec(path)?.[1] ?? 1) - 1}`

/** "/art/ink-17.jpg" is drawn, "/media/…" comes from the folder beside this file. */
export async function answerMedia(response: ServerResponse, url: URL) {
  const path = decodeURIComponent(url.pathname).replace(highlight, 'highlights/$1.mp4')
  const suffix = url.searchParams.get('x-oss-process')
  // the museum's own pieces lie in the object storage
  const key = /^\/(?:art|media\/museum\/works)\/(.+)\.\w+$/.exec(path)?.[1]
  if (key) {
    return send(
      response,
      200,
      mimeType,
      await renderArtwork(key, widthOf(suffix, key.startsWith('poster') ? POSTER : FULL)),
      true,
    )
  }
  if (suffix?.startsWith('video/'))
    return send(response, 200, mimeType, await renderArtwork(firstFrame(path), widthOf(suffix)), true)
  const file = path.endsWith('.otf') ? serif() : join(here, path)
  const isOurs = path.endsWith('.otf') || file.startsWith(join(here, 'media/'))
  const found = isOurs ? statSync(file, { throwIfNoEntry: false }) : undefined
  if (!found?.isFile()) return send(response, 404, 'text/plain', 'not found')
  const { size } = found
  // players jump by asking for a part
  const range = /^bytes=(\d+)-(\d*)$/.exec(response.req.headers.range ?? '')
  const start = Math.min(Number(range?.[1] ?? 0), size - 1)
  const end = Math.min(Number(range?.[2] || size - 1), size - 1)
  response.writeHead(range ? 206 : 200, {
    'Content-Type': files[extname(path)] ?? 'application/octet-stream',
    'Content-Length': end - start + 1,
    'Accept-Ranges': 'bytes',
    ...(range ? { 'Content-Range': `bytes ${start}-${end}/${size}` } : {}),
    'Cache-Control': 'public, max-age=86400',
    'Access-Control-Allow-Origin': '*',
  })
  createReadStream(file, { start, end }).pipe(response)
}

export async function upload(request: IncomingMessage, response: ServerResponse) {
  const file = await uploadedFile(String(request.headers['content-type']), await readBody(request))
  if (!file) return sendJson(response, { errno: 402, errmsg: '没有收到文件' })
  const name = `${Date.now()}-${uploads.value.size}${extname(file.name) || '.jpg'}`
  uploads.value.set(name, { type: file.type, content: Buffer.from(await file.arrayBuffer()) })
  sendJson(response, {
    errno: 0,
    errmsg: '成功',
    data: { url: `${originOf(request)}/uploads/${name}` },
  })
}

export function uploaded(response: ServerResponse, name: string) {
  const file = uploads.value.get(name)
  if (!file) return send(response, 404, 'text/plain', 'not found')
  // a page that somebody uploads must not run as a page of the app, nor must a script in a picture
  response.setHeader('Content-Security-Policy', 'sandbox')
  response.setHeader('X-Content-Type-Options', 'nosniff')
  const isMedium = /^(?:image|video|audio)\//.test(file.type)
  send(response, 200, isMedium ? file.type : 'application/octet-stream', file.content)
}
