/**
 * Renders photos of the rooms of the appraisal center and of the auction hall.
 * Optional arguments: the name of the only room to render, and the render width (`tsx assets/appraisalCenter.mts 会议室 480`).
 */
import { mkdirSync } from 'node:fs'
import sharp from 'sharp'
import { drawArt } from '../sandbox/art'
import { drawTextLine, drawLatinText } from '../sandbox/art/lettering'
import { renderRoom, type Body, type Picture } from './rayTracer'

/**
 * Taken from the corner type of `Body`, so that points, colors and brightness here keep the shape
 * that the ray tracer expects.
 */
type Vector3 = Body['minCorner']

/**
 * The room is centered on x = 0, so its side walls are at -3.2 and 3.2. The floor is y = 0, the
 * back wall is z = 0, and z grows towards the viewer. `ROOM_DEPTH` only places the camera; the
 * wall behind the viewer is further away, at z = 11.
 */
const [ROOM_WIDTH, ROOM_HEIGHT, ROOM_DEPTH] = [6.4, 2.9, 7]
const woodColor: Vector3 = [0.42, 0.24, 0.13]
const oakColor: Vector3 = [0.6, 0.43, 0.27]
const creamColor: Vector3 = [0.82, 0.77, 0.68]
const whiteColor: Vector3 = [0.86, 0.85, 0.82]
const darkColor: Vector3 = [0.06, 0.055, 0.05]
const clothColor: Vector3 = [0.3, 0.36, 0.34]
const clayColor: Vector3 = [0.5, 0.26, 0.17]
const leafColor: Vector3 = [0.1, 0.24, 0.1]

/**
 * Raw pixels carry no dimensions, so these are taken from `info`. Removing the alpha channel keeps
 * a transparent source from adding another value to each pixel.
 */
const decodeImage = async (imageFile: Buffer): Promise<Picture> => {
  const { data, info } = await sharp(imageFile).removeAlpha().raw().toBuffer({ resolveWithObject: true })
  return { data, width: info.width, height: info.height }
}
/** Renders an artwork without a wall or frame, because `hangPainting` adds the frame. */
const renderPainting = async (artKey: string) => decodeImage(await drawArt(`${artKey}-0`, 400))

const renderSign = () =>
  decodeImage(
    Buffer.from(
      `<svg width="1200" height="300"><rect width="1200" height="300" fill="#e9e0d0"/><g fill="#7b4a2e">${drawTextLine('鉴评中心', 'serif', 600, 104, 118, 156)}${drawLatinText('Velmora', 600, 246, 66, 0.16)}</g></svg>`,
    ),
  )

/** Creates a box that stands on the point (x, y, z). */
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
  minCorner: [x - width / 2, y, z - depth / 2],
  maxCorner: [x + width / 2, y + height, z + depth / 2],
  color,
  ...options,
})
/**
 * Here y is the lowest point of the ball and not its center, so a ball rests on a surface when it
 * gets the height of that surface. The corners describe the cube around the ball, and `isBall`
 * marks that it is round.
 */
const createBall = (x: number, y: number, z: number, radius: number, color: Vector3): Body => ({
  minCorner: [x - radius, y, z - radius],
  maxCorner: [x + radius, y + 2 * radius, z + radius],
  color,
  isBall: true,
})

/**
 * `height` is the upper surface of the tabletop. With the default 0.75, the top fills 0.70 to 0.75
 * and the legs end at 0.70, so objects meant to lie on the table must start at y = 0.75. The legs
 * are centered 0.06 inside the edges.
 */
const createTable = (
  x: number,
  z: number,
  width: number,
  depth: number,
  color = woodColor,
  height = 0.75,
) => [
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
/** Creates a chair whose backrest is near the viewer (`backrestSide` 1) or on the far side (-1). */
const createChair = (x: number, z: number, backrestSide: -1 | 1, color = clothColor) => [
  createBox(x, 0.42, z, 0.46, 0.07, 0.46, color),
  createBox(x, 0.49, z + backrestSide * 0.21, 0.46, 0.42, 0.05, color),
  ...[-1, 1].flatMap((xSide) =>
    [-1, 1].map((zSide) => createBox(x + xSide * 0.2, 0, z + zSide * 0.2, 0.035, 0.42, 0.035, darkColor)),
  ),
]
/**
 * The backrest is on the side with the smaller z, so a sofa always faces the viewer. The seat
 * fills 0.1 to 0.44, and the backrest and both armrests start at that height.
 */
const createSofa = (x: number, z: number, width: number, color = clothColor) => [
  createBox(x, 0.1, z, width, 0.34, 0.8, color),
  createBox(x, 0.44, z - 0.32, width, 0.4, 0.18, color),
  ...[-1, 1].map((side) => createBox(x + side * (width / 2 - 0.08), 0.44, z, 0.16, 0.18, 0.8, color)),
]
/**
 * Eight balls climb in a spiral above the pot. Each is turned 2.4 radians (about 137 degrees) from
 * the one below, so that they do not line up, and is 0.1 higher and slightly smaller: the radius
 * falls from 0.16 to 0.118.
 */
const createPlant = (x: number, z: number) => [
  createBox(x, 0, z, 0.34, 0.4, 0.34, whiteColor),
  ...[0, 1, 2, 3, 4, 5, 6, 7].map((i) =>
    createBall(
      x + 0.19 * Math.sin(i * 2.4),
      0.42 + i * 0.1,
      z + 0.19 * Math.cos(i * 2.4),
      0.16 - i * 0.006,
      leafColor,
    ),
  ),
]
/**
 * The heights assume a desk whose surface is at 0.75, the default of `createTable`. On a higher or
 * lower table the foot would sink in or float.
 */
const createScreen = (x: number, z: number, picture?: Picture) => [
  createBox(x, 0.75, z, 0.2, 0.02, 0.16, darkColor),
  createBox(x, 0.86, z, 0.58, 0.35, 0.03, darkColor, { picture }),
  createBox(x, 0.76, z - 0.02, 0.04, 0.12, 0.03, darkColor),
]
const glazeColors: Vector3[] = [
  clayColor,
  [0.62, 0.68, 0.6],
  [0.12, 0.18, 0.42],
  [0.72, 0.7, 0.64],
  [0.45, 0.07, 0.06],
  [0.55, 0.43, 0.14],
]
/**
 * The objects stand on the middle three boards: a board at 0.6 is 0.035 thick, which gives 0.635
 * for the row above it, and likewise 1.175 and 1.715. Changing the boards means changing these
 * rows as well. `seed` makes shelves differ and must be a whole number of at least 0, because it
 * becomes part of an array index.
 */
const createShelf = (x: number, z: number, width: number, seed = 0) => [
  ...[-1, 1].map((side) => createBox(x + (side * width) / 2, 0, z, 0.04, 2.2, 0.34, oakColor)),
  ...[0.06, 0.6, 1.14, 1.68, 2.18].map((y) => createBox(x, y, z, width, 0.035, 0.34, oakColor)),
  ...[0.635, 1.175, 1.715].flatMap((y, row) =>
    Array.from({ length: Math.floor(width / 0.42) }, (_, i) => {
      // The radius stays between 0.09 and 0.125. The widest object is therefore 0.25 across, which
      // fits the spacing of 0.42, and with its neck it is 0.30 tall, which fits below the next
      // board.
      const radius = 0.09 + 0.035 * Math.abs(Math.sin(i * 3.1 + row * 1.7 + seed))
      const objectX = x - width / 2 + 0.24 + i * 0.42
      // Steps of two through six colors use three of them in a row, and the next row shifts by one
      // to use the other three. With seed 0, the first row takes 0, 2, 4, 0 and the second 1, 3,
      // 5, 1.
      const glaze = glazeColors[(i * 2 + row + seed) % glazeColors.length]
      return [
        createBall(objectX, y, z, radius, glaze),
        createBox(objectX, y + 2 * radius - 0.02, z, radius * 0.7, 0.07, radius * 0.7, glaze),
      ]
    }).flat(),
  ),
]
/**
 * `y` is the lower edge of the picture. The frame is 0.03 larger on each side. The picture ends at
 * z = 0.06 and the frame at 0.045, so the picture is in front and the frame shows only as a
 * border.
 */
const hangPainting = (x: number, y: number, width: number, picture: Picture) => {
  // Follows the proportions of the artwork, so the picture is not stretched: one of 400 by 300
  // pixels hung at width 2 becomes 1.5 high.
  const height = (width * picture.height) / picture.width
  return [
    createBox(x, y - 0.03, 0.03, width + 0.06, height + 0.06, 0.03, woodColor),
    createBox(x, y, 0.05, width, height, 0.02, whiteColor, { picture }),
  ]
}

/**
 * The shell that all rooms share; each design only adds to it. Floor, ceiling and back wall reach
 * far past the side walls, so no gap opens at the corners, and the wall at z = 11 closes the room
 * behind the camera. The last box is the skirting board along the back wall.
 */
const emptyRoom: Body[] = [
  { minCorner: [-9, -0.2, -1], maxCorner: [9, 0, 12], color: oakColor, hasWoodGrain: true },
  { minCorner: [-9, ROOM_HEIGHT, -1], maxCorner: [9, ROOM_HEIGHT + 0.2, 12], color: whiteColor },
  { minCorner: [-9, 0, -0.3], maxCorner: [9, ROOM_HEIGHT, 0], color: creamColor },
  {
    minCorner: [ROOM_WIDTH / 2, 0, 0],
    maxCorner: [ROOM_WIDTH / 2 + 0.2, ROOM_HEIGHT, 12],
    color: creamColor,
  },
  {
    minCorner: [-ROOM_WIDTH / 2 - 0.2, 0, 0],
    maxCorner: [-ROOM_WIDTH / 2, ROOM_HEIGHT, 12],
    color: whiteColor,
  },
  { minCorner: [-9, 0, 11], maxCorner: [9, ROOM_HEIGHT, 12], color: creamColor },
  createBox(0, 0, 0.01, ROOM_WIDTH, 0.1, 0.03, whiteColor),
]
/**
 * A lamp is a flat rectangle that shines downwards, so both corners have the same y. It hangs 0.01
 * below the ceiling, because at the same height the two surfaces would coincide.
 */
const createLamp = (x: number, z: number, width = 1.2, depth = 0.5) => ({
  minCorner: [x - width / 2, ROOM_HEIGHT - 0.01, z - depth / 2] as Vector3,
  maxCorner: [x + width / 2, ROOM_HEIGHT - 0.01, z + depth / 2] as Vector3,
  direction: [0, -1, 0] as Vector3,
  brightness: [9.5, 8.6, 7.2] as Vector3,
})
/**
 * Daylight is a bright rectangle 0.01 in front of the left wall, shining into the room along x. No
 * opening is cut into the wall. Its light is bluer than that of the lamps, whose strongest
 * component is red.
 */
const windowLight = {
  minCorner: [-ROOM_WIDTH / 2 + 0.01, 0.8, 1.4] as Vector3,
  maxCorner: [-ROOM_WIDTH / 2 + 0.01, 2.5, 4.6] as Vector3,
  direction: [1, 0, 0] as Vector3,
  brightness: [6.4, 7.2, 8.4] as Vector3,
}

/**
 * The keys serve both as the command line argument and as the file name of the photo. The values
 * are functions, so the paintings of a room are drawn only when that room is rendered. A design
 * that leaves out `cameraTurn` or `lamps` gets the defaults of the loop at the end.
 */
const roomDesigns: Record<
  string,
  () => Promise<{ bodies: Body[]; cameraTurn?: number; lamps?: [x: number, z: number][] }>
> = {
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
      ...createChair(0.3, 1.2, -1, clayColor),
      ...createShelf(-1.7, 0.25, 2.1),
      ...hangPainting(1.5, 1.1, 0.8, await renderPainting('calligraphy-2')),
      createBall(0.9, 0.75, 2, 0.14, glazeColors[2]),
      createBox(-0.2, 0.75, 2.1, 0.36, 0.05, 0.26, creamColor),
      ...createChair(-0.2, 3.2, 1),
    ],
  }),
  // Two extra walls inside the shared shell narrow the room to a corridor from x = -1.3 to 1.15.
  // The left one would stand between the window light and the viewer, so the loop leaves that
  // light out when the name contains 走道; keep this word when renaming the room. The three pictures
  // on the right are thin in x rather than z, because they hang on a side wall.
  会议室外侧走道: async () => ({
    bodies: [
      { minCorner: [1.15, 0, 0], maxCorner: [1.3, ROOM_HEIGHT, 12], color: creamColor },
      { minCorner: [-1.45, 0, 0], maxCorner: [-1.3, ROOM_HEIGHT, 12], color: whiteColor },
      createBox(-0.1, 0, 0.3, 0.9, 0.85, 0.4, woodColor),
      createBall(-0.1, 0.85, 0.3, 0.2, glazeColors[4]),
      ...hangPainting(-0.1, 1.4, 0.9, await renderPainting('ink-6')),
      ...(await Promise.all(['oil-0', 'print-2', 'ink-3'].map(renderPainting))).map((picture, i) =>
        createBox(1.13, 1.1, 1.9 + i * 1.5, 0.03, 0.9, 0.8, whiteColor, { picture }),
      ),
    ],
    lamps: [
      [0, 1.2],
      [0, 3.2],
      [0, 5.4],
    ],
  }),
  // The rug starts 0.001 above the floor, so that its underside does not coincide with the floor's
  // surface.
  门厅等候区: async () => ({
    bodies: [
      ...createSofa(-1.1, 1, 2.2),
      ...createSofa(1.5, 1, 1, clayColor),
      createBox(0, 0, 2.2, 1.3, 0.34, 0.7, woodColor),
      createBall(0.2, 0.34, 2.2, 0.11, glazeColors[1]),
      createBox(0, 0.001, 2, 4.2, 0.012, 2.6, [0.5, 0.42, 0.34]),
      ...hangPainting(-1.1, 1.2, 1.5, await renderPainting('ink-8')),
      ...createPlant(2.75, 0.6),
    ],
  }),
  // This table is 0.85 high instead of 0.75, and the instruments on it start at that height or are
  // stacked on one another. The vase stands at 0.87, on a plate 0.02 thick, and its neck starts at
  // 1.17, slightly inside the top of the ball at 1.21. A new table height means moving all of
  // them.
  鉴定师: async () => ({
    bodies: [
      ...createTable(0, 2.2, 3.2, 1.1, whiteColor, 0.85),
      createBox(-1, 0.85, 2.1, 0.7, 0.34, 0.5, whiteColor),
      createBox(-1, 1.19, 2.1, 0.5, 0.08, 0.36, [0.2, 0.24, 0.26]),
      createBox(-0.98, 0.92, 2.36, 0.3, 0.16, 0.01, darkColor),
      createBall(0.25, 0.87, 2.2, 0.17, glazeColors[2]),
      createBox(0.25, 1.17, 2.2, 0.12, 0.12, 0.12, glazeColors[2]),
      createBox(0.25, 0.85, 2.2, 0.6, 0.02, 0.5, [0.16, 0.17, 0.18]),
      createBox(1.1, 0.85, 2.1, 0.28, 0.05, 0.36, darkColor),
      createBox(1.1, 0.9, 1.98, 0.08, 0.42, 0.08, whiteColor),
      createBox(1.1, 1.2, 2.08, 0.12, 0.1, 0.3, whiteColor),
      ...createShelf(1.9, 0.25, 2, 3),
      ...createShelf(-1.2, 0.25, 2, 1),
      ...createChair(0.3, 3.3, 1),
    ],
  }),
  // The artwork is drawn once, before the loops, and shared by the screens of all six desks. The
  // screen, chair and partition are placed relative to their desk, so a desk can be moved by
  // changing only its x or z.
  开放办公室: async () => {
    const picture = await renderPainting('porcelain-0')
    return {
      bodies: [1.3, 3.1].flatMap((z) =>
        [-1.9, 0, 1.9].flatMap((x) => [
          ...createTable(x, z, 1.5, 0.75, oakColor),
          ...createScreen(x, z - 0.12, picture),
          ...createChair(x, z + 0.75, 1),
          createBox(x, 0.75, z - 0.37, 1.5, 0.36, 0.03, clothColor),
        ]),
      ),
    }
  },
  // The cups and the pot start at y = 0.4, the top of the low table, which is a solid box rather
  // than a `createTable`.
  办公室会客区: async () => ({
    bodies: [
      ...createSofa(0, 0.8, 2.4, clayColor),
      ...createChair(-1.9, 1.9, 1, woodColor),
      ...createChair(1.9, 1.9, 1, woodColor),
      createBox(0, 0, 2.1, 1.5, 0.4, 0.8, woodColor),
      ...[-0.3, 0, 0.3].map((x) => createBall(x, 0.4, 2.1, 0.05, whiteColor)),
      createBall(0.5, 0.4, 2.05, 0.09, clayColor),
      ...hangPainting(0, 1.2, 1.15, await renderPainting('oil-0')),
      ...createPlant(-2.6, 0.6),
    ],
  }),
  董事长办公室: async () => ({
    bodies: [
      ...createTable(0, 2, 2.5, 1),
      createBox(0, 0.05, 2.42, 2.3, 0.65, 0.04, woodColor),
      ...createChair(0, 1.1, -1, darkColor),
      ...createShelf(-2, 0.25, 1.7, 2),
      ...createShelf(2, 0.25, 1.7, 5),
      ...hangPainting(0, 1.2, 1.4, await renderPainting('ink-2')),
      createBall(-0.9, 0.75, 2, 0.13, glazeColors[4]),
      createBox(0.5, 0.75, 2, 0.4, 0.04, 0.3, creamColor),
    ],
  }),
}

/**
 * Builds the furniture for one of the two app images; the camera is set where it is rendered.
 */
const createReception = async () => {
  // in the small image, a framed photo of a vase looks like a real vase in a lit niche
  const createNiche = async (artKey: string, x: number) => [
    createBox(x, 0.86, 0.02, 0.98, 1.3, 0.05, woodColor),
    createBox(x, 0.92, 0.05, 0.86, 1.18, 0.04, whiteColor, {
      picture: await decodeImage(await drawArt(artKey, 600)),
    }),
  ]
  // The sign is 3.5 by 0.875, the same 4 to 1 as the 1200 by 300 image from `renderSign`, so its
  // letters keep their shape. It ends at x = 1.75 and the niches begin at 1.96, which leaves a
  // narrow strip of wall between them.
  return [
    ...(await createNiche('porcelain-0', -2.45)),
    ...(await createNiche('porcelain-1', 2.45)),
    createBox(0, 1.3, 0.02, 3.5, 0.875, 0.05, creamColor, { picture: await renderSign() }),
    createBox(0, 0, 1.9, 3.1, 0.98, 0.55, oakColor),
    createBox(0, 0.98, 1.9, 3.3, 0.05, 0.7, whiteColor),
    createBox(0, 0.06, 2.2, 2.9, 0.82, 0.03, woodColor),
    createBox(0.95, 1.03, 1.9, 0.42, 0.03, 0.3, creamColor),
    createBox(-1.05, 1.03, 1.85, 0.5, 0.03, 0.34, darkColor),
  ]
}

/**
 * The chairs have their backrests near the viewer, so the audience faces the painting and the
 * lectern. The x values leave out the middle: the inner seats at -0.65 and 0.65 are 0.46 wide,
 * which leaves an aisle of 0.84.
 */
const createAuctionHall = async () => [
  ...hangPainting(-0.2, 1.05, 1.9, await renderPainting('ink-1')),
  createBox(1.95, 0, 0.75, 0.78, 1.1, 0.5, woodColor),
  createBox(1.95, 1.1, 0.75, 0.92, 0.05, 0.62, oakColor),
  createBox(1.95, 1.15, 0.78, 0.3, 0.03, 0.1, darkColor),
  ...[2, 2.95, 3.9].flatMap((z) =>
    [-2.25, -1.45, -0.65, 0.65, 1.45, 2.25].flatMap((x) => createChair(x, z, 1, clayColor)),
  ),
]

const outputFolder = 'sandbox/media/zhuangxiu'
mkdirSync(outputFolder, { recursive: true })
/**
 * Without arguments everything is rendered. A room name renders only that room, and `all` renders
 * the designs in `roomDesigns` but not the two app images, whose conditions do not accept it. The
 * width stays a string until `Number` converts it.
 */
const [selectedRoom, renderWidth = '960'] = process.argv.slice(2)

/**
 * Renders a room from the front. Used for the two images that are part of the app; all others are stored on the server.
 */
const renderFrontView = (
  bodies: Body[],
  cameraPosition: Vector3,
  cameraTilt: number,
  heightPerWidth: number,
) =>
  renderRoom(
    {
      bodies: [...emptyRoom, ...bodies],
      lamps: [
        createLamp(-1.9, 1.5),
        createLamp(0, 1.5),
        createLamp(1.9, 1.5),
        createLamp(0, 4.4),
        windowLight,
      ],
      cameraPosition,
      cameraTurn: 0,
      cameraTilt,
    },
    Number(renderWidth),
    Math.round(Number(renderWidth) * heightPerWidth),
  )

// The scene is rendered larger than it is saved, so that shrinking smooths its edges: the default
// width of 960 gives 960 by 457 and is saved 720 wide.
if (!selectedRoom || selectedRoom === '接待处')
  await renderFrontView(await createReception(), [0, 1.5, ROOM_DEPTH - 1.3], 0.03, 150 / 315)
    .resize(Math.round(Number(renderWidth) * 0.75))
    .png({ palette: true, colors: 160, effort: 10 })
    .toFile('src/static/blockChain/static/images/jdpg_address.png')
// The saved size is fixed at 682 by 392, whatever render width was given. A width below 682
// therefore gives a quick but blurry preview, which still overwrites the app's image.
if (!selectedRoom || selectedRoom === '拍卖厅')
  await renderFrontView(await createAuctionHall(), [0, 1.75, ROOM_DEPTH - 0.3], 0.1, 392 / 682)
    .resize(682, 392)
    .jpeg({ quality: 82 })
    .toFile('src/static/ancientArt/static/images/offline.jpg')

for (const [name, createBodies] of Object.entries(roomDesigns)) {
  // An unknown name skips each design, so the script then ends without writing a photo.
  if (selectedRoom && selectedRoom !== name && selectedRoom !== 'all') continue
  // These defaults apply when a design leaves the values out: two lamps side by side near the back
  // wall and one closer to the viewer.
  const {
    bodies,
    cameraTurn = 0.06,
    lamps = [
      [-1.3, 1.6],
      [1.3, 1.6],
      [0, 4.4],
    ],
  } = await createBodies()
  const width = Number(renderWidth)
  // The camera moves sideways as it turns: a turn of 0.06 places it at x = 0.26 and no turn at
  // 0.5. The height is not rounded here, so the width should be divisible by four, such as 480 for
  // a height of 360.
  const picture = renderRoom(
    {
      bodies: [...emptyRoom, ...bodies],
      lamps: [...lamps.map(([x, z]) => createLamp(x, z)), ...(name.includes('走道') ? [] : [windowLight])],
      cameraPosition: [0.5 - cameraTurn * 4, 1.55, ROOM_DEPTH - 0.4],
      cameraTurn,
      cameraTilt: 0.08,
    },
    width,
    width * 0.75,
  )
  // Only the width is given, so the 4 to 3 shape is kept: 960 by 720 becomes 720 by 540.
  await picture
    .resize(Math.round(width * 0.75))
    .png({ palette: true, colors: 192, effort: 10 })
    .toFile(`${outputFolder}/${name}.png`)
}
