/*
 * Draws the small SVG images of an auction app, such as icons on discs, state labels, stamps,
 * medals and the logo. Each exported drawing function passes a width, a height and its parts to
 * `createSvgImage`. The parts are in painting order, so a background has to come before the icon
 * or text that lies on it. A gradient comes in two halves: its `definition` must be a part of the
 * same image as the shape that uses its `fill`. Colours come from the palette or from the caller,
 * and no function stores anything between calls.
 */
import {
  drawBox,
  drawCircle,
  createLineStyle,
  createGroup,
  drawIcon,
  drawPath,
  createSvgImage,
  createGradient,
  drawText,
} from './svg.mjs'
import { brown, cream, gold, ink, paper, sand, sealRed, slate, mutedInk, white } from './palette.mjs'

export const drawPlainIcon = (name, size, color) =>
  createSvgImage(size, size, drawIcon(name, { size, color }))

/** The tab bars of the modern-art and the cultural-creative mall reserve only 30 × 18 px for an icon. */
export const drawTabIcon = (name, color) =>
  createSvgImage(30, 18, drawIcon(name, { size: 22, x: 15, y: 9, color }))

/** The disc makes the icon visible on any image or button. */
export const drawIconOnDisc = (
  iconName,
  size,
  { background = '#000', opacity = 1, color = white, iconScale = 0.62 } = {},
) =>
  createSvgImage(
    size,
    size,
    drawCircle(size / 2, size / 2, size / 2, { fill: background, fillOpacity: opacity }),
    drawIcon(iconName, { size: size * iconScale, x: size / 2, y: size / 2, color }),
  )

/** The disc is translucent, so that it hides little of the image or video. */
export const drawIconOnImage = (name, size) => drawIconOnDisc(name, size, { opacity: 0.36 })

/**
 * The two tile colours come as one array, so a caller who overrides them must give both. The
 * corner radius and the icon grow with `size`: 44 gives a radius of 13.2 and an icon of about 27
 * px.
 */
export function drawIconOnTile(iconName, size, color = brown, [topColor, bottomColor] = [cream, '#efdfcd']) {
  const background = createGradient([
    [0, topColor],
    [1, bottomColor],
  ])
  return createSvgImage(
    size,
    size,
    background.definition,
    drawBox(0, 0, size, size, size * 0.3, { fill: background.fill }),
    drawIcon(iconName, { size: size * 0.62, x: size / 2, y: size / 2, color }),
  )
}

/**
 * The arrow points up for a sent parcel and down for a received one. Its coordinates, like those
 * of the disc, are fixed for a tile of 44 px, so changing that size means redrawing both.
 */
export function drawParcelIcon(isSent) {
  const { svg } = drawIconOnTile('parcel', 44)
  const arrow = isSent ? 'M34 17V7M30 11l4-4 4 4' : 'M34 7v10M30 13l4 4 4-4'
  // The finished tile is reused without its outer `<svg>` tags, because `createSvgImage` adds new
  // ones. The regex needs the `g` flag to remove both the opening and the closing tag. The
  // gradient definition stays inside, so the tile keeps its fill.
  return createSvgImage(
    44,
    44,
    svg.replace(/^<svg[^>]*>|<\/svg>$/g, ''),
    drawCircle(34, 12, 9.5, { fill: cream }),
    drawPath(arrow, createLineStyle(brown, 2.2)),
  )
}

/**
 * The stroke of 1.5 px lies half outside the circle's edge, hence the radius `r - 1`. At size 40
 * the circle has radius 19 and its stroke ends at 19.75, just inside the image.
 */
export function drawPlayButton(size) {
  const r = size / 2
  return createSvgImage(
    size,
    size,
    drawCircle(r, r, r - 1, { fill: '#000', fillOpacity: 0.34, ...createOutlineStyle(white) }),
    drawIcon('play', { size: size * 0.56, x: r, y: r, color: white }),
  )
}
/**
 * Sets no fill, so it can be spread beside one. Rings must add `fill: 'none'`, since SVG otherwise
 * fills a shape with black.
 */
const createOutlineStyle = (stroke, strokeWidth = 1.5) => ({ stroke, strokeWidth })

// positions and radii of small gaps in the ink, which make the stamp look real
const inkGaps = [
  [8, 12, 0.5],
  [30.5, 9, 0.45],
  [33, 26, 0.6],
  [12, 31.5, 0.5],
  [24, 5.2, 0.35],
  [5.5, 22, 0.4],
  [27, 33, 0.4],
  [17, 8, 0.3],
  [35, 17, 0.35],
]

/**
 * Everything lies in one group, so that the rings, lines, text and ink gaps turn together around
 * the centre. The gaps come last because they are dots of paper colour that must cover the ink.
 * Their positions all lie inside the inner ring of radius 16.8.
 */
export function drawSoldStamp() {
  const center = 20
  return createSvgImage(
    40,
    40,
    createGroup(
      { transform: `rotate(-14 ${center} ${center})` },
      drawCircle(center, center, 19, { fill: sealRed, fillOpacity: 0.94 }),
      drawCircle(center, center, 16.8, { fill: 'none', ...createOutlineStyle(paper, 0.8) }),
      drawPath('M11.5 11.7h17M11.5 28.3h17', createLineStyle(paper, 0.8)),
      drawText('已售出', paper, { size: 9.6, x: center, y: center, gap: 0.5 }),
      inkGaps.map(([x, y, r]) => drawCircle(x, y, r, { fill: paper, fillOpacity: 0.75 })),
    ),
  )
}

/** A ribbon at the corner of a product image. */
export function drawHangingLabel(text, color) {
  // The text starts at y 5.5 and grows downwards. The notch of the inner line is at y 34.4, which
  // leaves about 29 px for the characters.
  return createSvgImage(
    23,
    44,
    drawPath('M0 0H23V42.400a1.2 1.2 0 0 1-1.9 1L11.5 38 1.9 43.400A1.2 1.2 0 0 1 0 42.400Z', {
      fill: color,
    }),
    drawPath('M2.6 0V38.700L11.5 34.4 20.4 38.700V0', createLineStyle(paper, 0.7)),
    drawText(text, paper, { size: 12.5, x: 11.5, y: 5.5, gap: 1, isVertical: true, anchor: 'start' }),
  )
}

/**
 * The icon spans x 5 to 18. The text is centred at 37, the middle between the icon and a right
 * margin of 4 px.
 */
export const drawAuctionStateLabel = (text, color, iconName) =>
  createSvgImage(
    60,
    22,
    drawBox(0, 0, 60, 22, 4, { fill: color, fillOpacity: 0.95 }),
    drawIcon(iconName, { size: 13, x: 11.5, y: 11, color: white }),
    drawText(text, white, { size: 11, x: 37, y: 11 }),
  )

/** A label above a price, with a pointer towards the amount. */
export const drawPriceTag = (text, color) =>
  createSvgImage(
    54,
    24,
    drawPath(
      'M4 .600H50A3.4 3.4 0 0 1 53.4 4V15A3.4 3.4 0 0 1 50 18.400H17L13 23 9 18.400H4A3.4 3.4 0 0 1 .6 15V4A3.4 3.4 0 0 1 4 .600Z',
      {
        fill: paper,
        ...createOutlineStyle(color, 1),
      },
    ),
    drawText(text, color, { size: 11, x: 27, y: 9.5 }),
  )

/**
 * The default width allows 11 px for each character plus 13 px for the sides, so two characters
 * give 35 px. Pass `width` for text with narrower letters.
 */
export const drawSmallBadge = (text, color, width = 13 + text.length * 11) =>
  createSvgImage(
    width,
    18,
    drawBox(0, 0, width, 18, 3, { fill: color }),
    drawBox(1.5, 1.5, width - 3, 15, 2, { fill: 'none', ...createOutlineStyle(paper, 0.6) }),
    drawText(text, paper, { size: 10.5, x: width / 2, y: 9 }),
  )

/**
 * Returns a list of parts, not an image. The underline is 0.4 of the letter size wide and centred
 * on `x`: at size 56 and x 50 it runs from 38.8 to 61.2.
 */
const drawMonogram = (x, y, size) => [
  drawText('V', paper, { typeface: 'latin', size, x, y }),
  drawPath(`M${x - size * 0.2} ${y + size * 0.5}h${size * 0.4}`, createLineStyle(sand, size * 0.03)),
]

/**
 * All measures are fractions of `size`, strokes included, so the logo looks the same at any scale.
 * `isRound` changes only the background; the square form has rounded corners of 0.22 of the size.
 */
export function drawLogo(size, isRound = true) {
  const [center, background] = [
    size / 2,
    createGradient([
      [0, '#bd8059'],
      [1, '#94573a'],
    ]),
  ]
  return createSvgImage(
    size,
    size,
    background.definition,
    isRound
      ? drawCircle(center, center, center, { fill: background.fill })
      : drawBox(0, 0, size, size, size * 0.22, { fill: background.fill }),
    drawCircle(center, center, size * 0.4, { fill: 'none', ...createOutlineStyle(sand, size * 0.014) }),
    drawCircle(center, center, size * 0.372, { fill: 'none', ...createOutlineStyle(sand, size * 0.006) }),
    drawMonogram(center, center - size * 0.03, size * 0.56),
  )
}

/** The name Velmora for navigation bars. `sealText` adds a red seal with one character that stands for a mall. */
export function drawWordmark(sealText) {
  // With a seal, the name moves 10 px left of the middle (66) to make room for the box from x 107
  // to 127. Without one, two dots stand 57 px to either side of the middle.
  const centerX = sealText ? 56 : 66
  return createSvgImage(
    132,
    30,
    drawText('Velmora', ink, { typeface: 'latin', size: 27, x: centerX, y: 14, gap: 0.6 }),
    sealText
      ? [
          drawBox(107, 5, 20, 20, 3.5, { fill: sealRed }),
          drawBox(108.7, 6.7, 16.6, 16.6, 2.2, { fill: 'none', ...createOutlineStyle(paper, 0.6) }),
          drawText(sealText, paper, { size: 12.5, x: 117, y: 15 }),
        ]
      : [drawCircle(9, 16, 1.3, { fill: gold }), drawCircle(123, 16, 1.3, { fill: gold })],
  )
}

/**
 * The figure is drawn on a grid of 80 units and scaled as a group, so size 40 gives a factor of
 * 0.5. The clip circle scales with it and cuts off the shoulders, which reach down to y 84.
 */
export function drawAvatar(size) {
  const clipSvg = `<clipPath id="face"><circle cx="40" cy="40" r="40"/></clipPath>`
  return createSvgImage(
    size,
    size,
    createGroup(
      { transform: `scale(${size / 80})`, clipPath: 'url(#face)' },
      clipSvg,
      drawBox(0, 0, 80, 80, 0, { fill: '#f0e4d6' }),
      drawPath('M12 84c0-18 12-28 28-28s28 10 28 28Z', { fill: '#cfa586' }),
      drawCircle(40, 34, 14.5, { fill: '#cfa586' }),
    ),
  )
}

/**
 * The faint outer disc forms a halo around the solid one, which has 0.76 of its radius. Size 100
 * gives radii of 50 and 38.
 */
export function drawResultIcon(size, color = brown, iconName = 'tick') {
  const r = size / 2
  return createSvgImage(
    size,
    size,
    drawCircle(r, r, r, { fill: color, fillOpacity: 0.14 }),
    drawCircle(r, r, r * 0.76, { fill: color }),
    drawIcon(iconName, { size: size * 0.5, x: r, y: r, color: white }),
  )
}

/**
 * The white disc under the coloured one leaves a ring of 2.5 px, which separates the small result
 * badge from the large icon behind it.
 */
export const drawBidResult = (iconName, color) =>
  createSvgImage(
    84,
    84,
    drawCircle(42, 42, 40, { fill: cream }),
    drawIcon('auctionFull', { size: 50, x: 41, y: 40, color: brown }),
    drawCircle(65, 64, 13, { fill: white }),
    drawCircle(65, 64, 10.5, { fill: color }),
    drawIcon(iconName, { size: 14, x: 65, y: 64, color: white }),
  )

/** The medal is gray until the user can get the prize. */
export function drawMedal(prizeNumber, isAvailable) {
  // `prizeNumber` counts from 1 to 6, as it picks one of six Chinese numerals: 3 gives 三. The
  // ribbons are painted before the disc, which hides their lower ends.
  const [metalColors, ribbonColor, textColor] = isAvailable
    ? [['#f0d08a', '#c8923c'], sealRed, '#8d5a1c']
    : [['#eeebe7', '#cfc8c0'], '#b9b1a8', mutedInk]
  const background = createGradient([
    [0, metalColors[0]],
    [1, metalColors[1]],
  ])
  return createSvgImage(
    56,
    64,
    background.definition,
    drawPath('M16 2h9l7 20-9 5ZM40 2h-9l-7 20 9 5Z', { fill: ribbonColor, fillOpacity: 0.85 }),
    drawCircle(28, 40, 21, { fill: background.fill }),
    drawCircle(28, 40, 17, { fill: 'none', ...createOutlineStyle(white, 1) }),
    drawText('一二三四五六'[prizeNumber - 1], textColor, { size: 18, x: 28, y: 40 }),
  )
}

/** Draws a generic symbol instead of the provider's logo. */
export const drawPaymentIcon = (name, color) =>
  createSvgImage(
    28,
    28,
    drawBox(0, 0, 28, 28, 7, { fill: color }),
    drawIcon(name, { size: 20, x: 14, y: 14, color: white }),
  )

export const auctionStateColors = { running: brown, upcoming: gold, ended: slate }

export const drawIconSteps = (iconNames, color, lineColor) =>
  createSvgImage(
    311,
    72,
    iconNames.map((iconName, index) => {
      // Centres the row on x 155.5, half the width, with 80 px between icons: three stand at 75.5,
      // 155.5 and 235.5. Four still fit, but a fifth would push the outer circles over the edges.
      // Each arrow sits halfway back to the previous icon, so the first icon has none.
      const x = 155.5 + (index - (iconNames.length - 1) / 2) * 80
      return [
        drawCircle(x, 36, 24, { fill: 'none', stroke: lineColor, strokeWidth: 1 }),
        drawIcon(iconName, { size: 26, x, y: 36, color }),
        index ? drawIcon('right', { size: 14, x: x - 40, y: 36, color: lineColor }) : [],
      ]
    }),
  )
