import { clamp, noise, mix, smoothstep } from './noise'
import { createPicture, type Picture } from './picture'

/**
 * Renders objects like product photos: one object on a seamless backdrop between two softboxes.
 *
 * Objects are signed distance functions, which return the distance from a point to the nearest surface. Each ray
 * advances by that distance until it hits the surface (sphere tracing).
 */

export type Color = [number, number, number]

/** Appearance of a point on a surface. */
export interface Material {
  color: Color
  /** From 0 (matt) to 1 (polished). */
  gloss: number
  /** From 0 to 1; metals tint their reflections. */
  metal?: number
  /** Light that passes through the material, as in jade. */
  glow?: number
}

export interface Model {
  /** Distance to the surface. If the result may be too large, `stepScale` must be lower. */
  distance(x: number, y: number, z: number): number
  /** May change `normal` to simulate relief. */
  materialAt(x: number, y: number, z: number, normal: Color): Material
  /** Horizontal radius and height of the object, which stands at the origin. */
  radius: number
  top: number
  /** Factor for the steps of a ray. Must be below 1 if `distance` may return too much. */
  stepScale?: number
}

/** Moves the camera for videos, photo guides and wide images. */
export interface CameraOptions {
  /** Rotates the object, in radians. */
  rotation?: number
  pitch?: number
  /** 1 shows the object as large as in the main image. */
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
  /** Replaces the wall; has the same size as the rendered image. */
  backdrop?: Picture
}

/** Width of the light map in cells. Small images need fewer. */
const lightMapSize = (width: number) => Math.min(64, Math.max(20, Math.round(width / 5)))
/**
 * Speeds up rendering: one thick ray per tile of this many pixels finds out how far all of its pixels can advance
 * safely.
 */
const TILE_SIZE = 8

/** Calculates the soft shadow of the object: how much light reaches each part of the floor around it. */
function renderLightMap(model: Model, halfWidth: number, size: number): Float32Array {
  const light = new Float32Array(size * size)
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
      let sum = 0
      for (const [dx, dy, dz, weight] of lamps) {
        let visibility = 1
        for (let distance = 0.02, steps = 0; distance < halfWidth * 1.6 && steps < 16; steps++) {
          const clearance = model.distance(x + dx * distance, 0.004 + dy * distance, z + dz * distance)
          visibility = Math.min(visibility, 0.5 + (4.5 * clearance) / distance)
          if (visibility <= 0) break
          distance += clamp(clearance, 0.03, 0.3)
        }
        sum += weight * smoothstep(0, 1, visibility)
      }
      light[row * size + column] = sum
    }
  }
  return light
}

function sampleLightMap(
  lightMap: Float32Array,
  size: number,
  halfWidth: number,
  x: number,
  z: number,
): number {
  const px = (x / halfWidth / 2 + 0.5) * (size - 1)
  const pz = (z / halfWidth / 2 + 0.5) * (size - 1)
  if (px < 0 || pz < 0 || px >= size - 1 || pz >= size - 1) return 1
  const x0 = px | 0
  const z0 = pz | 0
  const cell = z0 * size + x0
  const nearRow = mix(lightMap[cell], lightMap[cell + 1], px - x0)
  const farRow = mix(lightMap[cell + size], lightMap[cell + size + 1], px - x0)
  return mix(nearRow, farRow, pz - z0)
}

/** Brightness of the studio in the direction x, y, z, as reflected by a polished surface. */
function reflectionAt(x: number, y: number, z: number): number {
  const angle = Math.atan2(x, z)
  const left =
    smoothstep(-1.5, -1.38, angle) *
    (1 - smoothstep(-0.98, -0.86, angle)) *
    smoothstep(-0.12, 0, y) *
    (1 - smoothstep(0.72, 0.8, y))
  const bar = 1 - 0.75 * smoothstep(0.035, 0.02, Math.abs(angle + 1.18))
  const right =
    smoothstep(1.25, 1.33, angle) *
    (1 - smoothstep(1.5, 1.58, angle)) *
    smoothstep(-0.05, 0.1, y) *
    (1 - smoothstep(0.7, 0.8, y))
  const above = smoothstep(0.8, 0.95, y)
  return 9 * left * bar + 3.2 * right + 1.6 * above + 0.35 + 0.3 * y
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
  const fill = setup.fill * zoom
  const cameraDistance = 9
  const closeUp = setup.closeUp ?? { x: 0, y: model.top * 0.5, zoom: 1 }
  const visibleHeight = model.top * cos + 2 * model.radius * sin
  const frameHeight =
    Math.max(visibleHeight / fill, (2 * model.radius) / fill / (offsetX ? 1 : width / height)) / closeUp.zoom
  const pixelSize = frameHeight / height
  const targetY = setup.closeUp ? closeUp.y : model.top * 0.5 - frameHeight * 0.015
  const eye = [closeUp.x - offsetX * pixelSize * width, targetY + cameraDistance * sin, cameraDistance * cos]
  const boundingRadius = Math.hypot(model.radius, model.top / 2) + 0.02
  const centerY = model.top / 2

  const tileColumns = Math.ceil(width / TILE_SIZE)
  const tileStarts = new Float32Array(tileColumns * Math.ceil(height / TILE_SIZE))
  const tileRadius = pixelSize * (TILE_SIZE * 0.75 + 1.5)
  for (let tile = 0; tile < tileStarts.length; tile++) {
    const right = (((tile % tileColumns) + 0.5) * TILE_SIZE - width / 2) * pixelSize
    const up = (height / 2 - (Math.floor(tile / tileColumns) + 0.5) * TILE_SIZE) * pixelSize
    const x = right
    const y = up * cos - cameraDistance * sin
    const z = -up * sin - cameraDistance * cos
    const length = Math.sqrt(x * x + y * y + z * z)
    const distanceToCenter = -(eye[0] * x + (eye[1] - centerY) * y + eye[2] * z) / length
    let t = distanceToCenter - boundingRadius - tileRadius
    tileStarts[tile] = -1
    for (let step = 0; step < 60 && t < distanceToCenter + boundingRadius; step++) {
      const safeStep =
        model.distance(eye[0] + (x / length) * t, eye[1] + (y / length) * t, eye[2] + (z / length) * t) *
          stepScale -
        tileRadius
      if (safeStep < pixelSize) {
        tileStarts[tile] = t
        break
      }
      t += safeStep
    }
  }

  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const right = (column + 0.5 - width / 2) * pixelSize
      const up = (height / 2 - row - 0.5) * pixelSize
      let dx = right
      let dy = up * cos - cameraDistance * sin
      let dz = -up * sin - cameraDistance * cos
      const length = Math.sqrt(dx * dx + dy * dy + dz * dz)
      dx /= length
      dy /= length
      dz /= length

      // the floor, which blends into the wall far behind the object
      let r = setup.wall[0]
      let g = setup.wall[1]
      let b = setup.wall[2]
      if (setup.backdrop) {
        const pixel = (row * width + column) * 3
        r = setup.backdrop.data[pixel]
        g = setup.backdrop.data[pixel + 1]
        b = setup.backdrop.data[pixel + 2]
      }
      const vignette = 1 - 0.16 * ((column / width - 0.42) ** 2 + (row / height - 0.4) ** 2) * 2
      if (dy < 0) {
        const t = -eye[1] / dy
        const x = eye[0] + dx * t
        const z = eye[2] + dz * t
        const wallFraction = smoothstep(-floorHalfWidth * 0.9, -floorHalfWidth * 2.6, z)
        const floorLight = sampleLightMap(lightMap, lightMapWidth, floorHalfWidth, x, z)
        r = mix(setup.ground[0] * floorLight, r, wallFraction)
        g = mix(setup.ground[1] * floorLight, g, wallFraction)
        b = mix(setup.ground[2] * floorLight, b, wallFraction)
      }
      r *= vignette
      g *= vignette
      b *= vignette

      // the object, traced from the point that its tile has reached
      const start = tileStarts[Math.floor(row / TILE_SIZE) * tileColumns + Math.floor(column / TILE_SIZE)]
      if (start > 0) {
        let t = start
        const end = start + 2 * boundingRadius + 1
        let nearestDistance = 1e9
        let nearestT = 0
        let isHit = false
        for (let step = 0; step < 90 && t < end; step++) {
          const distance = model.distance(eye[0] + dx * t, eye[1] + dy * t, eye[2] + dz * t)
          if (distance < nearestDistance) {
            nearestDistance = distance
            nearestT = t
          }
          if (distance < pixelSize * 0.25) {
            isHit = true
            break
          }
          t += distance * stepScale
        }
        const coverage = isHit ? 1 : clamp(1 - nearestDistance / pixelSize)
        if (coverage > 0) {
          if (!isHit) t = nearestT
          const x = eye[0] + dx * t
          const y = eye[1] + dy * t
          const z = eye[2] + dz * t
          const epsilon = Math.max(0.009, pixelSize)
          const a = model.distance(x + epsilon, y - epsilon, z - epsilon)
          const c = model.distance(x - epsilon, y - epsilon, z + epsilon)
          const f = model.distance(x - epsilon, y + epsilon, z - epsilon)
          const h = model.distance(x + epsilon, y + epsilon, z + epsilon)
          let nx = a - c - f + h
          let ny = -a - c + f + h
          let nz = -a + c - f + h
          const normalLength = Math.sqrt(nx * nx + ny * ny + nz * nz) || 1
          nx /= normalLength
          ny /= normalLength
          nz /= normalLength
          const normal: Color = [nx, ny, nz]
          const material = model.materialAt(x, y, z, normal)
          ;[nx, ny, nz] = normal

          const keyLight = clamp(nx * -0.62 + ny * 0.42 + nz * 0.66 + 0.22, 0, 1.2) / 1.22
          const fillLight = clamp(nx * 0.75 + ny * 0.1 + nz * 0.5 + 0.25) / 1.25
          const sky = 0.5 + 0.5 * ny
          const occlusion = clamp(
            0.35 + (0.65 * model.distance(x + nx * 0.14, y + ny * 0.14, z + nz * 0.14)) / 0.13,
          )
          const bounce = clamp(-ny) * 0.24 + smoothstep(0.35, 0, y) * 0.05
          const diffuse =
            (0.9 * keyLight + 0.2 * fillLight + 0.16 * sky + bounce) * occlusion + (material.glow ?? 0)

          const facing = dx * nx + dy * ny + dz * nz
          const reflection = reflectionAt(dx - 2 * facing * nx, dy - 2 * facing * ny, dz - 2 * facing * nz)
          const metal = material.metal ?? 0
          const fresnel = (1 - clamp(-facing)) ** 5
          const highlight =
            material.gloss * (0.045 + 0.5 * fresnel * (1 - metal)) * reflection * (0.4 + 0.6 * occlusion)
          const [baseR, baseG, baseB] = material.color
          const tint = metal * material.gloss * 0.42 * reflection * occlusion
          const litR = baseR * (diffuse * (1 - metal * 0.35) + tint) + 255 * highlight * (1 - metal)
          const litG = baseG * (diffuse * (1 - metal * 0.35) + tint) + 252 * highlight * (1 - metal)
          const litB = baseB * (diffuse * (1 - metal * 0.35) + tint) + 246 * highlight * (1 - metal)
          r = mix(r, litR, coverage)
          g = mix(g, litG, coverage)
          b = mix(b, litB, coverage)
        }
      }
      const grain = (noise(column * 0.137, row * 0.119) - 0.5) * 2.4
      const pixel = (row * width + column) * 3
      data[pixel] = compressHighlights(r + grain)
      data[pixel + 1] = compressHighlights(g + grain)
      data[pixel + 2] = compressHighlights(b + grain)
    }
  }
  return picture
}

/** Compresses bright values like photographic film, instead of clipping them at 255. */
const compressHighlights = (value: number) =>
  value <= 0 ? 0 : value < 205 ? value : 205 + 50 * (1 - Math.exp(-(value - 205) / 50))

/** Outer profile of a lathe body: points of radius and height, from the foot to the rim. */
export type Profile = [number, number][]

/** A body of revolution, such as a vase: a profile rotated around the vertical axis. */
export interface LatheBody {
  distance(radius: number, y: number): number
  /** Converts a height to the position along the outer profile, from 0 (foot) to 1 (rim). */
  profilePosition(y: number): number
  radius: number
  top: number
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
      const t = step / stepsPerSegment
      const interpolate = (i: 0 | 1) =>
        0.5 *
        (2 * start[i] +
          (end[i] - previous[i]) * t +
          (2 * previous[i] - 5 * start[i] + 4 * end[i] - next[i]) * t * t +
          (3 * start[i] - previous[i] - 3 * end[i] + next[i]) * t * t * t)
      curve.push([Math.max(0.004, interpolate(0)), interpolate(1)])
    }
  }
  curve.push(profile[profile.length - 1])
  return curve
}

const latheBodies = new WeakMap<Profile, LatheBody>()

/** Creates a lathe body. The cache key is only the profile, because each profile is always used with the same options. */
export function createLatheBody(
  profile: Profile,
  ...options: [wallThickness?: number, floorHeight?: number, isClosed?: boolean]
): LatheBody {
  let body = latheBodies.get(profile)
  if (!body) latheBodies.set(profile, (body = buildLatheBody(profile, ...options)))
  return body
}

/** Calculates a grid of distances in advance, because exact distances would be too slow for each step of a ray. */
function buildLatheBody(
  profile: Profile,
  wallThickness = 0.035,
  floorHeight = 0.06,
  isClosed = false,
): LatheBody {
  const outside = smoothProfile(profile)
  const top = outside[outside.length - 1][1]
  const radius = Math.max(...outside.map(([r]) => r))
  // offset at right angles to the outer profile, so that steep necks and flat dishes have equally thick walls
  const inside = isClosed
    ? []
    : outside
        .map(([r, y], index): [number, number] => {
          const [ar, ay] = outside[Math.max(0, index - 1)]
          const [br, by] = outside[Math.min(outside.length - 1, index + 1)]
          const segmentLength = Math.hypot(br - ar, by - ay)
          return [
            Math.max(0.003, r - (wallThickness * (by - ay)) / segmentLength),
            y + (wallThickness * (br - ar)) / segmentLength,
          ]
        })
        .filter(([, y]) => y > floorHeight)
        .reverse()
  const contour: Profile = [[0, 0.012], [outside[0][0] * 0.86, 0.012], [outside[0][0] * 0.9, 0], ...outside]
  contour.push(...inside, [0, isClosed ? top : floorHeight])

  const columns = 120
  const rows = 176
  const margin = 0.2
  const reachX = radius + margin
  const reachY = top + 2 * margin
  const grid = new Float32Array((columns + 1) * (rows + 1))
  for (let row = 0; row <= rows; row++) {
    const y = (row / rows) * reachY - margin
    for (let column = 0; column <= columns; column++) {
      const x = (column / columns) * reachX
      let nearest = 1e9
      let isInside = false
      for (let index = 0; index < contour.length; index++) {
        const [ax, ay] = contour[index]
        const [bx, by] = contour[(index + 1) % contour.length]
        if (ay > y !== by > y && x < ((bx - ax) * (y - ay)) / (by - ay) + ax) isInside = !isInside
        if (ax === 0 && bx === 0) continue
        const ex = bx - ax
        const ey = by - ay
        const fraction = clamp(((x - ax) * ex + (y - ay) * ey) / (ex * ex + ey * ey || 1))
        const gx = x - ax - ex * fraction
        const gy = y - ay - ey * fraction
        const squaredDistance = gx * gx + gy * gy
        if (squaredDistance < nearest) nearest = squaredDistance
      }
      grid[row * (columns + 1) + column] = (isInside ? -1 : 1) * Math.sqrt(nearest)
    }
  }

  const positions = new Float32Array(257)
  let length = 0
  const lengths = outside.map(([r, y], index) => {
    if (index) length += Math.hypot(r - outside[index - 1][0], y - outside[index - 1][1])
    return length
  })
  for (let index = 0, step = 0; index <= 256; index++) {
    const y = (index / 256) * top
    while (step < outside.length - 2 && outside[step + 1][1] < y) step++
    const [, y0] = outside[step]
    const [, y1] = outside[step + 1]
    positions[index] = mix(lengths[step], lengths[step + 1], clamp((y - y0) / (y1 - y0 || 1))) / length
  }

  return {
    radius,
    top,
    profileLength: length,
    profilePosition(y) {
      const position = clamp(y / top) * 255.999
      const index = position | 0
      return mix(positions[index], positions[index + 1], position - index)
    },
    distance(x, y) {
      const gridX = (x / reachX) * columns
      const gridY = ((y + margin) / reachY) * rows
      const cx = clamp(gridX, 0, columns - 0.001)
      const cy = clamp(gridY, 0, rows - 0.001)
      const x0 = cx | 0
      const y0 = cy | 0
      const index = y0 * (columns + 1) + x0
      const fx = cx - x0
      const upper = grid[index] + (grid[index + 1] - grid[index]) * fx
      const lower = grid[index + columns + 1] + (grid[index + columns + 2] - grid[index + columns + 1]) * fx
      const gridDistance = upper + (lower - upper) * (cy - y0)
      if (cx === gridX && cy === gridY) return gridDistance
      return (
        Math.max(gridDistance, 0) * 0.7 +
        Math.hypot(((gridX - cx) / columns) * reachX, ((gridY - cy) / rows) * reachY) * 0.7
      )
    },
  }
}
