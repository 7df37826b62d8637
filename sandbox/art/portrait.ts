import { cloud } from './noise'
import { paintOver } from './paint'
import type { Picture } from './picture'
import { Chance } from './random'
import { ellipsoid, join, rod } from './solids'
import { photograph, type Colour } from './studio'

type Hair = 'short' | 'bun' | 'long' | 'bald' | 'hat' | 'bob'

/** A painted bust; the brush leaves out what a small picture would not show. */
export async function bust(seed: number, width: number): Promise<Picture> {
  const chance = new Chance(`portrait-${seed}`)
  const hair = chance.pick<Hair>(['short', 'short', 'bun', 'long', 'bob', 'bald', 'hat', 'long'])
  const woman = hair === 'bun' || hair === 'long' || hair === 'bob'
  const beard = !woman && chance.chance(hair === 'bald' ? 0.8 : 0.35)
  const grey = beard || chance.chance(0.2)
  const glasses = chance.chance(0.22)
  const skin = chance.pick<Colour>([
    [232, 184, 148],
    [222, 170, 132],
    [238, 196, 164],
  ])
  const locks: Colour = grey
    ? [176, 172, 168]
    : chance.pick<Colour>([
        [38, 32, 32],
        [54, 38, 30],
        [30, 30, 38],
      ])
  const robe = chance.pick<Colour>([
    [44, 66, 98],
    [168, 62, 48],
    [226, 220, 206],
    [70, 92, 76],
    [52, 50, 54],
    [196, 152, 84],
    [112, 84, 116],
    [140, 170, 178],
  ])
  const wall = chance.pick<Colour>([
    [198, 176, 140],
    [140, 160, 160],
    [196, 128, 96],
    [120, 134, 112],
    [94, 108, 130],
    [214, 202, 180],
    [176, 112, 104],
  ])
  const turn = chance.between(0.2, 0.6) * (chance.chance(0.5) ? 1 : -1)
  const c = Math.cos(turn)
  const s = Math.sin(turn)
  const shift = chance.next()

  const top = (x: number, y: number, z: number) => {
    if (hair === 'bald') return 9
    let gap = ellipsoid(x, y - 1.7, z + 0.06, 0.39, 0.44, 0.42)
    // the face stays free
    gap = Math.max(gap, -ellipsoid(x, y - (woman ? 1.5 : 1.46), z - 0.32, 0.3, 0.4, 0.34))
    if (hair === 'short') gap = Math.max(gap, 1.52 - y - (z < 0 ? 0.1 : 0))
    if (hair === 'bun')
      gap = Math.min(Math.max(gap, 1.42 - y), ellipsoid(x, y - 2.16, z + 0.14, 0.18, 0.16, 0.18))
    if (hair === 'long')
      gap = Math.min(
        gap,
        Math.max(
          ellipsoid(x, y - 1.3, z + 0.16, 0.42, 0.72, 0.28),
          -ellipsoid(x, y - 1.4, z - 0.3, 0.3, 0.6, 0.36),
        ),
      )
    if (hair === 'bob')
      gap = Math.min(
        gap,
        Math.max(
          ellipsoid(x, y - 1.52, z + 0.08, 0.44, 0.46, 0.38),
          1.3 - y,
          -ellipsoid(x, y - 1.45, z - 0.34, 0.29, 0.42, 0.36),
        ),
      )
    if (hair === 'hat')
      gap = Math.min(
        Math.max(gap, 1.5 - y),
        Math.max(Math.hypot(x, z) - 0.62, Math.abs(y - 1.86 + 0.12 * Math.hypot(x, z)) - 0.03),
        ellipsoid(x, y - 1.98, z, 0.36, 0.24, 0.36),
      )
    return gap
  }
  const flesh = (x: number, y: number, z: number) => {
    let gap = ellipsoid(x, y - 1.6, z, 0.33, 0.43, 0.36)
    gap = join(gap, ellipsoid(x, y - 1.34, z - 0.08, 0.2, 0.2, 0.22), 0.14)
    gap = join(gap, rod(x, y, z, [0, 1.63, 0.33], [0, 1.54, 0.375], 0.03, 0.045), 0.05)
    gap = join(gap, ellipsoid(Math.abs(x) - 0.33, y - 1.58, z + 0.02, 0.045, 0.09, 0.06), 0.02)
    return join(gap, rod(x, y, z, [0, 0.9, -0.06], [0, 1.34, -0.04], 0.15, 0.13), 0.08)
  }
  const cloth = (x: number, y: number, z: number) =>
    join(
      ellipsoid(x, y - 0.36, z, 0.76, 0.62, 0.38),
      rod(x, y, z, [0, 0.9, -0.04], [0, 1.1, -0.04], 0.25, 0.17),
      0.3,
    )
  const chin = (x: number, y: number, z: number) =>
    beard ? ellipsoid(x, y - 1.16, z - 0.24, 0.15, 0.24, 0.13) : 9

  const size = Math.min(260, width * 2)
  const sketch = photograph(
    {
      radius: 0.95,
      top: 2.3,
      caution: 0.85,
      distance(wx, y, wz) {
        const x = wx * c - wz * s
        const z = wx * s + wz * c
        return Math.min(flesh(x, y, z), top(x, y, z), cloth(x, y, z), chin(x, y, z))
      },
      surface(wx, y, wz) {
        const x = wx * c - wz * s
        const z = wx * s + wz * c
        if (top(x, y, z) < 0.015)
          return { colour: hair === 'hat' && y > 1.78 ? [196, 164, 108] : locks, gloss: 0.25 }
        if (chin(x, y, z) < 0.012) return { colour: [206, 202, 196], gloss: 0.05 }
        if (cloth(x, y, z) < 0.012) {
          const lapel = Math.abs(x + (y - 0.7) * 0.4) < 0.05 && z > 0
          return {
            colour: lapel
              ? (robe.map((value) => value * 0.6 + 70) as Colour)
              : (robe.map((value) => value * (0.85 + 0.3 * cloud(x * 0.6 + shift, y * 0.6))) as Colour),
            gloss: 0.05,
          }
        }
        const side = Math.abs(x)
        if (z > 0.1) {
          if (glasses && Math.abs(Math.hypot(side - 0.135, y - 1.625) - 0.085) < 0.009)
            return { colour: [60, 48, 44], gloss: 0.4 }
          if (((side - 0.135) / 0.04) ** 2 + ((y - 1.62) / 0.024) ** 2 < 1)
            return { colour: [44, 32, 30], gloss: 0.3 }
          if (Math.abs(y - 1.72 + (side - 0.1) ** 2 * 2.4) < 0.011 && side > 0.07 && side < 0.2)
            return { colour: locks.map((value) => value * 0.8) as Colour, gloss: 0 }
          if ((x / 0.075) ** 2 + ((y - 1.385 - x * x * 3) / 0.017) ** 2 < 1)
            return { colour: woman ? [190, 74, 70] : [176, 100, 84], gloss: 0.2 }
          if (Math.hypot(side - 0.2, y - 1.5) < 0.075)
            return { colour: [skin[0], skin[1] - 20, skin[2] - 18], gloss: 0.05 }
        }
        return { colour: skin, gloss: 0.08, glow: 0.06 }
      },
    },
    size,
    size,
    { ground: wall, wall, pitch: 0.02, fill: 0.8, look: { x: 0, y: 1.42, zoom: 1.5 } },
  )
  return paintOver(sketch, width, width, chance, [0.05, 0.022, 0.0105], 0.8)
}
