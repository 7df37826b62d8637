/*
 * Builds every picture element here as a string of SVG markup. The plants follow one path:
 * createWavyLine turns a start, a direction and a length into points with widths, and
 * drawBrushStroke turns these points into a filled outline. The pavilion and the boats are fixed
 * drawings that transformSvg moves and scales into place. The y axis points down, so an angle of
 * -π/2 means straight up. The plant functions draw their numbers from the caller's generator, so
 * adding, removing or reordering a random call changes whatever is drawn after it.
 */
import type { SeededRandom } from './random'

/*
 * These functions draw plants, boats and buildings as if painted with an ink brush. They return SVG in white on black,
 * in which brighter parts get more ink.
 */

export type StrokePoint = [x: number, y: number, width: number]

/**
 * Two decimals cut floating-point tails such as 0.30000000000000004 to 0.30, which keeps long
 * paths short.
 */
const formatNumber = (value: number) => value.toFixed(2)

/**
 * Turns the center line into a closed shape, because an SVG stroke has one width along its whole
 * path while a brush line swells and thins.
 */
export function drawBrushStroke(points: StrokePoint[], opacity = 0.9): string {
  const leftOutline: string[] = []
  const rightOutline: string[] = []
  points.forEach(([x, y, width], index) => {
    // The direction at a point is taken from the point before it to the point after it, which
    // smooths the corners. At the two ends the index is clamped, so the end point itself serves as
    // the missing neighbor.
    const [previousX, previousY] = points[Math.max(0, index - 1)]
    const [nextX, nextY] = points[Math.min(points.length - 1, index + 1)]
    // Falls back to 1 if both neighbors lie on the same spot, as with a single point. The offsets
    // are then 0 instead of NaN.
    const neighborDistance = Math.hypot(nextX - previousX, nextY - previousY) || 1
    // The offset is the direction turned by 90 degrees, with half the width as its length. For
    // points (0, 0) and (10, 0) of width 4 it is (0, -2), so the sides run along y = -2 and y = 2.
    const offsetX = ((nextY - previousY) / neighborDistance) * width * 0.5
    const offsetY = (-(nextX - previousX) / neighborDistance) * width * 0.5
    leftOutline.push(`${formatNumber(x + offsetX)} ${formatNumber(y + offsetY)}`)
    // Adding to the front reverses this side, so the path runs out along one side and back along
    // the other without crossing itself.
    rightOutline.unshift(`${formatNumber(x - offsetX)} ${formatNumber(y - offsetY)}`)
  })
  return `<path d="M${leftOutline.join('L')}L${rightOutline.join('L')}Z" fill="#fff" fill-opacity="${formatNumber(opacity)}"/>`
}

/** Returns the points of an irregular line that looks like a branch. `waviness` limits how much it bends. */
export function createWavyLine(
  random: SeededRandom,
  x: number,
  y: number,
  direction: number,
  length: number,
  startWidth: number,
  endWidth: number,
  waviness = 0.35,
): StrokePoint[] {
  const points: StrokePoint[] = []
  // Thick lines get longer steps. A length of 100 with a start width of 10 gives 100 / 10 = 10
  // steps and so 11 points. Short lines still get 5 steps, so callers can rely on at least 6
  // points.
  const stepCount = Math.max(5, Math.round(length / (startWidth * 0.8 + 2)))
  let bendAngle = 0
  for (let step = 0; step <= stepCount; step++) {
    const progress = step / stepCount
    points.push([x, y, (startWidth + (endWidth - startWidth) * progress) * random.between(0.82, 1.18)])
    // Keeps 70% of the last bend and adds a new one of up to 0.6 × waviness, so bends fade in and
    // out. The sum can't pass 2 × waviness (0.6 / 0.3), and it is added to the fixed direction, so
    // the line wanders but keeps its heading.
    bendAngle = bendAngle * 0.7 + random.between(-waviness, waviness) * 0.6
    x += Math.cos(direction + bendAngle) * (length / stepCount)
    y += Math.sin(direction + bendAngle) * (length / stepCount)
  }
  return points
}

/**
 * SVG applies the scale first, then the rotation, then the move, so the content must be drawn
 * around (0, 0). The angle is in degrees, unlike the radians used elsewhere here. The scale is
 * rounded to two decimals as well, which makes very small sizes coarse.
 */
const transformSvg = (x: number, y: number, angle: number, scale: number, content: string) =>
  `<g transform="translate(${formatNumber(x)} ${formatNumber(y)}) rotate(${formatNumber(angle)}) scale(${formatNumber(scale)})">${content}</g>`

function drawNeedles(random: SeededRandom, size: number, opacity: number): string {
  const lines: string[] = []
  for (let i = 0; i < 17; i++) {
    // Spreads the needles from 1.02π to 1.98π, about 11 degrees apart. The sine is negative over
    // this range, so they fan out upwards from (0, 0).
    const needleAngle = Math.PI * (1.02 + (0.96 * i) / 16)
    const needleLength = size * random.between(0.8, 1.1)
    lines.push(
      `M0 0L${formatNumber(Math.cos(needleAngle) * needleLength)} ${formatNumber(Math.sin(needleAngle) * needleLength * 0.78)}`,
    )
  }
  return (
    `<ellipse cy="${formatNumber(-size * 0.3)}" rx="${formatNumber(size * 0.85)}" ry="${formatNumber(size * 0.45)}" fill="#fff" fill-opacity="${formatNumber(opacity * 0.3)}"/>` +
    `<path d="${lines.join('')}" stroke="#fff" stroke-opacity="${formatNumber(opacity)}" stroke-width="${formatNumber(size * 0.055)}" fill="none"/>`
  )
}

/** Draws a leaning pine, whose root is at (x, y). */
export function drawPine(random: SeededRandom, x: number, y: number, height: number, opacity = 0.9): string {
  const lean = random.between(-0.3, 0.3)
  // The trunk must exist before the branches, since they start at its points.
  const trunk = createWavyLine(random, x, y, -Math.PI / 2 + lean, height, height * 0.062, height * 0.02, 0.5)
  const strokes = [drawBrushStroke(trunk, opacity * 0.9)]
  for (let i = 0; i < 9; i++) {
    // The fraction runs from 0.38 to about 0.91, which leaves the lower trunk bare. A height of
    // 100 gives 15 trunk points, so the first branch starts at index 5 and the last at index 13.
    const [branchX, branchY] =
      trunk[Math.floor(trunk.length * (0.38 + 0.6 * (i / 9)))] ?? trunk[trunk.length - 1]
    const sideSign = i % 2 ? 1 : -1
    // The last factor falls from 1.25 to about 0.58, which makes the crown narrower towards the
    // top.
    const branchLength = height * random.between(0.16, 0.34) * (1.25 - i / 12)
    const branch = createWavyLine(
      random,
      branchX,
      branchY,
      sideSign > 0 ? random.between(-0.4, 0.2) : Math.PI + random.between(-0.2, 0.4),
      branchLength,
      height * 0.022,
      height * 0.008,
      0.5,
    )
    strokes.push(drawBrushStroke(branch, opacity))
    for (const position of [0.45, 0.75, 1]) {
      // Position 1 would give an index just past the end, so it is clamped to the last point.
      const [needlesX, needlesY] = branch[Math.min(branch.length - 1, Math.floor(branch.length * position))]
      strokes.push(
        transformSvg(
          needlesX,
          needlesY - height * 0.01,
          random.between(-14, 14),
          1,
          drawNeedles(random, height * random.between(0.075, 0.105), opacity * random.between(0.75, 1)),
        ),
      )
    }
  }
  const [topX, topY] = trunk[trunk.length - 1]
  strokes.push(transformSvg(topX, topY, 0, 1, drawNeedles(random, height * 0.1, opacity)))
  return strokes.join('')
}

/**
 * Draws a tree without leaves. Also returns the tips of its branches, where the caller can add leaves.
 */
export function drawTree(
  random: SeededRandom,
  x: number,
  y: number,
  height: number,
  opacity = 0.85,
): { branchesSvg: string; tips: [number, number][] } {
  const strokes: string[] = []
  const tips: [number, number][] = []
  // Draws one branch and calls itself for the forks. Starting with 4 remaining forks, the branches
  // split into 3, 3, 2 and 2, which gives 36 tips.
  const drawBranch = (
    x: number,
    y: number,
    direction: number,
    length: number,
    width: number,
    remainingForks: number,
  ) => {
    const branchPoints = createWavyLine(random, x, y, direction, length, width, width * 0.55, 0.45)
    strokes.push(drawBrushStroke(branchPoints, opacity))
    const [endX, endY] = branchPoints[branchPoints.length - 1]
    if (!remainingForks) return void tips.push([endX, endY])
    const forkCount = remainingForks > 2 ? 3 : 2
    for (let i = 0; i < forkCount; i++) {
      // The first fork continues from the end of the branch, so no branch stops bluntly. The
      // others start somewhere along its outer half.
      const [forkX, forkY] = i
        ? branchPoints[Math.floor(branchPoints.length * random.between(0.5, 0.95))]
        : [endX, endY]
      // Centers the forks around the parent's direction: the factors are -1, 0 and 1 for three
      // forks, and -0.5 and 0.5 for two.
      const spread = (i - (forkCount - 1) / 2) * random.between(0.5, 0.9)
      // Each fork takes 18% of its direction from straight up, so a horizontal branch (0) turns to
      // about -0.28 before the spread. The width factor 0.56 nearly matches the 0.55 to which the
      // parent tapers, so the joint at its end looks continuous.
      drawBranch(
        forkX,
        forkY,
        direction * 0.82 - (Math.PI / 2) * 0.18 + spread,
        length * random.between(0.58, 0.78),
        width * 0.56,
        remainingForks - 1,
      )
    }
  }
  drawBranch(x, y, -Math.PI / 2 + random.between(-0.15, 0.15), height * 0.36, height * 0.045, 4)
  return { branchesSvg: strokes.join(''), tips }
}

/**
 * The roof is 40 units wide, so `size` is its width in the picture. The posts stand on y = 0,
 * which puts (x, y) at the middle of the floor.
 */
export function drawPavilion(x: number, y: number, size: number, opacity = 0.9): string {
  const roofPath = 'M-20 -15C-12 -16 -5 -21 0 -29C5 -21 12 -16 20 -15L16 -12.5H-16Z'
  const drawPost = (x: number) => `M${x} -12.5V0`
  return transformSvg(
    x,
    y,
    0,
    size / 40,
    `<path d="${roofPath}" fill="#fff" fill-opacity="${opacity * 0.75}" stroke="#fff" stroke-opacity="${opacity}" stroke-width="1"/><path d="${drawPost(-12)}${drawPost(-4.5)}${drawPost(4.5)}${drawPost(12)}M-15 0H15M-13 -4H-5M5 -4H13M0 -29V-32" stroke="#fff" stroke-opacity="${opacity}" stroke-width="1.3" fill="none"/>`,
  )
}

export function drawBoat(x: number, y: number, size: number, hasSail: boolean, opacity = 0.9): string {
  const hullSvg = '<path d="M-20 -3C-10 2.5 9 2.5 21 -5C16 4.5 -14 5.5 -20 -3Z" fill="#fff"/>'
  const fishermanSvg =
    '<path d="M6 -3C4.5 -8 6 -12 8.5 -12C11 -12 12 -8 11 -3.5ZM3.5 -12L8.5 -15.5L13.5 -12Z" fill="#fff"/><path d="M10 -9L27 -17M27 -17V1" stroke="#fff" stroke-width=".6"/>'
  const sailSvg =
    '<path d="M-2 -4V-40M-1 -39C9 -32 12 -18 9 -7L-1 -8Z" stroke="#fff" stroke-width="1" fill="#fff" fill-opacity=".3"/><path d="M-1 -32L6 -29M-1 -25L9 -22M-1 -17L10 -15" stroke="#fff" stroke-width=".7"/>'
  // The opacity is set on the group, so overlapping parts such as hull and mast are blended as one
  // picture and don't look brighter where they meet.
  return transformSvg(
    x,
    y,
    0,
    size / 40,
    `<g opacity="${opacity}">${hullSvg}${hasSail ? sailSvg : fishermanSvg}</g>`,
  )
}

export const drawGeese = (x: number, y: number, size: number, count: number) =>
  Array.from({ length: count }, (_, i) => {
    const gooseX = x + i * size * 1.5
    // Forms an uneven V whose highest point is a third of the way along. With 6 geese, index 2 is
    // at y and index 5 is 2.1 × size lower.
    const gooseY = y + Math.abs(i - count / 3) * size * 0.7
    return `<path d="M${formatNumber(gooseX - size * 0.5)} ${formatNumber(gooseY - size * 0.2)}Q${formatNumber(gooseX - size * 0.2)} ${formatNumber(gooseY - size * 0.3)} ${formatNumber(gooseX)} ${formatNumber(gooseY)}Q${formatNumber(gooseX + size * 0.25)} ${formatNumber(gooseY - size * 0.35)} ${formatNumber(gooseX + size * 0.6)} ${formatNumber(gooseY - size * 0.15)}" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="${formatNumber(size * 0.1)}"/>`
  }).join('')

/** Draws a bamboo leaf. Its stroke is wide where the brush was pressed down, and ends in a point. */
function drawBambooLeaf(x: number, y: number, angle: number, length: number, opacity: number): string {
  const cos = Math.cos(angle)
  const sin = Math.sin(angle)
  // Pairs seven positions along the leaf with seven widths by index, so both lists must keep the
  // same length. The droop grows with the square of the position: a leaf of length 50 is widest at
  // 0.38 with 7.5, and its tip sags by 5.
  const points: StrokePoint[] = [0, 0.08, 0.2, 0.38, 0.6, 0.8, 1].map((position, index) => {
    const droop = position * position * length * 0.1
    return [
      x + cos * length * position,
      y + sin * length * position + droop,
      length * [0.015, 0.06, 0.125, 0.15, 0.115, 0.06, 0.003][index],
    ]
  })
  return drawBrushStroke(points, opacity)
}

export function drawBamboo(
  random: SeededRandom,
  x: number,
  bottom: number,
  height: number,
  opacity: number,
  width: number,
): string {
  const strokes: string[] = []
  const lean = random.between(-0.1, 0.12)
  let y = bottom
  let startX = x
  // The segments grow from 7% of the height at the bottom to about 14%. Their sum passes the full
  // height at the ninth, so the cane ends somewhat above bottom - height.
  for (let knotIndex = 0; y > bottom - height && knotIndex < 14; knotIndex++) {
    const segmentLength = height * (0.07 + 0.075 * Math.sin(Math.min(1, knotIndex / 6) * 1.8))
    const endX = startX + lean * segmentLength
    const endY = y - segmentLength
    // The widths narrow in the middle and swell at both ends. The stroke stops 0.12 × width below
    // the knot and the next one starts 0.25 × width above it, which leaves a gap for the knot.
    strokes.push(
      drawBrushStroke(
        [
          [startX, y - width * 0.25, width * 1.12],
          [startX + lean * segmentLength * 0.12, y - segmentLength * 0.1, width],
          [(startX + endX) / 2, (y + endY) / 2, width * 0.94],
          [endX, endY + segmentLength * 0.06, width],
          [endX, endY + width * 0.12, width * 1.14],
        ],
        opacity * random.between(0.6, 0.85),
      ),
    )
    strokes.push(
      drawBrushStroke(
        [
          [endX - width * 0.62, endY + width * 0.05, width * 0.1],
          [endX, endY - width * 0.1, width * 0.2],
          [endX + width * 0.62, endY + width * 0.06, width * 0.1],
        ],
        Math.min(1, opacity * 1.25),
      ),
    )
    // Twigs begin at the fourth knot and alternate sides. The two ranges of angles mirror each
    // other, and both point upwards.
    if (knotIndex > 2) {
      const sideSign = knotIndex % 2 ? 1 : -1
      const twig = createWavyLine(
        random,
        endX,
        endY,
        sideSign > 0 ? random.between(-1, -0.35) : Math.PI + random.between(0.35, 1),
        height * random.between(0.1, 0.2),
        width * 0.22,
        width * 0.1,
        0.25,
      )
      strokes.push(drawBrushStroke(twig, opacity))
      for (const position of [0.5, 0.75, 1]) {
        const [leafX, leafY] = twig[Math.min(twig.length - 1, Math.floor(twig.length * position))]
        const leafCount = random.integer(3, 5)
        for (let i = 0; i < leafCount; i++) {
          // Starts from straight down (π/2), fans the leaves 0.42 apart around it and turns them
          // outwards, to the side on which the twig grows.
          const leafAngle =
            Math.PI * 0.5 + (i - (leafCount - 1) / 2) * 0.42 - sideSign * random.between(0.2, 0.7)
          strokes.push(
            drawBambooLeaf(
              leafX,
              leafY,
              leafAngle,
              height * random.between(0.09, 0.17),
              opacity * random.between(0.75, 1.1),
            ),
          )
        }
      }
    }
    startX = endX
    y = endY
  }
  return strokes.join('')
}

/**
 * Draws a plum branch. Also returns the positions and sizes of its blossoms, which the caller draws.
 */
export function drawPlumBranch(
  random: SeededRandom,
  x: number,
  y: number,
  direction: number,
  length: number,
): { branchesSvg: string; blossoms: [x: number, y: number, size: number][] } {
  const strokes: string[] = []
  const blossoms: [x: number, y: number, size: number][] = []
  // Works like the branches of a tree, but without the pull upwards, so the whole plant follows
  // the direction given by the caller.
  const drawBranch = (
    x: number,
    y: number,
    direction: number,
    length: number,
    width: number,
    remainingForks: number,
  ) => {
    const branchPoints = createWavyLine(
      random,
      x,
      y,
      direction,
      length,
      width,
      width * 0.45,
      remainingForks > 1 ? 0.75 : 0.3,
    )
    strokes.push(drawBrushStroke(branchPoints, remainingForks > 1 ? 0.85 : 0.95))
    for (let i = 0; i < (remainingForks > 1 ? 3 : 5); i++) {
      const [branchX, branchY] = branchPoints[Math.floor(branchPoints.length * random.between(0.25, 0.999))]
      // The main stem, with 3 remaining forks, stays without blossoms. If each branch forks twice,
      // the rest carry 2 × 3 + 4 × 5 + 8 × 5 = 66.
      if (remainingForks < 3)
        blossoms.push([
          branchX + random.between(-1, 1) * length * 0.05,
          branchY + random.between(-1, 1) * length * 0.05,
          random.between(0.7, 1.15),
        ])
    }
    if (!remainingForks) return
    const forkCount = random.integer(2, 3)
    for (let i = 0; i < forkCount; i++) {
      // Gives each fork its own stretch of the branch. With two forks these are 0.35 to 0.53 and
      // 0.65 to 0.83, so they can't start at the same place.
      const [forkX, forkY] =
        branchPoints[
          Math.floor(branchPoints.length * (0.35 + (0.6 * (i + random.next() * 0.6)) / forkCount))
        ] ?? branchPoints[branchPoints.length - 1]
      // The side also depends on the level, so the first fork changes sides from one level to the
      // next and the plant grows in zigzags.
      const sideSign = (i + remainingForks) % 2 ? 1 : -1
      drawBranch(
        forkX,
        forkY,
        direction + sideSign * random.between(0.45, 1),
        length * random.between(0.5, 0.72),
        width * 0.5,
        remainingForks - 1,
      )
    }
  }
  drawBranch(x, y, direction, length, length * 0.075, 3)
  return { branchesSvg: strokes.join(''), blossoms }
}
