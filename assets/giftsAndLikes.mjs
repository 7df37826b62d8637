/*
 * Draws the gifts and the rising likes of a live room as small SVG images. Helpers build shapes
 * that recur, such as blossoms, fans and a vase, and return nested lists of elements. Two arrays
 * hold one function per picture, so a picture is built when it is asked for. The exported
 * functions call the entry at the given index and wrap the result in a canvas of fixed size, 50 ×
 * 50 for gifts and 26 × 26 for likes. The position in the array is the identity of a picture, so
 * inserting or reordering entries changes what an index shows.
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
  createElement,
} from './svg.mjs'
import { brown, gold, sand, sealRed } from './palette.mjs'

const blue = '#2f55a4'
const pink = '#e08c8c'

/** `profile` lists points of the right side from top to bottom, as [distance from the axis, y]. */
function createVesselPath(profile, x = 0) {
  const rightSide = profile.map(([halfWidth, y]) => [x + halfWidth, y])
  // Reversed so that this side runs from bottom to top and continues where the right side ends.
  const leftSide = profile.map(([halfWidth, y]) => [x - halfWidth, y]).reverse()
  // Draws a smooth curve through all the points, not just near them: each piece leaves and enters
  // a point in the direction between that point's neighbors. `slice(1)` drops the first point, so
  // `points[i]` is the start of a piece and `points[i + 2]` the point after its end.
  const drawSmoothCurve = (points) =>
    points
      .slice(1)
      .map(([endX, endY], i) => {
        // The first piece has no point before it, so its start stands in. The last piece does the
        // same with its end two lines below.
        const [previousX, previousY] = points[i - 1] ?? points[i]
        const [startX, startY] = points[i]
        const [nextX, nextY] = points[i + 2] ?? [endX, endY]
        // A sixth of the distance between the neighbors. In the vase, the first piece runs from
        // (35, 14) to (34, 17) with (44, 25) next, which gives the controls (34.83, 14.50) and
        // (32.50, 15.17).
        const startControl = [startX + (endX - previousX) / 6, startY + (endY - previousY) / 6]
        const endControl = [endX - (nextX - startX) / 6, endY - (nextY - startY) / 6]
        return `C${[...startControl, ...endControl, endX, endY].map((value) => value.toFixed(2)).join(' ')}`
      })
      .join('')
  // The straight `L` is the flat base and `Z` closes the mouth. An empty profile fails here, as
  // there is no first point.
  return `M${rightSide[0].join(' ')}${drawSmoothCurve(rightSide)}L${leftSide[0].join(' ')}${drawSmoothCurve(leftSide)}Z`
}

/**
 * Petals lie 72° apart, starting at the top. They reach 1.04 `r` upwards but about 0.93 `r`
 * downwards, so a blossom looks centered when `y` is slightly below the middle, as in the like
 * images. The center is painted last and hides the gap where the petals meet.
 */
const drawBlossom = (x, y, r, petalColor, centerColor = gold) => [
  [0, 1, 2, 3, 4].map((i) => {
    const angle = (i * 2 * Math.PI) / 5 - Math.PI / 2
    return drawCircle(x + r * 0.58 * Math.cos(angle), y + r * 0.58 * Math.sin(angle), r * 0.46, {
      fill: petalColor,
    })
  }),
  drawCircle(x, y, r * 0.26, { fill: centerColor }),
]
/**
 * Spans the full 60 units around the axis at x 30, far wider than the vase, and relies on the clip
 * path in `drawVase` to cut it to shape.
 */
const drawBand = (y, height, color) => drawBox(0, y, 60, height, 0, { fill: color })
const drawWavyLine = (y, color, width = 1.1) =>
  drawPath(`M4 ${y}c4-5 8-5 10 0s6 5 10 0 6-5 10 0 6 5 10 0 6-5 12 0`, createLineStyle(color, width))
/**
 * Nine narrow loops with their feet at `y + height` and their tips at `y`, spaced 6 apart from x 6
 * to 54. `height` must be positive because the path puts a minus sign before it.
 */
const drawPetals = (y, color, height = 7) =>
  drawPath(
    Array.from(
      { length: 9 },
      (_, i) => `M${6 + i * 6} ${y + height}c-3-1-3-${height} 0-${height}s3 ${height - 1} 0 ${height}`,
    ).join(''),
    createLineStyle(color, 0.9),
  )

const drawVase = () => {
  const outline = createVesselPath(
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
  // The decoration is clipped to the outline, and the outline is stroked afterwards so that it
  // covers the cut edges. The gift moves the vase by (-5, -13.5), which brings its axis to x 25
  // and its height to y 0.5 to 48.5.
  return [
    createElement('clipPath', { id: 'vase' }, drawPath(outline)),
    drawPath(outline, { fill: '#fbfbf7' }),
    createGroup({ clipPath: 'url(#vase)' }, [
      drawBand(19, 1, blue),
      drawPetals(20, blue, 5),
      drawWavyLine(34, blue, 1.4),
      drawBlossom(30, 34, 6, blue, '#fbfbf7'),
      drawBlossom(17.5, 35, 3.5, blue, '#fbfbf7'),
      drawBlossom(42.5, 35, 3.5, blue, '#fbfbf7'),
      drawPetals(50, blue, 7),
      drawBand(48, 0.9, blue),
    ]),
    drawPath(outline, createLineStyle('#4b3a30', 0.9)),
  ]
}

const drawFan = (x, y, radius, leafColor, ribColor) => {
  // Angles count counterclockwise from the right, so y is subtracted: 90° is straight above the
  // pivot.
  const pointAt = (degrees, distance) => {
    const angle = (degrees * Math.PI) / 180
    return `${(x + distance * Math.cos(angle)).toFixed(2)} ${(y - distance * Math.sin(angle)).toFixed(2)}`
  }
  // The leaf runs along the outer arc from 160° to 20° and back along an inner arc at 42% of the
  // radius, hence the opposite sweep flags. The outer ribs lie on its side edges, and the pivot
  // covers the point where all ribs meet.
  return [
    drawPath(
      `M${pointAt(160, radius)}A${radius} ${radius} 0 0 1 ${pointAt(20, radius)}L${pointAt(20, radius * 0.42)}A${radius * 0.42} ${radius * 0.42} 0 0 0 ${pointAt(160, radius * 0.42)}Z`,
      { fill: leafColor, ...createLineStyle(ribColor, radius * 0.045, leafColor) },
    ),
    drawPath(
      [20, 43, 66, 90, 114, 137, 160].map((d) => `M${pointAt(d, radius * 0.97)}L${x} ${y}`).join(''),
      createLineStyle(ribColor, radius * 0.045),
    ),
    drawCircle(x, y, radius * 0.08, { fill: ribColor }),
  ]
}

/** Gifts that viewers can send to the host of a live room. */
const giftDrawings = [
  () => [
    drawPath('M9 42C18 40 27 32 31 19', createLineStyle('#7a5138', 2.6)),
    drawPath('M19 37c-1-5-4-8-8-9', createLineStyle('#7a5138', 1.8)),
    drawBlossom(30, 17, 12, pink),
    drawBlossom(13, 26, 7, '#eeb0b0'),
    drawCircle(38, 32, 3.2, { fill: pink }),
  ],
  () => [
    drawPath('M18 13c-3-4 3-5 0-9M25 13c-3-4 3-5 0-9M32 13c-3-4 3-5 0-9', createLineStyle(sand, 1.8)),
    drawPath('M7 19h36c0 12-7 21-13 22H20C14 40 7 31 7 19Z', { fill: '#a9c4b0' }),
    createElement('ellipse', { cx: 25, cy: 19, rx: 18, ry: 4.2, fill: '#d8e6db' }),
    createElement('ellipse', { cx: 25, cy: 19.7, rx: 14.5, ry: 2.7, fill: '#b8803f' }),
    drawBox(18, 41, 14, 4, 1.5, { fill: '#86a692' }),
  ],
  () => [
    drawFan(25, 40, 27, '#fbf3e4', brown),
    drawBlossom(25, 22, 6, sealRed),
    drawPath('M15 27c4-1 7-2 10-5M36 26c-3 0-6-1-8-3', createLineStyle(brown, 1.2)),
    drawPath('M25 40v7M23.5 47h3', createLineStyle(sealRed, 1.8)),
  ],
  () => createGroup({ transform: 'translate(-5 -13.5)' }, drawVase()),
  () => [
    drawPath('M25 3v8', createLineStyle(sealRed, 1.8)),
    drawCircle(25, 20, 10.5, { fill: 'none', stroke: '#8fb89d', strokeWidth: 7 }),
    drawPath('M16 16a10.5 10.5 0 0 1 6-5.5', createLineStyle('#cfe3d5', 1.8)),
    drawCircle(25, 34.5, 2.6, { fill: gold }),
    drawPath('M25 37v9M22 37.500l-1.5 8M28 37.500l1.5 8', createLineStyle(sealRed, 1.8)),
  ],
  () => {
    // The definition has to be part of the same image as the shape that uses its fill, so both are
    // returned together.
    const metalGradient = createGradient([
      [0, '#f3d486'],
      [1, '#bf8630'],
    ])
    return [
      metalGradient.definition,
      drawPath('M13 15V7.500h6V15M31 15V7.500h6V15', createLineStyle('#bf8630', 3)),
      drawPath('M14 34l-3 12M36 34l3 12M25 35v11', createLineStyle('#bf8630', 4)),
      drawPath('M7 14h36v4h-2c0 12-5 19-16 19S9 30 9 18H7Z', { fill: metalGradient.fill }),
      drawPath('M12 23h26', createLineStyle('#fbeabf', 1.2)),
      drawPath('M19 27.500h3v3h-3M31 27.500h-3v3h3M25 27v4', createLineStyle('#8d5a1c', 1.2)),
      drawPath('M45 4v5M42.5 6.500h5M4.5 25v4M2.5 27h4', createLineStyle('#f3d486', 1.4)),
    ]
  },
]

/**
 * `index` runs from 0 to `giftCount - 1`; any other value throws, because there is no function to
 * call.
 */
export const drawGiftImage = (index) => createSvgImage(50, 50, giftDrawings[index]())

const drawFilledIcon = (name, color) => drawIcon(name, { size: 26, color })
const drawCloud = (color) =>
  drawPath(
    'M6.5 19.500a4.2 4.2 0 0 1-.3-8.4 5.2 5.2 0 0 1 9.6-2.6 4.6 4.6 0 0 1 5.7 4.5 3.3 3.3 0 0 1-.6 6.500Z',
    { fill: color },
  )
/**
 * The caps at y 6 and 20 come last to cover the ends of the body and its ribs. It takes no
 * arguments, so the list below can hold the function itself.
 */
const drawLantern = () => [
  drawPath('M13 2.500V6M13 20v4', createLineStyle(gold, 1.4)),
  createElement('ellipse', { cx: 13, cy: 13, rx: 9, ry: 7.2, fill: sealRed }),
  drawPath('M13 6c-4.5 3.5-4.5 10.5 0 14M13 6c4.5 3.5 4.5 10.5 0 14', createLineStyle('#f0b8a8', 0.9)),
  drawPath('M9.5 6h7M9.5 20h7', createLineStyle(gold, 2)),
]

/** Small images that rise over a live room when the user taps the like button. */
const likeDrawings = [
  () => drawFilledIcon('heartFull', '#e2553f'),
  () => drawFilledIcon('thumbFull', '#f0b94a'),
  () => drawBlossom(13, 13.5, 11.5, '#f09a9a'),
  () => drawFilledIcon('starFull', '#f3c65c'),
  () => drawFilledIcon('heartFull', '#f08f78'),
  drawLantern,
  () => drawFan(13, 20, 12.5, '#fbf3e4', brown),
  () => drawCloud('#9cc4d8'),
  () => drawFilledIcon('heartFull', '#cf6f9a'),
  () => drawBlossom(13, 13.5, 11.5, '#f6d27c', sealRed),
  () => drawFilledIcon('coinFull', '#d9a54a'),
]

/**
 * Both counts follow from the arrays, so adding a drawing extends the valid indexes without a
 * second number to update.
 */
export const likeCount = likeDrawings.length
export const giftCount = giftDrawings.length
export const drawLikeImage = (index) => createSvgImage(26, 26, likeDrawings[index]())
