/*
 * Draws a museum room by sending rays from a fixed eye point just inside the entrance. `hall`
 * picks a design by its seed, waits for `hang` to paint and place the works, and then calls `look`
 * four times per pixel. `look` finds the surface a ray meets: a part of the bench, a wall, which
 * `onWall` colours, the ceiling, or the floor, from which it calls itself for the reflection.
 * Positions along a wall run across the room for the wall ahead, and from the entrance inwards for
 * the side walls.
 */
import { paint } from './styles'
import { clamp, cloud, mix, rise } from './noise'
import { blank, raw, type Picture } from './picture'
import { Chance } from './random'
import type { Colour } from './studio'

/** A room of a museum, seen from its entrance; lengths are metres. */
interface Hall {
  wall: Colour
  floor: Colour
  manner: string
  /** How many works hang on the wall ahead, and on each side. */
  ahead: number
  beside: number
}

const halls: Hall[] = [
  { wall: [214, 207, 194], floor: [92, 70, 52], manner: 'ink', ahead: 1, beside: 3 },
  { wall: [58, 78, 74], floor: [62, 54, 46], manner: 'oil', ahead: 1, beside: 2 },
  { wall: [226, 223, 216], floor: [120, 116, 110], manner: 'print', ahead: 3, beside: 3 },
  { wall: [52, 64, 86], floor: [54, 46, 42], manner: 'calligraphy', ahead: 1, beside: 2 },
  { wall: [112, 46, 40], floor: [58, 40, 30], manner: 'oil', ahead: 3, beside: 2 },
  { wall: [188, 178, 158], floor: [70, 62, 54], manner: 'calligraphy', ahead: 3, beside: 2 },
  { wall: [74, 70, 66], floor: [48, 44, 42], manner: 'ink', ahead: 3, beside: 3 },
  { wall: [150, 164, 158], floor: [104, 84, 62], manner: 'print', ahead: 1, beside: 2 },
]

/** Half the width, height and length of the room. */
const [SIDE, HIGH, LONG] = [3.6, 4.1, 9]
const EYE = 1.62
const FRAME = 0.045
/**
 * Frame and mat share one band around the work: the frame is its outer 4.5 cm, and the mat shows
 * in the 5.5 cm left inside it.
 */
const MAT = 0.1

interface Hung {
  /** Middle on its wall: along it, and up. */
  along: number
  up: number
  wide: number
  high: number
  work: Picture
}

type Walls = Record<'ahead' | 'left' | 'right', Hung[]>

async function hang({ manner, ahead, beside }: Hall, seed: number, width: number): Promise<Walls> {
  // Numbers are handed out while the arrays are built, not when a painting is ready, so the works
  // stay in a fixed order: ahead, left, right.
  let number = seed * 5 + new Chance(`hall-${seed}`).whole(0, 4)
  const row = async (count: number, from: number, to: number, room: number): Promise<Hung[]> =>
    Promise.all(
      Array.from({ length: count }, async (_, place) => {
        const work = await paint(`${manner}-${number++}`, Math.min(width, 420))
        // The tighter of two limits sets the scale, which keeps the proportions: `room` metres in
        // width, and in height 2 m for a single work or 1.55 m in a row.
        const scale = Math.min(room / work.width, (count === 1 ? 2 : 1.55) / work.height)
        return {
          along: from + ((place + 0.5) * (to - from)) / count,
          up: 1.72,
          wide: work.width * scale,
          high: work.height * scale,
          work,
        }
      }),
    )
  // Length of wall per work, matching the stretch from 2 to 8.6 m used below: 6.6 / 3 = 2.2 m, of
  // which a work fills at most 62%, or 1.36 m.
  const side = (LONG - 2.4) / beside
  return {
    ahead: await row(ahead, -SIDE, SIDE, ahead === 1 ? 3.4 : 1.5),
    left: await row(beside, 2, LONG - 0.4, side * 0.62),
    right: await row(beside, 2, LONG - 0.4, side * 0.62),
  }
}

const scaled = ([red, green, blue]: Colour, by: number): Colour => [red * by, green * by, blue * by]
const blend = (one: Colour, other: Colour, part: number): Colour => [
  mix(one[0], other[0], part),
  mix(one[1], other[1], part),
  mix(one[2], other[2], part),
]

/** A point of a wall: the lamp of each work throws a pool of light, in which it hangs framed. */
function onWall(hung: Hung[], wall: Colour, along: number, up: number): Colour {
  let light = 0.36 + 0.1 * rise(0, HIGH, up)
  for (const { along: middle, up: height, wide, high } of hung) {
    // Distances beyond the outer edge of the frame, negative inside it. The work itself begins
    // where both have fallen to -MAT.
    const dx = Math.abs(along - middle) - wide / 2 - MAT
    const dy = Math.abs(up - height) - high / 2 - MAT
    if (dx < 0 && dy < 0) {
      const edge = Math.max(dx, dy)
      const lit = 1.02 - 0.16 * rise(0.4, -0.6, (up - height) / high)
      if (edge > -FRAME) return scaled([54, 40, 30], lit * (edge > -FRAME / 3 ? 0.6 : 1))
      if (edge > -MAT) return scaled([240, 236, 226], lit * (edge < -MAT + 0.012 ? 0.8 : 0.97))
      const { work } = hung.find((one) => one.along === middle)!
      // Stopping at 0.999 keeps the index inside the picture: 0.999 * 420 rounds down to 419, the
      // last pixel of a row.
      const x = clamp((along - middle) / wide + 0.5, 0, 0.999)
      const y = clamp(0.5 - (up - height) / high, 0, 0.999)
      const at = (Math.floor(y * work.height) * work.width + Math.floor(x * work.width)) * 3
      return scaled([work.data[at], work.data[at + 1], work.data[at + 2]], lit)
    }
    const spread = wide * 0.5 + 0.55
    const pool = Math.exp(
      -(((along - middle) / spread) ** 2) - ((up - height - 0.25) / (high * 0.5 + 0.85)) ** 2,
    )
    light += 0.82 * pool
    // the frame stands off the wall: its shadow falls down
    const below = Math.hypot(Math.max(0, dx), Math.max(0, Math.abs(up - height + 0.07) - high / 2 - MAT))
    // Right at the frame's shifted outline the light gathered so far is halved; 7 cm away it still
    // loses 18%.
    light *= 1 - 0.5 * Math.exp(-below / 0.07)
  }
  const skirting = up < 0.12 ? 0.72 : 1
  return scaled(wall, light * skirting * mix(0.97, 1.03, cloud(along * 0.31, up * 0.31)))
}

const BENCH = { x: 0.95, low: 0.36, top: 0.46, near: 4.5, far: 5.05 }

/** How far a ray goes until it meets a box; nothing when it misses. */
function boxAt(from: Colour, way: Colour, low: Colour, high: Colour): number | undefined {
  // The ray is in the box where its spans between the three pairs of faces overlap. As `near`
  // starts at 0, a box behind the ray is a miss, and so is one in which the ray starts.
  let near = 0
  let far = 1e9
  for (const axis of [0, 1, 2]) {
    const one = (low[axis] - from[axis]) / way[axis]
    const other = (high[axis] - from[axis]) / way[axis]
    near = Math.max(near, Math.min(one, other))
    far = Math.min(far, Math.max(one, other))
  }
  return near < far && near > 0.001 ? near : undefined
}

/**
 * The seat, then two legs 6 cm thick. The offsets 0.12 and 0.18 differ by that thickness, so both
 * legs stand 12 cm in from their end.
 */
const benchParts: [Colour, Colour][] = [
  [
    [-BENCH.x, BENCH.low, BENCH.near],
    [BENCH.x, BENCH.top, BENCH.far],
  ],
  ...[-BENCH.x + 0.12, BENCH.x - 0.18].map((x): [Colour, Colour] => [
    [x, 0, BENCH.near + 0.06],
    [x + 0.06, BENCH.low, BENCH.far - 0.06],
  ]),
]

const BLUR = [-2, -1, 0, 1, 2]

function look(walls: Walls, hall: Hall, from: Colour, way: Colour, again = true): Colour {
  const { wall, floor } = hall
  const [x, y, z] = from
  const [dx, dy, dz] = way
  // Only the plane the ray heads towards matters on each axis, and 1e9 stands for one it never
  // reaches. The entrance has no wall; both callers send rays with a positive `dz`.
  const sideways = dx ? ((dx > 0 ? SIDE : -SIDE) - x) / dx : 1e9
  const upright = dy ? ((dy > 0 ? HIGH : 0) - y) / dy : 1e9
  const ahead = dz > 0 ? (LONG - z) / dz : 1e9
  // `Math.min` returns one of its arguments unchanged, so the exact comparisons with `reach` below
  // can tell which surface was met.
  const reach = Math.min(sideways, upright, ahead)

  for (const [low, high] of benchParts) {
    const met = boxAt(from, way, low, high)
    if (met === undefined || met > reach) continue
    const height = y + dy * met
    return scaled([96, 70, 50], height > BENCH.top - 0.004 ? 1.02 : height > BENCH.low ? 0.5 : 0.26)
  }

  const px = x + dx * reach
  const py = y + dy * reach
  const pz = z + dz * reach
  if (reach === ahead) return onWall(walls.ahead, wall, px, py)
  if (reach === sideways) return onWall(dx < 0 ? walls.left : walls.right, wall, pz, py)
  if (dy > 0) {
    // Two rails run 2.2 m either side of the middle, with a lamp every 1.4 m: at 0.2, 1.6, 3 m and
    // so on.
    const rail = Math.abs(Math.abs(px) - 2.2)
    const lamp = Math.hypot(rail, ((pz + 0.5) % 1.4) - 0.7)
    const glow = Math.exp(-((lamp / 0.09) ** 2)) * 235 + Math.exp(-lamp / 0.25) * 26
    const ground = scaled(wall, rail < 0.035 ? 0.08 : 0.2)
    return [ground[0] + glow, ground[1] + glow * 0.92, ground[2] + glow * 0.78]
  }
  // boards run ahead; light from the walls lies on them
  const board = Math.floor(px / 0.16)
  // The board's number shifts the noise, so the grain breaks off at each seam instead of running
  // across the boards.
  const grain = mix(0.9, 1.06, cloud(board * 0.37 + px * 0.8, pz * 0.11 + board * 0.19))
  const seam = Math.abs(px / 0.16 - board - 0.5) > 0.485 ? 0.82 : 1
  // Distance on the floor from the bench's footprint; it is zero beneath the bench, where the
  // light drops to 45%.
  const shade = Math.hypot(
    Math.max(0, Math.abs(px) - BENCH.x + 0.1),
    Math.max(0, BENCH.near - pz, pz - BENCH.far),
  )
  const light =
    (0.42 + 0.3 * rise(1.2, SIDE, Math.abs(px)) + 0.22 * rise(5, LONG, pz)) *
    (1 - 0.55 * Math.exp(-shade / 0.16))
  const plain = scaled(floor, light * grain * seam)
  if (!again) return plain
  // Near 0 when looking straight down and near 1 along the floor, so reflections grow with
  // distance: 0.8 gives a share of 0.06 + 0.3 * 0.512 = 0.21.
  const slant = 1 - Math.abs(dy) / Math.hypot(dx, dy, dz)
  // a waxed floor blurs what it shows
  const mirrored: Colour = [0, 0, 0]
  for (const turn of BLUR) {
    const way: Colour = [dx + turn * 0.014, -dy * (1 + turn * 0.03), dz]
    const seen = look(walls, hall, [px, 0.001, pz], way, false)
    for (const part of [0, 1, 2]) mirrored[part] += seen[part] / BLUR.length
  }
  return blend(plain, mirrored, 0.06 + 0.3 * slant ** 3)
}

const FINEST = 1200

/** The hall of a museum, 3 : 2. */
export async function hall(seed: number, width: number): Promise<Picture> {
  // Seeds wrap round the list, so 10 takes the third room. A negative or fractional seed would
  // find no entry.
  const design = halls[seed % halls.length]
  const walls = await hang(design, seed, width)
  // Each pixel costs four rays, and each ray that ends on the floor five more, so wider pictures
  // are enlarged from this size.
  const fine = Math.min(width, FINEST)
  const picture = blank(fine, Math.round((fine * 2) / 3))
  const { height, data } = picture
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < fine; column++) {
      const sum = [0, 0, 0]
      for (const [right, down] of [
        [0.25, 0.25],
        [0.75, 0.75],
        [0.25, 0.75],
        [0.75, 0.25],
      ]) {
        const across = ((column + right) / fine - 0.5) * 1.5
        // Rows count downwards while `up` grows upwards, hence the subtraction; 0.02 tilts the
        // view slightly up.
        const up = 0.5 - (row + down) / height + 0.02
        const seen = look(walls, design, [0.25, EYE, 0.2], [across, up, 1.02])
        for (const part of [0, 1, 2]) sum[part] += seen[part]
      }
      const at = (row * fine + column) * 3
      const corner = 1 - 0.16 * Math.hypot(column / fine - 0.5, row / height - 0.5)
      for (const part of [0, 1, 2]) data[at + part] = clamp((sum[part] / 4) * corner, 0, 255)
    }
  }
  if (fine === width) return picture
  const tall = Math.round((width * 2) / 3)
  return { width, height: tall, data: await raw(picture).resize(width, tall).raw().toBuffer() }
}
