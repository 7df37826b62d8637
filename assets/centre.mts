/** The rooms of the appraisal centre, as photographs. */
import { mkdirSync } from 'node:fs'
import sharp from 'sharp'
import { drawArt } from '../sandbox/art'
import { line, word } from '../sandbox/art/lettering'
import { photographRoom, type Body, type Picture } from './interior'

/**
 * Serves for points as x, y, z and for colours as red, green, blue.
 */
type Three = Body['from']

/**
 * x runs from -3.2 to 3.2 around the middle of the room, y from the floor up to `HIGH`, and z from
 * the back wall at 0 towards the viewer. `DEEP` only places the eye; the wall behind the viewer
 * stands further away, at z 11.
 */
const [WIDE, HIGH, DEEP] = [6.4, 2.9, 7]
const wood: Three = [0.42, 0.24, 0.13]
const oak: Three = [0.6, 0.43, 0.27]
const cream: Three = [0.82, 0.77, 0.68]
const white: Three = [0.86, 0.85, 0.82]
const dark: Three = [0.06, 0.055, 0.05]
const cloth: Three = [0.3, 0.36, 0.34]
const clay: Three = [0.5, 0.26, 0.17]
const leaf: Three = [0.1, 0.24, 0.1]

/**
 * Decodes an image file to raw bytes. Alpha is removed, so a colour picture has three bytes per
 * pixel.
 */
const pixels = async (file: Buffer): Promise<Picture> => {
  const { data, info } = await sharp(file).removeAlpha().raw().toBuffer({ resolveWithObject: true })
  return { data, width: info.width, height: info.height }
}
/** Paintings hang in frames of the room's own. */
const art = async (key: string) => pixels(await drawArt(`${key}-0`, 400))

/**
 * The ratio of 4 to 1 matches the board of 3.5 by 0.875 in the reception, so the lettering isn't
 * stretched. Change both together.
 */
const sign = () =>
  pixels(
    Buffer.from(
      `<svg width="1200" height="300"><rect width="1200" height="300" fill="#e9e0d0"/><g fill="#7b4a2e">${line('鉴评中心', 'serif', 600, 104, 118, 156)}${word('Velmora', 600, 246, 66, 0.16)}</g></svg>`,
    ),
  )

/** A box by the middle of its foot, and its size. */
const box = (
  x: number,
  y: number,
  z: number,
  w: number,
  h: number,
  d: number,
  colour: Three,
  more?: Partial<Body>,
): Body => ({
  from: [x - w / 2, y, z - d / 2],
  to: [x + w / 2, y + h, z + d / 2],
  colour,
  ...more,
})
/**
 * `y` is the lowest point, not the centre, so a ball stands on a surface when it gets that
 * surface's height: 0.75 with radius 0.14 reaches up to 1.03.
 */
const ball = (x: number, y: number, z: number, r: number, colour: Three): Body => ({
  from: [x - r, y, z - r],
  to: [x + r, y + 2 * r, z + r],
  colour,
  ball: true,
})

/**
 * `h` is the height of the upper surface, on which other things are placed. The legs end 0.05
 * lower, where the top begins.
 */
const table = (x: number, z: number, w: number, d: number, colour = wood, h = 0.75) => [
  box(x, h - 0.05, z, w, 0.05, d, colour),
  ...[-1, 1].flatMap((i) =>
    [-1, 1].map((k) => box(x + i * (w / 2 - 0.06), 0, z + k * (d / 2 - 0.06), 0.06, h - 0.05, 0.06, colour)),
  ),
]
/** `face` 1: its back is turned to the viewer. */
const chair = (x: number, z: number, face: -1 | 1, colour = cloth) => [
  box(x, 0.42, z, 0.46, 0.07, 0.46, colour),
  box(x, 0.49, z + face * 0.21, 0.46, 0.42, 0.05, colour),
  ...[-1, 1].flatMap((i) => [-1, 1].map((k) => box(x + i * 0.2, 0, z + k * 0.2, 0.035, 0.42, 0.035, dark))),
]
/**
 * The back is on the far side, so a sofa faces the viewer.
 */
const sofa = (x: number, z: number, w: number, colour = cloth) => [
  box(x, 0.1, z, w, 0.34, 0.8, colour),
  box(x, 0.44, z - 0.32, w, 0.4, 0.18, colour),
  ...[-1, 1].map((i) => box(x + i * (w / 2 - 0.08), 0.44, z, 0.16, 0.18, 0.8, colour)),
]
/**
 * Each ball is turned 2.4 radians (about 137 degrees) from the one before, so the leaves spread
 * around the stem instead of lining up. They climb by 0.1 and shrink from 0.16 to 0.118.
 */
const plant = (x: number, z: number) => [
  box(x, 0, z, 0.34, 0.4, 0.34, white),
  ...[0, 1, 2, 3, 4, 5, 6, 7].map((i) =>
    ball(x + 0.19 * Math.sin(i * 2.4), 0.42 + i * 0.1, z + 0.19 * Math.cos(i * 2.4), 0.16 - i * 0.006, leaf),
  ),
]
/**
 * The heights assume a table of the default height, 0.75.
 */
const screen = (x: number, z: number, picture?: Picture) => [
  box(x, 0.75, z, 0.2, 0.02, 0.16, dark),
  box(x, 0.86, z, 0.58, 0.35, 0.03, dark, { picture }),
  box(x, 0.76, z - 0.02, 0.04, 0.12, 0.03, dark),
]
/**
 * The order matters: rooms pick glazes by index, and shelves step through the list.
 */
const glazes: Three[] = [
  clay,
  [0.62, 0.68, 0.6],
  [0.12, 0.18, 0.42],
  [0.72, 0.7, 0.64],
  [0.45, 0.07, 0.06],
  [0.55, 0.43, 0.14],
]
/**
 * Vessels stand on the three middle boards, whose heights plus their thickness of 0.035 give the
 * rows: 0.6 becomes 0.635. A width of 2 holds four per row. `seed` must be a whole number from 0
 * up, because it also goes into the index of the glaze.
 */
const shelf = (x: number, z: number, w: number, seed = 0) => [
  ...[-1, 1].map((i) => box(x + (i * w) / 2, 0, z, 0.04, 2.2, 0.34, oak)),
  ...[0.06, 0.6, 1.14, 1.68, 2.18].map((y) => box(x, y, z, w, 0.035, 0.34, oak)),
  ...[0.635, 1.175, 1.715].flatMap((y, row) =>
    Array.from({ length: Math.floor(w / 0.42) }, (_, i) => {
      // The sine varies the radius between 0.09 and 0.125 without chance, so a room looks the same
      // in each run. Even the widest vessel fits the spacing of 0.42.
      const r = 0.09 + 0.035 * Math.abs(Math.sin(i * 3.1 + row * 1.7 + seed))
      const px = x - w / 2 + 0.24 + i * 0.42
      // With seed 0 the first row takes glazes 0, 2, 4 and the second 1, 3, 5, so vessels above
      // each other differ.
      const glaze = glazes[(i * 2 + row + seed) % glazes.length]
      // The neck starts 0.02 below the top of the ball, so that no gap shows between them.
      return [ball(px, y, z, r, glaze), box(px, y + 2 * r - 0.02, z, r * 0.7, 0.07, r * 0.7, glaze)]
    }).flat(),
  ),
]
/**
 * For the back wall only, since z is fixed. The height follows from the picture's proportions: a
 * width of 2.2 and a picture of 400 by 200 give 1.1. The canvas stands 0.015 in front of the
 * frame, which would otherwise hide it.
 */
const painting = (x: number, y: number, w: number, picture: Picture) => {
  const h = (w * picture.height) / picture.width
  return [
    box(x, y - 0.03, 0.03, w + 0.06, h + 0.06, 0.03, wood),
    box(x, y, 0.05, w, h, 0.02, white, { picture }),
  ]
}

/**
 * Floor, ceiling and walls shared by all rooms. The bodies overlap beyond the corners, so that the
 * room is closed on every side, also behind the viewer.
 */
const shell: Body[] = [
  { from: [-9, -0.2, -1], to: [9, 0, 12], colour: oak, grain: true },
  { from: [-9, HIGH, -1], to: [9, HIGH + 0.2, 12], colour: white },
  { from: [-9, 0, -0.3], to: [9, HIGH, 0], colour: cream },
  { from: [WIDE / 2, 0, 0], to: [WIDE / 2 + 0.2, HIGH, 12], colour: cream },
  { from: [-WIDE / 2 - 0.2, 0, 0], to: [-WIDE / 2, HIGH, 12], colour: white },
  { from: [-9, 0, 11], to: [9, HIGH, 12], colour: cream },
  box(0, 0, 0.01, WIDE, 0.1, 0.03, white),
]
/**
 * A flat rectangle that shines downwards, 0.01 below the ceiling so that the two surfaces don't
 * coincide. Red is the strongest part, for warm light.
 */
const lamp = (x: number, z: number, w = 1.2, d = 0.5) => ({
  from: [x - w / 2, HIGH - 0.01, z - d / 2] as Three,
  to: [x + w / 2, HIGH - 0.01, z + d / 2] as Three,
  normal: [0, -1, 0] as Three,
  power: [9.5, 8.6, 7.2] as Three,
})
/**
 * An upright area just inside the left wall that shines into the room like a window. Blue is the
 * strongest part, against the warm lamps.
 */
const daylight = {
  from: [-WIDE / 2 + 0.01, 0.8, 1.4] as Three,
  to: [-WIDE / 2 + 0.01, 2.5, 4.6] as Three,
  normal: [1, 0, 0] as Three,
  power: [6.4, 7.2, 8.4] as Three,
}

/**
 * The keys serve as command-line argument and as file name. Each room is a function, so that
 * paintings are drawn only for the rooms that are rendered.
 */
const rooms: Record<string, () => Promise<{ bodies: Body[]; turn?: number; lamps?: [number, number][] }>> = {
  会议室: async () => ({
    bodies: [
      ...table(0, 2.7, 1.5, 3),
      ...[1.7, 2.7, 3.7].flatMap((z) => [-1.15, 1.15].flatMap((x) => chair(x, z, x < 0 ? -1 : -1))),
      ...chair(0, 0.9, -1),
      ...painting(0, 1.05, 2.2, await art('ink-1')),
      ...plant(-2.6, 0.7),
    ],
  }),
  专家办公室: async () => ({
    bodies: [
      ...table(0.3, 2, 2, 0.9),
      ...chair(0.3, 1.2, -1, clay),
      ...shelf(-1.7, 0.25, 2.1),
      ...painting(1.5, 1.1, 0.8, await art('calligraphy-2')),
      ball(0.9, 0.75, 2, 0.14, glazes[2]),
      box(-0.2, 0.75, 2.1, 0.36, 0.05, 0.26, cream),
      ...chair(-0.2, 3.2, 1),
    ],
  }),
  // Two inner walls narrow the room to a corridor of 2.45. The lamps hang in one line because the
  // usual ones at x -1.3 and 1.3 would cut into these walls. Daylight would start behind the left
  // one, so the last loop leaves it out for names with 走道.
  会议室外侧走道: async () => ({
    bodies: [
      { from: [1.15, 0, 0], to: [1.3, HIGH, 12], colour: cream },
      { from: [-1.45, 0, 0], to: [-1.3, HIGH, 12], colour: white },
      box(-0.1, 0, 0.3, 0.9, 0.85, 0.4, wood),
      ball(-0.1, 0.85, 0.3, 0.2, glazes[4]),
      ...painting(-0.1, 1.4, 0.9, await art('ink-6')),
      ...(await Promise.all(['oil-0', 'print-2', 'ink-3'].map(art))).map((picture, i) =>
        box(1.13, 1.1, 1.9 + i * 1.5, 0.03, 0.9, 0.8, white, { picture }),
      ),
    ],
    lamps: [
      [0, 1.2],
      [0, 3.2],
      [0, 5.4],
    ],
  }),
  // The carpet begins at 0.001, so that its underside doesn't coincide with the floor.
  门厅等候区: async () => ({
    bodies: [
      ...sofa(-1.1, 1, 2.2),
      ...sofa(1.5, 1, 1, clay),
      box(0, 0, 2.2, 1.3, 0.34, 0.7, wood),
      ball(0.2, 0.34, 2.2, 0.11, glazes[1]),
      box(0, 0.001, 2, 4.2, 0.012, 2.6, [0.5, 0.42, 0.34]),
      ...painting(-1.1, 1.2, 1.5, await art('ink-8')),
      ...plant(2.75, 0.6),
    ],
  }),
  // This table is 0.85 high, so the instruments start there; the vessel stands at 0.87, on a mat
  // 0.02 thick.
  鉴定师: async () => ({
    bodies: [
      ...table(0, 2.2, 3.2, 1.1, white, 0.85),
      box(-1, 0.85, 2.1, 0.7, 0.34, 0.5, white),
      box(-1, 1.19, 2.1, 0.5, 0.08, 0.36, [0.2, 0.24, 0.26]),
      box(-0.98, 0.92, 2.36, 0.3, 0.16, 0.01, dark),
      ball(0.25, 0.87, 2.2, 0.17, glazes[2]),
      box(0.25, 1.17, 2.2, 0.12, 0.12, 0.12, glazes[2]),
      box(0.25, 0.85, 2.2, 0.6, 0.02, 0.5, [0.16, 0.17, 0.18]),
      box(1.1, 0.85, 2.1, 0.28, 0.05, 0.36, dark),
      box(1.1, 0.9, 1.98, 0.08, 0.42, 0.08, white),
      box(1.1, 1.2, 2.08, 0.12, 0.1, 0.3, white),
      ...shelf(1.9, 0.25, 2, 3),
      ...shelf(-1.2, 0.25, 2, 1),
      ...chair(0.3, 3.3, 1),
    ],
  }),
  开放办公室: async () => {
    // Drawn once and shared by the screens of all six desks.
    const picture = await art('porcelain-0')
    return {
      bodies: [1.3, 3.1].flatMap((z) =>
        [-1.9, 0, 1.9].flatMap((x) => [
          ...table(x, z, 1.5, 0.75, oak),
          ...screen(x, z - 0.12, picture),
          ...chair(x, z + 0.75, 1),
          box(x, 0.75, z - 0.37, 1.5, 0.36, 0.03, cloth),
        ]),
      ),
    }
  },
  办公室会客区: async () => ({
    bodies: [
      ...sofa(0, 0.8, 2.4, clay),
      ...chair(-1.9, 1.9, 1, wood),
      ...chair(1.9, 1.9, 1, wood),
      box(0, 0, 2.1, 1.5, 0.4, 0.8, wood),
      ...[-0.3, 0, 0.3].map((x) => ball(x, 0.4, 2.1, 0.05, white)),
      ball(0.5, 0.4, 2.05, 0.09, clay),
      ...painting(0, 1.2, 1.15, await art('oil-0')),
      ...plant(-2.6, 0.6),
    ],
  }),
  // The panel at z 2.42 closes the front of the desk and ends at 0.7, exactly under the table top.
  董事长办公室: async () => ({
    bodies: [
      ...table(0, 2, 2.5, 1),
      box(0, 0.05, 2.42, 2.3, 0.65, 0.04, wood),
      ...chair(0, 1.1, -1, dark),
      ...shelf(-2, 0.25, 1.7, 2),
      ...shelf(2, 0.25, 1.7, 5),
      ...painting(0, 1.2, 1.4, await art('ink-2')),
      ball(-0.9, 0.75, 2, 0.13, glazes[4]),
      box(0.5, 0.75, 2, 0.4, 0.04, 0.3, cream),
    ],
  }),
}

/** Where visitors arrive: the only room that the app itself brings along. */
const reception = async () => {
  // pieces in lit niches
  const niche = async (key: string, x: number) => [
    box(x, 0.86, 0.02, 0.98, 1.3, 0.05, wood),
    box(x, 0.92, 0.05, 0.86, 1.18, 0.04, white, { picture: await pixels(await drawArt(key, 600)) }),
  ]
  // The counter ends at 0.98 and its top adds 0.05, so the things on it start at 1.03.
  return [
    ...(await niche('porcelain-0', -2.45)),
    ...(await niche('porcelain-1', 2.45)),
    box(0, 1.3, 0.02, 3.5, 0.875, 0.05, cream, { picture: await sign() }),
    box(0, 0, 1.9, 3.1, 0.98, 0.55, oak),
    box(0, 0.98, 1.9, 3.3, 0.05, 0.7, white),
    box(0, 0.06, 2.2, 2.9, 0.82, 0.03, wood),
    box(0.95, 1.03, 1.9, 0.42, 0.03, 0.3, cream),
    box(-1.05, 1.03, 1.85, 0.5, 0.03, 0.34, dark),
  ]
}

/** Rows of chairs before a rostrum, and the lot on the wall behind it. */
const saleroom = async () => [
  ...painting(-0.2, 1.05, 1.9, await art('ink-1')),
  box(1.95, 0, 0.75, 0.78, 1.1, 0.5, wood),
  box(1.95, 1.1, 0.75, 0.92, 0.05, 0.62, oak),
  box(1.95, 1.15, 0.78, 0.3, 0.03, 0.1, dark),
  ...[2, 2.95, 3.9].flatMap((z) =>
    [-2.25, -1.45, -0.65, 0.65, 1.45, 2.25].flatMap((x) => chair(x, z, 1, clay)),
  ),
]

const folder = 'sandbox/media/zhuangxiu'
mkdirSync(folder, { recursive: true })
/**
 * The first argument names a room; without it, everything is rendered. `all` means the rooms of
 * the table, without the reception and the saleroom. The second is the width in px before
 * shrinking, so it needs a first one: `all 480`.
 */
const [only, size = '960'] = process.argv.slice(2)

/** Rooms that the app itself brings along, seen straight on. */
const shown = (bodies: Body[], eye: Three, tilt: number, share: number) =>
  photographRoom(
    {
      bodies: [...shell, ...bodies],
      lamps: [lamp(-1.9, 1.5), lamp(0, 1.5), lamp(1.9, 1.5), lamp(0, 4.4), daylight],
      eye,
      turn: 0,
      tilt,
    },
    Number(size),
    Math.round(Number(size) * share),
  )

// The default width of 960 gives a height of 457, and the picture is then shrunk to a width of
// 720.
if (!only || only === '接待处')
  await shown(await reception(), [0, 1.5, DEEP - 1.3], 0.03, 150 / 315)
    .resize(Math.round(Number(size) * 0.75))
    .png({ palette: true, colours: 160, effort: 10 })
    .toFile('src/static/blockChain/static/images/jdpg_address.png')
// The saved size is 682 by 392 whatever `size` says. The share uses the same ratio, so almost
// nothing is cropped.
if (!only || only === '拍卖厅')
  await shown(await saleroom(), [0, 1.75, DEEP - 0.3], 0.1, 392 / 682)
    .resize(682, 392)
    .jpeg({ quality: 82 })
    .toFile('src/static/ancientArt/static/images/offline.jpg')

for (const [name, furnish] of Object.entries(rooms)) {
  if (only && only !== name && only !== 'all') continue
  const {
    bodies,
    turn = 0.06,
    lamps = [
      [-1.3, 1.6],
      [1.3, 1.6],
      [0, 4.4],
    ],
  } = await furnish()
  const width = Number(size)
  // The eye moves sideways against the turn, so that the view still crosses the room: a turn of
  // 0.06 puts it at x 0.26. Widths divisible by four give a whole height, such as 720 for 960.
  const picture = photographRoom(
    {
      bodies: [...shell, ...bodies],
      lamps: [...lamps.map(([x, z]) => lamp(x, z)), ...(name.includes('走道') ? [] : [daylight])],
      eye: [0.5 - turn * 4, 1.55, DEEP - 0.4],
      turn,
      tilt: 0.08,
    },
    width,
    width * 0.75,
  )
  await picture
    .resize(Math.round(width * 0.75))
    .png({ palette: true, colours: 192, effort: 10 })
    .toFile(`${folder}/${name}.png`)
}
