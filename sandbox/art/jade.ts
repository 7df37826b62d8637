import { clamp, cloud, mix, rise } from './noise'
import { landscape } from './ornament'
import { mask, type Picture } from './picture'
import { Chance } from './random'
import { block, ellipsoid, join, rod } from './sdfShapes'
import { photograph, type Angle, type Colour, type Model, type Setting } from './studio'
import { jadeSubject, type jadeForms, type jadeStones } from './subjects'

type Form = (typeof jadeForms)[number]

const stones: Record<(typeof jadeStones)[number], [body: Colour, vein: Colour, skin: Colour]> = {
  和田白玉: [
    [232, 230, 214],
    [246, 244, 234],
    [168, 102, 48],
  ],
  碧玉: [
    [62, 116, 78],
    [96, 150, 104],
    [40, 70, 48],
  ],
  青玉: [
    [156, 172, 146],
    [186, 198, 172],
    [134, 108, 66],
  ],
  黄玉: [
    [222, 188, 112],
    [238, 212, 150],
    [158, 92, 40],
  ],
  翡翠: [
    [104, 178, 128],
    [206, 228, 208],
    [60, 148, 88],
  ],
  墨玉: [
    [48, 54, 52],
    [74, 82, 78],
    [120, 124, 116],
  ],
}

/** Flat carvings: an outline and, brighter where it stands higher, its relief, in a box of 200. */
const plaques: Partial<Record<Form, { shape: string; relief: string }>> = {
  山水牌: {
    shape:
      '<path d="M52 34C52 26 64 26 70 26C80 26 84 16 100 16C116 16 120 26 130 26C136 26 148 26 148 34V168C148 178 142 182 134 182H66C58 182 52 178 52 168Z"/>',
    relief:
      '<rect width="200" height="200" fill="#888"/><rect x="61" y="42" width="78" height="130" rx="4" fill="#444"/><path d="M61 150C70 118 78 124 84 100C88 80 96 82 100 98C106 116 112 110 118 126C126 140 134 138 139 146V172H61Z" fill="#999"/><path d="M84 100C82 116 76 128 70 146M92 92C92 112 88 126 82 146M104 106C108 122 106 134 100 150M120 130C122 140 122 148 118 160" stroke="#555" stroke-width="2.4" fill="none"/><path d="M112 172C110 150 118 142 112 126M113 140C120 134 126 134 130 128M112 132C106 126 100 126 96 122" stroke="#eee" stroke-width="4" fill="none"/><ellipse cx="131" cy="124" rx="11" ry="5" fill="#fff"/><ellipse cx="111" cy="116" rx="13" ry="6" fill="#fff"/><ellipse cx="94" cy="118" rx="9" ry="5" fill="#eee"/><circle cx="122" cy="62" r="9" fill="#ddd"/><path d="M66 66c8 -6 14 4 22 -2M70 76c8 -5 12 3 20 -1" stroke="#bbb" stroke-width="3" fill="none"/><circle cx="100" cy="30" r="5" fill="#000"/>',
  },
  蝉佩: {
    shape:
      '<path d="M100 20C118 20 128 30 130 44C146 62 146 110 132 150C124 168 112 182 100 186C88 182 76 168 68 150C54 110 54 62 70 44C72 30 82 20 100 20Z"/>',
    relief:
      '<rect width="200" height="200" fill="#999"/><path d="M72 48C86 58 114 58 128 48" stroke="#222" stroke-width="4" fill="none"/><path d="M100 66C90 100 92 150 100 184M100 66C110 100 108 150 100 184" stroke="#222" stroke-width="3.5" fill="none"/><path d="M78 62C66 96 72 140 90 172M122 62C134 96 128 140 110 172M86 66C76 100 80 136 94 166M114 66C124 100 120 136 106 166" stroke="#444" stroke-width="2.4" fill="none"/><ellipse cx="76" cy="38" rx="8" ry="9" fill="#fff"/><ellipse cx="124" cy="38" rx="8" ry="9" fill="#fff"/><path d="M100 22V46M92 28L100 40L108 28" stroke="#333" stroke-width="3" fill="none"/>',
  },
  如意佩: {
    shape:
      '<path d="M100 60C104 36 124 26 144 34C168 42 176 70 162 90C152 104 134 104 126 98C132 114 122 130 112 140C106 150 104 164 100 172C96 164 94 150 88 140C78 130 68 114 74 98C66 104 48 104 38 90C24 70 32 42 56 34C76 26 96 36 100 60Z"/>',
    relief:
      '<rect width="200" height="200" fill="#aaa"/><path d="M100 70C106 48 122 38 140 44C160 52 164 72 152 84C142 92 128 84 132 72C136 64 146 68 144 74M100 70C94 48 78 38 60 44C40 52 36 72 48 84C58 92 72 84 68 72C64 64 54 68 56 74M100 74C112 88 114 108 100 128C86 108 88 88 100 74ZM100 128V160M86 116C88 128 94 138 100 144C106 138 112 128 114 116" stroke="#333" stroke-width="4.5" fill="none" stroke-linecap="round"/><circle cx="100" cy="98" r="6" fill="#fff"/>',
  },
}

const GRID = 100

/** Distances to a flat outline, from the points where its edge crosses the grid. */
async function flat(shape: string): Promise<(x: number, z: number) => number> {
  const values = await mask(GRID, GRID, '0 0 200 200', `<g fill="#fff">${shape}</g>`)
  const edge: number[] = []
  for (let y = 0; y < GRID - 1; y++) {
    for (let x = 0; x < GRID - 1; x++) {
      const a = values[y * GRID + x] - 0.5
      const b = values[y * GRID + x + 1] - 0.5
      const c = values[(y + 1) * GRID + x] - 0.5
      if (a * b < 0) edge.push(x + a / (a - b), y)
      if (a * c < 0) edge.push(x, y + a / (a - c))
    }
  }
  const grid = new Float32Array(GRID * GRID)
  for (let at = 0; at < grid.length; at++) {
    const x = at % GRID
    const y = Math.floor(at / GRID)
    let near = 1e9
    for (let i = 0; i < edge.length; i += 2)
      near = Math.min(near, (edge[i] - x) ** 2 + (edge[i + 1] - y) ** 2)
    grid[at] = ((values[at] > 0.5 ? -1 : 1) * Math.sqrt(near) * 2) / GRID
  }
  return (x, z) => {
    const px = clamp((x + 1) * 0.5 * GRID - 0.5, 0, GRID - 1.001)
    const py = clamp((z + 1) * 0.5 * GRID - 0.5, 0, GRID - 1.001)
    const x0 = px | 0
    const y0 = py | 0
    const at = y0 * GRID + x0
    return mix(
      mix(grid[at], grid[at + 1], px - x0),
      mix(grid[at + GRID], grid[at + GRID + 1], px - x0),
      py - y0,
    )
  }
}

/** A disc of jade between two heights, its edge rounded. */
function slab(gap: number, y: number, half: number, round: number): number {
  const a = gap + round
  const b = Math.abs(y - half) - half + round
  return Math.sqrt(Math.max(a, 0) ** 2 + Math.max(b, 0) ** 2) + Math.min(Math.max(a, b), 0) - round
}

type Shape = Pick<Model, 'distance' | 'radius' | 'top'> & {
  relief?: (x: number, y: number, z: number) => number
  pitch: number
  caution?: number
  skin?: boolean
}

async function shapeOf(form: Form, chance: Chance, width: number): Promise<Shape> {
  const plaque = plaques[form]
  if (plaque) {
    const size = Math.min(600, width)
    const [outline, relief] = await Promise.all([
      flat(plaque.shape),
      mask(
        size,
        size,
        '0 0 200 200',
        `<filter id="soft"><feGaussianBlur stdDeviation=".9"/></filter><g filter="url(#soft)">${plaque.relief}</g>`,
      ),
    ])
    return {
      radius: 0.95,
      top: 0.16,
      pitch: 1.28,
      distance: (x, y, z) => slab(outline(x, z), y, 0.08, 0.055),
      relief: (x, _, z) =>
        relief[
          Math.floor(clamp((z + 1) / 2, 0, 0.999) * size) * size +
            Math.floor(clamp((x + 1) / 2, 0, 0.999) * size)
        ],
    }
  }
  if (form === '玉璧') {
    return {
      radius: 0.96,
      top: 0.13,
      pitch: 1.16,
      distance: (x, y, z) => {
        const r = Math.sqrt(x * x + z * z)
        return slab(Math.max(r - 0.9, 0.27 - r), y, 0.065, 0.025)
      },
      relief: (x, _, z) => {
        const r = Math.sqrt(x * x + z * z)
        if (r > 0.82 || r < 0.35) return 0.85
        const row = Math.floor(r / 0.09)
        const count = Math.round(row * 6.4)
        const turn = (Math.atan2(x, z) / (2 * Math.PI)) * count + row * 0.5
        const off = Math.hypot((turn - Math.floor(turn) - 0.5) * 0.09, r - (row + 0.5) * 0.09)
        return 0.25 + 0.75 * rise(0.038, 0.012, off)
      },
    }
  }
  if (form === '平安扣') {
    return {
      radius: 0.8,
      top: 0.3,
      pitch: 0.98,
      distance: (x, y, z) => {
        const r = Math.sqrt(x * x + z * z)
        return slab(Math.max(r - 0.74, 0.15 - r), y, 0.14, 0.12)
      },
    }
  }
  if (form === '手镯') {
    return {
      radius: 0.95,
      top: 0.26,
      pitch: 0.72,
      distance: (x, y, z) => Math.hypot(Math.sqrt(x * x + z * z) - 0.8, y - 0.12) - 0.12,
    }
  }
  if (form === '玉玺') {
    return {
      radius: 0.72,
      top: 1.25,
      pitch: 0.3,
      distance(x, y, z) {
        const c = 0.86
        const s = 0.5
        const tx = x * c - z * s
        const tz = x * s + z * c
        const base = Math.min(
          block(tx, y - 0.32, tz, 0.48, 0.32, 0.48, 0.04),
          block(tx, y - 0.67, tz, 0.42, 0.05, 0.42, 0.03),
        )
        if (y < 0.5) return Math.min(base, 0.2 + 0.7 - y)
        let beast = ellipsoid(tx, y - 0.86, tz, 0.34, 0.17, 0.2)
        beast = join(beast, ellipsoid(tx - 0.3, y - 1, tz, 0.17, 0.15, 0.15), 0.12)
        beast = join(beast, ellipsoid(tx - 0.44, y - 0.94, tz, 0.1, 0.07, 0.1), 0.06)
        for (const side of [-1, 1]) {
          beast = join(
            beast,
            rod(tx, y, tz, [0.22, 0.86, 0.17 * side], [0.34, 0.72, 0.22 * side], 0.07, 0.05),
            0.05,
          )
          beast = join(
            beast,
            rod(tx, y, tz, [-0.2, 0.86, 0.17 * side], [-0.12, 0.72, 0.24 * side], 0.085, 0.05),
            0.05,
          )
          beast = join(
            beast,
            rod(tx, y, tz, [0.24, 1.1, 0.08 * side], [0.14, 1.2, 0.1 * side], 0.035, 0.015),
            0.03,
          )
        }
        beast = join(beast, rod(tx, y, tz, [-0.3, 0.88, 0], [-0.38, 1.08, 0.06], 0.06, 0.03), 0.06)
        return Math.min(base, beast)
      },
    }
  }
  // a boulder with a landscape cut into its face
  const shift = chance.next()
  const cut = await mask(500, 300, '0 0 167 100', landscape(chance).draw)
  return {
    radius: 0.86,
    top: 1.1,
    pitch: 0.16,
    caution: 0.6,
    skin: true,
    relief: (x, y) =>
      0.85 -
      0.6 *
        cut[
          Math.floor(clamp(1.05 - y, 0, 0.999) * 300) * 500 +
            Math.floor(clamp((x + 0.85) / 1.7, 0, 0.999) * 500)
        ],
    distance(x, y, z) {
      const lean = x - (y - 0.5) * 0.16
      let gap = ellipsoid(lean, y - 0.5, z, 0.82, 0.56, 0.42)
      if (gap > 0.35) return gap - 0.14
      gap = join(gap, ellipsoid(lean + 0.12, y - 0.84, z, 0.42, 0.4, 0.3), 0.18)
      const broad = cloud(x * 0.16 + shift, y * 0.22 + z * 0.12)
      const path = Math.sin((y + 0.35 * broad + 0.12 * x) * 17)
      return Math.max(
        gap +
          0.16 * broad -
          (z > -0.1 ? 0.022 * rise(-0.3, 0.5, path) : 0) +
          0.02 * cloud(x * 0.5, y * 0.5 + z * 0.3),
        -y,
      )
    },
  }
}

const settings: Pick<Setting, 'ground' | 'wall'>[] = [
  { ground: [92, 88, 84], wall: [74, 71, 68] },
  { ground: [190, 180, 164], wall: [168, 158, 143] },
  { ground: [132, 138, 138], wall: [110, 116, 117] },
]

export async function jade(seed: number, view: number, width: number, angle: Angle = {}): Promise<Picture> {
  const { form, stone } = jadeSubject(seed)
  const chance = new Chance(`jade-${seed}`)
  const { relief, pitch, caution, skin, ...shape } = await shapeOf(form, chance, width)
  const [body, vein, rind] = stones[stone]
  const shift = chance.next()
  const dark = stone === '墨玉' || stone === '碧玉'
  const setting = dark ? settings[1 + (seed % 2)] : chance.pick(settings)
  const turn = [0, 0.1, 0.5, 0.9, 0.25][view % 5]
  const c = Math.cos(turn + (angle.turn ?? 0))
  const s = Math.sin(turn + (angle.turn ?? 0))

  return photograph(
    {
      ...shape,
      caution,
      distance: (x, y, z) => shape.distance(x * c - z * s, y, x * s + z * c),
      surface(wx, y, wz, normal) {
        const x = wx * c - wz * s
        const z = wx * s + wz * c
        if (relief && skin && normal[2] > 0.1) {
          const e = 0.007
          normal[0] -= (relief(x + e, y, z) - relief(x - e, y, z)) * 0.7
          normal[1] -= (relief(x, y + e, z) - relief(x, y - e, z)) * 0.7
          const size = Math.hypot(...normal)
          for (let i = 0; i < 3; i++) normal[i] /= size
        } else if (relief && normal[1] > 0.5) {
          const e = 0.008
          const dx = (relief(x + e, y, z) - relief(x - e, y, z)) * 0.85
          const dz = (relief(x, y, z + e) - relief(x, y, z - e)) * 0.85
          normal[0] -= dx * c + dz * s
          normal[2] -= -dx * s + dz * c
          const size = Math.hypot(...normal)
          for (let i = 0; i < 3; i++) normal[i] /= size
        }
        const soft = cloud(x * 0.33 + shift, z * 0.33 + y * 0.2)
        const fine = cloud(x * 0.9 + shift, z * 0.8 + y * 0.5)
        const rust = skin
          ? rise(0.56, 0.72, cloud(x * 0.3 + shift, y * 0.3 + 0.5)) * 0.8
          : rise(0.8, 0.97, soft) * 0.55
        const colour: Colour = [0, 0, 0]
        for (let i = 0; i < 3; i++)
          colour[i] =
            mix(mix(body[i], vein[i], rise(0.35, 0.8, soft) * 0.7 + (fine - 0.5) * 0.25), rind[i], rust) *
            (relief ? 0.8 + 0.24 * relief(x, y, z) : 1)
        return { colour, gloss: 0.62, glow: dark ? 0.06 : 0.17 }
      },
    },
    width,
    width,
    {
      ...setting,
      pitch,
      fill: pitch > 0.5 ? 0.72 : 0.7,
      ...(view === 1 ? { look: { x: 0.1, y: shape.top * 0.5, zoom: 2 } } : {}),
    },
    angle,
  )
}
