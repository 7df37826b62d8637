import { clamp, cloud, mix, rise } from './noise'
import { mask, type Picture } from './picture'
import { Chance } from './random'
import { block, join, ring, rod } from './sdfShapes'
import { photograph, type Angle, turned, type Colour, type Outline, type Setting } from './studio'
import { bronzeSubject, type bronzeForms, type bronzeMotifs } from './subjects'

type Form = (typeof bronzeForms)[number]
type Motif = (typeof bronzeMotifs)[number]

interface Vessel {
  outline: Outline
  floor: number
  square?: boolean
  /** bands of relief, as shares of the way up the side: from, to, repeats */
  bands: [number, number, number][]
  more?: (x: number, y: number, z: number) => number
  top: number
  radius: number
  closed?: boolean
}

const legs = (
  count: number,
  x: number,
  y: number,
  z: number,
  away: number,
  high: number,
  thick: number,
  thin: number,
) => {
  let near = 9
  for (let i = 0; i < count; i++) {
    const turn = (i / count) * 2 * Math.PI + Math.PI / 2 + Math.PI / count
    const lx = Math.cos(turn) * away
    const lz = Math.sin(turn) * away
    near = Math.min(near, rod(x, y, z, [lx * 1.06, thin, lz * 1.06], [lx, high, lz], thin, thick))
  }
  return near
}

const vessels: Record<Form, Vessel> = {
  三足圆鼎: {
    outline: [
      [0.1, 0.5],
      [0.4, 0.53],
      [0.66, 0.7],
      [0.78, 1],
      [0.76, 1.3],
      [0.8, 1.36],
      [0.84, 1.42],
    ],
    floor: 0.57,
    bands: [[0.5, 0.86, 6]],
    more: (x, y, z) =>
      join(
        legs(3, x, y, z, 0.5, 0.7, 0.12, 0.085),
        Math.max(
          block(Math.abs(x) - 0.8, y - 1.58, z, 0.045, 0.2, 0.19, 0.03),
          -block(Math.abs(x) - 0.8, y - 1.53, z, 0.2, 0.14, 0.1, 0.03),
        ),
        0.03,
      ),
    top: 1.78,
    radius: 0.9,
  },
  方尊: {
    outline: [
      [0.42, 0],
      [0.44, 0.06],
      [0.36, 0.42],
      [0.36, 0.5],
      [0.52, 0.66],
      [0.5, 0.96],
      [0.36, 1.1],
      [0.4, 1.4],
      [0.66, 1.7],
    ],
    floor: 0.5,
    square: true,
    bands: [
      [0.04, 0.24, 4],
      [0.3, 0.56, 4],
      [0.62, 0.78, 8],
    ],
    top: 1.7,
    radius: 0.8,
  },
  簋: {
    outline: [
      [0.56, 0],
      [0.58, 0.06],
      [0.5, 0.26],
      [0.56, 0.32],
      [0.76, 0.5],
      [0.78, 0.76],
      [0.7, 0.96],
      [0.78, 1.06],
    ],
    floor: 0.34,
    bands: [
      [0.03, 0.2, 10],
      [0.36, 0.74, 6],
      [0.78, 0.92, 12],
    ],
    more: (x, y, z) =>
      join(
        ring((Math.abs(x) - 0.82) * 1.25, y - 0.66, z, 0.23, 0.062),
        rod(Math.abs(x), y, z, [0.98, 0.42, 0], [0.94, 0.24, 0], 0.05, 0.035),
        0.04,
      ),
    top: 1.06,
    radius: 1.1,
  },
  觚: {
    outline: [
      [0.42, 0],
      [0.42, 0.06],
      [0.27, 0.4],
      [0.21, 0.68],
      [0.25, 0.74],
      [0.25, 0.98],
      [0.2, 1.05],
      [0.24, 1.4],
      [0.38, 1.72],
      [0.58, 1.98],
    ],
    floor: 0.7,
    bands: [
      [0.05, 0.26, 4],
      [0.32, 0.46, 4],
      [0.52, 0.8, 4],
    ],
    top: 1.98,
    radius: 0.6,
  },
  宣德炉: {
    outline: [
      [0.1, 0.16],
      [0.5, 0.2],
      [0.74, 0.4],
      [0.76, 0.58],
      [0.62, 0.74],
      [0.6, 0.82],
      [0.68, 0.88],
    ],
    floor: 0.26,
    bands: [],
    more: (x, y, z) =>
      join(
        legs(3, x, y, z, 0.4, 0.28, 0.15, 0.07),
        Math.max(ring((Math.abs(x) - 0.6) * 1.1, y - 0.97, z, 0.13, 0.038), 0.8 - y),
        0.05,
      ),
    top: 1.14,
    radius: 0.78,
  },
  提梁卣: {
    outline: [
      [0.46, 0],
      [0.47, 0.08],
      [0.42, 0.2],
      [0.64, 0.42],
      [0.66, 0.72],
      [0.5, 1.04],
      [0.44, 1.12],
      [0.47, 1.15],
      [0.46, 1.28],
      [0.3, 1.4],
      [0.08, 1.44],
      [0.07, 1.5],
      [0.11, 1.56],
      [0.04, 1.62],
    ],
    floor: 0.2,
    closed: true,
    bands: [
      [0.03, 0.1, 10],
      [0.18, 0.42, 4],
      [0.45, 0.56, 10],
      [0.66, 0.8, 8],
    ],
    more: (x, y, z) => Math.max(ring(x / 1.02, (y - 1) * 0.86, z, 0.7, 0.045), 0.98 - y),
    top: 1.9,
    radius: 0.78,
  },
  罍: {
    outline: [
      [0.44, 0],
      [0.45, 0.06],
      [0.4, 0.16],
      [0.5, 0.4],
      [0.7, 0.84],
      [0.76, 1.12],
      [0.64, 1.32],
      [0.4, 1.42],
      [0.38, 1.58],
      [0.46, 1.68],
    ],
    floor: 0.18,
    bands: [
      [0.3, 0.54, 6],
      [0.6, 0.74, 8],
    ],
    more: (x, y, z) => ring(Math.abs(x) - 0.8, y - 1.08, z, 0.13, 0.036),
    top: 1.68,
    radius: 0.98,
  },
  博山炉: {
    outline: [
      [0.5, 0],
      [0.54, 0.05],
      [0.3, 0.12],
      [0.1, 0.24],
      [0.09, 0.46],
      [0.2, 0.56],
      [0.46, 0.68],
      [0.54, 0.86],
      [0.52, 0.94],
      [0.46, 1.08],
      [0.3, 1.34],
      [0.12, 1.54],
      [0.03, 1.6],
    ],
    floor: 0.02,
    closed: true,
    bands: [],
    more: (x, y, z) => {
      if (y < 0.9) return 0.9 - y + 0.03
      // peaks that stand in rows up the lid, each row before the next
      const radius = Math.sqrt(x * x + z * z)
      const turn = Math.atan2(x, z) / (2 * Math.PI)
      const cone = 0.5 * (1 - (y - 0.9) / 0.72)
      if (y > 1.6) return Math.hypot(radius, y - 1.6) * 0.6
      let crag = 0
      for (let row = 0; row < 4; row++) {
        const place = turn * (9 - row * 2) + row * 0.5
        const off = Math.abs(place - Math.floor(place) - 0.5) * 2
        crag = Math.max(
          crag,
          Math.min(1, Math.max(0, (1.15 - off - (y - 0.92 - row * 0.15) / 0.24) * 2.2)) *
            (y > 0.88 + row * 0.13 ? 1 : 0.4),
        )
      }
      return (radius - cone - 0.085 * crag) * 0.5
    },
    top: 1.66,
    radius: 0.62,
  },
}

const spiral = (x: number, y: number, size: number, flip = 1) =>
  `<path transform="translate(${x} ${y}) scale(${size * flip} ${size})" d="M0 0H3V-3H-3V4H7V-7H-7V8" fill="none" stroke="#fff" stroke-opacity=".42" stroke-width="1.9"/>`

const ground = (wide: number) => {
  const cells: string[] = []
  for (let y = 8; y < 100; y += 17)
    for (let x = 8; x < wide; x += 17) cells.push(spiral(x, y, 0.98, (x + y) % 2 ? 1 : -1))
  return cells.join('')
}

const raised = (d: string, width = 6) =>
  `<path d="${d}" fill="none" stroke="#fff" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`
const mirrored = (inner: string) => `${inner}<g transform="translate(150 0) scale(-1 1)">${inner}</g>`

/** One repeat of a relief, 150 wide and 100 high: the brighter, the higher. */
const motifs: Record<Motif, string> = {
  兽面纹:
    ground(150) +
    mirrored(
      raised('M66 34C50 26 30 28 22 40C34 34 46 36 58 44', 8) +
        `<ellipse cx="45" cy="52" rx="12" ry="9" fill="#777"/><ellipse cx="45" cy="52" rx="12" ry="9" fill="none" stroke="#fff" stroke-width="4"/><circle cx="46" cy="52" r="5" fill="#fff"/>` +
        raised('M62 20C62 8 44 6 36 12C28 20 40 26 46 19', 9) +
        raised('M22 58C10 54 6 40 12 30M12 62C8 74 14 86 26 86', 7) +
        raised('M70 70C60 80 48 84 38 78C32 74 36 66 43 70', 7),
    ) +
    raised('M75 12V78M66 80C70 88 80 88 84 80', 9),
  蟠螭纹:
    ground(150) +
    mirrored(
      raised(
        'M4 26C28 4 54 22 44 44C34 64 60 78 74 60M10 84C22 62 4 50 20 40C36 32 50 62 36 80C30 90 18 90 10 84M60 14C72 12 76 24 68 32',
        8,
      ),
    ) +
    raised('M75 20C90 40 60 60 75 84', 8),
  云雷纹: `${ground(150)}<g transform="scale(1.9)" opacity=".95">${[20, 59].map((x) => raised(`M${x} 26h4v-5h-9v11h15v-18h-22v26h30`, 3)).join('')}</g>`,
  夔龙纹:
    ground(150) +
    mirrored(
      raised(
        'M68 78C66 54 56 42 38 44C18 46 8 34 12 20C16 10 30 12 28 22M38 44C32 60 20 66 8 62M52 48C56 34 50 20 58 14M46 78C36 84 22 82 18 74',
        8,
      ) + `<circle cx="58" cy="60" r="6" fill="#fff"/>`,
    ),
  乳钉纹:
    ground(150) +
    [0, 1, 2]
      .map((row) =>
        [0, 1, 2, 3, 4]
          .map((i) => `<circle cx="${15 + i * 30}" cy="${18 + row * 32}" r="9" fill="url(#stud)"/>`)
          .join(''),
      )
      .join(''),
}

const settings: Pick<Setting, 'ground' | 'wall'>[] = [
  { ground: [168, 164, 158], wall: [120, 117, 113] },
  { ground: [196, 188, 174], wall: [166, 157, 143] },
  { ground: [188, 191, 192], wall: [146, 151, 155] },
]

export async function bronze(seed: number, view: number, width: number, angle: Angle = {}): Promise<Picture> {
  const { form, motif } = bronzeSubject(seed)
  const chance = new Chance(`bronze-${seed}`)
  const vessel = vessels[form]
  const body = turned(vessel.outline, 0.05, vessel.floor, vessel.closed)
  const { square } = vessel
  const polished = form === '宣德炉'
  const inlaid = form === '博山炉'
  const [columns, rows] = [Math.min(360, Math.round(width * 0.5)), Math.min(240, Math.round(width * 0.34))]
  const relief = vessel.bands.length
    ? await mask(
        columns,
        rows,
        '0 0 150 100',
        `<defs><radialGradient id="stud"><stop offset="0" stop-color="#fff"/><stop offset="1" stop-color="#666"/></radialGradient></defs><rect x="-5" y="3" width="170" height="94" fill="#fff" fill-opacity=".1"/>${motifs[motif]}`,
      )
    : new Float32Array(0)

  const radiusOf = (x: number, z: number) => {
    const a = x * x
    const b = z * z
    return square ? Math.sqrt(Math.sqrt(Math.sqrt(a * a * a * a + b * b * b * b))) : Math.sqrt(a + b)
  }
  const heightAt = (around: number, way: number): number => {
    for (const [from, to, repeats] of vessel.bands) {
      if (way < from || way > to) continue
      const u = (around - Math.floor(around)) * repeats
      const x = Math.min(columns - 1, Math.floor((u - Math.floor(u)) * columns))
      const y = Math.min(rows - 1, Math.floor((1 - (way - from) / (to - from)) * rows))
      return relief[y * columns + x]
    }
    return 0.5
  }

  const turn = chance.between(0, 0.1) + [0, 0, 0.12, 0.06, 0.2][view % 5]
  const facing = square ? 0.5 + turn * 4 : (form === '三足圆鼎' ? 0.35 : 0.12) + turn * 2
  const c = Math.cos(facing + (angle.turn ?? 0))
  const s = Math.sin(facing + (angle.turn ?? 0))
  const shift = chance.next()
  const patina: [Colour, Colour, Colour] = polished
    ? [
        [126, 78, 36],
        [96, 56, 28],
        [158, 106, 50],
      ]
    : chance.pick<[Colour, Colour, Colour]>([
        [
          [116, 120, 84],
          [112, 168, 140],
          [136, 92, 62],
        ],
        [
          [112, 98, 72],
          [98, 146, 126],
          [124, 78, 56],
        ],
        [
          [130, 126, 88],
          [134, 176, 142],
          [142, 102, 66],
        ],
      ])

  return photograph(
    {
      radius: vessel.radius,
      top: vessel.top,
      caution: square ? 0.72 : inlaid ? 0.8 : 0.95,
      distance(x, y, z) {
        const tx = x * c - z * s
        const tz = x * s + z * c
        const gap = body.distance(radiusOf(tx, tz), y)
        return vessel.more ? join(gap, vessel.more(tx, y, tz), 0.05) : gap
      },
      surface(x, y, z, normal) {
        const tx = x * c - z * s
        const tz = x * s + z * c
        const around = Math.atan2(tx, tz) / (2 * Math.PI) + 0.125
        const way = body.along(y)
        const onBody = Math.abs(body.distance(radiusOf(tx, tz), y)) < 0.025
        let high = 0.5
        if (onBody && vessel.bands.length) {
          const e = 0.0022
          high = heightAt(around, way)
          const side = (heightAt(around + e, way) - heightAt(around - e, way)) * 0.42
          const up = (heightAt(around, way + e * 2) - heightAt(around, way - e * 2)) * 0.42
          const flat = Math.hypot(normal[0], normal[2]) || 1
          normal[0] -= (side * normal[2]) / flat
          normal[2] += (side * normal[0]) / flat
          normal[1] -= up
          const size = Math.hypot(...normal)
          for (let i = 0; i < 3; i++) normal[i] /= size
        }
        const rust = cloud(around * 3 + shift, y * 0.7 + shift)
        const fine = cloud(around * 11 + shift, y * 3.1)
        const green = polished
          ? rise(0.4, 0.9, rust) * 0.5
          : clamp(rise(0.45, 0.72, rust) * 0.85 + rise(0.5, 0.1, high) * 0.5 * fine)
        const red = rise(0.62, 0.8, cloud(around * 4 + shift * 2, y * 1.3)) * (polished ? 0.6 : 0.5)
        const colour: Colour = [0, 0, 0]
        for (let i = 0; i < 3; i++)
          colour[i] =
            mix(mix(patina[0][i], patina[1][i], green), patina[2][i], red) *
            (0.86 + 0.28 * fine) *
            (onBody && vessel.bands.length ? 0.62 + 0.55 * high : 1)
        if (inlaid) {
          const gold = rise(0.03, 0.012, Math.abs(cloud(around * 3, y * 0.9 + shift) - 0.5))
          if (gold > 0.1)
            return {
              colour: [mix(colour[0], 212, gold), mix(colour[1], 166, gold), mix(colour[2], 78, gold)],
              gloss: 0.9,
              metal: 0.8,
            }
        }
        return { colour, gloss: polished ? 0.85 : 0.32 * (1 - green * 0.6), metal: polished ? 0.75 : 0.55 }
      },
    },
    width,
    width,
    {
      ...chance.pick(settings),
      pitch: vessel.top > 1.3 ? 0.16 : 0.3,
      fill: 0.74,
      ...(view === 1 ? { look: { x: 0.1, y: vessel.top * 0.55, zoom: 2.3 } } : {}),
    },
    angle,
  )
}
