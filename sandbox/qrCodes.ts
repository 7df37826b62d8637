import type { ServerResponse } from 'node:http'
import sharp from 'sharp'
import { encode } from 'uqr'
import { send } from './core/http'

/** The address of a picture with a QR code, as the platform makes them for sharing. */
const codeUrl = (origin: string, text: string) => `${origin}/codes/${encodeURIComponent(text)}`

/** Whoever scans it opens a page of this app. */
export const pageCode = (origin: string, path: string, query: Record<string, string>) =>
  codeUrl(origin, `${origin}/#${path}?${new URLSearchParams(query)}`)

/** The code's corners stay inside of a disc that touches the picture's edges. */
const SHARE = 0.66
const WIDTH = 720

export async function answerCode(response: ServerResponse, text: string) {
  const { data } = encode(text, { ecc: 'L', border: 0 })
  const cells = data.length
  const margin = (cells * (1 - SHARE)) / 2 / SHARE
  const box = cells + 2 * margin
  const path = data.flatMap((row, y) => row.map((on, x) => (on ? `M${x} ${y}h1v1h-1z` : ''))).join('')
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${WIDTH}" viewBox="${-margin} ${-margin} ${box} ${box}" shape-rendering="crispEdges"><rect x="${-margin}" y="${-margin}" width="${box}" height="${box}" fill="#fff"/><path d="${path}" fill="#1d1815"/></svg>`
  send(response, 200, 'image/png', await sharp(Buffer.from(picture)).png().toBuffer(), true)
}
