import type { Font } from 'fontkit'
import type { ServerResponse } from 'node:http'
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import sharp from 'sharp'
import { encode } from 'uqr'
import { send } from './core/http'
import { renderArtwork } from './imageWorkers'

/** Content of a certificate or report, which the sandbox sends as an image. */
export interface Certificate {
  title: string
  rows: (readonly [label: string, value: string])[]
  /** Key of the image to show, such as `ink-5`. */
  imageKey?: string
  linkInQrCode?: string
  footer?: string
  /** Draws a line above the last row, and aligns all amounts to the right. */
  endsWithTotal?: boolean
}

type CertificateBuilder = (id: number, origin: string) => Certificate | undefined
const certificateBuilders = new Map<string, CertificateBuilder>()

/** Registers functions that create certificates. For example, `/papers/appraisal-10003.jpg` has the kind `appraisal`. */
export function defineCertificates(buildersByKind: Record<string, CertificateBuilder>) {
  for (const [kind, build] of Object.entries(buildersByKind)) certificateBuilders.set(kind, build)
}

export const getCertificateUrl = (origin: string, kind: string, id: number) =>
  `${origin}/papers/${kind}-${id}.jpg`

/** Formats an amount in fen for certificates and notices: "￥1,280". */
export const formatMoney = (fen: number) =>
  `${fen < 0 ? '-' : ''}￥${(Math.abs(fen) / 100).toLocaleString('en', { minimumFractionDigits: fen % 100 ? 2 : 0 })}`

const CERTIFICATE_WIDTH = 780
const LEFT_EDGE = 64
const RIGHT_EDGE = CERTIFICATE_WIDTH - LEFT_EDGE
const ARTWORK_SIZE = 212
// phones shrink the certificate to their screen width, where a smaller font would be hard to read
const LABEL_FONT_SIZE = 28
const VALUE_FONT_SIZE = 30
const LINE_HEIGHT = 44

let serifFont: Font | undefined
function loadFont(): Font {
  const require = createRequire(import.meta.url)
  const { create } = require('fontkit') as typeof import('fontkit')
  const fontFile = '@fontsource/noto-serif-sc/files/noto-serif-sc-chinese-simplified-600-normal.woff'
  return (serifFont ??= create(readFileSync(require.resolve(fontFile))) as Font)
}

const measureText = (text: string, fontSize: number, letterSpacing = 0) =>
  (loadFont().layout(text).advanceWidth / 1000) * fontSize + text.length * letterSpacing

/** Draws text as SVG outlines, so that no Chinese font has to be installed on this machine. */
function drawText(
  text: string,
  x: number,
  y: number,
  fontSize: number,
  fill: string,
  letterSpacing = 0,
): string {
  const { glyphs, positions } = loadFont().layout(text)
  let glyphX = x
  const paths = glyphs.map((glyph, index) => {
    const path = `<path transform="translate(${glyphX.toFixed(1)} ${y}) scale(${fontSize / 1000} ${-fontSize / 1000})" d="${glyph.path.toSVG()}"/>`
    glyphX += (positions[index].xAdvance / 1000) * fontSize + letterSpacing
    return path
  })
  return `<g fill="${fill}">${paths.join('')}</g>`
}

function wrapText(text: string, fontSize: number, width: number): string[] {
  const lines = ['']
  for (const character of text) {
    const line = lines.pop()!
    if (measureText(line + character, fontSize) <= width) lines.push(line + character)
    else {
      // don't break numbers, Latin words and measurements such as "11 cm", and don't start a line with punctuation
      const textToMove = /[\w.:-]/.test(character)
        ? /^(.*?[^\w.:-])(\d[\d.]* [\w.:-]*|[\w.:-]+)$/.exec(line)
        : /^(.+)(.)$/.exec(/[，。、；：）》”]/.test(character) ? line : '')
      if (textToMove) lines.push(textToMove[1], textToMove[2] + character)
      else lines.push(line, character)
    }
  }
  return lines
}

function drawQrCode(text: string, x: number, y: number, width: number): string {
  const { data } = encode(text, { ecc: 'L', border: 0 })
  const pathCommands = data.flatMap((cells, row) =>
    cells.map((isDark, column) => (isDark ? `M${column} ${row}h1v1h-1z` : '')),
  )
  return `<path transform="translate(${x} ${y}) scale(${width / data.length})" d="${pathCommands.join('')}" fill="#3a332c" shape-rendering="crispEdges"/>`
}

async function renderCertificate({
  title,
  rows,
  imageKey,
  linkInQrCode,
  footer,
  endsWithTotal,
}: Certificate): Promise<Buffer> {
  const [black, gray, brown, red] = ['#3a332c', '#786f68', '#8f5434', '#b3261e']
  const textWidth = RIGHT_EDGE - LEFT_EDGE - (imageKey ? ARTWORK_SIZE + 32 : 0)
  const labelWidth = Math.max(...rows.map(([label]) => measureText(label, LABEL_FONT_SIZE))) + 26
  let y = 232
  const rowDrawings = rows.map(([label, value], index) => {
    const isTotal = endsWithTotal && index === rows.length - 1
    if (isTotal) y += 22
    const separatorSvg = isTotal
      ? `<path d="M${LEFT_EDGE} ${y - 44}H${LEFT_EDGE + textWidth}" stroke="${brown}" stroke-width="1.5"/>`
      : ''
    const labelSvg = drawText(label, LEFT_EDGE, y, LABEL_FONT_SIZE, gray)
    const valueLines = wrapText(value, VALUE_FONT_SIZE, textWidth - labelWidth).map((textLine, lineIndex) => {
      // amounts are right-aligned, so that their digits line up
      const x = endsWithTotal
        ? LEFT_EDGE + textWidth - measureText(textLine, VALUE_FONT_SIZE)
        : LEFT_EDGE + labelWidth
      return drawText(textLine, x, y + lineIndex * LINE_HEIGHT, VALUE_FONT_SIZE, black)
    })
    y += 60 + (valueLines.length - 1) * LINE_HEIGHT
    return separatorSvg + labelSvg + valueLines.join('')
  })
  const height = Math.max(y + 120, linkInQrCode ? 740 : imageKey ? 640 : 560)
  const titleFontSize = 52
  const stampSvg = `<g transform="rotate(-7 ${RIGHT_EDGE - 92} ${height - 112})"><rect x="${RIGHT_EDGE - 168}" y="${height - 142}" width="152" height="58" rx="4" fill="none" stroke="${red}" stroke-width="4"/>${drawText('演示样张', RIGHT_EDGE - 154, height - 102, 29, red, 2)}</g>`
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${CERTIFICATE_WIDTH}" height="${height}">
    <rect width="100%" height="100%" fill="#fbf7ee"/>
    <rect x="28" y="28" width="${CERTIFICATE_WIDTH - 56}" height="${height - 56}" fill="none" stroke="#b0704c" stroke-width="3"/>
    <rect x="38" y="38" width="${CERTIFICATE_WIDTH - 76}" height="${height - 76}" fill="none" stroke="#b0704c" stroke-width="1"/>
    ${drawText(title, (CERTIFICATE_WIDTH - measureText(title, titleFontSize, 10) + 10) / 2, 138, titleFontSize, brown, 10)}
    ${rowDrawings.join('')}
    ${linkInQrCode ? drawQrCode(linkInQrCode, RIGHT_EDGE - ARTWORK_SIZE, 200 + ARTWORK_SIZE + 24, 140) : ''}
    ${footer ? drawText(footer, LEFT_EDGE, height - 84, LABEL_FONT_SIZE, gray) : ''}${stampSvg}</svg>`
  const artworkImage =
    imageKey &&
    (await sharp(await renderArtwork(imageKey, 600))
      .resize(ARTWORK_SIZE, ARTWORK_SIZE, { fit: 'cover' })
      .toBuffer())
  const certificateImage = sharp(Buffer.from(svg))
  return (
    artworkImage
      ? certificateImage.composite([{ input: artworkImage, left: RIGHT_EDGE - ARTWORK_SIZE, top: 200 }])
      : certificateImage
  )
    .jpeg({ quality: 86, chromaSubsampling: '4:4:4' })
    .toBuffer()
}

/** Serves certificate images, such as "/papers/appraisal-10003.jpg". */
export async function serveCertificate(response: ServerResponse, fileName: string, origin: string) {
  const [, kind = '', id] = /^(\w+)-(\d+)\.jpg$/.exec(fileName) ?? []
  const certificate = certificateBuilders.get(kind)?.(Number(id), origin)
  if (!certificate) return send(response, 404, 'text/plain', 'not found')
  send(response, 200, 'image/jpeg', await renderCertificate(certificate))
}
