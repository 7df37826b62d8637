import { box, circle, drawn, group, icon, path, picture, shade, shape, text } from './canvas.mjs'
import { brown, gold, paper, sand, seal, white } from './palette.mjs'

const blue = '#2f55a4'
const green = '#4f8a62'
const pink = '#e08c8c'

/** A turned pot from its half widths, top to bottom: [half width, y]. */
function pot(profile, x = 0) {
  const right = profile.map(([half, y]) => [x + half, y])
  const left = profile.map(([half, y]) => [x - half, y]).reverse()
  const smooth = (points) =>
    points
      .slice(1)
      .map(([px, py], i) => {
        const [ax, ay] = points[i - 1] ?? points[i]
        const [bx, by] = points[i]
        const [cx, cy] = points[i + 2] ?? [px, py]
        const near = [bx + (px - ax) / 6, by + (py - ay) / 6]
        const far = [px - (cx - bx) / 6, py - (cy - by) / 6]
        return `C${[...near, ...far, px, py].map((n) => n.toFixed(2)).join(' ')}`
      })
      .join('')
  return `M${right[0].join(' ')}${smooth(right)}L${left[0].join(' ')}${smooth(left)}Z`
}

const blossom = (x, y, r, petal, heart = gold) => [
  [0, 1, 2, 3, 4].map((i) => {
    const angle = (i * 2 * Math.PI) / 5 - Math.PI / 2
    return circle(x + r * 0.58 * Math.cos(angle), y + r * 0.58 * Math.sin(angle), r * 0.46, { fill: petal })
  }),
  circle(x, y, r * 0.26, { fill: heart }),
]
const band = (y, height, colour) => box(0, y, 60, height, 0, { fill: colour })
const scroll = (y, colour, width = 1.1) =>
  path(`M4 ${y}c4-5 8-5 10 0s6 5 10 0 6-5 10 0 6 5 10 0 6-5 12 0`, drawn(colour, width))
const petals = (y, colour, height = 7) =>
  path(
    Array.from(
      { length: 9 },
      (_, i) => `M${6 + i * 6} ${y + height}c-3-1-3-${height} 0-${height}s3 ${height - 1} 0 ${height}`,
    ).join(''),
    drawn(colour, 0.9),
  )

const shapes = {
  plum: [
    [5, 14],
    [4, 17],
    [14, 25],
    [16, 33],
    [11, 48],
    [8, 60],
    [9, 62],
  ],
  pear: [
    [6, 12],
    [3.4, 18],
    [3.6, 25],
    [10, 36],
    [15, 47],
    [12, 58],
    [8, 62],
  ],
  jar: [
    [9, 16],
    [8.5, 20],
    [16, 27],
    [18, 38],
    [14, 52],
    [10, 62],
  ],
  gourd: [
    [3.5, 11],
    [4, 15],
    [9, 22],
    [8, 30],
    [5.5, 34],
    [13, 42],
    [15, 50],
    [9, 62],
  ],
  bottle: [
    [4, 11],
    [3.2, 16],
    [3.2, 31],
    [9, 37],
    [16, 47],
    [13, 58],
    [8, 62],
  ],
  bowl: [
    [19, 30],
    [18, 38],
    [13, 50],
    [7, 56],
    [7, 60],
  ],
}

/** The nine glazes of the art cards, by the key of a card's back. */
const glazes = {
  a: {
    pot: 'jar',
    body: '#e3b25d',
    ground: '#f6e7cf',
    art: [
      path('M4 12h52v18c-3 8-5 12-8 5s-5 3-8 9-5-8-9-3-5 10-8 2-6-6-9 2-7 2-10-5Z', { fill: '#7d8f45' }),
      path('M10 12h40v8c-4 8-6 2-9 4s-4 12-8 5-6-4-9 1-8-2-14-6Z', { fill: '#f5ecd7' }),
      path('M18 44c3 6 5 6 7 0M35 42c2 9 5 9 7 1', drawn('#b8742c', 2)),
    ],
  },
  b: {
    pot: 'plum',
    body: '#fbfbf7',
    ground: '#e4ebf5',
    art: [
      band(19, 1, blue),
      petals(20, blue, 5),
      scroll(34, blue, 1.4),
      blossom(30, 34, 6, blue, '#fbfbf7'),
      blossom(17.5, 35, 3.5, blue, '#fbfbf7'),
      blossom(42.5, 35, 3.5, blue, '#fbfbf7'),
      petals(50, blue, 7),
      band(48, 0.9, blue),
    ],
  },
  c: {
    pot: 'bottle',
    body: '#22408c',
    ground: '#dfe6f3',
    art: [band(10, 2.2, '#f4f4ef'), path('M41 42c3 4 3.5 9 1 13', drawn('#7f9ad4', 1.6))],
  },
  d: {
    pot: 'pear',
    body: '#f2cd5c',
    ground: '#fbf0d2',
    art: [
      blossom(29, 46, 7, '#d9637a', '#fff1c9'),
      blossom(39, 39, 3.8, '#7a62b0', '#fff1c9'),
      blossom(21, 37.5, 3.4, '#4d83b8', '#fff1c9'),
      path('M36 51c4 2 7 1 8-2M22 49c-3 1-5 0-6-2M30 38c0-4-1-7 0-11', drawn(green, 1.3)),
      band(60, 1.3, '#b0704c'),
      band(15, 1, '#b0704c'),
    ],
  },
  e: {
    pot: 'gourd',
    body: '#a9c4b0',
    ground: '#e6efe8',
    art: [
      path(
        'M18 46l7 3 5-4 8 5 6-4M25 49l-2 8M30 45l1-6M38 50l1 7M22 20l6 3 5-3 6 4M28 23l-1 6',
        drawn('#86a692', 0.7),
      ),
      path('M40 44c3 3 3 8 1 11', drawn('#d3e3d7', 1.6)),
    ],
  },
  f: {
    pot: 'bowl',
    body: '#fcfaf2',
    ground: '#f7e9e3',
    art: [
      band(31, 0.9, blue),
      blossom(20, 41, 4.6, seal),
      blossom(40, 41, 4.6, '#e3a63a', seal),
      blossom(30, 43, 4, '#4a75b5'),
      path('M24 43c1 3 2 4 4 4M36 43c-1 3-2 4-4 4M14 39c1 3 2 4 4 6M46 39c-1 3-2 4-4 6', drawn(green, 1.3)),
      band(55, 0.9, blue),
    ],
  },
  g: {
    pot: 'jar',
    body: '#cf5f78',
    ground: '#f9e3e6',
    art: [
      scroll(24, '#e490a2', 0.8),
      scroll(30, '#e490a2', 0.8),
      scroll(48, '#e490a2', 0.8),
      scroll(54, '#e490a2', 0.8),
      circle(30, 39, 9, { fill: '#fdf8ee', stroke: gold, strokeWidth: 1 }),
      blossom(30, 38.5, 5, pink),
      path('M26 44c2 1 6 1 8 0', drawn(green, 1.2)),
      band(15, 2, gold),
    ],
  },
  h: {
    pot: 'plum',
    body: '#f7f8f5',
    ground: '#dee6f1',
    art: [
      band(14, 4, '#254a9a'),
      band(21, 1.2, '#254a9a'),
      scroll(28, '#254a9a', 2),
      band(33, 1.2, '#254a9a'),
      path('M14 46c5-9 11-9 15-4s10 3 16-4c-2 8-7 11-14 10s-10-3-17-2Z', { fill: '#254a9a' }),
      band(50, 1.2, '#254a9a'),
      petals(52, '#254a9a', 8),
    ],
  },
  i: {
    pot: 'bowl',
    body: '#f3efe2',
    ground: '#ece9de',
    art: [
      path('M30 36l6 5.5-6 5.5-6-5.500Z', drawn('#5672ad', 1.3)),
      blossom(30, 41.5, 3.2, '#5672ad', '#f3efe2'),
      path('M15 38c2 2 4 2 6 0M39 38c2 2 4 2 6 0', drawn('#5672ad', 1.3)),
      band(31, 0.7, '#5672ad'),
    ],
  },
}

const glazed = (key) => {
  const { pot: form, body, art } = glazes[key]
  const outer = pot(shapes[form], 30)
  return [
    shape('clipPath', { id: `glaze-${key}` }, path(outer)),
    path(outer, { fill: body }),
    group({ clipPath: `url(#glaze-${key})` }, art),
    path(outer, drawn('#4b3a30', 0.9)),
  ]
}

export const cardBack = (key) =>
  picture(
    60,
    84,
    box(0, 0, 60, 84, 6, { fill: glazes[key].ground }),
    box(3, 3, 54, 78, 4, drawn(gold, 0.9)),
    shape('ellipse', { cx: 30, cy: 62.5, rx: 14, ry: 2, fill: '#4b3a30', fillOpacity: 0.16 }),
    glazed(key),
    text(key.toUpperCase(), brown, { face: 'latin', size: 11, x: 30, y: 71.5 }),
  )

const fan = (x, y, r, leaf, rib) => {
  const at = (degrees, radius) => {
    const angle = (degrees * Math.PI) / 180
    return `${(x + radius * Math.cos(angle)).toFixed(2)} ${(y - radius * Math.sin(angle)).toFixed(2)}`
  }
  return [
    path(
      `M${at(160, r)}A${r} ${r} 0 0 1 ${at(20, r)}L${at(20, r * 0.42)}A${r * 0.42} ${r * 0.42} 0 0 0 ${at(160, r * 0.42)}Z`,
      { fill: leaf, ...drawn(rib, r * 0.045, leaf) },
    ),
    path(
      [20, 43, 66, 90, 114, 137, 160].map((d) => `M${at(d, r * 0.97)}L${x} ${y}`).join(''),
      drawn(rib, r * 0.045),
    ),
    circle(x, y, r * 0.08, { fill: rib }),
  ]
}

const gifts = [
  () => [
    path('M9 42C18 40 27 32 31 19', drawn('#7a5138', 2.6)),
    path('M19 37c-1-5-4-8-8-9', drawn('#7a5138', 1.8)),
    blossom(30, 17, 12, pink),
    blossom(13, 26, 7, '#eeb0b0'),
    circle(38, 32, 3.2, { fill: pink }),
  ],
  () => [
    path('M18 13c-3-4 3-5 0-9M25 13c-3-4 3-5 0-9M32 13c-3-4 3-5 0-9', drawn(sand, 1.8)),
    path('M7 19h36c0 12-7 21-13 22H20C14 40 7 31 7 19Z', { fill: '#a9c4b0' }),
    shape('ellipse', { cx: 25, cy: 19, rx: 18, ry: 4.2, fill: '#d8e6db' }),
    shape('ellipse', { cx: 25, cy: 19.7, rx: 14.5, ry: 2.7, fill: '#b8803f' }),
    box(18, 41, 14, 4, 1.5, { fill: '#86a692' }),
  ],
  () => [
    fan(25, 40, 27, '#fbf3e4', brown),
    blossom(25, 22, 6, seal),
    path('M15 27c4-1 7-2 10-5M36 26c-3 0-6-1-8-3', drawn(brown, 1.2)),
    path('M25 40v7M23.5 47h3', drawn(seal, 1.8)),
  ],
  () => group({ transform: 'translate(-5 -13.5)' }, glazed('b')),
  () => [
    path('M25 3v8', drawn(seal, 1.8)),
    circle(25, 20, 10.5, { fill: 'none', stroke: '#8fb89d', strokeWidth: 7 }),
    path('M16 16a10.5 10.5 0 0 1 6-5.5', drawn('#cfe3d5', 1.8)),
    circle(25, 34.5, 2.6, { fill: gold }),
    path('M25 37v9M22 37.500l-1.5 8M28 37.500l1.5 8', drawn(seal, 1.8)),
  ],
  () => {
    const metal = shade([
      [0, '#f3d486'],
      [1, '#bf8630'],
    ])
    return [
      metal.def,
      path('M13 15V7.500h6V15M31 15V7.500h6V15', drawn('#bf8630', 3)),
      path('M14 34l-3 12M36 34l3 12M25 35v11', drawn('#bf8630', 4)),
      path('M7 14h36v4h-2c0 12-5 19-16 19S9 30 9 18H7Z', { fill: metal.paint }),
      path('M12 23h26', drawn('#fbeabf', 1.2)),
      path('M19 27.500h3v3h-3M31 27.500h-3v3h3M25 27v4', drawn('#8d5a1c', 1.2)),
      path('M45 4v5M42.5 6.500h5M4.5 25v4M2.5 27h4', drawn('#f3d486', 1.4)),
    ]
  },
]

export const gift = (index) => picture(50, 50, gifts[index]())

const filledSign = (name, colour) => icon(name, { size: 26, colour })
const cloud = (colour) =>
  path(
    'M6.5 19.500a4.2 4.2 0 0 1-.3-8.4 5.2 5.2 0 0 1 9.6-2.6 4.6 4.6 0 0 1 5.7 4.5 3.3 3.3 0 0 1-.6 6.500Z',
    { fill: colour },
  )
const lantern = () => [
  path('M13 2.500V6M13 20v4', drawn(gold, 1.4)),
  shape('ellipse', { cx: 13, cy: 13, rx: 9, ry: 7.2, fill: seal }),
  path('M13 6c-4.5 3.5-4.5 10.5 0 14M13 6c4.5 3.5 4.5 10.5 0 14', drawn('#f0b8a8', 0.9)),
  path('M9.5 6h7M9.5 20h7', drawn(gold, 2)),
]

const likes = [
  () => filledSign('heartFull', '#e2553f'),
  () => filledSign('thumbFull', '#f0b94a'),
  () => blossom(13, 13.5, 11.5, '#f09a9a'),
  () => filledSign('starFull', '#f3c65c'),
  () => filledSign('heartFull', '#f08f78'),
  lantern,
  () => fan(13, 20, 12.5, '#fbf3e4', brown),
  () => cloud('#9cc4d8'),
  () => filledSign('heartFull', '#cf6f9a'),
  () => blossom(13, 13.5, 11.5, '#f6d27c', seal),
  () => filledSign('coinFull', '#d9a54a'),
]

export const likeCount = likes.length
export const giftCount = gifts.length
export const like = (index) => picture(26, 26, likes[index]())

const hairs = {
  parted: 'M50 62c-2-26 8-38 25-38s28 11 25 38c-3-8-5-14-9-18-10 3-24 3-32-2-4 5-7 11-9 20Z',
  bald: 'M53 70c-7-5-7-19-1-29 2 9 3 20 1 29ZM97 70c7-5 7-19 1-29-2 9-3 20-1 29Z',
  bun: 'M50 66c-5-26 6-40 25-40s30 14 25 40c-2-10-7-18-14-22-9 4-20 7-30 6-3 4-5 9-6 16ZM65 19a10 10 0 1 1 20 0 10 10 0 1 1-20 0Z',
  bob: 'M50 64c-3-24 8-38 25-38s28 14 25 38c-5-4-9-11-11-18-9 4-19 5-27 3-5 4-9 9-12 15Z',
  swept: 'M49 62c-5-22 6-39 27-39 18 0 28 14 25 39-2-8-6-15-11-17-14 1-24-2-32-6-2 7-7 13-9 23Z',
}

/** The advisers, drawn without a face: invented persons have none. */
const advisers = [
  { hair: 'parted', hue: '#b9b2aa', coat: '#4c5a72', ground: '#ece3d8', glasses: true },
  { hair: 'swept', hue: '#4a3c34', coat: '#6b4a3a', ground: '#f1e6da', tie: seal },
  { hair: 'bun', hue: '#3f332d', coat: '#8c5a5a', ground: '#efe2dc' },
  { hair: 'bald', hue: '#d8d2ca', coat: '#5d6b5a', ground: '#e6e8de', beard: '#e6e1da', mandarin: true },
  { hair: 'bob', hue: '#5a4438', coat: '#374866', ground: '#e4e6ec', glasses: true },
  { hair: 'parted', hue: '#6d625a', coat: '#7a5a3c', ground: '#f0e7d6', mandarin: true },
  { hair: 'swept', hue: '#8b8179', coat: '#3f4a4c', ground: '#e5e9e7', glasses: true, beard: '#a39a92' },
]

export const portraitCount = advisers.length

export function portrait(index) {
  const { hair, hue, coat, ground, glasses, tie, beard, mandarin } = advisers[index]
  const skin = '#e9c6a8'
  return picture(
    150,
    180,
    box(0, 0, 150, 180, 0, { fill: ground }),
    circle(75, 84, 62, { fill: white, fillOpacity: 0.35 }),
    path('M10 180c2-34 18-50 48-56h34c30 6 46 22 48 56Z', { fill: coat }),
    path('M62 96h26v26c0 8-5 15-13 15s-13-7-13-15Z', { fill: '#ddb593' }),
    mandarin
      ? [
          path('M60 122c5 9 25 9 30 0l3 9c-8 10-28 10-36 0Z', { fill: paper, fillOpacity: 0.85 }),
          path('M75 140v40M68 148h14M68 162h14', drawn(sand, 1.8)),
        ]
      : [
          path('M60 121l15 9 15-9 8 5-16 54H68L52 126Z', { fill: paper }),
          path('M54 124l-9 6 13 15-6 5 14 30h3ZM96 124l9 6-13 15 6 5-14 30h-3Z', { fill: '#00000026' }),
        ],
    tie ? path('M71 146h8l-1.5 7 4 27H68.500l4-27Z', { fill: tie }) : '',
    group(
      { transform: 'translate(75 77) scale(1.14) translate(-75 -68)' },
      hair === 'bob' ? path('M46 94c-6-46 4-70 29-70s35 24 29 70c-8 5-50 5-58 0Z', { fill: hue }) : '',
      path('M51 60c0-20 10-30 24-30s24 10 24 30c0 24-11 46-24 46S51 84 51 60Z', { fill: skin }),
      beard
        ? path('M53 74c3 8 10 6 14 3 5-2.5 11-2.5 16 0 4 3 11 5 14-3-1 22-10 38-22 38S54 96 53 74Z', {
            fill: beard,
          })
        : '',
      path(hairs[hair], { fill: hue }),
      glasses
        ? [
            circle(64.5, 68, 7.8, drawn('#4b3a30', 1.8)),
            circle(85.5, 68, 7.8, drawn('#4b3a30', 1.8)),
            path('M72.3 67c1.5-1.5 4-1.5 5.4 0', drawn('#4b3a30', 1.8)),
          ]
        : '',
    ),
  )
}
