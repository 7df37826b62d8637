/*
 * Turns the drawings in `icons` into a web font and returns the stylesheet that embeds it. The
 * `glyphs` table drives both ends: its code points go into an SVG font and again into the CSS
 * rules, so a class and its glyph stay matched. `iconFontSheet` has `glyphPath` move the outlines
 * into font coordinates, then passes the SVG font through `svg2ttf` and `wawoff2` and places the
 * result in the sheet as base64. The sheet is returned as text, so the caller decides where it
 * goes.
 */
import { createRequire } from 'node:module'
import svg2ttf from 'svg2ttf'
import { icons } from './icons.mjs'
import { EM, GRID, outline } from './outline.mjs'

/**
 * An ES module has no `require` of its own; this one resolves packages from the location of this
 * module.
 */
const require = createRequire(import.meta.url)
const wawoff2 = require('wawoff2')

/** The glyph classes that the screens use: code point and drawing. */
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

/**
 * Coordinates are rounded to whole font units, so an em of 2000 keeps the rounding error within
 * half a unit, or 1/4000 of the font size.
 */
const UNITS = 2000
/**
 * This is 260 units below the base line, which leaves 1740 above it. The two must add up to
 * `UNITS`, because `glyphPath` and the `font-face` element both derive the top as `UNITS -
 * DESCENT`.
 */
const DESCENT = 0.13 * UNITS
// a glyph fills its line better than an icon its picture: two of the three grid steps of margin go
const MARGIN = 2
/**
 * Stretches what remains between the trimmed margins to a full em. With a `GRID` of 24, 20 steps
 * remain and become 2000 units, so one step is 100 units; `EM` cancels out once the outline's
 * coordinates are multiplied.
 */
const scale = (UNITS * GRID) / (EM * (GRID - 2 * MARGIN))
/**
 * The trimmed margin in the outline's own units. It is subtracted before scaling, so a point lying
 * on the trimmed edge lands at 0.
 */
const inset = (MARGIN * EM) / GRID

/** Pictures count downwards from the top, fonts upwards from the base line. */
function glyphPath(name) {
  // `width` must be split off because `outline` takes it as a separate argument; it is undefined
  // for icons that don't set it. A drawing name that is missing from `icons` throws here, which
  // stops the whole sheet.
  const { width, ...parts } = icons[name]
  // Two numbers with one space between them are taken as an absolute point. The outline therefore
  // has to be written in such pairs: relative offsets, arc radii or single coordinates would be
  // moved wrongly or left unmoved.
  return outline(parts, width).replace(/(-?[\d.]+) (-?[\d.]+)/g, (_, x, y) => {
    // The top edge, where `y` equals `inset`, becomes 1740, and the opposite edge becomes 1740 -
    // 2000 = -260, the descent. Subtracting the scaled `y` is what flips the picture.
    const [right, up] = [(x - inset) * scale, UNITS - DESCENT - (y - inset) * scale]
    return `${Math.round(right)} ${Math.round(up)}`
  })
}

/**
 * Compression is asynchronous, so callers have to await the text. An error in a drawing, the
 * conversion or the compression rejects the promise and no partial sheet comes back.
 */
export async function iconFontSheet() {
  // The code is hexadecimal and becomes an XML character reference, so 'e679' is written as
  // `&#xe679;`. Code points must be unique in the table, or two classes would ask for the same
  // character.
  const marks = Object.entries(glyphs).map(
    ([name, [code, drawing]]) =>
      `<glyph glyph-name="${name}" unicode="&#x${code};" horiz-adv-x="${UNITS}" d="${glyphPath(drawing)}"/>`,
  )
  // The advance width equals the em, so a glyph takes up a square as wide as the font size. The
  // descent is negative because it lies below the base line.
  const font =
    `<svg xmlns="http://www.w3.org/2000/svg"><defs><font id="iconfont" horiz-adv-x="${UNITS}">` +
    `<font-face font-family="iconfont" units-per-em="${UNITS}" ascent="${UNITS - DESCENT}" descent="${-DESCENT}"/>` +
    `<missing-glyph horiz-adv-x="${UNITS}"/>${marks.join('')}</font></defs></svg>`
  // `ts` sets the creation time stored in the font. Fixing it at 0 keeps the current time out of
  // the bytes, so unchanged drawings don't alter the sheet from run to run.
  const ttf = Buffer.from(svg2ttf(font, { ts: 0 }).buffer)

  // The doubled backslash in the template yields a single one in the CSS, so code 'e679' becomes
  // the escape `\e679` in `content`. The names are used as class selectors unescaped and must be
  // valid there.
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
