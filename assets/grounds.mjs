/*
 * Draws backgrounds and decorations as SVG images: misty hills, a mountain landscape, strips and
 * tiles with gradients, and a table of prizes. Each function composes shapes inside a picture of
 * fixed size, and the order of its arguments is the order of painting. A gradient comes in two
 * parts, a definition that has to be placed in the picture and a paint that shapes refer to.
 * Nothing is random, so the same input gives the same drawing. The prize table is the exception to
 * pure drawing, since it reads card images from disk.
 */
import { readFileSync } from 'node:fs'
import { box, circle, drawn, icon, path, picture, shade, shape, text } from './canvas.mjs'
import { brown, cream, gold, ink, paper, sand, seal, soft, white } from './palette.mjs'

/**
 * Three silhouettes from back to front, 333 wide and closed along y 114, the size of the picture
 * in `mist`. The layers are translucent, so the white grows denser where they overlap.
 */
const hills = [
  'M0 78C20 66 30 40 52 38c18-2 26 20 44 22 20 2 30-34 54-36 22-2 32 30 54 34 18 3 26-12 44-12 22 0 32 18 50 20 14 2 24-6 35-8V114H0Z',
  'M0 92c24-8 40-24 66-22 20 2 30 16 52 16 26 0 34-22 62-22 24 0 34 20 58 22 20 2 30-10 50-10 18 0 30 8 45 10V114H0Z',
  'M0 104c34-6 60-10 92-6 30 4 50 8 84 4 36-4 60-10 96-6 24 2 42 4 61 2V114H0Z',
]

/** Mist over mountains, laid in white over whatever colour the panel has. */
export function mist() {
  const veil = shade([
    [0, white, 0.28],
    [1, white, 0.02],
  ])
  return picture(
    333,
    114,
    veil.def,
    circle(252, 26, 11, { fill: white, fillOpacity: 0.22 }),
    hills.map((d) => path(d, { fill: veil.paint })),
    path('M70 26c5-5 9-4 11 0 2-4 7-5 11 0M98 16c3.5-3.5 6.5-3 8 0 1.5-3 5-3.5 8 0', {
      ...drawn(white, 1.2),
      strokeOpacity: 0.5,
    }),
  )
}

/** A ridge as a brush would draw it: peaks of three sizes, one over the other. */
const ridge = (foot, height, phase) =>
  `M0 ${foot}` +
  Array.from({ length: 126 }, (_, i) => {
    // 126 points in steps of 3 run from x 0 to 375, the full width of the landscape.
    const x = i * 3
    // Sums a broad, a medium and a fine wave. `phase` shifts each by a different multiple, so
    // another value gives another skyline and not just the same one moved sideways. The sum stays
    // at or below 1.41, so dividing by 1.4 makes `height` nearly the highest possible rise: a foot
    // of 150 and a height of 96 stay below y 53.
    const peaks =
      Math.abs(Math.sin(x / 92 + phase)) ** 1.6 +
      Math.abs(Math.sin(x / 37 + phase * 2)) * 0.34 +
      Math.abs(Math.sin(x / 13 + phase * 5)) * 0.07
    return `L${x} ${(foot - (peaks * height) / 1.4).toFixed(1)}`
  }).join('') +
  `L375 ${foot}Z`

/** Mountains in the mist, each range paler than the one before it: the foot of a white screen. */
export function landscape() {
  // Listed from back to front. Later ranges have a lower foot and a deeper top color, and cover
  // the ones before them.
  const ranges = [
    { foot: 150, height: 96, phase: 0.9, top: '#efe3db' },
    { foot: 190, height: 90, phase: 2.5, top: '#e7d4c8' },
    { foot: 224, height: 66, phase: 4.2, top: '#dcbfae' },
  ].map(({ foot, height, phase, top }) => {
    // The lower stops are opaque white, so a range dissolves at its foot and also hides the range
    // behind it there.
    const wash = shade([
      [0, top],
      [0.85, white],
      [1, white],
    ])
    return [wash.def, path(ridge(foot, height, phase), { fill: wash.paint })]
  })
  return picture(375, 220, circle(286, 44, 13, { fill: '#e5a199' }), ranges)
}

/** What a framed picture throws on the wall. */
export const castShadow = () =>
  picture(
    120,
    120,
    shape(
      'filter',
      { id: 'blur', x: '-20%', y: '-20%', width: '140%', height: '140%' },
      '<feGaussianBlur stdDeviation="5"/>',
    ),
    box(14, 17, 92, 92, 5, { fill: ink, fillOpacity: 0.34, filter: 'url(#blur)' }),
  )

export function countdownStrip() {
  const warm = shade(
    [
      [0, '#c47a52'],
      [1, '#dfae7c'],
    ],
    { x2: 1, y2: 0 },
  )
  // The clock is larger than the strip: 40 units around y 13 reach from -7 to 33, so the edges of
  // the picture crop it.
  return picture(
    172,
    26,
    warm.def,
    box(0, 0, 172, 26, 0, { fill: warm.paint }),
    icon('clock', { size: 40, x: 154, y: 13, colour: white, opacity: 0.22 }),
  )
}

/** The two doors of the points mall. */
export function pointsTile(name, [light, deep], colour) {
  const ground = shade(
    [
      [0, light],
      [1, deep],
    ],
    { x2: 1 },
  )
  // The circle reaches to x 184 and y 110, beyond the tile, and is clipped to the same rounded box
  // that forms the ground. Change both boxes together.
  return picture(
    168,
    88,
    ground.def,
    shape('clipPath', { id: 'tile' }, box(0, 0, 168, 88, 8)),
    box(0, 0, 168, 88, 8, { fill: ground.paint }),
    circle(140, 66, 44, { fill: white, fillOpacity: 0.3, clipPath: 'url(#tile)' }),
    icon(name, { size: 62, x: 138, y: 58, colour, opacity: 0.42 }),
  )
}

/** Pale rings in the corner of a tile: quiet enough for words to lie on them. */
export const ripples = (turn) =>
  picture(
    120,
    100,
    [64, 50, 36, 22].map((r) =>
      circle(104 - turn * 3, 92 - turn * 2, r, {
        fill: sand,
        fillOpacity: 0.1,
        stroke: sand,
        strokeOpacity: 0.3,
      }),
    ),
  )

export function stepStrip() {
  // The last stop repeats the color with opacity 0, so the strip fades out without a change of
  // hue.
  const fade = shade(
    [
      [0, sand],
      [0.45, '#f3e6d5'],
      [1, '#f3e6d5', 0],
    ],
    { x2: 1, y2: 0 },
  )
  // Just the left corners are rounded, because the right end is invisible.
  return picture(
    340,
    36,
    fade.def,
    path('M6 0H340V36H6a6 6 0 0 1-6-6V6a6 6 0 0 1 6-6Z', { fill: fade.paint }),
    box(0, 8, 3, 20, 1.5, { fill: brown }),
  )
}

/** The ground of a section's title, which the page writes over its middle. */
export function titleGround() {
  const strip = shade(
    [
      [0, sand, 0],
      [0.5, '#f0dcc0'],
      [1, sand, 0],
    ],
    { x2: 1, y2: 0 },
  )
  // Starts at the top and goes clockwise around y 18, the middle of the picture. For x 34 and r 4
  // the corners are (34, 14), (38, 18), (34, 22) and (30, 18).
  const diamond = (x, r) => path(`M${x} ${18 - r}l${r} ${r}-${r} ${r}-${r}-${r}Z`, { fill: gold })
  // Diamonds come in pairs that add up to the width of 240, which keeps them symmetrical. The thin
  // lines at y 5 and 31 follow the edges of the strip.
  return picture(
    240,
    36,
    strip.def,
    box(0, 5, 240, 26, 0, { fill: strip.paint }),
    [34, 206].map((x) => diamond(x, 4)),
    [24, 216].map((x) => diamond(x, 2.2)),
    path('M20 5h200M20 31h200', { stroke: gold, strokeWidth: 0.7, strokeOpacity: 0.5 }),
  )
}

/**
 * Each letter is the key of a card and selects the file `card_<key>.png`, so it needs an image of
 * that name.
 */
const tiers = [
  ['一阶奖', 'cefhi', '￥388'],
  ['二阶奖', 'bdfgh', '￥1,888'],
  ['三阶奖', 'abcde', '￥8,888'],
]

/** Which five cards win which prize. */
export function prizeTable() {
  const [left, top, row] = [66, 34, 50]
  // 34 + 3 × 50 = 184, so another tier makes the picture taller by itself. The columns are fixed,
  // though, and have room for five cards.
  const height = top + row * tiers.length
  const small = (key, x, y) => {
    // Resolved from this module, so the working folder does not matter. A missing card throws and
    // stops the whole table.
    const back = readFileSync(
      new URL(`../src/static/zefDANFT/static/images/card_${key}.png`, import.meta.url),
    )
    // Embeds the card in the SVG, so the finished picture does not depend on a file path.
    const href = `data:image/png;base64,${back.toString('base64')}`
    return shape('image', { x, y, width: 30, height: 42, href })
  }
  return picture(
    335,
    height + 1,
    box(0.5, 0.5, 334, height, 8, { fill: white, stroke: sand }),
    path(`M8.5 .5H326.500a8 8 0 0 1 8 8V${top}H.5V8.5a8 8 0 0 1 8-8Z`, { fill: '#f3e4d0' }),
    text('奖项', brown, { size: 12.5, x: left / 2, y: top / 2 }),
    text('集齐藏卡', brown, { size: 12.5, x: 166, y: top / 2 }),
    text('奖金', brown, { size: 12.5, x: 301, y: top / 2 }),
    tiers.map(([name, keys, prize], i) => {
      // Rows are centered on y 59, 109 and 159. A card of 42 starts 21 above that, which leaves 4
      // units to the row's edges.
      const middle = top + row * (i + 0.5)
      // The first row needs no dividing line because the header ends there.
      return [
        i ? path(`M12 ${top + row * i}h311`, { stroke: '#efe4d8', strokeWidth: 1 }) : '',
        text(name, ink, { size: 12.5, x: left / 2, y: middle }),
        [...keys].map((key, n) => small(key, left + 5 + n * 40, middle - 21)),
        text(prize, seal, { size: 12.5, x: 299, y: middle }),
      ]
    }),
  )
}

/** The card over the page once one has signed up. */
export const signedUp = () =>
  picture(
    260,
    210,
    box(0, 20, 260, 190, 16, { fill: white }),
    circle(130, 62, 44, { fill: cream }),
    circle(130, 62, 32, { fill: brown }),
    icon('tick', { size: 42, x: 130, y: 62, colour: white }),
    path('M76 40v7M72.5 43.5h7M186 76v7M182.5 79.500h7', drawn(gold, 1.5)),
    text('报名成功', ink, { size: 22, x: 130, y: 136, gap: 2 }),
    text('感谢您的爱心', soft, { size: 13, x: 130, y: 168, gap: 1 }),
  )

/**
 * The inner diamond is painted in the paper color, so it looks like a hole but is not transparent.
 */
export const heading = () =>
  picture(
    18,
    18,
    path('M9 1.5 16.5 9 9 16.5 1.5 9Z', { fill: gold }),
    path('M9 5.8 12.2 9 9 12.2 5.8 9Z', { fill: paper }),
  )
