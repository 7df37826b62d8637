/*
 * Paints an ink landscape or plant scene pixel by pixel. A seed gives a theme and a format; one of
 * four scene functions turns them into a `Composition`, which holds mountain ranges as functions
 * and brush strokes as SVG. `drawInkPainting` renders the strokes to a mask, then adds up the ink
 * of ranges, sky and strokes for each pixel and lets it darken the paper. Coloured shapes, the
 * poem and the seal are laid on top. Ranges measure in picture widths, SVG in thousandths of a
 * width, and in both y grows downwards.
 */
import {
  drawBamboo,
  drawBoat,
  drawGeese,
  drawPavilion,
  drawPine,
  drawPlumBranch,
  drawBrushStroke,
  drawTree,
  createWavyLine,
} from './inkBrush'
import { drawTextColumn, drawSeal, type Typeface } from './lettering'
import { clamp, noise, mix, smoothstep } from './noise'
import { createPicture, roughenEdges, renderMask, overlay, createSvgDocument, type Picture } from './picture'
import { SeededRandom } from './random'
import { getInkSubject, type InkTheme } from './subjects'

type Color = [number, number, number]

/** A painting has several mountain ranges, each of which partly covers those behind it. */
interface MountainRange {
  /**
   * Takes x from 0 to 1 and returns y in the same unit, the width of the picture, so y goes beyond
   * 1 on a tall scroll.
   */
  ridgeYAt(x: number): number
  /** How dark the mountains are, from 0 to 1. */
  inkStrength: number
  /** Distance below the ridge at which the ink has faded into mist. */
  fadeDistance: number
  /** Strength of the brush texture on the rocks. */
  roughness: number
  /** Added to the coordinates of the noise, so that each mountain range has a different pattern. */
  noiseOffset: number
  /** Watercolor over the ink: the colors of peaks and slopes, and their opacity. */
  wash?: [top: Color, slope: Color, strength: number]
}

/**
 * Plant scenes leave `ranges` empty and `skyInkAt` out, so that their background is bare paper.
 */
interface Composition {
  paper: Color
  /** From back to front. */
  ranges: MountainRange[]
  /** Brush strokes in white on black: brighter parts get more ink. The layout is 1000 units wide. */
  inkSvg: string
  /** Colored shapes that are drawn over the ink. */
  colorSvg: string
  /**
   * Ink for the part of a pixel that no range covers, with both coordinates in picture widths.
   */
  skyInkAt?: (x: number, y: number) => number
  /** The poem on the painting, with its position and character size. */
  inscription: [text: string, x: number, y: number, size: number]
}

function createRange(
  random: SeededRandom,
  baseY: number,
  height: number,
  peakCount: number,
  peakWidth: number,
  options: Omit<MountainRange, 'ridgeYAt' | 'noiseOffset'>,
): MountainRange {
  // The generator is shared by the whole scene. The order of these calls is part of the result, so
  // an extra one here would change all that is drawn later.
  const noiseOffset = random.next()
  const peaks = Array.from({ length: peakCount }, (_, i) => ({
    x: (i + random.between(0.1, 0.9)) / peakCount,
    peakHeight: height * random.between(0.45, 1),
    peakWidth: peakWidth * random.between(0.7, 1.3),
    lean: random.between(0.65, 1.5),
  }))
  return {
    ...options,
    noiseOffset,
    ridgeYAt(x) {
      let ridgeHeight = 0
      for (const peak of peaks) {
        // `lean` makes a peak lopsided. With 1.5, a point half a peak width to the left counts as
        // 0.75 away and keeps 60% of the height, while the same distance to the right counts as
        // 0.33 and keeps 92%.
        const peakOffset = (x - peak.x) / peak.peakWidth
        const skewedPeakOffset = Math.abs(peakOffset < 0 ? peakOffset * peak.lean : peakOffset / peak.lean)
        // The highest peak wins instead of the sum, so overlapping peaks don't pile up beyond
        // `height`.
        ridgeHeight = Math.max(ridgeHeight, peak.peakHeight * Math.exp(-(skewedPeakOffset ** 2.3)))
      }
      // Two layers of noise roughen the smooth outline, a broad one and a finer, weaker one.
      // Subtracting 0.5 lets them lower the ridge as well as raise it.
      return (
        baseY -
        ridgeHeight -
        (noise(x * 0.55 + noiseOffset, noiseOffset) - 0.5) * height * 0.36 -
        (noise(x * 2.4 + noiseOffset, noiseOffset * 3) - 0.5) * height * 0.1
      )
    },
  }
}

const ricePaper: Color = [240, 234, 220]
const silkPaper: Color = [214, 190, 148]
const agedPaper: Color = [226, 211, 180]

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

/**
 * Creates the riverbank in the foreground. The returned function `groundYAt` calculates the vertical position of the
 * ground at x, so that trees can be placed on it. `sideSign` is 1 for a bank on the right, and -1 for a bank on the
 * left.
 */
function createRiverbank(random: SeededRandom, height: number, sideSign: number) {
  const rocks: string[] = []
  // The bank rises 190 units above the lower edge at its own side and sinks towards 60 on the far
  // side, give or take 10 for the ripple.
  const groundYAt = (x: number) =>
    height - 60 - 130 * Math.exp(-(((sideSign > 0 ? 1000 - x : x) / 330) ** 2)) + 10 * Math.sin(x / 37)
  // Rocks start up to 50 units below the ground line and within 420 units of the bank's side,
  // where the ground is highest.
  for (let i = 0; i < 9; i++) {
    const x = sideSign > 0 ? 1000 - random.between(0, 420) : random.between(0, 420)
    const y = groundYAt(x) + random.between(0, 50)
    rocks.push(
      drawBrushStroke(createWavyLine(random, x - 60, y + 16, -0.5, 70, 3, 5, 0.5), 0.55) +
        drawBrushStroke(createWavyLine(random, x - 6, y - 18, 0.6, 66, 5, 2, 0.5), 0.6),
    )
  }
  return { groundYAt, rocks: rocks.join('') }
}

function drawMountains(random: SeededRandom, theme: InkTheme, layoutHeight: number): Composition {
  // Height of the painting in picture widths, such as 1.5 for a tall scroll. It converts fractions
  // of the height to the unit of the ranges.
  const heightRatio = layoutHeight / 1000
  const isBlueGreen = theme === '青绿'
  const isAutumn = theme === '秋山'
  const isSnow = theme === '雪景'
  const isNight = theme === '月夜'
  // Only the blue-green theme draws a random number here, once per range, to choose between blue
  // and green peaks. Its opacity grows from 0.35 at the back to 0.85 in front.
  const createWash = (nearness: number): MountainRange['wash'] =>
    isBlueGreen
      ? [random.chance(0.5) ? [44, 104, 128] : [64, 122, 96], [186, 158, 92], 0.35 + 0.5 * nearness]
      : isAutumn
        ? [[178, 128, 80], [206, 172, 120], 0.25 + 0.3 * nearness]
        : isSnow
          ? [[250, 248, 242], [248, 246, 240], 0.95]
          : isNight
            ? [[70, 84, 100], [150, 156, 156], 0.25]
            : undefined
  const ranges: MountainRange[] = []
  const rangeCount = theme === '江帆' ? 3 : 5
  const hasRiver = theme === '江帆' || isNight
  for (let i = 0; i < rangeCount; i++) {
    // Runs from 0 for the farthest range to 1 for the nearest. At least three ranges exist, so the
    // divisor can't be zero.
    const nearness = i / (rangeCount - 1)
    // Nearer ranges stand lower in the picture: on a tall scroll the five bases go from 0.75 to
    // 1.29. River scenes stop at half the height, which leaves the lower part free for water.
    const baseY = heightRatio * (hasRiver ? 0.4 + 0.1 * nearness : 0.5 + 0.36 * nearness)
    const height =
      heightRatio *
      (hasRiver ? 0.12 + 0.06 * random.next() : (0.34 - 0.2 * nearness) * random.between(0.75, 1.2))
    // Ink gets stronger towards the viewer, from 0.3 to 1.1, or from 0.12 to 0.32 in snow. Pushing
    // from back to front matters, because the painting loop walks the array from its end.
    ranges.push(
      createRange(random, baseY, height, random.integer(2, 4), hasRiver ? 0.2 : 0.13 + 0.05 * nearness, {
        inkStrength: (isSnow ? 0.12 : 0.3) + (isSnow ? 0.2 : 0.8) * nearness ** 1.2,
        fadeDistance: heightRatio * (0.085 + 0.045 * random.next()) * (hasRiver ? 0.5 : 1),
        roughness: 0.35 + 0.65 * nearness,
        wash: createWash(nearness),
      }),
    )
  }

  // One sign arranges the whole scene: trees and pavilion stand on the side of the bank, while the
  // large boat, the moon and the poem go to the other side as a counterweight.
  const sideSign = random.chance(0.5) ? 1 : -1
  const riverbank = createRiverbank(random, layoutHeight, sideSign)
  const inkStrokes: string[] = [riverbank.rocks]
  const colorShapes: string[] = []
  const edgeX = sideSign > 0 ? 1000 : 0
  const treeCount = random.integer(3, 5)
  for (let i = 0; i < treeCount; i++) {
    // Counts inwards from the bank's edge for either sign. The second tree is near 848 on the
    // right or near 152 on the left, before jitter.
    const x = edgeX - sideSign * (70 + i * 82 + random.between(-20, 20))
    const treeHeight = layoutHeight * random.between(0.13, 0.24) * (layoutHeight > 1200 ? 0.85 : 1.15)
    // Snow scenes get only bare trees, and blue-green ones only pines. Autumn alternates, starting
    // with a leafy tree, and the other themes make just the third tree leafy.
    if ((isAutumn && i % 2 === 0) || isSnow || (!isBlueGreen && i % 3 === 2)) {
      const { branchesSvg, tips } = drawTree(random, x, riverbank.groundYAt(x) + 14, treeHeight)
      inkStrokes.push(branchesSvg)
      // Seven dots scattered round each tip stand for foliage. Autumn leaves are coloured shapes
      // over the ink, and the others become part of the ink mask.
      for (const [tipX, tipY] of isSnow ? [] : tips) {
        for (let dot = 0; dot < 7; dot++) {
          const ellipseAttributes = `cx="${(tipX + random.between(-1, 1) * treeHeight * 0.075).toFixed(1)}" cy="${(tipY + random.between(-1, 1) * treeHeight * 0.06).toFixed(1)}" rx="${(treeHeight * random.between(0.01, 0.019)).toFixed(1)}" ry="${(treeHeight * 0.01).toFixed(1)}"`
          if (isAutumn)
            colorShapes.push(
              `<ellipse ${ellipseAttributes} fill="${random.pick(['#b8402a', '#cc5a2c', '#a8321f', '#d08a34'])}" fill-opacity=".85"/>`,
            )
          else inkStrokes.push(`<ellipse ${ellipseAttributes} fill="#fff" fill-opacity=".6"/>`)
        }
      }
    } else inkStrokes.push(drawPine(random, x, riverbank.groundYAt(x) + 14, treeHeight))
  }
  // The position is drawn before the check, so river scenes use up a random number here too.
  const pavilionX = edgeX - sideSign * random.between(330, 420)
  if (!hasRiver) inkStrokes.push(drawPavilion(pavilionX, riverbank.groundYAt(pavilionX) + 12, 74))
  const waterY = layoutHeight * (hasRiver ? 0.66 : 0.9)
  if (hasRiver) {
    inkStrokes.push(
      drawBoat(
        500 - sideSign * random.between(60, 260),
        waterY + random.between(-20, 50),
        92,
        theme === '江帆' && random.chance(0.7),
      ),
    )
    // Three small boats further up the picture, each lower and larger than the one before, suggest
    // distance.
    if (theme === '江帆')
      for (let i = 0; i < 3; i++)
        inkStrokes.push(
          drawBoat(500 + sideSign * (140 + i * 70), layoutHeight * 0.5 + i * 12, 30 + i * 6, true, 0.5),
        )
  }
  if (!isSnow && !isNight)
    inkStrokes.push(drawGeese(sideSign > 0 ? 620 : 150, layoutHeight * 0.13, 17, random.integer(4, 7)))
  // Centre and radius in picture widths, as `skyInkAt` receives them, not in the units of the SVG.
  const moonCircle: [number, number, number] = [sideSign > 0 ? 0.3 : 0.7, heightRatio * 0.19, 0.062]
  return {
    paper: isBlueGreen ? silkPaper : isNight ? [222, 216, 200] : isAutumn ? agedPaper : ricePaper,
    ranges,
    inkSvg: inkStrokes.join(''),
    colorSvg: colorShapes.join(''),
    skyInkAt: isSnow
      ? (x, y) => 0.3 * smoothstep(heightRatio * 0.9, 0, y) + 0.14 * noise(x * 0.4, y * 0.4)
      : isNight
        ? (x, y) => {
            // The moon is left as bare paper: ink is zero inside its radius and sets in over
            // 0.0035 of the width, which smooths the rim. Further out the sky darkens from 55% to
            // full strength, which leaves a glow.
            const moonDistance = Math.hypot(x - moonCircle[0], y - moonCircle[1])
            return (
              (0.6 * smoothstep(heightRatio * 0.85, 0, y) + 0.16 * noise(x * 0.5, y * 0.5)) *
              smoothstep(moonCircle[2], moonCircle[2] + 0.0035, moonDistance) *
              (0.55 + 0.45 * smoothstep(moonCircle[2], 0.42, moonDistance))
            )
          }
        : undefined,
    inscription: [
      random.pick(verses),
      sideSign > 0 ? 92 : 908,
      layoutHeight * 0.075,
      layoutHeight > 1200 ? 36 : 30,
    ],
  }
}

function drawBambooScene(random: SeededRandom, height: number): Composition {
  const inkStrokes: string[] = []
  const sideSign = random.chance(0.5) ? 1 : -1
  // Stalks start 30 units below the lower edge, so their ends stay out of sight. This first group
  // is placed at random, the second at regular steps, with heights of 1.06, 0.89 and 0.72.
  for (let i = 0; i < 3; i++)
    inkStrokes.push(
      drawBamboo(
        random,
        500 + sideSign * random.between(20, 320),
        height + 30,
        height * random.between(0.8, 1.1),
        0.3,
        17,
      ),
    )
  for (let i = 0; i < 3; i++)
    inkStrokes.push(
      drawBamboo(
        random,
        500 + sideSign * (60 + i * 115),
        height + 30,
        height * (1.06 - i * 0.17),
        0.92,
        22 - i * 4,
      ),
    )
  return {
    paper: ricePaper,
    ranges: [],
    inkSvg: inkStrokes.join(''),
    colorSvg: '',
    inscription: [
      random.pick(['未出土时先有节', '咬定青山不放松', '衙斋卧听萧萧竹']),
      sideSign > 0 ? 110 : 890,
      height * 0.09,
      38,
    ],
  }
}

function drawPlumScene(random: SeededRandom, height: number): Composition {
  const sideSign = random.chance(0.5) ? 1 : -1
  // The branch starts 10 units outside the picture, so that it seems to grow in from the side.
  const { branchesSvg, blossoms } = drawPlumBranch(
    random,
    sideSign > 0 ? 1010 : -10,
    height * 0.86,
    sideSign > 0 ? -2.45 : -0.7,
    Math.min(760, height * 0.62),
  )
  // Pale blossoms hardly differ from the paper, so they get an outline and the darker of two
  // papers.
  const hasRedBlossoms = random.chance(0.6)
  const petals = blossoms
    .map(([x, y, size]) => {
      // Five petals repeat after 72 degrees, so this range already covers each different
      // orientation.
      const blossomRotation = random.between(0, 72)
      const petalShapes = Array.from({ length: 5 }, (_, i) => {
        const petalAngle = ((blossomRotation + i * 72) * Math.PI) / 180
        return `<circle cx="${(x + Math.cos(petalAngle) * 10 * size).toFixed(1)}" cy="${(y + Math.sin(petalAngle) * 10 * size).toFixed(1)}" r="${(9.6 * size).toFixed(1)}" ${
          hasRedBlossoms
            ? `fill="${random.pick(['#c23a46', '#d05560', '#b52c3a', '#dd7f83'])}" fill-opacity="${random.between(0.5, 0.85).toFixed(2)}"`
            : 'fill="#f8f4ea" stroke="#55504a" stroke-width="1.3"'
        }/>`
      }).join('')
      const pistils = Array.from({ length: 9 }, (_, i) => {
        const pistilAngle = (i * 40 * Math.PI) / 180
        return `M${x} ${y}L${(x + Math.cos(pistilAngle) * 8 * size).toFixed(1)} ${(y + Math.sin(pistilAngle) * 8 * size).toFixed(1)}`
      }).join('')
      return `${petalShapes}<path d="${pistils}" stroke="#3a2420" stroke-width="1"/><circle cx="${x}" cy="${y}" r="2" fill="#e6c25a"/>`
    })
    .join('')
  return {
    paper: hasRedBlossoms ? ricePaper : agedPaper,
    ranges: [],
    inkSvg: branchesSvg,
    colorSvg: petals,
    inscription: [
      random.pick(['疏影横斜水清浅', '凌寒独自开', '只留清气满乾坤']),
      sideSign > 0 ? 110 : 890,
      height * 0.09,
      38,
    ],
  }
}

function drawLotusScene(random: SeededRandom, height: number): Composition {
  const inkStrokes: string[] = []
  const colorShapes: string[] = []
  const sideSign = random.chance(0.5) ? 1 : -1
  const drawLeaf = (x: number, y: number, size: number, opacity: number) => {
    const outlinePoints: string[] = []
    // Point 40 falls on point 0, because the waves go round a whole number of times. The position
    // of the leaf shifts those waves, which gives each leaf its own outline without using the
    // generator.
    for (let i = 0; i <= 40; i++) {
      const angle = (i / 40) * 2 * Math.PI
      // The radius stays within 15% of `size`. Below, the vertical part is multiplied by 0.55, so
      // that the leaf seems to lie flat on the water.
      const radius = size * (1 + 0.1 * Math.sin(angle * 3 + x) + 0.05 * Math.sin(angle * 7 + y))
      outlinePoints.push(
        `${(x + Math.cos(angle) * radius).toFixed(1)} ${(y + Math.sin(angle) * radius * 0.55).toFixed(1)}`,
      )
    }
    inkStrokes.push(`<path d="M${outlinePoints.join('L')}Z" fill="#fff" fill-opacity="${opacity}"/>`)
    for (let i = 0; i < 13; i++) {
      // Veins taper from 5 to 1 and end at 93% of the size. They use the flattening of the
      // outline, and are more opaque than the leaf so that they stand out from it.
      const veinAngle = (i / 13) * 2 * Math.PI + 0.2
      inkStrokes.push(
        drawBrushStroke(
          [
            [x, y, 5],
            [x + Math.cos(veinAngle) * size * 0.5, y + Math.sin(veinAngle) * size * 0.29, 3.6],
            [x + Math.cos(veinAngle) * size * 0.93, y + Math.sin(veinAngle) * size * 0.5, 1],
          ],
          Math.min(1, opacity + 0.35),
        ),
      )
    }
  }
  // A stem runs down from its leaf or flower and is long enough to pass the lower edge by about 40
  // units.
  const drawStem = (x: number, y: number) =>
    inkStrokes.push(
      drawBrushStroke(
        createWavyLine(random, x, y, Math.PI / 2 + random.between(-0.12, 0.12), height - y + 40, 8, 9, 0.08),
        0.55,
      ),
    )
  // Leaves step across the picture and downwards: their offsets go from -150 to 290 units, and
  // their heights from 0.46 to 0.86, before jitter.
  for (let i = 0; i < 5; i++) {
    const x = 500 + sideSign * (i * 110 - 150) + random.between(-40, 40)
    const y = height * (0.46 + 0.1 * i) + random.between(-30, 30)
    drawStem(x, y)
    drawLeaf(x, y, random.between(130, 235), random.between(0.28, 0.72))
  }
  for (let i = 0; i < 2; i++) {
    const x = 500 - sideSign * (60 + i * 170)
    const y = height * (0.3 + 0.13 * i)
    drawStem(x, y + 10)
    const flowerSize = i ? 62 : 96
    const drawPetal = (rotation: number, length: number, width: number, opacity: number) =>
      `<path transform="translate(${x} ${y}) rotate(${rotation})" d="M0 0C${-width} ${-length * 0.3} ${-width * 0.9} ${-length * 0.75} 0 ${-length}C${width * 0.9} ${-length * 0.75} ${width} ${-length * 0.3} 0 0Z" fill="url(#blush)" fill-opacity="${opacity}" stroke="#7c4a4c" stroke-opacity=".7" stroke-width="1.6"/>`
    // Later petals cover earlier ones, so the outermost pair comes first and the upright petal
    // last. Outer petals are shorter: at 78 degrees a flower of size 96 has petals of 67.
    for (const rotation of [-78, 78, -52, 52, -27, 27, 0])
      colorShapes.push(
        drawPetal(rotation, flowerSize * (1 - Math.abs(rotation) / 260), flowerSize * 0.27, 0.95),
      )
  }
  // The petals refer to the gradient `blush` by its id, so its definition has to travel in the
  // same SVG as they do.
  return {
    paper: ricePaper,
    ranges: [],
    inkSvg: inkStrokes.join(''),
    colorSvg: `<defs><linearGradient id="blush" x1="0" y1="1" x2="0" y2="0"><stop offset="0" stop-color="#fbf3ea"/><stop offset=".6" stop-color="#f3d3cb"/><stop offset="1" stop-color="#cf6a72"/></linearGradient></defs>${colorShapes.join('')}`,
    inscription: [
      random.pick(['出淤泥而不染', '映日荷花别样红', '留得枯荷听雨声']),
      sideSign > 0 ? 890 : 110,
      height * 0.09,
      38,
    ],
  }
}

/**
 * Height divided by width for each format. The keys must match the formats that `getInkSubject`
 * returns, or the height becomes NaN.
 */
const heightRatioByFormat = { 立轴: 1.5, 横幅: 0.68, 斗方: 1 }

export async function drawInkPainting(seed: number, width: number): Promise<Picture> {
  const { theme, format } = getInkSubject(seed)
  const random = new SeededRandom(`ink-${seed}`)
  const layoutHeight = 1000 * heightRatioByFormat[format]
  const height = Math.round((width * layoutHeight) / 1000)
  // The three plant themes have their own functions; any other theme is painted as a landscape,
  // which tells the remaining themes apart itself.
  const composition =
    theme === '墨竹'
      ? drawBambooScene(random, layoutHeight)
      : theme === '寒梅'
        ? drawPlumScene(random, layoutHeight)
        : theme === '荷塘'
          ? drawLotusScene(random, layoutHeight)
          : drawMountains(random, theme, layoutHeight)

  const viewBox = `0 0 1000 ${layoutHeight}`
  // The mask has one value per pixel and shares the view box with the layers laid on top later, so
  // that blossoms and leaves meet their branches.
  const strokeMask = roughenEdges(
    await renderMask(width, height, viewBox, composition.inkSvg),
    width,
    height,
    0.007,
  )
  const picture = createPicture(width, height)
  const { data } = picture
  const { ranges, skyInkAt, paper } = composition
  // A ridge depends only on x, so it is computed once per column. Doing it for each pixel would
  // repeat the peaks and the noise for every row.
  const ridgeYsByRange = ranges.map(({ ridgeYAt }) =>
    Float32Array.from({ length: width }, (_, x) => ridgeYAt(x / width)),
  )
  // One array is reused for all pixels. It has to be refilled at the start of each, since the
  // washes below mix their colours into it.
  const paperColor: Color = [0, 0, 0]

  for (let row = 0; row < height; row++) {
    // Divided by the width and not the height, so that a distance means the same in both
    // directions and ridges keep their shape in each format.
    const y = row / width
    for (let column = 0; column < width; column++) {
      const x = column / width
      const pixelIndex = row * width + column
      const coarseGrain = noise(x * 1.7, y * 0.9)
      const fineGrain = noise(x * 9.3 + 0.3, y * 9.1)
      const paperShade = 0.972 + 0.03 * coarseGrain + 0.018 * fineGrain
      paperColor[0] = paper[0] * paperShade
      paperColor[1] = paper[1] * paperShade
      // Blue loses a little more where the coarse grain is low, which gives the paper faint
      // yellowish patches.
      paperColor[2] = paper[2] * (paperShade - 0.012 + 0.012 * coarseGrain)
      let inkAmount = 0
      // the part of this pixel that nearer mountains don't cover, from 0 to 1. Fractions smooth the ridge lines
      let visibleFraction = 1
      // Goes from front to back and stops once the pixel is covered, which saves the costly noise
      // of the hidden ranges.
      for (let i = ranges.length - 1; i >= 0 && visibleFraction > 0; i--) {
        const range = ranges[i]
        const ridgeDistance = y - ridgeYsByRange[i][column]
        if (ridgeDistance < 0) continue
        // Rise of the ridge per column. The last column has no neighbour, so the difference is NaN
        // there, and `|| 0` treats the ridge as level.
        const steepness = (ridgeYsByRange[i][column + 1] - ridgeYsByRange[i][column]) * width || 0
        // Turns the vertical distance into pixels measured across the ridge line. A pixel 0.4
        // below a level ridge is 40% covered, and below a slope of 45 degrees only 28%.
        const coveredFraction = visibleFraction * clamp((ridgeDistance * width) / Math.hypot(1, steepness))
        // The ink thins out downwards, to 37% at `fadeDistance`, so the foot of a range dissolves
        // before the next one begins. Noise makes the mist uneven.
        const inkFade =
          Math.exp(-((ridgeDistance / range.fadeDistance) ** 1.25)) *
          (0.55 + 0.9 * noise(x * 0.5 + range.noiseOffset, y * 0.35))
        const grainNoise = noise(x * 0.9 + range.noiseOffset, ridgeDistance * 0.7 + range.noiseOffset)
        // the difference between two nearby noise values looks like mountain slopes that are lit from the left
        const warp = (grainNoise - 0.5) * 0.11
        const foldNoise = noise(x * 1.15 + warp + range.noiseOffset, ridgeDistance * 0.34)
        const slope =
          foldNoise - noise(x * 1.15 + warp + range.noiseOffset + 0.016, ridgeDistance * 0.34 + 0.006)
        const cliffShade = smoothstep(-0.05, 0.17, slope)
        const fineNoise = noise(x * 4.3 + warp * 3, ridgeDistance * 0.75 + range.noiseOffset)
        // Multiplying by the shade keeps this texture on the dark sides of the folds, and leaves
        // lit slopes clear.
        const hatchingInk = smoothstep(0.42, 0.75, fineNoise) * cliffShade * range.roughness
        // The outline is a thin line at the ridge, broken up by noise. At the limit of 0.02 it has
        // long faded to nothing, so the check only saves work.
        const contourInk =
          ridgeDistance < 0.02
            ? Math.exp(-((ridgeDistance / 0.0034) ** 2)) *
              (0.3 + 0.7 * smoothstep(0.3, 0.6, noise(x * 1.7, range.noiseOffset)))
            : 0
        // Patches of dots gather just below the ridge, densest at 0.008. At the cut-off of 0.07
        // less than 1% is left, so no edge shows.
        const mossInk =
          ridgeDistance < 0.07
            ? smoothstep(0.6, 0.72, noise(x * 3.7 + range.noiseOffset, y * 3.9)) *
              Math.exp(-((ridgeDistance - 0.008) ** 2) / 0.0007) *
              range.roughness
            : 0
        // An even tone of 0.16 lies under the folds, texture, outline and dots. All are scaled by
        // the covered fraction, so a range adds ink only where nearer ones leave it visible.
        inkAmount +=
          coveredFraction *
          range.inkStrength *
          inkFade *
          (0.16 +
            0.95 * cliffShade * (0.55 + 0.45 * grainNoise) +
            1.25 * hatchingInk +
            0.9 * contourInk +
            1.3 * mossInk)
        // The wash tints the paper, not the ink, so the ink added up here still darkens it
        // afterwards. Its colour changes from peak to slope between 0.02 and 0.16 below the ridge.
        if (range.wash) {
          const [peakColor, slopeColor, strength] = range.wash
          const washAmount = coveredFraction * strength * clamp(inkFade * 1.5) * (0.75 + 0.4 * grainNoise)
          const slopeFraction = smoothstep(0.02, 0.16, ridgeDistance + (grainNoise - 0.5) * 0.08)
          for (let channel = 0; channel < 3; channel++)
            paperColor[channel] = mix(
              paperColor[channel],
              mix(peakColor[channel], slopeColor[channel], slopeFraction),
              clamp(washAmount),
            )
        }
        // What is left goes to the ranges behind and finally to the sky: if the front one covers
        // 0.4, they share the other 0.6.
        visibleFraction -= coveredFraction
      }
      if (skyInkAt) inkAmount += visibleFraction * skyInkAt(x, y)
      // brush strokes are uneven, because the grain of the paper absorbs different amounts of ink
      const strokeInk = strokeMask[pixelIndex]
      // Strokes replace up to half of the ink beneath, so that trees don't turn into a black mass
      // before dark mountains. The fine grain only thins strokes that are partly transparent,
      // which frays their edges like a dry brush.
      if (strokeInk > 0.01)
        inkAmount =
          inkAmount * (1 - strokeInk * 0.5) +
          strokeInk * (1.15 + 0.7 * coarseGrain - 0.5 * smoothstep(0.55, 0.8, fineGrain) * (1 - strokeInk))
      // Ink absorbs light exponentially, so adding more never goes past the darkest tone. An
      // amount of 0 keeps the paper, and 1 lets 17% through: a paper value of 240 becomes 26 + 214
      // * 0.174 = 63.
      const transmission = Math.exp(-1.75 * inkAmount)
      data[pixelIndex * 3] = 26 + (paperColor[0] - 26) * transmission
      data[pixelIndex * 3 + 1] = 27 + (paperColor[1] - 27) * transmission
      data[pixelIndex * 3 + 2] = 30 + (paperColor[2] - 30) * transmission
    }
  }

  const [text, x, y, size] = composition.inscription
  const typeface: Typeface = random.pick(['running', 'cursive', 'wild'])
  // Up to seven characters fit in one column; longer poems break after the fifth. Columns run from
  // right to left, so each one moves 1.25 character sizes to the left.
  const textColumns = text.length > 7 ? [text.slice(0, 5), text.slice(5)] : [text]
  const characterDrawings = textColumns
    .map((characters, i) => drawTextColumn(characters, typeface, x - i * size * 1.25, y, size))
    .join('')
  // Measured from the last column, because the seal goes below that one. Five characters of size
  // 30 end 156 units under the start.
  const endY = y + textColumns[textColumns.length - 1].length * size * 1.04
  const inscriptionAndSeal = `<g fill="#23211f" fill-opacity=".88">${characterDrawings}</g>${drawSeal(random.pick(['山房', '云水', '砚田', '清赏']), x - (textColumns.length - 1) * size * 1.25, endY + size * 0.5, size * 0.92, random.chance(0.5))}`
  // The writing and the seal come last and are multiplied, so they darken what lies beneath like
  // ink and let the grain of the paper show through.
  return overlay(picture, [
    ...(composition.colorSvg
      ? [{ input: createSvgDocument(width, height, viewBox, `<g opacity=".93">${composition.colorSvg}</g>`) }]
      : []),
    { input: createSvgDocument(width, height, viewBox, inscriptionAndSeal), blend: 'multiply' as const },
  ])
}
