/** Photographs of rooms that nobody has built: boxes and balls in the light of a window and of lamps. */
import sharp from 'sharp'

/**
 * Serves for points, directions, colours and light alike. In points and directions, y points up,
 * and a camera with no turn looks towards negative z.
 */
type Three = [x: number, y: number, z: number]

export interface Picture {
  /**
   * Three bytes per pixel, row by row from the top and without padding; colourAt computes its
   * offsets from that, so an alpha channel would shift all the pixels.
   */
  data: Buffer
  width: number
  height: number
}

interface Look {
  /**
   * A share of reflected light per channel in linear terms, not a screen value: the gamma curve is
   * applied only at the end of photographRoom.
   */
  colour: Three
  /** Hangs on the side that faces the viewer, or that faces into the room. */
  picture?: Picture
  grain?: boolean
}

/** A box from one corner to the opposite one; a ball has the same number three times. */
export interface Body extends Look {
  /**
   * Must hold the lower number on each axis, since the radius of a ball and the place on a picture
   * are computed as to minus from.
   */
  from: Three
  to: Three
  ball?: boolean
}

/** A level rectangle that shines: a lamp below the ceiling, or a window in the left wall. */
interface Lamp {
  from: Three
  to: Three
  /**
   * A non-zero y marks a level lamp, and lit chooses its formula for the area by that.
   */
  normal: Three
  power: Three
}

const dot = (a: Three, b: Three) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2]
const along = (a: Three, b: Three, t: number): Three => [a[0] + b[0] * t, a[1] + b[1] * t, a[2] + b[2] * t]
const unit = (a: Three): Three => {
  const size = Math.sqrt(dot(a, a))
  return [a[0] / size, a[1] / size, a[2] / size]
}

/**
 * A fixed start makes a run repeatable. The sequence goes on from one photograph to the next, so
 * the noise in a picture depends on what was rendered before it.
 */
let seed = 7
const chance = () => {
  // The product stays below 2 ** 53 and is therefore exact, and the shift keeps its lowest 32
  // bits. The first call turns 7 into 1025555898, which returns about 0.239. The result can be 0
  // but never 1.
  seed = (seed * 1664525 + 1013904223) >>> 0
  return seed / 4294967296
}

interface Hit {
  t: number
  body: Body
  normal: Three
}

/** The bodies' corners side by side: rays by the million ask for them. */
let corners = new Float64Array()
let furniture: Body[] = []

/**
 * Must run before any ray is cast. Both lists keep the same order, with seven numbers per body in
 * corners, so offset 14 belongs to furniture[2]. They are shared by the whole module, which means
 * one room at a time.
 */
function furnish(bodies: Body[]) {
  furniture = bodies
  corners = Float64Array.from(bodies.flatMap(({ from, to, ball }) => [...from, ...to, ball ? 1 : 0]))
}

/**
 * Further results of met, next to its return value: the distance, and the axis of the box face
 * that was struck. The next call overwrites them, so read them at once.
 */
let nearest = 0
let side = 0

/** The place of the body that a ray meets first, or -1. */
function met(eye: Three, way: Three, most: number): number {
  const [ex, ey, ez] = eye
  const [wx, wy, wz] = way
  const [ix, iy, iz] = [1 / wx, 1 / wy, 1 / wz]
  let found = -1
  nearest = most
  for (let at = 0; at < corners.length; at += 7) {
    if (corners[at + 6]) {
      const radius = (corners[at + 3] - corners[at]) / 2
      const x = ex - corners[at] - radius
      const y = ey - corners[at + 1] - radius
      const z = ez - corners[at + 2] - radius
      // Solves the quadratic equation for a ball, which requires way to have length 1. For a ball
      // of radius 1 whose centre lies 5 ahead, b is -5 and rest is 25 - 25 + 1 = 1, so t is 4.
      // Only the nearer crossing counts.
      const b = x * wx + y * wy + z * wz
      const rest = b * b - x * x - y * y - z * z + radius * radius
      if (rest <= 0) continue
      const t = -b - Math.sqrt(rest)
      if (t > 1e-4 && t < nearest) {
        nearest = t
        found = at
      }
      continue
    }
    const x0 = (corners[at] - ex) * ix
    const x1 = (corners[at + 3] - ex) * ix
    const y0 = (corners[at + 1] - ey) * iy
    const y1 = (corners[at + 4] - ey) * iy
    const z0 = (corners[at + 2] - ez) * iz
    const z1 = (corners[at + 5] - ez) * iz
    const x = x0 < x1 ? x0 : x1
    const y = y0 < y1 ? y0 : y1
    const z = z0 < z1 ? z0 : z1
    // The ray is inside the box once it has passed the entry planes of all three axes, so the
    // latest entry counts.
    const near = x > y ? (x > z ? x : z) : y > z ? y : z
    // An entry behind the eye is dropped, so a box that surrounds the eye is invisible. Walls have
    // to be separate bodies, not one big box.
    if (near <= 1e-4 || near >= nearest) continue
    const fx = x0 < x1 ? x1 : x0
    const fy = y0 < y1 ? y1 : y0
    const fz = z0 < z1 ? z1 : z0
    // Leaving on one axis before entering on another means that the ray passes by.
    if (near >= fx || near >= fy || near >= fz) continue
    nearest = near
    side = near === x ? 0 : near === y ? 1 : 2
    found = at
  }
  return found
}

function hitOf(eye: Three, way: Three): Hit | undefined {
  const at = met(eye, way, 1e9)
  if (at < 0) return undefined
  const body = furniture[at / 7]
  const normal: Three = [0, 0, 0]
  if (body.ball) {
    const spot = along(eye, way, nearest)
    const radius = (body.to[0] - body.from[0]) / 2
    for (let i = 0; i < 3; i++) normal[i] = (spot[i] - body.from[i] - radius) / radius
  } else normal[side] = way[side] > 0 ? -1 : 1
  return { t: nearest, body, normal }
}

function colourAt({ colour, picture, grain, from, to }: Body, at: Three, normal: Three): Three {
  if (picture && (normal[2] > 0.5 || Math.abs(normal[0]) > 0.5)) {
    const i = normal[2] > 0.5 ? 0 : 2
    const across = (at[i] - from[i]) / (to[i] - from[i])
    const x = Math.floor((normal[0] < -0.5 ? 1 - across : across) * (picture.width - 1))
    const y = Math.floor((1 - (at[1] - from[1]) / (to[1] - from[1])) * (picture.height - 1))
    const place = (y * picture.width + x) * 3
    // Turns screen values into linear light: a byte of 128 becomes about 0.22.
    return [0, 1, 2].map((part) => (picture.data[place + part] / 255) ** 2.2) as Three
  }
  if (!grain) return colour
  // boards run away from the viewer
  const board = Math.floor(at[0] / 0.19)
  // Each board is cut into lengths of 1.7, shifted by 0.37 of a length from board to board so that
  // the joints don't line up. The shade of a piece lies between 0.86 and 1.06.
  const shade = 0.86 + 0.2 * Math.abs(Math.sin(board * 12.9 + Math.floor(at[2] / 1.7 + board * 0.37) * 4.1))
  const seam = Math.abs(at[0] / 0.19 - board - 0.5) > 0.485 ? 0.7 : 1
  return along([0, 0, 0], colour, shade * seam)
}

/** Some way into the open half above a surface, more often straight up. */
function scattered(normal: Three): Three {
  // Adding an even random point on a sphere to the normal favours steep directions in proportion
  // to their cosine. That is why lit adds bounced light without a cosine factor. The 1e-5 keeps
  // unit from dividing by zero when the two cancel out.
  const turn = 2 * Math.PI * chance()
  const height = 2 * chance() - 1
  const flat = Math.sqrt(1 - height * height)
  return unit([
    normal[0] + flat * Math.cos(turn) + 1e-5,
    normal[1] + flat * Math.sin(turn) + 1e-5,
    normal[2] + height + 1e-5,
  ])
}

function lit(lamps: Lamp[], at: Three, normal: Three, bounces: number): Three {
  const light: Three = [0, 0, 0]
  // Starts slightly off the surface, so that rays don't strike the body they leave.
  const start = along(at, normal, 1e-3)
  for (const { from, to, normal: facing, power } of lamps) {
    // A new point on the lamp for each call gives soft shadows once the samples are averaged.
    const spot = from.map((low, i) => low + (to[i] - low) * chance()) as Three
    const way: Three = [spot[0] - start[0], spot[1] - start[1], spot[2] - start[2]]
    const far = Math.sqrt(dot(way, way))
    const to1 = unit(way)
    const share = dot(normal, to1) * -dot(facing, to1)
    // The ray ends 0.01 before the lamp, so a body that represents the lamp itself casts no
    // shadow.
    if (dot(normal, to1) <= 0 || share <= 0 || met(start, to1, far - 0.01) >= 0) continue
    // An upright lamp is flat in x or in z, so one of the two differences is 0 and their sum is
    // its width.
    const area = facing[1]
      ? (to[0] - from[0]) * (to[2] - from[2])
      : (to[1] - from[1]) * (to[2] - from[2] + to[0] - from[0])
    const strength = (share * area) / (Math.PI * far * far)
    for (let i = 0; i < 3; i++) light[i] += power[i] * strength
  }
  if (bounces) {
    const way = scattered(normal)
    const hit = hitOf(start, way)
    if (hit) {
      const next = along(start, way, hit.t)
      // Overwrites nearest and side, but hit already holds its own distance and normal.
      const more = lit(lamps, next, hit.normal, bounces - 1)
      const colour = colourAt(hit.body, next, hit.normal)
      for (let i = 0; i < 3; i++) light[i] += more[i] * colour[i]
    }
  }
  return light
}

/** Evens out what chance has left in the light, but not over edges. */
function calmed(light: Float32Array, spots: Float32Array, width: number, height: number, step: number) {
  // Written to a new array, because neighbours still need the old values.
  const calm = new Float32Array(light.length)
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const at = y * width + x
      let sum = 0
      const total = [0, 0, 0]
      for (let dy = -2; dy <= 2; dy++)
        for (let dx = -2; dx <= 2; dx++) {
          const nx = x + dx * step
          const ny = y + dy * step
          if (nx < 0 || ny < 0 || nx >= width || ny >= height) continue
          const other = ny * width + nx
          let gap = 0
          // where the surface faces, and how far it lies from this one's level
          for (let i = 0; i < 3; i++) gap += Math.abs(spots[at * 6 + i] - spots[other * 6 + i]) * 4
          let level = 0
          for (let i = 0; i < 3; i++)
            level += spots[at * 6 + i] * (spots[at * 6 + 3 + i] - spots[other * 6 + 3 + i])
          // Similar neighbours count most. At a right angle between two walls, gap is 8 and the
          // weight falls below 0.001; a surface 0.1 higher or lower keeps about 5 percent. The
          // pixel itself weighs 1, so sum is never 0.
          const weight = Math.exp(-gap - Math.abs(level) * 30) / (1 + dx * dx + dy * dy)
          sum += weight
          for (let i = 0; i < 3; i++) total[i] += light[other * 3 + i] * weight
        }
      for (let i = 0; i < 3; i++) calm[at * 3 + i] = total[i] / sum
    }
  return calm
}

export interface Room {
  bodies: Body[]
  lamps: Lamp[]
  eye: Three
  /** How far the camera looks to the right and down. */
  turn: number
  tilt: number
}

export function photographRoom({ bodies, lamps, eye, turn, tilt }: Room, width: number, height: number) {
  // The picture plane is 1.25 wide at distance 1, a horizontal view of about 64 degrees.
  const [samples, wide] = [14, 1.25]
  furnish(bodies)
  let light = new Float32Array(width * height * 3)
  const spots = new Float32Array(width * height * 6)
  // Colours are kept apart from light, so smoothing the light doesn't blur pictures or wood grain.
  const colours = new Float32Array(width * height * 3)
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const at = y * width + x
      const right = ((x + 0.5) / width - 0.5) * wide
      const up = (((height / 2 - y - 0.5) / width) * wide - tilt) as number
      const way = unit([right * Math.cos(turn) + Math.sin(turn), up, right * Math.sin(turn) - Math.cos(turn)])
      const hit = hitOf(eye, way)
      if (!hit) continue
      const spot = along(eye, way, hit.t)
      spots.set([...hit.normal, ...spot], at * 6)
      colours.set(colourAt(hit.body, spot, hit.normal), at * 3)
      // Lamps aren't bodies and can't be hit. A body within 0.03 of a lamp's rectangle is drawn as
      // glowing instead.
      const shines = lamps.some(({ from, to }) =>
        spot.every((part, i) => part > from[i] - 0.03 && part < to[i] + 0.03),
      )
      for (let sample = 0; sample < samples; sample++) {
        const part = shines ? ([3, 3, 3] as Three) : lit(lamps, spot, hit.normal, 3)
        for (let i = 0; i < 3; i++) light[at * 3 + i] += part[i] / samples
      }
    }
  // The growing distance between the pixels sampled, 1, 2 and then 4, reaches 14 pixels away with
  // only 25 lookups per pass.
  for (const step of [1, 2, 4]) light = calmed(light, spots, width, height, step)
  const bytes = Buffer.alloc(width * height * 3)
  for (let i = 0; i < bytes.length; i++) {
    // A value of 1 ends up at about 209 of 255, and full white is reached near 2.
    const value = light[i] * colours[i] * 1.15
    // bright parts fade out softly, as on film
    bytes[i] = 255 * Math.min(1, ((value * (1 + value / 9)) / (1 + value * 0.72)) ** (1 / 2.2))
  }
  return sharp(bytes, { raw: { width, height, channels: 3 } })
}
