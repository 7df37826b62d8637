import { clamp, noise, mix, smoothstep } from './noise'
import { createPicture, type Picture } from './picture'

/**
 * Renders objects like product photos: one object in front of a plain background, between two large soft lamps.
 *
 * The shape of an object is defined by a function that returns the distance from a point to the nearest surface. For
 * each pixel, a ray starts at the camera and advances by this distance, again and again, until it reaches the surface.
 */

export type Color = [number, number, number]

/** Appearance of a point on a surface. */
export interface Material {
  color: Color
  /** How strongly the surface reflects, from 0 (matt) to 1 (polished). */
  gloss: number
  /** How metallic the surface is, from 0 to 1. Reflections on metal have the color of the metal. */
  metal?: number
  /** Light that passes through the material, as in jade. */
  glow?: number
}

export interface Model {
  /** Distance from a point to the surface, negative inside. */
  distance(x: number, y: number, z: number): number
  /** Returns the material at a point of the surface. May change `normal` to simulate relief. */
  materialAt(x: number, y: number, z: number, normal: Color): Material
  /** Largest horizontal distance of the surface from the center of the object. */
  radius: number
  /** Height of the object. */
  top: number
  /**
   * How far a ray advances, as a fraction of `distance`. If `distance` is only approximate, a low value prevents that
   * rays pass through the surface.
   */
  stepScale?: number
}

/** Moves the camera for videos, photo guides and wide images. */
export interface CameraOptions {
  /** Rotates the object, in radians. */
  rotation?: number
  /** How steeply the camera looks down, in radians. */
  pitch?: number
  /** Size of the object relative to the main image. */
  zoom?: number
  /** Moves the object to the right by this fraction of the image width, to leave space for text. */
  offsetX?: number
  /** Image height divided by its width. */
  heightRatio?: number
}

export interface StudioSetup {
  /** Color of the floor. */
  ground: Color
  wall: Color
  /** How steeply the camera looks down, in radians. */
  pitch: number
  /** Fraction of the image that the object fills. */
  fill: number
  /** Centers the camera on this point to show a detail. */
  closeUp?: { x: number; y: number; zoom: number }
  /** Image that is shown instead of the wall. It must be as large as the rendered image. */
  backdrop?: Picture
}

/** Returns the width of the light map in cells. Small images need fewer cells. */
const lightMapSize = (width: number) => Math.min(64, Math.max(20, Math.round(width / 5)))
/**
 * Width and height of a tile in pixels. Tiles speed up rendering: a single thick ray per tile finds the distance up to
 * which there is no surface, so the rays of all pixels in the tile can start there.
 */
const TILE_SIZE = 8

/** Calculates how much light reaches each part of the floor around the object, which creates its soft shadow. */
function renderLightMap(model: Model, halfWidth: number, size: number): Float32Array {
  const lightMap = new Float32Array(size * size)
  const lamps = [
    [-0.62, 0.72, 0.34, 0.3],
    [-0.42, 0.85, 0.5, 0.24],
    [0.55, 0.75, 0.36, 0.16],
    [0.1, 0.95, 0.28, 0.2],
    [-0.1, 0.8, -0.55, 0.1],
  ]
  for (let row = 0; row < size; row++) {
    for (let column = 0; column < size; column++) {
      const x = (column / (size - 1) - 0.5) * 2 * halfWidth
      const z = (row / (size - 1) - 0.5) * 2 * halfWidth
      let lightSum = 0
      for (const [directionX, directionY, directionZ, weight] of lamps) {
        let visibility = 1
        for (let distance = 0.02, steps = 0; distance < halfWidth * 1.6 && steps < 16; steps++) {
          const clearance = model.distance(
            x + directionX * distance,
            0.004 + directionY * distance,
            z + directionZ * distance,
          )
          visibility = Math.min(visibility, 0.5 + (4.5 * clearance) / distance)
          if (visibility <= 0) break
          distance += clamp(clearance, 0.03, 0.3)
        }
        lightSum += weight * smoothstep(0, 1, visibility)
      }
      lightMap[row * size + column] = lightSum
    }
  }
  return lightMap
}

function sampleLightMap(
  lightMap: Float32Array,
  size: number,
  halfWidth: number,
  x: number,
  z: number,
): number {
  const gridX = (x / halfWidth / 2 + 0.5) * (size - 1)
  const gridZ = (z / halfWidth / 2 + 0.5) * (size - 1)
  if (gridX < 0 || gridZ < 0 || gridX >= size - 1 || gridZ >= size - 1) return 1
  const column = gridX | 0
  const row = gridZ | 0
  const cellIndex = row * size + column
  const nearRow = mix(lightMap[cellIndex], lightMap[cellIndex + 1], gridX - column)
  const farRow = mix(lightMap[cellIndex + size], lightMap[cellIndex + size + 1], gridX - column)
  return mix(nearRow, farRow, gridZ - row)
}

/**
 * Returns how bright the lamps and walls of the studio look in the direction x, y, z. Polished surfaces reflect them.
 */
function reflectionAt(x: number, y: number, z: number): number {
  const angle = Math.atan2(x, z)
  const leftSoftbox =
    smoothstep(-1.5, -1.38, angle) *
    (1 - smoothstep(-0.98, -0.86, angle)) *
    smoothstep(-0.12, 0, y) *
    (1 - smoothstep(0.72, 0.8, y))
  const softboxBar = 1 - 0.75 * smoothstep(0.035, 0.02, Math.abs(angle + 1.18))
  const rightSoftbox =
    smoothstep(1.25, 1.33, angle) *
    (1 - smoothstep(1.5, 1.58, angle)) *
    smoothstep(-0.05, 0.1, y) *
    (1 - smoothstep(0.7, 0.8, y))
  const ceilingLight = smoothstep(0.8, 0.95, y)
  return 9 * leftSoftbox * softboxBar + 3.2 * rightSoftbox + 1.6 * ceilingLight + 0.35 + 0.3 * y
}

export function renderModel(
  model: Model,
  width: number,
  defaultHeight: number,
  setup: StudioSetup,
  { pitch = setup.pitch, zoom = 1, offsetX = 0, heightRatio }: CameraOptions = {},
): Picture {
  const height = heightRatio ? Math.round(width * heightRatio) : defaultHeight
  const picture = createPicture(width, height)
  const { data } = picture
  const floorHalfWidth = Math.max(model.radius * 2.6, model.top * 1.1)
  const lightMapWidth = lightMapSize(width)
  const lightMap = renderLightMap(model, floorHalfWidth, lightMapWidth)
  const stepScale = model.stepScale ?? 0.95

  const sin = Math.sin(pitch)
  const cos = Math.cos(pitch)
  const fillFraction = setup.fill * zoom
  const cameraDistance = 9
  const closeUp = setup.closeUp ?? { x: 0, y: model.top * 0.5, zoom: 1 }
  const visibleHeight = model.top * cos + 2 * model.radius * sin
  const frameHeight =
    Math.max(
      visibleHeight / fillFraction,
      (2 * model.radius) / fillFraction / (offsetX ? 1 : width / height),
    ) / closeUp.zoom
  const pixelSize = frameHeight / height
  const targetY = setup.closeUp ? closeUp.y : model.top * 0.5 - frameHeight * 0.015
  const cameraPosition = [
    closeUp.x - offsetX * pixelSize * width,
    targetY + cameraDistance * sin,
    cameraDistance * cos,
  ]
  const boundingRadius = Math.hypot(model.radius, model.top / 2) + 0.02
  const centerY = model.top / 2

  const tileColumns = Math.ceil(width / TILE_SIZE)
  const tileStarts = new Float32Array(tileColumns * Math.ceil(height / TILE_SIZE))
  const tileRadius = pixelSize * (TILE_SIZE * 0.75 + 1.5)
  for (let tileIndex = 0; tileIndex < tileStarts.length; tileIndex++) {
    const planeX = (((tileIndex % tileColumns) + 0.5) * TILE_SIZE - width / 2) * pixelSize
    const planeY = (height / 2 - (Math.floor(tileIndex / tileColumns) + 0.5) * TILE_SIZE) * pixelSize
    const x = planeX
    const y = planeY * cos - cameraDistance * sin
    const z = -planeY * sin - cameraDistance * cos
    const length = Math.sqrt(x * x + y * y + z * z)
    const distanceToCenter =
      -(cameraPosition[0] * x + (cameraPosition[1] - centerY) * y + cameraPosition[2] * z) / length
    let rayDistance = distanceToCenter - boundingRadius - tileRadius
    tileStarts[tileIndex] = -1
    for (let step = 0; step < 60 && rayDistance < distanceToCenter + boundingRadius; step++) {
      const safeStep =
        model.distance(
          cameraPosition[0] + (x / length) * rayDistance,
          cameraPosition[1] + (y / length) * rayDistance,
          cameraPosition[2] + (z / length) * rayDistance,
        ) *
          stepScale -
        tileRadius
      if (safeStep < pixelSize) {
        tileStarts[tileIndex] = rayDistance
        break
      }
      rayDistance += safeStep
    }
  }

  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const planeX = (column + 0.5 - width / 2) * pixelSize
      const planeY = (height / 2 - row - 0.5) * pixelSize
      let directionX = planeX
      let directionY = planeY * cos - cameraDistance * sin
      let directionZ = -planeY * sin - cameraDistance * cos
      const length = Math.sqrt(directionX * directionX + directionY * directionY + directionZ * directionZ)
      directionX /= length
      directionY /= length
      directionZ /= length

      // the color of the floor, which gradually turns into the wall far behind the object
      let r = setup.wall[0]
      let g = setup.wall[1]
      let b = setup.wall[2]
      if (setup.backdrop) {
        const byteIndex = (row * width + column) * 3
        r = setup.backdrop.data[byteIndex]
        g = setup.backdrop.data[byteIndex + 1]
        b = setup.backdrop.data[byteIndex + 2]
      }
      const vignette = 1 - 0.16 * ((column / width - 0.42) ** 2 + (row / height - 0.4) ** 2) * 2
      if (directionY < 0) {
        const rayDistance = -cameraPosition[1] / directionY
        const x = cameraPosition[0] + directionX * rayDistance
        const z = cameraPosition[2] + directionZ * rayDistance
        const wallFraction = smoothstep(-floorHalfWidth * 0.9, -floorHalfWidth * 2.6, z)
        const floorLight = sampleLightMap(lightMap, lightMapWidth, floorHalfWidth, x, z)
        r = mix(setup.ground[0] * floorLight, r, wallFraction)
        g = mix(setup.ground[1] * floorLight, g, wallFraction)
        b = mix(setup.ground[2] * floorLight, b, wallFraction)
      }
      r *= vignette
      g *= vignette
      b *= vignette

      // follows a ray to the object. It starts at the distance that was calculated for the tile
      const startDistance =
        tileStarts[Math.floor(row / TILE_SIZE) * tileColumns + Math.floor(column / TILE_SIZE)]
      if (startDistance > 0) {
        let rayDistance = startDistance
        const maxRayDistance = startDistance + 2 * boundingRadius + 1
        let nearestDistance = 1e9
        let nearestRayDistance = 0
        let isHit = false
        for (let step = 0; step < 90 && rayDistance < maxRayDistance; step++) {
          const distance = model.distance(
            cameraPosition[0] + directionX * rayDistance,
            cameraPosition[1] + directionY * rayDistance,
            cameraPosition[2] + directionZ * rayDistance,
          )
          if (distance < nearestDistance) {
            nearestDistance = distance
            nearestRayDistance = rayDistance
          }
          if (distance < pixelSize * 0.25) {
            isHit = true
            break
          }
          rayDistance += distance * stepScale
        }
        const coverage = isHit ? 1 : clamp(1 - nearestDistance / pixelSize)
        if (coverage > 0) {
          if (!isHit) rayDistance = nearestRayDistance
          const x = cameraPosition[0] + directionX * rayDistance
          const y = cameraPosition[1] + directionY * rayDistance
          const z = cameraPosition[2] + directionZ * rayDistance
          const epsilon = Math.max(0.009, pixelSize)
          // the surface normal is the direction in which the distance grows fastest. It is calculated from the
          // distances at four points around the hit
          const a = model.distance(x + epsilon, y - epsilon, z - epsilon)
          const c = model.distance(x - epsilon, y - epsilon, z + epsilon)
          const f = model.distance(x - epsilon, y + epsilon, z - epsilon)
          const h = model.distance(x + epsilon, y + epsilon, z + epsilon)
          let normalX = a - c - f + h
          let normalY = -a - c + f + h
          let normalZ = -a + c - f + h
          const normalLength = Math.sqrt(normalX * normalX + normalY * normalY + normalZ * normalZ) || 1
          normalX /= normalLength
          normalY /= normalLength
          normalZ /= normalLength
          const normal: Color = [normalX, normalY, normalZ]
          const material = model.materialAt(x, y, z, normal)
          ;[normalX, normalY, normalZ] = normal

          const keyLight = clamp(normalX * -0.62 + normalY * 0.42 + normalZ * 0.66 + 0.22, 0, 1.2) / 1.22
          const fillLight = clamp(normalX * 0.75 + normalY * 0.1 + normalZ * 0.5 + 0.25) / 1.25
          const skyLight = 0.5 + 0.5 * normalY
          const openness = clamp(
            0.35 + (0.65 * model.distance(x + normalX * 0.14, y + normalY * 0.14, z + normalZ * 0.14)) / 0.13,
          )
          const bouncedLight = clamp(-normalY) * 0.24 + smoothstep(0.35, 0, y) * 0.05
          const diffuse =
            (0.9 * keyLight + 0.2 * fillLight + 0.16 * skyLight + bouncedLight) * openness +
            (material.glow ?? 0)

          const facing = directionX * normalX + directionY * normalY + directionZ * normalZ
          const reflection = reflectionAt(
            directionX - 2 * facing * normalX,
            directionY - 2 * facing * normalY,
            directionZ - 2 * facing * normalZ,
          )
          const metalness = material.metal ?? 0
          const fresnel = (1 - clamp(-facing)) ** 5
          const highlight =
            material.gloss * (0.045 + 0.5 * fresnel * (1 - metalness)) * reflection * (0.4 + 0.6 * openness)
          const [baseR, baseG, baseB] = material.color
          const reflectedTint = metalness * material.gloss * 0.42 * reflection * openness
          const litR =
            baseR * (diffuse * (1 - metalness * 0.35) + reflectedTint) + 255 * highlight * (1 - metalness)
          const litG =
            baseG * (diffuse * (1 - metalness * 0.35) + reflectedTint) + 252 * highlight * (1 - metalness)
          const litB =
            baseB * (diffuse * (1 - metalness * 0.35) + reflectedTint) + 246 * highlight * (1 - metalness)
          r = mix(r, litR, coverage)
          g = mix(g, litG, coverage)
          b = mix(b, litB, coverage)
        }
      }
      const filmGrain = (noise(column * 0.137, row * 0.119) - 0.5) * 2.4
      const byteIndex = (row * width + column) * 3
      data[byteIndex] = compressHighlights(r + filmGrain)
      data[byteIndex + 1] = compressHighlights(g + filmGrain)
      data[byteIndex + 2] = compressHighlights(b + filmGrain)
    }
  }
  return picture
}

/** Compresses bright values like photographic film, instead of clipping them at 255. */
const compressHighlights = (value: number) =>
  value <= 0 ? 0 : value < 205 ? value : 205 + 50 * (1 - Math.exp(-(value - 205) / 50))

/** Outline of one side of a vase or similar body: points of radius and height, from the foot to the rim. */
export type Profile = [number, number][]

/** A round body such as a vase, as if made on a lathe: a profile rotated around the vertical axis. */
export interface LatheBody {
  /** Distance from a point to the surface. `radius` is the distance of the point from the axis. */
  distance(radius: number, y: number): number
  /** Converts a height to a position along the outer profile, from 0 (foot) to 1 (rim). */
  profilePosition(y: number): number
  /** Largest radius. */
  radius: number
  /** Height of the rim. */
  top: number
  /** Length of the outer profile from the foot to the rim. */
  profileLength: number
}

function smoothProfile(profile: Profile, stepsPerSegment = 7): Profile {
  const curve: Profile = []
  for (let index = 0; index < profile.length - 1; index++) {
    const previous = profile[Math.max(0, index - 1)]
    const start = profile[index]
    const end = profile[index + 1]
    const next = profile[Math.min(profile.length - 1, index + 2)]
    for (let step = 0; step < stepsPerSegment; step++) {
      const fraction = step / stepsPerSegment
      const interpolate = (i: 0 | 1) =>
        0.5 *
        (2 * start[i] +
          (end[i] - previous[i]) * fraction +
          (2 * previous[i] - 5 * start[i] + 4 * end[i] - next[i]) * fraction * fraction +
          (3 * start[i] - previous[i] - 3 * end[i] + next[i]) * fraction * fraction * fraction)
      curve.push([Math.max(0.004, interpolate(0)), interpolate(1)])
    }
  }
  curve.push(profile[profile.length - 1])
  return curve
}

const latheBodyCache = new WeakMap<Profile, LatheBody>()

/**
 * Returns the lathe body for a profile, from a cache if possible. The options are not part of the cache key, because
 * each profile is always used with the same options.
 */
export function createLatheBody(
  profile: Profile,
  ...options: [wallThickness?: number, floorHeight?: number, isClosed?: boolean]
): LatheBody {
  let body = latheBodyCache.get(profile)
  if (!body) latheBodyCache.set(profile, (body = buildLatheBody(profile, ...options)))
  return body
}

/**
 * Creates a lathe body. Its distances are calculated in advance for a grid of points, because rays need millions of
 * them.
 */
function buildLatheBody(
  profile: Profile,
  wallThickness = 0.035,
  floorHeight = 0.06,
  isClosed = false,
): LatheBody {
  const outerProfile = smoothProfile(profile)
  const top = outerProfile[outerProfile.length - 1][1]
  const radius = Math.max(...outerProfile.map(([r]) => r))
  // the inner profile is shifted at right angles to the outer one, so that steep and flat parts have equally thick
  // walls
  const innerProfile = isClosed
    ? []
    : outerProfile
        .map(([r, y], index): [number, number] => {
          const [previousRadius, previousY] = outerProfile[Math.max(0, index - 1)]
          const [nextRadius, nextY] = outerProfile[Math.min(outerProfile.length - 1, index + 1)]
          const segmentLength = Math.hypot(nextRadius - previousRadius, nextY - previousY)
          return [
            Math.max(0.003, r - (wallThickness * (nextY - previousY)) / segmentLength),
            y + (wallThickness * (nextRadius - previousRadius)) / segmentLength,
          ]
        })
        .filter(([, y]) => y > floorHeight)
        .reverse()
  const contour: Profile = [
    [0, 0.012],
    [outerProfile[0][0] * 0.86, 0.012],
    [outerProfile[0][0] * 0.9, 0],
    ...outerProfile,
  ]
  contour.push(...innerProfile, [0, isClosed ? top : floorHeight])

  const columns = 120
  const rows = 176
  const margin = 0.2
  const gridWidth = radius + margin
  const gridHeight = top + 2 * margin
  const grid = new Float32Array((columns + 1) * (rows + 1))
  for (let row = 0; row <= rows; row++) {
    const y = (row / rows) * gridHeight - margin
    for (let column = 0; column <= columns; column++) {
      const x = (column / columns) * gridWidth
      let nearestSquaredDistance = 1e9
      let isInside = false
      for (let index = 0; index < contour.length; index++) {
        const [startX, startY] = contour[index]
        const [endX, endY] = contour[(index + 1) % contour.length]
        if (startY > y !== endY > y && x < ((endX - startX) * (y - startY)) / (endY - startY) + startX)
          isInside = !isInside
        if (startX === 0 && endX === 0) continue
        const edgeX = endX - startX
        const edgeY = endY - startY
        const fraction = clamp(
          ((x - startX) * edgeX + (y - startY) * edgeY) / (edgeX * edgeX + edgeY * edgeY || 1),
        )
        const gapX = x - startX - edgeX * fraction
        const gapY = y - startY - edgeY * fraction
        const squaredDistance = gapX * gapX + gapY * gapY
        if (squaredDistance < nearestSquaredDistance) nearestSquaredDistance = squaredDistance
      }
      grid[row * (columns + 1) + column] = (isInside ? -1 : 1) * Math.sqrt(nearestSquaredDistance)
    }
  }

  const profilePositions = new Float32Array(257)
  let length = 0
  const lengthsAlongProfile = outerProfile.map(([r, y], index) => {
    if (index) length += Math.hypot(r - outerProfile[index - 1][0], y - outerProfile[index - 1][1])
    return length
  })
  for (let index = 0, step = 0; index <= 256; index++) {
    const y = (index / 256) * top
    while (step < outerProfile.length - 2 && outerProfile[step + 1][1] < y) step++
    const [, segmentStartY] = outerProfile[step]
    const [, segmentEndY] = outerProfile[step + 1]
    profilePositions[index] =
      mix(
        lengthsAlongProfile[step],
        lengthsAlongProfile[step + 1],
        clamp((y - segmentStartY) / (segmentEndY - segmentStartY || 1)),
      ) / length
  }

  return {
    radius,
    top,
    profileLength: length,
    profilePosition(y) {
      const position = clamp(y / top) * 255.999
      const index = position | 0
      return mix(profilePositions[index], profilePositions[index + 1], position - index)
    },
    distance(x, y) {
      const gridX = (x / gridWidth) * columns
      const gridY = ((y + margin) / gridHeight) * rows
      const clampedX = clamp(gridX, 0, columns - 0.001)
      const clampedY = clamp(gridY, 0, rows - 0.001)
      const column = clampedX | 0
      const row = clampedY | 0
      const index = row * (columns + 1) + column
      const fractionX = clampedX - column
      const upperDistance = grid[index] + (grid[index + 1] - grid[index]) * fractionX
      const lowerDistance =
        grid[index + columns + 1] + (grid[index + columns + 2] - grid[index + columns + 1]) * fractionX
      const gridDistance = upperDistance + (lowerDistance - upperDistance) * (clampedY - row)
      if (clampedX === gridX && clampedY === gridY) return gridDistance
      return (
        Math.max(gridDistance, 0) * 0.7 +
        Math.hypot(((gridX - clampedX) / columns) * gridWidth, ((gridY - clampedY) / rows) * gridHeight) * 0.7
      )
    },
  }
}
