/*
 * Builds SVG markup for lettering by turning font glyphs into path elements. Columns, lines and
 * seals place each character by its middle through one shared function, while Latin text advances
 * letter by letter along a baseline. Fonts and glyph outlines are kept in two module-wide maps, so
 * repeated characters cost only a lookup. Apart from seals, the paths carry no fill and take the
 * color of the surrounding SVG.
 */
import type { Font } from 'fontkit'
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'

const fontPackageByTypeface = {
  running: 'ma-shan-zheng',
  cursive: 'zhi-mang-xing',
  wild: 'liu-jian-mao-cao',
  serif: 'noto-serif-sc',
} as const

export type Typeface = keyof typeof fontPackageByTypeface

const require = createRequire(import.meta.url)
const fontByTypeface = new Map<Typeface, Font>()
const glyphPathCache = new Map<string, string>()

function loadFont(typeface: Typeface): Font {
  let font = fontByTypeface.get(typeface)
  if (!font) {
    const { create } = require('fontkit') as typeof import('fontkit')
    // The weight is part of the file name, so it must be one that the installed package ships;
    // otherwise `require.resolve` throws.
    const weight = typeface === 'serif' ? 600 : 400
    const fontFile = `@fontsource/${fontPackageByTypeface[typeface]}/files/${fontPackageByTypeface[typeface]}-chinese-simplified-${weight}-normal.woff`
    font = create(readFileSync(require.resolve(fontFile))) as Font
    fontByTypeface.set(typeface, font)
  }
  return font
}

/** Returns the SVG path of a character in font units; the height of a line is 1000 units. */
function getGlyphPath(character: string, typeface: Typeface): string {
  const cacheKey = typeface + character
  let path = glyphPathCache.get(cacheKey)
  // Compares with undefined because a character without an outline, such as a space, has an empty
  // path, which is a valid cached value.
  if (path === undefined) {
    const font = loadFont(typeface)
    path = font.glyphForCodePoint(character.codePointAt(0)!).path.toSVG()
    glyphPathCache.set(cacheKey, path)
  }
  return path
}

/**
 * SVG applies the transforms from right to left: the glyph point (500, 380) moves to the origin,
 * is scaled and turned there, and lands on (x, y). The negative vertical scale is needed because
 * font coordinates point up and SVG coordinates point down.
 */
export const drawCharacter = (
  character: string,
  typeface: Typeface,
  x: number,
  y: number,
  fontSize: number,
  angle = 0,
) =>
  `<path transform="translate(${x.toFixed(2)} ${y.toFixed(2)}) rotate(${angle.toFixed(1)}) scale(${fontSize / 1000} ${-fontSize / 1000}) translate(-500 -380)" d="${getGlyphPath(character, typeface)}"/>`

/** Draws vertical text. The first character is centered at (x, y). */
export const drawTextColumn = (
  text: string,
  typeface: Typeface,
  x: number,
  y: number,
  fontSize: number,
  characterSpacing = fontSize * 1.04,
) =>
  [...text]
    .map((character, index) => drawCharacter(character, typeface, x, y + index * characterSpacing, fontSize))
    .join('')

/** Draws horizontal Chinese text, centered on x. */
export const drawTextLine = (
  text: string,
  typeface: Typeface,
  x: number,
  y: number,
  fontSize: number,
  characterSpacing = fontSize,
) =>
  [...text]
    .map((character, index) =>
      drawCharacter(
        character,
        typeface,
        x + (index - ([...text].length - 1) / 2) * characterSpacing,
        y,
        fontSize,
      ),
    )
    .join('')

/** Draws text in Latin letters, centered on x. Unlike Chinese characters, the letters have different widths. */
export function drawLatinText(
  text: string,
  x: number,
  y: number,
  fontSize: number,
  letterSpacing = 0.08,
): string {
  const widths = [...text].map(
    (character) =>
      loadFont('serif').glyphForCodePoint(character.codePointAt(0)!).advanceWidth / 1000 + letterSpacing,
  )
  // The sum starts at minus one spacing because no gap follows the last letter. Two letters of
  // width 0.6 with spacing 0.08 give 1.28, so at size 50 the text is 64 wide and starts 32 left of
  // x.
  let glyphX = x - (widths.reduce((sum, width) => sum + width, -letterSpacing) / 2) * fontSize
  return [...text]
    .map((character, index) => {
      const glyph = `<path transform="translate(${glyphX.toFixed(2)} ${y}) scale(${fontSize / 1000} ${-fontSize / 1000})" d="${getGlyphPath(character, 'serif')}"/>`
      glyphX += widths[index] * fontSize
      return glyph
    })
    .join('')
}

/** Draws a seal with one to four characters, in columns from right to left. */
export function drawSeal(
  text: string,
  x: number,
  y: number,
  size: number,
  isWhiteOnRed = false,
  color = '#b3261e',
): string {
  const characters = [...text]
  // Three or four characters use a grid of two by two; with three, the lower left cell stays
  // empty.
  const rows = characters.length > 2 ? 2 : characters.length
  const columns = Math.ceil(characters.length / rows)
  const height = columns === 1 && rows === 2 ? size * 1.7 : size
  const cell = { width: (size * 0.84) / columns, height: (height * 0.84) / rows }
  const characterDrawings = characters
    .map((character, index) => {
      const characterX = x + size / 2 - size * 0.08 - cell.width * (Math.floor(index / rows) + 0.5)
      const characterY = y - height / 2 + height * 0.08 + cell.height * ((index % rows) + 0.5)
      const cellSize = Math.min(cell.width, cell.height)
      // Stretches the character to fill a cell that isn't square. A two-character seal of size 100
      // has cells of 84 by 71.4, so its characters are widened by about 1.18.
      return `<g transform="translate(${characterX} ${characterY}) scale(${cell.width / cellSize} ${cell.height / cellSize})">${drawCharacter(character, 'serif', 0, 0, cellSize * 1.02)}</g>`
    })
    .join('')
  const rectAttributes = `x="${x - size / 2}" y="${y - height / 2}" width="${size}" height="${height}" rx="${size * 0.05}"`
  return isWhiteOnRed
    ? `<rect ${rectAttributes} fill="${color}"/><g fill="#f6eee0">${characterDrawings}</g>`
    : `<rect ${rectAttributes} fill="none" stroke="${color}" stroke-width="${size * 0.06}"/><g fill="${color}">${characterDrawings}</g>`
}
