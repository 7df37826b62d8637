/*
 * Builds the icon font and returns it as a stylesheet with the font embedded. Each entry of
 * `glyphs` ties a CSS class to a code point and a drawing, whose outline is moved into font
 * coordinates. The glyphs form an SVG font, which is converted to TTF and then compressed to
 * WOFF2. The same table produces the CSS rules, so the code in the font and the code in the class
 * cannot drift apart.
 */
import { createRequire } from 'node:module'
import svg2ttf from 'svg2ttf'
import { icons } from './icons.mjs'
import { OUTLINE_SIZE, GRID_SIZE, createIconOutline } from './iconOutline.mjs'

const require = createRequire(import.meta.url)
const wawoff2 = require('wawoff2')

/** Code point and icon name for each CSS class of the icon font. */
export const glyphs = {
  'icon-xiangyou': ['e679', 'right'],
  'icon-jiantou': ['e641', 'arrow'],
  'icon-gengduo': ['e631', 'more'],
  'icon-xiangxia': ['e8ca', 'down'],
  'icon-xiangshang': ['ebbb', 'up'],
  'icon-xiangzuo': ['ebbc', 'left'],
  'icon-xuanzhong1': ['e6ef', 'ticked'],
  'icon-weixuanzhong': ['e721', 'unticked'],
  'icon-bianji': ['e718', 'edit'],
  'icon-bianji1': ['e614', 'pencil'],
  'icon-shouye': ['e8b9', 'homeFull'],
  'icon-shouye-xianxing': ['e8ba', 'home'],
  'icon-yonghu1': ['e644', 'user'],
  'icon-caigou-xianxing': ['e887', 'bag'],
  'icon-wuliu': ['e6f2', 'truck'],
  'icon-wenti': ['e758', 'question'],
  'icon-liulan': ['e64f', 'eye'],
  'icon-shenhezhong': ['e6ce', 'review'],
  'icon-guanbi3': ['e6c5', 'close'],
  'icon-complete': ['e646', 'done'],
  'icon-icon25201': ['e70d', 'camera'],
}

const UNITS_PER_EM = 2000
const DESCENT = 0.13 * UNITS_PER_EM
// Icons have a margin of 3 grid units. Next to text, a margin of 1 is enough, so 2 units are removed on each side.
const REMOVED_MARGIN = 2
/**
 * 2000 × 24 / (240 × 20) = 10 font units per outline unit. With the offset of 20 below, outline
 * coordinates 20 to 220 fill the em from 0 to 2000.
 */
const fontScale = (UNITS_PER_EM * GRID_SIZE) / (OUTLINE_SIZE * (GRID_SIZE - 2 * REMOVED_MARGIN))
const removedOffset = (REMOVED_MARGIN * OUTLINE_SIZE) / GRID_SIZE

/** Converts an icon to font coordinates, which start at the baseline and point upwards. */
function createGlyphPath(name) {
  const { width, ...parts } = icons[name]
  // Replaces each pair of numbers and keeps the command letters. This works because the outline
  // uses absolute commands with coordinates separated by spaces; a command with a single
  // coordinate would shift the pairs.
  return createIconOutline(parts, width).replace(/(-?[\d.]+) (-?[\d.]+)/g, (_, x, y) => {
    // The y axis is flipped: outline y 20 becomes the ascent of 1740 and 220 becomes -260, the
    // descent. Flipping reverses all contours alike, so holes still run against their
    // surroundings.
    const [glyphX, glyphY] = [
      (x - removedOffset) * fontScale,
      UNITS_PER_EM - DESCENT - (y - removedOffset) * fontScale,
    ]
    return `${Math.round(glyphX)} ${Math.round(glyphY)}`
  })
}

export async function createIconFontStylesheet() {
  const glyphElements = Object.entries(glyphs).map(
    ([name, [code, iconName]]) =>
      `<glyph glyph-name="${name}" unicode="&#x${code};" horiz-adv-x="${UNITS_PER_EM}" d="${createGlyphPath(iconName)}"/>`,
  )
  const font =
    `<svg xmlns="http://www.w3.org/2000/svg"><defs><font id="iconfont" horiz-adv-x="${UNITS_PER_EM}">` +
    `<font-face font-family="iconfont" units-per-em="${UNITS_PER_EM}" ascent="${UNITS_PER_EM - DESCENT}" descent="${-DESCENT}"/>` +
    `<missing-glyph horiz-adv-x="${UNITS_PER_EM}"/>${glyphElements.join('')}</font></defs></svg>`
  // A fixed timestamp keeps the font, and so the stylesheet, the same from run to run unless the
  // icons change.
  const ttf = Buffer.from(svg2ttf(font, { ts: 0 }).buffer)

  return `/* Written by \`npm run assets\`. */
@font-face {
  font-family: 'iconfont';
  font-weight: normal;
  font-style: normal;
  font-display: swap;
  src: url('data:font/woff2;base64,${Buffer.from(await wawoff2.compress(ttf)).toString('base64')}') format('woff2');
}

.iconfont {
  font-family: 'iconfont' !important;
  font-size: 16px;
  font-style: normal;
  -webkit-font-smoothing: antialiased;
  -moz-osx-font-smoothing: grayscale;
}

${Object.entries(glyphs)
  .map(([name, [code]]) => `.${name}:before {\n  content: '\\${code}';\n}`)
  .join('\n\n')}

.firstIndex .icon-shouye {
  color: #fff;
}
`
}
