/*
 * Paints a picture from a seed in two steps: a small sketch of the subject, then brush strokes
 * that take their colors from it. The seed gives a theme and a variation; 静物 is rendered as a 3D
 * scene, and the other themes are drawn as SVG text in a space 100 units wide. One random
 * generator runs through the choice of format, the sketch and the strokes. Adding, removing or
 * reordering a random call therefore changes what later calls receive, and with it the rest of the
 * painting.
 */
import { clamp, noise } from './noise'
import { paintInOil } from './oilBrush'
import { createPicture, overlay, createSvgDocument, type Picture } from './picture'
import { SeededRandom } from './random'
import { distanceToEllipsoid } from './sdfShapes'
import { renderModel, createLatheBody, type Color } from './studio'
import { getOilSubject, type OilTheme } from './subjects'

/** Draws the subject of a painting as SVG that is 100 units wide. `variation` selects one of several color palettes. */
type DrawSketch = (random: SeededRandom, height: number, variation: number) => string

/**
 * Wraps around, so lists of different lengths can share one variation number: variation 5 picks
 * index 1 of four palettes and index 2 of three. It needs a whole number that is not negative, or
 * the result is undefined.
 */
const pickByVariation = <Item>(variation: number, items: Item[]): Item => items[variation % items.length]

const drawRect = (x: number, y: number, width: number, height: number, fill: string, attributes = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="${fill}" ${attributes}/>`

/**
 * Spreads the colors evenly from top to bottom, or from left to right: four colors land at 0, 1/3,
 * 2/3 and 1. At least two colors are needed, because a single one would divide 0 by 0.
 */
const createGradient = (id: string, stops: string[], isHorizontal = false) =>
  `<linearGradient id="${id}" x1="0" y1="0" x2="${isHorizontal ? 1 : 0}" y2="${isHorizontal ? 0 : 1}">${stops.map((color, i) => `<stop offset="${i / (stops.length - 1)}" stop-color="${color}"/>`).join('')}</linearGradient>`

/**
 * The filter area is twice the size of the blurred shape in both directions. With a tighter area
 * the soft rim would be cut off in a straight line.
 */
const createBlurFilter = (id: string, size: number) =>
  `<filter id="${id}" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="${size}"/></filter>`

/**
 * Scatters clouds between two heights. A cloud's position is drawn before its size, because the
 * size depends on the height.
 */
function drawClouds(random: SeededRandom, minY: number, maxY: number, colors: string[], count = 14): string {
  return Array.from({ length: count }, () => {
    const x = random.between(-10, 110)
    const y = random.between(minY, maxY)
    // Lower clouds come out larger. The factor grows from 0.5 at the top of the picture to almost
    // 1.5 at `maxY`.
    const cloudSize = random.between(5, 17) * (0.5 + y / (maxY + 1))
    // Four overlapping ellipses form one cloud. Their centers run from -1.05 to 1.05 cloud sizes
    // around `x`, and the sine lifts the middle two, so the cloud bulges upward.
    return [0, 1, 2, 3]
      .map(
        (i) =>
          `<ellipse cx="${x + (i - 1.5) * cloudSize * 0.7}" cy="${y - Math.sin(i) * cloudSize * 0.2}" rx="${cloudSize * random.between(0.5, 1)}" ry="${cloudSize * random.between(0.16, 0.34)}" fill="${random.pick(colors)}" fill-opacity="${random.between(0.45, 0.9)}"/>`,
      )
      .join('')
  }).join('')
}

/**
 * Builds a closed area whose upper edge is a hilly line around `y` and whose lower edge is flat at
 * `bottomY`. Broad noise moves the line by up to half of `roughness` and fine noise by up to an
 * eighth, so a roughness of 9 stays within about 5.6 units of `y`.
 */
function createRidgePath(random: SeededRandom, y: number, roughness: number, bottomY: number): string {
  const pathCommands = [`M-2 ${bottomY}`]
  // One offset for the whole ridge keeps the line continuous while giving separate ridges
  // different shapes. A new offset per point would turn the line into random spikes.
  const noiseOffset = random.next()
  // The line starts and ends 2 units outside the picture, so the vertical sides of the area stay
  // out of view.
  for (let x = -2; x <= 102; x += 2)
    pathCommands.push(
      `L${x} ${(y + (noise(x * 0.006 + noiseOffset, noiseOffset) - 0.5) * roughness + (noise(x * 0.03 + noiseOffset, noiseOffset) - 0.5) * roughness * 0.25).toFixed(2)}`,
    )
  return `${pathCommands.join('')}L102 ${bottomY}Z`
}

/**
 * 静物 is excluded because it has no SVG sketch. The other themes must all have an entry here, so a
 * theme added to `OilTheme` fails to compile until it gets one. The functions return only the
 * inner SVG, and their gradient and filter ids must match the `url(#...)` references in the same
 * string.
 */
const sketchDrawerByTheme: Record<Exclude<OilTheme, '静物'>, DrawSketch> = {
  海景(random, height, variation) {
    // Gradient colors run from top to bottom, so the last sky color and the first sea color meet
    // at the horizon.
    const palette = pickByVariation(variation, [
      {
        sky: ['#3d5a80', '#88a4bd', '#f0c9a0', '#f4a261'],
        sea: ['#d99a6c', '#557a95', '#1f3f5b', '#122c44'],
        cloud: ['#f7dcc0', '#e9a98a', '#8c93ab'],
        sunColor: '#fff0d0',
      },
      {
        sky: ['#8fb6c9', '#bcd3da', '#e6e6dc'],
        sea: ['#9fc4c6', '#4f93a3', '#21637c', '#174a63'],
        cloud: ['#f7f6f0', '#dfe6e6', '#b4c7cf'],
        sunColor: '#ffffff',
      },
      {
        sky: ['#2c3e50', '#56687a', '#9aa5a8'],
        sea: ['#7d9196', '#3f5b66', '#223a47', '#16272f'],
        cloud: ['#8b98a2', '#5b6b7a', '#c3c8c6'],
        sunColor: '#e8e6da',
      },
      {
        sky: ['#443a66', '#a05c7b', '#ec9a7c', '#ffd9a0'],
        sea: ['#f0b48c', '#99688a', '#4a4370', '#2c2a50'],
        cloud: ['#f3b29a', '#c77a8b', '#ffe0b8'],
        sunColor: '#fff4d8',
      },
    ])
    const horizonY = height * random.between(0.36, 0.52)
    const sunX = random.between(25, 75)
    const waves = Array.from({ length: 90 }, () => {
      // The power pushes values toward 0, which crowds the waves near the horizon: 0.5 becomes
      // about 0.33. The same number then controls position, length, curve and line width, so
      // distant waves are short and thin and close ones long and heavy.
      const nearness = random.next() ** 1.6
      const y = horizonY + 0.6 + nearness * (height - horizonY)
      const waveWidth = 2 + nearness * 22
      const x = random.between(-5, 105)
      // The sun's reflection widens toward the viewer, from 5 units on either side at the horizon
      // to 17 at the bottom edge. The chance is only drawn for waves inside this strip, so moving
      // the sun also changes the random values that follow.
      const isGlint = Math.abs(x - sunX) < 5 + nearness * 12 && random.chance(0.6)
      return `<path d="M${x - waveWidth} ${y}Q${x} ${y - 0.5 - nearness * 2.2} ${x + waveWidth} ${y}" stroke="${isGlint ? palette.sunColor : random.pick([...palette.sea, '#e9efec'])}" stroke-opacity="${random.between(0.35, 0.9)}" stroke-width="${0.3 + nearness * 1.7}" fill="none"/>`
    }).join('')
    // Three bands of foam at about 72, 84 and 96 percent of the height. They are drawn after the
    // waves and cover them.
    const surf = Array.from({ length: 3 }, (_, i) => {
      const y = height * (0.72 + i * 0.12) + random.between(-2, 2)
      return `<path d="M-5 ${y}C15 ${y - 5} 30 ${y + 4} 50 ${y - 1}S85 ${y - 6} 105 ${y + 1}L105 ${y + 3}C80 ${y - 1} 70 ${y + 6} 48 ${y + 3.4}S15 ${y + 1} -5 ${y + 4.5}Z" fill="#f2f3ec" fill-opacity=".88"/>`
    }).join('')
    // The wide glow lies behind the clouds and the small sun disc in front of them, so the sun
    // stays visible. The sky reaches 1 unit below the horizon, and the sea covers this overlap;
    // without it a thin gap could show between the two.
    return `<defs>${createGradient('sky', palette.sky)}${createGradient('sea', palette.sea)}${createBlurFilter('soft', 1.4)}${createBlurFilter('glow', 6)}</defs>${drawRect(0, 0, 100, horizonY + 1, 'url(#sky)')}<circle cx="${sunX}" cy="${horizonY * 0.72}" r="11" fill="${palette.sunColor}" fill-opacity=".65" filter="url(#glow)"/><g filter="url(#soft)">${drawClouds(random, 3, horizonY * 0.85, palette.cloud)}</g><circle cx="${sunX}" cy="${horizonY * 0.72}" r="3.6" fill="${palette.sunColor}"/>${drawRect(0, horizonY, 100, height - horizonY, 'url(#sea)')}${waves}${surf}`
  },
  田野(random, height, variation) {
    const palette = pickByVariation(variation, [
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
    const horizonY = height * random.between(0.4, 0.56)
    // Hills are drawn from far to near, and each one reaches below the picture, so a nearer hill
    // hides the lower part of those behind it. With a height of 100 and the horizon at 50, the
    // ridges lie around 50, 61.9, 73.8 and 85.7.
    const hillDrawings = palette.hills
      .map(
        (color, i) =>
          `<path d="${createRidgePath(random, horizonY + i * ((height - horizonY) / 4.2), 9, height + 2)}" fill="${color}"/>`,
      )
      .join('')
    // The furrows fan out in perspective. Both ends are measured from the center at 50: the far
    // end is squeezed to 0.22 of the distance and the near end stretched to 1.5. An `x` of 100
    // gives a line from 61 at the top to 125 at the bottom.
    const furrows = Array.from({ length: 70 }, () => {
      const x = random.between(-20, 120)
      return `<path d="M${50 + (x - 50) * 0.22} ${horizonY + 7}L${x * 1.5 - 25} ${height}" stroke="${random.pick(palette.hills)}" stroke-opacity=".5" stroke-width="${random.between(0.4, 2)}"/>`
    }).join('')
    // A tree crown reaches slightly below the horizon, by 0.4 of its size, so that it doesn't
    // float above the land. The pale spot at the upper left acts as a highlight.
    const trees = Array.from({ length: 9 }, () => {
      const x = random.between(2, 98)
      const treeSize = random.between(2, 5.5)
      return `<ellipse cx="${x}" cy="${horizonY - treeSize * 0.6}" rx="${treeSize * 0.75}" ry="${treeSize}" fill="${random.pick(palette.tree)}"/><ellipse cx="${x - treeSize * 0.2}" cy="${horizonY - treeSize}" rx="${treeSize * 0.4}" ry="${treeSize * 0.4}" fill="#fff3c0" fill-opacity=".2"/>`
    }).join('')
    // The house reaches from 0.8 units left of `houseX` to 14.4 units right of it, so this range
    // keeps it completely inside the picture.
    const houseX = random.between(20, 76)
    const house = `<path d="M${houseX} ${horizonY + 3}v-5l4 -3.4l4 3.4v5Z" fill="#f1e9dc"/><path d="M${houseX - 0.8} ${horizonY - 1.6}l4.8 -4.2l6 0l4.4 4.2Z" fill="#a8452f"/><path d="M${houseX + 8} ${horizonY + 3}v-5h5v5Z" fill="#cfc3b2"/>`
    // The far ridge and the clouds draw their random values here, while this string is put
    // together, and thus after the hills, furrows, trees and house.
    return `<defs>${createGradient('sky', palette.sky)}${createBlurFilter('soft', 1.3)}</defs>${drawRect(0, 0, 100, height, 'url(#sky)')}<g filter="url(#soft)">${drawClouds(random, 4, horizonY * 0.8, ['#fffaf0', '#f3ead9', '#d5d9da'], 10)}</g><path d="${createRidgePath(random, horizonY - 5, 12, height)}" fill="${palette.far}"/>${hillDrawings}${furrows}${trees}${house}`
  },
  林间(random, height, variation) {
    const palette = pickByVariation(variation, [
      {
        backgroundColors: ['#f3dca0', '#e2a94f', '#a8602f'],
        leaves: ['#e9b13d', '#d8782b', '#f4d06c', '#b5532a'],
        ground: '#8a4f2a',
        bark: '#f1ece0',
      },
      {
        backgroundColors: ['#d5e3cc', '#8fb287', '#4a7452'],
        leaves: ['#6f9c56', '#a6c370', '#3f6b43', '#d5df9a'],
        ground: '#4b5f38',
        bark: '#efece2',
      },
      {
        backgroundColors: ['#dde4ea', '#aebdcb', '#7d8fa3'],
        leaves: ['#c6d2dc', '#f4f6f8', '#8fa1b5'],
        ground: '#e9edf2',
        bark: '#f6f4ef',
      },
    ])
    // Scatters leaves as flat ellipses around the given size. The calls differ mainly in height
    // range and size, so the same function serves for blurred foliage, treetops and fallen leaves.
    const drawDots = (count: number, minY: number, maxY: number, size: number) =>
      Array.from(
        { length: count },
        () =>
          `<ellipse cx="${random.between(0, 100)}" cy="${random.between(minY, maxY)}" rx="${size * random.between(0.5, 1.4)}" ry="${size * random.between(0.4, 0.9)}" fill="${random.pick(palette.leaves)}" fill-opacity="${random.between(0.5, 0.95)}"/>`,
      ).join('')
    // `nearness` runs from 0 to 1 and controls how far down the trunk reaches and how opaque it
    // is. At 0.7 the foot lies at 88 percent of the height and the opacity is 0.85.
    const drawTrunk = (x: number, width: number, nearness: number) => {
      const trunkLean = random.between(-3, 3)
      const rootY = height * (0.74 + 0.2 * nearness)
      // The marks are created even for far trunks, which don't show them. Skipping them there
      // would save work but shift the random values of everything drawn later.
      const barkMarks = Array.from({ length: 13 }, () => {
        const y = random.between(0, rootY)
        // Moves the mark sideways along with the leaning trunk: no shift at the top of the picture
        // and the full lean at the foot.
        const left = x + (trunkLean * y) / rootY
        return `<path d="M${left} ${y}h${width * random.between(0.3, 0.9)}" stroke="#2e2822" stroke-width="${random.between(0.3, 1.1) * width * 0.25}"/>`
      }).join('')
      // The trunk widens from its width at the top to 1.5 times that at the foot. The second path
      // darkens the right side, from about a third of the width at the top, which makes the trunk
      // look round.
      return `<path d="M${x} -2h${width}L${x + trunkLean + width * 1.3} ${rootY}H${x + trunkLean - width * 0.2}Z" fill="${palette.bark}" fill-opacity="${0.5 + 0.5 * nearness}"/><path d="M${x + width * 0.68} -2h${width * 0.32}L${x + trunkLean + width * 1.3} ${rootY}h${-width * 0.45}Z" fill="#6b6a72" fill-opacity=".6"/>${nearness > 0.5 ? barkMarks : ''}`
    }
    const farTrunks = Array.from({ length: 11 }, () =>
      drawTrunk(random.between(0, 98), random.between(0.8, 1.8), random.between(0.1, 0.4)),
    ).join('')
    // Near trunks get fixed places 17 units apart with a shift of up to 5, so their tops start at
    // least 7 units apart. Fully random places, as for the far trunks, could pile them up in one
    // spot.
    const nearTrunks = Array.from({ length: 6 }, (_, i) =>
      drawTrunk(4 + i * 17 + random.between(-5, 5), random.between(2.6, 5.2), random.between(0.7, 1)),
    ).join('')
    // The layers go from back to front. The ground is painted after the far trunks and hides their
    // feet, but before the near trunks, which stand on it. Leaves drawn last hang in front of the
    // near trunks.
    return `<defs>${createGradient('back', palette.backgroundColors)}${createBlurFilter('soft', 2)}</defs>${drawRect(0, 0, 100, height, 'url(#back)')}<g filter="url(#soft)">${drawDots(90, 0, height * 0.7, 6)}</g>${farTrunks}${drawDots(130, 0, height * 0.45, 2)}<path d="${createRidgePath(random, height * 0.78, 8, height + 1)}" fill="${palette.ground}"/>${drawDots(190, height * 0.76, height, 1.9)}${nearTrunks}${drawDots(110, 0, height * 0.4, 1.7)}${drawDots(40, height * 0.86, height, 1.8)}`
  },
  山色(random, height, variation) {
    const palette = pickByVariation(variation, [
      {
        sky: ['#6a87ad', '#c9c3cf', '#f6cfae'],
        snow: '#f7ede6',
        shade: '#7585ab',
        rock: '#59607e',
        forest: '#33455a',
        lake: ['#dcbfae', '#7d8fae', '#40587a'],
      },
      {
        sky: ['#4f8fc0', '#a9cfe2', '#eaf1ee'],
        snow: '#fbfbf8',
        shade: '#88a9c7',
        rock: '#5f7387',
        forest: '#3b5a4a',
        lake: ['#b9d6de', '#4f93ad', '#28627f'],
      },
      {
        sky: ['#3a3560', '#8a5a86', '#e59a86'],
        snow: '#f2b9a2',
        shade: '#5f4d80',
        rock: '#453c69',
        forest: '#2c2a4c',
        lake: ['#c98289', '#6a4f80', '#332f58'],
      },
    ])
    const shoreY = height * random.between(0.6, 0.7)
    // The three peaks come from separate ranges, so they can't share one spot. Only the middle one
    // may rise as high as 12 percent from the top; the outer ones stop at 20 percent.
    const peaks = [random.between(12, 30), random.between(42, 60), random.between(72, 92)]
      .map((x, i) => {
        const peakY = height * random.between(i === 1 ? 0.12 : 0.2, 0.34)
        const width = random.between(26, 40)
        // A zigzag from the summit to the shore separates light from shade. It swings between -1.4
        // and 2.4 units and drifts 1.2 to the right per step, ending 5.8 units right of the
        // summit.
        const shadowEdge = Array.from(
          { length: 7 },
          (_, k) => `L${x + (k % 2 ? 2.4 : -1.4) + k * 1.2} ${peakY + ((shoreY - peakY) * (k + 1)) / 7}`,
        ).join('')
        // The whole mountain is painted in the snow color first, then its right side in shade,
        // then rocks on top. The sideways range of the rocks grows with the distance from the
        // summit, so they start within the widening slopes.
        return `<path d="M${x} ${peakY}L${x - width} ${shoreY + 1}H${x + width}Z" fill="${palette.snow}"/><path d="M${x} ${peakY}${shadowEdge}L${x + width} ${shoreY + 1}Z" fill="${palette.shade}"/>${Array.from(
          { length: 12 },
          () => {
            const heightFraction = random.between(0.25, 1)
            const rockX = x + random.between(-1, 1) * width * heightFraction * 0.8
            const rockY = peakY + (shoreY - peakY) * heightFraction
            return `<path d="M${rockX} ${rockY}l${random.between(-5, 5)} ${-random.between(4, 11)}l2 ${random.between(4, 9)}Z" fill="${palette.rock}" fill-opacity=".75"/>`
          },
        ).join('')}`
      })
      .join('')
    const forest = `<path d="${createRidgePath(random, shoreY - 4, 9, shoreY + 1)}" fill="${palette.forest}"/>`
    // The reflection reuses the finished strings of peaks and forest; drawing them again would
    // give other random shapes. The transform maps `y` to twice the shore height minus `y`, so the
    // shore stays in place: with the shore at 65, a point at 40 appears at 90. Ripples are painted
    // last, denser near the shore.
    return `<defs>${createGradient('sky', palette.sky)}${createGradient('lake', palette.lake)}${createBlurFilter('soft', 1.6)}</defs>${drawRect(0, 0, 100, height, 'url(#sky)')}<g filter="url(#soft)">${drawClouds(random, 2, height * 0.3, ['#fff5ea', palette.sky[1]], 8)}</g>${peaks}${forest}${drawRect(0, shoreY, 100, height, 'url(#lake)')}<g transform="translate(0 ${shoreY * 2}) scale(1 -1)" opacity=".42" filter="url(#soft)">${peaks}${forest}</g>${Array.from({ length: 34 }, () => `<path d="M${random.between(-5, 90)} ${shoreY + 1 + random.next() ** 1.4 * (height - shoreY)}h${random.between(6, 30)}" stroke="${random.pick([...palette.lake, palette.snow])}" stroke-opacity=".55" stroke-width="${random.between(0.3, 1.2)}"/>`).join('')}`
  },
  花卉(random, height, variation) {
    const palette = pickByVariation(variation, [
      {
        backgroundColors: ['#3e4a4d', '#5f6b66'],
        table: '#b79468',
        vase: ['#dfe6e8', '#7c94a8'],
        petals: ['#f3c7cd', '#e88fa0', '#f9e6e3', '#c95a74'],
        leaf: ['#5b7a4c', '#34523a', '#8ba46a'],
      },
      {
        backgroundColors: ['#d9d5c3', '#b9c3b5'],
        table: '#e9dfcd',
        vase: ['#37628f', '#1d3a5f'],
        petals: ['#f6c23c', '#ee9a25', '#fbe08a', '#c4691c'],
        leaf: ['#587a3c', '#7f9a4c', '#37522c'],
      },
      {
        backgroundColors: ['#8fb0bd', '#c7d6d3'],
        table: '#f1ebe0',
        vase: ['#f6f1e6', '#c3b8a2'],
        petals: ['#fbfaf4', '#e9e8dc', '#cfd8c6', '#f6efc9'],
        leaf: ['#4d7a55', '#79a06c', '#2f5840'],
      },
      {
        backgroundColors: ['#6b2f35', '#8f4a44'],
        table: '#3c2a2a',
        vase: ['#c9a26a', '#7a5430'],
        petals: ['#d6342f', '#f0655a', '#a81f28', '#f9a28c'],
        leaf: ['#3c5a3a', '#5f7d49', '#22382a'],
      },
    ])
    const centerX = random.between(44, 56)
    const tableEdgeY = height * 0.76
    const leaves = Array.from({ length: 46 }, () => {
      // In SVG, `y` grows downward, so -90 degrees points up. This range covers the upper half
      // circle plus 20 degrees below it on either side, which leaves the area of the vase mostly
      // free.
      const leafAngle = random.between(-200, 20)
      const leafDistance = random.between(6, 31)
      return `<ellipse transform="translate(${centerX + Math.cos((leafAngle * Math.PI) / 180) * leafDistance} ${height * 0.42 + Math.sin((leafAngle * Math.PI) / 180) * leafDistance * 0.8}) rotate(${leafAngle + random.between(-30, 30)})" rx="${random.between(3, 7)}" ry="${random.between(1, 2.2)}" fill="${random.pick(palette.leaf)}"/>`
    }).join('')
    // A turn of 2.4 radians, close to the golden angle, and a distance that grows with the square
    // root spread the blooms evenly without visible rows. The distance goes from about 4.6 for the
    // first bloom to 27.3 for the last.
    const blooms = Array.from({ length: 15 }, (_, i) => {
      const bloomAngle = i * 2.4 + random.between(-0.3, 0.3)
      const bloomDistance = Math.sqrt(i + 0.4) * 7.2
      const x = centerX + Math.cos(bloomAngle) * bloomDistance
      const y = height * 0.36 + Math.sin(bloomAngle) * bloomDistance * 0.82
      // The last four blooms, which are the outermost, are smaller, so the bouquet thins out
      // toward its rim.
      const bloomSize = random.between(5, 9.4) * (i > 10 ? 0.7 : 1)
      const drawRing = (count: number, radius: number, colors: string[]) =>
        Array.from({ length: count }, (_, k) => {
          // Adding the bloom's index turns every flower differently; otherwise the petals of all
          // blooms would point the same way.
          const petalAngle = (k / count) * 6.283 + i
          return `<ellipse transform="translate(${x + Math.cos(petalAngle) * radius} ${y + Math.sin(petalAngle) * radius * 0.85}) rotate(${(petalAngle * 180) / Math.PI})" rx="${bloomSize * 0.42}" ry="${bloomSize * 0.3}" fill="${random.pick(colors)}"/>`
        }).join('')
      // The rings go from outside to inside, so inner petals overlap outer ones. The dark disc
      // below them separates the bloom from its neighbors.
      return `<circle cx="${x + 0.8}" cy="${y + 1}" r="${bloomSize * 0.95}" fill="${palette.leaf[1]}" fill-opacity=".5"/>${drawRing(9, bloomSize * 0.66, [palette.petals[1], palette.petals[3]])}${drawRing(7, bloomSize * 0.38, [palette.petals[0], palette.petals[1]])}${drawRing(4, bloomSize * 0.14, [palette.petals[2]])}<circle cx="${x}" cy="${y}" r="${bloomSize * 0.14}" fill="#7a4a20"/>`
    }).join('')
    // The outline mirrors itself around `centerX`: 7 units to either side at neck and foot, 14 at
    // the belly. Widths are fixed while heights scale with the picture, so a taller format gives a
    // slimmer vase.
    const vaseSvg = `<path d="M${centerX - 7} ${height * 0.55}C${centerX - 8} ${height * 0.62} ${centerX - 15} ${height * 0.66} ${centerX - 14} ${height * 0.76}C${centerX - 13} ${height * 0.85} ${centerX - 8} ${height * 0.88} ${centerX - 7} ${height * 0.88}H${centerX + 7}C${centerX + 8} ${height * 0.88} ${centerX + 13} ${height * 0.85} ${centerX + 14} ${height * 0.76}C${centerX + 15} ${height * 0.66} ${centerX + 8} ${height * 0.62} ${centerX + 7} ${height * 0.55}Z" fill="url(#vase)"/><ellipse cx="${centerX - 6}" cy="${height * 0.72}" rx="2" ry="6" fill="#fff" fill-opacity=".65"/>`
    // The vase covers the leaf stems' area and the blooms cover the neck of the vase, so the
    // bouquet seems to grow out of it. The foot, at 88 percent of the height, is well below the
    // table edge at 76 percent.
    return `<defs>${createGradient('back', palette.backgroundColors)}${createGradient('vase', [...palette.vase], true)}${createBlurFilter('soft', 2.4)}</defs>${drawRect(0, 0, 100, height, 'url(#back)')}${drawRect(0, tableEdgeY, 100, height, palette.table)}<ellipse cx="${centerX + 15}" cy="${height * 0.885}" rx="24" ry="3" fill="#2b2420" fill-opacity=".45" filter="url(#soft)"/>${leaves}${vaseSvg}${blooms}${Array.from({ length: 5 }, () => `<ellipse cx="${random.between(12, 88)}" cy="${height * random.between(0.88, 0.95)}" rx="2.2" ry="1.1" fill="${random.pick(palette.petals)}"/>`).join('')}`
  },
  抽象(random, height, variation) {
    // The layouts below address colors by index and wrap at 6, so a palette needs exactly six
    // colors.
    const palette = pickByVariation(variation, [
      ['#b5532a', '#d9a05b', '#1f3f5b', '#e9dfca', '#6f2c1f', '#3c6478'],
      ['#e8e1d3', '#c9b79c', '#8c7a62', '#2d2a28', '#a33b2b', '#d8cbb4'],
      ['#16324f', '#2a628f', '#8fb8ca', '#f0ead8', '#e2a03f', '#0d1f33'],
      ['#7d1f1f', '#b5332a', '#e0674a', '#f1c9a5', '#3c1414', '#d9d2c4'],
      ['#2f4a3c', '#6a8a6f', '#c8d0a8', '#eee7d0', '#d38b3a', '#1c2c26'],
    ])
    const layoutIndex = random.integer(0, 2)
    const pickColor = () => random.pick(palette)
    let shapes = drawRect(0, 0, 100, height, palette[3])
    if (layoutIndex === 0) {
      shapes = drawRect(0, 0, 100, height, palette[0])
      let bandY = 5
      for (let i = 0; i < 3; i++) {
        // The three bands take 30, 18 and 46 percent of the height that remains after the margins.
        // At a height of 100 they start at 5, 33.2 and 51.3, and the last one ends at about 90.
        const bandHeight = (height - 16) * [0.3, 0.18, 0.46][i]
        shapes += `<rect x="6" y="${bandY}" width="88" height="${bandHeight}" fill="${palette[(i + 1) % 6]}" filter="url(#soft)"/>`
        bandY += bandHeight + 3
      }
    } else if (layoutIndex === 1) {
      for (let i = 0; i < 16; i++) {
        const width = random.between(10, 46)
        shapes += `<rect transform="rotate(${random.between(-9, 9)} 50 50)" x="${random.between(-10, 80)}" y="${random.between(-8, height - 10)}" width="${width}" height="${random.between(6, 40)}" fill="${pickColor()}" fill-opacity="${random.between(0.7, 1)}"/>`
      }
      shapes += `<path d="M${random.between(0, 30)} ${height}C30 ${height * 0.5} 60 ${height * 0.7} ${random.between(70, 100)} 0" stroke="${palette[4]}" stroke-width="3.4" fill="none"/>`
    } else {
      // Steps of 5 through six colors visit 1, 0, 5, 4, 3, 2 before repeating, so neighboring
      // ridges never share a color. Later ridges cover the lower part of earlier ones.
      for (let i = 0; i < 9; i++)
        shapes += `<path d="${createRidgePath(random, (i / 9) * height + 4, 26, height + 2)}" fill="${palette[(i * 5 + 1) % 6]}"/>`
      shapes += `<circle cx="${random.between(24, 76)}" cy="${height * 0.28}" r="${random.between(7, 13)}" fill="${palette[4]}"/>`
    }
    return `<defs>${createBlurFilter('soft', 1.3)}</defs>${shapes}`
  },
}

/** Renders a table with a jar and fruit as a 3D scene. */
function renderStillLife(random: SeededRandom, variation: number, width: number, height: number): Picture {
  // Profile of the jar from the foot up, as pairs of radius and height. It starts at height 0,
  // where the fruit also rests.
  const jar = createLatheBody(
    random.pick([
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
  const jarColor = pickByVariation<Color>(variation, [
    [182, 92, 52],
    [64, 104, 148],
    [108, 146, 132],
    [230, 224, 208],
    [52, 70, 96],
  ])
  // `stretch` multiplies only the vertical radius: 0.84 gives a flattened fruit and 1.15 an
  // upright one.
  const fruitKinds: { color: Color; blush: Color; radius: number; stretch: number }[] = [
    { color: [236, 196, 52], blush: [214, 150, 40], radius: 0.19, stretch: 0.84 },
    { color: [222, 116, 38], blush: [196, 80, 30], radius: 0.21, stretch: 0.92 },
    { color: [184, 44, 40], blush: [226, 132, 72], radius: 0.21, stretch: 0.95 },
    { color: [166, 178, 78], blush: [206, 170, 84], radius: 0.2, stretch: 1.15 },
  ]
  // The jar stands left or right of the center, and the fruit is lined up on the other side. With
  // the jar at -0.34, the first fruits lie at about 0.18, 0.45 and 0.72.
  const jarX = random.pick([-0.34, 0.36])
  const fruitSide = -Math.sign(jarX)
  const fruits = Array.from({ length: random.integer(3, 5) }, (_, i) => {
    // The red value of the jar shifts the order of the fruit, so different jars tend to come with
    // different fruit: 182 shifts by 2 and 108 by 0.
    const fruitKind = fruitKinds[(i + random.integer(0, 1) + (jarColor[0] % 3)) % 4]
    return {
      ...fruitKind,
      x: jarX + fruitSide * (0.52 + i * 0.27 + random.between(-0.04, 0.04)),
      z: i % 2 ? random.between(0.3, 0.5) : random.between(-0.05, 0.1),
    }
  })
  const wallColor = random.pick<Color>([
    [116, 122, 112],
    [168, 148, 122],
    [92, 104, 118],
    [188, 184, 170],
  ])
  const clothColor = random.pick<Color>([
    [226, 220, 206],
    [176, 140, 104],
    [204, 208, 208],
  ])
  return renderModel(
    {
      radius: 1.3,
      height: 1.3,
      // The smallest distance to any object joins jar and fruit into one shape. The jar is round,
      // so the distance from its axis and the height are enough. A fruit's center lies as high as
      // its vertical radius, so it touches the table at height 0.
      distanceAt(x, y, z) {
        let nearestDistance = jar.distanceAt(Math.hypot(x - jarX, z), y)
        for (const fruit of fruits)
          nearestDistance = Math.min(
            nearestDistance,
            distanceToEllipsoid(
              x - fruit.x,
              y - fruit.radius * fruit.stretch,
              z - fruit.z,
              fruit.radius,
              fruit.radius * fruit.stretch,
              fruit.radius,
            ),
          )
        return nearestDistance
      },
      // Finds out which object a surface point belongs to. The ellipsoids must be the same as in
      // `distanceAt`, or colors would land on the wrong object. The tolerance of 0.012 accepts
      // points that aren't exactly on the surface, and whatever matches no fruit counts as jar.
      materialAt(x, y, z) {
        for (const fruit of fruits) {
          if (
            distanceToEllipsoid(
              x - fruit.x,
              y - fruit.radius * fruit.stretch,
              z - fruit.z,
              fruit.radius,
              fruit.radius * fruit.stretch,
              fruit.radius,
            ) < 0.012
          ) {
            // Noise below about 0.19 leaves the base color and noise above about 0.96 gives the
            // full blush; 0.5 gives 0.4. Adding `fruit.x` again moves the pattern, so the fruits
            // don't all get the same spots.
            const blushFraction = clamp(noise((x - fruit.x) * 0.8 + fruit.x, y) * 1.3 - 0.25)
            return {
              color: fruit.color.map(
                (channelValue, i) => channelValue + (fruit.blush[i] - channelValue) * blushFraction,
              ) as Color,
              gloss: 0.35,
            }
          }
        }
        return { color: jarColor, gloss: 0.9 }
      },
    },
    width,
    height,
    {
      floorColor: clothColor,
      wallColor,
      pitch: 0.24,
      objectSize: 0.84,
      closeUp: { x: -jarX * 0.35, y: 0.5, zoom: 1.45 },
    },
  )
}

export async function drawOilPainting(seed: number, width: number): Promise<Picture> {
  // Theme and variation depend on the seed alone and take nothing from the random generator
  // created below.
  const { theme, variation } = getOilSubject(seed)
  const random = new SeededRandom(`oil-${seed}`)
  // The duplicate 0.78 is deliberate weight: it makes the landscape format twice as likely as
  // either of the others.
  const heightRatio =
    theme === '花卉' || theme === '静物' ? random.pick([1.2, 1]) : random.pick([0.78, 0.78, 1, 1.22])
  const height = Math.round(width * heightRatio)
  // The sketch has a fixed width, so the composition doesn't depend on the requested size. A unit
  // of the SVG covers 3 pixels of it.
  const sketchWidth = 300
  const sketchHeight = Math.round(sketchWidth * heightRatio)
  const sketch =
    theme === '静物'
      ? renderStillLife(random, variation, sketchWidth, sketchHeight)
      : await overlay(createPicture(sketchWidth, sketchHeight), [
          {
            input: createSvgDocument(
              sketchWidth,
              sketchHeight,
              `0 0 100 ${100 * heightRatio}`,
              sketchDrawerByTheme[theme](random, 100 * heightRatio, variation),
            ),
          },
        ])
  // Brush widths as fractions of the picture's width, from broad to fine. At a width of 1000,
  // abstract paintings get brushes of 130, 70 and 30 pixels.
  const brushSizes =
    theme === '抽象' ? [0.13, 0.07, 0.03] : theme === '静物' ? [0.07, 0.034, 0.017] : [0.06, 0.03, 0.015]
  return paintInOil(sketch, width, height, random, brushSizes, theme === '抽象' ? 1.25 : 1)
}
