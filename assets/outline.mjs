import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import startPathKit from 'pathkit-wasm/bin/pathkit.js'

const wasmBinary = readFileSync(createRequire(import.meta.url).resolve('pathkit-wasm/bin/pathkit.wasm'))
const kit = await startPathKit({ wasmBinary })

/** Icons are drawn on a grid of 24 and outlined on one of 240: fine enough for the eye, coarse enough for small files. */
export const GRID = 24
export const EM = 240
const SCALE = EM / GRID
const STROKE = 1.5

const round = { join: kit.StrokeJoin.ROUND, cap: kit.StrokeCap.ROUND }

function parse(shape) {
  const { d, turn = 0 } = typeof shape === 'string' ? { d: shape } : shape
  const path = kit.FromSVGString(d)
  const [cos, sin] = [Math.cos((turn * Math.PI) / 180), Math.sin((turn * Math.PI) / 180)]
  const c = GRID / 2
  path.transform(cos, -sin, c - c * cos + c * sin, sin, cos, c - c * sin - c * cos, 0, 0, 1)
  path.transform(SCALE, 0, 0, 0, SCALE, 0, 0, 0, 1)
  return path
}

const stroked = (shape, width) => parse(shape).stroke({ width: width * SCALE, ...round })
const filled = (shape) => parse(shape).simplify()

/**
 * One filled outline out of a drawing's parts: `body` is an area with a stroke around it, `line` a stroke,
 * `fill` a bare area; `cut` and `hole` take a stroke and an area away again.
 */
export function outline({ body = [], line = [], fill = [], cut = [], hole = [] }, width = STROKE) {
  const result = kit.NewPath()
  const apply = (path, op) => result.op(path, op)
  const { UNION, DIFFERENCE } = kit.PathOp
  for (const shape of body) apply(filled(shape), UNION)
  for (const shape of body) apply(stroked(shape, width), UNION)
  for (const shape of cut) apply(stroked(shape, width), DIFFERENCE)
  for (const shape of hole) apply(filled(shape), DIFFERENCE)
  for (const shape of line) apply(stroked(shape, width), UNION)
  for (const shape of fill) apply(filled(shape), UNION)
  return wound(result)
}

/** Fonts fill by winding: a contour inside an odd number of others runs the other way round. */
function wound(path) {
  const contours = path
    .toSVGString()
    .split(/(?=M)/)
    .filter(Boolean)
    .map((d) => d.match(/[MLQC][^MLQCZ]*/g).map((part) => part.slice(1).trim().split(/[ ,]+/).map(Number)))
  const corners = contours.map((steps) => steps.map((step) => step.slice(-2)))
  return contours
    .map((steps, i) => {
      const depth = corners.filter((other, j) => j !== i && inside(corners[i][0], other)).length
      return write(depth % 2 === Number(area(corners[i]) > 0) ? steps : reversed(steps))
    })
    .join('')
}

const area = (points) =>
  points.reduce((sum, [x, y], i) => {
    const [nextX, nextY] = points[(i + 1) % points.length]
    return sum + x * nextY - nextX * y
  }, 0)

function inside([x, y], points) {
  let within = false
  points.forEach(([ax, ay], i) => {
    const [bx, by] = points[(i + 1) % points.length]
    if (ay > y !== by > y && x < ((bx - ax) * (y - ay)) / (by - ay) + ax) within = !within
  })
  return within
}

function reversed(steps) {
  const numbers = steps.flat()
  const back = []
  for (let i = numbers.length - 2; i >= 0; i -= 2) back.push(numbers[i], numbers[i + 1])
  const lengths = steps.map((step) => step.length)
  const result = [back.splice(0, 2)]
  for (const length of lengths.slice(1).reverse()) result.push(back.splice(0, length))
  return result
}

const letter = { 2: 'L', 4: 'Q', 6: 'C' }
const write = (steps) =>
  steps
    .map((step, i) => (i ? letter[step.length] : 'M') + step.map((n) => +n.toFixed(2)).join(' '))
    .join('') + 'Z'
