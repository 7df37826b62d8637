/*
 * Renders a carved piece of jade, chosen by a seed, as a shaded 3D picture. createShape describes
 * the form by a function for the distance to its surface and, for some forms, a second one for the
 * height of the carved relief. drawJade turns both by the angle of the view, adds the colors of
 * the stone and passes them to renderModel. In the model, y points up from the ground at 0, and a
 * negative distance means inside. One generator, seeded by the seed alone, serves createShape
 * first and the colors afterwards, so different views of a seed show the same stone.
 */
import { clamp, noise, mix, smoothstep } from './noise'
import { createLandscape } from './ornament'
import { renderMask, type Picture } from './picture'
import { SeededRandom } from './random'
import { distanceToBox, distanceToEllipsoid, smoothUnion, distanceToCapsule } from './sdfShapes'
import { renderModel, type CameraOptions, type Color, type Model, type StudioSetup } from './studio'
import { getJadeSubject, type jadeForms, type jadeStones } from './subjects'

type JadeForm = (typeof jadeForms)[number]

/**
 * Since the keys come from jadeStones, a new stone doesn't compile until it has colors here. The
 * body color is blended with the vein color first, and the rind color is then laid over the
 * result.
 */
const colorsByStone: Record<
  (typeof jadeStones)[number],
  [bodyColor: Color, veinColor: Color, rindColor: Color]
> = {
  和田白玉: [
    [232, 230, 214],
    [246, 244, 234],
    [168, 102, 48],
  ],
  碧玉: [
    [62, 116, 78],
    [96, 150, 104],
    [40, 70, 48],
  ],
  青玉: [
    [156, 172, 146],
    [186, 198, 172],
    [134, 108, 66],
  ],
  黄玉: [
    [222, 188, 112],
    [238, 212, 150],
    [158, 92, 40],
  ],
  翡翠: [
    [104, 178, 128],
    [206, 228, 208],
    [60, 148, 88],
  ],
  墨玉: [
    [48, 54, 52],
    [74, 82, 78],
    [120, 124, 116],
  ],
}

/** Flat carvings as SVG of 200 × 200 units: the outline, and a height map in which brighter parts are higher. */
const flatCarvingByForm: Partial<Record<JadeForm, { outlineSvg: string; reliefSvg: string }>> = {
  山水牌: {
    outlineSvg:
      '<path d="M52 34C52 26 64 26 70 26C80 26 84 16 100 16C116 16 120 26 130 26C136 26 148 26 148 34V168C148 178 142 182 134 182H66C58 182 52 178 52 168Z"/>',
    reliefSvg:
      '<rect width="200" height="200" fill="#888"/><rect x="61" y="42" width="78" height="130" rx="4" fill="#444"/><path d="M61 150C70 118 78 124 84 100C88 80 96 82 100 98C106 116 112 110 118 126C126 140 134 138 139 146V172H61Z" fill="#999"/><path d="M84 100C82 116 76 128 70 146M92 92C92 112 88 126 82 146M104 106C108 122 106 134 100 150M120 130C122 140 122 148 118 160" stroke="#555" stroke-width="2.4" fill="none"/><path d="M112 172C110 150 118 142 112 126M113 140C120 134 126 134 130 128M112 132C106 126 100 126 96 122" stroke="#eee" stroke-width="4" fill="none"/><ellipse cx="131" cy="124" rx="11" ry="5" fill="#fff"/><ellipse cx="111" cy="116" rx="13" ry="6" fill="#fff"/><ellipse cx="94" cy="118" rx="9" ry="5" fill="#eee"/><circle cx="122" cy="62" r="9" fill="#ddd"/><path d="M66 66c8 -6 14 4 22 -2M70 76c8 -5 12 3 20 -1" stroke="#bbb" stroke-width="3" fill="none"/><circle cx="100" cy="30" r="5" fill="#000"/>',
  },
  蝉佩: {
    outlineSvg:
      '<path d="M100 20C118 20 128 30 130 44C146 62 146 110 132 150C124 168 112 182 100 186C88 182 76 168 68 150C54 110 54 62 70 44C72 30 82 20 100 20Z"/>',
    reliefSvg:
      '<rect width="200" height="200" fill="#999"/><path d="M72 48C86 58 114 58 128 48" stroke="#222" stroke-width="4" fill="none"/><path d="M100 66C90 100 92 150 100 184M100 66C110 100 108 150 100 184" stroke="#222" stroke-width="3.5" fill="none"/><path d="M78 62C66 96 72 140 90 172M122 62C134 96 128 140 110 172M86 66C76 100 80 136 94 166M114 66C124 100 120 136 106 166" stroke="#444" stroke-width="2.4" fill="none"/><ellipse cx="76" cy="38" rx="8" ry="9" fill="#fff"/><ellipse cx="124" cy="38" rx="8" ry="9" fill="#fff"/><path d="M100 22V46M92 28L100 40L108 28" stroke="#333" stroke-width="3" fill="none"/>',
  },
  如意佩: {
    outlineSvg:
      '<path d="M100 60C104 36 124 26 144 34C168 42 176 70 162 90C152 104 134 104 126 98C132 114 122 130 112 140C106 150 104 164 100 172C96 164 94 150 88 140C78 130 68 114 74 98C66 104 48 104 38 90C24 70 32 42 56 34C76 26 96 36 100 60Z"/>',
    reliefSvg:
      '<rect width="200" height="200" fill="#aaa"/><path d="M100 70C106 48 122 38 140 44C160 52 164 72 152 84C142 92 128 84 132 72C136 64 146 68 144 74M100 70C94 48 78 38 60 44C40 52 36 72 48 84C58 92 72 84 68 72C64 64 54 68 56 74M100 74C112 88 114 108 100 128C86 108 88 88 100 74ZM100 128V160M86 116C88 128 94 138 100 144C106 138 112 128 114 116" stroke="#333" stroke-width="4.5" fill="none" stroke-linecap="round"/><circle cx="100" cy="98" r="6" fill="#fff"/>',
  },
}

/**
 * The outline's 200 units span -1 to 1 in the model, so one cell is 2 units or 0.02. The work
 * grows with the number of cells times the number of edge points.
 */
const GRID_SIZE = 100

/**
 * Returns a function that looks up the distance from a point to an outline. The distances are calculated once for a
 * grid of points.
 */
async function createOutlineDistance(outlineSvg: string): Promise<(x: number, z: number) => number> {
  const outlineMask = await renderMask(
    GRID_SIZE,
    GRID_SIZE,
    '0 0 200 200',
    `<g fill="#fff">${outlineSvg}</g>`,
  )
  const edgePoints: number[] = []
  for (let y = 0; y < GRID_SIZE - 1; y++) {
    for (let x = 0; x < GRID_SIZE - 1; x++) {
      // Subtracting 0.5 makes the values positive inside the outline and negative outside. The
      // edge is then placed between pixels by proportion: with 0.3 here and -0.1 on the right, it
      // lies 0.3 / 0.4 = 0.75 of the way across.
      const signedValue = outlineMask[y * GRID_SIZE + x] - 0.5
      const rightSignedValue = outlineMask[y * GRID_SIZE + x + 1] - 0.5
      const lowerSignedValue = outlineMask[(y + 1) * GRID_SIZE + x] - 0.5
      // the outline runs between two neighboring pixels if their values have different signs
      if (signedValue * rightSignedValue < 0)
        edgePoints.push(x + signedValue / (signedValue - rightSignedValue), y)
      if (signedValue * lowerSignedValue < 0)
        edgePoints.push(x, y + signedValue / (signedValue - lowerSignedValue))
    }
  }
  const distanceGrid = new Float32Array(GRID_SIZE * GRID_SIZE)
  for (let index = 0; index < distanceGrid.length; index++) {
    const x = index % GRID_SIZE
    const y = Math.floor(index / GRID_SIZE)
    // If there are no edge points, this value remains and gives a distance of about 632, far
    // beyond any form.
    let nearestSquaredDistance = 1e9
    for (let i = 0; i < edgePoints.length; i += 2)
      nearestSquaredDistance = Math.min(
        nearestSquaredDistance,
        (edgePoints[i] - x) ** 2 + (edgePoints[i + 1] - y) ** 2,
      )
    // Makes the distance negative inside and converts it from cells to model units: 5 cells become
    // 0.1.
    distanceGrid[index] =
      ((outlineMask[index] > 0.5 ? -1 : 1) * Math.sqrt(nearestSquaredDistance) * 2) / GRID_SIZE
  }
  return (x, z) => {
    // Pixel values belong to pixel centers, hence the shift by 0.5: x = 0 falls at 49.5, halfway
    // between columns 49 and 50. The upper limit of 98.999 keeps the neighbors at column + 1 and
    // row + 1 inside the grid. Points outside the square get the value at its border.
    const gridX = clamp((x + 1) * 0.5 * GRID_SIZE - 0.5, 0, GRID_SIZE - 1.001)
    const gridY = clamp((z + 1) * 0.5 * GRID_SIZE - 0.5, 0, GRID_SIZE - 1.001)
    const column = gridX | 0
    const row = gridY | 0
    const index = row * GRID_SIZE + column
    return mix(
      mix(distanceGrid[index], distanceGrid[index + 1], gridX - column),
      mix(distanceGrid[index + GRID_SIZE], distanceGrid[index + GRID_SIZE + 1], gridX - column),
      gridY - row,
    )
  }
}

/** Converts the distance to a flat outline into the distance to a disc that has this outline and rounded edges. */
function distanceToDisc(
  outlineDistance: number,
  y: number,
  halfHeight: number,
  cornerRadius: number,
): number {
  // Shrinks the shape by the corner radius and then grows it back by the same amount, which rounds
  // the edges. The disc stands on y = 0 and is 2 × halfHeight thick. With 0.08 and 0.055, a point
  // well inside the outline at y = 0.16 has an excess height of 0.055, so the result is 0: exactly
  // on the surface.
  const excessWidth = outlineDistance + cornerRadius
  const excessHeight = Math.abs(y - halfHeight) - halfHeight + cornerRadius
  return (
    Math.sqrt(Math.max(excessWidth, 0) ** 2 + Math.max(excessHeight, 0) ** 2) +
    Math.min(Math.max(excessWidth, excessHeight), 0) -
    cornerRadius
  )
}

/**
 * Describes a form in its own coordinates, before the rotation of the view.
 */
type JadeShape = Pick<Model, 'distanceAt' | 'radius' | 'height' | 'stepScale'> & {
  /**
   * This height changes the shading and the brightness but doesn't move the surface, so the
   * silhouette comes from distanceAt alone.
   */
  reliefHeightAt?: (x: number, y: number, z: number) => number
  /** How steeply the camera looks down, in radians. */
  pitch: number
  /** Whether the stone still has parts of its brown outer layer. */
  hasRind?: boolean
}

/**
 * Waits for the masks here, once, so that the returned functions can answer synchronously for
 * every point the renderer asks about.
 */
async function createShape(form: JadeForm, random: SeededRandom, width: number): Promise<JadeShape> {
  const carving = flatCarvingByForm[form]
  if (carving) {
    // The relief doesn't need more pixels than the picture has, and 600 limits the work for large
    // pictures.
    const mapSize = Math.min(600, width)
    // The blur turns hard edges between grays into slopes, which the shading needs because it
    // compares heights at nearby points.
    const [getOutlineDistance, reliefMap] = await Promise.all([
      createOutlineDistance(carving.outlineSvg),
      renderMask(
        mapSize,
        mapSize,
        '0 0 200 200',
        `<filter id="soft"><feGaussianBlur stdDeviation=".9"/></filter><g filter="url(#soft)">${carving.reliefSvg}</g>`,
      ),
    ])
    return {
      radius: 0.95,
      height: 0.16,
      pitch: 1.28,
      distanceAt: (x, y, z) => distanceToDisc(getOutlineDistance(x, z), y, 0.08, 0.055),
      // Takes the nearest pixel. The limit 0.999 keeps the index in range: 0.999 × 600 rounds down
      // to 599.
      reliefHeightAt: (x, _, z) =>
        reliefMap[
          Math.floor(clamp((z + 1) / 2, 0, 0.999) * mapSize) * mapSize +
            Math.floor(clamp((x + 1) / 2, 0, 0.999) * mapSize)
        ],
    }
  }
  if (form === '玉璧') {
    return {
      radius: 0.96,
      height: 0.13,
      pitch: 1.16,
      distanceAt: (x, y, z) => {
        const axisDistance = Math.sqrt(x * x + z * z)
        // The larger of the two distances is negative just between the hole and the rim. At 0.5
        // from the axis it is max(-0.4, -0.23) = -0.23, the distance to the hole.
        return distanceToDisc(Math.max(axisDistance - 0.9, 0.27 - axisDistance), y, 0.065, 0.025)
      },
      reliefHeightAt: (x, _, z) => {
        const axisDistance = Math.sqrt(x * x + z * z)
        // Leaves smooth raised bands along the rim and the hole, with grains in between.
        if (axisDistance > 0.82 || axisDistance < 0.35) return 0.85
        const ringIndex = Math.floor(axisDistance / 0.09)
        // The factor is close to 2π, so grains are about as far apart around a ring as the rings
        // are from each other. At 0.5 from the axis, ring 5 has 32 grains. The count must be
        // whole, or the pattern would break where the angle jumps from π to -π.
        const grainCount = Math.round(ringIndex * 6.4)
        // Half a step per ring staggers the grains of neighboring rings.
        const grainPosition = (Math.atan2(x, z) / (2 * Math.PI)) * grainCount + ringIndex * 0.5
        const grainDistance = Math.hypot(
          (grainPosition - Math.floor(grainPosition) - 0.5) * 0.09,
          axisDistance - (ringIndex + 0.5) * 0.09,
        )
        // The limits are in falling order, so the height is 1 near the center of a grain and sinks
        // to 0.25 at a distance of 0.038.
        return 0.25 + 0.75 * smoothstep(0.038, 0.012, grainDistance)
      },
    }
  }
  if (form === '平安扣') {
    return {
      radius: 0.8,
      height: 0.3,
      pitch: 0.98,
      // The corner radius of 0.12 almost equals the half height of 0.14, so the ring has a nearly
      // round profile instead of flat faces.
      distanceAt: (x, y, z) => {
        const axisDistance = Math.sqrt(x * x + z * z)
        return distanceToDisc(Math.max(axisDistance - 0.74, 0.15 - axisDistance), y, 0.14, 0.12)
      },
    }
  }
  if (form === '手镯') {
    return {
      radius: 0.95,
      height: 0.26,
      pitch: 0.72,
      // The distance to a circle of radius 0.8 at y = 0.12, less the thickness of 0.12, gives a
      // round ring that rests on the ground.
      distanceAt: (x, y, z) => Math.hypot(Math.sqrt(x * x + z * z) - 0.8, y - 0.12) - 0.12,
    }
  }
  if (form === '玉玺') {
    return {
      radius: 0.72,
      height: 1.25,
      pitch: 0.3,
      distanceAt(x, y, z) {
        // Turns the seal by about 30 degrees so that a corner faces the viewer. The squares add up
        // to 0.99, close enough to 1 to leave the distances almost unchanged.
        const cos = 0.86
        const sin = 0.5
        const localX = x * cos - z * sin
        const localZ = x * sin + z * cos
        const baseDistance = Math.min(
          distanceToBox(localX, y - 0.32, localZ, 0.48, 0.32, 0.48, 0.04),
          distanceToBox(localX, y - 0.67, localZ, 0.42, 0.05, 0.42, 0.03),
        )
        // Below this height the shapes of the beast are skipped to save time, and 0.9 - y takes
        // the place of their distance.
        if (y < 0.5) return Math.min(baseDistance, 0.2 + 0.7 - y)
        // The beast grows from this body by smooth unions. Their last argument sets how softly a
        // part melts into the rest, so it is large for the head and small for thin parts.
        let beastDistance = distanceToEllipsoid(localX, y - 0.86, localZ, 0.34, 0.17, 0.2)
        beastDistance = smoothUnion(
          beastDistance,
          distanceToEllipsoid(localX - 0.3, y - 1, localZ, 0.17, 0.15, 0.15),
          0.12,
        )
        beastDistance = smoothUnion(
          beastDistance,
          distanceToEllipsoid(localX - 0.44, y - 0.94, localZ, 0.1, 0.07, 0.1),
          0.06,
        )
        // Mirrors the paired parts by flipping the sign of z.
        for (const side of [-1, 1]) {
          beastDistance = smoothUnion(
            beastDistance,
            distanceToCapsule(
              localX,
              y,
              localZ,
              [0.22, 0.86, 0.17 * side],
              [0.34, 0.72, 0.22 * side],
              0.07,
              0.05,
            ),
            0.05,
          )
          beastDistance = smoothUnion(
            beastDistance,
            distanceToCapsule(
              localX,
              y,
              localZ,
              [-0.2, 0.86, 0.17 * side],
              [-0.12, 0.72, 0.24 * side],
              0.085,
              0.05,
            ),
            0.05,
          )
          beastDistance = smoothUnion(
            beastDistance,
            distanceToCapsule(
              localX,
              y,
              localZ,
              [0.24, 1.1, 0.08 * side],
              [0.14, 1.2, 0.1 * side],
              0.035,
              0.015,
            ),
            0.03,
          )
        }
        // The tail leans to one side, so it stays out of the mirrored loop.
        beastDistance = smoothUnion(
          beastDistance,
          distanceToCapsule(localX, y, localZ, [-0.3, 0.88, 0], [-0.38, 1.08, 0.06], 0.06, 0.03),
          0.06,
        )
        // A plain minimum keeps a sharp crease where the beast stands on the base.
        return Math.min(baseDistance, beastDistance)
      },
    }
  }
  // the remaining form is a boulder with a landscape carved into its front
  const noiseOffset = random.next()
  // The mask has about the same 5:3 proportions as the view box and as the area on the stone to
  // which it is applied.
  const landscapeRelief = await renderMask(500, 300, '0 0 167 100', createLandscape(random).svg)
  return {
    radius: 0.86,
    height: 1.1,
    pitch: 0.16,
    stepScale: 0.6,
    hasRind: true,
    // Projects the landscape straight from the front, so z plays no part. Rows run down while y
    // runs up, hence 1.05 - y: the point (0, 0.55) reads about row 150 and column 250. Brighter
    // ink is cut deeper, with heights from 0.85 down to 0.25.
    reliefHeightAt: (x, y) =>
      0.85 -
      0.6 *
        landscapeRelief[
          Math.floor(clamp(1.05 - y, 0, 0.999) * 300) * 500 +
            Math.floor(clamp((x + 0.85) / 1.7, 0, 0.999) * 500)
        ],
    distanceAt(x, y, z) {
      // Shifts the shape sideways with height so that the boulder leans. At y = 1 its center has
      // moved by 0.08.
      const slantedX = x - (y - 0.5) * 0.16
      let boulderDistance = distanceToEllipsoid(slantedX, y - 0.5, z, 0.82, 0.56, 0.42)
      // Far from the stone, the noise is skipped. The 0.14 is a margin for the second ellipsoid
      // and the terraces, which can bring the surface closer than the first ellipsoid alone.
      if (boulderDistance > 0.35) return boulderDistance - 0.14
      boulderDistance = smoothUnion(
        boulderDistance,
        distanceToEllipsoid(slantedX + 0.12, y - 0.84, z, 0.42, 0.4, 0.3),
        0.18,
      )
      // The noise and the terraces make the result an approximate distance, and this is the one
      // form that sets a stepScale.
      const broadNoise = noise(x * 0.16 + noiseOffset, y * 0.22 + z * 0.12)
      const terrace = Math.sin((y + 0.35 * broadNoise + 0.12 * x) * 17)
      // The terraces push the surface out by up to 0.022, on the front and slightly past the
      // middle. The maximum with -y cuts the stone flat at the ground, because the lower ellipsoid
      // reaches down to -0.06.
      return Math.max(
        boulderDistance +
          0.16 * broadNoise -
          (z > -0.1 ? 0.022 * smoothstep(-0.3, 0.5, terrace) : 0) +
          0.02 * noise(x * 0.5, y * 0.5 + z * 0.3),
        -y,
      )
    },
  }
}

/**
 * The order matters: drawJade picks one of the last two by index for dark stones, which would
 * hardly stand out against the first.
 */
const studioSetups: Pick<StudioSetup, 'floorColor' | 'wallColor'>[] = [
  { floorColor: [92, 88, 84], wallColor: [74, 71, 68] },
  { floorColor: [190, 180, 164], wallColor: [168, 158, 143] },
  { floorColor: [132, 138, 138], wallColor: [110, 116, 117] },
]

export async function drawJade(
  seed: number,
  viewIndex: number,
  width: number,
  camera: CameraOptions = {},
): Promise<Picture> {
  const { form, stone } = getJadeSubject(seed)
  // The key leaves out the view and the width, so neither affects the random choices.
  const random = new SeededRandom(`jade-${seed}`)
  const { reliefHeightAt, pitch, stepScale, hasRind, ...shape } = await createShape(form, random, width)
  const [bodyColor, veinColor, rindColor] = colorsByStone[stone]
  const noiseOffset = random.next()
  const isDarkStone = stone === '墨玉' || stone === '碧玉'
  const studioSetup = isDarkStone ? studioSetups[1 + (seed % 2)] : random.pick(studioSetups)
  // Small turns in radians that repeat after five views.
  const viewRotation = [0, 0.1, 0.5, 0.9, 0.25][viewIndex % 5]
  const cos = Math.cos(viewRotation + (camera.rotation ?? 0))
  const sin = Math.sin(viewRotation + (camera.rotation ?? 0))

  // The close-up depends on viewIndex being exactly 1, while the rotation repeats: index 6 has the
  // same turn but shows the whole object.
  return renderModel(
    {
      ...shape,
      stepScale,
      // Turns the point instead of the form, which gives the same picture. materialAt has to use
      // the same rotation, or the colors and the relief would slide over the surface.
      distanceAt: (x, y, z) => shape.distanceAt(x * cos - z * sin, y, x * sin + z * cos),
      materialAt(worldX, y, worldZ, normal) {
        const x = worldX * cos - worldZ * sin
        const z = worldX * sin + worldZ * cos
        // Tilts the normals on the front of the boulder by the slope of the landscape, so that
        // light catches its edges.
        if (reliefHeightAt && hasRind && normal[2] > 0.1) {
          // About two pixels of the landscape mask, so the samples on both sides read different
          // pixels.
          const sampleOffset = 0.007
          normal[0] -= (reliefHeightAt(x + sampleOffset, y, z) - reliefHeightAt(x - sampleOffset, y, z)) * 0.7
          normal[1] -= (reliefHeightAt(x, y + sampleOffset, z) - reliefHeightAt(x, y - sampleOffset, z)) * 0.7
          const normalLength = Math.hypot(...normal)
          for (let i = 0; i < 3; i++) normal[i] /= normalLength
        } else if (reliefHeightAt && normal[1] > 0.5) {
          const sampleOffset = 0.008
          const slopeX =
            (reliefHeightAt(x + sampleOffset, y, z) - reliefHeightAt(x - sampleOffset, y, z)) * 0.85
          const slopeZ =
            (reliefHeightAt(x, y, z + sampleOffset) - reliefHeightAt(x, y, z - sampleOffset)) * 0.85
          // The slopes were measured in the coordinates of the form, while the normal is in those
          // of the world. This undoes the rotation before they are combined.
          normal[0] -= slopeX * cos + slopeZ * sin
          normal[2] -= -slopeX * sin + slopeZ * cos
          // The array passed in is changed in place, so it must be brought back to length 1.
          const normalLength = Math.hypot(...normal)
          for (let i = 0; i < 3; i++) normal[i] /= normalLength
        }
        const softNoise = noise(x * 0.33 + noiseOffset, z * 0.33 + y * 0.2)
        const fineNoise = noise(x * 0.9 + noiseOffset, z * 0.8 + y * 0.5)
        // The boulder gets wide patches of rind with up to 80% of its color. Other forms get faint
        // stains of up to 55%, and just where the soft noise is highest.
        const rindAmount = hasRind
          ? smoothstep(0.56, 0.72, noise(x * 0.3 + noiseOffset, y * 0.3 + 0.5)) * 0.8
          : smoothstep(0.8, 0.97, softNoise) * 0.55
        const color: Color = [0, 0, 0]
        // A vein share of 0.7 between 232 and 246 gives 241.8. The relief then scales the color,
        // from 0.8 at height 0 to 1.04 at height 1, so deep cuts look darker.
        for (let i = 0; i < 3; i++)
          color[i] =
            mix(
              mix(
                bodyColor[i],
                veinColor[i],
                smoothstep(0.35, 0.8, softNoise) * 0.7 + (fineNoise - 0.5) * 0.25,
              ),
              rindColor[i],
              rindAmount,
            ) * (reliefHeightAt ? 0.8 + 0.24 * reliefHeightAt(x, y, z) : 1)
        return { color, gloss: 0.62, glow: isDarkStone ? 0.06 : 0.17 }
      },
    },
    width,
    width,
    {
      ...studioSetup,
      pitch,
      objectSize: pitch > 0.5 ? 0.72 : 0.7,
      ...(viewIndex === 1 ? { closeUp: { x: 0.1, y: shape.height * 0.5, zoom: 2 } } : {}),
    },
    camera,
  )
}
