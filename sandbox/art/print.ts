import { place } from './lettering'
import { clamp, cloud, rise } from './noise'
import { layer, type Picture } from './picture'
import { Chance } from './random'
import { printSubject, type PrintTheme } from './subjects'

/** Cut blocks in few colours: each drawing fills a box of 100 × 120. */
interface Inks {
  paper: string
  dark: string
  main: string
  light: string
  accent: string
}

const sets: Inks[] = [
  { paper: '#f3ead7', dark: '#1f2a37', main: '#c8402f', light: '#e9b872', accent: '#3f6f78' },
  { paper: '#efe9dc', dark: '#22313a', main: '#2f6690', light: '#a9cbd0', accent: '#e2703a' },
  { paper: '#f6efe2', dark: '#2d2424', main: '#e0a526', light: '#f2d38b', accent: '#b8452f' },
  { paper: '#eeeadf', dark: '#1e332d', main: '#3f7d5f', light: '#b9cfa5', accent: '#e58a6b' },
  { paper: '#f5e6dc', dark: '#33253f', main: '#d4627a', light: '#f0b9b0', accent: '#4f5d95' },
]

const p = (d: string, fill: string, more = '') => `<path d="${d}" fill="${fill}" ${more}/>`
const l = (d: string, stroke: string, width = 1, more = '') =>
  `<path d="${d}" fill="none" stroke="${stroke}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`
const c = (x: number, y: number, r: number, fill: string, more = '') =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}" ${more}/>`
const at = (x: number, y: number, turn: number, size: number, inner: string, flip = 1) =>
  `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${size * flip} ${size})">${inner}</g>`

const blocks: Record<PrintTheme, (chance: Chance, inks: Inks, turn: number) => string> = {
  鹤与日(chance, k) {
    const crane =
      p(
        'M-4 2C-16 -10 -32 -14 -46 -10C-38 -7 -34 -4 -32 -1C-38 -1 -42 2 -44 5C-36 4 -30 5 -26 7C-30 9 -32 12 -32 14C-22 10 -12 10 -4 9Z',
        k.paper,
      ) +
      p(
        'M4 0C12 -16 26 -26 42 -28C36 -22 34 -18 34 -14C40 -16 44 -14 46 -12C38 -10 34 -6 30 -2C34 -2 36 0 38 2C26 4 14 8 6 10Z',
        k.paper,
      ) +
      p(
        'M-46 -10C-38 -14 -26 -12 -18 -7L-22 -6C-30 -10 -38 -11 -46 -10ZM42 -28C34 -27 26 -22 20 -15L24 -16C30 -22 36 -26 42 -28Z',
        k.dark,
      ) +
      p('M-6 10C0 4 8 0 14 2C18 4 12 10 6 12C0 15 -4 14 -6 10Z', k.paper) +
      l('M10 4C18 2 20 -6 26 -12C28 -14 31 -14 33 -12', k.paper, 2.6) +
      l('M20 -4C22 -8 24 -11 27 -13', k.dark, 1.5) +
      p('M33 -14L42 -12L33 -10.5Z', k.dark) +
      c(32, -13.4, 1.7, k.main) +
      l('M-4 12C-12 16 -20 17 -30 17M-3 13C-11 18 -18 20 -27 21', k.dark, 0.9)
    const sun = chance.pick([k.main, k.accent])
    const mist = [76, 86, 96, 106]
      .map((y, i) =>
        l(
          `M${-5 + i * 7} ${y}C20 ${y - 6} 34 ${y + 5} 52 ${y}S84 ${y - 6} 108 ${y + 1}`,
          i % 2 ? k.paper : k.light,
          3.4,
        ),
      )
      .join('')
    return (
      p('M0 0H100V120H0Z', k.dark) +
      c(50, 44, 29, sun) +
      p('M0 92C18 80 30 96 48 86C66 76 80 92 100 80V120H0Z', k.accent) +
      mist +
      at(46, 50, -8, 0.86, crane) +
      at(68, 84, 6, 0.5, crane, -1)
    )
  },
  猫(chance, k) {
    const wall = chance.pick([k.main, k.accent, k.light])
    const body = p(
      'M24 112C16 84 22 62 36 54C32 46 30 36 30 26L41 34C46 32 54 32 59 34L70 26C70 36 68 46 64 54C80 64 84 86 78 112Z',
      k.dark,
    )
    const face =
      l('M38 43C40 46 44 46 46 43M54 43C56 46 60 46 62 43', k.light, 1.5) +
      p('M48 48H52L50 50.5Z', k.main) +
      l(
        'M50 50.5V53M50 53C48 55 46 55 45 54M50 53C52 55 54 55 55 54M36 50L24 48M36 52L25 54M64 50L76 48M64 52L75 54',
        k.light,
        0.7,
      )
    const stripes = l(
      'M34 74C40 78 44 78 48 76M32 84C38 88 44 89 49 87M66 74C60 78 56 78 52 76M68 84C62 88 56 89 51 87',
      k.accent === wall ? k.light : k.accent,
      2.2,
    )
    const tail = l('M76 106C92 108 96 92 88 84C84 80 80 84 82 88', k.dark, 6)
    return (
      p('M0 0H100V120H0Z', wall) +
      p('M10 10H90V76H10Z', k.paper) +
      c(72, 28, 10, k.main === wall ? k.accent : k.main) +
      l('M50 10V76M10 42H90', wall, 2) +
      p('M0 104H100V120H0Z', k.paper) +
      tail +
      body +
      face +
      stripes +
      p('M0 112H100V120H0Z', k.light)
    )
  },
  群山(chance, k) {
    const tones = [k.light, k.main, k.accent, k.dark]
    const hills = tones
      .map((tone, i) => {
        const y = 50 + i * 17
        const a = chance.between(14, 40)
        const b = chance.between(58, 88)
        const lines = Array.from({ length: 6 }, (_, n) =>
          l(
            `M${a - 12 + n * 1.5} ${y + 6 + n * 5}Q${a} ${y - 16 + n * 5.4} ${a + 13 - n * 1.5} ${y + 6 + n * 5}`,
            k.paper,
            0.6,
            'stroke-opacity=".65"',
          ),
        ).join('')
        return (
          p(
            `M-2 ${y + 12}C${a - 16} ${y + 10} ${a - 8} ${y - 22} ${a} ${y - 22}S${a + 14} ${y + 4} ${(a + b) / 2} ${y + 4}S${b - 8} ${y - 14} ${b} ${y - 14}S${b + 10} ${y + 8} 102 ${y + 6}V122H-2Z`,
            tone,
          ) + lines
        )
      })
      .join('')
    return (
      p('M0 0H100V120H0Z', k.paper) +
      c(chance.between(30, 70), 30, 13, k.main) +
      hills +
      l('M12 22h16M20 27h18M66 16h20', k.accent, 1)
    )
  },
  浪(chance, k) {
    const claw = Array.from({ length: 9 }, (_, i) => {
      const a = 2.5 + i * 0.36
      return (
        c(62 + Math.cos(a) * 24, 50 + Math.sin(a) * 22, 4.3 - i * 0.2, k.paper) +
        c(62 + Math.cos(a) * 18, 50 + Math.sin(a) * 16, 2.2, k.paper)
      )
    }).join('')
    const lines = Array.from({ length: 9 }, (_, i) =>
      l(
        `M${-4 + i * 3} ${118 - i * 1.5}C${18 + i * 2} ${92 - i * 3} ${20 + i * 2} ${40 + i * 2.5} ${60 + i * 0.6} ${30 + i * 3.2}`,
        i % 2 ? k.light : k.paper,
        1.7,
      ),
    ).join('')
    const sun = chance.pick([k.main, k.accent])
    return (
      p('M0 0H100V120H0Z', k.light) +
      c(76, 27, 12, sun === k.light ? k.main : sun) +
      p('M70 92L84 68L98 92Z', k.dark) +
      p('M80 75L84 68L88 75L86 78L84 75L82 78Z', k.paper) +
      p(
        'M-2 122V96C10 60 22 20 62 22C84 24 92 42 82 56C80 44 70 40 60 46C46 54 50 84 78 92C90 96 98 94 104 90V122Z',
        k.dark,
      ) +
      lines +
      claw +
      l('M0 112C16 104 28 116 46 110S82 102 102 112', k.paper, 2.4) +
      l('M0 104C14 98 26 106 40 102', k.light, 2)
    )
  },
  锦鲤(chance, k) {
    const koi = (body: string, spot: string) =>
      p(
        'M0 -34C11 -30 13 -10 9 8C7 18 4 26 2 32C8 36 14 44 15 52C8 50 3 46 0 42C-3 46 -8 50 -15 52C-14 44 -8 36 -2 32C-4 26 -7 18 -9 8C-13 -10 -11 -30 0 -34Z',
        body,
      ) +
      p(
        'M9 -12C18 -14 24 -8 26 0C18 0 12 -2 9 -6ZM-9 -12C-18 -14 -24 -8 -26 0C-18 0 -12 -2 -9 -6Z',
        body,
        'fill-opacity=".9"',
      ) +
      p(
        'M-7 -24C-2 -30 6 -28 7 -20C8 -12 -2 -10 -6 -15ZM1 -4C8 -6 9 4 5 10C0 12 -4 2 1 -4ZM-6 12C-2 10 2 18 0 24C-4 24 -7 16 -6 12Z',
        spot,
      ) +
      c(-6, -26, 1.3, k.dark) +
      c(6, -26, 1.3, k.dark) +
      l('M12 -8L22 -2M12 -10L20 -6M-12 -8L-22 -2M-12 -10L-20 -6M0 44L4 48M0 44L-4 48', spot, 0.7) +
      Array.from({ length: 10 }, (_, i) =>
        l(`M${-4 + (i % 3) * 4} ${-8 + Math.floor(i / 3) * 7}q2 2.4 4 0`, k.dark, 0.5, 'stroke-opacity=".5"'),
      ).join('')
    const rings = Array.from({ length: 5 }, () => {
      const x = chance.between(8, 92)
      const y = chance.between(10, 110)
      return [4, 8, 12]
        .map((r) => l(`M${x - r} ${y}A${r} ${r * 0.8} 0 0 1 ${x + r} ${y}`, k.light, 0.7))
        .join('')
    }).join('')
    const pad = (x: number, y: number, r: number) =>
      p(`M${x} ${y}L${x + r} ${y - r * 0.3}A${r} ${r} 0 1 1 ${x + r * 0.6} ${y - r * 0.8}Z`, k.accent) +
      l(
        `M${x} ${y}L${x - r * 0.8} ${y}M${x} ${y}L${x - r * 0.4} ${y + r * 0.7}M${x} ${y}L${x - r * 0.3} ${y - r * 0.75}M${x} ${y}L${x + r * 0.5} ${y + r * 0.6}`,
        k.paper,
        0.7,
      )
    return (
      p('M0 0H100V120H0Z', k.dark) +
      rings +
      at(37, 50, -22, 0.98, koi(k.paper, k.main)) +
      at(68, 76, 155, 0.88, koi(k.main, k.paper)) +
      pad(80, 22, 13) +
      pad(14, 102, 15) +
      pad(92, 108, 8)
    )
  },
  龟背竹(chance, k) {
    const leaf = (tone: string, rib: string) => {
      const notch = [-26, -14, -2, 10]
        .map(
          (y) =>
            p(`M9 ${y + 2}L40 ${y - 9}L40 ${y - 3}Z`, 'BACK') +
            p(`M-9 ${y + 2}L-40 ${y - 9}L-40 ${y - 3}Z`, 'BACK'),
        )
        .join('')
      return (
        p('M0 30C-24 28 -34 4 -28 -16C-22 -34 -8 -38 0 -32C8 -38 22 -34 28 -16C34 4 24 28 0 30Z', tone) +
        notch +
        l(
          'M0 32V-30M0 22L24 10M0 22L-24 10M0 10L27 -3M0 10L-27 -3M0 -2L26 -15M0 -2L-26 -15M0 -14L18 -27M0 -14L-18 -27',
          rib,
          1,
        )
      )
    }
    const wall = chance.pick([k.light, k.paper])
    const green = k.accent
    const paint = (inner: string) => inner.split('BACK').join(wall)
    return (
      p('M0 0H100V120H0Z', wall) +
      p('M58 8H92V52H58Z', k.main) +
      c(80, 22, 7, k.paper) +
      l(
        'M50 92C50 70 44 56 34 44M50 92C52 66 60 52 72 46M50 92C50 74 48 66 50 58M50 92C44 82 28 78 20 78M50 92C56 84 74 80 82 80',
        k.dark,
        1.6,
      ) +
      paint(
        at(30, 34, -32, 0.72, leaf(green, wall)) +
          at(74, 42, 34, 0.66, leaf(k.dark, wall)) +
          at(51, 50, 4, 0.6, leaf(green, wall)) +
          at(17, 74, -72, 0.5, leaf(k.dark, wall)) +
          at(85, 76, 70, 0.5, leaf(green, wall)),
      ) +
      p('M36 90H64L60 114H40Z', k.main) +
      p('M34 86H66V92H34Z', k.dark) +
      p('M0 114H100V120H0Z', k.dark)
    )
  },
  月兔(chance, k) {
    const rabbit =
      p(
        'M-4 -26C-10 -44 -8 -54 -3 -54C1 -52 1 -38 1 -28ZM5 -27C5 -42 9 -54 14 -52C18 -48 13 -34 10 -24Z',
        k.paper,
      ) +
      p('M-3 -30C-6 -42 -5 -49 -3 -49C-1 -47 -1 -38 -1 -30Z', k.main, 'fill-opacity=".6"') +
      p(
        'M-10 -16C-10 -26 2 -30 10 -25C17 -21 17 -10 10 -6C24 0 30 16 24 28H-14C-22 16 -16 2 -6 -5C-9 -8 -10 -12 -10 -16Z',
        k.paper,
      ) +
      c(-3, -17, 1.6, k.dark) +
      p('M-10 -13L-7 -14L-8 -11Z', k.main) +
      c(25, 22, 5.5, k.paper) +
      l('M8 28C2 24 4 14 12 12M-12 28C-12 22 -6 20 -2 24', k.dark, 0.9)
    const flower =
      [0, 72, 144, 216, 288]
        .map((a) => at(0, 0, a, 1, p('M0 0C-2.4 -2 -2 -5 0 -5C2 -5 2.4 -2 0 0Z', k.light)))
        .join('') + c(0, 0, 0.9, k.main)
    const branch =
      l('M102 6C84 10 76 20 62 22M84 12C80 22 82 28 76 34M94 8C94 18 98 22 96 30', k.accent, 1.8) +
      Array.from({ length: 16 }, () =>
        at(
          chance.between(60, 98),
          chance.between(4, 36),
          chance.whole(0, 72),
          chance.between(0.7, 1.2),
          flower,
        ),
      ).join('') +
      [
        [70, 18],
        [80, 26],
        [90, 14],
        [96, 24],
        [76, 32],
      ]
        .map(([x, y]) => at(x, y, x * 3, 1, p('M0 0C4 -4 10 -3 12 0C9 3 4 3 0 0Z', k.accent)))
        .join('')
    return (
      p('M0 0H100V120H0Z', k.dark) +
      c(48, 58, 37, k.light) +
      c(48, 58, 33, k.main, 'fill-opacity=".28"') +
      at(46, 72, 0, 0.86, rabbit) +
      branch +
      [88, 97, 106]
        .map((y, i) =>
          l(
            `M${-6 + i * 6} ${y}C14 ${y - 6} 24 ${y + 5} 40 ${y}S72 ${y - 7} 106 ${y + 1}`,
            i % 2 ? k.light : k.paper,
            3,
          ),
        )
        .join('') +
      Array.from({ length: 14 }, () => c(chance.between(4, 96), chance.between(4, 50), 0.5, k.paper)).join('')
    )
  },
  水果(_, k, turn) {
    const kind = turn % 3
    if (kind === 0) {
      const fruit =
        p('M0 -14C14 -18 24 -8 22 4C20 18 8 22 0 20C-8 22 -20 18 -22 4C-24 -8 -14 -18 0 -14Z', k.main) +
        p(
          'M0 -12C-4 -18 -12 -18 -14 -14C-8 -14 -6 -10 0 -12C6 -10 8 -14 14 -14C12 -18 4 -18 0 -12Z',
          k.accent,
        ) +
        l('M0 -13V-20', k.dark, 2) +
        l('M-14 0C-14 8 -10 13 -5 15', k.paper, 1.8)
      return (
        p('M0 0H100V120H0Z', k.light) +
        p('M0 70H100V120H0Z', k.paper) +
        l('M10 0C30 20 64 12 78 46', k.dark, 3) +
        l('M40 12C44 22 40 28 42 34', k.dark, 2) +
        at(42, 52, 0, 0.96, fruit) +
        at(76, 66, 8, 0.8, fruit) +
        at(32, 94, -6, 0.9, fruit) +
        at(70, 100, 4, 0.7, fruit)
      )
    }
    if (kind === 1) {
      const seeds = Array.from({ length: 17 }, (_, i) =>
        at(
          16 + (i % 6) * 12 + (i > 5 ? 6 : 0) + (i > 11 ? 6 : 0),
          40 + Math.floor(i / 6) * 13,
          0,
          1,
          p('M0 -2.6C2 0 1.4 2.4 0 2.4C-1.4 2.4 -2 0 0 -2.6Z', k.dark),
        ),
      ).join('')
      return (
        p('M0 0H100V120H0Z', k.light) +
        p('M2 30H98A48 48 0 0 1 2 30Z', k.accent) +
        p('M6 30H94A44 44 0 0 1 6 30Z', k.paper) +
        p('M10 30H90A40 40 0 0 1 10 30Z', k.main) +
        seeds +
        p('M34 112L50 84L66 112Z', k.main) +
        p('M32 112H68V117H32Z', k.accent) +
        l('M50 94v2M45 104v2M55 104v2', k.dark, 1.6)
      )
    }
    const slice =
      c(0, 0, 20, k.main) +
      c(0, 0, 17.5, k.paper) +
      Array.from({ length: 8 }, (_, i) =>
        at(0, 0, i * 45, 1, p('M-1 -2.4L-5.4 -13C-3 -16.4 3 -16.4 5.4 -13L1 -2.4Z', k.main)),
      ).join('')
    return (
      p('M0 0H100V120H0Z', k.accent) +
      [
        [24, 24],
        [74, 30],
        [28, 72],
        [78, 80],
        [48, 112],
      ]
        .map(([x, y], i) => at(x, y, i * 17, i % 2 ? 0.82 : 1.08, slice))
        .join('') +
      [
        [50, 50],
        [6, 48],
        [98, 54],
        [52, 84],
        [50, 4],
      ]
        .map(([x, y], i) =>
          at(
            x,
            y,
            i * 70,
            1.3,
            p('M-8 0C-4 -6 6 -6 9 0C5 5 -4 5 -8 0Z', k.dark) + l('M-7 0H8', k.paper, 0.5),
          ),
        )
        .join('')
    )
  },
  城(chance, k) {
    const rows = [0, 1, 2, 3].map((row) => {
      const houses: string[] = []
      let x = -10 - chance.between(0, 10)
      while (x < 102) {
        const wide = chance.between(20, 32)
        const y = 46 + row * 20 + chance.between(-4, 4)
        const wall = row % 2 ? k.paper : '#fbf6ea'
        const gable = chance.chance(0.4)
        houses.push(
          p(`M${x} ${y}h${wide}v40h${-wide}Z`, wall),
          gable
            ? p(`M${x - 1.5} ${y}h5v-4h5v-4h${wide - 17}v4h5v4h5v2.6h${-wide - 3}Z`, k.dark)
            : p(
                `M${x - 2} ${y + 1}L${x + 3} ${y - 7}H${x + wide - 3}L${x + wide + 2} ${y + 1}Z`,
                row === 2 ? k.accent : k.dark,
              ),
        )
        for (let i = 0; i < 2; i++)
          if (chance.chance(0.8))
            houses.push(
              p(`M${x + wide * (0.2 + i * 0.4)} ${y + 6}h5v6h-5Z`, chance.chance(0.4) ? k.main : k.dark),
            )
        x += wide
      }
      return houses.join('')
    })
    return (
      p('M0 0H100V120H0Z', k.light) +
      c(74, 20, 9, k.main) +
      p('M-2 44C14 24 28 28 40 36C58 20 78 26 102 42V60H-2Z', k.accent) +
      rows.join('') +
      l('M8 14h14M14 18h16', k.paper, 1.4)
    )
  },
  虎(chance, k) {
    const tint = chance.pick([k.main, k.light])
    const stripe = l(
      'M30 78C36 82 40 82 44 80M28 88C36 93 42 92 46 90M70 78C64 82 60 82 56 80M72 88C64 93 58 92 54 90',
      k.dark,
      3,
    )
    return (
      p('M0 0H100V120H0Z', k.accent) +
      c(50, 50, 45, k.paper, 'fill-opacity=".16"') +
      p('M20 120C14 92 24 70 50 70C76 70 86 92 80 120Z', tint) +
      stripe +
      c(24, 26, 11, tint) +
      c(76, 26, 11, tint) +
      c(24, 26, 5.6, k.paper) +
      c(76, 26, 5.6, k.paper) +
      p('M50 16C78 16 86 34 84 50C82 68 66 78 50 78C34 78 18 68 16 50C14 34 22 16 50 16Z', tint) +
      p('M50 52C62 52 70 58 68 66C66 74 58 76 50 76C42 76 34 74 32 66C30 58 38 52 50 52Z', k.paper) +
      c(35, 45, 7.4, k.paper) +
      c(65, 45, 7.4, k.paper) +
      c(36, 45, 4.6, k.dark) +
      c(64, 45, 4.6, k.dark) +
      c(37.6, 43.4, 1.3, k.paper) +
      c(65.6, 43.4, 1.3, k.paper) +
      p('M44 55H56L50 62Z', k.dark) +
      l('M50 62V67M50 67C46 71 42 70 40 67M50 67C54 71 58 70 60 67', k.dark, 1.5) +
      l('M42 22H58M43 27H57M44 32H56M50 22V36', k.dark, 2.6) +
      l('M18 44L27 47M17 52L26 53M82 44L73 47M83 52L74 53', k.dark, 2.6) +
      c(24, 62, 4.4, k.main === tint ? k.accent : k.main, 'fill-opacity=".7"') +
      c(76, 62, 4.4, k.main === tint ? k.accent : k.main, 'fill-opacity=".7"')
    )
  },
}

export async function print(seed: number, width: number): Promise<Picture> {
  const { theme, title, turn, edition } = printSubject(seed)
  const chance = new Chance(`print-${seed}`)
  const inks = sets[(seed + Math.floor(seed / 10) * 2) % sets.length]
  const height = Math.round(width * 1.25)
  const block = blocks[theme](chance, inks, turn)
  const number = `${chance.whole(3, 60)}/${edition}`
  // the sheet: 120 × 150, the block on it at 10, 9
  const pencil = `<g fill="#55504a" fill-opacity=".75" stroke="none">${[...title].map((char, i) => place(char, 'cursive', 54 + i * 3.6, 139, 4.4)).join('')}</g><g fill="#55504a" fill-opacity=".75" font-family="DejaVu Serif" font-style="italic" font-size="3.4"><text x="10.5" y="140">${number}</text></g><path d="M92 140c2 -5 3 -4 3 0c2 -3 3 -3 4 0c1 -4 3 -4 3 0c2 -2 4 -1 7 -2" stroke="#55504a" stroke-opacity=".8" stroke-width=".45" fill="none"/>`
  const sheet = `<defs><clipPath id="block"><path d="M0 0H100V120H0Z"/></clipPath></defs><rect width="120" height="150" fill="#f4efe4"/><g transform="translate(10 10)" clip-path="url(#block)">${block}</g>${pencil}`
  const pixels = await layer(width, height, '0 0 120 150', sheet)
  const data = new Uint8Array(width * height * 3)
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const at = row * width + column
      const x = column / width
      const y = row / width
      // the grain of the wood and spots that took no ink
      const wood = cloud(x * 0.11 + y * 0.02, y * 0.93 + 0.2)
      const bare =
        rise(0.66, 0.95, cloud(x * 0.97 + y * 0.31, y * 0.93 - x * 0.29)) * 0.2 + rise(0.6, 0.9, wood) * 0.12
      const fibre = 0.985 + 0.03 * cloud(x * 3, y * 3)
      for (let i = 0; i < 3; i++) {
        const value = pixels[at * 4 + i]
        const paper = [244, 239, 228][i]
        data[at * 3 + i] = clamp((value + (paper - value) * bare) * fibre, 0, 255)
      }
    }
  }
  return { width, height, data }
}
