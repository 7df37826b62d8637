/*
 * Draws the small coloured objects of a live room, the gifts on a square of 50 and the likes on
 * one of 26. Two lists hold functions without arguments, and `gift` and `like` call the one at a
 * given index, so nothing is drawn before it is asked for. The helpers above the lists return
 * parts, often as nested arrays, which `picture` or `group` puts together; blossom and fan serve
 * both lists. The position in a list is the only identity of an object, so a new one belongs at
 * the end.
 */
import { box, circle, drawn, group, icon, path, picture, shade, shape } from './canvas.mjs'
import { brown, gold, sand, seal } from './palette.mjs'

const blue = '#2f55a4'
const pink = '#e08c8c'

/** A turned pot from its half widths, top to bottom: [half width, y]. */
function pot(profile, x = 0) {
  // The right side runs from mouth to foot and the left one is reversed to run from foot to mouth,
  // so that together they make one closed outline.
  const right = profile.map(([half, y]) => [x + half, y])
  const left = profile.map(([half, y]) => [x - half, y]).reverse()
  // Lays a smooth curve through all the points. The handles of a piece are a sixth of the way
  // between the neighbours on either side, and at the ends the missing neighbour is replaced by
  // the end point itself. On the vase the piece from (35, 14) to (34, 17), with (44, 25) after it,
  // gets the handles (34.83, 14.50) and (32.50, 15.17).
  const smooth = (points) =>
    points
      .slice(1)
      .map(([px, py], i) => {
        const [ax, ay] = points[i - 1] ?? points[i]
        const [bx, by] = points[i]
        const [cx, cy] = points[i + 2] ?? [px, py]
        const near = [bx + (px - ax) / 6, by + (py - ay) / 6]
        const far = [px - (cx - bx) / 6, py - (cy - by) / 6]
        return `C${[...near, ...far, px, py].map((n) => n.toFixed(2)).join(' ')}`
      })
      .join('')
  // The first L draws the flat foot and Z the flat mouth; only the sides are curved.
  return `M${right[0].join(' ')}${smooth(right)}L${left[0].join(' ')}${smooth(left)}Z`
}

const blossom = (x, y, r, petal, heart = gold) => [
  [0, 1, 2, 3, 4].map((i) => {
    // Petals stand 72 degrees apart. The quarter turn taken off puts the first one at the top,
    // because y grows downwards.
    const angle = (i * 2 * Math.PI) / 5 - Math.PI / 2
    return circle(x + r * 0.58 * Math.cos(angle), y + r * 0.58 * Math.sin(angle), r * 0.46, { fill: petal })
  }),
  circle(x, y, r * 0.26, { fill: heart }),
]
/**
 * Bands run over the full width of 60 and scrolls from 4 to 56, wider than the pot, so they need
 * the clip path of `vase` to end at its sides.
 */
const band = (y, height, colour) => box(0, y, 60, height, 0, { fill: colour })
const scroll = (y, colour, width = 1.1) =>
  path(`M4 ${y}c4-5 8-5 10 0s6 5 10 0 6-5 10 0 6 5 10 0 6-5 12 0`, drawn(colour, width))
/**
 * Nine petals, 6 apart from x = 6 to 54. `y` is the tip and `y + height` the foot: `petals(20,
 * blue, 5)` stands on 25.
 */
const petals = (y, colour, height = 7) =>
  path(
    Array.from(
      { length: 9 },
      (_, i) => `M${6 + i * 6} ${y + height}c-3-1-3-${height} 0-${height}s3 ${height - 1} 0 ${height}`,
    ).join(''),
    drawn(colour, 0.9),
  )

/** A vase in blue and white, in the box of a gift. */
const vase = () => {
  const outer = pot(
    [
      [5, 14],
      [4, 17],
      [14, 25],
      [16, 33],
      [11, 48],
      [8, 60],
      [9, 62],
    ],
    30,
  )
  // One outline serves three times: as the clip, as the white body and as the contour. The contour
  // comes last and outside the clipped group, otherwise the pattern would cover it and the clip
  // would cut off its outer half.
  return [
    shape('clipPath', { id: 'vase' }, path(outer)),
    path(outer, { fill: '#fbfbf7' }),
    group({ clipPath: 'url(#vase)' }, [
      band(19, 1, blue),
      petals(20, blue, 5),
      scroll(34, blue, 1.4),
      blossom(30, 34, 6, blue, '#fbfbf7'),
      blossom(17.5, 35, 3.5, blue, '#fbfbf7'),
      blossom(42.5, 35, 3.5, blue, '#fbfbf7'),
      petals(50, blue, 7),
      band(48, 0.9, blue),
    ]),
    path(outer, drawn('#4b3a30', 0.9)),
  ]
}

const fan = (x, y, r, leaf, rib) => {
  // Degrees run anticlockwise from the right, hence the minus on y: with the pivot at (25, 40) and
  // a radius of 27, 90 degrees gives (25, 13).
  const at = (degrees, radius) => {
    const angle = (degrees * Math.PI) / 180
    return `${(x + radius * Math.cos(angle)).toFixed(2)} ${(y - radius * Math.sin(angle)).toFixed(2)}`
  }
  // The leaf spans 140 degrees, out along the rim and back along an inner arc at 0.42 of the
  // radius. The ribs go on over it down to the pivot, and the pivot covers their meeting point.
  return [
    path(
      `M${at(160, r)}A${r} ${r} 0 0 1 ${at(20, r)}L${at(20, r * 0.42)}A${r * 0.42} ${r * 0.42} 0 0 0 ${at(160, r * 0.42)}Z`,
      { fill: leaf, ...drawn(rib, r * 0.045, leaf) },
    ),
    path(
      [20, 43, 66, 90, 114, 137, 160].map((d) => `M${at(d, r * 0.97)}L${x} ${y}`).join(''),
      drawn(rib, r * 0.045),
    ),
    circle(x, y, r * 0.08, { fill: rib }),
  ]
}

const gifts = [
  () => [
    path('M9 42C18 40 27 32 31 19', drawn('#7a5138', 2.6)),
    path('M19 37c-1-5-4-8-8-9', drawn('#7a5138', 1.8)),
    blossom(30, 17, 12, pink),
    blossom(13, 26, 7, '#eeb0b0'),
    circle(38, 32, 3.2, { fill: pink }),
  ],
  () => [
    path('M18 13c-3-4 3-5 0-9M25 13c-3-4 3-5 0-9M32 13c-3-4 3-5 0-9', drawn(sand, 1.8)),
    path('M7 19h36c0 12-7 21-13 22H20C14 40 7 31 7 19Z', { fill: '#a9c4b0' }),
    shape('ellipse', { cx: 25, cy: 19, rx: 18, ry: 4.2, fill: '#d8e6db' }),
    shape('ellipse', { cx: 25, cy: 19.7, rx: 14.5, ry: 2.7, fill: '#b8803f' }),
    box(18, 41, 14, 4, 1.5, { fill: '#86a692' }),
  ],
  () => [
    fan(25, 40, 27, '#fbf3e4', brown),
    blossom(25, 22, 6, seal),
    path('M15 27c4-1 7-2 10-5M36 26c-3 0-6-1-8-3', drawn(brown, 1.2)),
    path('M25 40v7M23.5 47h3', drawn(seal, 1.8)),
  ],
  () => group({ transform: 'translate(-5 -13.5)' }, vase()),
  () => [
    path('M25 3v8', drawn(seal, 1.8)),
    circle(25, 20, 10.5, { fill: 'none', stroke: '#8fb89d', strokeWidth: 7 }),
    path('M16 16a10.5 10.5 0 0 1 6-5.5', drawn('#cfe3d5', 1.8)),
    circle(25, 34.5, 2.6, { fill: gold }),
    path('M25 37v9M22 37.500l-1.5 8M28 37.500l1.5 8', drawn(seal, 1.8)),
  ],
  () => {
    const metal = shade([
      [0, '#f3d486'],
      [1, '#bf8630'],
    ])
    // The gradient's `def` has to be in the picture for `paint` to refer to. Handles and legs come
    // before the body, which hides their ends.
    return [
      metal.def,
      path('M13 15V7.500h6V15M31 15V7.500h6V15', drawn('#bf8630', 3)),
      path('M14 34l-3 12M36 34l3 12M25 35v11', drawn('#bf8630', 4)),
      path('M7 14h36v4h-2c0 12-5 19-16 19S9 30 9 18H7Z', { fill: metal.paint }),
      path('M12 23h26', drawn('#fbeabf', 1.2)),
      path('M19 27.500h3v3h-3M31 27.500h-3v3h3M25 27v4', drawn('#8d5a1c', 1.2)),
      path('M45 4v5M42.5 6.500h5M4.5 25v4M2.5 27h4', drawn('#f3d486', 1.4)),
    ]
  },
]

export const gift = (index) => picture(50, 50, gifts[index]())

const filledSign = (name, colour) => icon(name, { size: 26, colour })
const cloud = (colour) =>
  path(
    'M6.5 19.500a4.2 4.2 0 0 1-.3-8.4 5.2 5.2 0 0 1 9.6-2.6 4.6 4.6 0 0 1 5.7 4.5 3.3 3.3 0 0 1-.6 6.500Z',
    { fill: colour },
  )
const lantern = () => [
  path('M13 2.500V6M13 20v4', drawn(gold, 1.4)),
  shape('ellipse', { cx: 13, cy: 13, rx: 9, ry: 7.2, fill: seal }),
  path('M13 6c-4.5 3.5-4.5 10.5 0 14M13 6c4.5 3.5 4.5 10.5 0 14', drawn('#f0b8a8', 0.9)),
  path('M9.5 6h7M9.5 20h7', drawn(gold, 2)),
]

const likes = [
  () => filledSign('heartFull', '#e2553f'),
  () => filledSign('thumbFull', '#f0b94a'),
  () => blossom(13, 13.5, 11.5, '#f09a9a'),
  () => filledSign('starFull', '#f3c65c'),
  () => filledSign('heartFull', '#f08f78'),
  lantern,
  () => fan(13, 20, 12.5, '#fbf3e4', brown),
  () => cloud('#9cc4d8'),
  () => filledSign('heartFull', '#cf6f9a'),
  () => blossom(13, 13.5, 11.5, '#f6d27c', seal),
  () => filledSign('coinFull', '#d9a54a'),
]

/**
 * Taken from the lists, so that the numbered files in `pictures.mjs` grow with them: index 0
 * becomes `1.png`.
 */
export const likeCount = likes.length
export const giftCount = gifts.length
export const like = (index) => picture(26, 26, likes[index]())
