import type { ServerResponse } from 'node:http'
import sharp from 'sharp'
import { encode } from 'uqr'
import { send } from './core/http'

export const getPageUrl = (origin: string, path: string, query: Record<string, string>) =>
  `${origin}/#${path}?${new URLSearchParams(query)}`

/** URL of an image with a QR code that opens a page of the app. */
export const getPageQrCodeUrl = (origin: string, path: string, query: Record<string, string>) =>
  `${origin}/codes/${encodeURIComponent(getPageUrl(origin, path, query))}`

/**
 * Width of the QR code relative to the image. The margin keeps the corners of the code visible if the app crops the
 * image to a circle.
 */
const QR_CODE_SIZE_RATIO = 0.66
const IMAGE_SIZE = 720

export async function serveQrCode(response: ServerResponse, text: string) {
  const { data } = encode(text, { ecc: 'L', border: 0 })
  const cellCount = data.length
  const margin = (cellCount * (1 - QR_CODE_SIZE_RATIO)) / 2 / QR_CODE_SIZE_RATIO
  const viewBoxSize = cellCount + 2 * margin
  const path = data.flatMap((row, y) => row.map((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : ''))).join('')
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${IMAGE_SIZE}" height="${IMAGE_SIZE}" viewBox="${-margin} ${-margin} ${viewBoxSize} ${viewBoxSize}" shape-rendering="crispEdges"><rect x="${-margin}" y="${-margin}" width="${viewBoxSize}" height="${viewBoxSize}" fill="#fff"/><path d="${path}" fill="#1d1815"/></svg>`
  send(response, 200, 'image/png', await sharp(Buffer.from(svg)).png().toBuffer(), true)
}
