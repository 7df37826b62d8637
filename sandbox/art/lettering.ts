import type { Font } from 'fontkit'
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'

const faces = {
  running: 'ma-shan-zheng',
  cursive: 'zhi-mang-xing',
  wild: 'liu-jian-mao-cao',
  serif: 'noto-serif-sc',
} as const

export type Face = keyof typeof faces

const require = createRequire(import.meta.url)
const fonts = new Map<Face, Font>()
const outlines = new Map<string, string>()

function fontOf(face: Face): Font {
  let font = fonts.get(face)
  if (!font) {
    const { create } = require('fontkit') as typeof import('fontkit')
    const weight = face === 'serif' ? 600 : 400
    const file = `@fontsource/${faces[face]}/files/${faces[face]}-chinese-simplified-${weight}-normal.woff`
    font = create(readFileSync(require.resolve(file))) as Font
    fonts.set(face, font)
  }
  return font
}

/** One character as the outline in a box of 1000 units, its base at 880. */
function outline(char: string, face: Face): string {
  const name = face + char
  let path = outlines.get(name)
  if (path === undefined) {
    const font = fontOf(face)
    path = font.glyphForCodePoint(char.codePointAt(0)!).path.toSVG()
    outlines.set(name, path)
  }
  return path
}

export const place = (char: string, face: Face, x: number, y: number, size: number, turn = 0) =>
  `<path transform="translate(${x.toFixed(2)} ${y.toFixed(2)}) rotate(${turn.toFixed(1)}) scale(${size / 1000} ${-size / 1000}) translate(-500 -380)" d="${outline(char, face)}"/>`

/** Characters under each other; x, y is the middle of the first. */
export const column = (text: string, face: Face, x: number, y: number, size: number, step = size * 1.04) =>
  [...text].map((char, at) => place(char, face, x, y + at * step, size)).join('')

/** Characters side by side, centred on x. */
export const line = (text: string, face: Face, x: number, y: number, size: number, step = size) =>
  [...text]
    .map((char, at) => place(char, face, x + (at - ([...text].length - 1) / 2) * step, y, size))
    .join('')

/** A word in Latin letters, which are of different widths; x is its middle. */
export function word(text: string, x: number, y: number, size: number, gap = 0.08): string {
  const widths = [...text].map(
    (char) => fontOf('serif').glyphForCodePoint(char.codePointAt(0)!).advanceWidth / 1000 + gap,
  )
  let at = x - (widths.reduce((sum, width) => sum + width, -gap) / 2) * size
  return [...text]
    .map((char, place) => {
      const sign = `<path transform="translate(${at.toFixed(2)} ${y}) scale(${size / 1000} ${-size / 1000})" d="${outline(char, 'serif')}"/>`
      at += widths[place] * size
      return sign
    })
    .join('')
}

/** A seal of one to four characters: read down, from right to left. */
export function seal(
  text: string,
  x: number,
  y: number,
  size: number,
  white = false,
  red = '#b3261e',
): string {
  const chars = [...text]
  const rows = chars.length > 2 ? 2 : chars.length
  const columns = Math.ceil(chars.length / rows)
  const height = columns === 1 && rows === 2 ? size * 1.7 : size
  const cell = { w: (size * 0.84) / columns, h: (height * 0.84) / rows }
  const letters = chars
    .map((char, at) => {
      const cx = x + size / 2 - size * 0.08 - cell.w * (Math.floor(at / rows) + 0.5)
      const cy = y - height / 2 + height * 0.08 + cell.h * ((at % rows) + 0.5)
      const fit = Math.min(cell.w, cell.h)
      return `<g transform="translate(${cx} ${cy}) scale(${cell.w / fit} ${cell.h / fit})">${place(char, 'serif', 0, 0, fit * 1.02)}</g>`
    })
    .join('')
  const frame = `x="${x - size / 2}" y="${y - height / 2}" width="${size}" height="${height}" rx="${size * 0.05}"`
  return white
    ? `<rect ${frame} fill="${red}"/><g fill="#f6eee0">${letters}</g>`
    : `<rect ${frame} fill="none" stroke="${red}" stroke-width="${size * 0.06}"/><g fill="${red}">${letters}</g>`
}
