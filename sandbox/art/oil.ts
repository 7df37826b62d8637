import { clamp, cloud } from './noise'
import { paintOver } from './paint'
import { blank, paste, svg, type Picture } from './picture'
import { Chance } from './random'
import { ellipsoid } from './sdfShapes'
import { photograph, turned, type Colour } from './studio'
import { oilSubject, type OilTheme } from './subjects'

/** `turn` counts the pictures of a theme: each has another light. */
type Sketch = (chance: Chance, high: number, turn: number) => string

const inTurn = <Item>(turn: number, items: Item[]): Item => items[turn % items.length]

const rect = (x: number, y: number, w: number, h: number, fill: string, more = '') =>
  `<rect x="${x}" y="${y}" width="${w}" height="${h}" fill="${fill}" ${more}/>`

const fade = (id: string, stops: string[], across = false) =>
  `<linearGradient id="${id}" x1="0" y1="0" x2="${across ? 1 : 0}" y2="${across ? 0 : 1}">${stops.map((colour, i) => `<stop offset="${i / (stops.length - 1)}" stop-color="${colour}"/>`).join('')}</linearGradient>`

const blur = (id: string, size: number) =>
  `<filter id="${id}" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="${size}"/></filter>`

function clouds(chance: Chance, from: number, to: number, colours: string[], count = 14): string {
  return Array.from({ length: count }, () => {
    const x = chance.between(-10, 110)
    const y = chance.between(from, to)
    const size = chance.between(5, 17) * (0.5 + y / (to + 1))
    return [0, 1, 2, 3]
      .map(
        (i) =>
          `<ellipse cx="${x + (i - 1.5) * size * 0.7}" cy="${y - Math.sin(i) * size * 0.2}" rx="${size * chance.between(0.5, 1)}" ry="${size * chance.between(0.16, 0.34)}" fill="${chance.pick(colours)}" fill-opacity="${chance.between(0.45, 0.9)}"/>`,
      )
      .join('')
  }).join('')
}

function ridge(chance: Chance, y: number, rough: number, bottom: number): string {
  const points = [`M-2 ${bottom}`]
  const shift = chance.next()
  for (let x = -2; x <= 102; x += 2)
    points.push(
      `L${x} ${(y + (cloud(x * 0.006 + shift, shift) - 0.5) * rough + (cloud(x * 0.03 + shift, shift) - 0.5) * rough * 0.25).toFixed(2)}`,
    )
  return `${points.join('')}L102 ${bottom}Z`
}

const sketches: Record<Exclude<OilTheme, '静物'>, Sketch> = {
  海景(chance, high, turn) {
    const mood = inTurn(turn, [
      {
        sky: ['#3d5a80', '#88a4bd', '#f0c9a0', '#f4a261'],
        sea: ['#d99a6c', '#557a95', '#1f3f5b', '#122c44'],
        cloud: ['#f7dcc0', '#e9a98a', '#8c93ab'],
        sun: '#fff0d0',
      },
      {
        sky: ['#8fb6c9', '#bcd3da', '#e6e6dc'],
        sea: ['#9fc4c6', '#4f93a3', '#21637c', '#174a63'],
        cloud: ['#f7f6f0', '#dfe6e6', '#b4c7cf'],
        sun: '#ffffff',
      },
      {
        sky: ['#2c3e50', '#56687a', '#9aa5a8'],
        sea: ['#7d9196', '#3f5b66', '#223a47', '#16272f'],
        cloud: ['#8b98a2', '#5b6b7a', '#c3c8c6'],
        sun: '#e8e6da',
      },
      {
        sky: ['#443a66', '#a05c7b', '#ec9a7c', '#ffd9a0'],
        sea: ['#f0b48c', '#99688a', '#4a4370', '#2c2a50'],
        cloud: ['#f3b29a', '#c77a8b', '#ffe0b8'],
        sun: '#fff4d8',
      },
    ])
    const line = high * chance.between(0.36, 0.52)
    const sun = chance.between(25, 75)
    const waves = Array.from({ length: 90 }, () => {
      const part = chance.next() ** 1.6
      const y = line + 0.6 + part * (high - line)
      const long = 2 + part * 22
      const x = chance.between(-5, 105)
      const glint = Math.abs(x - sun) < 5 + part * 12 && chance.chance(0.6)
      return `<path d="M${x - long} ${y}Q${x} ${y - 0.5 - part * 2.2} ${x + long} ${y}" stroke="${glint ? mood.sun : chance.pick([...mood.sea, '#e9efec'])}" stroke-opacity="${chance.between(0.35, 0.9)}" stroke-width="${0.3 + part * 1.7}" fill="none"/>`
    }).join('')
    const surf = Array.from({ length: 3 }, (_, i) => {
      const y = high * (0.72 + i * 0.12) + chance.between(-2, 2)
      return `<path d="M-5 ${y}C15 ${y - 5} 30 ${y + 4} 50 ${y - 1}S85 ${y - 6} 105 ${y + 1}L105 ${y + 3}C80 ${y - 1} 70 ${y + 6} 48 ${y + 3.4}S15 ${y + 1} -5 ${y + 4.5}Z" fill="#f2f3ec" fill-opacity=".88"/>`
    }).join('')
    return `<defs>${fade('sky', mood.sky)}${fade('sea', mood.sea)}${blur('soft', 1.4)}${blur('glow', 6)}</defs>${rect(0, 0, 100, line + 1, 'url(#sky)')}<circle cx="${sun}" cy="${line * 0.72}" r="11" fill="${mood.sun}" fill-opacity=".65" filter="url(#glow)"/><g filter="url(#soft)">${clouds(chance, 3, line * 0.85, mood.cloud)}</g><circle cx="${sun}" cy="${line * 0.72}" r="3.6" fill="${mood.sun}"/>${rect(0, line, 100, high - line, 'url(#sea)')}${waves}${surf}`
  },
  田野(chance, high, turn) {
    const mood = inTurn(turn, [
      {
        sky: ['#5d8fb8', '#a9c8d6', '#f1e7cf'],
        far: '#7d97a0',
        hills: ['#8aa06a', '#b9a651', '#e0b93c', '#d69a2b'],
        tree: ['#3d5c3a', '#55743f'],
      },
      {
        sky: ['#c9d8dd', '#e9e3d3'],
        far: '#9fb0ab',
        hills: ['#a7b77a', '#c7c46a', '#86a354', '#5f8440'],
        tree: ['#35523a', '#47684a'],
      },
      {
        sky: ['#d98e5f', '#f2c28b', '#fae5bd'],
        far: '#94788a',
        hills: ['#a67850', '#c98f46', '#e3b256', '#a8632f'],
        tree: ['#5a3d33', '#7b4c34'],
      },
    ])
    const line = high * chance.between(0.4, 0.56)
    const bands = mood.hills
      .map(
        (colour, i) =>
          `<path d="${ridge(chance, line + i * ((high - line) / 4.2), 9, high + 2)}" fill="${colour}"/>`,
      )
      .join('')
    const rows = Array.from({ length: 70 }, () => {
      const x = chance.between(-20, 120)
      return `<path d="M${50 + (x - 50) * 0.22} ${line + 7}L${x * 1.5 - 25} ${high}" stroke="${chance.pick(mood.hills)}" stroke-opacity=".5" stroke-width="${chance.between(0.4, 2)}"/>`
    }).join('')
    const trees = Array.from({ length: 9 }, () => {
      const x = chance.between(2, 98)
      const size = chance.between(2, 5.5)
      return `<ellipse cx="${x}" cy="${line - size * 0.6}" rx="${size * 0.75}" ry="${size}" fill="${chance.pick(mood.tree)}"/><ellipse cx="${x - size * 0.2}" cy="${line - size}" rx="${size * 0.4}" ry="${size * 0.4}" fill="#fff3c0" fill-opacity=".2"/>`
    }).join('')
    const hx = chance.between(20, 76)
    const house = `<path d="M${hx} ${line + 3}v-5l4 -3.4l4 3.4v5Z" fill="#f1e9dc"/><path d="M${hx - 0.8} ${line - 1.6}l4.8 -4.2l6 0l4.4 4.2Z" fill="#a8452f"/><path d="M${hx + 8} ${line + 3}v-5h5v5Z" fill="#cfc3b2"/>`
    return `<defs>${fade('sky', mood.sky)}${blur('soft', 1.3)}</defs>${rect(0, 0, 100, high, 'url(#sky)')}<g filter="url(#soft)">${clouds(chance, 4, line * 0.8, ['#fffaf0', '#f3ead9', '#d5d9da'], 10)}</g><path d="${ridge(chance, line - 5, 12, high)}" fill="${mood.far}"/>${bands}${rows}${trees}${house}`
  },
  林间(chance, high, turn) {
    const mood = inTurn(turn, [
      {
        back: ['#f3dca0', '#e2a94f', '#a8602f'],
        leaves: ['#e9b13d', '#d8782b', '#f4d06c', '#b5532a'],
        ground: '#8a4f2a',
        bark: '#f1ece0',
      },
      {
        back: ['#d5e3cc', '#8fb287', '#4a7452'],
        leaves: ['#6f9c56', '#a6c370', '#3f6b43', '#d5df9a'],
        ground: '#4b5f38',
        bark: '#efece2',
      },
      {
        back: ['#dde4ea', '#aebdcb', '#7d8fa3'],
        leaves: ['#c6d2dc', '#f4f6f8', '#8fa1b5'],
        ground: '#e9edf2',
        bark: '#f6f4ef',
      },
    ])
    const dots = (count: number, from: number, to: number, size: number) =>
      Array.from(
        { length: count },
        () =>
          `<ellipse cx="${chance.between(0, 100)}" cy="${chance.between(from, to)}" rx="${size * chance.between(0.5, 1.4)}" ry="${size * chance.between(0.4, 0.9)}" fill="${chance.pick(mood.leaves)}" fill-opacity="${chance.between(0.5, 0.95)}"/>`,
      ).join('')
    const trunk = (x: number, wide: number, tone: number) => {
      const lean = chance.between(-3, 3)
      const foot = high * (0.74 + 0.2 * tone)
      const marks = Array.from({ length: 13 }, () => {
        const y = chance.between(0, foot)
        const left = x + (lean * y) / foot
        return `<path d="M${left} ${y}h${wide * chance.between(0.3, 0.9)}" stroke="#2e2822" stroke-width="${chance.between(0.3, 1.1) * wide * 0.25}"/>`
      }).join('')
      return `<path d="M${x} -2h${wide}L${x + lean + wide * 1.3} ${foot}H${x + lean - wide * 0.2}Z" fill="${mood.bark}" fill-opacity="${0.5 + 0.5 * tone}"/><path d="M${x + wide * 0.68} -2h${wide * 0.32}L${x + lean + wide * 1.3} ${foot}h${-wide * 0.45}Z" fill="#6b6a72" fill-opacity=".6"/>${tone > 0.5 ? marks : ''}`
    }
    const far = Array.from({ length: 11 }, () =>
      trunk(chance.between(0, 98), chance.between(0.8, 1.8), chance.between(0.1, 0.4)),
    ).join('')
    const near = Array.from({ length: 6 }, (_, i) =>
      trunk(4 + i * 17 + chance.between(-5, 5), chance.between(2.6, 5.2), chance.between(0.7, 1)),
    ).join('')
    return `<defs>${fade('back', mood.back)}${blur('soft', 2)}</defs>${rect(0, 0, 100, high, 'url(#back)')}<g filter="url(#soft)">${dots(90, 0, high * 0.7, 6)}</g>${far}${dots(130, 0, high * 0.45, 2)}<path d="${ridge(chance, high * 0.78, 8, high + 1)}" fill="${mood.ground}"/>${dots(190, high * 0.76, high, 1.9)}${near}${dots(110, 0, high * 0.4, 1.7)}${dots(40, high * 0.86, high, 1.8)}`
  },
  山色(chance, high, turn) {
    const mood = inTurn(turn, [
      {
        sky: ['#6a87ad', '#c9c3cf', '#f6cfae'],
        snow: '#f7ede6',
        shade: '#7585ab',
        rock: '#59607e',
        wood: '#33455a',
        lake: ['#dcbfae', '#7d8fae', '#40587a'],
      },
      {
        sky: ['#4f8fc0', '#a9cfe2', '#eaf1ee'],
        snow: '#fbfbf8',
        shade: '#88a9c7',
        rock: '#5f7387',
        wood: '#3b5a4a',
        lake: ['#b9d6de', '#4f93ad', '#28627f'],
      },
      {
        sky: ['#3a3560', '#8a5a86', '#e59a86'],
        snow: '#f2b9a2',
        shade: '#5f4d80',
        rock: '#453c69',
        wood: '#2c2a4c',
        lake: ['#c98289', '#6a4f80', '#332f58'],
      },
    ])
    const shore = high * chance.between(0.6, 0.7)
    const peaks = [chance.between(12, 30), chance.between(42, 60), chance.between(72, 92)]
      .map((x, i) => {
        const top = high * chance.between(i === 1 ? 0.12 : 0.2, 0.34)
        const wide = chance.between(26, 40)
        const zig = Array.from(
          { length: 7 },
          (_, k) => `L${x + (k % 2 ? 2.4 : -1.4) + k * 1.2} ${top + ((shore - top) * (k + 1)) / 7}`,
        ).join('')
        return `<path d="M${x} ${top}L${x - wide} ${shore + 1}H${x + wide}Z" fill="${mood.snow}"/><path d="M${x} ${top}${zig}L${x + wide} ${shore + 1}Z" fill="${mood.shade}"/>${Array.from(
          { length: 12 },
          () => {
            const part = chance.between(0.25, 1)
            const px = x + chance.between(-1, 1) * wide * part * 0.8
            const py = top + (shore - top) * part
            return `<path d="M${px} ${py}l${chance.between(-5, 5)} ${-chance.between(4, 11)}l2 ${chance.between(4, 9)}Z" fill="${mood.rock}" fill-opacity=".75"/>`
          },
        ).join('')}`
      })
      .join('')
    const wood = `<path d="${ridge(chance, shore - 4, 9, shore + 1)}" fill="${mood.wood}"/>`
    return `<defs>${fade('sky', mood.sky)}${fade('lake', mood.lake)}${blur('soft', 1.6)}</defs>${rect(0, 0, 100, high, 'url(#sky)')}<g filter="url(#soft)">${clouds(chance, 2, high * 0.3, ['#fff5ea', mood.sky[1]], 8)}</g>${peaks}${wood}${rect(0, shore, 100, high, 'url(#lake)')}<g transform="translate(0 ${shore * 2}) scale(1 -1)" opacity=".42" filter="url(#soft)">${peaks}${wood}</g>${Array.from({ length: 34 }, () => `<path d="M${chance.between(-5, 90)} ${shore + 1 + chance.next() ** 1.4 * (high - shore)}h${chance.between(6, 30)}" stroke="${chance.pick([...mood.lake, mood.snow])}" stroke-opacity=".55" stroke-width="${chance.between(0.3, 1.2)}"/>`).join('')}`
  },
  花卉(chance, high, turn) {
    const mood = inTurn(turn, [
      {
        back: ['#3e4a4d', '#5f6b66'],
        table: '#b79468',
        vase: ['#dfe6e8', '#7c94a8'],
        petals: ['#f3c7cd', '#e88fa0', '#f9e6e3', '#c95a74'],
        leaf: ['#5b7a4c', '#34523a', '#8ba46a'],
      },
      {
        back: ['#d9d5c3', '#b9c3b5'],
        table: '#e9dfcd',
        vase: ['#37628f', '#1d3a5f'],
        petals: ['#f6c23c', '#ee9a25', '#fbe08a', '#c4691c'],
        leaf: ['#587a3c', '#7f9a4c', '#37522c'],
      },
      {
        back: ['#8fb0bd', '#c7d6d3'],
        table: '#f1ebe0',
        vase: ['#f6f1e6', '#c3b8a2'],
        petals: ['#fbfaf4', '#e9e8dc', '#cfd8c6', '#f6efc9'],
        leaf: ['#4d7a55', '#79a06c', '#2f5840'],
      },
      {
        back: ['#6b2f35', '#8f4a44'],
        table: '#3c2a2a',
        vase: ['#c9a26a', '#7a5430'],
        petals: ['#d6342f', '#f0655a', '#a81f28', '#f9a28c'],
        leaf: ['#3c5a3a', '#5f7d49', '#22382a'],
      },
    ])
    const middle = chance.between(44, 56)
    const line = high * 0.76
    const leaves = Array.from({ length: 46 }, () => {
      const turn = chance.between(-200, 20)
      const away = chance.between(6, 31)
      return `<ellipse transform="translate(${middle + Math.cos((turn * Math.PI) / 180) * away} ${high * 0.42 + Math.sin((turn * Math.PI) / 180) * away * 0.8}) rotate(${turn + chance.between(-30, 30)})" rx="${chance.between(3, 7)}" ry="${chance.between(1, 2.2)}" fill="${chance.pick(mood.leaf)}"/>`
    }).join('')
    const blooms = Array.from({ length: 15 }, (_, i) => {
      const turn = i * 2.4 + chance.between(-0.3, 0.3)
      const away = Math.sqrt(i + 0.4) * 7.2
      const x = middle + Math.cos(turn) * away
      const y = high * 0.36 + Math.sin(turn) * away * 0.82
      const size = chance.between(5, 9.4) * (i > 10 ? 0.7 : 1)
      const ring = (count: number, r: number, colours: string[]) =>
        Array.from({ length: count }, (_, k) => {
          const a = (k / count) * 6.283 + i
          return `<ellipse transform="translate(${x + Math.cos(a) * r} ${y + Math.sin(a) * r * 0.85}) rotate(${(a * 180) / Math.PI})" rx="${size * 0.42}" ry="${size * 0.3}" fill="${chance.pick(colours)}"/>`
        }).join('')
      return `<circle cx="${x + 0.8}" cy="${y + 1}" r="${size * 0.95}" fill="${mood.leaf[1]}" fill-opacity=".5"/>${ring(9, size * 0.66, [mood.petals[1], mood.petals[3]])}${ring(7, size * 0.38, [mood.petals[0], mood.petals[1]])}${ring(4, size * 0.14, [mood.petals[2]])}<circle cx="${x}" cy="${y}" r="${size * 0.14}" fill="#7a4a20"/>`
    }).join('')
    const pot = `<path d="M${middle - 7} ${high * 0.55}C${middle - 8} ${high * 0.62} ${middle - 15} ${high * 0.66} ${middle - 14} ${high * 0.76}C${middle - 13} ${high * 0.85} ${middle - 8} ${high * 0.88} ${middle - 7} ${high * 0.88}H${middle + 7}C${middle + 8} ${high * 0.88} ${middle + 13} ${high * 0.85} ${middle + 14} ${high * 0.76}C${middle + 15} ${high * 0.66} ${middle + 8} ${high * 0.62} ${middle + 7} ${high * 0.55}Z" fill="url(#vase)"/><ellipse cx="${middle - 6}" cy="${high * 0.72}" rx="2" ry="6" fill="#fff" fill-opacity=".65"/>`
    return `<defs>${fade('back', mood.back)}${fade('vase', [...mood.vase], true)}${blur('soft', 2.4)}</defs>${rect(0, 0, 100, high, 'url(#back)')}${rect(0, line, 100, high, mood.table)}<ellipse cx="${middle + 15}" cy="${high * 0.885}" rx="24" ry="3" fill="#2b2420" fill-opacity=".45" filter="url(#soft)"/>${leaves}${pot}${blooms}${Array.from({ length: 5 }, () => `<ellipse cx="${chance.between(12, 88)}" cy="${high * chance.between(0.88, 0.95)}" rx="2.2" ry="1.1" fill="${chance.pick(mood.petals)}"/>`).join('')}`
  },
  抽象(chance, high, turn) {
    const palette = inTurn(turn, [
      ['#b5532a', '#d9a05b', '#1f3f5b', '#e9dfca', '#6f2c1f', '#3c6478'],
      ['#e8e1d3', '#c9b79c', '#8c7a62', '#2d2a28', '#a33b2b', '#d8cbb4'],
      ['#16324f', '#2a628f', '#8fb8ca', '#f0ead8', '#e2a03f', '#0d1f33'],
      ['#7d1f1f', '#b5332a', '#e0674a', '#f1c9a5', '#3c1414', '#d9d2c4'],
      ['#2f4a3c', '#6a8a6f', '#c8d0a8', '#eee7d0', '#d38b3a', '#1c2c26'],
    ])
    const kind = chance.whole(0, 2)
    const colour = () => chance.pick(palette)
    let shapes = rect(0, 0, 100, high, palette[3])
    if (kind === 0) {
      shapes = rect(0, 0, 100, high, palette[0])
      let y = 5
      for (let i = 0; i < 3; i++) {
        const tall = (high - 16) * [0.3, 0.18, 0.46][i]
        shapes += `<rect x="6" y="${y}" width="88" height="${tall}" fill="${palette[(i + 1) % 6]}" filter="url(#soft)"/>`
        y += tall + 3
      }
    } else if (kind === 1) {
      for (let i = 0; i < 16; i++) {
        const wide = chance.between(10, 46)
        shapes += `<rect transform="rotate(${chance.between(-9, 9)} 50 50)" x="${chance.between(-10, 80)}" y="${chance.between(-8, high - 10)}" width="${wide}" height="${chance.between(6, 40)}" fill="${colour()}" fill-opacity="${chance.between(0.7, 1)}"/>`
      }
      shapes += `<path d="M${chance.between(0, 30)} ${high}C30 ${high * 0.5} 60 ${high * 0.7} ${chance.between(70, 100)} 0" stroke="${palette[4]}" stroke-width="3.4" fill="none"/>`
    } else {
      for (let i = 0; i < 9; i++)
        shapes += `<path d="${ridge(chance, (i / 9) * high + 4, 26, high + 2)}" fill="${palette[(i * 5 + 1) % 6]}"/>`
      shapes += `<circle cx="${chance.between(24, 76)}" cy="${high * 0.28}" r="${chance.between(7, 13)}" fill="${palette[4]}"/>`
    }
    return `<defs>${blur('soft', 1.3)}</defs>${shapes}`
  },
}

/** A table with a jar and fruit, lit like the studio and then painted. */
function stillLife(chance: Chance, turn: number, width: number, height: number): Picture {
  const jar = turned(
    chance.pick([
      [
        [0.26, 0],
        [0.3, 0.06],
        [0.44, 0.3],
        [0.42, 0.62],
        [0.22, 0.84],
        [0.2, 1],
        [0.27, 1.1],
      ],
      [
        [0.3, 0],
        [0.34, 0.05],
        [0.4, 0.4],
        [0.36, 0.74],
        [0.17, 0.9],
        [0.13, 1.22],
        [0.16, 1.3],
      ],
      [
        [0.3, 0],
        [0.46, 0.2],
        [0.54, 0.44],
        [0.42, 0.66],
        [0.34, 0.72],
        [0.38, 0.8],
      ],
    ]),
  )
  const jarColour = inTurn<Colour>(turn, [
    [182, 92, 52],
    [64, 104, 148],
    [108, 146, 132],
    [230, 224, 208],
    [52, 70, 96],
  ])
  const kinds: { colour: Colour; blush: Colour; r: number; tall: number }[] = [
    { colour: [236, 196, 52], blush: [214, 150, 40], r: 0.19, tall: 0.84 },
    { colour: [222, 116, 38], blush: [196, 80, 30], r: 0.21, tall: 0.92 },
    { colour: [184, 44, 40], blush: [226, 132, 72], r: 0.21, tall: 0.95 },
    { colour: [166, 178, 78], blush: [206, 170, 84], r: 0.2, tall: 1.15 },
  ]
  const jarX = chance.pick([-0.34, 0.36])
  const side = -Math.sign(jarX)
  const fruit = Array.from({ length: chance.whole(3, 5) }, (_, i) => {
    const kind = kinds[(i + chance.whole(0, 1) + (jarColour[0] % 3)) % 4]
    return {
      ...kind,
      x: jarX + side * (0.52 + i * 0.27 + chance.between(-0.04, 0.04)),
      z: i % 2 ? chance.between(0.3, 0.5) : chance.between(-0.05, 0.1),
    }
  })
  const wall = chance.pick<Colour>([
    [116, 122, 112],
    [168, 148, 122],
    [92, 104, 118],
    [188, 184, 170],
  ])
  const cloth = chance.pick<Colour>([
    [226, 220, 206],
    [176, 140, 104],
    [204, 208, 208],
  ])
  return photograph(
    {
      radius: 1.3,
      top: 1.3,
      distance(x, y, z) {
        let near = jar.distance(Math.hypot(x - jarX, z), y)
        for (const f of fruit)
          near = Math.min(near, ellipsoid(x - f.x, y - f.r * f.tall, z - f.z, f.r, f.r * f.tall, f.r))
        return near
      },
      surface(x, y, z) {
        for (const f of fruit) {
          if (ellipsoid(x - f.x, y - f.r * f.tall, z - f.z, f.r, f.r * f.tall, f.r) < 0.012) {
            const part = clamp(cloud((x - f.x) * 0.8 + f.x, y) * 1.3 - 0.25)
            return {
              colour: f.colour.map((value, i) => value + (f.blush[i] - value) * part) as Colour,
              gloss: 0.35,
            }
          }
        }
        return { colour: jarColour, gloss: 0.9 }
      },
    },
    width,
    height,
    { ground: cloth, wall, pitch: 0.24, fill: 0.84, look: { x: -jarX * 0.35, y: 0.5, zoom: 1.45 } },
  )
}

export async function oil(seed: number, width: number): Promise<Picture> {
  const { theme, turn } = oilSubject(seed)
  const chance = new Chance(`oil-${seed}`)
  const shape =
    theme === '花卉' || theme === '静物' ? chance.pick([1.2, 1]) : chance.pick([0.78, 0.78, 1, 1.22])
  const height = Math.round(width * shape)
  const sketchWidth = 300
  const sketchHeight = Math.round(sketchWidth * shape)
  const sketch =
    theme === '静物'
      ? stillLife(chance, turn, sketchWidth, sketchHeight)
      : await paste(blank(sketchWidth, sketchHeight), [
          {
            input: svg(
              sketchWidth,
              sketchHeight,
              `0 0 100 ${100 * shape}`,
              sketches[theme](chance, 100 * shape, turn),
            ),
          },
        ])
  const brushes =
    theme === '抽象' ? [0.13, 0.07, 0.03] : theme === '静物' ? [0.07, 0.034, 0.017] : [0.06, 0.03, 0.015]
  return paintOver(sketch, width, height, chance, brushes, theme === '抽象' ? 1.25 : 1)
}
