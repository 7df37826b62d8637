/** Renders photo-like images of rooms by path tracing. Rooms consist of boxes and balls, lit by lamps and a window. */
import sharp from 'sharp'

type Vector3 = [x: number, y: number, z: number]

export interface Picture {
  data: Buffer
  width: number
  height: number
}

interface Appearance {
  color: Vector3
  /** Image on the sides that face the viewer, the left and the right. */
  picture?: Picture
  hasWoodGrain?: boolean
}

/** A box between two opposite corners, or the ball that fits into it. */
export interface Body extends Appearance {
  from: Vector3
  to: Vector3
  isBall?: boolean
}

/** A rectangular light source: a ceiling lamp, or a window in the left wall. */
interface Lamp {
  from: Vector3
  to: Vector3
  normal: Vector3
  power: Vector3
}

const dot = (a: Vector3, b: Vector3) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2]
const advance = (a: Vector3, b: Vector3, t: number): Vector3 => [
  a[0] + b[0] * t,
  a[1] + b[1] * t,
  a[2] + b[2] * t,
]
const normalize = (a: Vector3): Vector3 => {
  const size = Math.sqrt(dot(a, a))
  return [a[0] / size, a[1] / size, a[2] / size]
}

let seed = 7
const randomNumber = () => {
  seed = (seed * 1664525 + 1013904223) >>> 0
  return seed / 4294967296
}

interface Hit {
  distance: number
  body: Body
  normal: Vector3
}

/** The corners of all bodies, as 7 numbers per body. One array is much faster for millions of rays than many objects. */
let corners = new Float64Array()
let sceneBodies: Body[] = []

function setBodies(bodies: Body[]) {
  sceneBodies = bodies
  corners = Float64Array.from(bodies.flatMap(({ from, to, isBall }) => [...from, ...to, isBall ? 1 : 0]))
}

let nearestDistance = 0
let hitAxis = 0

/**
 * Finds the first body that a ray hits. Returns its index in `corners`, or -1, and sets `nearestDistance` and `hitAxis`.
 */
function findNearest(eye: Vector3, direction: Vector3, maxDistance: number): number {
  const [ex, ey, ez] = eye
  const [wx, wy, wz] = direction
  const [ix, iy, iz] = [1 / wx, 1 / wy, 1 / wz]
  let hit = -1
  nearestDistance = maxDistance
  for (let index = 0; index < corners.length; index += 7) {
    if (corners[index + 6]) {
      const radius = (corners[index + 3] - corners[index]) / 2
      const x = ex - corners[index] - radius
      const y = ey - corners[index + 1] - radius
      const z = ez - corners[index + 2] - radius
      const b = x * wx + y * wy + z * wz
      const discriminant = b * b - x * x - y * y - z * z + radius * radius
      if (discriminant <= 0) continue
      const t = -b - Math.sqrt(discriminant)
      if (t > 1e-4 && t < nearestDistance) {
        nearestDistance = t
        hit = index
      }
      continue
    }
    const x0 = (corners[index] - ex) * ix
    const x1 = (corners[index + 3] - ex) * ix
    const y0 = (corners[index + 1] - ey) * iy
    const y1 = (corners[index + 4] - ey) * iy
    const z0 = (corners[index + 2] - ez) * iz
    const z1 = (corners[index + 5] - ez) * iz
    const x = x0 < x1 ? x0 : x1
    const y = y0 < y1 ? y0 : y1
    const z = z0 < z1 ? z0 : z1
    const near = x > y ? (x > z ? x : z) : y > z ? y : z
    if (near <= 1e-4 || near >= nearestDistance) continue
    const fx = x0 < x1 ? x1 : x0
    const fy = y0 < y1 ? y1 : y0
    const fz = z0 < z1 ? z1 : z0
    if (near >= fx || near >= fy || near >= fz) continue
    nearestDistance = near
    hitAxis = near === x ? 0 : near === y ? 1 : 2
    hit = index
  }
  return hit
}

function traceRay(eye: Vector3, direction: Vector3): Hit | undefined {
  const index = findNearest(eye, direction, 1e9)
  if (index < 0) return undefined
  const body = sceneBodies[index / 7]
  const normal: Vector3 = [0, 0, 0]
  if (body.isBall) {
    const point = advance(eye, direction, nearestDistance)
    const radius = (body.to[0] - body.from[0]) / 2
    for (let i = 0; i < 3; i++) normal[i] = (point[i] - body.from[i] - radius) / radius
  } else normal[hitAxis] = direction[hitAxis] > 0 ? -1 : 1
  return { distance: nearestDistance, body, normal }
}

function colorAt({ color, picture, hasWoodGrain, from, to }: Body, point: Vector3, normal: Vector3): Vector3 {
  if (picture && (normal[2] > 0.5 || Math.abs(normal[0]) > 0.5)) {
    const i = normal[2] > 0.5 ? 0 : 2
    const u = (point[i] - from[i]) / (to[i] - from[i])
    const x = Math.floor((normal[0] < -0.5 ? 1 - u : u) * (picture.width - 1))
    const y = Math.floor((1 - (point[1] - from[1]) / (to[1] - from[1])) * (picture.height - 1))
    const pixel = (y * picture.width + x) * 3
    return [0, 1, 2].map((channel) => (picture.data[pixel + channel] / 255) ** 2.2) as Vector3
  }
  if (!hasWoodGrain) return color
  // floorboards run away from the viewer
  const board = Math.floor(point[0] / 0.19)
  const boardShade =
    0.86 + 0.2 * Math.abs(Math.sin(board * 12.9 + Math.floor(point[2] / 1.7 + board * 0.37) * 4.1))
  const seam = Math.abs(point[0] / 0.19 - board - 0.5) > 0.485 ? 0.7 : 1
  return advance([0, 0, 0], color, boardShade * seam)
}

/** A random direction for diffuse reflection, more often perpendicular to the surface. */
function randomDirection(normal: Vector3): Vector3 {
  const angle = 2 * Math.PI * randomNumber()
  const height = 2 * randomNumber() - 1
  const horizontal = Math.sqrt(1 - height * height)
  return normalize([
    normal[0] + horizontal * Math.cos(angle) + 1e-5,
    normal[1] + horizontal * Math.sin(angle) + 1e-5,
    normal[2] + height + 1e-5,
  ])
}

/** Light that reaches a point, directly from the lamps and indirectly from `bounces` other surfaces. */
function lightAt(lamps: Lamp[], point: Vector3, normal: Vector3, bounces: number): Vector3 {
  const light: Vector3 = [0, 0, 0]
  const start = advance(point, normal, 1e-3)
  for (const { from, to, normal: lampNormal, power } of lamps) {
    const lampPoint = from.map((low, i) => low + (to[i] - low) * randomNumber()) as Vector3
    const toLamp: Vector3 = [lampPoint[0] - start[0], lampPoint[1] - start[1], lampPoint[2] - start[2]]
    const distance = Math.sqrt(dot(toLamp, toLamp))
    const lampDirection = normalize(toLamp)
    const facingFactor = dot(normal, lampDirection) * -dot(lampNormal, lampDirection)
    if (
      dot(normal, lampDirection) <= 0 ||
      facingFactor <= 0 ||
      findNearest(start, lampDirection, distance - 0.01) >= 0
    )
      continue
    const area = lampNormal[1]
      ? (to[0] - from[0]) * (to[2] - from[2])
      : (to[1] - from[1]) * (to[2] - from[2] + to[0] - from[0])
    const strength = (facingFactor * area) / (Math.PI * distance * distance)
    for (let i = 0; i < 3; i++) light[i] += power[i] * strength
  }
  if (bounces) {
    const bounceDirection = randomDirection(normal)
    const hit = traceRay(start, bounceDirection)
    if (hit) {
      const nextPoint = advance(start, bounceDirection, hit.distance)
      const indirectLight = lightAt(lamps, nextPoint, hit.normal, bounces - 1)
      const color = colorAt(hit.body, nextPoint, hit.normal)
      for (let i = 0; i < 3; i++) light[i] += indirectLight[i] * color[i]
    }
  }
  return light
}

/** Removes noise from the light by averaging nearby pixels that belong to the same surface. */
function denoise(light: Float32Array, surfaces: Float32Array, width: number, height: number, step: number) {
  const result = new Float32Array(light.length)
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const pixel = y * width + x
      let weightSum = 0
      const weightedSum = [0, 0, 0]
      for (let dy = -2; dy <= 2; dy++)
        for (let dx = -2; dx <= 2; dx++) {
          const nx = x + dx * step
          const ny = y + dy * step
          if (nx < 0 || ny < 0 || nx >= width || ny >= height) continue
          const neighbor = ny * width + nx
          let normalDifference = 0
          // different normals, or a distance from the plane of this pixel, mean a different surface
          for (let i = 0; i < 3; i++)
            normalDifference += Math.abs(surfaces[pixel * 6 + i] - surfaces[neighbor * 6 + i]) * 4
          let planeDistance = 0
          for (let i = 0; i < 3; i++)
            planeDistance +=
              surfaces[pixel * 6 + i] * (surfaces[pixel * 6 + 3 + i] - surfaces[neighbor * 6 + 3 + i])
          const weight = Math.exp(-normalDifference - Math.abs(planeDistance) * 30) / (1 + dx * dx + dy * dy)
          weightSum += weight
          for (let i = 0; i < 3; i++) weightedSum[i] += light[neighbor * 3 + i] * weight
        }
      for (let i = 0; i < 3; i++) result[pixel * 3 + i] = weightedSum[i] / weightSum
    }
  return result
}

export interface Room {
  bodies: Body[]
  lamps: Lamp[]
  eye: Vector3
  /** Angles by which the camera is turned to the right and downwards, in radians. */
  turn: number
  tilt: number
}

export function renderRoom({ bodies, lamps, eye, turn, tilt }: Room, width: number, height: number) {
  const [samples, fieldOfView] = [14, 1.25]
  setBodies(bodies)
  let light = new Float32Array(width * height * 3)
  const surfaces = new Float32Array(width * height * 6)
  const colors = new Float32Array(width * height * 3)
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const pixel = y * width + x
      const right = ((x + 0.5) / width - 0.5) * fieldOfView
      const up = (((height / 2 - y - 0.5) / width) * fieldOfView - tilt) as number
      const direction = normalize([
        right * Math.cos(turn) + Math.sin(turn),
        up,
        right * Math.sin(turn) - Math.cos(turn),
      ])
      const hit = traceRay(eye, direction)
      if (!hit) continue
      const point = advance(eye, direction, hit.distance)
      surfaces.set([...hit.normal, ...point], pixel * 6)
      colors.set(colorAt(hit.body, point, hit.normal), pixel * 3)
      const isLamp = lamps.some(({ from, to }) =>
        point.every((coordinate, i) => coordinate > from[i] - 0.03 && coordinate < to[i] + 0.03),
      )
      for (let sample = 0; sample < samples; sample++) {
        const pointLight = isLamp ? ([3, 3, 3] as Vector3) : lightAt(lamps, point, hit.normal, 3)
        for (let i = 0; i < 3; i++) light[pixel * 3 + i] += pointLight[i] / samples
      }
    }
  for (const step of [1, 2, 4]) light = denoise(light, surfaces, width, height, step)
  const bytes = Buffer.alloc(width * height * 3)
  for (let i = 0; i < bytes.length; i++) {
    const value = light[i] * colors[i] * 1.15
    // compresses bright values instead of clipping them
    bytes[i] = 255 * Math.min(1, ((value * (1 + value / 9)) / (1 + value * 0.72)) ** (1 / 2.2))
  }
  return sharp(bytes, { raw: { width, height, channels: 3 } })
}
