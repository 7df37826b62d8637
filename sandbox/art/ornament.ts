/*
 * Builds decorative bands as SVG strings in which white at varying opacity sets the brightness.
 * Small helpers make stroked and filled paths, transformSvg places them, and repeatAcrossEdges
 * lets a tile join with itself. Motifs such as the lotus, leaf and curl are drawn once around
 * their own origin and reused at many positions. Later markup lies over earlier markup, so the
 * order of the string parts is the order of depth. Patterns that take a random source draw from it
 * in call order, so a moved or added call shifts the numbers that later parts get.
 */
import { SeededRandom } from './random'

/**
 * One repeat of the pattern in a decorative band. The SVG is white on black, and brighter parts get more color. It is
 * 100 units high and `width` units wide. Parts that cross the left or right edge continue at the opposite edge.
 */
export interface Ornament {
  /**
   * Length of one repeat. The content has to match itself at 0 and at this x, or a seam shows.
   */
  width: number
  svg: string
}

/**
 * The round caps matter for more than line ends: a subpath of zero length, such as M17 -6l0 0,
 * shows as a dot as wide as the stroke. The lotus seeds and the bird's eye are drawn this way.
 */
const drawLine = (pathData: string, width = 2, opacity = 0.95) =>
  `<path d="${pathData}" fill="none" stroke="#fff" stroke-opacity="${opacity}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`

/**
 * The fill is translucent and the outline nearly solid, so overlapping shapes build up brightness
 * and still keep their edges.
 */
const drawFilledShape = (pathData: string, opacity = 0.45, lineWidth = 1.8) =>
  `<path d="${pathData}" fill="#fff" fill-opacity="${opacity}" stroke="#fff" stroke-opacity=".95" stroke-width="${lineWidth}" stroke-linejoin="round"/>`

/**
 * SVG applies this list from right to left: content is scaled, then turned around its own origin,
 * then moved to x, y. Scaling also changes stroke widths, so several callers divide the width by
 * the size: 2.4 / 0.66 is about 3.6, which shrinks back to 2.4.
 */
const transformSvg = (x: number, y: number, angle: number, scale: number, content: string) =>
  `<g transform="translate(${x} ${y}) rotate(${angle}) scale(${scale})">${content}</g>`

/**
 * Draws the content at 0, one width to the right and one width to the left. A shape at x 155 in a
 * tile of 150 thus also shows at 5. This covers an overhang of up to one width per side, and the
 * two copies lie on top of the first drawing.
 */
const repeatAcrossEdges = (width: number, content: string) =>
  `${content}<g transform="translate(${width})">${content}</g><g transform="translate(${-width})">${content}</g>`

/**
 * The lines run far past a single tile, so their round caps stay outside it and they need no edge
 * copies.
 */
const borderLines = drawLine('M-20 2H1000M-20 98H1000', 3)

export const plainStripe: Ornament = {
  width: 100,
  svg: '<rect x="-5" y="25" width="400" height="50" fill="#fff" fill-opacity=".85"/>',
}

/** A band of angular spirals (回纹, a Greek key pattern). */
export const keyFret: Ornament = {
  width: 110,
  svg: borderLines + drawLine('M0 82H12V20H96V82H34V42H74V62H54M96 82H110', 6.5),
}

/**
 * The base is at the origin and the tip at y -34, so a rotation fans the petals out around the
 * centre of the flower.
 */
const petalPath = 'M0 0C-9 -8 -13 -22 0 -34C13 -22 9 -8 0 0Z'

/** A lotus with two rows of pointed petals and a seed head. */
const lotusSvg = (() => {
  const drawRow = (count: number, degreesPerPetal: number, size: number, opacity: number) =>
    Array.from({ length: count }, (_, i) => {
      // Centres the fan on the upright petal position. With 8 petals 40 degrees apart, i 0 gives
      // -140 and i 7 gives 140, which leaves the gap at the bottom.
      const petalAngle = (i - (count - 1) / 2) * degreesPerPetal
      return transformSvg(
        0,
        2,
        petalAngle,
        size,
        drawFilledShape(petalPath, opacity, 2.4 / size) + drawLine('M0 -6L0 -24', 1.6 / size, 0.8),
      )
    }).join('')
  // The larger, fainter row comes first so that the smaller, brighter one lies over its inner
  // part.
  return (
    drawRow(8, 40, 0.95, 0.34) +
    drawRow(6, 36, 0.66, 0.6) +
    `<circle cy="-2" r="7" fill="#fff" fill-opacity=".25" stroke="#fff" stroke-width="2"/>` +
    drawLine('M-3 -4l0 0M3 -4l0 0M0 1l0 0', 3)
  )
})()

const peonySvg = (() => {
  const ruffledPetalPath =
    'M0 0C-16 -6 -22 -18 -15 -28C-11 -25 -9 -31 -4 -32C-1 -28 3 -34 7 -31C9 -27 15 -29 17 -24C21 -14 14 -5 0 0Z'
  // Spreads petals over a full circle instead of a fan: 6 petals stand 60 degrees apart, counted
  // from firstAngle. Dividing the stroke widths by size keeps the lines equally thick in rings of
  // different size.
  const drawRing = (count: number, size: number, opacity: number, firstAngle: number) =>
    Array.from({ length: count }, (_, i) =>
      transformSvg(
        0,
        0,
        firstAngle + (i * 360) / count,
        size,
        drawFilledShape(ruffledPetalPath, opacity, 2.1 / size) +
          drawLine('M0 -4C-2 -12 -5 -18 -7 -22M1 -5C4 -12 7 -16 10 -20', 1.2 / size, 0.6),
      ),
    ).join('')
  // Rings go from large and faint to small and bright, so the flower gets lighter towards the
  // middle. The differing start angles turn the rings against each other.
  return (
    drawRing(7, 1.02, 0.28, 0) +
    drawRing(6, 0.74, 0.42, 25) +
    drawRing(4, 0.46, 0.62, 10) +
    `<circle r="4" fill="#fff"/>`
  )
})()

/**
 * The leaf starts at the origin, which is the point placed on or near the stem, so an angle swings
 * it around its attachment. The curl below works the same way.
 */
const leafSvg =
  drawFilledShape('M0 0C4 -10 16 -14 30 -8C26 -4 24 2 14 5C8 7 2 5 0 0Z', 0.62, 1.6) +
  drawLine('M2 0C10 -4 18 -6 26 -7', 1.1, 0.4)
const curlSvg = drawLine('M0 0C6 -10 18 -12 22 -4C25 3 17 9 12 5C9 2 12 -2 15 -1', 2.6)

/** A wavy stem with a flower in each bend, and leaves and tendrils in between. */
export function createScrollingFlowers(flower: 'lotus' | 'peony'): Ornament {
  const flowerSvg = flower === 'lotus' ? lotusSvg : peonySvg
  // The wave starts and ends at y 50 with the same slope (48 over 14 at both ends), so
  // neighbouring repeats join without a kink. The curve does not reach its control points at 98
  // and 2; it turns at 86 and 14.
  const stemPath = 'M0 50C14 98 66 98 80 50C94 2 146 2 160 50'
  // Leaves, curls and flowers follow the stem and lie over it. Each row of numbers is x, y, angle
  // and size. The second flower is turned by 180 degrees because its bend opens downwards.
  const vineSvg =
    drawLine(stemPath, 3) +
    [
      [9, 74, 160, 1],
      [30, 90, 200, 0.9],
      [56, 91, -20, 0.9],
      [72, 72, 15, 1],
      [74, 66, -60, 0.8],
      [89, 26, 160, 1],
      [110, 10, 200, 0.9],
      [136, 9, -20, 0.9],
      [152, 28, 15, 1],
      [154, 36, 70, 0.8],
      [6, 64, -150, 0.8],
    ]
      .map(([x, y, angle, size]) => transformSvg(x, y, angle, size * 0.78, leafSvg))
      .join('') +
    [
      [20, 86, 60, 0.7],
      [64, 86, -150, 0.7],
      [100, 14, -60, 0.7],
      [144, 14, 110, 0.7],
      [80, 50, 20, 0.75],
      [1, 50, 200, 0.75],
    ]
      .map(([x, y, angle, size]) => transformSvg(x, y, angle, size, curlSvg))
      .join('') +
    transformSvg(40, 46, 0, 0.92, flowerSvg) +
    transformSvg(120, 54, 180, 0.92, flowerSvg)
  return { width: 160, svg: repeatAcrossEdges(160, vineSvg) }
}

/**
 * The origin lies within the body, so a bird can be tilted in place.
 */
const birdSvg =
  drawFilledShape(
    'M-26 6C-20 -4 -8 -10 4 -8C10 -14 20 -12 22 -6L30 -3L22 0C18 10 4 14 -6 10L-30 20L-22 8Z',
    0.7,
    2,
  ) +
  drawFilledShape('M-4 -4C-10 -18 -22 -24 -32 -24C-28 -14 -18 -2 -4 2Z', 0.5, 2) +
  drawLine('M17 -6l0 0', 4)

/** Peonies with birds between them. */
export const createFlowersAndBirds = (): Ornament => ({
  width: 160,
  svg:
    createScrollingFlowers('peony').svg +
    repeatAcrossEdges(160, transformSvg(80, 18, 12, 0.8, birdSvg) + transformSvg(0, 84, -14, 0.8, birdSvg)),
})

/** A row of upright lotus petals, each with a small flower inside. */
export const lotusPanels: Ornament = {
  width: 62,
  svg:
    drawLine('M-20 99H999', 3) +
    repeatAcrossEdges(
      62,
      drawFilledShape('M3 99V40C3 18 20 14 31 3C42 14 59 18 59 40V99Z', 0.12, 4.5) +
        drawLine('M9 99V44C9 26 22 22 31 13C40 22 53 26 53 44V99', 1.6) +
        transformSvg(31, 52, 0, 0.62, lotusSvg) +
        drawLine('M31 60V92M31 78C22 74 18 82 21 88M31 78C40 74 44 82 41 88', 3),
    ),
}

/** A row of upright, pointed banana leaves. */
export const bananaLeaves: Ornament = {
  width: 44,
  svg: repeatAcrossEdges(
    44,
    drawFilledShape('M22 100H44C42 62 34 26 22 2C10 26 2 62 0 100Z', 0.16, 3) +
      drawFilledShape('M19 100L22 10L25 100Z', 0.8, 1) +
      Array.from({ length: 11 }, (_, i) =>
        drawLine(
          `M22 ${24 + i * 7}L${10 - i * 0.8} ${34 + i * 7}M22 ${24 + i * 7}L${34 + i * 0.8} ${34 + i * 7}`,
          1.5,
          0.8,
        ),
      ).join(''),
  ),
}

/** Cloud-shaped panels, which hang down from the shoulder of a vase. */
export const cloudCollar: Ornament = {
  width: 110,
  svg: repeatAcrossEdges(
    110,
    drawFilledShape(
      'M0 0H110C108 22 98 34 84 32C92 40 92 56 78 60C70 62 64 58 62 54C66 70 62 88 55 98C48 88 44 70 48 54C46 58 40 62 32 60C18 56 18 40 26 32C12 34 2 22 0 0Z',
      0.7,
      3,
    ) +
      `<path d="M10 4H100C96 18 88 24 76 24C82 38 80 50 70 50C62 48 60 40 62 34C58 44 58 68 55 80C52 68 52 44 48 34C50 40 48 48 40 50C30 50 28 38 34 24C22 24 14 18 10 4Z" fill="#000"/>` +
      transformSvg(55, 26, 0, 0.55, lotusSvg),
  ),
}

/**
 * Rows of ringed crests overlap like scales, and a rock stands in front of them.
 */
export const waves: Ornament = {
  width: 150,
  svg: (() => {
    // Stacks four discs from large to small, white and black in turn, which leaves concentric
    // rings. The dark discs also hide much of the crests behind them.
    const drawCrest = (x: number, y: number, size: number) =>
      transformSvg(
        x,
        y,
        0,
        size,
        [34, 26, 18, 10]
          .map(
            (r, i) =>
              `<circle r="${r}" fill="${i % 2 ? '#000' : '#fff'}" fill-opacity="${i % 2 ? 0.85 : 0.5}" stroke="#fff" stroke-width="2.2"/>`,
          )
          .join(''),
      )
    // Rows run from top to bottom, so each covers the lower part of the one above. Crests are 50
    // apart, which divides the width of 150 evenly, and odd rows shift by half a step: row 1 has
    // them at 25, 75 and 125. The outer radius is 34 * 0.76, about 26, so neighbours just overlap.
    const rows = [0, 1, 2, 3, 4, 5, 6]
      .map((row) => [0, 1, 2].map((i) => drawCrest(i * 50 + (row % 2) * 25, 12 + row * 17, 0.76)).join(''))
      .join('')
    // The foot reaches y 104, so its bottom outline falls below the band.
    const rockSvg =
      drawFilledShape(
        'M60 104C58 70 66 58 70 34C72 24 78 24 80 34C82 52 90 48 92 62C96 80 98 90 96 104Z',
        0.8,
        3,
      ) + drawLine('M72 100C70 76 74 60 75 40M84 100C84 84 86 76 87 64', 2.4, 0.3)
    // The rock is repeated in a second call so that it comes after all three copies of the waves.
    return repeatAcrossEdges(150, rows) + repeatAcrossEdges(150, rockSvg)
  })(),
}

/** Plum blossoms on branches in front of cracked ice. */
export function createIceAndPlum(random: SeededRandom): Ornament {
  const width = 150
  const cracks: string[] = []
  // A crack reaches at most 1.7 * 44, about 75 units, from its start. That is less than the width,
  // so one copy on each side is enough to carry it over an edge. Starting up to 5 units above or
  // below the band lets cracks enter from outside.
  for (let i = 0; i < 26; i++) {
    const x = random.between(0, width)
    const y = random.between(-5, 105)
    const crackAngle = random.between(0, Math.PI)
    const crackLength = random.between(16, 44)
    // Bends the second segment by 0.5 to 1.4 radians, about 29 to 80 degrees, and always towards
    // the same side.
    const secondAngle = crackAngle + random.between(0.5, 1.4)
    cracks.push(
      `M${x} ${y}l${crackLength * Math.cos(crackAngle)} ${crackLength * Math.sin(crackAngle)}l${crackLength * 0.7 * Math.cos(secondAngle)} ${crackLength * 0.7 * Math.sin(secondAngle)}`,
    )
  }
  // Petals and centre are filled nearly black, so a blossom hides the ice and branches behind it
  // and shows through its white lines. The centre disc also covers the petal outlines where they
  // meet.
  const blossom =
    Array.from({ length: 5 }, (_, i) =>
      transformSvg(
        0,
        0,
        i * 72,
        1,
        `<circle cy="-6.4" r="5.6" fill="#111" stroke="#fff" stroke-width="1.2"/>`,
      ),
    ).join('') +
    `<circle r="3.4" fill="#111"/>` +
    Array.from({ length: 8 }, (_, i) => transformSvg(0, 0, i * 45, 1, drawLine('M0 -1.5V-5.5', 0.8))).join(
      '',
    ) +
    `<circle r="1.4" fill="#fff"/>`
  // One main branch with two side twigs, kept as a string because it is stroked twice below.
  const branchPath =
    'M-4 96C20 84 26 62 44 56C64 50 74 66 96 52C112 42 124 20 154 14M44 56C40 40 52 28 50 10M96 52C108 62 126 62 134 78'
  // Petals repeat every 72 degrees, so a turn between 0 and 72 already covers every position they
  // can take.
  const looseBlossoms = Array.from({ length: 15 }, () =>
    transformSvg(
      random.between(0, width),
      random.between(6, 94),
      random.between(0, 72),
      random.between(0.75, 1.15),
      blossom,
    ),
  ).join('')
  // These sit at fixed points along the branches. The angle comes from x: 20 gives 140 degrees and
  // 44 gives 308.
  const branchBlossoms = [
    [20, 80],
    [44, 52],
    [70, 58],
    [98, 48],
    [122, 26],
    [50, 20],
    [126, 66],
  ]
    .map(([x, y]) => transformSvg(x, y, x * 7, 1.15, blossom))
    .join('')
  // The ground is dimmed to 0.6 so that cracks at full opacity stand out. The branch is a white
  // stroke of 6.4 under a dark one of 4, which leaves a white rim of 1.2 on both sides.
  return {
    width,
    svg:
      `<rect x="-9" y="-9" width="999" height="200" fill="#fff" fill-opacity=".6"/>` +
      repeatAcrossEdges(width, drawLine(cracks.join(''), 1.3, 1)) +
      repeatAcrossEdges(
        width,
        `<path d="${branchPath}" fill="none" stroke="#fff" stroke-width="6.4" stroke-linecap="round"/><path d="${branchPath}" fill="none" stroke="#222" stroke-width="4" stroke-linecap="round"/>`,
      ) +
      repeatAcrossEdges(width, looseBlossoms + branchBlossoms),
  }
}

/**
 * A river scene in which hills, trees, pavilions, boats and geese have fixed places; the random
 * source just scatters the ripples.
 */
export function createLandscape(random: SeededRandom): Ornament {
  const width = 250
  // The foot is at y 30 before scaling, so a hill at y 46 with size 1.25 stands at 46 + 37.5 =
  // 83.5.
  const drawHill = (x: number, y: number, size: number, opacity: number) => {
    const hillPath = 'M-34 30C-28 8 -20 10 -14 -8C-10 -22 -4 -28 2 -30C10 -30 10 -14 16 -8C24 -2 26 16 36 30Z'
    const folds =
      'M-4 -26C-8 -12 -14 0 -20 14M2 -28C2 -12 -2 4 -6 20M8 -22C10 -8 12 6 12 20M15 -8C20 2 22 12 26 22M-12 -8C-16 2 -20 8 -26 20'
    return transformSvg(
      x,
      y,
      0,
      size,
      drawFilledShape(hillPath, opacity, 1.4 / size) +
        drawLine(folds, 1.3 / size, 0.75) +
        drawLine('M-22 22l4 3M-6 8l3 3M12 2l3 3M20 18l3 3M-12 20l3 2M2 18l4 2', 2.4 / size, 0.85),
    )
  }
  const drawPine = (x: number, y: number, size: number) => {
    // The angle runs from pi to two pi, where sine is negative, so the needles fan over the upper
    // half: i 0 ends at -9, 0, i 4 at 0, -7 and i 8 at 9, 0.
    const tuft =
      Array.from({ length: 9 }, (_, i) =>
        drawLine(`M0 0L${9 * Math.cos(Math.PI * (1 + i / 8))} ${7 * Math.sin(Math.PI * (1 + i / 8))}`, 1.2),
      ).join('') + `<ellipse rx="9" ry="5" cy="-2" fill="#fff" fill-opacity=".4"/>`
    const tufts = [
      [-12, -30],
      [3, -38],
      [12, -26],
      [-4, -24],
      [-16, -20],
      [14, -16],
    ]
      .map(([tuftX, tuftY]) => transformSvg(tuftX, tuftY, 0, 1, tuft))
      .join('')
    // The foot of the trunk is at the origin, so x and y say where the tree stands. The tufts come
    // last and cover the branch tips.
    return transformSvg(
      x,
      y,
      0,
      size,
      drawLine('M0 0C-3 -10 4 -16 0 -26M0 -14C-6 -18 -10 -18 -14 -22M1 -12C8 -14 10 -16 14 -18', 3.2) + tufts,
    )
  }
  // The floor lies at y 4, close to the origin, so y places the building by its base.
  const drawPavilion = (x: number, y: number, size: number) =>
    transformSvg(
      x,
      y,
      0,
      size,
      drawFilledShape('M-16 -12C-8 -14 -3 -20 0 -26C3 -20 8 -14 16 -12L13 -10H-13Z', 0.75, 1.6) +
        drawLine('M-10 -10V4M10 -10V4M-3 -10V4M4 -10V4M-14 4H14', 1.9),
    )
  const drawBoat = (x: number, y: number, size: number) =>
    transformSvg(
      x,
      y,
      0,
      size,
      drawFilledShape('M-18 -3C-8 3 8 3 20 -5C14 7 -12 8 -18 -3Z', 0.7, 1.4) +
        drawLine('M4 -2V-10C4 -13 8 -13 8 -10V-3M7 -9L24 -16', 1.9),
    )
  // Ripples stay in the lower part of the band, where the boats are.
  const ripples = Array.from({ length: 26 }, () => {
    const x = random.between(0, width)
    const y = random.between(70, 97)
    return drawLine(`M${x} ${y}c5 -2 9 2 14 0`, 1.1, 0.55)
  }).join('')
  // Each goose is a flat V, 8 units to the right of the last and 4 lower, from 176, 13 to 200, 25.
  const geese = [0, 1, 2, 3].map((i) => drawLine(`M${176 + i * 8} ${13 + i * 4}l4 2.4l5 -3`, 1.3)).join('')
  // Distance comes from order and opacity: hills at 0.14 to 0.18 first, then nearer ones at up to
  // 0.6, then buildings, trees and boats.
  return {
    width,
    svg: repeatAcrossEdges(
      width,
      ripples +
        drawHill(24, 40, 0.8, 0.18) +
        drawHill(120, 36, 0.72, 0.16) +
        drawHill(206, 44, 0.6, 0.14) +
        drawHill(60, 46, 1.25, 0.34) +
        drawHill(150, 52, 0.95, 0.4) +
        drawHill(94, 64, 0.66, 0.6) +
        drawHill(8, 68, 0.6, 0.6) +
        drawPavilion(36, 78, 0.85) +
        drawPine(104, 82, 0.95) +
        drawPine(78, 86, 0.72) +
        drawPine(10, 82, 0.8) +
        drawPavilion(140, 76, 0.6) +
        drawBoat(192, 80, 0.8) +
        drawBoat(224, 92, 0.55) +
        geese,
    ),
  }
}

/**
 * Fish swim in front of water weeds and lily pads, with a small lotus near the top.
 */
export function createFishAndWeed(random: SeededRandom): Ornament {
  const width = 210
  // The fish faces left, with its eye at x -17 and its tail at 40. The scales form three rows of
  // five: i 7 is column 2 of row 1, at x 6, y -1.
  const fishSvg =
    drawFilledShape(
      'M-26 0C-14 -13 8 -13 22 -2C27 -8 34 -12 38 -12C36 -6 36 4 40 10C33 9 27 6 22 2C8 12 -14 11 -26 0Z',
      0.4,
      1.7,
    ) +
    drawFilledShape('M-4 -10C2 -20 12 -18 14 -8ZM-6 9C-4 16 4 17 8 8Z', 0.65, 1.3) +
    `<circle cx="-17" cy="-2" r="2.6" fill="#000" stroke="#fff" stroke-width="1.5"/>` +
    drawLine('M-10 -8C-7 -3 -7 3 -10 8', 1.6) +
    Array.from({ length: 15 }, (_, i) =>
      drawLine(`M${-4 + (i % 5) * 5} ${-6 + Math.floor(i / 5) * 5}q3 2 0 4`, 0.9, 0.8),
    ).join('')
  const waterWeeds = Array.from({ length: 9 }, () => {
    const x = random.between(0, width)
    const blades = Array.from({ length: 5 }, (_, i) => {
      // Blades spread in steps of 9 around the middle one, with up to 4 units of variation either
      // way.
      const lean = (i - 2) * 9 + random.between(-4, 4)
      // The lean grows from 0.2 at the first control point to 1.3 at the tip, so a blade rises
      // almost straight and then bends over. The largest lean of 22 puts the tip about 29 units
      // from the root.
      return drawLine(
        `M${x} 100C${x + lean * 0.2} 80 ${x + lean} 66 ${x + lean * 1.3} ${random.between(38, 62)}`,
        2.2,
        0.7,
      )
    }).join('')
    return blades
  }).join('')
  const lilyPads = [
    [34, 82, 1],
    [150, 88, 0.8],
  ]
    .map(([x, y, size]) =>
      transformSvg(
        x,
        y,
        0,
        size,
        drawFilledShape('M-24 0C-20 -9 20 -9 24 0C20 8 -20 8 -24 0Z', 0.55, 1.6) +
          drawLine('M0 0L-16 -4M0 0L16 -4M0 0L0 6M0 0L-14 4M0 0L14 4', 1.1),
      ),
    )
    .join('')
  return {
    width,
    svg: repeatAcrossEdges(
      width,
      waterWeeds +
        lilyPads +
        transformSvg(50, 34, -8, 0.95, fishSvg) +
        transformSvg(112, 60, 12, 0.72, fishSvg) +
        transformSvg(166, 30, 176, 0.85, fishSvg) +
        transformSvg(196, 16, 0, 0.5, lotusSvg),
    ),
  }
}
