import { bamboo, boat, geese, pavilion, pine, plumBranch, stroke, tree, wander } from './brush'
import { column, seal, type Face } from './lettering'
import { clamp, cloud, mix, rise } from './noise'
import { blank, frayed, mask, paste, svg, type Picture } from './picture'
import { Chance } from './random'
import { inkSubject, type InkTheme } from './subjects'

type Colour = [number, number, number]

/** One range of hills, as far as it can be seen above the next. */
interface Range {
  ridge(x: number): number
  tone: number
  /** how soon the ink sinks into the mist */
  fade: number
  rough: number
  shift: number
  /** colour of the tops and of the slopes, and how strongly they lie on the paper */
  wash?: [top: Colour, slope: Colour, strength: number]
}

interface Scene {
  paper: Colour
  ranges: Range[]
  /** ink drawn by brush, in a box 1000 units wide */
  ink: string
  /** colours laid over it */
  colours: string
  sky?: (x: number, y: number) => number
  verse: [text: string, x: number, y: number, size: number]
}

function range(
  chance: Chance,
  base: number,
  height: number,
  count: number,
  wide: number,
  rest: Omit<Range, 'ridge' | 'shift'>,
): Range {
  const shift = chance.next()
  const peaks = Array.from({ length: count }, (_, i) => ({
    x: (i + chance.between(0.1, 0.9)) / count,
    high: height * chance.between(0.45, 1),
    wide: wide * chance.between(0.7, 1.3),
    lean: chance.between(0.65, 1.5),
  }))
  return {
    ...rest,
    shift,
    ridge(x) {
      let top = 0
      for (const peak of peaks) {
        const away = (x - peak.x) / peak.wide
        const side = Math.abs(away < 0 ? away * peak.lean : away / peak.lean)
        top = Math.max(top, peak.high * Math.exp(-(side ** 2.3)))
      }
      return (
        base -
        top -
        (cloud(x * 0.55 + shift, shift) - 0.5) * height * 0.36 -
        (cloud(x * 2.4 + shift, shift * 3) - 0.5) * height * 0.1
      )
    },
  }
}

const xuan: Colour = [240, 234, 220]
const silk: Colour = [214, 190, 148]
const old: Colour = [226, 211, 180]

const verses = [
  '空山新雨后',
  '江流天地外',
  '山色有无中',
  '白云深处有人家',
  '行到水穷处坐看云起时',
  '清泉石上流',
  '远上寒山石径斜',
  '一蓑烟雨任平生',
]

/** Ground near the viewer: a bank with trees on it. */
function bank(chance: Chance, high: number, side: number) {
  const rocks: string[] = []
  const ground = (x: number) =>
    high - 60 - 130 * Math.exp(-(((side > 0 ? 1000 - x : x) / 330) ** 2)) + 10 * Math.sin(x / 37)
  for (let i = 0; i < 9; i++) {
    const x = side > 0 ? 1000 - chance.between(0, 420) : chance.between(0, 420)
    const y = ground(x) + chance.between(0, 50)
    rocks.push(
      stroke(wander(chance, x - 60, y + 16, -0.5, 70, 3, 5, 0.5), 0.55) +
        stroke(wander(chance, x - 6, y - 18, 0.6, 66, 5, 2, 0.5), 0.6),
    )
  }
  return { ground, rocks: rocks.join('') }
}

function mountains(chance: Chance, theme: InkTheme, high: number): Scene {
  const far = high / 1000
  const rich = theme === '青绿'
  const autumn = theme === '秋山'
  const snow = theme === '雪景'
  const night = theme === '月夜'
  const wash = (depth: number): Range['wash'] =>
    rich
      ? [chance.chance(0.5) ? [44, 104, 128] : [64, 122, 96], [186, 158, 92], 0.35 + 0.5 * depth]
      : autumn
        ? [[178, 128, 80], [206, 172, 120], 0.25 + 0.3 * depth]
        : snow
          ? [[250, 248, 242], [248, 246, 240], 0.95]
          : night
            ? [[70, 84, 100], [150, 156, 156], 0.25]
            : undefined
  const ranges: Range[] = []
  const count = theme === '江帆' ? 3 : 5
  const river = theme === '江帆' || night
  for (let i = 0; i < count; i++) {
    const depth = i / (count - 1)
    const base = far * (river ? 0.4 + 0.1 * depth : 0.5 + 0.36 * depth)
    const height =
      far * (river ? 0.12 + 0.06 * chance.next() : (0.34 - 0.2 * depth) * chance.between(0.75, 1.2))
    ranges.push(
      range(chance, base, height, chance.whole(2, 4), river ? 0.2 : 0.13 + 0.05 * depth, {
        tone: (snow ? 0.12 : 0.3) + (snow ? 0.2 : 0.8) * depth ** 1.2,
        fade: far * (0.085 + 0.045 * chance.next()) * (river ? 0.5 : 1),
        rough: 0.35 + 0.65 * depth,
        wash: wash(depth),
      }),
    )
  }

  const side = chance.chance(0.5) ? 1 : -1
  const near = bank(chance, high, side)
  const ink: string[] = [near.rocks]
  const colours: string[] = []
  const from = side > 0 ? 1000 : 0
  const trees = chance.whole(3, 5)
  for (let i = 0; i < trees; i++) {
    const x = from - side * (70 + i * 82 + chance.between(-20, 20))
    const size = high * chance.between(0.13, 0.24) * (high > 1200 ? 0.85 : 1.15)
    if ((autumn && i % 2 === 0) || snow || (!rich && i % 3 === 2)) {
      const { wood, tips } = tree(chance, x, near.ground(x) + 14, size)
      ink.push(wood)
      for (const [tx, ty] of snow ? [] : tips) {
        for (let dot = 0; dot < 7; dot++) {
          const spot = `cx="${(tx + chance.between(-1, 1) * size * 0.075).toFixed(1)}" cy="${(ty + chance.between(-1, 1) * size * 0.06).toFixed(1)}" rx="${(size * chance.between(0.01, 0.019)).toFixed(1)}" ry="${(size * 0.01).toFixed(1)}"`
          if (autumn)
            colours.push(
              `<ellipse ${spot} fill="${chance.pick(['#b8402a', '#cc5a2c', '#a8321f', '#d08a34'])}" fill-opacity=".85"/>`,
            )
          else ink.push(`<ellipse ${spot} fill="#fff" fill-opacity=".6"/>`)
        }
      }
    } else ink.push(pine(chance, x, near.ground(x) + 14, size))
  }
  const hut = from - side * chance.between(330, 420)
  if (!river) ink.push(pavilion(hut, near.ground(hut) + 12, 74))
  const water = high * (river ? 0.66 : 0.9)
  if (river) {
    ink.push(
      boat(
        500 - side * chance.between(60, 260),
        water + chance.between(-20, 50),
        92,
        theme === '江帆' && chance.chance(0.7),
      ),
    )
    if (theme === '江帆')
      for (let i = 0; i < 3; i++)
        ink.push(boat(500 + side * (140 + i * 70), high * 0.5 + i * 12, 30 + i * 6, true, 0.5))
  }
  if (!snow && !night) ink.push(geese(side > 0 ? 620 : 150, high * 0.13, 17, chance.whole(4, 7)))
  const moon: [number, number, number] = [side > 0 ? 0.3 : 0.7, far * 0.19, 0.062]
  return {
    paper: rich ? silk : night ? [222, 216, 200] : autumn ? old : xuan,
    ranges,
    ink: ink.join(''),
    colours: colours.join(''),
    sky: snow
      ? (x, y) => 0.3 * rise(far * 0.9, 0, y) + 0.14 * cloud(x * 0.4, y * 0.4)
      : night
        ? (x, y) => {
            const gap = Math.hypot(x - moon[0], y - moon[1])
            return (
              (0.6 * rise(far * 0.85, 0, y) + 0.16 * cloud(x * 0.5, y * 0.5)) *
              rise(moon[2], moon[2] + 0.0035, gap) *
              (0.55 + 0.45 * rise(moon[2], 0.42, gap))
            )
          }
        : undefined,
    verse: [chance.pick(verses), side > 0 ? 92 : 908, high * 0.075, high > 1200 ? 36 : 30],
  }
}

function bambooScene(chance: Chance, high: number): Scene {
  const ink: string[] = []
  const side = chance.chance(0.5) ? 1 : -1
  for (let i = 0; i < 3; i++)
    ink.push(
      bamboo(
        chance,
        500 + side * chance.between(20, 320),
        high + 30,
        high * chance.between(0.8, 1.1),
        0.3,
        17,
      ),
    )
  for (let i = 0; i < 3; i++)
    ink.push(
      bamboo(chance, 500 + side * (60 + i * 115), high + 30, high * (1.06 - i * 0.17), 0.92, 22 - i * 4),
    )
  return {
    paper: xuan,
    ranges: [],
    ink: ink.join(''),
    colours: '',
    verse: [
      chance.pick(['未出土时先有节', '咬定青山不放松', '衙斋卧听萧萧竹']),
      side > 0 ? 110 : 890,
      high * 0.09,
      38,
    ],
  }
}

function plumScene(chance: Chance, high: number): Scene {
  const side = chance.chance(0.5) ? 1 : -1
  const { wood, blossoms } = plumBranch(
    chance,
    side > 0 ? 1010 : -10,
    high * 0.86,
    side > 0 ? -2.45 : -0.7,
    Math.min(760, high * 0.62),
  )
  const red = chance.chance(0.6)
  const petals = blossoms
    .map(([x, y, size]) => {
      const turn = chance.between(0, 72)
      const body = Array.from({ length: 5 }, (_, i) => {
        const angle = ((turn + i * 72) * Math.PI) / 180
        return `<circle cx="${(x + Math.cos(angle) * 10 * size).toFixed(1)}" cy="${(y + Math.sin(angle) * 10 * size).toFixed(1)}" r="${(9.6 * size).toFixed(1)}" ${
          red
            ? `fill="${chance.pick(['#c23a46', '#d05560', '#b52c3a', '#dd7f83'])}" fill-opacity="${chance.between(0.5, 0.85).toFixed(2)}"`
            : 'fill="#f8f4ea" stroke="#55504a" stroke-width="1.3"'
        }/>`
      }).join('')
      const pistils = Array.from({ length: 9 }, (_, i) => {
        const angle = (i * 40 * Math.PI) / 180
        return `M${x} ${y}L${(x + Math.cos(angle) * 8 * size).toFixed(1)} ${(y + Math.sin(angle) * 8 * size).toFixed(1)}`
      }).join('')
      return `${body}<path d="${pistils}" stroke="#3a2420" stroke-width="1"/><circle cx="${x}" cy="${y}" r="2" fill="#e6c25a"/>`
    })
    .join('')
  return {
    paper: red ? xuan : old,
    ranges: [],
    ink: wood,
    colours: petals,
    verse: [
      chance.pick(['疏影横斜水清浅', '凌寒独自开', '只留清气满乾坤']),
      side > 0 ? 110 : 890,
      high * 0.09,
      38,
    ],
  }
}

function lotusScene(chance: Chance, high: number): Scene {
  const ink: string[] = []
  const colours: string[] = []
  const side = chance.chance(0.5) ? 1 : -1
  const pad = (x: number, y: number, size: number, tone: number) => {
    const points: string[] = []
    for (let i = 0; i <= 40; i++) {
      const angle = (i / 40) * 2 * Math.PI
      const r = size * (1 + 0.1 * Math.sin(angle * 3 + x) + 0.05 * Math.sin(angle * 7 + y))
      points.push(`${(x + Math.cos(angle) * r).toFixed(1)} ${(y + Math.sin(angle) * r * 0.55).toFixed(1)}`)
    }
    ink.push(`<path d="M${points.join('L')}Z" fill="#fff" fill-opacity="${tone}"/>`)
    for (let i = 0; i < 13; i++) {
      const angle = (i / 13) * 2 * Math.PI + 0.2
      ink.push(
        stroke(
          [
            [x, y, 5],
            [x + Math.cos(angle) * size * 0.5, y + Math.sin(angle) * size * 0.29, 3.6],
            [x + Math.cos(angle) * size * 0.93, y + Math.sin(angle) * size * 0.5, 1],
          ],
          Math.min(1, tone + 0.35),
        ),
      )
    }
  }
  const stem = (x: number, y: number) =>
    ink.push(
      stroke(
        wander(chance, x, y, Math.PI / 2 + chance.between(-0.12, 0.12), high - y + 40, 8, 9, 0.08),
        0.55,
      ),
    )
  for (let i = 0; i < 5; i++) {
    const x = 500 + side * (i * 110 - 150) + chance.between(-40, 40)
    const y = high * (0.46 + 0.1 * i) + chance.between(-30, 30)
    stem(x, y)
    pad(x, y, chance.between(130, 235), chance.between(0.28, 0.72))
  }
  for (let i = 0; i < 2; i++) {
    const x = 500 - side * (60 + i * 170)
    const y = high * (0.3 + 0.13 * i)
    stem(x, y + 10)
    const size = i ? 62 : 96
    const petal = (turn: number, long: number, wide: number, strength: number) =>
      `<path transform="translate(${x} ${y}) rotate(${turn})" d="M0 0C${-wide} ${-long * 0.3} ${-wide * 0.9} ${-long * 0.75} 0 ${-long}C${wide * 0.9} ${-long * 0.75} ${wide} ${-long * 0.3} 0 0Z" fill="url(#blush)" fill-opacity="${strength}" stroke="#7c4a4c" stroke-opacity=".7" stroke-width="1.6"/>`
    for (const turn of [-78, 78, -52, 52, -27, 27, 0])
      colours.push(petal(turn, size * (1 - Math.abs(turn) / 260), size * 0.27, 0.95))
  }
  ink.push(geese(side > 0 ? 120 : 700, high * 0.15, 1, 0))
  return {
    paper: xuan,
    ranges: [],
    ink: ink.join(''),
    colours: `<defs><linearGradient id="blush" x1="0" y1="1" x2="0" y2="0"><stop offset="0" stop-color="#fbf3ea"/><stop offset=".6" stop-color="#f3d3cb"/><stop offset="1" stop-color="#cf6a72"/></linearGradient></defs>${colours.join('')}`,
    verse: [
      chance.pick(['出淤泥而不染', '映日荷花别样红', '留得枯荷听雨声']),
      side > 0 ? 890 : 110,
      high * 0.09,
      38,
    ],
  }
}

const proportions = { 立轴: 1.5, 横幅: 0.68, 斗方: 1 }

export async function ink(seed: number, width: number): Promise<Picture> {
  const { theme, format } = inkSubject(seed)
  const chance = new Chance(`ink-${seed}`)
  const high = 1000 * proportions[format]
  const height = Math.round((width * high) / 1000)
  const scene =
    theme === '墨竹'
      ? bambooScene(chance, high)
      : theme === '寒梅'
        ? plumScene(chance, high)
        : theme === '荷塘'
          ? lotusScene(chance, high)
          : mountains(chance, theme, high)

  const box = `0 0 1000 ${high}`
  const strokes = frayed(await mask(width, height, box, scene.ink), width, height, 0.007)
  const picture = blank(width, height)
  const { data } = picture
  const { ranges, sky, paper } = scene
  const ridges = ranges.map(({ ridge }) => Float32Array.from({ length: width }, (_, x) => ridge(x / width)))
  const fresh: Colour = [0, 0, 0]

  for (let row = 0; row < height; row++) {
    const y = row / width
    for (let column = 0; column < width; column++) {
      const x = column / width
      const at = row * width + column
      const fibre = cloud(x * 1.7, y * 0.9)
      const fine = cloud(x * 9.3 + 0.3, y * 9.1)
      const age = 0.972 + 0.03 * fibre + 0.018 * fine
      fresh[0] = paper[0] * age
      fresh[1] = paper[1] * age
      fresh[2] = paper[2] * (age - 0.012 + 0.012 * fibre)
      let ink = 0
      // the share of this dot that no nearer hill covers: parts of it along the ridges only
      let open = 1
      for (let i = ranges.length - 1; i >= 0 && open > 0; i--) {
        const hills = ranges[i]
        const below = y - ridges[i][column]
        if (below < 0) continue
        const steepness = (ridges[i][column + 1] - ridges[i][column]) * width || 0
        const covered = open * clamp((below * width) / Math.hypot(1, steepness))
        const mist =
          Math.exp(-((below / hills.fade) ** 1.25)) * (0.55 + 0.9 * cloud(x * 0.5 + hills.shift, y * 0.35))
        const grain = cloud(x * 0.9 + hills.shift, below * 0.7 + hills.shift)
        // light from the left over a wrinkled slope gives the long strokes that fall from the ridge
        const warp = (grain - 0.5) * 0.11
        const fold = cloud(x * 1.15 + warp + hills.shift, below * 0.34)
        const slope = fold - cloud(x * 1.15 + warp + hills.shift + 0.016, below * 0.34 + 0.006)
        const cliff = rise(-0.05, 0.17, slope)
        const hair = cloud(x * 4.3 + warp * 3, below * 0.75 + hills.shift)
        const hatching = rise(0.42, 0.75, hair) * cliff * hills.rough
        const contour =
          below < 0.02
            ? Math.exp(-((below / 0.0034) ** 2)) * (0.3 + 0.7 * rise(0.3, 0.6, cloud(x * 1.7, hills.shift)))
            : 0
        const moss =
          below < 0.07
            ? rise(0.6, 0.72, cloud(x * 3.7 + hills.shift, y * 3.9)) *
              Math.exp(-((below - 0.008) ** 2) / 0.0007) *
              hills.rough
            : 0
        ink +=
          covered *
          hills.tone *
          mist *
          (0.16 + 0.95 * cliff * (0.55 + 0.45 * grain) + 1.25 * hatching + 0.9 * contour + 1.3 * moss)
        if (hills.wash) {
          const [top, slopeColour, strength] = hills.wash
          const lay = covered * strength * clamp(mist * 1.5) * (0.75 + 0.4 * grain)
          const down = rise(0.02, 0.16, below + (grain - 0.5) * 0.08)
          for (let c = 0; c < 3; c++) fresh[c] = mix(fresh[c], mix(top[c], slopeColour[c], down), clamp(lay))
        }
        open -= covered
      }
      if (sky) ink += open * sky(x, y)
      // brushed ink pools and dries unevenly
      const brushed = strokes[at]
      if (brushed > 0.01)
        ink =
          ink * (1 - brushed * 0.5) +
          brushed * (1.15 + 0.7 * fibre - 0.5 * rise(0.55, 0.8, fine) * (1 - brushed))
      const dark = Math.exp(-1.75 * ink)
      data[at * 3] = 26 + (fresh[0] - 26) * dark
      data[at * 3 + 1] = 27 + (fresh[1] - 27) * dark
      data[at * 3 + 2] = 30 + (fresh[2] - 30) * dark
    }
  }

  const [text, x, y, size] = scene.verse
  const face: Face = chance.pick(['running', 'cursive', 'wild'])
  const rows = text.length > 7 ? [text.slice(0, 5), text.slice(5)] : [text]
  const written = rows.map((part, i) => column(part, face, x - i * size * 1.25, y, size)).join('')
  const end = y + rows[rows.length - 1].length * size * 1.04
  const signs = `<g fill="#23211f" fill-opacity=".88">${written}</g>${seal(chance.pick(['山房', '云水', '砚田', '清赏']), x - (rows.length - 1) * size * 1.25, end + size * 0.5, size * 0.92, chance.chance(0.5))}`
  return paste(picture, [
    ...(scene.colours ? [{ input: svg(width, height, box, `<g opacity=".93">${scene.colours}</g>`) }] : []),
    { input: svg(width, height, box, signs), blend: 'multiply' as const },
  ])
}
