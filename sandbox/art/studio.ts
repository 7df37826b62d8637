import { clamp, cloud, mix, rise } from './noise'
import { blank, type Picture } from './picture'

/** A photographer's studio: one object on a seamless ground, soft boxes at both sides. */

export type Colour = [number, number, number]

/** What a point of the surface is made of; `relief` bends the light. */
export interface Surface {
  colour: Colour
  /** 0 matt to 1 mirror-like glaze */
  gloss: number
  /** metals tint what they reflect */
  metal?: number
  /** light that passes through the body, as in jade */
  glow?: number
}

export interface Model {
  /** Distance to the surface; never more than the true one. */
  distance(x: number, y: number, z: number): number
  surface(x: number, y: number, z: number, normal: Colour): Surface
  radius: number
  top: number
  /** How much of a step is safe where the distance is only an estimate. */
  caution?: number
}

/** Films and photo guides walk around a piece. */
export interface Angle {
  /** Radians. */
  turn?: number
  pitch?: number
  /** 1: as large as in the first picture. */
  zoom?: number
  /** How far right of the middle the piece stands, in widths of the picture; it leaves the rest to words. */
  aside?: number
  /** Height of the picture in its widths: 1, unless a wide one is asked for. */
  high?: number
}

export interface Setting {
  ground: Colour
  wall: Colour
  /** height of the camera as an angle */
  pitch: number
  /** part of the height that the object fills */
  fill: number
  /** moves the camera: a detail has a look at x, y */
  look?: { x: number; y: number; zoom: number }
  /** hangs behind the ground in place of the plain wall, as large as the picture */
  backdrop?: Picture
}

/** Points along one side of the shadow's map; small pictures need fewer. */
const pointsFor = (width: number) => Math.min(64, Math.max(20, Math.round(width / 5)))
/** Rays are sent ahead for squares of so many pixels; the single ones start where those got stuck. */
const SQUARE = 8

/** Light that reaches the ground around the object, worked out once for all its pixels. */
function groundLight(model: Model, reach: number, side: number): Float32Array {
  const light = new Float32Array(side * side)
  const lamps = [
    [-0.62, 0.72, 0.34, 0.3],
    [-0.42, 0.85, 0.5, 0.24],
    [0.55, 0.75, 0.36, 0.16],
    [0.1, 0.95, 0.28, 0.2],
    [-0.1, 0.8, -0.55, 0.1],
  ]
  for (let row = 0; row < side; row++) {
    for (let column = 0; column < side; column++) {
      const x = (column / (side - 1) - 0.5) * 2 * reach
      const z = (row / (side - 1) - 0.5) * 2 * reach
      let sum = 0
      for (const [dx, dy, dz, share] of lamps) {
        let open = 1
        for (let t = 0.02, steps = 0; t < reach * 1.6 && steps < 16; steps++) {
          const gap = model.distance(x + dx * t, 0.004 + dy * t, z + dz * t)
          open = Math.min(open, 0.5 + (4.5 * gap) / t)
          if (open <= 0) break
          t += clamp(gap, 0.03, 0.3)
        }
        sum += share * rise(0, 1, open)
      }
      light[row * side + column] = sum
    }
  }
  return light
}

function lightAt(light: Float32Array, side: number, reach: number, x: number, z: number): number {
  const px = (x / reach / 2 + 0.5) * (side - 1)
  const pz = (z / reach / 2 + 0.5) * (side - 1)
  if (px < 0 || pz < 0 || px >= side - 1 || pz >= side - 1) return 1
  const x0 = px | 0
  const z0 = pz | 0
  const at = z0 * side + x0
  const near = mix(light[at], light[at + 1], px - x0)
  const far = mix(light[at + side], light[at + side + 1], px - x0)
  return mix(near, far, pz - z0)
}

/** What a polished surface sees in the direction x, y, z: the soft boxes and the room. */
function room(x: number, y: number, z: number): number {
  const side = Math.atan2(x, z)
  const left =
    rise(-1.5, -1.38, side) * (1 - rise(-0.98, -0.86, side)) * rise(-0.12, 0, y) * (1 - rise(0.72, 0.8, y))
  const bar = 1 - 0.75 * rise(0.035, 0.02, Math.abs(side + 1.18))
  const right =
    rise(1.25, 1.33, side) * (1 - rise(1.5, 1.58, side)) * rise(-0.05, 0.1, y) * (1 - rise(0.7, 0.8, y))
  const above = rise(0.8, 0.95, y)
  return 9 * left * bar + 3.2 * right + 1.6 * above + 0.35 + 0.3 * y
}

export function photograph(
  model: Model,
  width: number,
  usualHeight: number,
  setting: Setting,
  { pitch = setting.pitch, zoom = 1, aside = 0, high }: Angle = {},
): Picture {
  const height = high ? Math.round(width * high) : usualHeight
  const picture = blank(width, height)
  const { data } = picture
  const reach = Math.max(model.radius * 2.6, model.top * 1.1)
  const side = pointsFor(width)
  const light = groundLight(model, reach, side)
  const caution = model.caution ?? 0.95

  const sin = Math.sin(pitch)
  const cos = Math.cos(pitch)
  const fill = setting.fill * zoom
  const away = 9
  const look = setting.look ?? { x: 0, y: model.top * 0.5, zoom: 1 }
  const seen = model.top * cos + 2 * model.radius * sin
  const frame = Math.max(seen / fill, (2 * model.radius) / fill / (aside ? 1 : width / height)) / look.zoom
  const pixel = frame / height
  const targetY = setting.look ? look.y : model.top * 0.5 - frame * 0.015
  const eye = [look.x - aside * pixel * width, targetY + away * sin, away * cos]
  const span = Math.hypot(model.radius, model.top / 2) + 0.02
  const middle = model.top / 2

  const across = Math.ceil(width / SQUARE)
  const starts = new Float32Array(across * Math.ceil(height / SQUARE))
  const reachOfSquare = pixel * (SQUARE * 0.75 + 1.5)
  for (let at = 0; at < starts.length; at++) {
    const right = (((at % across) + 0.5) * SQUARE - width / 2) * pixel
    const up = (height / 2 - (Math.floor(at / across) + 0.5) * SQUARE) * pixel
    const x = right
    const y = up * cos - away * sin
    const z = -up * sin - away * cos
    const length = Math.sqrt(x * x + y * y + z * z)
    const half = -(eye[0] * x + (eye[1] - middle) * y + eye[2] * z) / length
    let t = half - span - reachOfSquare
    starts[at] = -1
    for (let step = 0; step < 60 && t < half + span; step++) {
      const free =
        model.distance(eye[0] + (x / length) * t, eye[1] + (y / length) * t, eye[2] + (z / length) * t) *
          caution -
        reachOfSquare
      if (free < pixel) {
        starts[at] = t
        break
      }
      t += free
    }
  }

  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const right = (column + 0.5 - width / 2) * pixel
      const up = (height / 2 - row - 0.5) * pixel
      let dx = right
      let dy = up * cos - away * sin
      let dz = -up * sin - away * cos
      const length = Math.sqrt(dx * dx + dy * dy + dz * dz)
      dx /= length
      dy /= length
      dz /= length

      // the ground or, far behind, the wall that it turns into
      let r = setting.wall[0]
      let g = setting.wall[1]
      let b = setting.wall[2]
      if (setting.backdrop) {
        const from = (row * width + column) * 3
        r = setting.backdrop.data[from]
        g = setting.backdrop.data[from + 1]
        b = setting.backdrop.data[from + 2]
      }
      const vignette = 1 - 0.16 * ((column / width - 0.42) ** 2 + (row / height - 0.4) ** 2) * 2
      if (dy < 0) {
        const t = -eye[1] / dy
        const x = eye[0] + dx * t
        const z = eye[2] + dz * t
        const far = rise(-reach * 0.9, -reach * 2.6, z)
        const shade = lightAt(light, side, reach, x, z)
        r = mix(setting.ground[0] * shade, r, far)
        g = mix(setting.ground[1] * shade, g, far)
        b = mix(setting.ground[2] * shade, b, far)
      }
      r *= vignette
      g *= vignette
      b *= vignette

      // the object
      const start = starts[Math.floor(row / SQUARE) * across + Math.floor(column / SQUARE)]
      if (start > 0) {
        let t = start
        const end = start + 2 * span + 1
        let near = 1e9
        let nearT = 0
        let hit = false
        for (let step = 0; step < 90 && t < end; step++) {
          const gap = model.distance(eye[0] + dx * t, eye[1] + dy * t, eye[2] + dz * t)
          if (gap < near) {
            near = gap
            nearT = t
          }
          if (gap < pixel * 0.25) {
            hit = true
            break
          }
          t += gap * caution
        }
        const cover = hit ? 1 : clamp(1 - near / pixel)
        if (cover > 0) {
          if (!hit) t = nearT
          const x = eye[0] + dx * t
          const y = eye[1] + dy * t
          const z = eye[2] + dz * t
          const e = Math.max(0.009, pixel)
          const a = model.distance(x + e, y - e, z - e)
          const c = model.distance(x - e, y - e, z + e)
          const f = model.distance(x - e, y + e, z - e)
          const h = model.distance(x + e, y + e, z + e)
          let nx = a - c - f + h
          let ny = -a - c + f + h
          let nz = -a + c - f + h
          const size = Math.sqrt(nx * nx + ny * ny + nz * nz) || 1
          nx /= size
          ny /= size
          nz /= size
          const normal: Colour = [nx, ny, nz]
          const surface = model.surface(x, y, z, normal)
          ;[nx, ny, nz] = normal

          const key = clamp(nx * -0.62 + ny * 0.42 + nz * 0.66 + 0.22, 0, 1.2) / 1.22
          const fill = clamp(nx * 0.75 + ny * 0.1 + nz * 0.5 + 0.25) / 1.25
          const sky = 0.5 + 0.5 * ny
          const open = clamp(
            0.35 + (0.65 * model.distance(x + nx * 0.14, y + ny * 0.14, z + nz * 0.14)) / 0.13,
          )
          const bounce = clamp(-ny) * 0.24 + rise(0.35, 0, y) * 0.05
          const diffuse = (0.9 * key + 0.2 * fill + 0.16 * sky + bounce) * open + (surface.glow ?? 0)

          const facing = dx * nx + dy * ny + dz * nz
          const mirror = room(dx - 2 * facing * nx, dy - 2 * facing * ny, dz - 2 * facing * nz)
          const metal = surface.metal ?? 0
          const edge = (1 - clamp(-facing)) ** 5
          const shine = surface.gloss * (0.045 + 0.5 * edge * (1 - metal)) * mirror * (0.4 + 0.6 * open)
          const [cr, cg, cb] = surface.colour
          const tint = metal * surface.gloss * 0.42 * mirror * open
          const or = cr * (diffuse * (1 - metal * 0.35) + tint) + 255 * shine * (1 - metal)
          const og = cg * (diffuse * (1 - metal * 0.35) + tint) + 252 * shine * (1 - metal)
          const ob = cb * (diffuse * (1 - metal * 0.35) + tint) + 246 * shine * (1 - metal)
          r = mix(r, or, cover)
          g = mix(g, og, cover)
          b = mix(b, ob, cover)
        }
      }
      const grain = (cloud(column * 0.137, row * 0.119) - 0.5) * 2.4
      const at = (row * width + column) * 3
      data[at] = film(r + grain)
      data[at + 1] = film(g + grain)
      data[at + 2] = film(b + grain)
    }
  }
  return picture
}

/** Lights fade out softly in place of clipping. */
const film = (value: number) =>
  value <= 0 ? 0 : value < 205 ? value : 205 + 50 * (1 - Math.exp(-(value - 205) / 50))

/** The outline of a turned piece: radius and height from the foot to the lip. */
export type Outline = [number, number][]

export interface Turned {
  distance(radius: number, y: number): number
  /** Way along the outside from the foot, 0 to 1, for a height. */
  along(y: number): number
  radius: number
  top: number
  length: number
}

function curve(points: Outline, parts = 7): Outline {
  const drawn: Outline = []
  for (let at = 0; at < points.length - 1; at++) {
    const a = points[Math.max(0, at - 1)]
    const b = points[at]
    const c = points[at + 1]
    const d = points[Math.min(points.length - 1, at + 2)]
    for (let part = 0; part < parts; part++) {
      const t = part / parts
      const one = (i: 0 | 1) =>
        0.5 *
        (2 * b[i] +
          (c[i] - a[i]) * t +
          (2 * a[i] - 5 * b[i] + 4 * c[i] - d[i]) * t * t +
          (3 * b[i] - a[i] - 3 * c[i] + d[i]) * t * t * t)
      drawn.push([Math.max(0.004, one(0)), one(1)])
    }
  }
  drawn.push(points[points.length - 1])
  return drawn
}

const bodies = new WeakMap<Outline, Turned>()

/** A piece is shown again and again, and its outline always comes with the same wall. */
export function turned(points: Outline, ...form: [wall?: number, floor?: number, closed?: boolean]): Turned {
  let body = bodies.get(points)
  if (!body) bodies.set(points, (body = shaped(points, ...form)))
  return body
}

/** Distances to a turned body, read from a grid that is filled once. */
function shaped(points: Outline, wall = 0.035, floor = 0.06, closed = false): Turned {
  const outside = curve(points)
  const top = outside[outside.length - 1][1]
  const radius = Math.max(...outside.map(([r]) => r))
  // the inside keeps its distance to the outside on steep necks and on flat dishes alike
  const inside = closed
    ? []
    : outside
        .map(([r, y], at): [number, number] => {
          const [ar, ay] = outside[Math.max(0, at - 1)]
          const [br, by] = outside[Math.min(outside.length - 1, at + 1)]
          const long = Math.hypot(br - ar, by - ay)
          return [Math.max(0.003, r - (wall * (by - ay)) / long), y + (wall * (br - ar)) / long]
        })
        .filter(([, y]) => y > floor)
        .reverse()
  const ring: Outline = [[0, 0.012], [outside[0][0] * 0.86, 0.012], [outside[0][0] * 0.9, 0], ...outside]
  ring.push(...inside, [0, closed ? top : floor])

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
      let least = 1e9
      let within = false
      for (let at = 0; at < ring.length; at++) {
        const [ax, ay] = ring[at]
        const [bx, by] = ring[(at + 1) % ring.length]
        if (ay > y !== by > y && x < ((bx - ax) * (y - ay)) / (by - ay) + ax) within = !within
        if (ax === 0 && bx === 0) continue
        const ex = bx - ax
        const ey = by - ay
        const part = clamp(((x - ax) * ex + (y - ay) * ey) / (ex * ex + ey * ey || 1))
        const gx = x - ax - ex * part
        const gy = y - ay - ey * part
        const gap = gx * gx + gy * gy
        if (gap < least) least = gap
      }
      grid[row * (columns + 1) + column] = (within ? -1 : 1) * Math.sqrt(least)
    }
  }

  const ways = new Float32Array(257)
  let length = 0
  const passed = outside.map(([r, y], at) => {
    if (at) length += Math.hypot(r - outside[at - 1][0], y - outside[at - 1][1])
    return length
  })
  for (let at = 0, step = 0; at <= 256; at++) {
    const y = (at / 256) * top
    while (step < outside.length - 2 && outside[step + 1][1] < y) step++
    const [, y0] = outside[step]
    const [, y1] = outside[step + 1]
    ways[at] = mix(passed[step], passed[step + 1], clamp((y - y0) / (y1 - y0 || 1))) / length
  }

  return {
    radius,
    top,
    length,
    along(y) {
      const place = clamp(y / top) * 255.999
      const at = place | 0
      return mix(ways[at], ways[at + 1], place - at)
    },
    distance(x, y) {
      const px = (x / reachX) * columns
      const py = ((y + margin) / reachY) * rows
      const cx = clamp(px, 0, columns - 0.001)
      const cy = clamp(py, 0, rows - 0.001)
      const x0 = cx | 0
      const y0 = cy | 0
      const at = y0 * (columns + 1) + x0
      const fx = cx - x0
      const near = grid[at] + (grid[at + 1] - grid[at]) * fx
      const far = grid[at + columns + 1] + (grid[at + columns + 2] - grid[at + columns + 1]) * fx
      const gap = near + (far - near) * (cy - y0)
      if (cx === px && cy === py) return gap
      return (
        Math.max(gap, 0) * 0.7 + Math.hypot(((px - cx) / columns) * reachX, ((py - cy) / rows) * reachY) * 0.7
      )
    },
  }
}
