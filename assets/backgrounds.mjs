/*
 * Draws decorative backgrounds and small illustrations as SVG images, using the helpers of
 * `svg.mjs` and the shared palette. Each exported function passes a width, a height and a list of
 * parts to `createSvgImage` and returns its result. Parts are given in painting order, so later
 * ones cover earlier ones, and they may be nested arrays. A gradient has two halves: its
 * `definition` must be placed in the same image, and its `fill` is what shapes refer to. The
 * functions share no changing state, so they can be called in any order; only the prize table
 * reads files.
 */
import { readFileSync } from 'node:fs'
import {
  drawBox,
  drawCircle,
  createLineStyle,
  drawIcon,
  drawPath,
  createSvgImage,
  createGradient,
  createElement,
  drawText,
} from './svg.mjs'
import { brown, cream, gold, ink, paper, sand, sealRed, mutedInk, white } from './palette.mjs'

/**
 * Listed from the farthest hill to the nearest, which starts lowest. Each path closes along y =
 * 114, the lower edge of the image, so a new image height means changing the paths too.
 */
const hillPaths = [
  'M0 78C20 66 30 40 52 38c18-2 26 20 44 22 20 2 30-34 54-36 22-2 32 30 54 34 18 3 26-12 44-12 22 0 32 18 50 20 14 2 24-6 35-8V114H0Z',
  'M0 92c24-8 40-24 66-22 20 2 30 16 52 16 26 0 34-22 62-22 24 0 34 20 58 22 20 2 30-10 50-10 18 0 30 8 45 10V114H0Z',
  'M0 104c34-6 60-10 92-6 30 4 50 8 84 4 36-4 60-10 96-6 24 2 42 4 61 2V114H0Z',
]

/** The hills are translucent and white, so that they fit panels of any color. */
export function drawMistyHills() {
  // The third value of a stop is its opacity. Since the hills are translucent, they look brighter
  // where they overlap.
  const fadeGradient = createGradient([
    [0, white, 0.28],
    [1, white, 0.02],
  ])
  return createSvgImage(
    333,
    114,
    fadeGradient.definition,
    drawCircle(252, 26, 11, { fill: white, fillOpacity: 0.22 }),
    hillPaths.map((d) => drawPath(d, { fill: fadeGradient.fill })),
    drawPath('M70 26c5-5 9-4 11 0 2-4 7-5 11 0M98 16c3.5-3.5 6.5-3 8 0 1.5-3 5-3.5 8 0', {
      ...createLineStyle(white, 1.2),
      strokeOpacity: 0.5,
    }),
  )
}

/** The ridge is the sum of three waves of different sizes. */
const createRidgePath = (bottom, height, offset) =>
  `M0 ${bottom}` +
  Array.from({ length: 126 }, (_, i) => {
    // 126 points that are 3 apart run from 0 to 375, the full width of the landscape.
    const x = i * 3
    // The absolute values keep each wave from dipping below the base line. The factors add up to
    // at most 1.41, so dividing by 1.4 below makes `height` roughly the highest possible peak. The
    // offset is multiplied differently for each wave, so another offset changes the shape of the
    // ridge and does not just shift it.
    const peaks =
      Math.abs(Math.sin(x / 92 + offset)) ** 1.6 +
      Math.abs(Math.sin(x / 37 + offset * 2)) * 0.34 +
      Math.abs(Math.sin(x / 13 + offset * 5)) * 0.07
    return `L${x} ${(bottom - (peaks * height) / 1.4).toFixed(1)}`
  }).join('') +
  `L375 ${bottom}Z`

/** The mountains fade to white, so that they fit the bottom of a white page. */
export function drawLandscape() {
  // Listed from far to near, so nearer ranges cover farther ones; they are also lower and darker.
  // The last one ends at 224, slightly below the image height of 220, which cuts it off.
  const ranges = [
    { bottom: 150, height: 96, offset: 0.9, color: '#efe3db' },
    { bottom: 190, height: 90, offset: 2.5, color: '#e7d4c8' },
    { bottom: 224, height: 66, offset: 4.2, color: '#dcbfae' },
  ].map(({ bottom, height, offset, color }) => {
    // White is reached at 85% of the way, so the foot of a range is plain white rather than
    // transparent and hides what lies behind it.
    const fadeGradient = createGradient([
      [0, color],
      [0.85, white],
      [1, white],
    ])
    return [
      fadeGradient.definition,
      drawPath(createRidgePath(bottom, height, offset), { fill: fadeGradient.fill }),
    ]
  })
  return createSvgImage(375, 220, drawCircle(286, 44, 13, { fill: '#e5a199' }), ranges)
}

/**
 * The box leaves a margin for the blur, which would otherwise be cut off at the image edge. It
 * sits 17 from the top and 11 from the bottom, so the shadow falls slightly downwards.
 */
export const drawFrameShadow = () =>
  createSvgImage(
    120,
    120,
    createElement(
      'filter',
      { id: 'blur', x: '-20%', y: '-20%', width: '140%', height: '140%' },
      '<feGaussianBlur stdDeviation="5"/>',
    ),
    drawBox(14, 17, 92, 92, 5, { fill: ink, fillOpacity: 0.34, filter: 'url(#blur)' }),
  )

export function drawCountdownBackground() {
  const background = createGradient(
    [
      [0, '#c47a52'],
      [1, '#dfae7c'],
    ],
    { x2: 1, y2: 0 },
  )
  // The clock is 40 in size and the strip only 26 high, so the image edges crop it and it reads as
  // a pattern rather than as an icon.
  return createSvgImage(
    172,
    26,
    background.definition,
    drawBox(0, 0, 172, 26, 0, { fill: background.fill }),
    drawIcon('clock', { size: 40, x: 154, y: 13, color: white, opacity: 0.22 }),
  )
}

/**
 * The caller chooses the icon and the colors, so that buttons of one shape can differ. The color
 * pair must have two entries, for the start and the end of the gradient.
 */
export function drawPointsButtonBackground(iconName, [topColor, bottomColor], color) {
  const background = createGradient(
    [
      [0, topColor],
      [1, bottomColor],
    ],
    { x2: 1 },
  )
  // The circle reaches x = 184 and y = 110, past the tile of 168 by 88. The clip path has the same
  // rounded box as the tile, so the circle does not fill the rounded corner.
  return createSvgImage(
    168,
    88,
    background.definition,
    createElement('clipPath', { id: 'tile' }, drawBox(0, 0, 168, 88, 8)),
    drawBox(0, 0, 168, 88, 8, { fill: background.fill }),
    drawCircle(140, 66, 44, { fill: white, fillOpacity: 0.3, clipPath: 'url(#tile)' }),
    drawIcon(iconName, { size: 62, x: 138, y: 58, color, opacity: 0.42 }),
  )
}

/**
 * The rings are so pale that text on them remains readable. `index` moves the rings a little, so that neighboring tiles
 * differ.
 */
export const drawCornerRings = (index) =>
  createSvgImage(
    120,
    100,
    [64, 50, 36, 22].map((r) =>
      drawCircle(104 - index * 3, 92 - index * 2, r, {
        fill: sand,
        fillOpacity: 0.1,
        stroke: sand,
        strokeOpacity: 0.3,
      }),
    ),
  )

export function drawStepTitleBackground() {
  // The last stop has the same color at opacity 0, so the strip fades out to the right over any
  // page color.
  const fadeGradient = createGradient(
    [
      [0, sand],
      [0.45, '#f3e6d5'],
      [1, '#f3e6d5', 0],
    ],
    { x2: 1, y2: 0 },
  )
  // Only the left corners are rounded, which needs a path instead of a box; the right end is
  // invisible anyway. The brown bar marks the start of the title.
  return createSvgImage(
    340,
    36,
    fadeGradient.definition,
    drawPath('M6 0H340V36H6a6 6 0 0 1-6-6V6a6 6 0 0 1 6-6Z', { fill: fadeGradient.fill }),
    drawBox(0, 8, 3, 20, 1.5, { fill: brown }),
  )
}

export function drawSectionTitleBackground() {
  const stripGradient = createGradient(
    [
      [0, sand, 0],
      [0.5, '#f0dcc0'],
      [1, sand, 0],
    ],
    { x2: 1, y2: 0 },
  )
  // Starts at the top corner and goes around clockwise, centered on y = 18, half the image height.
  // A radius of 4 spans 14 to 22.
  const drawDiamond = (x, r) => drawPath(`M${x} ${18 - r}l${r} ${r}-${r} ${r}-${r}-${r}Z`, { fill: gold })
  // The ornaments mirror each other around x = 120: 34 and 206 add up to the width of 240, as do
  // 24 and 216. A new width means moving them.
  return createSvgImage(
    240,
    36,
    stripGradient.definition,
    drawBox(0, 5, 240, 26, 0, { fill: stripGradient.fill }),
    [34, 206].map((x) => drawDiamond(x, 4)),
    [24, 216].map((x) => drawDiamond(x, 2.2)),
    drawPath('M20 5h200M20 31h200', { stroke: gold, strokeWidth: 0.7, strokeOpacity: 0.5 }),
  )
}

/** Name of each prize, the letters of the cards that win it, and its amount. */
const prizes = [
  ['一阶奖', 'cefhi', '￥388'],
  ['二阶奖', 'bdfgh', '￥1,888'],
  ['三阶奖', 'abcde', '￥8,888'],
]

export function drawPrizeTable() {
  // The height follows from the number of prizes: 34 + 50 * 3 = 184. The widths of the columns are
  // fixed.
  const [nameColumnWidth, headerHeight, rowHeight] = [66, 34, 50]
  const height = headerHeight + rowHeight * prizes.length
  // The path is resolved from this module and not from the working directory, so the script can be
  // started anywhere. The picture is embedded as base64 to keep the SVG self-contained. A missing
  // card file throws an error and no table is drawn.
  const drawCard = (letter, x, y) => {
    const cardBackFile = readFileSync(
      new URL(`../src/static/zefDANFT/static/images/card_${letter}.png`, import.meta.url),
    )
    const href = `data:image/png;base64,${cardBackFile.toString('base64')}`
    return createElement('image', { x, y, width: 30, height: 42, href })
  }
  // The border is 1 wide and centered on its line, so the box starts at 0.5 and the image is one
  // unit higher than the table; otherwise half of the line would be cut off. The header path
  // rounds only its upper corners, to match the box.
  return createSvgImage(
    335,
    height + 1,
    drawBox(0.5, 0.5, 334, height, 8, { fill: white, stroke: sand }),
    drawPath(`M8.5 .5H326.500a8 8 0 0 1 8 8V${headerHeight}H.5V8.5a8 8 0 0 1 8-8Z`, { fill: '#f3e4d0' }),
    drawText('奖项', brown, { size: 12.5, x: nameColumnWidth / 2, y: headerHeight / 2 }),
    drawText('集齐藏卡', brown, { size: 12.5, x: 166, y: headerHeight / 2 }),
    drawText('奖金', brown, { size: 12.5, x: 301, y: headerHeight / 2 }),
    prizes.map(([name, letters, amount], i) => {
      // The middle of a row, which is 59, 109 and 159 for the three prizes.
      const centerY = headerHeight + rowHeight * (i + 0.5)
      // The first row has no line above it, because the header already ends there. The cards start
      // at 71 and are 40 apart, so five of them end at 261 and are centered on 166, the x of their
      // heading. They are 42 high, so subtracting 21 centers them in the row.
      return [
        i ? drawPath(`M12 ${headerHeight + rowHeight * i}h311`, { stroke: '#efe4d8', strokeWidth: 1 }) : '',
        drawText(name, ink, { size: 12.5, x: nameColumnWidth / 2, y: centerY }),
        [...letters].map((letter, index) => drawCard(letter, nameColumnWidth + 5 + index * 40, centerY - 21)),
        drawText(amount, sealRed, { size: 12.5, x: 299, y: centerY }),
      ]
    }),
  )
}

/** Confirmation shown after signing up for a charity event. */
export const drawSignUpConfirmation = () =>
  createSvgImage(
    260,
    210,
    drawBox(0, 20, 260, 190, 16, { fill: white }),
    drawCircle(130, 62, 44, { fill: cream }),
    drawCircle(130, 62, 32, { fill: brown }),
    drawIcon('tick', { size: 42, x: 130, y: 62, color: white }),
    drawPath('M76 40v7M72.5 43.5h7M186 76v7M182.5 79.500h7', createLineStyle(gold, 1.5)),
    drawText('报名成功', ink, { size: 22, x: 130, y: 136, gap: 2 }),
    drawText('感谢您的爱心', mutedInk, { size: 13, x: 130, y: 168, gap: 1 }),
  )

/**
 * The smaller diamond in the paper color covers the middle of the golden one, which leaves a
 * golden outline. It is painted and not cut out, so it matches only a background of that color.
 */
export const drawHeadingDiamond = () =>
  createSvgImage(
    18,
    18,
    drawPath('M9 1.5 16.5 9 9 16.5 1.5 9Z', { fill: gold }),
    drawPath('M9 5.8 12.2 9 9 12.2 5.8 9Z', { fill: paper }),
  )
