import type { Font } from 'fontkit'
import type { ServerResponse } from 'node:http'
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import sharp from 'sharp'
import { encode } from 'uqr'
import { send } from './core/http'
import { renderArtwork } from './imageWorkers'

/** A certificate, or a page of a report: what it says, and what it says it of. */
export interface Paper {
  title: string
  rows: (readonly [name: string, value: string])[]
  /** art key */
  art?: string
  /** An address that its QR code opens. */
  code?: string
  foot?: string
  /** The last row stands under a line, as a sum does. */
  sum?: boolean
}

type Writer = (id: number, origin: string) => Paper | undefined
const writers = new Map<string, Writer>()

/** Trades say here what their papers hold; each is drawn when somebody looks at it. */
export function writePapers(table: Record<string, Writer>) {
  for (const [kind, write] of Object.entries(table)) writers.set(kind, write)
}

export const paperUrl = (origin: string, kind: string, id: number) => `${origin}/papers/${kind}-${id}.jpg`

/** Fen as papers and notices write them. */
export const moneyText = (fen: number) =>
  `${fen < 0 ? '-' : ''}￥${(Math.abs(fen) / 100).toLocaleString('en', { minimumFractionDigits: fen % 100 ? 2 : 0 })}`

// a phone shows a paper as wide as its screen: nothing on it is smaller than 28
const WIDTH = 780
const LEFT = 64
const RIGHT = WIDTH - LEFT
const ART = 212
const NAME = 28
const VALUE = 30
const LINE = 44

let serif: Font | undefined
function fontOf(): Font {
  const require = createRequire(import.meta.url)
  const { create } = require('fontkit') as typeof import('fontkit')
  const file = '@fontsource/noto-serif-sc/files/noto-serif-sc-chinese-simplified-600-normal.woff'
  return (serif ??= create(readFileSync(require.resolve(file))) as Font)
}

const widthOf = (text: string, size: number, gap = 0) =>
  (fontOf().layout(text).advanceWidth / 1000) * size + text.length * gap

/** A line of text from x on, in outlines: the machine needs no Chinese font. */
function line(text: string, x: number, y: number, size: number, fill: string, gap = 0): string {
  const { glyphs, positions } = fontOf().layout(text)
  let at = x
  const signs = glyphs.map((glyph, place) => {
    const sign = `<path transform="translate(${at.toFixed(1)} ${y}) scale(${size / 1000} ${-size / 1000})" d="${glyph.path.toSVG()}"/>`
    at += (positions[place].xAdvance / 1000) * size + gap
    return sign
  })
  return `<g fill="${fill}">${signs.join('')}</g>`
}

function wrapped(text: string, size: number, width: number): string[] {
  const lines = ['']
  for (const sign of text) {
    const line = lines.pop()!
    if (widthOf(line + sign, size) <= width) lines.push(line + sign)
    else {
      // figures and Latin words stay whole, and no line begins with a comma
      const whole = /[\w.:-]/.test(sign)
        ? /^(.*[^\w.:-])([\w.:-]+)$/.exec(line)
        : /^(.+)(.)$/.exec(/[，。、；：）》”]/.test(sign) ? line : '')
      if (whole) lines.push(whole[1], whole[2] + sign)
      else lines.push(line, sign)
    }
  }
  return lines
}

function codeAt(text: string, x: number, y: number, width: number): string {
  const { data } = encode(text, { ecc: 'L', border: 0 })
  const path = data.flatMap((row, top) => row.map((on, left) => (on ? `M${left} ${top}h1v1h-1z` : '')))
  return `<path transform="translate(${x} ${y}) scale(${width / data.length})" d="${path.join('')}" fill="#3a332c" shape-rendering="crispEdges"/>`
}

async function draw({ title, rows, art, code, foot, sum }: Paper): Promise<Buffer> {
  const [ink, soft, brown, red] = ['#3a332c', '#786f68', '#8f5434', '#b3261e']
  const room = RIGHT - LEFT - (art ? ART + 32 : 0)
  const column = Math.max(...rows.map(([name]) => widthOf(name, NAME))) + 26
  let y = 232
  const body = rows.map(([name, value], place) => {
    const isSum = sum && place === rows.length - 1
    if (isSum) y += 22
    const rule = isSum
      ? `<path d="M${LEFT} ${y - 44}H${LEFT + room}" stroke="${brown}" stroke-width="1.5"/>`
      : ''
    const label = line(name, LEFT, y, NAME, soft)
    const text = wrapped(value, VALUE, room - column).map((part, at) => {
      // sums stand under each other
      const x = sum ? LEFT + room - widthOf(part, VALUE) : LEFT + column
      return line(part, x, y + at * LINE, VALUE, ink)
    })
    y += 60 + (text.length - 1) * LINE
    return rule + label + text.join('')
  })
  const height = Math.max(y + 120, code ? 740 : art ? 640 : 560)
  const size = 52
  const seal = `<g transform="rotate(-7 ${RIGHT - 92} ${height - 112})"><rect x="${RIGHT - 168}" y="${height - 142}" width="152" height="58" rx="4" fill="none" stroke="${red}" stroke-width="4"/>${line('演示样张', RIGHT - 154, height - 102, 29, red, 2)}</g>`
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${height}">
    <rect width="100%" height="100%" fill="#fbf7ee"/>
    <rect x="28" y="28" width="${WIDTH - 56}" height="${height - 56}" fill="none" stroke="#b0704c" stroke-width="3"/>
    <rect x="38" y="38" width="${WIDTH - 76}" height="${height - 76}" fill="none" stroke="#b0704c" stroke-width="1"/>
    ${line(title, (WIDTH - widthOf(title, size, 10) + 10) / 2, 138, size, brown, 10)}
    ${body.join('')}
    ${code ? codeAt(code, RIGHT - ART, 200 + ART + 24, 140) : ''}
    ${foot ? line(foot, LEFT, height - 84, NAME, soft) : ''}${seal}</svg>`
  const work =
    art &&
    (await sharp(await renderArtwork(art, 600))
      .resize(ART, ART, { fit: 'cover' })
      .toBuffer())
  const sheet = sharp(Buffer.from(svg))
  return (work ? sheet.composite([{ input: work, left: RIGHT - ART, top: 200 }]) : sheet)
    .jpeg({ quality: 86, chromaSubsampling: '4:4:4' })
    .toBuffer()
}

/** "/papers/appraisal-10003.jpg" */
export async function answerPaper(response: ServerResponse, name: string, origin: string) {
  const [, kind = '', id] = /^(\w+)-(\d+)\.jpg$/.exec(name) ?? []
  const paper = writers.get(kind)?.(Number(id), origin)
  if (!paper) return send(response, 404, 'text/plain', 'not found')
  send(response, 200, 'image/jpeg', await draw(paper))
}
