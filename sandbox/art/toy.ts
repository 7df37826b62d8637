import { cloud } from './noise'
import { scroll } from './ornament'
import { mask, type Picture } from './picture'
import { Chance } from './random'
import { ellipsoid, join, rod } from './sdfShapes'
import { photograph, type Angle, type Colour, type Surface } from './studio'
import { toySubject, type toyForms } from './subjects'

type Form = (typeof toyForms)[number]

interface Skin {
  main: Colour
  second: Colour
  accent: Colour
  /** painted with scrolling flowers in `accent` */
  flowers?: boolean
}

const skins: Record<string, Skin> = {
  青花: { main: [238, 240, 238], second: [238, 240, 238], accent: [34, 62, 142], flowers: true },
  朱砂: { main: [206, 52, 42], second: [244, 226, 196], accent: [232, 176, 66] },
  奶糖: { main: [248, 232, 208], second: [255, 250, 240], accent: [240, 150, 140] },
  夜航: { main: [44, 62, 104], second: [226, 230, 236], accent: [242, 196, 84] },
  春日: { main: [170, 204, 150], second: [252, 248, 232], accent: [246, 168, 176] },
  墨色: { main: [52, 52, 56], second: [238, 236, 230], accent: [204, 62, 48] },
}

const dark: Colour = [34, 30, 32]
const HEAD = 1.16

/** Every figure has a big round head at the same place, so they share a face; the rest makes the animal. */
interface Body {
  parts(x: number, y: number, z: number): number
  colour(x: number, y: number, z: number, skin: Skin): Colour
  top: number
  head?: [number, number, number]
}

const torso = (x: number, y: number, z: number) => {
  let gap = ellipsoid(x, y - 0.42, z, 0.36, 0.42, 0.32)
  const side = Math.abs(x)
  gap = join(gap, ellipsoid(side - 0.17, y - 0.07, z - 0.1, 0.15, 0.1, 0.2), 0.05)
  return join(gap, rod(side, y, z, [0.32, 0.62, 0.06], [0.4, 0.36, 0.16], 0.095, 0.085), 0.06)
}

const bodies: Record<Form, Body> = {
  月兔: {
    top: 2.2,
    parts: (x, y, z) =>
      join(torso(x, y, z), rod(Math.abs(x), y, z, [0.2, 1.6, 0], [0.3, 2.05, -0.06], 0.11, 0.1), 0.05),
    colour: (x, y, z, k) =>
      y > 1.62 && z > 0.03 && Math.abs(Math.abs(x) - 0.2 - (y - 1.6) * 0.22) < 0.055
        ? k.accent
        : y < 0.86 && z > 0.12 && Math.hypot(x, y - 0.42) < 0.23
          ? k.second
          : k.main,
  },
  醒狮: {
    top: 1.9,
    parts(x, y, z) {
      let gap = torso(x, y, z)
      const turn = Math.atan2(x, y - HEAD)
      const mane = Math.hypot(x, y - HEAD) - 0.58 - 0.05 * Math.cos(turn * 13)
      const a = Math.max(mane + 0.08, 0)
      const b = Math.max(Math.abs(z + 0.08) - 0.05, 0)
      gap = Math.min(
        gap,
        (Math.sqrt(a * a + b * b) + Math.min(0, Math.max(mane + 0.08, Math.abs(z + 0.08) - 0.05)) - 0.08) *
          0.7,
      )
      gap = Math.min(gap, rod(x, y, z, [0, 1.6, 0.18], [0, 1.8, 0.24], 0.1, 0.05))
      return join(gap, ellipsoid(Math.abs(x) - 0.2, y - 1.4, z - 0.38, 0.17, 0.07, 0.1), 0.03)
    },
    colour: (x, y, z, k) =>
      z < 0.06 && Math.hypot(x, y - HEAD) > 0.5
        ? k.accent
        : y > 1.56
          ? k.accent
          : y > 1.33 && z > 0.3
            ? k.second
            : y < 0.84 && (y * 8) % 2 < 0.5
              ? k.accent
              : k.main,
  },
  熊猫: {
    top: 1.78,
    parts: (x, y, z) =>
      join(torso(x, y, z), ellipsoid(Math.abs(x) - 0.39, y - 1.56, z + 0.02, 0.16, 0.16, 0.09), 0.03),
    colour: (x, y, z, k) => {
      const side = Math.abs(x)
      const shade: Colour = k.flowers ? k.accent : k.main[0] > 230 ? dark : k.main
      if (y > 1.45 && side > 0.28) return shade
      if (z > 0.2 && y > 1 && ((side - 0.19) / 0.115) ** 2 + ((y - 1.12 + side * 0.15) / 0.15) ** 2 < 1)
        return shade
      if (y < 0.8 && (side > 0.29 || y < 0.17 || (y > 0.62 && y < 0.84))) return shade
      return k.second
    },
  },
  小鹿: {
    top: 2.1,
    parts(x, y, z) {
      const side = Math.abs(x)
      let gap = torso(x, y, z)
      gap = join(gap, rod(side, y, z, [0.2, 1.55, 0], [0.32, 1.9, -0.02], 0.05, 0.042), 0.03)
      gap = join(gap, rod(side, y, z, [0.27, 1.74, 0], [0.46, 1.9, 0], 0.042, 0.036), 0.03)
      gap = join(gap, rod(side, y, z, [0.32, 1.9, -0.02], [0.26, 2.04, 0], 0.04, 0.035), 0.02)
      return join(gap, ellipsoid(side - 0.56, y - 1.42, z, 0.17, 0.08, 0.06), 0.03)
    },
    colour: (x, y, z, k) =>
      y > 1.62
        ? k.accent
        : y < 0.8 && z > 0.12 && Math.hypot(x, y - 0.42) < 0.22
          ? k.second
          : cloudSpots(x, y, z)
            ? k.second
            : k.main,
  },
  福猫: {
    top: 1.86,
    parts(x, y, z) {
      const side = Math.abs(x)
      let gap = join(torso(x, y, z), rod(side, y, z, [0.3, 1.5, 0], [0.39, 1.74, 0], 0.16, 0.03), 0.04)
      gap = join(gap, rod(x, y, z, [0.4, 0.66, 0.08], [0.62, 1.02, 0.18], 0.1, 0.11), 0.05)
      return Math.min(gap, Math.hypot(x, y - 0.74, z - 0.34) - 0.075)
    },
    colour: (x, y, z, k) => {
      if (Math.hypot(x, y - 0.74, z - 0.34) < 0.09) return [236, 186, 66]
      if (y > 0.74 && y < 0.84 && Math.hypot(x, z) < 0.42) return [200, 48, 40]
      if (y > 1.5 && z > 0.03) return k.accent
      return x > 0.12 && y > 1.28 && cloud(x * 0.4, y * 0.4) > 0.35
        ? k.accent
        : y < 0.7 && z > 0.16 && Math.hypot(x, y - 0.4) < 0.24
          ? k.second
          : k.main
    },
  },
  年年有鱼: {
    top: 1.9,
    parts(x, y, z) {
      const side = Math.abs(x)
      let gap = join(
        ellipsoid(x, y - 0.44, z, 0.38, 0.46, 0.32),
        ellipsoid(side - 0.2, y - 0.08, z - 0.05, 0.2, 0.08, 0.15),
        0.05,
      )
      gap = join(gap, ellipsoid(side - 0.46, y - 0.56, z, 0.2, 0.12, 0.06), 0.04)
      return join(gap, Math.max(ellipsoid(x, y - 1.6, z, 0.07, 0.26, 0.24), 0), 0.04)
    },
    colour: (x, y, z, k) => {
      const row = Math.floor(y / 0.115)
      const px = Math.atan2(x, z) * 2.7 + (row % 2) * 0.5
      if (y < 0.86 && Math.abs(x) < 0.42)
        return Math.hypot(px - Math.floor(px) - 0.5, (y / 0.115 - row - 1) * 0.62) < 0.56 ? k.main : k.accent
      return y > 1.58 || Math.abs(x) > 0.43 ? k.accent : k.second
    },
  },
  不倒翁: {
    top: 1.74,
    parts: (x, y, z) =>
      join(
        ellipsoid(x, y - 0.52, z, 0.56, 0.52, 0.5),
        rod(x, y, z, [0, 1.64, 0], [0, 1.7, 0], 0.09, 0.06),
        0.03,
      ),
    colour: (x, y, z, k) =>
      y > 1.6
        ? k.accent
        : y > 0.84
          ? Math.hypot(x, y - 1.12) < 0.4 && z > 0
            ? k.second
            : k.main
          : Math.abs(y - 0.62) < 0.035 || Math.abs(y - 0.3) < 0.035
            ? k.accent
            : Math.hypot(x, y - 0.46) < 0.13 && z > 0
              ? k.accent
              : k.main,
  },
  小恐龙: {
    top: 1.84,
    parts(x, y, z) {
      let gap = torso(x, y, z)
      for (const [py, pz, r] of [
        [1.66, -0.04, 0.12],
        [1.52, -0.34, 0.13],
        [1.2, -0.5, 0.13],
        [0.8, -0.36, 0.11],
        [0.5, -0.36, 0.1],
      ])
        gap = Math.min(
          gap,
          rod(x, y, z, [0, py - r * 0.4, pz + r * 0.4], [0, py + r * 0.6, pz - r * 0.5], r, 0.02),
        )
      gap = join(gap, rod(x, y, z, [0.1, 0.2, -0.2], [0.66, 0.16, -0.2], 0.17, 0.05), 0.1)
      return join(gap, ellipsoid(x, y - 1.02, z - 0.42, 0.24, 0.14, 0.14), 0.06)
    },
    colour: (x, y, z, k) =>
      (y > 1.56 && Math.abs(x) < 0.13) || (z < -0.3 && Math.abs(x) < 0.13)
        ? k.accent
        : y < 0.8 && z > 0.12 && Math.hypot(x, y - 0.42) < 0.25
          ? (y * 11) % 1 < 0.16
            ? k.main
            : k.second
          : k.main,
  },
}

const cloudSpots = (x: number, y: number, z: number) => z < 0.42 && cloud(x * 1.1 + 0.3, y * 1.1 + z) > 0.8

export async function toy(seed: number, view: number, width: number, angle: Angle = {}): Promise<Picture> {
  const { form, series } = toySubject(seed)
  const chance = new Chance(`toy-${seed}`)
  const body = bodies[form]
  const skin = skins[series]
  const vinyl = chance.chance(0.5)
  const ground = chance.pick<[Colour, Colour]>([
    [
      [246, 214, 190],
      [243, 196, 168],
    ],
    [
      [206, 222, 226],
      [182, 206, 214],
    ],
    [
      [240, 228, 196],
      [236, 214, 164],
    ],
    [
      [222, 212, 226],
      [204, 190, 214],
    ],
    [
      [214, 224, 204],
      [192, 208, 178],
    ],
  ])
  const { wide, draw } = scroll('peony')
  const flowers = skin.flowers ? await mask(480, 300, `0 0 ${wide} 100`, draw) : undefined
  const turn = [0.32, 0.2, 1.3, -0.7, 3][view % 5] * (seed % 2 ? 1 : -1)
  const c = Math.cos(turn + (angle.turn ?? 0))
  const s = Math.sin(turn + (angle.turn ?? 0))
  const head = (x: number, y: number, z: number) => ellipsoid(x, y - HEAD, z, 0.56, 0.46, 0.48)
  const distance = (x: number, y: number, z: number) => {
    const gap = head(x, y, z)
    return gap > 1.3 ? gap * 0.6 : join(gap, body.parts(x, y, z), 0.02)
  }

  const face = (x: number, y: number, z: number): Surface | undefined => {
    if (z < 0.2 || y < 0.82 || y > 1.5) return undefined
    const side = Math.abs(x)
    const eye = ((side - 0.2) / 0.058) ** 2 + ((y - 1.12) / 0.078) ** 2
    if (eye < 1)
      return Math.hypot(x - Math.sign(x) * 0.2 + 0.018, y - 1.152) < 0.02
        ? { colour: [255, 255, 255], gloss: 0.5 }
        : { colour: dark, gloss: 1 }
    if (Math.abs(Math.hypot(side - 0.028, y - 1.02) - 0.03) < 0.0085 && y < 1.02)
      return { colour: dark, gloss: 0.4 }
    if (Math.hypot(x, (y - 1.035) * 1.5) < 0.024) return { colour: [214, 104, 98], gloss: 0.6 }
    const blush = Math.hypot((side - 0.335) / 0.085, (y - 1.03) / 0.055)
    return blush < 1 ? { colour: [244, 158, 148], gloss: 0.4 } : undefined
  }

  return photograph(
    {
      radius: 0.78,
      top: body.top,
      caution: 0.88,
      distance: (x, y, z) => distance(x * c - z * s, y, x * s + z * c),
      surface(wx, y, wz) {
        const x = wx * c - wz * s
        const z = wx * s + wz * c
        const gloss = vinyl ? 0.35 : 0.95
        const drawn = head(x, y, z) < 0.012 || form === '小恐龙' ? face(x, y, z) : undefined
        if (drawn) return drawn
        let colour = body.colour(x, y, z, skin)
        if (flowers && (y < 0.82 || z < 0.1 || y > 1.34)) {
          const u = (Math.atan2(x, z) / Math.PI) * 1.5 + 5
          const v = y / 0.78 + 3
          const strength =
            flowers[
              Math.floor((1 - (v - Math.floor(v))) * 299.9) * 480 + Math.floor((u - Math.floor(u)) * 479.9)
            ]
          colour = colour.map((value, i) => value + (skin.accent[i] - value) * strength) as Colour
        }
        return { colour, gloss, glow: 0.05 }
      },
    },
    width,
    width,
    {
      ground: ground[0],
      wall: ground[1],
      pitch: 0.16,
      fill: 0.86,
      ...(view === 1 ? { look: { x: 0, y: 1.15, zoom: 1.6 } } : {}),
    },
    angle,
  )
}
