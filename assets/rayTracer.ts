/**
 * Renders photo-like images of rooms, which consist of boxes and balls and are lit by lamps and a window. It uses path
 * tracing: rays of light are followed backwards, from the camera over several reflections to the lamps.
 */
import sharp from 'sharp'

type Vector3 = [x: number, y: number, z: number]

export interface Picture {
  data: Buffer
  width: number
  height: number
}

interface Appearance {
  color: Vector3
  /** Image that is shown on the front, left and right sides of a box. */
  picture?: Picture
  hasWoodGrain?: boolean
}

/** A box, defined by two opposite corners, or the ball that fits into this box (`isBall`). */
export interface Body extends Appearance {
  minCorner: Vector3
  maxCorner: Vector3
  isBall?: boolean
}

/** A rectangular light source: a ceiling lamp, or a window in the left wall. */
interface Lamp {
  minCorner: Vector3
  maxCorner: Vector3
  direction: Vector3
  /** Brightness of the red, green and blue light. */
  brightness: Vector3
}

const calculateDotProduct = (a: Vector3, b: Vector3) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2]
const addScaled = (base: Vector3, added: Vector3, factor: number): Vector3 => [
  base[0] + added[0] * factor,
  base[1] + added[1] * factor,
  base[2] + added[2] * factor,
]
const normalize = (vector: Vector3): Vector3 => {
  const length = Math.sqrt(calculateDotProduct(vector, vector))
  return [vector[0] / length, vector[1] / length, vector[2] / length]
}

let seed = 7
const generateRandomNumber = () => {
  seed = (seed * 1664525 + 1013904223) >>> 0
  return seed / 4294967296
}

interface Hit {
  distance: number
  body: Body
  normal: Vector3
}

/**
 * Each body as 7 numbers: two opposite corners of its bounding box, then 1 for a ball or 0 for a box. One array of
 * numbers is much faster than many objects, because it is searched for millions of rays.
 */
let bodyBounds = new Float64Array()
let sceneBodies: Body[] = []

function setBodies(bodies: Body[]) {
  sceneBodies = bodies
  bodyBounds = Float64Array.from(
    bodies.flatMap(({ minCorner, maxCorner, isBall }) => [...minCorner, ...maxCorner, isBall ? 1 : 0]),
  )
}

/**
 * Results of the last call of `findNearestBody`: the distance of the hit, and the axis that is perpendicular to the
 * surface.
 */
let nearestDistance = 0
let hitAxis = 0

/**
 * Finds the first body that a ray hits. Returns its offset in `bodyBounds`, or -1, and sets `nearestDistance` and
 * `hitAxis`.
 */
function findNearestBody(start: Vector3, direction: Vector3, maxDistance: number): number {
  const [startX, startY, startZ] = start
  const [directionX, directionY, directionZ] = direction
  const [inverseX, inverseY, inverseZ] = [1 / directionX, 1 / directionY, 1 / directionZ]
  let hitOffset = -1
  nearestDistance = maxDistance
  for (let index = 0; index < bodyBounds.length; index += 7) {
    if (bodyBounds[index + 6]) {
      const radius = (bodyBounds[index + 3] - bodyBounds[index]) / 2
      const offsetX = startX - bodyBounds[index] - radius
      const offsetY = startY - bodyBounds[index + 1] - radius
      const offsetZ = startZ - bodyBounds[index + 2] - radius
      const offsetAlongRay = offsetX * directionX + offsetY * directionY + offsetZ * directionZ
      const discriminant =
        offsetAlongRay * offsetAlongRay -
        offsetX * offsetX -
        offsetY * offsetY -
        offsetZ * offsetZ +
        radius * radius
      if (discriminant <= 0) continue
      const ballDistance = -offsetAlongRay - Math.sqrt(discriminant)
      if (ballDistance > 1e-4 && ballDistance < nearestDistance) {
        nearestDistance = ballDistance
        hitOffset = index
      }
      continue
    }
    // distances along the ray to the six planes of the box
    const distanceToMinX = (bodyBounds[index] - startX) * inverseX
    const distanceToMaxX = (bodyBounds[index + 3] - startX) * inverseX
    const distanceToMinY = (bodyBounds[index + 1] - startY) * inverseY
    const distanceToMaxY = (bodyBounds[index + 4] - startY) * inverseY
    const distanceToMinZ = (bodyBounds[index + 2] - startZ) * inverseZ
    const distanceToMaxZ = (bodyBounds[index + 5] - startZ) * inverseZ
    const entryX = distanceToMinX < distanceToMaxX ? distanceToMinX : distanceToMaxX
    const entryY = distanceToMinY < distanceToMaxY ? distanceToMinY : distanceToMaxY
    const entryZ = distanceToMinZ < distanceToMaxZ ? distanceToMinZ : distanceToMaxZ
    const entryDistance =
      entryX > entryY ? (entryX > entryZ ? entryX : entryZ) : entryY > entryZ ? entryY : entryZ
    if (entryDistance <= 1e-4 || entryDistance >= nearestDistance) continue
    const exitX = distanceToMinX < distanceToMaxX ? distanceToMaxX : distanceToMinX
    const exitY = distanceToMinY < distanceToMaxY ? distanceToMaxY : distanceToMinY
    const exitZ = distanceToMinZ < distanceToMaxZ ? distanceToMaxZ : distanceToMinZ
    if (entryDistance >= exitX || entryDistance >= exitY || entryDistance >= exitZ) continue
    nearestDistance = entryDistance
    hitAxis = entryDistance === entryX ? 0 : entryDistance === entryY ? 1 : 2
    hitOffset = index
  }
  return hitOffset
}

function traceRay(start: Vector3, direction: Vector3): Hit | undefined {
  const hitOffset = findNearestBody(start, direction, 1e9)
  if (hitOffset < 0) return undefined
  const body = sceneBodies[hitOffset / 7]
  const normal: Vector3 = [0, 0, 0]
  if (body.isBall) {
    const hitPoint = addScaled(start, direction, nearestDistance)
    const radius = (body.maxCorner[0] - body.minCorner[0]) / 2
    for (let i = 0; i < 3; i++) normal[i] = (hitPoint[i] - body.minCorner[i] - radius) / radius
  } else normal[hitAxis] = direction[hitAxis] > 0 ? -1 : 1
  return { distance: nearestDistance, body, normal }
}

function getColorAt(
  { color, picture, hasWoodGrain, minCorner, maxCorner }: Body,
  point: Vector3,
  normal: Vector3,
): Vector3 {
  if (picture && (normal[2] > 0.5 || Math.abs(normal[0]) > 0.5)) {
    const horizontalAxis = normal[2] > 0.5 ? 0 : 2
    const horizontalFraction =
      (point[horizontalAxis] - minCorner[horizontalAxis]) /
      (maxCorner[horizontalAxis] - minCorner[horizontalAxis])
    const pixelX = Math.floor(
      (normal[0] < -0.5 ? 1 - horizontalFraction : horizontalFraction) * (picture.width - 1),
    )
    const pixelY = Math.floor(
      (1 - (point[1] - minCorner[1]) / (maxCorner[1] - minCorner[1])) * (picture.height - 1),
    )
    const byteIndex = (pixelY * picture.width + pixelX) * 3
    return [0, 1, 2].map((channel) => (picture.data[byteIndex + channel] / 255) ** 2.2) as Vector3
  }
  if (!hasWoodGrain) return color
  // the floor consists of boards that run away from the viewer
  const boardIndex = Math.floor(point[0] / 0.19)
  const boardShade =
    0.86 + 0.2 * Math.abs(Math.sin(boardIndex * 12.9 + Math.floor(point[2] / 1.7 + boardIndex * 0.37) * 4.1))
  const seamShade = Math.abs(point[0] / 0.19 - boardIndex - 0.5) > 0.485 ? 0.7 : 1
  return addScaled([0, 0, 0], color, boardShade * seamShade)
}

/** Returns a random direction for diffuse reflection. Directions close to the normal are more likely. */
function pickReflectionDirection(normal: Vector3): Vector3 {
  const angle = 2 * Math.PI * generateRandomNumber()
  const height = 2 * generateRandomNumber() - 1
  const horizontalLength = Math.sqrt(1 - height * height)
  return normalize([
    normal[0] + horizontalLength * Math.cos(angle) + 1e-5,
    normal[1] + horizontalLength * Math.sin(angle) + 1e-5,
    normal[2] + height + 1e-5,
  ])
}

/**
 * Returns the light that reaches a point, either directly from the lamps or after up to `bounces` reflections by other
 * surfaces.
 */
function calculateLightAt(lamps: Lamp[], point: Vector3, normal: Vector3, bounces: number): Vector3 {
  const light: Vector3 = [0, 0, 0]
  const startPoint = addScaled(point, normal, 1e-3)
  for (const { minCorner, maxCorner, direction: lampNormal, brightness } of lamps) {
    const lampPoint = minCorner.map(
      (minValue, i) => minValue + (maxCorner[i] - minValue) * generateRandomNumber(),
    ) as Vector3
    const lampOffset: Vector3 = [
      lampPoint[0] - startPoint[0],
      lampPoint[1] - startPoint[1],
      lampPoint[2] - startPoint[2],
    ]
    const lampDistance = Math.sqrt(calculateDotProduct(lampOffset, lampOffset))
    const lampDirection = normalize(lampOffset)
    const facingFactor =
      calculateDotProduct(normal, lampDirection) * -calculateDotProduct(lampNormal, lampDirection)
    if (
      calculateDotProduct(normal, lampDirection) <= 0 ||
      facingFactor <= 0 ||
      findNearestBody(startPoint, lampDirection, lampDistance - 0.01) >= 0
    )
      continue
    const lampArea = lampNormal[1]
      ? (maxCorner[0] - minCorner[0]) * (maxCorner[2] - minCorner[2])
      : (maxCorner[1] - minCorner[1]) * (maxCorner[2] - minCorner[2] + maxCorner[0] - minCorner[0])
    const strength = (facingFactor * lampArea) / (Math.PI * lampDistance * lampDistance)
    for (let i = 0; i < 3; i++) light[i] += brightness[i] * strength
  }
  if (bounces) {
    const bounceDirection = pickReflectionDirection(normal)
    const hit = traceRay(startPoint, bounceDirection)
    if (hit) {
      const nextPoint = addScaled(startPoint, bounceDirection, hit.distance)
      const indirectLight = calculateLightAt(lamps, nextPoint, hit.normal, bounces - 1)
      const color = getColorAt(hit.body, nextPoint, hit.normal)
      for (let i = 0; i < 3; i++) light[i] += indirectLight[i] * color[i]
    }
  }
  return light
}

/**
 * Removes noise from the light by averaging nearby pixels that belong to the same surface. `sampleSpacing` is the
 * distance between the averaged pixels.
 */
function denoise(
  light: Float32Array,
  surfaces: Float32Array,
  width: number,
  height: number,
  sampleSpacing: number,
) {
  const smoothedLight = new Float32Array(light.length)
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const pixelIndex = y * width + x
      let weightSum = 0
      const weightedLightSum = [0, 0, 0]
      for (let dy = -2; dy <= 2; dy++)
        for (let dx = -2; dx <= 2; dx++) {
          const neighborX = x + dx * sampleSpacing
          const neighborY = y + dy * sampleSpacing
          if (neighborX < 0 || neighborY < 0 || neighborX >= width || neighborY >= height) continue
          const neighborIndex = neighborY * width + neighborX
          let normalDifference = 0
          // a neighbor counts less if its normal or its plane differs, because it then belongs to another surface
          for (let i = 0; i < 3; i++)
            normalDifference += Math.abs(surfaces[pixelIndex * 6 + i] - surfaces[neighborIndex * 6 + i]) * 4
          let planeDistance = 0
          for (let i = 0; i < 3; i++)
            planeDistance +=
              surfaces[pixelIndex * 6 + i] *
              (surfaces[pixelIndex * 6 + 3 + i] - surfaces[neighborIndex * 6 + 3 + i])
          const weight = Math.exp(-normalDifference - Math.abs(planeDistance) * 30) / (1 + dx * dx + dy * dy)
          weightSum += weight
          for (let i = 0; i < 3; i++) weightedLightSum[i] += light[neighborIndex * 3 + i] * weight
        }
      for (let i = 0; i < 3; i++) smoothedLight[pixelIndex * 3 + i] = weightedLightSum[i] / weightSum
    }
  return smoothedLight
}

export interface Room {
  bodies: Body[]
  lamps: Lamp[]
  cameraPosition: Vector3
  /** Angle to the right, in radians. */
  cameraTurn: number
  /** Angle downwards, in radians. */
  cameraTilt: number
}

export function renderRoom(
  { bodies, lamps, cameraPosition, cameraTurn, cameraTilt }: Room,
  width: number,
  height: number,
) {
  const [samplesPerPixel, fieldOfView] = [14, 1.25]
  setBodies(bodies)
  let light = new Float32Array(width * height * 3)
  // 6 numbers for each pixel: the normal and the position of the surface in this pixel
  const surfaces = new Float32Array(width * height * 6)
  const surfaceColors = new Float32Array(width * height * 3)
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const pixelIndex = y * width + x
      const planeX = ((x + 0.5) / width - 0.5) * fieldOfView
      const planeY = (((height / 2 - y - 0.5) / width) * fieldOfView - cameraTilt) as number
      const direction = normalize([
        planeX * Math.cos(cameraTurn) + Math.sin(cameraTurn),
        planeY,
        planeX * Math.sin(cameraTurn) - Math.cos(cameraTurn),
      ])
      const hit = traceRay(cameraPosition, direction)
      if (!hit) continue
      const hitPoint = addScaled(cameraPosition, direction, hit.distance)
      surfaces.set([...hit.normal, ...hitPoint], pixelIndex * 6)
      surfaceColors.set(getColorAt(hit.body, hitPoint, hit.normal), pixelIndex * 3)
      const isLamp = lamps.some(({ minCorner, maxCorner }) =>
        hitPoint.every(
          (coordinate, i) => coordinate > minCorner[i] - 0.03 && coordinate < maxCorner[i] + 0.03,
        ),
      )
      for (let sample = 0; sample < samplesPerPixel; sample++) {
        const pointLight = isLamp ? ([3, 3, 3] as Vector3) : calculateLightAt(lamps, hitPoint, hit.normal, 3)
        for (let i = 0; i < 3; i++) light[pixelIndex * 3 + i] += pointLight[i] / samplesPerPixel
      }
    }
  for (const sampleSpacing of [1, 2, 4]) light = denoise(light, surfaces, width, height, sampleSpacing)
  const pixels = Buffer.alloc(width * height * 3)
  for (let i = 0; i < pixels.length; i++) {
    const brightness = light[i] * surfaceColors[i] * 1.15
    // compresses bright values, because clipping them would produce white areas without details
    pixels[i] =
      255 * Math.min(1, ((brightness * (1 + brightness / 9)) / (1 + brightness * 0.72)) ** (1 / 2.2))
  }
  return sharp(pixels, { raw: { width, height, channels: 3 } })
}
