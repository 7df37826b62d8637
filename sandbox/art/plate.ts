import sharp from 'sharp'
import { place, type Face } from './lettering'
import { svg } from './picture'

/** One hand of the few typefaces at hand, made wider, flatter, leaning or heavier. */
type Hand = [face: Face, wide: number, high: number, lean: number, heavy: number]

/** The families of name plates, by the names under which the app knows them. */
export const hands: Record<string, Hand> = {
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

interface Plate {
  name: string
  font: string
  fontSize: number
  fontColor: string
  width: number
  height: number
  /** Left end of the text's base line. */
  left: number
  top: number
}

/** The name of a room as a PNG without a ground, drawn `density` times as fine as it is shown. */
export function drawPlate(
  { name, font, fontSize, fontColor, width, height, left, top }: Plate,
  density = 3,
): Promise<Buffer> {
  const [face, wide, high, lean, heavy] = hands[font] ?? hands['zihun125hao-jiuzhouzhenshu']
  const signs = [...name].map(
    (sign, at) =>
      `<g transform="translate(${left + (at + 0.5) * fontSize} ${top - fontSize * 0.36}) skewX(${lean}) scale(${wide} ${high})">${place(sign, face, 0, 0, fontSize)}</g>`,
  )
  const ink = `fill="${fontColor}" stroke="${fontColor}" stroke-width="${heavy * 1000}"`
  const picture = svg(
    width * density,
    height * density,
    `0 0 ${width} ${height}`,
    `<g ${ink}>${signs.join('')}</g>`,
  )
  return sharp(picture).png().toBuffer()
}
