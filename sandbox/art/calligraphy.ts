import { column, place, seal } from './lettering'
import { clamp, cloud, mix, rise } from './noise'
import { blank, frayed, layer, mask, paste, svg, type Part, type Picture } from './picture'
import { Chance } from './random'
import { calligraphySubject } from './subjects'

/** Laid out in a box 1000 units wide: what lies on the wall, the writing, the seals. */
interface Sheet {
  high: number
  ground: string
  writing: string
  seals: string
  stroke: number
  paper: Paper
}

interface Paper {
  fill: string
  ink: [number, number, number]
  silk: string
  flecks?: string
}

const white: Paper = { fill: '#f3eee1', ink: [24, 23, 24], silk: '#c9bea4' }
const tea: Paper = { fill: '#e2cfa6', ink: [26, 23, 20], silk: '#8d9a8c' }
const festive: Paper = { fill: '#b3261f', ink: [22, 17, 16], silk: '#7d1712', flecks: '#e8b64c' }
const gilded: Paper = { fill: '#1d2a44', ink: [214, 170, 92], silk: '#6b5a3c', flecks: '#4c5f86' }

const shadow =
  '<defs><filter id="shade" x="-20%" y="-20%" width="140%" height="150%"><feGaussianBlur stdDeviation="11"/></filter></defs>'

const box = (x: number, y: number, w: number, h: number, fill: string, more = '') =>
  `<rect x="${x}" y="${y}" width="${w}" height="${h}" fill="${fill}" ${more}/>`

/** The picture is square, whatever hangs in it. */
const wall = (high: number, warm: boolean) =>
  `<defs><linearGradient id="wall" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="${warm ? '#ebe5da' : '#e4e5e3'}"/><stop offset="1" stop-color="${warm ? '#cdc4b5' : '#c3c6c5'}"/></linearGradient></defs>${box(Math.min(0, (1000 - high) / 2), Math.min(0, (high - 1000) / 2), Math.max(1000, high), Math.max(1000, high), 'url(#wall)')}${shadow}`

const fall = (x: number, y: number, w: number, h: number) =>
  box(x + 7, y + 12, w, h, '#3a3226', 'fill-opacity=".42" filter="url(#shade)"')

const flecks = (chance: Chance, { flecks }: Paper, x: number, y: number, w: number, h: number) =>
  flecks
    ? Array.from({ length: 260 }, () => {
        const size = chance.between(1, 5)
        return `<path transform="translate(${(x + chance.next() * (w - 6)).toFixed(1)} ${(y + chance.next() * (h - 6)).toFixed(1)}) rotate(${chance.whole(0, 90)})" d="M0 0h${size}v${size * 0.8}h${-size}Z"/>`
      }).join('')
    : ''

/** Paper on silk between two rods. */
function scroll(chance: Chance, paper: Paper, x: number, y: number, w: number, h: number): string {
  const edge = Math.min(w * 0.1, 34)
  const head = Math.min(h * 0.075, 105)
  return (
    fall(x, y, w, h) +
    box(x, y, w, h, paper.silk) +
    box(x, y + head * 0.72, w, head * 0.07, '#e9dfc6') +
    box(x, y + h - head * 0.55, w, head * 0.07, '#e9dfc6') +
    box(x + edge - 3, y + head - 3, w - 2 * edge + 6, h - 2 * head + 6, '#efe8d6') +
    box(x + edge, y + head, w - 2 * edge, h - 2 * head, paper.fill) +
    `<g fill="${paper.flecks}" fill-opacity=".8">${flecks(chance, paper, x + edge, y + head, w - 2 * edge, h - 2 * head)}</g>` +
    box(x - 4, y - 7, w + 8, 12, '#4b2e1c', 'rx="3"') +
    box(x - 16, y + h - 6, w + 32, 22, '#4b2e1c', 'rx="7"') +
    box(x - 16, y + h - 3, w + 32, 4, '#8c6243', 'rx="2"') +
    `<path d="M${x + w * 0.25} ${y - 6}L${x + w / 2} ${y - 46}L${x + w * 0.75} ${y - 6}" fill="none" stroke="#6f5138" stroke-width="3"/>`
  )
}

const signatures = ['甲辰春日', '乙巳秋月', '癸卯冬日', '丙午新春', '甲辰夏夜']
const names = ['山人', '墨堂', '静观', '如寂']

function lay(seed: number, chance: Chance): Sheet {
  const { text, form, face } = calligraphySubject(seed)
  const chars = [...text]
  const signed = `${chance.pick(signatures)}${chance.pick(names)}书`
  const mark = chance.pick(['砚田', '温印', '石堂', '清玩'])
  const warm = chance.chance(0.6)

  if (form === '立轴') {
    const high = 1500
    const paper = chance.chance(0.5) ? white : tea
    const columns = chars.length > 20 ? 4 : 3
    const rows = Math.ceil(chars.length / columns)
    const size = Math.min(1060 / rows, 455 / columns)
    const left = 768 - size * 0.56
    const written = Array.from({ length: columns }, (_, i) =>
      chars
        .slice(i * rows, (i + 1) * rows)
        .map((char, at) =>
          place(
            char,
            face,
            left - i * size * 1.06 + chance.between(-5, 5),
            228 + size * 0.5 + at * size * 1.01,
            size * chance.between(0.9, 1.12),
            chance.between(-3, 3),
          ),
        )
        .join(''),
    ).join('')
    const x = 254
    return {
      high,
      ground: wall(high, warm) + scroll(chance, paper, 180, 70, 640, 1350),
      writing: written + column(signed, face, x, 700, 36),
      seals:
        seal(mark, x, 700 + signed.length * 37.5 + 14, 40) +
        seal('云水', x, 700 + signed.length * 37.5 + 66, 40, true) +
        seal('清风', 752, 200, 32),
      stroke: size,
      paper,
    }
  }
  if (form === '对联') {
    const high = 1400
    const paper = chance.chance(0.6) ? festive : white
    const half = chars.length / 2
    const size = Math.min(1030 / half, 180)
    const one = (part: string[], x: number) =>
      part
        .map((char, at) =>
          place(
            char,
            face,
            x,
            182 + size * 0.56 + (at * (1010 - size)) / (half - 1),
            size * chance.between(0.94, 1.08),
            chance.between(-2, 2),
          ),
        )
        .join('')
    return {
      high,
      ground:
        wall(high, warm) +
        scroll(chance, paper, 545, 70, 290, 1240) +
        scroll(chance, paper, 165, 70, 290, 1240),
      writing:
        one(chars.slice(0, half), 690) + one(chars.slice(half), 310) + column(signed, face, 222, 760, 27),
      seals:
        seal(mark, 222, 760 + signed.length * 28 + 12, 30, false, paper === festive ? '#efc77c' : undefined) +
        seal('清风', 788, 190, 28),
      stroke: size,
      paper,
    }
  }
  if (form === '扇面') {
    const high = 660
    const paper = chance.chance(0.3) ? gilded : chance.chance(0.5) ? tea : white
    const cx = 500
    const cy = 700
    const turn = (degrees: number, r: number) =>
      `${(cx + Math.cos((degrees * Math.PI) / 180) * r).toFixed(1)} ${(cy + Math.sin((degrees * Math.PI) / 180) * r).toFixed(1)}`
    const leaf = `M${turn(-158, 490)}A490 490 0 0 1 ${turn(-22, 490)}L${turn(-22, 225)}A225 225 0 0 0 ${turn(-158, 225)}Z`
    const ribs = Array.from({ length: 23 }, (_, i) => {
      const angle = -158 + (136 * i) / 22
      return `<path d="M${turn(angle, 225)}L${turn(angle, 490)}" stroke="${i % 2 ? '#fff' : '#4c3a22'}" stroke-opacity=".22" stroke-width="2.6"/>`
    }).join('')
    const sticks = Array.from({ length: 22 }, (_, i) => {
      const angle = -156 + (132 * i) / 21
      return `<path d="M${turn(angle, 90)}L${turn(angle - 0.9, 232)}L${turn(angle + 0.9, 232)}Z" fill="#7a4a28" stroke="#3f2413" stroke-width="1.4"/>`
    }).join('')
    const size = Math.min(190, 660 / chars.length)
    const spread = chars.length > 3 ? 25 : 31
    const letters = chars
      .map((char, i) => {
        const angle = -90 - (i - (chars.length - 1) / 2) * spread + 5
        const [x, y] = turn(angle, 366).split(' ').map(Number)
        return place(char, face, x, y, size, angle + 90)
      })
      .join('')
    const [sx, sy] = turn(-149, 385).split(' ').map(Number)
    const [tx, ty] = turn(-149, 264).split(' ').map(Number)
    return {
      high,
      ground: `${wall(high, warm)}<path transform="translate(8 14)" d="${leaf}" fill="#3a3226" fill-opacity=".4" filter="url(#shade)"/>${sticks}<path d="${leaf}" fill="${paper.fill}"/><g fill="${paper.flecks}" fill-opacity=".55">${paper.flecks ? flecks(chance, paper, 190, 210, 620, 260) : ''}</g>${ribs}<path d="${leaf}" fill="none" stroke="#8b7348" stroke-width="4"/>`,
      writing:
        letters +
        `<g transform="translate(${sx} ${sy}) rotate(-59)">${column(signed.slice(0, 6), face, 0, -56, 25)}</g>`,
      seals: `<g transform="translate(${tx} ${ty}) rotate(-59)">${seal(mark, 0, 0, 27, true)}</g>`,
      stroke: size,
      paper,
    }
  }
  if (form === '横披') {
    const high = 640
    const paper = chance.chance(0.25) ? gilded : chance.chance(0.5) ? white : tea
    const size = Math.min(212, 760 / chars.length)
    // written from right to left, as boards over a door are
    const letters = chars
      .map((char, i) =>
        place(
          char,
          face,
          516 - (i - (chars.length - 1) / 2) * size * 0.98,
          322 + chance.between(-8, 8),
          size * chance.between(0.96, 1.1),
          chance.between(-3, 3),
        ),
      )
      .join('')
    return {
      high,
      ground:
        wall(high, warm) +
        fall(50, 135, 900, 376) +
        box(50, 135, 900, 376, '#3b2416') +
        box(56, 141, 888, 364, '#5f3d27') +
        box(66, 151, 868, 344, paper.silk) +
        box(98, 179, 804, 288, '#efe8d6') +
        box(101, 182, 798, 282, paper.fill) +
        `<g fill="${paper.flecks}" fill-opacity=".8">${flecks(chance, paper, 101, 182, 798, 282)}</g>`,
      writing: letters + column(signed, face, 134, 226, 25),
      seals: seal(mark, 134, 226 + signed.length * 26 + 8, 27, true) + seal('清风', 872, 214, 26),
      stroke: size,
      paper,
    }
  }
  const paper = '福寿龙'.includes(text)
    ? festive
    : chance.chance(0.2)
      ? gilded
      : chance.chance(0.6)
        ? white
        : tea
  return {
    high: 1000,
    ground: `${wall(1000, warm)}${fall(110, 100, 780, 780)}${box(110, 100, 780, 780, paper.fill)}<g fill="${paper.flecks}" fill-opacity=".8">${flecks(chance, paper, 110, 100, 780, 780)}</g>`,
    writing: place(text, face, 492, 486, 640, chance.between(-3, 3)) + column(signed, face, 176, 520, 31),
    seals: seal(mark, 176, 520 + signed.length * 32.3 + 12, 36, true) + seal('清风', 832, 164, 34),
    stroke: 640,
    paper,
  }
}

/** Where the paper lies in the square, in its shares. */
export function paperOf(seed: number): Part {
  const { form } = calligraphySubject(seed)
  const [high, x, y, w, h] = {
    立轴: [1500, 214, 171, 572, 1148],
    对联: [1400, 165, 70, 670, 1240],
    扇面: [660, 20, 180, 960, 470],
    横披: [640, 101, 182, 798, 282],
    斗方: [1000, 110, 100, 780, 780],
  }[form]
  const side = Math.max(1000, high)
  return {
    x: (x + (side - 1000) / 2) / side,
    y: (y + (side - high) / 2) / side,
    w: w / side,
    h: h / side,
  }
}

export async function calligraphy(seed: number, width: number): Promise<Picture> {
  const chance = new Chance(`calligraphy-${seed}`)
  const { high, ground, writing, seals, stroke, paper } = lay(seed, chance)
  const height = width
  const side = Math.max(1000, high)
  const view = `${(1000 - side) / 2} ${(high - side) / 2} ${side} ${side}`
  const [below, clean] = await Promise.all([
    layer(width, height, view, ground),
    mask(width, height, view, `<g fill="#fff">${writing}</g>`),
  ])
  const letters = frayed(clean, width, height, Math.min(0.009, stroke * 0.00003))
  const picture = blank(width, height)
  const turn = chance.between(0.3, 0.9)
  const c = Math.cos(turn)
  const s = Math.sin(turn)
  const big = clamp(stroke / 260, 0.25, 1)
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const at = row * width + column
      const x = column / width
      const y = row / width
      const fibre = 0.965 + 0.05 * cloud(x * 2.3, y * 2.1) + 0.02 * cloud(x * 11, y * 5)
      let strength = letters[at]
      if (strength > 0.02) {
        // hairs of the drying brush leave the paper bare
        const dry = rise(0.46, 0.82, cloud(x * 1.3 + turn, y * 1.1)) * big
        const hair = cloud((x * c + y * s) * 0.9, (y * c - x * s) * 13)
        strength *= 1 - dry * 0.92 * rise(0.42, 0.66, hair)
        strength *= 0.9 + 0.1 * cloud(x * 3, y * 3)
      }
      for (let i = 0; i < 3; i++)
        picture.data[at * 3 + i] = mix(below[at * 4 + i] * fibre, paper.ink[i], strength)
    }
  }
  return paste(picture, [{ input: svg(width, height, view, `<g opacity=".92">${seals}</g>`) }])
}
