import { box, circle, drawn, group, icon, path, picture, shade, text } from './canvas.mjs'
import { brown, cream, gold, ink, paper, sand, seal, slate, soft, white } from './palette.mjs'

/** An icon alone on its square. */
export const sign = (name, size, colour) => picture(size, size, icon(name, { size, colour }))

/** The tab bars of two malls give their icons a slot of 30 by 18: the icon goes without its margin. */
export const slotSign = (name, colour) => picture(30, 18, icon(name, { size: 22, x: 15, y: 9, colour }))

/** An icon on a disc of its own, readable on any picture or button. */
export const disc = (name, size, { ground = '#000', opacity = 1, colour = white, fill = 0.62 } = {}) =>
  picture(
    size,
    size,
    circle(size / 2, size / 2, size / 2, { fill: ground, fillOpacity: opacity }),
    icon(name, { size: size * fill, x: size / 2, y: size / 2, colour }),
  )

export const onPicture = (name, size) => disc(name, size, { opacity: 0.36 })

/** An icon on a soft rounded square: menus and lists of services. */
export function tile(name, size, colour = brown, [light, deep] = [cream, '#efdfcd']) {
  const ground = shade([
    [0, light],
    [1, deep],
  ])
  return picture(
    size,
    size,
    ground.def,
    box(0, 0, size, size, size * 0.3, { fill: ground.paint }),
    icon(name, { size: size * 0.62, x: size / 2, y: size / 2, colour }),
  )
}

/** A parcel that goes out, or comes in. */
export function passed(out) {
  const { svg } = tile('parcel', 44)
  const arrow = out ? 'M34 17V7M30 11l4-4 4 4' : 'M34 7v10M30 13l4 4 4-4'
  return picture(
    44,
    44,
    svg.replace(/^<svg[^>]*>|<\/svg>$/g, ''),
    circle(34, 12, 9.5, { fill: cream }),
    path(arrow, drawn(brown, 2.2)),
  )
}

/** The play mark on a video. */
export function playMark(size) {
  const r = size / 2
  return picture(
    size,
    size,
    circle(r, r, r - 1, { fill: '#000', fillOpacity: 0.34, ...drawnRing(white) }),
    icon('play', { size: size * 0.56, x: r, y: r, colour: white }),
  )
}
const drawnRing = (stroke, strokeWidth = 1.5) => ({ stroke, strokeWidth })

// the small bare spots that a seal leaves on paper: x, y, radius
const spots = [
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

export function soldStamp() {
  const middle = 20
  return picture(
    40,
    40,
    group(
      { transform: `rotate(-14 ${middle} ${middle})` },
      circle(middle, middle, 19, { fill: seal, fillOpacity: 0.94 }),
      circle(middle, middle, 16.8, { fill: 'none', ...drawnRing(paper, 0.8) }),
      path('M11.5 11.7h17M11.5 28.3h17', drawn(paper, 0.8)),
      text('已售出', paper, { size: 9.6, x: middle, y: middle, gap: 0.5 }),
      spots.map(([x, y, r]) => circle(x, y, r, { fill: paper, fillOpacity: 0.75 })),
    ),
  )
}

/** A hanging label at the corner of a goods picture. */
export function hangingLabel(words, colour) {
  return picture(
    23,
    44,
    path('M0 0H23V42.400a1.2 1.2 0 0 1-1.9 1L11.5 38 1.9 43.400A1.2 1.2 0 0 1 0 42.400Z', { fill: colour }),
    path('M2.6 0V38.700L11.5 34.4 20.4 38.700V0', drawn(paper, 0.7)),
    text(words, paper, { size: 12.5, x: 11.5, y: 5.5, gap: 1, column: true, anchor: 'start' }),
  )
}

/** A state on the picture of an auction scene. */
export const stateLabel = (words, colour, mark) =>
  picture(
    60,
    22,
    box(0, 0, 60, 22, 4, { fill: colour, fillOpacity: 0.95 }),
    icon(mark, { size: 13, x: 11.5, y: 11, colour: white }),
    text(words, white, { size: 11, x: 37, y: 11 }),
  )

/** The tag above a price bar; its point shows down to the figure. */
export const priceTag = (words, colour) =>
  picture(
    54,
    24,
    path(
      'M4 .600H50A3.4 3.4 0 0 1 53.4 4V15A3.4 3.4 0 0 1 50 18.400H17L13 23 9 18.400H4A3.4 3.4 0 0 1 .6 15V4A3.4 3.4 0 0 1 4 .600Z',
      {
        fill: paper,
        ...drawnRing(colour, 1),
      },
    ),
    text(words, colour, { size: 11, x: 27, y: 9.5 }),
  )

/** A short word in a small seal, beside a name. */
export const smallSeal = (words, colour, width = 13 + words.length * 11) =>
  picture(
    width,
    18,
    box(0, 0, width, 18, 3, { fill: colour }),
    box(1.5, 1.5, width - 3, 15, 2, { fill: 'none', ...drawnRing(paper, 0.6) }),
    text(words, paper, { size: 10.5, x: width / 2, y: 9 }),
  )

const monogram = (x, y, size) => [
  text('V', paper, { face: 'latin', size, x, y }),
  path(`M${x - size * 0.2} ${y + size * 0.5}h${size * 0.4}`, drawn(sand, size * 0.03)),
]

/** The house's own seal: a V in a ring. */
export function logo(size, round = true) {
  const [middle, ground] = [
    size / 2,
    shade([
      [0, '#bd8059'],
      [1, '#94573a'],
    ]),
  ]
  return picture(
    size,
    size,
    ground.def,
    round
      ? circle(middle, middle, middle, { fill: ground.paint })
      : box(0, 0, size, size, size * 0.22, { fill: ground.paint }),
    circle(middle, middle, size * 0.4, { fill: 'none', ...drawnRing(sand, size * 0.014) }),
    circle(middle, middle, size * 0.372, { fill: 'none', ...drawnRing(sand, size * 0.006) }),
    monogram(middle, middle - size * 0.03, size * 0.56),
  )
}

/** The name in the bar of a mall's home; a mall may add its seal. */
export function wordmark(word) {
  const middle = word ? 56 : 66
  return picture(
    132,
    30,
    text('Velmora', ink, { face: 'latin', size: 27, x: middle, y: 14, gap: 0.6 }),
    word
      ? [
          box(107, 5, 20, 20, 3.5, { fill: seal }),
          box(108.7, 6.7, 16.6, 16.6, 2.2, { fill: 'none', ...drawnRing(paper, 0.6) }),
          text(word, paper, { size: 12.5, x: 117, y: 15 }),
        ]
      : [circle(9, 16, 1.3, { fill: gold }), circle(123, 16, 1.3, { fill: gold })],
  )
}

export function avatar(size) {
  const clip = `<clipPath id="face"><circle cx="40" cy="40" r="40"/></clipPath>`
  return picture(
    size,
    size,
    group(
      { transform: `scale(${size / 80})`, clipPath: 'url(#face)' },
      clip,
      box(0, 0, 80, 80, 0, { fill: '#f0e4d6' }),
      path('M12 84c0-18 12-28 28-28s28 10 28 28Z', { fill: '#cfa586' }),
      circle(40, 34, 14.5, { fill: '#cfa586' }),
    ),
  )
}

export function success(size, colour = brown, mark = 'tick') {
  const r = size / 2
  return picture(
    size,
    size,
    circle(r, r, r, { fill: colour, fillOpacity: 0.14 }),
    circle(r, r, r * 0.76, { fill: colour }),
    icon(mark, { size: size * 0.5, x: r, y: r, colour: white }),
  )
}

/** The answer to a bid: the gavel with a small yes or no at its corner. */
export const bidAnswer = (mark, colour) =>
  picture(
    84,
    84,
    circle(42, 42, 40, { fill: cream }),
    icon('auctionFull', { size: 50, x: 41, y: 40, colour: brown }),
    circle(65, 64, 13, { fill: white }),
    circle(65, 64, 10.5, { fill: colour }),
    icon(mark, { size: 14, x: 65, y: 64, colour: white }),
  )

/** The nth prize: a medal on its ribbon, grey until it can be had. */
export function medal(place, open) {
  const [metal, ribbon, dark] = open
    ? [['#f0d08a', '#c8923c'], seal, '#8d5a1c']
    : [['#eeebe7', '#cfc8c0'], '#b9b1a8', soft]
  const shine = shade([
    [0, metal[0]],
    [1, metal[1]],
  ])
  return picture(
    56,
    64,
    shine.def,
    path('M16 2h9l7 20-9 5ZM40 2h-9l-7 20 9 5Z', { fill: ribbon, fillOpacity: 0.85 }),
    circle(28, 40, 21, { fill: shine.paint }),
    circle(28, 40, 17, { fill: 'none', ...drawnRing(white, 1) }),
    text('一二三四五六'[place - 1], dark, { size: 18, x: 28, y: 40 }),
  )
}

/** Payment marks of our own: what one pays with, not whose sign it is. */
export const payMark = (name, colour) =>
  picture(
    28,
    28,
    box(0, 0, 28, 28, 7, { fill: colour }),
    icon(name, { size: 20, x: 14, y: 14, colour: white }),
  )

export const tones = { running: brown, ahead: gold, over: slate }

/** Signs of steps that follow each other, in a row as wide as a sheet. */
export const stepRow = (names, colour, faint) =>
  picture(
    311,
    72,
    names.map((name, place) => {
      const x = 155.5 + (place - (names.length - 1) / 2) * 80
      return [
        circle(x, 36, 24, { fill: 'none', stroke: faint, strokeWidth: 1 }),
        icon(name, { size: 26, x, y: 36, colour }),
        place ? icon('right', { size: 14, x: x - 40, y: 36, colour: faint }) : [],
      ]
    }),
  )
