import { clamp, cloud, mix, rise } from './noise'
import { paintOver } from './paint'
import { paste, raw, svg, type Picture } from './picture'
import { Chance } from './random'
import { ellipsoid, join, rod } from './sdfShapes'
import { portraitTraits, type Sitter } from './portraitTraits'
import { photograph, type Colour } from './studio'

interface Place {
  /** In place of the wall. */
  backdrop?: Picture
  /** How far right of the middle, in heights of a head. */
  aside?: number
  /** 1: alone in the picture. */
  zoom?: number
}

/** Of the shoulders towards the head. */
const LIFT = 0.16

const carve = (a: number, b: number, soft: number) => -join(-a, b, soft)
const shaded = (colour: Colour, light: number) => colour.map((value) => value * light) as Colour
const brightnessOf = ([red, green, blue]: Colour) => red * 0.3 + green * 0.59 + blue * 0.11
const between = (one: Colour, other: Colour, part: number) =>
  one.map((value, i) => mix(value, other[i], part)) as Colour

/** Somebody before the painter's eye, at first alone in front of a wall. */
function sit(seed: number, size: number, wanted: Partial<Sitter>, place: Place = {}): Picture {
  const chance = new Chance(`portrait-${seed}`)
  const hair =
    wanted.hair ??
    chance.pick<Sitter['hair']>(['short', 'short', 'bun', 'long', 'bob', 'bald', 'hat', 'long'])
  const woman = hair === 'bun' || hair === 'long' || hair === 'bob'
  const bearded = !woman && chance.chance(hair === 'bald' ? 0.8 : 0.35)
  const beard = wanted.beard ?? (bearded ? (seed % 2 ? 'long' : 'short') : 'none')
  const grey = wanted.grey ?? (bearded || chance.chance(0.2))
  const glasses = wanted.glasses ?? chance.chance(0.22)
  const skin = chance.pick<Colour>([
    [226, 182, 150],
    [214, 168, 134],
    [232, 192, 162],
  ])
  const locks: Colour = grey
    ? [172, 168, 163]
    : chance.pick<Colour>([
        [40, 34, 33],
        [56, 41, 33],
        [34, 33, 38],
      ])
  const robe =
    wanted.robe ??
    chance.pick<Colour>([
      [58, 76, 102],
      [122, 62, 52],
      [206, 200, 186],
      [78, 96, 82],
      [62, 59, 62],
      [158, 130, 90],
      [98, 82, 100],
      [126, 150, 156],
    ])
  const wall =
    wanted.wall ??
    chance.pick<Colour>([
      [182, 164, 134],
      [134, 150, 150],
      [170, 126, 104],
      [122, 132, 116],
      [104, 116, 132],
      [198, 188, 170],
      [158, 116, 108],
    ])
  const dress = wanted.dress ?? (seed % 3 ? 'robe' : 'jacket')
  const turn = chance.between(0.18, 0.42) * (chance.chance(0.5) ? 1 : -1)
  const c = Math.cos(turn)
  const s = Math.sin(turn)
  const shift = chance.next()
  const parting = turn > 0 ? 0.08 : -0.08

  const flesh = (x: number, y: number, z: number) => {
    const side = Math.abs(x)
    let gap = join(
      ellipsoid(x, y - 1.73, z + 0.04, 0.295, 0.31, 0.34),
      ellipsoid(x, y - 1.53, z - 0.06, woman ? 0.226 : 0.24, 0.295, 0.245),
      0.1,
    )
    // the jaw has its corners, and ends above the neck
    gap = join(gap, ellipsoid(side - (woman ? 0.13 : 0.15), y - 1.39, z - 0.03, 0.07, 0.07, 0.1), 0.1)
    gap = join(gap, ellipsoid(x, y - 1.295, z - 0.165, woman ? 0.06 : 0.085, 0.06, 0.08), 0.1)
    gap = join(gap, ellipsoid(side - 0.15, y - 1.52, z - 0.2, 0.07, 0.07, 0.07), 0.09)
    gap = join(gap, rod(side, y, z, [0.04, 1.7, 0.285], [0.17, 1.695, 0.225], 0.03), 0.05)
    gap = carve(gap, ellipsoid(side - 0.112, y - 1.625, z - 0.36, 0.066, 0.038, 0.085), 0.05)
    gap = join(gap, ellipsoid(side - 0.11, y - 1.62, z - 0.243, 0.054, 0.044, 0.05), 0.012)
    gap = join(gap, rod(x, y, z, [0, 1.68, 0.3], [0, 1.5, 0.378], 0.02, woman ? 0.032 : 0.038), 0.04)
    gap = join(gap, ellipsoid(side - 0.036, y - 1.488, z - 0.335, 0.026, 0.022, 0.03), 0.02)
    gap = join(gap, ellipsoid(x, y - 1.378, z - 0.272, 0.085, 0.04, 0.035), 0.08)
    if (hair !== 'long' && hair !== 'bob')
      gap = join(gap, ellipsoid(side - 0.3, y - 1.58, z + 0.02, 0.028, 0.085, 0.055), 0.02)
    return join(gap, rod(x, y, z, [0, 0.86, -0.09], [0, 1.36, -0.07], 0.14, woman ? 0.105 : 0.125), 0.03)
  }
  const strands = (x: number, y: number, z: number) =>
    cloud(Math.atan2(x - parting, z + 0.4) * 0.9 + shift, y * 0.16 + shift)
  const top = (x: number, y: number, z: number) => {
    if (hair === 'bald') return 9
    const lift = (strands(x, y, z) - 0.5) * 0.035
    let gap = ellipsoid(x, y - 1.76, z + 0.06, 0.335, woman ? 0.365 : 0.35, 0.375) - lift
    // the face stays free, and the hair falls to one side
    gap = carve(gap, ellipsoid(x - parting, y - (woman ? 1.53 : 1.54), z - 0.34, 0.275, 0.385, 0.34), 0.03)
    if (hair === 'short' || hair === 'hat') {
      const low = z > -0.02 ? 1.56 : 1.42
      gap = carve(gap, y - low, 0.05)
      gap = carve(gap, ellipsoid(Math.abs(x) - 0.36, y - 1.56, z + 0.01, 0.12, 0.13, 0.1), 0.02)
    }
    if (hair === 'bun')
      gap = join(
        carve(gap, y - 1.46, 0.05),
        ellipsoid(x + parting * 0.4, y - 2.1, z + 0.2, 0.14, 0.12, 0.14) - lift,
        0.03,
      )
    if (hair === 'long' || hair === 'bob') {
      const low = hair === 'long' ? 0.92 : 1.27
      const fall = carve(
        ellipsoid(x, y - 1.42, z + 0.13, 0.35, 0.74, 0.3) - lift,
        ellipsoid(x, y - 1.36, z - 0.3, 0.25, 0.52, 0.36),
        0.04,
      )
      gap = join(gap, carve(fall, y - low, 0.06), 0.05)
    }
    if (hair === 'hat')
      gap = Math.min(
        gap,
        join(
          Math.max(
            Math.hypot(x, z + 0.04) - 0.53,
            Math.abs(y - 1.93 + 0.1 * Math.hypot(x, z + 0.04)) - 0.014,
          ),
          ellipsoid(x, y - 1.96, z + 0.04, 0.33, 0.25, 0.35),
          0.04,
        ),
      )
    return gap
  }
  const cloth = (x: number, wy: number, z: number) => {
    const y = wy - LIFT
    const side = Math.abs(x)
    let gap = rod(side, y, z, [0, 0.66, -0.05], [0.46, 0.63, -0.08], 0.24, 0.2)
    gap = join(gap, ellipsoid(x, y - 0.3, z, 0.6, 0.5, 0.33), 0.12)
    gap = join(gap, rod(side, y, z, [0.1, 1.0, -0.1], [0.36, 0.8, -0.1], 0.07, 0.1), 0.14)
    const ring = Math.hypot(x, (z + 0.055) * 1.05)
    const collar =
      dress !== 'jacket'
        ? Math.max(Math.abs(ring - 0.168) - 0.014, Math.abs(y - 1.005 + 0.06 * z) - 0.085)
        : Math.max(Math.abs(ring - 0.185) - 0.02, Math.abs(y - 0.95 + 0.34 * z) - 0.075)
    // what closes the dress below the collar
    gap = join(gap, rod(x, y, z, [0, 0.76, -0.05], [0, 0.95, -0.062], 0.19, 0.155), 0.05)
    return join(gap, collar, 0.02)
  }
  const chin = (x: number, y: number, z: number) => {
    if (beard === 'none') return 9
    const rough = (cloud(x * 1.7 + shift, y * 0.5) - 0.5) * 0.03
    const jaw = join(
      ellipsoid(x, y - 1.27, z - 0.13, 0.165, 0.125, 0.155),
      rod(Math.abs(x), y, z, [0.06, 1.43, 0.29], [0.1, 1.36, 0.24], 0.018, 0.016),
      0.03,
    )
    const whole =
      beard === 'long' ? join(jaw, rod(x, y, z, [0, 1.2, 0.2], [0, 0.93, 0.24], 0.1, 0.025), 0.08) : jaw
    // the mouth stays free
    return carve(whole - rough, ellipsoid(x, y - 1.385, z - 0.36, 0.075, 0.03, 0.12), 0.015)
  }

  const faceColour = (x: number, y: number, z: number): { colour: Colour; gloss: number } => {
    const side = Math.abs(x)
    let colour = between(
      skin,
      [skin[0], skin[1] - 26, skin[2] - 26],
      0.6 * rise(0.12, 0.02, Math.hypot(side - 0.16, (y - 1.5) * 1.1)),
    )
    colour = between(colour, [196, 130, 110], 0.35 * rise(0.06, 0.01, Math.hypot(x, y - 1.5)))
    if (z < 0.05) return { colour, gloss: 0.07 }
    // eyes: white, iris, lid and lashes
    const ex = (side - 0.112) / 0.05
    const ey = y - 1.618 - 0.004 * ex
    const open = 0.021 * (1 - ex * ex)
    if (Math.abs(ex) < 1 && ey < open && ey > -open * 0.8) {
      const iris = Math.hypot((side - 0.112 - 0.004 * Math.sign(x)) * 1, ey)
      if (Math.hypot(side - 0.118, ey - 0.008) < 0.0055) return { colour: [250, 248, 244], gloss: 0.4 }
      if (iris < 0.0215) return { colour: iris < 0.01 ? [22, 18, 18] : [66, 46, 36], gloss: 0.3 }
      return { colour: [228, 216, 204], gloss: 0.2 }
    }
    if (Math.abs(ex) < 1.12 && Math.abs(ey - open) < 0.0075) return { colour: [62, 44, 38], gloss: 0 }
    if (Math.abs(ex) < 1.05 && Math.abs(ey - open - 0.02) < 0.004) colour = shaded(colour, 0.84)
    // a brow gets thinner outwards
    const brow = Math.abs(y - 1.7 - 0.014 * Math.sin((side - 0.05) * 19))
    const thick = mix(0.017, 0.006, clamp((side - 0.05) / 0.15)) * (woman ? 0.72 : 1)
    if (side > 0.048 && side < 0.2 && brow < thick)
      colour = between(colour, grey ? [150, 144, 138] : shaded(locks, 1.1), 0.82)
    // lips, and the line between them
    const mouth = 0.074 - side
    if (mouth > 0) {
      const line = 1.384 + 0.1 * x * x * 10 * 0.1
      const upper = 0.016 * Math.min(1, mouth * 26) * (side < 0.014 ? 0.82 : 1)
      const lower = 0.02 * Math.min(1, mouth * 20)
      if (y < line + upper && y > line - lower)
        colour = between(
          colour,
          woman ? [178, 76, 72] : [172, 104, 90],
          Math.abs(y - line) < 0.0035 ? 1 : 0.8,
        )
      if (Math.abs(y - line) < 0.0042) colour = shaded(colour, 0.6)
    }
    if (Math.hypot(side - 0.026, (y - 1.474) * 1.4) < 0.012) colour = shaded(colour, 0.62)
    // years leave lines from the nose down and across the forehead
    if (grey && !woman) {
      const fold = Math.abs(side - 0.062 - (1.48 - y) * 0.42)
      if (y < 1.49 && y > 1.37 && fold < 0.006) colour = shaded(colour, 0.84)
      if (side < 0.15 && y > 1.76 && y < 1.88 && Math.abs(((y + x * x * 0.3) % 0.04) - 0.02) < 0.0035)
        colour = shaded(colour, 0.9)
    }
    return { colour, gloss: 0.07 }
  }

  const clothColour = (x: number, wy: number, z: number): Colour => {
    const y = wy - LIFT
    const woven = shaded(robe, 0.86 + 0.26 * cloud(x * 0.5 + shift, y * 0.4))
    if (z < 0) return woven
    if (dress === 'jacket') {
      const deep = (y - 0.36) * 0.3
      const side = Math.abs(x)
      if (side < deep) {
        const isTie = !woman && y < 0.9 && side < 0.035 + (0.9 - y) * 0.03
        return isTie ? shaded(robe, 0.55) : [226, 221, 211]
      }
      if (side < deep + 0.012) return shaded(robe, 0.55)
      if (side < deep + 0.11 - Math.abs(y - 0.74) * 0.12) return shaded(woven, 1.12)
      return woven
    }
    if (dress === 'apron') {
      const side = Math.abs(x)
      const isBib = y < 0.72 && side < 0.235
      const isStrap = y >= 0.72 && Math.abs(side - 0.205 + (y - 0.72) * 0.1) < 0.032
      if (isBib || isStrap) {
        const seam = isBib && (y > 0.7 || side > 0.222) ? 0.8 : 1
        return shaded(brightnessOf(robe) > 120 ? [88, 84, 82] : [196, 186, 166], seam)
      }
    }
    const button = Math.min(...[0.86, 0.7, 0.54].map((at) => Math.hypot(x * 0.55, y - at)))
    if (button < 0.015) return shaded(robe, 1.5)
    return Math.abs(x) < 0.006 || Math.abs(y - 1.07) < 0.008 ? shaded(robe, 0.58) : woven
  }

  const { aside = 0, zoom = 1, backdrop } = place
  return photograph(
    {
      radius: 0.95,
      top: 2.3,
      caution: 0.8,
      distance(wx, y, wz) {
        const x = wx * c - wz * s
        const z = wx * s + wz * c
        // what is nearer than the other end of the body needs no look at that
        const dressed = y < LIFT + 1.1 ? cloth(x, y, z) : 9
        if (dressed < 0.88 - y) return dressed
        const head = Math.min(flesh(x, y, z), top(x, y, z), chin(x, y, z))
        return Math.min(head, dressed < 9 || head < y - LIFT - 1.1 ? dressed : cloth(x, y, z))
      },
      surface(wx, y, wz) {
        const x = wx * c - wz * s
        const z = wx * s + wz * c
        if (top(x, y, z) < 0.01) {
          if (hair === 'hat' && y > 1.8 && Math.hypot(x, z) > 0.05)
            return { colour: Math.abs(y - 1.93) < 0.03 ? [92, 62, 44] : [206, 178, 128], gloss: 0.05 }
          return { colour: shaded(locks, 0.78 + 0.5 * strands(x, y, z)), gloss: 0.2 }
        }
        if (chin(x, y, z) < 0.008)
          return {
            colour: shaded(grey ? [196, 191, 184] : locks, 0.82 + 0.36 * cloud(x * 3, y * 0.4)),
            gloss: 0.04,
          }
        if (cloth(x, y, z) < 0.01) return { colour: clothColour(x, y, z), gloss: 0.04 }
        if (glasses && z > 0.05) {
          const rim = Math.abs(Math.hypot((Math.abs(x) - 0.118) * 0.95, y - 1.612) - 0.074)
          if (rim < 0.0065 || (Math.abs(x) < 0.046 && Math.abs(y - 1.635) < 0.006))
            return { colour: [52, 40, 36], gloss: 0.3 }
        }
        return { ...faceColour(x, y, z), glow: 0.05 }
      },
    },
    size,
    size,
    {
      ground: wall,
      wall,
      backdrop,
      pitch: 0.02,
      fill: 0.8,
      look: { x: -aside, y: 1.46 + (1 / zoom - 1) * 0.3, zoom: 1.78 * zoom },
    },
  )
}

const sizeFor = (width: number) => Math.round(clamp(width * 1.5, 40, 360))

async function painted(sketch: Picture, width: number, chance: Chance): Promise<Picture> {
  const brushed = await paintOver(sketch, width, width, chance, [0.04, 0.018], 0.4, sketch.width)
  // a last thin layer brings the features back that the brush has blurred
  const glaze = await raw(sketch)
    .resize(width, width)
    .ensureAlpha(0.74)
    .png({ compressionLevel: 1 })
    .toBuffer()
  return paste(brushed, [{ input: glaze }])
}

/** Somebody with a piece of the own trade behind: an object stands at one side, a picture fills the wall. */
export async function artist(number: number, width: number): Promise<Picture> {
  const { work, people } = portraitTraits[(number - 1) % portraitTraits.length]
  const size = sizeFor(width)
  const [first, ...others] = people
  const wall = first.wall ?? [150, 146, 138]
  const behind = await studioOf(work, size, wall)
  const count = people.length
  // who stands behind is painted first
  let sketch = behind
  ;[...others, first].forEach((person, at) => {
    const isFirst = at === count - 1
    const aside =
      count === 1 ? 0 : isFirst ? (count === 2 ? -0.24 : 0) : at % 2 ? -0.5 : count === 2 ? 0.3 : 0.5
    sketch = sit(1000 + number * 10 + at, size, person, {
      backdrop: sketch,
      aside,
      zoom: count === 1 ? 1 : isFirst ? 0.82 : 0.74,
    })
  })
  return painted(sketch, width, new Chance(`artist-${number}`))
}

/** A wall with a work on it, so quiet that the face stays the brightest. */
async function studioOf(work: string, size: number, wall: Colour): Promise<Picture> {
  const { isFlat, paint, turned } = await import('./styles')
  const [manner] = work.split('-')
  const tint = `rgb(${wall.join(',')})`
  const shown = isFlat(manner)
    ? await paint(`${work}-0`, size)
    : await turned(work, size, { aside: 0.31, zoom: 0.62, high: 1 })
  const picture = await raw(shown)
    .resize(size, size, { fit: 'cover' })
    .blur(Math.max(0.3, size / 200))
    .raw()
    .toBuffer()
  const veil = svg(
    size,
    size,
    '0 0 1 1',
    `<rect width="1" height="1" fill="${tint}" fill-opacity="${isFlat(manner) ? 0.42 : 0.25}"/>`,
  )
  return paste({ width: size, height: size, data: picture }, [{ input: veil }])
}

/** A painted bust; the brush leaves out what a small picture would not show. */
export const bust = (seed: number, width: number, wanted: Partial<Sitter> = {}) =>
  painted(sit(seed, sizeFor(width), wanted), width, new Chance(`brush-${seed}`))
