import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { create } from 'fontkit'

const { resolve } = createRequire(import.meta.url)

const typefaces = {
  song: ['noto-serif-sc', 700],
  latin: ['cormorant-garamond', 600],
}

const fontsByFile = new Map()

/**
 * Loads the font file that contains a character. The font packages split each Chinese font into about a hundred files.
 */
function loadFont(typeface, character) {
  const [name, weight] = typefaces[typeface]
  const ranges = JSON.parse(readFileSync(resolve(`@fontsource/${name}/unicode.json`), 'utf8'))
  const codePoint = character.codePointAt(0)
  const includesCharacter = (range) => {
    const [firstCode, lastCode = firstCode] = range.replace('U+', '').split('-')
    return codePoint >= parseInt(firstCode, 16) && codePoint <= parseInt(lastCode, 16)
  }
  const subset = Object.keys(ranges).find((key) => ranges[key].split(',').some(includesCharacter))
  if (!subset) throw new Error(`${name} has no ${character}`)
  const file = `@fontsource/${name}/files/${name}-${subset.replace(/[[\]]/g, '')}-${weight}-normal.woff`
  if (!fontsByFile.has(file)) fontsByFile.set(file, create(readFileSync(resolve(file))))
  return fontsByFile.get(file)
}

/**
 * Converts text to an SVG path, so that images look the same on machines without the font. The text is centered at
 * (x, y), unless `anchor` says otherwise. `gap` adds space between the characters.
 */
export function createTextOutline(
  text,
  { typeface = 'song', size, x = 0, y = 0, gap = 0, isVertical = false, anchor = 'middle' },
) {
  const glyphs = [...text].map((character) => {
    const font = loadFont(typeface, character)
    const glyph = font.glyphForCodePoint(character.codePointAt(0))
    const scale = size / font.unitsPerEm
    return { glyph, scale, width: isVertical ? size : glyph.advanceWidth * scale }
  })
  const textLength = glyphs.reduce((sum, { width }) => sum + width + gap, -gap)
  const startPosition = anchor === 'middle' ? -textLength / 2 : 0
  // centers the text vertically: Chinese characters fill their square, Latin capitals about two thirds of it
  const baselineOffset = typeface === 'latin' ? size * 0.32 : size * 0.37
  let position = startPosition
  return glyphs
    .map(({ glyph, scale, width }) => {
      const [left, baseline] = isVertical
        ? [x - size / 2, y + position + size / 2 + baselineOffset]
        : [x + position, y + baselineOffset]
      position += width + gap
      return glyph.path.scale(scale, -scale).translate(left, baseline).toSVG()
    })
    .join('')
}
