/*
 * Renders a museum room by tracing rays from a fixed camera near the entrance. The seed picks a
 * hall design and the artworks, which are all rendered and hung before the first ray is traced.
 * Each ray finds the nearest room surface, checks the bench in front of it, and then gets its
 * color from the wall, ceiling or floor. Floor hits send out further rays for the reflection.
 * Colors stay unclamped numbers until the samples of a pixel are averaged.
 */
import type { Point3 } from './sdfShapes'
import { renderArtwork } from './styles'
import { clamp, noise, mix, smoothstep } from './noise'
import { createPicture, toSharp, type Picture } from './picture'
import { SeededRandom } from './random'
import type { Color } from './studio'

interface Hall {
  wall: Color
  floor: Color
  /** Style of the artworks, such as `ink`. */
  style: string
  backWallArtworkCount: number
  artworkCountPerSideWall: number
}

/**
 * The seed modulo the list length selects the hall, so inserting or reordering entries changes the
 * room that an existing seed produces. Seed 10, for example, uses index 2.
 */
const halls: Hall[] = [
  {
    wall: [214, 207, 194],
    floor: [92, 70, 52],
    style: 'ink',
    backWallArtworkCount: 1,
    artworkCountPerSideWall: 3,
  },
  {
    wall: [58, 78, 74],
    floor: [62, 54, 46],
    style: 'oil',
    backWallArtworkCount: 1,
    artworkCountPerSideWall: 2,
  },
  {
    wall: [226, 223, 216],
    floor: [120, 116, 110],
    style: 'print',
    backWallArtworkCount: 3,
    artworkCountPerSideWall: 3,
  },
  {
    wall: [52, 64, 86],
    floor: [54, 46, 42],
    style: 'calligraphy',
    backWallArtworkCount: 1,
    artworkCountPerSideWall: 2,
  },
  {
    wall: [112, 46, 40],
    floor: [58, 40, 30],
    style: 'oil',
    backWallArtworkCount: 3,
    artworkCountPerSideWall: 2,
  },
  {
    wall: [188, 178, 158],
    floor: [70, 62, 54],
    style: 'calligraphy',
    backWallArtworkCount: 3,
    artworkCountPerSideWall: 2,
  },
  {
    wall: [74, 70, 66],
    floor: [48, 44, 42],
    style: 'ink',
    backWallArtworkCount: 3,
    artworkCountPerSideWall: 3,
  },
  {
    wall: [150, 164, 158],
    floor: [104, 84, 62],
    style: 'print',
    backWallArtworkCount: 1,
    artworkCountPerSideWall: 2,
  },
]

/** All lengths are in meters. */
const [ROOM_HALF_WIDTH, ROOM_HEIGHT, ROOM_LENGTH] = [3.6, 4.1, 9]
const EYE_HEIGHT = 1.62
const FRAME_WIDTH = 0.045
/**
 * The border around a picture, including the frame: the outer 4.5 cm are frame, which leaves 5.5
 * cm of visible mat.
 */
const MAT_WIDTH = 0.1

interface HungArtwork {
  /** On a side wall, the distance from the entrance. On the back wall, the distance from the middle of the wall. */
  centerX: number
  /** Height above the floor. */
  centerY: number
  /**
   * Size of the picture itself in meters, without the mat and frame.
   */
  width: number
  height: number
  artwork: Picture
}

type ArtworksByWall = Record<'back' | 'left' | 'right', HungArtwork[]>

async function hangArtworks(
  { style, backWallArtworkCount, artworkCountPerSideWall }: Hall,
  seed: number,
  width: number,
): Promise<ArtworksByWall> {
  let artworkSeed = seed * 5 + new SeededRandom(`hall-${seed}`).integer(0, 4)
  const hangRow = async (
    count: number,
    rowStart: number,
    rowEnd: number,
    maxWidth: number,
  ): Promise<HungArtwork[]> =>
    Promise.all(
      Array.from({ length: count }, async (_, index) => {
        // The callbacks run in index order up to this await, so the seeds are assigned from the
        // start of the row to its end even though the artworks render concurrently.
        const artwork = await renderArtwork(`${style}-${artworkSeed++}`, Math.min(width, 420))
        // The tighter limit sets the scale and keeps the proportions. A single 420 by 840 picture
        // with a maximum width of 3.4 is limited by its height and hangs 1 m wide and 2 m high.
        const metersPerPixel = Math.min(maxWidth / artwork.width, (count === 1 ? 2 : 1.55) / artwork.height)
        return {
          centerX: rowStart + ((index + 0.5) * (rowEnd - rowStart)) / count,
          centerY: 1.72,
          width: artwork.width * metersPerPixel,
          height: artwork.height * metersPerPixel,
          artwork,
        }
      }),
    )
  // The 2.4 m are the parts of a side wall left free by the row bounds below, 2 m at the entrance
  // and 0.4 m at the back, so change them together. Three artworks get 2.2 m each.
  const spacing = (ROOM_LENGTH - 2.4) / artworkCountPerSideWall
  return {
    back: await hangRow(
      backWallArtworkCount,
      -ROOM_HALF_WIDTH,
      ROOM_HALF_WIDTH,
      backWallArtworkCount === 1 ? 3.4 : 1.5,
    ),
    left: await hangRow(artworkCountPerSideWall, 2, ROOM_LENGTH - 0.4, spacing * 0.62),
    right: await hangRow(artworkCountPerSideWall, 2, ROOM_LENGTH - 0.4, spacing * 0.62),
  }
}

const scaleColor = ([red, green, blue]: Color, factor: number): Color => [
  red * factor,
  green * factor,
  blue * factor,
]
const blendColors = (from: Color, to: Color, fraction: number): Color => [
  mix(from[0], to[0], fraction),
  mix(from[1], to[1], fraction),
  mix(from[2], to[2], fraction),
]

/** Returns the color of a point on a wall with framed artworks. Each artwork is lit by its own lamp. */
function wallColorAt(artworks: HungArtwork[], wall: Color, x: number, y: number): Color {
  let lightLevel = 0.36 + 0.1 * smoothstep(0, ROOM_HEIGHT, y)
  for (const { centerX, centerY, width, height } of artworks) {
    const outsideX = Math.abs(x - centerX) - width / 2 - MAT_WIDTH
    const outsideY = Math.abs(y - centerY) - height / 2 - MAT_WIDTH
    if (outsideX < 0 && outsideY < 0) {
      // Zero at the outer edge of the frame and more negative further inside. The checks below
      // therefore run from the frame through the mat to the picture.
      const edgeDistance = Math.max(outsideX, outsideY)
      const brightness = 1.02 - 0.16 * smoothstep(0.4, -0.6, (y - centerY) / height)
      if (edgeDistance > -FRAME_WIDTH)
        return scaleColor([54, 40, 30], brightness * (edgeDistance > -FRAME_WIDTH / 3 ? 0.6 : 1))
      if (edgeDistance > -MAT_WIDTH)
        return scaleColor([240, 236, 226], brightness * (edgeDistance < -MAT_WIDTH + 0.012 ? 0.8 : 0.97))
      const { artwork } = artworks.find((candidate) => candidate.centerX === centerX)!
      // The upper limit stays below 1 so that a point on the picture's edge still maps to the last
      // pixel instead of one past it.
      const imageX = clamp((x - centerX) / width + 0.5, 0, 0.999)
      const imageY = clamp(0.5 - (y - centerY) / height, 0, 0.999)
      const byteIndex =
        (Math.floor(imageY * artwork.height) * artwork.width + Math.floor(imageX * artwork.width)) * 3
      return scaleColor(
        [artwork.data[byteIndex], artwork.data[byteIndex + 1], artwork.data[byteIndex + 2]],
        brightness,
      )
    }
    const lightRadius = width * 0.5 + 0.55
    const lightPool = Math.exp(
      -(((x - centerX) / lightRadius) ** 2) - ((y - centerY - 0.25) / (height * 0.5 + 0.85)) ** 2,
    )
    lightLevel += 0.82 * lightPool
    // the frame casts a shadow on the wall below it
    const frameDistance = Math.hypot(
      Math.max(0, outsideX),
      Math.max(0, Math.abs(y - centerY + 0.07) - height / 2 - MAT_WIDTH),
    )
    // The shadow is the outline of the frame moved down by 7 cm. It halves the light where it
    // touches the wall and fades with distance. Being a factor, it also dims the light already
    // added by artworks earlier in the list.
    lightLevel *= 1 - 0.5 * Math.exp(-frameDistance / 0.07)
  }
  const baseboardShade = y < 0.12 ? 0.72 : 1
  return scaleColor(wall, lightLevel * baseboardShade * mix(0.97, 1.03, noise(x * 0.31, y * 0.31)))
}

/** The bench in the middle of the room. `nearZ` and `farZ` are the distances of its long sides from the entrance. */
const BENCH = { halfLength: 0.95, seatBottom: 0.36, seatTop: 0.46, nearZ: 4.5, farZ: 5.05 }

/** Returns the distance at which a ray hits a box, or undefined if the ray misses the box. */
function intersectBox(
  origin: Point3,
  direction: Point3,
  minCorner: Point3,
  maxCorner: Point3,
): number | undefined {
  // Narrows the stretch of the ray that lies between both planes of every axis; the box is hit if
  // something remains. A ray parallel to an axis divides by zero, and the resulting infinities
  // leave the stretch unchanged if the origin is between those planes. An origin inside the box
  // counts as a miss.
  let nearDistance = 0
  let farDistance = 1e9
  for (const axis of [0, 1, 2]) {
    const firstPlaneDistance = (minCorner[axis] - origin[axis]) / direction[axis]
    const secondPlaneDistance = (maxCorner[axis] - origin[axis]) / direction[axis]
    nearDistance = Math.max(nearDistance, Math.min(firstPlaneDistance, secondPlaneDistance))
    farDistance = Math.min(farDistance, Math.max(firstPlaneDistance, secondPlaneDistance))
  }
  return nearDistance < farDistance && nearDistance > 0.001 ? nearDistance : undefined
}

const benchBoxes: [minCorner: Point3, maxCorner: Point3][] = [
  [
    [-BENCH.halfLength, BENCH.seatBottom, BENCH.nearZ],
    [BENCH.halfLength, BENCH.seatTop, BENCH.farZ],
  ],
  ...[-BENCH.halfLength + 0.12, BENCH.halfLength - 0.18].map((x): [Point3, Point3] => [
    [x, 0, BENCH.nearZ + 0.06],
    [x + 0.06, BENCH.seatBottom, BENCH.farZ - 0.06],
  ]),
]

function traceRay(
  artworksByWall: ArtworksByWall,
  hall: Hall,
  origin: Point3,
  direction: Point3,
  hasReflections = true,
): Color {
  const { wall, floor } = hall
  const [x, y, z] = origin
  const [directionX, directionY, directionZ] = direction
  // Distances are multiples of the direction vector, which isn't normalized, so they can only be
  // compared for the same ray. 1e9 stands for a surface that the ray never reaches.
  const sideWallDistance = directionX
    ? ((directionX > 0 ? ROOM_HALF_WIDTH : -ROOM_HALF_WIDTH) - x) / directionX
    : 1e9
  const floorOrCeilingDistance = directionY ? ((directionY > 0 ? ROOM_HEIGHT : 0) - y) / directionY : 1e9
  const backWallDistance = directionZ > 0 ? (ROOM_LENGTH - z) / directionZ : 1e9
  const hitDistance = Math.min(sideWallDistance, floorOrCeilingDistance, backWallDistance)

  for (const [minCorner, maxCorner] of benchBoxes) {
    const benchHitDistance = intersectBox(origin, direction, minCorner, maxCorner)
    if (benchHitDistance === undefined || benchHitDistance > hitDistance) continue
    const hitHeight = y + directionY * benchHitDistance
    return scaleColor(
      [96, 70, 50],
      hitHeight > BENCH.seatTop - 0.004 ? 1.02 : hitHeight > BENCH.seatBottom ? 0.5 : 0.26,
    )
  }

  const hitX = x + directionX * hitDistance
  const hitY = y + directionY * hitDistance
  const hitZ = z + directionZ * hitDistance
  // The exact comparison works because `Math.min` returns one of its arguments unchanged.
  if (hitDistance === backWallDistance) return wallColorAt(artworksByWall.back, wall, hitX, hitY)
  if (hitDistance === sideWallDistance)
    return wallColorAt(directionX < 0 ? artworksByWall.left : artworksByWall.right, wall, hitZ, hitY)
  if (directionY > 0) {
    // Two dark rails run along the ceiling, 2.2 m to either side of the middle, with a lamp every
    // 1.4 m. The glow adds a small bright core to a wide, faint halo.
    const railDistance = Math.abs(Math.abs(hitX) - 2.2)
    const lampDistance = Math.hypot(railDistance, ((hitZ + 0.5) % 1.4) - 0.7)
    const glow = Math.exp(-((lampDistance / 0.09) ** 2)) * 235 + Math.exp(-lampDistance / 0.25) * 26
    const ceilingColor = scaleColor(wall, railDistance < 0.035 ? 0.08 : 0.2)
    return [ceilingColor[0] + glow, ceilingColor[1] + glow * 0.92, ceilingColor[2] + glow * 0.78]
  }
  // the remaining surface is the floor. Its boards run towards the back wall, and it is brighter near the lit walls
  const boardIndex = Math.floor(hitX / 0.16)
  // The board index shifts the noise, so the grain breaks off at each seam instead of running
  // across boards.
  const grainShade = mix(0.9, 1.06, noise(boardIndex * 0.37 + hitX * 0.8, hitZ * 0.11 + boardIndex * 0.19))
  const seamShade = Math.abs(hitX / 0.16 - boardIndex - 0.5) > 0.485 ? 0.82 : 1
  // Zero under the bench, where the floor keeps 45% of its light; the shadow fades out over the
  // surrounding floor.
  const benchDistance = Math.hypot(
    Math.max(0, Math.abs(hitX) - BENCH.halfLength + 0.1),
    Math.max(0, BENCH.nearZ - hitZ, hitZ - BENCH.farZ),
  )
  const lightLevel =
    (0.42 +
      0.3 * smoothstep(1.2, ROOM_HALF_WIDTH, Math.abs(hitX)) +
      0.22 * smoothstep(5, ROOM_LENGTH, hitZ)) *
    (1 - 0.55 * Math.exp(-benchDistance / 0.16))
  const floorColor = scaleColor(floor, lightLevel * grainShade * seamShade)
  if (!hasReflections) return floorColor
  // Near 0 when looking straight down and near 1 at a shallow angle, which raises the share of the
  // reflection from 6% towards 36%.
  const grazingFactor = 1 - Math.abs(directionY) / Math.hypot(directionX, directionY, directionZ)
  // the floor is waxed, so it reflects the room. Averaging rays in slightly different directions blurs the reflection
  const angleOffsets = [-2, -1, 0, 1, 2]
  const reflectionColor: Color = [0, 0, 0]
  for (const angleOffset of angleOffsets) {
    const direction: Point3 = [
      directionX + angleOffset * 0.014,
      -directionY * (1 + angleOffset * 0.03),
      directionZ,
    ]
    // Starts 1 mm above the floor to keep the origin off the plane just hit. Passing false limits
    // the recursion to one bounce.
    const reflectedColor = traceRay(artworksByWall, hall, [hitX, 0.001, hitZ], direction, false)
    for (const channel of [0, 1, 2]) reflectionColor[channel] += reflectedColor[channel] / angleOffsets.length
  }
  return blendColors(floorColor, reflectionColor, 0.06 + 0.3 * grazingFactor ** 3)
}

/**
 * Four rays per pixel, plus five for each floor hit, make large images slow, so wider ones are
 * rendered at this width and enlarged.
 */
const MAX_RENDER_WIDTH = 1200

/** The image has an aspect ratio of 3:2. */
export async function drawMuseumHall(seed: number, width: number): Promise<Picture> {
  const hallDesign = halls[seed % halls.length]
  const artworksByWall = await hangArtworks(hallDesign, seed, width)
  const renderWidth = Math.min(width, MAX_RENDER_WIDTH)
  const picture = createPicture(renderWidth, Math.round((renderWidth * 2) / 3))
  const { height, data } = picture
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < renderWidth; column++) {
      const colorSum = [0, 0, 0]
      for (const [subpixelX, subpixelY] of [
        [0.25, 0.25],
        [0.75, 0.75],
        [0.25, 0.75],
        [0.75, 0.25],
      ]) {
        // The rays span 1.5 horizontally and 1 vertically, matching the 3:2 image; another aspect
        // ratio would distort the room.
        const rayX = ((column + subpixelX) / renderWidth - 0.5) * 1.5
        const rayY = 0.5 - (row + subpixelY) / height + 0.02
        const color = traceRay(artworksByWall, hallDesign, [0.25, EYE_HEIGHT, 0.2], [rayX, rayY, 1.02])
        for (const channel of [0, 1, 2]) colorSum[channel] += color[channel]
      }
      const byteIndex = (row * renderWidth + column) * 3
      const vignette = 1 - 0.16 * Math.hypot(column / renderWidth - 0.5, row / height - 0.5)
      // The lamp glow can push a channel above 255, so the average is clamped before it is stored.
      for (const channel of [0, 1, 2])
        data[byteIndex + channel] = clamp((colorSum[channel] / 4) * vignette, 0, 255)
    }
  }
  if (renderWidth === width) return picture
  const outputHeight = Math.round((width * 2) / 3)
  return {
    width,
    height: outputHeight,
    data: await toSharp(picture).resize(width, outputHeight).raw().toBuffer(),
  }
}
