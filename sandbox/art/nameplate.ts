import sharp from 'sharp'
import { drawCharacter, type Typeface } from './lettering'
import { createSvgDocument } from './picture'

/** A free typeface that is stretched, skewed or made bolder to imitate a commercial font. */
type FontStyle = [typeface: Typeface, scaleX: number, scaleY: number, skew: number, boldness: number]

/** Fonts of the nameplates, by the font names that the app sends. */
export const nameplateStyles: Record<string, FontStyle> = {
  'zihun125hao-jiuzhouzhenshu': ['running', 1, 1, 0, 0],
  'zihun96hao-huxiaoshoushu': ['wild', 1.05, 1.05, 0, 0.02],
  'zihun56hao-hongliangmaobilishujianti': ['serif', 1.12, 0.8, 0, 0.03],
  'zihun137hao-chanyinglishu': ['serif', 1.1, 0.72, 0, 0],
  'zihun110hao-wulinjianghuti': ['cursive', 1.05, 1.05, -4, 0.035],
  'zihun34hao-shaonianhefengti': ['running', 0.86, 1.04, -7, 0],
  'zihun19hao-xingyunfeibaiti': ['wild', 0.94, 1.08, -10, 0],
  'zihun53hao-yunxiaoti': ['cursive', 1, 1, 0, 0],
  'zihun168hao-xiaomoli': ['running', 0.8, 0.86, 0, 0.015],
  'zihun20hao-shitouti': ['serif', 0.98, 0.98, 0, 0.07],
}

interface Nameplate {
  name: string
  /** A key of `nameplateStyles`. */
  font: string
  fontSize: number
  fontColor: string
  width: number
  height: number
  /** Where the text starts. */
  left: number
  /** Position of the baseline of the text. */
  top: number
}

/** Draws the name of a museum room as a transparent PNG. `pixelsPerUnit` scales all sizes of the nameplate. */
export function drawNameplate(
  { name, font, fontSize, fontColor, width, height, left, top }: Nameplate,
  pixelsPerUnit = 3,
): Promise<Buffer> {
  const [typeface, scaleX, scaleY, skew, boldness] =
    nameplateStyles[font] ?? nameplateStyles['zihun125hao-jiuzhouzhenshu']
  const characterDrawings = [...name].map(
    (character, index) =>
      `<g transform="translate(${left + (index + 0.5) * fontSize} ${top - fontSize * 0.36}) skewX(${skew}) scale(${scaleX} ${scaleY})">${drawCharacter(character, typeface, 0, 0, fontSize)}</g>`,
  )
  const paintAttributes = `fill="${fontColor}" stroke="${fontColor}" stroke-width="${boldness * 1000}"`
  const svg = createSvgDocument(
    width * pixelsPerUnit,
    height * pixelsPerUnit,
    `0 0 ${width} ${height}`,
    `<g ${paintAttributes}>${characterDrawings.join('')}</g>`,
  )
  return sharp(svg).png().toBuffer()
}
