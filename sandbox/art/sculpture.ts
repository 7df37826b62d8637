import { cloud, mix, rise } from './noise'
import type { Picture } from './picture'
import { Chance } from './random'
import { block, ellipsoid, join, rod } from './sdfShapes'
import { photograph, type Angle, type Colour, type Surface } from './studio'
import { sculptureSubject, type sculptureForms } from './subjects'

type Form = (typeof sculptureForms)[number]
type Distance = (x: number, y: number, z: number) => number

const PLINTH = 0.22

/** Bodies that stand on the plinth; their foot is at 0. */
const bodies: Record<Form, (chance: Chance) => { distance: Distance; caution: number }> = {
  环(chance) {
    const thin = chance.between(0.08, 0.13)
    return {
      caution: 0.8,
      distance(x, y, z) {
        const py = y - 0.86
        const around = Math.atan2(x, py)
        const wide = 0.62
        const away = Math.sqrt(x * x + py * py) - wide
        const c = Math.cos(around * 0.5 + 0.4)
        const s = Math.sin(around * 0.5 + 0.4)
        const a = away * c - z * s
        const b = away * s + z * c
        const thick = thin + 0.1 * (0.5 - 0.5 * Math.cos(around))
        return Math.sqrt((a / 1.9) ** 2 + b * b) * 1 - thick
      },
    }
  },
  对话: (chance) => {
    const lean = chance.between(0.08, 0.18)
    return {
      caution: 0.8,
      distance(x, y, z) {
        const one = Math.max(
          ellipsoid(x + 0.36 - lean * (y - 0.8), y - 0.78, z, 0.32, 0.82, 0.24),
          -(Math.hypot(x + 0.32, y - 1.08) - 0.13),
        )
        const two = Math.max(
          ellipsoid(x - 0.38 + lean * (y - 0.6), y - 0.58, z - 0.1, 0.34, 0.62, 0.26),
          -(Math.hypot(x - 0.36, y - 0.72) - 0.11),
        )
        return Math.min(one, two)
      },
    }
  },
  生长: (chance) => {
    const turn = chance.between(1.8, 2.8)
    return {
      caution: 0.6,
      distance(x, y, z) {
        const c = Math.cos(y * turn)
        const s = Math.sin(y * turn)
        const px = x * c - z * s
        const pz = x * s + z * c
        const swell = 0.2 + 0.1 * Math.sin(y * 5.2 + 0.6) + 0.05 * (1 - y)
        const gap = (Math.abs(px) ** 2.6 + (Math.abs(pz) * 1.9) ** 2.6) ** (1 / 2.6) - swell * 1.25
        return Math.max(gap * 0.8, y - 1.62, -y)
      },
    }
  },
  卵石: (chance) => {
    const stones = [0.54, 0.42, 0.32, 0.23, 0.15].map((r, i) => ({
      r,
      x: i ? chance.between(-0.08, 0.08) : 0,
      flat: chance.between(0.42, 0.52),
    }))
    let y = 0
    const stack = stones.map((stone) => {
      const middle = y + stone.r * stone.flat
      y = middle + stone.r * stone.flat * 0.94
      return { ...stone, middle }
    })
    return {
      caution: 0.85,
      distance: (x, y, z) => {
        let near = 9
        for (const { r, x: sx, flat, middle } of stack)
          near = Math.min(near, ellipsoid(x - sx, y - middle, z, r, r * flat, r * 0.82))
        return near
      },
    }
  },
  风: (chance) => {
    const bend = chance.between(0.16, 0.26)
    return {
      caution: 0.5,
      distance(x, y, z) {
        const wave = z - bend * Math.sin(x * 2.6 + y * 2.4) - 0.1 * Math.sin(y * 4)
        const edge = Math.max(
          Math.abs(x - 0.14 * Math.sin(y * 2.6)) - 0.62 + 0.2 * Math.abs(y - 0.8),
          Math.abs(y - 0.8) - 0.8,
        )
        const a = Math.max(edge + 0.03, 0)
        const b = Math.max(Math.abs(wave) - 0.03, 0)
        return Math.sqrt(a * a + b * b) + Math.min(0, Math.max(edge + 0.03, Math.abs(wave) - 0.03)) - 0.03
      },
    }
  },
  拥抱: () => ({
    caution: 0.85,
    distance(x, y, z) {
      const one = join(
        rod(x, y, z, [-0.42, 0.1, 0], [-0.3, 0.95, 0.04], 0.2, 0.17),
        rod(x, y, z, [-0.3, 0.95, 0.04], [0.26, 1.08, 0.26], 0.16, 0.08),
        0.2,
      )
      const two = join(
        rod(x, y, z, [0.4, 0.1, 0], [0.28, 0.8, -0.04], 0.2, 0.16),
        rod(x, y, z, [0.28, 0.8, -0.04], [-0.3, 0.72, 0.26], 0.15, 0.08),
        0.2,
      )
      const heads = Math.min(
        ellipsoid(x + 0.24, y - 1.34, z, 0.15, 0.2, 0.15),
        ellipsoid(x - 0.2, y - 1.2, z + 0.02, 0.14, 0.18, 0.14),
      )
      return Math.min(join(one, two, 0.05), heads)
    },
  }),
}

export async function sculpture(
  seed: number,
  view: number,
  width: number,
  angle: Angle = {},
): Promise<Picture> {
  const { form, material } = sculptureSubject(seed)
  const chance = new Chance(`sculpture-${seed}`)
  const { distance, caution } = bodies[form](chance)
  const shift = chance.next()
  const turn = chance.between(-0.3, 0.3) + [0, 0, 1.1, 2.2, -0.8][view % 5]
  const c = Math.cos(turn + (angle.turn ?? 0))
  const s = Math.sin(turn + (angle.turn ?? 0))

  const skin = (x: number, y: number): Surface => {
    const flow = cloud(x * 0.4 + shift, y * 0.4)
    const fine = cloud(x * 2.3, y * 2.1 + shift)
    if (material === '汉白玉') {
      const vein = rise(0.035, 0.004, Math.abs(flow - 0.5)) * 0.3
      return {
        colour: [mix(236, 176, vein), mix(233, 176, vein), mix(226, 178, vein)],
        gloss: 0.35,
        glow: 0.07,
      }
    }
    if (material === '不锈钢') return { colour: [214, 217, 220], gloss: 1, metal: 0.95 }
    if (material === '黑花岗岩')
      return {
        colour: [
          34 + 30 * rise(0.7, 0.9, fine),
          35 + 30 * rise(0.7, 0.9, fine),
          37 + 30 * rise(0.7, 0.9, fine),
        ],
        gloss: 0.75,
      }
    const tint: Colour = [
      mix(108, 84, flow),
      mix(76, 92, rise(0.5, 0.8, flow)),
      mix(46, 72, rise(0.5, 0.8, flow)),
    ]
    return { colour: tint, gloss: 0.6, metal: 0.6 }
  }

  return photograph(
    {
      radius: 0.86,
      top: 1.66 + PLINTH,
      caution,
      distance(x, y, z) {
        const base = block(x, y - PLINTH / 2, z, 0.62, PLINTH / 2, 0.42, 0.008)
        return Math.min(base, distance(x * c - z * s, y - PLINTH, x * s + z * c))
      },
      surface(x, y, z) {
        if (y < PLINTH + 0.002 && block(x, y - PLINTH / 2, z, 0.62, PLINTH / 2, 0.42, 0.008) < 0.004)
          return { colour: [226, 223, 217], gloss: 0.06 }
        return skin(x * c - z * s + z * 0.3, y)
      },
    },
    width,
    width,
    {
      ...chance.pick([
        { ground: [206, 203, 198] as Colour, wall: [190, 186, 180] as Colour },
        { ground: [188, 190, 192] as Colour, wall: [150, 154, 158] as Colour },
        { ground: [214, 206, 196] as Colour, wall: [201, 178, 158] as Colour },
      ]),
      pitch: 0.14,
      fill: 0.8,
      ...(view === 1 ? { look: { x: 0, y: 1.2, zoom: 2.2 } } : {}),
    },
    angle,
  )
}
