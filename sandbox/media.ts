import { createReadStream, statSync } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { createRequire } from 'node:module'
import { extname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import sharp from 'sharp'
import { ART_MIME_TYPE } from './art'
import { getOrigin, readBody, send, sendJson, readUploadedFile } from './core/http'
import { createState } from './core/state'
import { renderArtwork } from './imageWorkers'

const require = createRequire(import.meta.url)
const sandboxFolder = fileURLToPath(new URL('.', import.meta.url))
const uploadsByName = createState(() => new Map<string, { contentType: string; content: Buffer }>())

const DEFAULT_WIDTH = 1200
/** Tests limit the width of generated images, because small ones render much faster. */
const maxWidth = Number(process.env.MAX_IMAGE_WIDTH ?? Infinity)
/** Auction posters are larger, because users enlarge them to read the text. */
const POSTER_WIDTH = 1920
/** `processingOption` is the URL parameter `x-oss-process`, with which the app requests a smaller version of an image. */
const chooseWidth = (processingOption: string | null, defaultWidth = DEFAULT_WIDTH) =>
  Math.min(maxWidth, processingOption?.startsWith('style/') ? 600 : processingOption ? 750 : defaultWidth)

const contentTypes: Record<string, string> = {
  '.jpg': 'image/jpeg',
  '.png': 'image/png',
  '.mp4': 'video/mp4',
  '.mp3': 'audio/mpeg',
  '.wav': 'audio/wav',
  '.otf': 'font/woff2',
}

/**
 * Tests, which are recognized by their limit on the image width, get a font with only Latin characters, because loading
 * the Chinese characters takes a tenth of a page's loading time. The layout stays the same: Chinese characters have the
 * same width in every font.
 */
const fontSubset = maxWidth < Infinity ? 'latin' : 'chinese-simplified'
const resolveFontPath = () =>
  require.resolve(`@fontsource/noto-serif-sc/files/noto-serif-sc-${fontSubset}-400-normal.woff2`)

/** The app requests some videos by their path in the production storage. The sandbox serves them from `media/highlights`. */
const highlightPattern = /20220925\/1008\/ZEF-(\d)\.mp4$/

/** Image key of a video's first frame, which the app shows until the video plays. */
const findPosterKey = (path: string) =>
  /(?:rooms|pieces)\/(.+)\.mp4$/.exec(path)?.[1] ??
  (path.endsWith('clouds.mp4') ? 'ink-9-0' : undefined) ??
  `highlight-${Number(/highlights\/(\d)/.exec(path)?.[1] ?? 1) - 1}`

/** Serves generated images, such as "/art/ink-17.jpg", and the files in the folder `media`. */
export async function serveMedia(response: ServerResponse, url: URL) {
  const path = decodeURIComponent(url.pathname).replace(highlightPattern, 'highlights/$1.mp4')
  const processingOption = url.searchParams.get('x-oss-process')
  // the app requests artworks of the museum by their path in the object storage
  const artKey = /^\/(?:art|media\/museum\/works)\/(.+)\.\w+$/.exec(path)?.[1]
  if (artKey) {
    return send(
      response,
      200,
      ART_MIME_TYPE,
      await renderArtwork(
        artKey,
        chooseWidth(processingOption, artKey.startsWith('poster') ? POSTER_WIDTH : DEFAULT_WIDTH),
      ),
      true,
    )
  }
  if (processingOption?.startsWith('video/'))
    return send(
      response,
      200,
      ART_MIME_TYPE,
      await renderArtwork(findPosterKey(path), chooseWidth(processingOption)),
      true,
    )
  const file = path.endsWith('.otf') ? resolveFontPath() : join(sandboxFolder, path)
  const isAllowed = path.endsWith('.otf') || file.startsWith(join(sandboxFolder, 'media/'))
  const stats = isAllowed ? statSync(file, { throwIfNoEntry: false }) : undefined
  if (!stats?.isFile()) return send(response, 404, 'text/plain', 'not found')
  const { size } = stats
  // video players request a range of bytes when the user jumps to another position
  const rangeMatch = /^bytes=(\d+)-(\d*)$/.exec(response.req.headers.range ?? '')
  const start = Math.min(Number(rangeMatch?.[1] ?? 0), size - 1)
  const end = Math.min(Number(rangeMatch?.[2] || size - 1), size - 1)
  response.writeHead(rangeMatch ? 206 : 200, {
    'Content-Type': contentTypes[extname(path)] ?? 'application/octet-stream',
    'Content-Length': end - start + 1,
    'Accept-Ranges': 'bytes',
    ...(rangeMatch ? { 'Content-Range': `bytes ${start}-${end}/${size}` } : {}),
    'Cache-Control': 'public, max-age=86400',
    'Access-Control-Allow-Origin': '*',
  })
  createReadStream(file, { start, end }).pipe(response)
}

const pictureFormats = ['jpeg', 'png', 'webp', 'gif']

/**
 * Detects the MIME type from the content, because the file's name and declared type can be wrong. Returns undefined if
 * the file is damaged or neither a picture nor a video. Of a video, only the beginning is checked.
 */
async function detectMediaType(content: Buffer): Promise<string | undefined> {
  // pictures in the formats HEIC and AVIF begin like MP4 videos
  if (/^ftyp(?!hei|mif|avi)/.test(content.toString('latin1', 4, 12))) return 'video/mp4'
  try {
    const picture = sharp(content, { failOn: 'error' })
    const { format } = await picture.metadata()
    // reads all pixels, because a damaged picture can have valid metadata
    await picture.stats()
    return pictureFormats.includes(format) ? `image/${format}` : undefined
  } catch {
    return undefined
  }
}

export async function saveUpload(request: IncomingMessage, response: ServerResponse) {
  const file = await readUploadedFile(String(request.headers['content-type']), await readBody(request))
  if (!file) return sendJson(response, { errno: 402, errmsg: '没有收到文件' })
  const content = Buffer.from(await file.arrayBuffer())
  const contentType = await detectMediaType(content)
  if (!contentType) return sendJson(response, { errno: 402, errmsg: '文件已损坏或格式不支持' })
  const name = `${Date.now()}-${uploadsByName.value.size}.${contentType.split('/')[1]}`
  uploadsByName.value.set(name, { contentType, content })
  sendJson(response, {
    errno: 0,
    errmsg: '成功',
    data: { url: `${getOrigin(request)}/uploads/${name}` },
  })
}

export function serveUpload(response: ServerResponse, name: string) {
  const upload = uploadsByName.value.get(name)
  if (!upload) return send(response, 404, 'text/plain', 'not found')
  // security: browsers must not guess another type, such as HTML, which could run scripts on the app's origin
  response.setHeader('X-Content-Type-Options', 'nosniff')
  send(response, 200, upload.contentType, upload.content)
}
