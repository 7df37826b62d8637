import { clamp, cloud, mix, rise } from './noise'
import * as ornament from './ornament'
import type { Ornament } from './ornament'
import { mask, type Picture } from './picture'
import { Chance } from './random'
import {
  photograph,
  type Angle,
  turned,
  type Colour,
  type Outline,
  type Setting,
  type Turned,
} from './studio'
import { porcelainSubject, type Glaze, type VesselForm } from './subjects'

interface Form {
  outline: Outline
  wall?: number
  /** where the neck, shoulder, body and foot bands end, from the foot up */
  bands: [foot: number, body: number, shoulder: number, neck: number]
}

const forms: Record<VesselForm, Form> = {
  梅瓶: {
    outline: [
      [0.36, 0],
      [0.37, 0.1],
      [0.4, 0.4],
      [0.52, 0.9],
      [0.66, 1.35],
      [0.68, 1.58],
      [0.56, 1.78],
      [0.3, 1.88],
      [0.17, 1.93],
      [0.16, 2.02],
      [0.21, 2.08],
    ],
    bands: [0.22, 0.66, 0.84, 0.9],
  },
  玉壶春瓶: {
    outline: [
      [0.36, 0],
      [0.34, 0.08],
      [0.5, 0.22],
      [0.62, 0.48],
      [0.6, 0.74],
      [0.42, 1.05],
      [0.24, 1.35],
      [0.17, 1.6],
      [0.19, 1.8],
      [0.32, 2],
    ],
    wall: 0.028,
    bands: [0.16, 0.56, 0.68, 0.97],
  },
  天球瓶: {
    outline: [
      [0.4, 0],
      [0.42, 0.05],
      [0.66, 0.28],
      [0.8, 0.62],
      [0.76, 0.98],
      [0.54, 1.25],
      [0.3, 1.38],
      [0.235, 1.5],
      [0.24, 1.8],
      [0.26, 2.1],
    ],
    bands: [0.1, 0.58, 0.7, 0.98],
  },
  赏瓶: {
    outline: [
      [0.42, 0],
      [0.4, 0.1],
      [0.58, 0.28],
      [0.66, 0.54],
      [0.58, 0.82],
      [0.36, 1.02],
      [0.24, 1.14],
      [0.21, 1.4],
      [0.23, 1.75],
      [0.33, 2.08],
    ],
    bands: [0.17, 0.52, 0.64, 0.97],
  },
  葫芦瓶: {
    outline: [
      [0.38, 0],
      [0.37, 0.06],
      [0.56, 0.24],
      [0.66, 0.55],
      [0.58, 0.88],
      [0.36, 1.08],
      [0.3, 1.16],
      [0.4, 1.3],
      [0.45, 1.5],
      [0.37, 1.72],
      [0.2, 1.88],
      [0.17, 2],
    ],
    bands: [0.1, 0.48, 0.56, 0.94],
  },
  碗: {
    outline: [
      [0.34, 0],
      [0.34, 0.11],
      [0.46, 0.14],
      [0.74, 0.36],
      [0.9, 0.66],
      [0.97, 0.92],
    ],
    wall: 0.034,
    bands: [0.16, 0.86, 0.9, 0.915],
  },
  棒槌瓶: {
    outline: [
      [0.38, 0],
      [0.4, 0.05],
      [0.42, 0.6],
      [0.44, 1.24],
      [0.43, 1.36],
      [0.3, 1.46],
      [0.2, 1.54],
      [0.2, 1.86],
      [0.29, 1.94],
      [0.29, 2.06],
    ],
    bands: [0.06, 0.56, 0.68, 0.95],
  },
  罐: {
    outline: [
      [0.44, 0],
      [0.45, 0.06],
      [0.56, 0.34],
      [0.74, 0.76],
      [0.78, 1.02],
      [0.62, 1.24],
      [0.4, 1.32],
      [0.38, 1.42],
      [0.41, 1.46],
    ],
    bands: [0.2, 0.68, 0.88, 0.98],
  },
  花觚: {
    outline: [
      [0.42, 0],
      [0.43, 0.08],
      [0.3, 0.36],
      [0.25, 0.66],
      [0.34, 0.78],
      [0.37, 0.94],
      [0.33, 1.08],
      [0.25, 1.2],
      [0.28, 1.6],
      [0.4, 1.9],
      [0.56, 2.1],
    ],
    bands: [0.3, 0.5, 0.56, 0.97],
  },
  盘: {
    outline: [
      [0.5, 0],
      [0.5, 0.07],
      [0.6, 0.09],
      [0.92, 0.17],
      [1.16, 0.3],
    ],
    wall: 0.03,
    bands: [0.42, 0.84, 0.88, 0.895],
  },
  杯: {
    outline: [
      [0.24, 0],
      [0.24, 0.1],
      [0.36, 0.14],
      [0.52, 0.34],
      [0.58, 0.64],
      [0.64, 0.88],
    ],
    wall: 0.026,
    bands: [0.16, 0.86, 0.9, 0.915],
  },
  笔筒: {
    outline: [
      [0.6, 0],
      [0.62, 0.03],
      [0.62, 0.7],
      [0.62, 1.36],
      [0.6, 1.4],
    ],
    wall: 0.05,
    bands: [0.07, 0.87, 0.91, 0.925],
  },
}

interface Band {
  from: number
  to: number
  repeats: number
  columns: number
  rows: number
  paint: Float32Array
}

async function paintBands(
  form: Form,
  body: Turned,
  picture: Ornament,
  detail: number,
  dish: boolean,
): Promise<Band[]> {
  const [foot, main, shoulder, neck] = form.bands
  const plan: [number, number, Ornament][] = [
    [0.012, 0.022, ornament.plainRule],
    [0.03, foot, ornament.lotusPanels],
    [foot + 0.005, main, picture],
    [main + 0.008, main + 0.05, ornament.keyFret],
    [main + 0.055, shoulder, ornament.cloudCollar],
    [shoulder + 0.01, neck, ornament.bananaLeaves],
    [neck + 0.004, neck + 0.02, ornament.plainRule],
  ]
  const radiusAt = (way: number) => {
    if (dish) return way * body.radius
    let y = 0
    while (y < body.top && body.along(y) < way) y += 0.02
    let radius = body.radius
    while (radius > 0.05 && body.distance(radius, y) > 0) radius -= 0.01
    return radius
  }
  return Promise.all(
    plan
      .filter(([from, to]) => to - from > 0.008)
      .map(async ([from, to, { wide, draw }]) => {
        const high = (to - from) * (dish ? body.radius : body.length)
        const repeats = Math.max(
          2,
          Math.round((2 * Math.PI * radiusAt((from + to) / 2)) / ((high * wide) / 100)),
        )
        const rows = Math.max(8, Math.round(high * detail))
        const columns = Math.max(8, Math.round((rows * wide) / 100))
        return { from, to, repeats, columns, rows, paint: await mask(columns, rows, `0 0 ${wide} 100`, draw) }
      }),
  )
}

function strengthAt({ from, to, repeats, columns, rows, paint }: Band, way: number, turn: number): number {
  const u = turn * repeats
  const px = (u - Math.floor(u)) * columns
  const py = clamp((1 - (way - from) / (to - from)) * rows - 0.5, 0, rows - 1.001)
  const x0 = px | 0
  const y0 = py | 0
  const x1 = (x0 + 1) % columns
  const above = mix(paint[y0 * columns + x0], paint[y0 * columns + x1], px - x0)
  const below = mix(paint[(y0 + 1) * columns + x0], paint[(y0 + 1) * columns + x1], px - x0)
  return mix(above, below, py - y0)
}

const blend = (a: Colour, b: Colour, part: number): Colour => [
  mix(a[0], b[0], part),
  mix(a[1], b[1], part),
  mix(a[2], b[2], part),
]

/** Colours of a painted piece: the glaze, a thin wash, the full stroke. */
interface Palette {
  glaze: Colour
  wash: Colour
  full: Colour
  /** Enamels that take turns with the wash. */
  enamels?: Colour[]
}
const cobalt: Palette = { glaze: [226, 232, 232], wash: [92, 122, 184], full: [22, 38, 108] }
const copper: Palette = { glaze: [230, 228, 220], wash: [196, 112, 104], full: [126, 26, 30] }
const green: Palette = { glaze: [236, 190, 58], wash: [92, 150, 76], full: [24, 84, 48] }

/** Glazes that only the backs of cards show. */
type CardGlaze = '三彩' | '斗彩' | '珐琅彩' | '粉彩轧道'
/** Of single pieces: one that broke and was put together with gold, one in the shape of a begonia. */
type Rare = '金缮' | '粉彩花鸟'

const enamels: Colour[] = [
  [206, 74, 58],
  [86, 146, 96],
  [232, 178, 66],
  [112, 92, 160],
]

const paintings: Partial<Record<Glaze | CardGlaze | Rare, [Palette, (chance: Chance) => Ornament]>> = {
  青花缠枝莲纹: [cobalt, () => ornament.scroll('lotus')],
  青花牡丹纹: [cobalt, () => ornament.scroll('peony')],
  青花海水江崖纹: [cobalt, () => ornament.waves],
  青花冰梅纹: [cobalt, ornament.iceAndPlum],
  青花山水图: [cobalt, ornament.landscape],
  青花鱼藻纹: [cobalt, ornament.fishAndWeed],
  釉里红缠枝花卉纹: [copper, () => ornament.scroll('peony')],
  黄地绿彩花卉纹: [green, () => ornament.scroll('lotus')],
  斗彩: [{ ...cobalt, glaze: [240, 238, 228], enamels }, () => ornament.scroll('lotus')],
  珐琅彩: [
    { glaze: [238, 194, 74], wash: enamels[0], full: [92, 44, 40], enamels },
    () => ornament.scroll('peony'),
  ],
  粉彩花鸟: [
    {
      glaze: [244, 241, 232],
      wash: [232, 158, 166],
      full: [150, 52, 78],
      enamels: [
        [234, 150, 164],
        [122, 176, 128],
        [236, 190, 92],
        [120, 160, 200],
      ],
    },
    ornament.flowersAndBirds,
  ],
  粉彩轧道: [
    {
      glaze: [204, 88, 112],
      wash: [244, 206, 196],
      full: [128, 28, 58],
      enamels: [
        [250, 226, 206],
        [150, 188, 140],
      ],
    },
    () => ornament.scroll('peony'),
  ],
}

/** Glazes of one colour; `thin` shows where the glaze runs off edges, `crackle` is the strength of its net. */
const monochromes: Partial<
  Record<
    Glaze | CardGlaze | Rare,
    { deep: Colour; thin: Colour; crackle?: number; clouds?: Colour; gloss: number }
  >
> = {
  天青釉: { deep: [158, 190, 186], thin: [198, 206, 192], crackle: 0.2, gloss: 0.55 },
  粉青釉: { deep: [142, 178, 150], thin: [196, 208, 182], gloss: 0.75 },
  祭红釉: { deep: [128, 18, 22], thin: [206, 150, 132], gloss: 1 },
  霁蓝釉: { deep: [22, 34, 98], thin: [150, 160, 186], gloss: 1 },
  钧釉玫瑰紫: { deep: [110, 62, 112], thin: [186, 168, 140], clouds: [128, 162, 196], gloss: 0.9 },
  甜白釉: { deep: [232, 230, 220], thin: [240, 238, 230], gloss: 0.9 },
  金缮: { deep: [196, 202, 190], thin: [222, 220, 206], crackle: 0.12, gloss: 0.7 },
  三彩: { deep: [190, 116, 34], thin: [236, 216, 168], clouds: [62, 110, 52], gloss: 0.95 },
  茶叶末釉: { deep: [92, 88, 46], thin: [138, 112, 62], clouds: [116, 110, 56], gloss: 0.5 },
}

const settings: Pick<Setting, 'ground' | 'wall'>[] = [
  { ground: [214, 209, 201], wall: [196, 190, 181] },
  { ground: [196, 199, 200], wall: [168, 173, 176] },
  { ground: [222, 214, 200], wall: [208, 197, 180] },
  { ground: [152, 150, 148], wall: [112, 111, 110] },
]

export function porcelain(seed: number, view: number, width: number, angle?: Angle): Promise<Picture> {
  const { form, glaze } = porcelainSubject(seed)
  return vessel(form, glaze, seed, view, width, angle)
}

/** Where a piece has broken: the ways around it and up that lie as far from one shard's middle as from the next. */
const shards = [
  [0.06, 0.2],
  [0.21, 0.62],
  [0.34, 0.16],
  [0.5, 0.55],
  [0.62, 0.1],
  [0.74, 0.6],
  [0.9, 0.42],
]
function isSeam(around: number, y: number): boolean {
  let [near, next] = [9, 9]
  for (const [u, v] of shards) {
    const turn = around - u
    const away = Math.hypot((turn - Math.round(turn)) * 3.4, (y - v) * 1.1)
    if (away < near) [near, next] = [away, near]
    else if (away < next) next = away
  }
  return next - near < 0.03
}

export const begonia = (seed: number, view: number, width: number, angle?: Angle) =>
  vessel('盘', '粉彩花鸟', seed, view, width, angle)

export const mended = (seed: number, view: number, width: number, angle?: Angle) =>
  vessel('碗', '金缮', seed, view, width, angle)

export async function vessel(
  name: VesselForm,
  glaze: Glaze | CardGlaze | Rare,
  seed: number,
  view: number,
  width: number,
  angle: Angle = {},
): Promise<Picture> {
  const chance = new Chance(`porcelain-${seed}`)
  const form = forms[name]
  const body = turned(form.outline, form.wall)
  const upright = name !== '盘'
  const setting: Setting = {
    ...chance.pick(settings),
    pitch: body.top < 1 ? 0.42 : 0.13,
    fill: name === '笔筒' ? 0.62 : body.top < 1 ? 0.72 : 0.8,
  }
  if (!upright) setting.pitch = 0.75
  const turn = chance.next() + [0, 0.03, 0.5, 0.25, 0.75][view % 5] + (angle.turn ?? 0) / (2 * Math.PI)
  if (view === 1) setting.look = { x: 0.05, y: body.top * 0.62, zoom: 2.4 }
  if (view === 3) setting.pitch += 0.3

  const painting = paintings[glaze]
  const plain = monochromes[glaze]
  const bands = painting
    ? await paintBands(
        form,
        body,
        painting[1](chance),
        (width / (Math.max(body.top, body.radius) / 0.78)) * (setting.look?.zoom ?? 1),
        !upright,
      )
    : []
  const palette = painting?.[0] ?? cobalt
  const shift = chance.next()

  const round = (x: number, z: number) => Math.sqrt(x * x + z * z)
  const radiusOf =
    glaze === '粉彩花鸟'
      ? (x: number, z: number) =>
          round(x, z) / (1 + 0.085 * Math.abs(Math.cos(2 * Math.atan2(x, z) + 0.6)) - 0.05)
      : round
  return photograph(
    {
      radius: body.radius,
      top: body.top,
      distance: (x, y, z) => body.distance(radiusOf(x, z), y),
      surface(x, y, z) {
        const radius = radiusOf(x, z)
        const around = Math.atan2(x, z) / (2 * Math.PI) + turn
        const foot = rise(0.035, 0.02, y)
        if (plain) {
          if (glaze === '金缮' && isSeam(around + 0.012 * cloud(around * 4, y * 2), y))
            return { colour: [206, 160, 74], gloss: 0.9, metal: 0.7 }
          const edge = clamp(rise(body.top - 0.035, body.top, y) + rise(0.07, 0.02, y) * 0.8)
          let colour = blend(plain.deep, plain.thin, edge * 0.8)
          const flow = cloud(around * 2 + shift, y * 0.35)
          colour = blend(colour, plain.thin, (flow - 0.5) * 0.12 + 0.03)
          if (plain.clouds)
            colour = blend(
              colour,
              plain.clouds,
              rise(0.42, 0.75, cloud(around * 2 + shift, y * 0.5 + flow * 0.1)) * 0.85,
            )
          if (plain.crackle) {
            const net =
              Math.abs(cloud(around * 6, y * 1.3 + shift) - 0.5) *
              Math.abs(cloud(around * 5 + 0.4, y * 1.1) - 0.5)
            colour = blend(colour, [96, 92, 76], plain.crackle * rise(0.004, 0.0005, net))
          }
          return { colour: blend(colour, [170, 140, 112], foot), gloss: plain.gloss * (1 - foot) }
        }
        // a dish is painted inside, around its middle; all else outside
        const way = upright ? body.along(y) : radius / body.radius
        const inner = upright && radius < body.radius && body.distance(radius + 0.03, y) < 0
        let strength = 0
        if (!inner)
          for (const band of bands)
            if (way >= band.from && way < band.to) strength = strengthAt(band, way, around)
        const heaped = cloud(around * 7 + shift, y * 2.2)
        const glazed = blend(palette.glaze, [214, 224, 226], (heaped - 0.5) * 0.3)
        const dose = clamp(strength * (0.78 + 0.4 * heaped))
        const wash =
          palette.enamels?.[Math.floor((around * 5 + way * 7 + 9) * 2) % palette.enamels.length] ??
          palette.wash
        const colour = dose < 0.5 ? blend(glazed, wash, dose * 2) : blend(wash, palette.full, dose * 2 - 1)
        return { colour: blend(colour, [186, 160, 132], foot), gloss: 1 - foot }
      },
    },
    width,
    width,
    setting,
    angle,
  )
}
