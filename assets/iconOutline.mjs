import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import startPathKit from 'pathkit-wasm/bin/pathkit.js'

const wasmBinary = readFileSync(createRequire(import.meta.url).resolve('pathkit-wasm/bin/pathkit.wasm'))
const pathKit = await startPathKit({ wasmBinary })

/** Icons are designed on a grid of 24 × 24. Their outlines use 240 × 240 units, which keeps coordinates short. */
export const GRID_SIZE = 24
export const OUTLINE_SIZE = 240
const OUTLINE_SCALE = OUTLINE_SIZE / GRID_SIZE
const STROKE_WIDTH = 1.5

const roundStroke = { join: pathKit.StrokeJoin.ROUND, cap: pathKit.StrokeCap.ROUND }

function parseShape(shape) {
  const { d, angle = 0 } = typeof shape === 'string' ? { d: shape } : shape
  const path = pathKit.FromSVGString(d)
  const [cos, sin] = [Math.cos((angle * Math.PI) / 180), Math.sin((angle * Math.PI) / 180)]
  const center = GRID_SIZE / 2
  path.transform(
    cos,
    -sin,
    center - center * cos + center * sin,
    sin,
    cos,
    center - center * sin - center * cos,
    0,
    0,
    1,
  )
  path.transform(OUTLINE_SCALE, 0, 0, 0, OUTLINE_SCALE, 0, 0, 0, 1)
  return path
}

const toStroke = (shape, width) => parseShape(shape).stroke({ width: width * OUTLINE_SCALE, ...roundStroke })
const toArea = (shape) => parseShape(shape).simplify()

/**
 * Combines the parts of an icon into one filled outline.
 *
 * - `body`: an area with a stroke around it
 * - `line`: a stroke
 * - `fill`: an area without a stroke
 * - `cut` and `hole`: a stroke and an area that are removed from the body
 */
export function createIconOutline(
  { body = [], line = [], fill = [], cut = [], hole = [] },
  width = STROKE_WIDTH,
) {
  const outline = pathKit.NewPath()
  const combine = (path, operation) => outline.op(path, operation)
  const { UNION, DIFFERENCE } = pathKit.PathOp
  for (const shape of body) combine(toArea(shape), UNION)
  for (const shape of body) combine(toStroke(shape, width), UNION)
  for (const shape of cut) combine(toStroke(shape, width), DIFFERENCE)
  for (const shape of hole) combine(toArea(shape), DIFFERENCE)
  for (const shape of line) combine(toStroke(shape, width), UNION)
  for (const shape of fill) combine(toArea(shape), UNION)
  return orientContours(outline)
}

/**
 * Reverses the contours of holes where necessary: fonts only leave a hole empty if the contours of the hole and of the
 * surrounding shape run in opposite directions.
 */
function orientContours(path) {
  const contours = path
    .toSVGString()
    .split(/(?=M)/)
    .filter(Boolean)
    .map((d) => d.match(/[MLQC][^MLQCZ]*/g).map((part) => part.slice(1).trim().split(/[ ,]+/).map(Number)))
  const polygons = contours.map((contour) => contour.map((point) => point.slice(-2)))
  return contours
    .map((contour, i) => {
      const containerCount = polygons.filter(
        (polygon, otherIndex) => otherIndex !== i && isInside(polygons[i][0], polygon),
      ).length
      return toPath(
        containerCount % 2 === Number(calculateSignedArea(polygons[i]) > 0)
          ? contour
          : reverseContour(contour),
      )
    })
    .join('')
}

const calculateSignedArea = (points) =>
  points.reduce((sum, [x, y], i) => {
    const [nextX, nextY] = points[(i + 1) % points.length]
    return sum + x * nextY - nextX * y
  }, 0)

function isInside([x, y], points) {
  let isPointInside = false
  points.forEach(([startX, startY], i) => {
    const [endX, endY] = points[(i + 1) % points.length]
    if (startY > y !== endY > y && x < ((endX - startX) * (y - startY)) / (endY - startY) + startX)
      isPointInside = !isPointInside
  })
  return isPointInside
}

function reverseContour(contour) {
  const coordinates = contour.flat()
  const reversedCoordinates = []
  for (let i = coordinates.length - 2; i >= 0; i -= 2)
    reversedCoordinates.push(coordinates[i], coordinates[i + 1])
  const coordinateCounts = contour.map((point) => point.length)
  const reversedContour = [reversedCoordinates.splice(0, 2)]
  for (const count of coordinateCounts.slice(1).reverse())
    reversedContour.push(reversedCoordinates.splice(0, count))
  return reversedContour
}

/** SVG path commands for a line and for curves, by their number of coordinates. */
const commandByCoordinateCount = { 2: 'L', 4: 'Q', 6: 'C' }
const toPath = (contour) =>
  contour
    .map(
      (point, i) =>
        (i ? commandByCoordinateCount[point.length] : 'M') +
        point.map((value) => +value.toFixed(2)).join(' '),
    )
    .join('') + 'Z'
