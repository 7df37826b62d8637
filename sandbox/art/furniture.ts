import { cloud, mix } from './noise'
import type { Picture } from './picture'
import { Chance } from './random'
import { block, rod, type Spot } from './sdfShapes'
import { photograph, type Angle, type Colour } from './studio'
import { furnitureSubject, type furnitureForms } from './subjects'

type Form = (typeof furnitureForms)[number]

interface Piece {
  distance(x: number, y: number, z: number): number
  radius: number
  top: number
}

/** Legs in the four corners, leaning inwards a little, and the rails between them. */
function frame(
  x: number,
  y: number,
  z: number,
  wide: number,
  deep: number,
  high: number,
  thick: number,
  rails: number[],
): number {
  const side = Math.abs(x)
  const back = Math.abs(z)
  let gap = rod(side, y, back, [wide * 1.03, thick, deep * 1.03], [wide, high, deep], thick)
  for (const rail of rails) {
    gap = Math.min(gap, rod(side, y, back, [0, rail, deep], [wide, rail, deep], thick * 0.62))
    gap = Math.min(gap, rod(side, y, back, [wide, rail + 0.03, 0], [wide, rail + 0.03, deep], thick * 0.62))
  }
  return gap
}

const seat = (x: number, y: number, z: number, at: number, wide: number, deep: number) =>
  block(x, y - at, z, wide, 0.04, deep, 0.02)

const FIFTH = (2 * Math.PI) / 5
/** Hip, knee and foot of each leg of the round stand. */
const standLegs = [0, 1, 2, 3, 4].map((leg) => {
  const c = Math.cos(0.3 + leg * FIFTH)
  const s = Math.sin(0.3 + leg * FIFTH)
  return [
    [c * 0.38, 1.34, s * 0.38],
    [c * 0.46, 0.9, s * 0.46],
    [c * 0.34, 0.05, s * 0.34],
  ] as Spot[]
})

const pieces: Record<Form, Piece> = {
  圈椅: {
    radius: 0.78,
    top: 1.72,
    distance(x, y, z) {
      let gap = Math.min(frame(x, y, z, 0.5, 0.38, 0.84, 0.036, [0.16, 0.7]), seat(x, y, z, 0.86, 0.57, 0.44))
      if (y < 0.8) return Math.min(gap, 1.02 - y)
      // the round rail, high at the back and low in front
      const rail = 1.36 - 0.3 * z
      const around = Math.hypot(x * 0.92, Math.min(0, z)) - 0.5
      const open = Math.max(0, z - 0.34)
      gap = Math.min(gap, Math.sqrt(around * around + (y - rail) ** 2 + open * open) * 0.92 - 0.036)
      gap = Math.min(gap, rod(Math.abs(x), y, z, [0.543, 1.258, 0.34], [0.6, 1.24, 0.46], 0.036, 0.03))
      const bow = -0.44 - 0.07 * Math.sin((y - 0.9) * 5)
      gap = Math.min(gap, block(x, y - 1.18, z - bow, 0.1, 0.32, 0.014, 0.01) * 0.85)
      for (const [px, pz] of [
        [0.47, -0.36],
        [0.53, 0.14],
        [0.53, 0.36],
      ])
        gap = Math.min(
          gap,
          rod(Math.abs(x), y, z, [px, 0.86, pz], [px * (pz < 0 ? 0.72 : 1), 1.36 - 0.3 * pz, pz], 0.024),
        )
      return gap
    },
  },
  官帽椅: {
    radius: 0.72,
    top: 1.96,
    distance(x, y, z) {
      const side = Math.abs(x)
      let gap = Math.min(
        frame(x, y, z, 0.48, 0.36, 0.84, 0.034, [0.16, 0.7]),
        seat(x, y, z, 0.86, 0.55, 0.42),
      )
      if (y < 0.8) return Math.min(gap, 1.02 - y)
      gap = Math.min(gap, rod(side, y, z, [0.47, 0.86, -0.36], [0.45, 1.86, -0.46], 0.03))
      gap = Math.min(gap, rod(side, y, z, [0, 1.92, -0.47], [0.5, 1.87, -0.46], 0.044, 0.03))
      gap = Math.min(
        gap,
        block(x, y - 1.38, z + 0.42 + 0.05 * Math.sin((y - 0.9) * 3.4), 0.105, 0.52, 0.013, 0.01) * 0.9,
      )
      gap = Math.min(gap, rod(side, y, z, [0.47, 1.26, -0.4], [0.53, 1.22, 0.34], 0.028))
      return Math.min(
        gap,
        rod(side, y, z, [0.48, 0.86, 0.34], [0.53, 1.22, 0.34], 0.026),
        rod(side, y, z, [0.5, 0.86, 0], [0.51, 1.24, 0], 0.02),
      )
    },
  },
  方凳: {
    radius: 0.72,
    top: 0.9,
    distance: (x, y, z) =>
      Math.min(
        frame(x, y, z, 0.42, 0.42, 0.8, 0.045, [0.2, 0.7]),
        block(x, y - 0.84, z, 0.5, 0.045, 0.5, 0.02),
      ),
  },
  平头案: {
    radius: 1.38,
    top: 1,
    distance: (x, y, z) =>
      Math.min(
        frame(x, y, z, 0.98, 0.26, 0.92, 0.04, [0.82]),
        block(x, y - 0.95, z, 1.3, 0.038, 0.36, 0.012),
        rod(Math.abs(x), y, Math.abs(z), [0.98, 0.3, 0], [0.98, 0.3, 0.26], 0.026),
      ),
  },
  架几案: {
    radius: 1.46,
    top: 1.04,
    distance(x, y, z) {
      const side = Math.abs(x) - 0.92
      const stand = Math.min(
        frame(side, y, z, 0.22, 0.25, 0.9, 0.036, [0.08, 0.62]),
        block(side, y - 0.88, z, 0.27, 0.03, 0.3, 0.01),
        block(side, y - 0.6, z, 0.22, 0.02, 0.25, 0.01),
      )
      return Math.min(stand, block(x, y - 0.96, z, 1.4, 0.05, 0.33, 0.012))
    },
  },
  香几: {
    radius: 0.62,
    top: 1.5,
    distance(x, y, z) {
      const round = Math.sqrt(x * x + z * z)
      const disc = (at: number, r: number, half: number) => Math.max(round - r, Math.abs(y - at) - half)
      let gap = Math.min(disc(1.45, 0.5, 0.035), disc(1.34, 0.4, 0.05), disc(0.03, 0.42, 0.028))
      // of the five legs only the nearest counts
      const leg = standLegs[(Math.round((Math.atan2(z, x) - 0.3) / FIFTH) + 5) % 5]
      gap = Math.min(gap, rod(x, y, z, leg[0], leg[1], 0.045, 0.036))
      return Math.min(gap, rod(x, y, z, leg[1], leg[2], 0.036, 0.03))
    },
  },
}

const woods: Record<string, [Colour, Colour]> = {
  黄花梨: [
    [178, 112, 58],
    [122, 66, 30],
  ],
  紫檀: [
    [92, 46, 36],
    [52, 26, 24],
  ],
  鸡翅木: [
    [122, 80, 52],
    [66, 42, 30],
  ],
  榉木: [
    [198, 140, 84],
    [158, 102, 56],
  ],
}

export async function furniture(
  seed: number,
  view: number,
  width: number,
  angle: Angle = {},
): Promise<Picture> {
  const { form, wood } = furnitureSubject(seed)
  const chance = new Chance(`furniture-${seed}`)
  const piece = pieces[form]
  const [light, dark] = woods[wood]
  const turn = [0.5, 0.42, 0, -0.7, 2.7][view % 5]
  const c = Math.cos(turn + (angle.turn ?? 0))
  const s = Math.sin(turn + (angle.turn ?? 0))
  const shift = chance.next()
  return photograph(
    {
      radius: piece.radius,
      top: piece.top,
      caution: 0.9,
      distance: (x, y, z) => piece.distance(x * c - z * s, y, x * s + z * c),
      surface(wx, y, wz, normal) {
        const x = wx * c - wz * s
        const z = wx * s + wz * c
        // the grain runs along the longer side of each part
        const flat = Math.abs(normal[1]) > 0.6 || piece.top < 1.1
        const rings = flat ? cloud(x * 0.18 + shift, z * 2.6 + y) : cloud((x + z) * 2.4 + shift, y * 0.22)
        const part = 0.2 + 0.75 * rings + (cloud(x * 3 + y, z * 3 + y * 2) - 0.5) * 0.2
        return { colour: light.map((value, i) => mix(value, dark[i], part)) as Colour, gloss: 0.4 }
      },
    },
    width,
    width,
    {
      ...chance.pick([
        { ground: [214, 207, 196] as Colour, wall: [202, 194, 182] as Colour },
        { ground: [196, 198, 196] as Colour, wall: [178, 181, 180] as Colour },
      ]),
      pitch: 0.2,
      fill: 0.84,
      ...(view === 1 ? { look: { x: 0.15, y: piece.top * 0.66, zoom: 2.2 } } : {}),
    },
    angle,
  )
}
