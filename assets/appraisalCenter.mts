/**
 * Renders photos of the rooms of the appraisal center and of the auction hall.
 * Arguments: the name of a single room, and the render width (`tsx assets/appraisalCenter.mts 会议室 480`).
 */
import { mkdirSync } from 'node:fs'
import sharp from 'sharp'
import { drawArt } from '../sandbox/art'
import { drawLine, drawLatinText } from '../sandbox/art/lettering'
import { renderRoom, type Body, type Picture } from './rayTracer'

type Vector3 = Body['from']

const [ROOM_WIDTH, ROOM_HEIGHT, ROOM_DEPTH] = [6.4, 2.9, 7]
const wood: Vector3 = [0.42, 0.24, 0.13]
const oak: Vector3 = [0.6, 0.43, 0.27]
const cream: Vector3 = [0.82, 0.77, 0.68]
const white: Vector3 = [0.86, 0.85, 0.82]
const dark: Vector3 = [0.06, 0.055, 0.05]
const cloth: Vector3 = [0.3, 0.36, 0.34]
const clay: Vector3 = [0.5, 0.26, 0.17]
const leaf: Vector3 = [0.1, 0.24, 0.1]

const toPixels = async (file: Buffer): Promise<Picture> => {
  const { data, info } = await sharp(file).removeAlpha().raw().toBuffer({ resolveWithObject: true })
  return { data, width: info.width, height: info.height }
}
/** The artwork alone, because `hangPainting` adds a frame. */
const renderPainting = async (key: string) => toPixels(await drawArt(`${key}-0`, 400))

const renderSign = () =>
  toPixels(
    Buffer.from(
      `<svg width="1200" height="300"><rect width="1200" height="300" fill="#e9e0d0"/><g fill="#7b4a2e">${drawLine('鉴评中心', 'serif', 600, 104, 118, 156)}${drawLatinText('Velmora', 600, 246, 66, 0.16)}</g></svg>`,
    ),
  )

/** A box, given the center of its bottom face and its size. */
const createBox = (
  x: number,
  y: number,
  z: number,
  width: number,
  height: number,
  depth: number,
  color: Vector3,
  options?: Partial<Body>,
): Body => ({
  from: [x - width / 2, y, z - depth / 2],
  to: [x + width / 2, y + height, z + depth / 2],
  color,
  ...options,
})
const createBall = (x: number, y: number, z: number, radius: number, color: Vector3): Body => ({
  from: [x - radius, y, z - radius],
  to: [x + radius, y + 2 * radius, z + radius],
  color,
  isBall: true,
})

const createTable = (x: number, z: number, width: number, depth: number, color = wood, height = 0.75) => [
  createBox(x, height - 0.05, z, width, 0.05, depth, color),
  ...[-1, 1].flatMap((xSide) =>
    [-1, 1].map((zSide) =>
      createBox(
        x + xSide * (width / 2 - 0.06),
        0,
        z + zSide * (depth / 2 - 0.06),
        0.06,
        height - 0.05,
        0.06,
        color,
      ),
    ),
  ),
]
/** With `direction` 1, the back of the chair is turned to the viewer. */
const createChair = (x: number, z: number, direction: -1 | 1, color = cloth) => [
  createBox(x, 0.42, z, 0.46, 0.07, 0.46, color),
  createBox(x, 0.49, z + direction * 0.21, 0.46, 0.42, 0.05, color),
  ...[-1, 1].flatMap((xSide) =>
    [-1, 1].map((zSide) => createBox(x + xSide * 0.2, 0, z + zSide * 0.2, 0.035, 0.42, 0.035, dark)),
  ),
]
const createSofa = (x: number, z: number, width: number, color = cloth) => [
  createBox(x, 0.1, z, width, 0.34, 0.8, color),
  createBox(x, 0.44, z - 0.32, width, 0.4, 0.18, color),
  ...[-1, 1].map((i) => createBox(x + i * (width / 2 - 0.08), 0.44, z, 0.16, 0.18, 0.8, color)),
]
const createPlant = (x: number, z: number) => [
  createBox(x, 0, z, 0.34, 0.4, 0.34, white),
  ...[0, 1, 2, 3, 4, 5, 6, 7].map((i) =>
    createBall(
      x + 0.19 * Math.sin(i * 2.4),
      0.42 + i * 0.1,
      z + 0.19 * Math.cos(i * 2.4),
      0.16 - i * 0.006,
      leaf,
    ),
  ),
]
const createScreen = (x: number, z: number, picture?: Picture) => [
  createBox(x, 0.75, z, 0.2, 0.02, 0.16, dark),
  createBox(x, 0.86, z, 0.58, 0.35, 0.03, dark, { picture }),
  createBox(x, 0.76, z - 0.02, 0.04, 0.12, 0.03, dark),
]
const glazes: Vector3[] = [
  clay,
  [0.62, 0.68, 0.6],
  [0.12, 0.18, 0.42],
  [0.72, 0.7, 0.64],
  [0.45, 0.07, 0.06],
  [0.55, 0.43, 0.14],
]
const createShelf = (x: number, z: number, width: number, seed = 0) => [
  ...[-1, 1].map((i) => createBox(x + (i * width) / 2, 0, z, 0.04, 2.2, 0.34, oak)),
  ...[0.06, 0.6, 1.14, 1.68, 2.18].map((y) => createBox(x, y, z, width, 0.035, 0.34, oak)),
  ...[0.635, 1.175, 1.715].flatMap((y, row) =>
    Array.from({ length: Math.floor(width / 0.42) }, (_, i) => {
      const radius = 0.09 + 0.035 * Math.abs(Math.sin(i * 3.1 + row * 1.7 + seed))
      const objectX = x - width / 2 + 0.24 + i * 0.42
      const glaze = glazes[(i * 2 + row + seed) % glazes.length]
      return [
        createBall(objectX, y, z, radius, glaze),
        createBox(objectX, y + 2 * radius - 0.02, z, radius * 0.7, 0.07, radius * 0.7, glaze),
      ]
    }).flat(),
  ),
]
const hangPainting = (x: number, y: number, width: number, picture: Picture) => {
  const height = (width * picture.height) / picture.width
  return [
    createBox(x, y - 0.03, 0.03, width + 0.06, height + 0.06, 0.03, wood),
    createBox(x, y, 0.05, width, height, 0.02, white, { picture }),
  ]
}

const walls: Body[] = [
  { from: [-9, -0.2, -1], to: [9, 0, 12], color: oak, hasWoodGrain: true },
  { from: [-9, ROOM_HEIGHT, -1], to: [9, ROOM_HEIGHT + 0.2, 12], color: white },
  { from: [-9, 0, -0.3], to: [9, ROOM_HEIGHT, 0], color: cream },
  { from: [ROOM_WIDTH / 2, 0, 0], to: [ROOM_WIDTH / 2 + 0.2, ROOM_HEIGHT, 12], color: cream },
  { from: [-ROOM_WIDTH / 2 - 0.2, 0, 0], to: [-ROOM_WIDTH / 2, ROOM_HEIGHT, 12], color: white },
  { from: [-9, 0, 11], to: [9, ROOM_HEIGHT, 12], color: cream },
  createBox(0, 0, 0.01, ROOM_WIDTH, 0.1, 0.03, white),
]
const createLamp = (x: number, z: number, width = 1.2, depth = 0.5) => ({
  from: [x - width / 2, ROOM_HEIGHT - 0.01, z - depth / 2] as Vector3,
  to: [x + width / 2, ROOM_HEIGHT - 0.01, z + depth / 2] as Vector3,
  normal: [0, -1, 0] as Vector3,
  power: [9.5, 8.6, 7.2] as Vector3,
})
const daylight = {
  from: [-ROOM_WIDTH / 2 + 0.01, 0.8, 1.4] as Vector3,
  to: [-ROOM_WIDTH / 2 + 0.01, 2.5, 4.6] as Vector3,
  normal: [1, 0, 0] as Vector3,
  power: [6.4, 7.2, 8.4] as Vector3,
}

const rooms: Record<string, () => Promise<{ bodies: Body[]; turn?: number; lamps?: [number, number][] }>> = {
  会议室: async () => ({
    bodies: [
      ...createTable(0, 2.7, 1.5, 3),
      ...[1.7, 2.7, 3.7].flatMap((z) => [-1.15, 1.15].flatMap((x) => createChair(x, z, -1))),
      ...createChair(0, 0.9, -1),
      ...hangPainting(0, 1.05, 2.2, await renderPainting('ink-1')),
      ...createPlant(-2.6, 0.7),
    ],
  }),
  专家办公室: async () => ({
    bodies: [
      ...createTable(0.3, 2, 2, 0.9),
      ...createChair(0.3, 1.2, -1, clay),
      ...createShelf(-1.7, 0.25, 2.1),
      ...hangPainting(1.5, 1.1, 0.8, await renderPainting('calligraphy-2')),
      createBall(0.9, 0.75, 2, 0.14, glazes[2]),
      createBox(-0.2, 0.75, 2.1, 0.36, 0.05, 0.26, cream),
      ...createChair(-0.2, 3.2, 1),
    ],
  }),
  会议室外侧走道: async () => ({
    bodies: [
      { from: [1.15, 0, 0], to: [1.3, ROOM_HEIGHT, 12], color: cream },
      { from: [-1.45, 0, 0], to: [-1.3, ROOM_HEIGHT, 12], color: white },
      createBox(-0.1, 0, 0.3, 0.9, 0.85, 0.4, wood),
      createBall(-0.1, 0.85, 0.3, 0.2, glazes[4]),
      ...hangPainting(-0.1, 1.4, 0.9, await renderPainting('ink-6')),
      ...(await Promise.all(['oil-0', 'print-2', 'ink-3'].map(renderPainting))).map((picture, i) =>
        createBox(1.13, 1.1, 1.9 + i * 1.5, 0.03, 0.9, 0.8, white, { picture }),
      ),
    ],
    lamps: [
      [0, 1.2],
      [0, 3.2],
      [0, 5.4],
    ],
  }),
  门厅等候区: async () => ({
    bodies: [
      ...createSofa(-1.1, 1, 2.2),
      ...createSofa(1.5, 1, 1, clay),
      createBox(0, 0, 2.2, 1.3, 0.34, 0.7, wood),
      createBall(0.2, 0.34, 2.2, 0.11, glazes[1]),
      createBox(0, 0.001, 2, 4.2, 0.012, 2.6, [0.5, 0.42, 0.34]),
      ...hangPainting(-1.1, 1.2, 1.5, await renderPainting('ink-8')),
      ...createPlant(2.75, 0.6),
    ],
  }),
  鉴定师: async () => ({
    bodies: [
      ...createTable(0, 2.2, 3.2, 1.1, white, 0.85),
      createBox(-1, 0.85, 2.1, 0.7, 0.34, 0.5, white),
      createBox(-1, 1.19, 2.1, 0.5, 0.08, 0.36, [0.2, 0.24, 0.26]),
      createBox(-0.98, 0.92, 2.36, 0.3, 0.16, 0.01, dark),
      createBall(0.25, 0.87, 2.2, 0.17, glazes[2]),
      createBox(0.25, 1.17, 2.2, 0.12, 0.12, 0.12, glazes[2]),
      createBox(0.25, 0.85, 2.2, 0.6, 0.02, 0.5, [0.16, 0.17, 0.18]),
      createBox(1.1, 0.85, 2.1, 0.28, 0.05, 0.36, dark),
      createBox(1.1, 0.9, 1.98, 0.08, 0.42, 0.08, white),
      createBox(1.1, 1.2, 2.08, 0.12, 0.1, 0.3, white),
      ...createShelf(1.9, 0.25, 2, 3),
      ...createShelf(-1.2, 0.25, 2, 1),
      ...createChair(0.3, 3.3, 1),
    ],
  }),
  开放办公室: async () => {
    const picture = await renderPainting('porcelain-0')
    return {
      bodies: [1.3, 3.1].flatMap((z) =>
        [-1.9, 0, 1.9].flatMap((x) => [
          ...createTable(x, z, 1.5, 0.75, oak),
          ...createScreen(x, z - 0.12, picture),
          ...createChair(x, z + 0.75, 1),
          createBox(x, 0.75, z - 0.37, 1.5, 0.36, 0.03, cloth),
        ]),
      ),
    }
  },
  办公室会客区: async () => ({
    bodies: [
      ...createSofa(0, 0.8, 2.4, clay),
      ...createChair(-1.9, 1.9, 1, wood),
      ...createChair(1.9, 1.9, 1, wood),
      createBox(0, 0, 2.1, 1.5, 0.4, 0.8, wood),
      ...[-0.3, 0, 0.3].map((x) => createBall(x, 0.4, 2.1, 0.05, white)),
      createBall(0.5, 0.4, 2.05, 0.09, clay),
      ...hangPainting(0, 1.2, 1.15, await renderPainting('oil-0')),
      ...createPlant(-2.6, 0.6),
    ],
  }),
  董事长办公室: async () => ({
    bodies: [
      ...createTable(0, 2, 2.5, 1),
      createBox(0, 0.05, 2.42, 2.3, 0.65, 0.04, wood),
      ...createChair(0, 1.1, -1, dark),
      ...createShelf(-2, 0.25, 1.7, 2),
      ...createShelf(2, 0.25, 1.7, 5),
      ...hangPainting(0, 1.2, 1.4, await renderPainting('ink-2')),
      createBall(-0.9, 0.75, 2, 0.13, glazes[4]),
      createBox(0.5, 0.75, 2, 0.4, 0.04, 0.3, cream),
    ],
  }),
}

/** The reception desk. */
const createReception = async () => {
  // a framed photo of a vase looks like a vase in a lit niche
  const createNiche = async (key: string, x: number) => [
    createBox(x, 0.86, 0.02, 0.98, 1.3, 0.05, wood),
    createBox(x, 0.92, 0.05, 0.86, 1.18, 0.04, white, { picture: await toPixels(await drawArt(key, 600)) }),
  ]
  return [
    ...(await createNiche('porcelain-0', -2.45)),
    ...(await createNiche('porcelain-1', 2.45)),
    createBox(0, 1.3, 0.02, 3.5, 0.875, 0.05, cream, { picture: await renderSign() }),
    createBox(0, 0, 1.9, 3.1, 0.98, 0.55, oak),
    createBox(0, 0.98, 1.9, 3.3, 0.05, 0.7, white),
    createBox(0, 0.06, 2.2, 2.9, 0.82, 0.03, wood),
    createBox(0.95, 1.03, 1.9, 0.42, 0.03, 0.3, cream),
    createBox(-1.05, 1.03, 1.85, 0.5, 0.03, 0.34, dark),
  ]
}

/** The auction hall: rows of chairs in front of the lectern, with a lot on the back wall. */
const createSaleroom = async () => [
  ...hangPainting(-0.2, 1.05, 1.9, await renderPainting('ink-1')),
  createBox(1.95, 0, 0.75, 0.78, 1.1, 0.5, wood),
  createBox(1.95, 1.1, 0.75, 0.92, 0.05, 0.62, oak),
  createBox(1.95, 1.15, 0.78, 0.3, 0.03, 0.1, dark),
  ...[2, 2.95, 3.9].flatMap((z) =>
    [-2.25, -1.45, -0.65, 0.65, 1.45, 2.25].flatMap((x) => createChair(x, z, 1, clay)),
  ),
]

const folder = 'sandbox/media/zhuangxiu'
mkdirSync(folder, { recursive: true })
const [selectedRoom, renderWidth = '960'] = process.argv.slice(2)

/** For the two images that are part of the app itself. The others are stored on the server. */
const renderFrontView = (bodies: Body[], eye: Vector3, tilt: number, heightRatio: number) =>
  renderRoom(
    {
      bodies: [...walls, ...bodies],
      lamps: [createLamp(-1.9, 1.5), createLamp(0, 1.5), createLamp(1.9, 1.5), createLamp(0, 4.4), daylight],
      eye,
      turn: 0,
      tilt,
    },
    Number(renderWidth),
    Math.round(Number(renderWidth) * heightRatio),
  )

if (!selectedRoom || selectedRoom === '接待处')
  await renderFrontView(await createReception(), [0, 1.5, ROOM_DEPTH - 1.3], 0.03, 150 / 315)
    .resize(Math.round(Number(renderWidth) * 0.75))
    .png({ palette: true, colors: 160, effort: 10 })
    .toFile('src/static/blockChain/static/images/jdpg_address.png')
if (!selectedRoom || selectedRoom === '拍卖厅')
  await renderFrontView(await createSaleroom(), [0, 1.75, ROOM_DEPTH - 0.3], 0.1, 392 / 682)
    .resize(682, 392)
    .jpeg({ quality: 82 })
    .toFile('src/static/ancientArt/static/images/offline.jpg')

for (const [name, createBodies] of Object.entries(rooms)) {
  if (selectedRoom && selectedRoom !== name && selectedRoom !== 'all') continue
  const {
    bodies,
    turn = 0.06,
    lamps = [
      [-1.3, 1.6],
      [1.3, 1.6],
      [0, 4.4],
    ],
  } = await createBodies()
  const width = Number(renderWidth)
  const picture = renderRoom(
    {
      bodies: [...walls, ...bodies],
      lamps: [...lamps.map(([x, z]) => createLamp(x, z)), ...(name.includes('走道') ? [] : [daylight])],
      eye: [0.5 - turn * 4, 1.55, ROOM_DEPTH - 0.4],
      turn,
      tilt: 0.08,
    },
    width,
    width * 0.75,
  )
  await picture
    .resize(Math.round(width * 0.75))
    .png({ palette: true, colors: 192, effort: 10 })
    .toFile(`${folder}/${name}.png`)
}
