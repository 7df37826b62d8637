import { clamp, noise, mix, smoothstep } from './noise'
import { createPicture, type Picture } from './picture'
import type { Point3 } from './sdfShapes'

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
  metalness?: number
  /** Brightness of the light that passes through the material, as in jade. */
  glow?: number
}

/** An object to render. Its y axis points upwards, and the floor is at y = 0. */
export interface Model {
  /** Distance from a point to the surface, negative inside. */
  distanceAt(x: number, y: number, z: number): number
  /**
   * Returns the material at a point of the surface. Can change `normal`, the direction perpendicular to the surface, so
   * that the lighting makes a smooth surface look carved.
   */
  materialAt(x: number, y: number, z: number, normal: Point3): Material
  /** Largest horizontal distance of the surface from the center of the object. */
  radius: number
  height: number
  /**
   * How far a ray advances, as a fraction of `distanceAt`. If `distanceAt` is only approximate, a low value keeps rays
   * from passing through the surface.
   */
  stepScale?: number
}

/**
 * Camera settings for a further image of an object, such as a frame of a video or a picture next to a text. Missing
 * settings are the same as in the object's main image.
 */
export interface CameraOptions {
  /** Angle by which the object is turned, in radians. */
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

/** The background of an object, and the position of the camera. */
export interface StudioSetup {
  floorColor: Color
  wallColor: Color
  /** How steeply the camera looks down, in radians. */
  pitch: number
  /** Size of the object relative to the image. */
  objectSize: number
  /** Centers the camera on this point to show a detail. */
  closeUp?: { x: number; y: number; zoom: number }
  /** Image that is shown instead of the wall. It must be as large as the rendered image. */
  backdrop?: Picture
}

/** Returns the width of the light map in cells. Small images need fewer cells. */
const calculateLightMapWidth = (width: number) => Math.min(64, Math.max(20, Math.round(width / 5)))
/**
 * Width and height of a tile in pixels. Tiles speed up rendering: a single thick ray per tile finds the distance up to
 * which there is no surface, so the rays of all pixels in the tile can start there.
 */
const TILE_SIZE = 8

/** Calculates how much light reaches each part of the floor around the object, which creates its soft shadow. */
function renderLightMap(model: Model, floorHalfWidth: number, lightMapWidth: number): Float32Array {
  const lightMap = new Float32Array(lightMapWidth * lightMapWidth)
  // direction and brightness of each lamp
  const lamps = [
    [-0.62, 0.72, 0.34, 0.3],
    [-0.42, 0.85, 0.5, 0.24],
    [0.55, 0.75, 0.36, 0.16],
    [0.1, 0.95, 0.28, 0.2],
    [-0.1, 0.8, -0.55, 0.1],
  ]
  for (let row = 0; row < lightMapWidth; row++) {
    for (let column = 0; column < lightMapWidth; column++) {
      const x = (column / (lightMapWidth - 1) - 0.5) * 2 * floorHalfWidth
      const z = (row / (lightMapWidth - 1) - 0.5) * 2 * floorHalfWidth
      let lightSum = 0
      for (const [directionX, directionY, directionZ, lampBrightness] of lamps) {
        let visibility = 1
        for (let rayDistance = 0.02, steps = 0; rayDistance < floorHalfWidth * 1.6 && steps < 16; steps++) {
          const clearance = model.distanceAt(
            x + directionX * rayDistance,
            0.004 + directionY * rayDistance,
            z + directionZ * rayDistance,
          )
          visibility = Math.min(visibility, 0.5 + (4.5 * clearance) / rayDistance)
          if (visibility <= 0) break
          rayDistance += clamp(clearance, 0.03, 0.3)
        }
        lightSum += lampBrightness * smoothstep(0, 1, visibility)
      }
      lightMap[row * lightMapWidth + column] = lightSum
    }
  }
  return lightMap
}

/** Returns the light at a point of the floor, interpolated between the cells of the light map. */
function sampleLightMap(
  lightMap: Float32Array,
  lightMapWidth: number,
  floorHalfWidth: number,
  x: number,
  z: number,
): number {
  const gridX = (x / floorHalfWidth / 2 + 0.5) * (lightMapWidth - 1)
  const gridZ = (z / floorHalfWidth / 2 + 0.5) * (lightMapWidth - 1)
  if (gridX < 0 || gridZ < 0 || gridX >= lightMapWidth - 1 || gridZ >= lightMapWidth - 1) return 1
  const column = gridX | 0
  const row = gridZ | 0
  const cellIndex = row * lightMapWidth + column
  const lightInRow = mix(lightMap[cellIndex], lightMap[cellIndex + 1], gridX - column)
  const lightInNextRow = mix(
    lightMap[cellIndex + lightMapWidth],
    lightMap[cellIndex + lightMapWidth + 1],
    gridX - column,
  )
  return mix(lightInRow, lightInNextRow, gridZ - row)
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
  const softboxBarShade = 1 - 0.75 * smoothstep(0.035, 0.02, Math.abs(angle + 1.18))
  const rightSoftbox =
    smoothstep(1.25, 1.33, angle) *
    (1 - smoothstep(1.5, 1.58, angle)) *
    smoothstep(-0.05, 0.1, y) *
    (1 - smoothstep(0.7, 0.8, y))
  const ceilingLight = smoothstep(0.8, 0.95, y)
  return 9 * leftSoftbox * softboxBarShade + 3.2 * rightSoftbox + 1.6 * ceilingLight + 0.35 + 0.3 * y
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
  const floorHalfWidth = Math.max(model.radius * 2.6, model.height * 1.1)
  const lightMapWidth = calculateLightMapWidth(width)
  const lightMap = renderLightMap(model, floorHalfWidth, lightMapWidth)
  const stepScale = model.stepScale ?? 0.95

  const sinPitch = Math.sin(pitch)
  const cosPitch = Math.cos(pitch)
  const zoomedObjectSize = setup.objectSize * zoom
  const cameraDistance = 9
  const closeUp = setup.closeUp ?? { x: 0, y: model.height * 0.5, zoom: 1 }
  const visibleHeight = model.height * cosPitch + 2 * model.radius * sinPitch
  const frameHeight =
    Math.max(
      visibleHeight / zoomedObjectSize,
      (2 * model.radius) / zoomedObjectSize / (offsetX ? 1 : width / height),
    ) / closeUp.zoom
  const pixelSize = frameHeight / height
  const targetY = setup.closeUp ? closeUp.y : model.height * 0.5 - frameHeight * 0.015
  const cameraPosition = [
    closeUp.x - offsetX * pixelSize * width,
    targetY + cameraDistance * sinPitch,
    cameraDistance * cosPitch,
  ]
  const boundingRadius = Math.hypot(model.radius, model.height / 2) + 0.02
  const centerY = model.height / 2

  const tileColumns = Math.ceil(width / TILE_SIZE)
  const tileStartDistances = new Float32Array(tileColumns * Math.ceil(height / TILE_SIZE))
  const tileRadius = pixelSize * (TILE_SIZE * 0.75 + 1.5)
  for (let tileIndex = 0; tileIndex < tileStartDistances.length; tileIndex++) {
    const planeX = (((tileIndex % tileColumns) + 0.5) * TILE_SIZE - width / 2) * pixelSize
    const planeY = (height / 2 - (Math.floor(tileIndex / tileColumns) + 0.5) * TILE_SIZE) * pixelSize
    const directionX = planeX
    const directionY = planeY * cosPitch - cameraDistance * sinPitch
    const directionZ = -planeY * sinPitch - cameraDistance * cosPitch
    const directionLength = Math.sqrt(
      directionX * directionX + directionY * directionY + directionZ * directionZ,
    )
    // distance along the ray to the point that is closest to the center of the object
    const distanceToClosestPoint =
      -(
        cameraPosition[0] * directionX +
        (cameraPosition[1] - centerY) * directionY +
        cameraPosition[2] * directionZ
      ) / directionLength
    let rayDistance = distanceToClosestPoint - boundingRadius - tileRadius
    tileStartDistances[tileIndex] = -1
    for (let step = 0; step < 60 && rayDistance < distanceToClosestPoint + boundingRadius; step++) {
      const safeStep =
        model.distanceAt(
          cameraPosition[0] + (directionX / directionLength) * rayDistance,
          cameraPosition[1] + (directionY / directionLength) * rayDistance,
          cameraPosition[2] + (directionZ / directionLength) * rayDistance,
        ) *
          stepScale -
        tileRadius
      if (safeStep < pixelSize) {
        tileStartDistances[tileIndex] = rayDistance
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
      let directionY = planeY * cosPitch - cameraDistance * sinPitch
      let directionZ = -planeY * sinPitch - cameraDistance * cosPitch
      const directionLength = Math.sqrt(
        directionX * directionX + directionY * directionY + directionZ * directionZ,
      )
      directionX /= directionLength
      directionY /= directionLength
      directionZ /= directionLength

      // draws the background: the floor, whose color changes to the color of the wall far behind the object
      let red = setup.wallColor[0]
      let green = setup.wallColor[1]
      let blue = setup.wallColor[2]
      if (setup.backdrop) {
        const byteIndex = (row * width + column) * 3
        red = setup.backdrop.data[byteIndex]
        green = setup.backdrop.data[byteIndex + 1]
        blue = setup.backdrop.data[byteIndex + 2]
      }
      const vignette = 1 - 0.16 * ((column / width - 0.42) ** 2 + (row / height - 0.4) ** 2) * 2
      if (directionY < 0) {
        const rayDistance = -cameraPosition[1] / directionY
        const x = cameraPosition[0] + directionX * rayDistance
        const z = cameraPosition[2] + directionZ * rayDistance
        const wallFraction = smoothstep(-floorHalfWidth * 0.9, -floorHalfWidth * 2.6, z)
        const floorLight = sampleLightMap(lightMap, lightMapWidth, floorHalfWidth, x, z)
        red = mix(setup.floorColor[0] * floorLight, red, wallFraction)
        green = mix(setup.floorColor[1] * floorLight, green, wallFraction)
        blue = mix(setup.floorColor[2] * floorLight, blue, wallFraction)
      }
      red *= vignette
      green *= vignette
      blue *= vignette

      // follows a ray to the object. The ray starts at the distance that was calculated for its tile
      const startDistance =
        tileStartDistances[Math.floor(row / TILE_SIZE) * tileColumns + Math.floor(column / TILE_SIZE)]
      if (startDistance > 0) {
        let rayDistance = startDistance
        const maxRayDistance = startDistance + 2 * boundingRadius + 1
        let nearestDistance = 1e9
        let nearestRayDistance = 0
        let isHit = false
        for (let step = 0; step < 90 && rayDistance < maxRayDistance; step++) {
          const surfaceDistance = model.distanceAt(
            cameraPosition[0] + directionX * rayDistance,
            cameraPosition[1] + directionY * rayDistance,
            cameraPosition[2] + directionZ * rayDistance,
          )
          if (surfaceDistance < nearestDistance) {
            nearestDistance = surfaceDistance
            nearestRayDistance = rayDistance
          }
          if (surfaceDistance < pixelSize * 0.25) {
            isHit = true
            break
          }
          rayDistance += surfaceDistance * stepScale
        }
        const coverage = isHit ? 1 : clamp(1 - nearestDistance / pixelSize)
        if (coverage > 0) {
          if (!isHit) rayDistance = nearestRayDistance
          const x = cameraPosition[0] + directionX * rayDistance
          const y = cameraPosition[1] + directionY * rayDistance
          const z = cameraPosition[2] + directionZ * rayDistance
          const sampleOffset = Math.max(0.009, pixelSize)
          // the surface normal is the direction in which the distance grows fastest. It is calculated from the
          // distances at four points around the hit
          const lowerRightDistance = model.distanceAt(x + sampleOffset, y - sampleOffset, z - sampleOffset)
          const lowerLeftDistance = model.distanceAt(x - sampleOffset, y - sampleOffset, z + sampleOffset)
          const upperLeftDistance = model.distanceAt(x - sampleOffset, y + sampleOffset, z - sampleOffset)
          const upperRightDistance = model.distanceAt(x + sampleOffset, y + sampleOffset, z + sampleOffset)
          let normalX = lowerRightDistance - lowerLeftDistance - upperLeftDistance + upperRightDistance
          let normalY = -lowerRightDistance - lowerLeftDistance + upperLeftDistance + upperRightDistance
          let normalZ = -lowerRightDistance + lowerLeftDistance - upperLeftDistance + upperRightDistance
          const normalLength = Math.sqrt(normalX * normalX + normalY * normalY + normalZ * normalZ) || 1
          normalX /= normalLength
          normalY /= normalLength
          normalZ /= normalLength
          const normal: Point3 = [normalX, normalY, normalZ]
          const material = model.materialAt(x, y, z, normal)
          ;[normalX, normalY, normalZ] = normal

          const keyLight = clamp(normalX * -0.62 + normalY * 0.42 + normalZ * 0.66 + 0.22, 0, 1.2) / 1.22
          const fillLight = clamp(normalX * 0.75 + normalY * 0.1 + normalZ * 0.5 + 0.25) / 1.25
          const skyLight = 0.5 + 0.5 * normalY
          const unoccludedFraction = clamp(
            0.35 +
              (0.65 * model.distanceAt(x + normalX * 0.14, y + normalY * 0.14, z + normalZ * 0.14)) / 0.13,
          )
          const bouncedLight = clamp(-normalY) * 0.24 + smoothstep(0.35, 0, y) * 0.05
          const diffuseLight =
            (0.9 * keyLight + 0.2 * fillLight + 0.16 * skyLight + bouncedLight) * unoccludedFraction +
            (material.glow ?? 0)

          const directionDotNormal = directionX * normalX + directionY * normalY + directionZ * normalZ
          const reflectedBrightness = reflectionAt(
            directionX - 2 * directionDotNormal * normalX,
            directionY - 2 * directionDotNormal * normalY,
            directionZ - 2 * directionDotNormal * normalZ,
          )
          const metalness = material.metalness ?? 0
          const fresnel = (1 - clamp(-directionDotNormal)) ** 5
          const highlight =
            material.gloss *
            (0.045 + 0.5 * fresnel * (1 - metalness)) *
            reflectedBrightness *
            (0.4 + 0.6 * unoccludedFraction)
          const [baseRed, baseGreen, baseBlue] = material.color
          const metalReflection = metalness * material.gloss * 0.42 * reflectedBrightness * unoccludedFraction
          const litRed =
            baseRed * (diffuseLight * (1 - metalness * 0.35) + metalReflection) +
            255 * highlight * (1 - metalness)
          const litGreen =
            baseGreen * (diffuseLight * (1 - metalness * 0.35) + metalReflection) +
            252 * highlight * (1 - metalness)
          const litBlue =
            baseBlue * (diffuseLight * (1 - metalness * 0.35) + metalReflection) +
            246 * highlight * (1 - metalness)
          red = mix(red, litRed, coverage)
          green = mix(green, litGreen, coverage)
          blue = mix(blue, litBlue, coverage)
        }
      }
      const filmGrain = (noise(column * 0.137, row * 0.119) - 0.5) * 2.4
      const byteIndex = (row * width + column) * 3
      data[byteIndex] = compressHighlights(red + filmGrain)
      data[byteIndex + 1] = compressHighlights(green + filmGrain)
      data[byteIndex + 2] = compressHighlights(blue + filmGrain)
    }
  }
  return picture
}

/** Compresses bright values like photographic film, instead of clipping them at 255. */
const compressHighlights = (value: number) =>
  value <= 0 ? 0 : value < 205 ? value : 205 + 50 * (1 - Math.exp(-(value - 205) / 50))

/** Outline of one side of a vase or similar body: points of radius and height, from the foot to the rim. */
export type Profile = [radius: number, y: number][]

/** A round body such as a vase, as if made on a lathe: a profile rotated around the vertical axis. */
export interface LatheBody {
  /** Distance from a point to the surface. `radius` is the distance of the point from the axis. */
  distanceAt(radius: number, y: number): number
  /** Converts a height to a position along the outer profile, from 0 (foot) to 1 (rim). */
  profilePositionAt(y: number): number
  /** Largest distance of the surface from the axis. */
  radius: number
  height: number
  profileLength: number
}

function smoothProfile(profile: Profile, stepsPerSegment = 7): Profile {
  const smoothedProfile: Profile = []
  for (let index = 0; index < profile.length - 1; index++) {
    const previousPoint = profile[Math.max(0, index - 1)]
    const startPoint = profile[index]
    const endPoint = profile[index + 1]
    const nextPoint = profile[Math.min(profile.length - 1, index + 2)]
    for (let step = 0; step < stepsPerSegment; step++) {
      const fraction = step / stepsPerSegment
      const interpolate = (coordinate: 0 | 1) =>
        0.5 *
        (2 * startPoint[coordinate] +
          (endPoint[coordinate] - previousPoint[coordinate]) * fraction +
          (2 * previousPoint[coordinate] -
            5 * startPoint[coordinate] +
            4 * endPoint[coordinate] -
            nextPoint[coordinate]) *
            fraction *
            fraction +
          (3 * startPoint[coordinate] -
            previousPoint[coordinate] -
            3 * endPoint[coordinate] +
            nextPoint[coordinate]) *
            fraction *
            fraction *
            fraction)
      smoothedProfile.push([Math.max(0.004, interpolate(0)), interpolate(1)])
    }
  }
  smoothedProfile.push(profile[profile.length - 1])
  return smoothedProfile
}

const latheBodyCache = new WeakMap<Profile, LatheBody>()

/**
 * Returns the lathe body for a profile, from a cache if possible. The options are not part of the cache key, because
 * each profile is always used with the same options.
 */
export function createLatheBody(
  profile: Profile,
  ...options: [wallThickness?: number, floorHeight?: number, isSolid?: boolean]
): LatheBody {
  let body = latheBodyCache.get(profile)
  if (!body) latheBodyCache.set(profile, (body = buildLatheBody(profile, ...options)))
  return body
}

/**
 * Calculates the distances to the surface in advance for a grid of points, because rendering an image needs millions of
 * distances.
 */
function buildLatheBody(
  profile: Profile,
  wallThickness = 0.035,
  floorHeight = 0.06,
  isSolid = false,
): LatheBody {
  const outerProfile = smoothProfile(profile)
  const height = outerProfile[outerProfile.length - 1][1]
  const radius = Math.max(...outerProfile.map(([r]) => r))
  // the inner profile is shifted at right angles to the outer one, so that steep and flat parts have equally thick
  // walls
  const innerProfile = isSolid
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
  const crossSection: Profile = [
    [0, 0.012],
    [outerProfile[0][0] * 0.86, 0.012],
    [outerProfile[0][0] * 0.9, 0],
    ...outerProfile,
  ]
  crossSection.push(...innerProfile, [0, isSolid ? height : floorHeight])

  const columns = 120
  const rows = 176
  const margin = 0.2
  const gridWidth = radius + margin
  const gridHeight = height + 2 * margin
  const distanceGrid = new Float32Array((columns + 1) * (rows + 1))
  for (let row = 0; row <= rows; row++) {
    const y = (row / rows) * gridHeight - margin
    for (let column = 0; column <= columns; column++) {
      const axisDistance = (column / columns) * gridWidth
      let nearestSquaredDistance = 1e9
      let isInside = false
      for (let index = 0; index < crossSection.length; index++) {
        const [startX, startY] = crossSection[index]
        const [endX, endY] = crossSection[(index + 1) % crossSection.length]
        if (
          startY > y !== endY > y &&
          axisDistance < ((endX - startX) * (y - startY)) / (endY - startY) + startX
        )
          isInside = !isInside
        if (startX === 0 && endX === 0) continue
        const edgeX = endX - startX
        const edgeY = endY - startY
        const fraction = clamp(
          ((axisDistance - startX) * edgeX + (y - startY) * edgeY) / (edgeX * edgeX + edgeY * edgeY || 1),
        )
        const gapX = axisDistance - startX - edgeX * fraction
        const gapY = y - startY - edgeY * fraction
        const squaredDistance = gapX * gapX + gapY * gapY
        if (squaredDistance < nearestSquaredDistance) nearestSquaredDistance = squaredDistance
      }
      distanceGrid[row * (columns + 1) + column] = (isInside ? -1 : 1) * Math.sqrt(nearestSquaredDistance)
    }
  }

  const profilePositionByHeight = new Float32Array(257)
  let profileLength = 0
  const lengthsAlongProfile = outerProfile.map(([r, y], index) => {
    if (index) profileLength += Math.hypot(r - outerProfile[index - 1][0], y - outerProfile[index - 1][1])
    return profileLength
  })
  for (let index = 0, segmentIndex = 0; index <= 256; index++) {
    const y = (index / 256) * height
    while (segmentIndex < outerProfile.length - 2 && outerProfile[segmentIndex + 1][1] < y) segmentIndex++
    const [, segmentStartY] = outerProfile[segmentIndex]
    const [, segmentEndY] = outerProfile[segmentIndex + 1]
    profilePositionByHeight[index] =
      mix(
        lengthsAlongProfile[segmentIndex],
        lengthsAlongProfile[segmentIndex + 1],
        clamp((y - segmentStartY) / (segmentEndY - segmentStartY || 1)),
      ) / profileLength
  }

  return {
    radius,
    height,
    profileLength,
    profilePositionAt(y) {
      const position = clamp(y / height) * 255.999
      const index = position | 0
      return mix(profilePositionByHeight[index], profilePositionByHeight[index + 1], position - index)
    },
    distanceAt(axisDistance, y) {
      const gridX = (axisDistance / gridWidth) * columns
      const gridY = ((y + margin) / gridHeight) * rows
      const clampedX = clamp(gridX, 0, columns - 0.001)
      const clampedY = clamp(gridY, 0, rows - 0.001)
      const column = clampedX | 0
      const row = clampedY | 0
      const index = row * (columns + 1) + column
      const fractionX = clampedX - column
      const upperDistance = distanceGrid[index] + (distanceGrid[index + 1] - distanceGrid[index]) * fractionX
      const lowerDistance =
        distanceGrid[index + columns + 1] +
        (distanceGrid[index + columns + 2] - distanceGrid[index + columns + 1]) * fractionX
      const gridDistance = upperDistance + (lowerDistance - upperDistance) * (clampedY - row)
      if (clampedX === gridX && clampedY === gridY) return gridDistance
      return (
        Math.max(gridDistance, 0) * 0.7 +
        Math.hypot(((gridX - clampedX) / columns) * gridWidth, ((gridY - clampedY) / rows) * gridHeight) * 0.7
      )
    },
  }
}
