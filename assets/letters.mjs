import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { create } from 'fontkit'

/** Texts become outlines here, so that a picture looks the same on every machine. */
const { resolve } = createRequire(import.meta.url)

const faces = {
  song: ['noto-serif-sc', 700],
  latin: ['cormorant-garamond', 600],
}

const loaded = new Map()

/** The packages cut a Chinese face into some hundred files by code point. */
function fontFor(face, character) {
  const [name, weight] = faces[face]
  const ranges = JSON.parse(readFileSync(resolve(`@fontsource/${name}/unicode.json`), 'utf8'))
  const code = character.codePointAt(0)
  const covers = (range) => {
    const [from, to = from] = range.replace('U+', '').split('-')
    return code >= parseInt(from, 16) && code <= parseInt(to, 16)
  }
  const subset = Object.keys(ranges).find((key) => ranges[key].split(',').some(covers))
  if (!subset) throw new Error(`${name} has no ${character}`)
  const file = `@fontsource/${name}/files/${name}-${subset.replace(/[[\]]/g, '')}-${weight}-normal.woff`
  if (!loaded.has(file)) loaded.set(file, create(readFileSync(resolve(file))))
  return loaded.get(file)
}

/** An SVG path of a text whose middle stands at (x, y); `gap` adds space between letters. */
export function letters(
  text,
  { face = 'song', size, x = 0, y = 0, gap = 0, column = false, anchor = 'middle' },
) {
  const glyphs = [...text].map((character) => {
    const font = fontFor(face, character)
    const glyph = font.glyphForCodePoint(character.codePointAt(0))
    const scale = size / font.unitsPerEm
    return { glyph, scale, width: column ? size : glyph.advanceWidth * scale }
  })
  const length = glyphs.reduce((sum, { width }) => sum + width + gap, -gap)
  const start = anchor === 'middle' ? -length / 2 : 0
  // a Chinese sign stands in the middle of its square, a Latin capital on two thirds of its size
  const drop = face === 'latin' ? size * 0.32 : size * 0.37
  let at = start
  return glyphs
    .map(({ glyph, scale, width }) => {
      const [left, base] = column ? [x - size / 2, y + at + size / 2 + drop] : [x + at, y + drop]
      at += width + gap
      return glyph.path.scale(scale, -scale).translate(left, base).toSVG()
    })
    .join('')
}
