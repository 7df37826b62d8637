/*
 * Renders a porcelain vessel as a picture from a form, a glaze and a seed. The profile of the form
 * becomes a lathe body, and the renderer receives two callbacks, one for the distance to the
 * surface and one for the material at a point. For painted glazes, ornaments are first rendered to
 * flat masks, in which the material callback then looks up the strength of the paint. Monochrome
 * glazes are colored from height and noise instead. One seeded generator feeds the random choices
 * in a fixed order, so inserting or moving a draw changes the pictures of existing seeds.
 */
import { clamp, noise, mix, smoothstep } from './noise'
import * as ornament from './ornament'
import type { Ornament } from './ornament'
import { renderMask, type Picture } from './picture'
import { SeededRandom } from './random'
import {
  renderModel,
  type CameraOptions,
  createLatheBody,
  type Color,
  type Profile,
  type StudioSetup,
  type LatheBody,
} from './studio'
import { getPorcelainSubject, type Glaze, type VesselForm } from './subjects'

interface VesselShape {
  /** Outline of the outer wall, from the foot to the rim. */
  profile: Profile
  wallThickness?: number
  /** Upper end of each decorated band, as a position along the profile from 0 (foot) to 1 (rim). */
  bands: [foot: number, body: number, shoulder: number, neck: number]
}

/**
 * Each profile point is a radius followed by a height, so 梅瓶 is widest (0.68) at height 1.58.
 * Vessels lower than 1 are seen from a steeper angle in drawVessel. The band ends of 盘 are
 * fractions of the radius, not of the profile, because it is painted on the inside.
 */
const shapeByForm: Record<VesselForm, VesselShape> = {
  梅瓶: {
    profile: [
      [0.36, 0],
      [0.37, 0.1],
      [0.4, 0.4],
      [0.52, 0.9],
      [0.66, 1.35],
      [0.68, 1.58],
      [0.56, 1.78],
      [0.3, 1.88],
      [0.17, 1.93],
      [0.16, 2.02],
      [0.21, 2.08],
    ],
    bands: [0.22, 0.66, 0.84, 0.9],
  },
  玉壶春瓶: {
    profile: [
      [0.36, 0],
      [0.34, 0.08],
      [0.5, 0.22],
      [0.62, 0.48],
      [0.6, 0.74],
      [0.42, 1.05],
      [0.24, 1.35],
      [0.17, 1.6],
      [0.19, 1.8],
      [0.32, 2],
    ],
    wallThickness: 0.028,
    bands: [0.16, 0.56, 0.68, 0.97],
  },
  天球瓶: {
    profile: [
      [0.4, 0],
      [0.42, 0.05],
      [0.66, 0.28],
      [0.8, 0.62],
      [0.76, 0.98],
      [0.54, 1.25],
      [0.3, 1.38],
      [0.235, 1.5],
      [0.24, 1.8],
      [0.26, 2.1],
    ],
    bands: [0.1, 0.58, 0.7, 0.98],
  },
  赏瓶: {
    profile: [
      [0.42, 0],
      [0.4, 0.1],
      [0.58, 0.28],
      [0.66, 0.54],
      [0.58, 0.82],
      [0.36, 1.02],
      [0.24, 1.14],
      [0.21, 1.4],
      [0.23, 1.75],
      [0.33, 2.08],
    ],
    bands: [0.17, 0.52, 0.64, 0.97],
  },
  葫芦瓶: {
    profile: [
      [0.38, 0],
      [0.37, 0.06],
      [0.56, 0.24],
      [0.66, 0.55],
      [0.58, 0.88],
      [0.36, 1.08],
      [0.3, 1.16],
      [0.4, 1.3],
      [0.45, 1.5],
      [0.37, 1.72],
      [0.2, 1.88],
      [0.17, 2],
    ],
    bands: [0.1, 0.48, 0.56, 0.94],
  },
  碗: {
    profile: [
      [0.34, 0],
      [0.34, 0.11],
      [0.46, 0.14],
      [0.74, 0.36],
      [0.9, 0.66],
      [0.97, 0.92],
    ],
    wallThickness: 0.034,
    bands: [0.16, 0.86, 0.9, 0.915],
  },
  棒槌瓶: {
    profile: [
      [0.38, 0],
      [0.4, 0.05],
      [0.42, 0.6],
      [0.44, 1.24],
      [0.43, 1.36],
      [0.3, 1.46],
      [0.2, 1.54],
      [0.2, 1.86],
      [0.29, 1.94],
      [0.29, 2.06],
    ],
    bands: [0.06, 0.56, 0.68, 0.95],
  },
  罐: {
    profile: [
      [0.44, 0],
      [0.45, 0.06],
      [0.56, 0.34],
      [0.74, 0.76],
      [0.78, 1.02],
      [0.62, 1.24],
      [0.4, 1.32],
      [0.38, 1.42],
      [0.41, 1.46],
    ],
    bands: [0.2, 0.68, 0.88, 0.98],
  },
  花觚: {
    profile: [
      [0.42, 0],
      [0.43, 0.08],
      [0.3, 0.36],
      [0.25, 0.66],
      [0.34, 0.78],
      [0.37, 0.94],
      [0.33, 1.08],
      [0.25, 1.2],
      [0.28, 1.6],
      [0.4, 1.9],
      [0.56, 2.1],
    ],
    bands: [0.3, 0.5, 0.56, 0.97],
  },
  盘: {
    profile: [
      [0.5, 0],
      [0.5, 0.07],
      [0.6, 0.09],
      [0.92, 0.17],
      [1.16, 0.3],
    ],
    wallThickness: 0.03,
    bands: [0.42, 0.84, 0.88, 0.895],
  },
  杯: {
    profile: [
      [0.24, 0],
      [0.24, 0.1],
      [0.36, 0.14],
      [0.52, 0.34],
      [0.58, 0.64],
      [0.64, 0.88],
    ],
    wallThickness: 0.026,
    bands: [0.16, 0.86, 0.9, 0.915],
  },
  笔筒: {
    profile: [
      [0.6, 0],
      [0.62, 0.03],
      [0.62, 0.7],
      [0.62, 1.36],
      [0.6, 1.4],
    ],
    wallThickness: 0.05,
    bands: [0.07, 0.87, 0.91, 0.925],
  },
}

interface Band {
  /** The band lies between these positions along the profile, from 0 (foot) to 1 (rim). */
  start: number
  end: number
  /** How often the pattern repeats around the vessel. */
  repeats: number
  /** Size of `pattern` in pixels. */
  columns: number
  /**
   * Row 0 is the upper edge of the band, at `end`, and the last row lies at `start`.
   */
  rows: number
  /** Strength of the paint in each pixel of the pattern, from 0 to 1. */
  pattern: Float32Array
}

/**
 * Lays out the bands from foot to rim and renders one repeat of each ornament as a mask. The
 * result depends on the size of the body, because the number of repeats is chosen to keep the
 * ornaments close to their own proportions.
 */
async function paintBands(
  shape: VesselShape,
  body: LatheBody,
  mainOrnament: Ornament,
  pixelsPerUnit: number,
  isDish: boolean,
): Promise<Band[]> {
  const [footEnd, bodyEnd, shoulderEnd, neckEnd] = shape.bands
  // Small gaps between the entries leave bare glaze between the bands. Entries can come out empty
  // or reversed: for 碗 the cloud collar would run from 0.915 to 0.9 and the banana leaves from
  // 0.91 to 0.915, and the filter below drops both.
  const bandLayout: [number, number, Ornament][] = [
    [0.012, 0.022, ornament.plainStripe],
    [0.03, footEnd, ornament.lotusPanels],
    [footEnd + 0.005, bodyEnd, mainOrnament],
    [bodyEnd + 0.008, bodyEnd + 0.05, ornament.keyFret],
    [bodyEnd + 0.055, shoulderEnd, ornament.cloudCollar],
    [shoulderEnd + 0.01, neckEnd, ornament.bananaLeaves],
    [neckEnd + 0.004, neckEnd + 0.02, ornament.plainStripe],
  ]
  // Finds the outer radius at a band position by stepping, first upwards until the profile
  // position is reached, then inwards until the point is no longer outside the body. Coming from
  // outside makes it meet the outer wall and not the inner one. The coarse steps suffice because
  // the result only serves to choose a whole number of repeats.
  const radiusAt = (bandPosition: number) => {
    if (isDish) return bandPosition * body.radius
    let y = 0
    while (y < body.height && body.profilePositionAt(y) < bandPosition) y += 0.02
    let radius = body.radius
    while (radius > 0.05 && body.distanceAt(radius, y) > 0) radius -= 0.01
    return radius
  }
  // Bands not taller than 0.008 of the profile are dropped before anything is rendered, which also
  // removes those whose end lies below their start.
  return Promise.all(
    bandLayout
      .filter(([start, end]) => end - start > 0.008)
      .map(async ([start, end, { width, svg }]) => {
        // Converts the height from a fraction to model units, measured along the radius for a dish
        // and along the wall for the other forms.
        const height = (end - start) * (isDish ? body.radius : body.profileLength)
        // Ornaments are 100 units high, so one repeat is height * width / 100 wide. The count is
        // rounded so that the pattern closes around the vessel without a cut. With height 0.5,
        // width 200 and radius 0.6, the circumference of 3.77 holds 4 repeats, each squeezed from
        // 1 to 0.94.
        const repeats = Math.max(
          2,
          Math.round((2 * Math.PI * radiusAt((start + end) / 2)) / ((height * width) / 100)),
        )
        // The lower limit keeps narrow bands readable in small pictures, and paintStrengthAt needs
        // at least two rows to blend between.
        const rows = Math.max(8, Math.round(height * pixelsPerUnit))
        const columns = Math.max(8, Math.round((rows * width) / 100))
        return {
          start,
          end,
          repeats,
          columns,
          rows,
          pattern: await renderMask(columns, rows, `0 0 ${width} 100`, svg),
        }
      }),
  )
}

/**
 * Reads the mask with bilinear interpolation, so that the paint has no visible pixel steps. The
 * caller must have checked that the position lies within the band.
 */
function paintStrengthAt(
  { start, end, repeats, columns, rows, pattern }: Band,
  bandPosition: number,
  turnFraction: number,
): number {
  const patternPosition = turnFraction * repeats
  // Subtracting the floor wraps negative turns as well: -0.25 becomes 0.75 of a repeat.
  const patternX = (patternPosition - Math.floor(patternPosition)) * columns
  // Flips the direction, because positions grow upwards and rows downwards. The upper limit keeps
  // the row below within the mask: with 20 rows, the lower edge of the band gives 19.5, which is
  // cut to 18.999, so rows 18 and 19 are blended.
  const patternY = clamp((1 - (bandPosition - start) / (end - start)) * rows - 0.5, 0, rows - 1.001)
  const leftColumn = patternX | 0
  const upperRow = patternY | 0
  // The column after the last one is the first, which joins neighboring repeats without a seam.
  const rightColumn = (leftColumn + 1) % columns
  const upperStrength = mix(
    pattern[upperRow * columns + leftColumn],
    pattern[upperRow * columns + rightColumn],
    patternX - leftColumn,
  )
  const lowerStrength = mix(
    pattern[(upperRow + 1) * columns + leftColumn],
    pattern[(upperRow + 1) * columns + rightColumn],
    patternX - leftColumn,
  )
  return mix(upperStrength, lowerStrength, patternY - upperRow)
}

const blendColors = (from: Color, to: Color, fraction: number): Color => [
  mix(from[0], to[0], fraction),
  mix(from[1], to[1], fraction),
  mix(from[2], to[2], fraction),
]

/** Colors of a painted vessel: the glaze, thin paint (`washColor`) and thick paint (`outlineColor`). */
interface Palette {
  glazeColor: Color
  washColor: Color
  outlineColor: Color
  /** Colors between which the thin paint alternates. If missing, all thin paint has the color `washColor`. */
  enamelColors?: Color[]
}
const cobaltPalette: Palette = {
  glazeColor: [226, 232, 232],
  washColor: [92, 122, 184],
  outlineColor: [22, 38, 108],
}
const copperPalette: Palette = {
  glazeColor: [230, 228, 220],
  washColor: [196, 112, 104],
  outlineColor: [126, 26, 30],
}
const greenPalette: Palette = {
  glazeColor: [236, 190, 58],
  washColor: [92, 150, 76],
  outlineColor: [24, 84, 48],
}

/** Glazes that only appear on the backs of art cards. */
type CardGlaze = '三彩' | '斗彩' | '珐琅彩' | '粉彩轧道'
/** Glazes of single artworks: a bowl mended with gold, and a dish in the shape of a begonia flower. */
type SpecialGlaze = '金缮' | '粉彩花鸟'

/**
 * The order matters, because drawVessel steps through this list by position on the vessel. Glazes
 * that have such a list take their thin paint from it and not from `washColor`.
 */
const enamelColors: Color[] = [
  [206, 74, 58],
  [86, 146, 96],
  [232, 178, 66],
  [112, 92, 160],
]

/**
 * The ornaments come from functions, so that those with random parts are created anew for each
 * vessel from its own generator. drawVessel looks at the monochrome glazes first when it colors a
 * point, so a name should stand in just one of the two tables.
 */
const paintedGlazeByName: Partial<
  Record<Glaze | CardGlaze | SpecialGlaze, [Palette, (random: SeededRandom) => Ornament]>
> = {
  青花缠枝莲纹: [cobaltPalette, () => ornament.createScrollingFlowers('lotus')],
  青花牡丹纹: [cobaltPalette, () => ornament.createScrollingFlowers('peony')],
  青花海水江崖纹: [cobaltPalette, () => ornament.waves],
  青花冰梅纹: [cobaltPalette, ornament.createIceAndPlum],
  青花山水图: [cobaltPalette, ornament.createLandscape],
  青花鱼藻纹: [cobaltPalette, ornament.createFishAndWeed],
  釉里红缠枝花卉纹: [copperPalette, () => ornament.createScrollingFlowers('peony')],
  黄地绿彩花卉纹: [greenPalette, () => ornament.createScrollingFlowers('lotus')],
  斗彩: [
    { ...cobaltPalette, glazeColor: [240, 238, 228], enamelColors },
    () => ornament.createScrollingFlowers('lotus'),
  ],
  珐琅彩: [
    { glazeColor: [238, 194, 74], washColor: enamelColors[0], outlineColor: [92, 44, 40], enamelColors },
    () => ornament.createScrollingFlowers('peony'),
  ],
  粉彩花鸟: [
    {
      glazeColor: [244, 241, 232],
      washColor: [232, 158, 166],
      outlineColor: [150, 52, 78],
      enamelColors: [
        [234, 150, 164],
        [122, 176, 128],
        [236, 190, 92],
        [120, 160, 200],
      ],
    },
    ornament.createFlowersAndBirds,
  ],
  粉彩轧道: [
    {
      glazeColor: [204, 88, 112],
      washColor: [244, 206, 196],
      outlineColor: [128, 28, 58],
      enamelColors: [
        [250, 226, 206],
        [150, 188, 140],
      ],
    },
    () => ornament.createScrollingFlowers('peony'),
  ],
}

/**
 * Glazes without painting. The glaze is thin at the edges of a vessel, so it has another color there (`edgeColor`).
 * Some glazes have irregular patches (`patchColor`) or fine cracks (`crackStrength`, from 0 to 1).
 */
const monochromeGlazeByName: Partial<
  Record<
    Glaze | CardGlaze | SpecialGlaze,
    { mainColor: Color; edgeColor: Color; crackStrength?: number; patchColor?: Color; gloss: number }
  >
> = {
  天青釉: { mainColor: [158, 190, 186], edgeColor: [198, 206, 192], crackStrength: 0.2, gloss: 0.55 },
  粉青釉: { mainColor: [142, 178, 150], edgeColor: [196, 208, 182], gloss: 0.75 },
  祭红釉: { mainColor: [128, 18, 22], edgeColor: [206, 150, 132], gloss: 1 },
  霁蓝釉: { mainColor: [22, 34, 98], edgeColor: [150, 160, 186], gloss: 1 },
  钧釉玫瑰紫: {
    mainColor: [110, 62, 112],
    edgeColor: [186, 168, 140],
    patchColor: [128, 162, 196],
    gloss: 0.9,
  },
  甜白釉: { mainColor: [232, 230, 220], edgeColor: [240, 238, 230], gloss: 0.9 },
  金缮: { mainColor: [196, 202, 190], edgeColor: [222, 220, 206], crackStrength: 0.12, gloss: 0.7 },
  三彩: { mainColor: [190, 116, 34], edgeColor: [236, 216, 168], patchColor: [62, 110, 52], gloss: 0.95 },
  茶叶末釉: { mainColor: [92, 88, 46], edgeColor: [138, 112, 62], patchColor: [116, 110, 56], gloss: 0.5 },
}

/**
 * Floor and wall colors are picked as a pair. Changing the length of this list can change the
 * studio of existing seeds.
 */
const studioSetups: Pick<StudioSetup, 'floorColor' | 'wallColor'>[] = [
  { floorColor: [214, 209, 201], wallColor: [196, 190, 181] },
  { floorColor: [196, 199, 200], wallColor: [168, 173, 176] },
  { floorColor: [222, 214, 200], wallColor: [208, 197, 180] },
  { floorColor: [152, 150, 148], wallColor: [112, 111, 110] },
]

/**
 * The seed decides both the subject and, within drawVessel, the details of its decoration.
 * `viewIndex` changes the view and not the vessel.
 */
export function drawPorcelain(
  seed: number,
  viewIndex: number,
  width: number,
  camera?: CameraOptions,
): Promise<Picture> {
  const { form, glaze } = getPorcelainSubject(seed)
  return drawVessel(form, glaze, seed, viewIndex, width, camera)
}

/**
 * Centers of the shards of a broken bowl. Each point of the bowl belongs to the shard with the nearest center, so the
 * cracks run where two centers are equally near.
 */
const shardCenters = [
  [0.06, 0.2],
  [0.21, 0.62],
  [0.34, 0.16],
  [0.5, 0.55],
  [0.62, 0.1],
  [0.74, 0.6],
  [0.9, 0.42],
]
/**
 * Compares the distances to the two nearest shard centers and reports a crack where they differ by
 * less than 0.03. Height counts as y times 1.1 and a full turn as 3.4, so that both are of similar
 * scale.
 */
function isOnCrack(turnFraction: number, y: number): boolean {
  let [nearestDistance, secondNearestDistance] = [9, 9]
  for (const [shardTurnFraction, shardY] of shardCenters) {
    const turnOffset = turnFraction - shardTurnFraction
    // Subtracting the rounded offset takes the shorter way around the bowl. From 0.97 to the
    // center at 0.06 the offset is 0.91, which becomes -0.09.
    const shardDistance = Math.hypot((turnOffset - Math.round(turnOffset)) * 3.4, (y - shardY) * 1.1)
    // The former nearest distance has to move to second place, otherwise the gap between the two
    // would be wrong after a nearer center is found.
    if (shardDistance < nearestDistance)
      [nearestDistance, secondNearestDistance] = [shardDistance, nearestDistance]
    else if (shardDistance < secondNearestDistance) secondNearestDistance = shardDistance
  }
  return secondNearestDistance - nearestDistance < 0.03
}

export const drawBegoniaDish = (seed: number, viewIndex: number, width: number, camera?: CameraOptions) =>
  drawVessel('盘', '粉彩花鸟', seed, viewIndex, width, camera)

export const drawMendedBowl = (seed: number, viewIndex: number, width: number, camera?: CameraOptions) =>
  drawVessel('碗', '金缮', seed, viewIndex, width, camera)

export async function drawVessel(
  form: VesselForm,
  glaze: Glaze | CardGlaze | SpecialGlaze,
  seed: number,
  viewIndex: number,
  width: number,
  camera: CameraOptions = {},
): Promise<Picture> {
  // The draws are the studio, the rotation, whatever the ornament needs, and the noise offset.
  // None of them depends on `viewIndex`, so all views of a seed show the same vessel.
  const random = new SeededRandom(`porcelain-${seed}`)
  const shape = shapeByForm[form]
  const latheBody = createLatheBody(shape.profile, shape.wallThickness)
  const isDish = form === '盘'
  // The spread creates a new object, so the changes to pitch and close-up below do not reach the
  // shared list of studios.
  const studioSetup: StudioSetup = {
    ...random.pick(studioSetups),
    pitch: latheBody.height < 1 ? 0.42 : 0.13,
    objectSize: form === '笔筒' ? 0.62 : latheBody.height < 1 ? 0.72 : 0.8,
  }
  // Has to come before the pitch is raised for view 3, which adds to this value and gives 1.05 for
  // a dish.
  if (isDish) studioSetup.pitch = 0.75
  // Measured in full turns, whereas the rotation of the camera comes in radians. It is added to
  // the turn fraction in `materialAt` and so shifts the decoration around the body. `viewIndex`
  // must be a whole number from 0 up, as it selects from this list.
  const rotation =
    random.next() + [0, 0.03, 0.5, 0.25, 0.75][viewIndex % 5] + (camera.rotation ?? 0) / (2 * Math.PI)
  if (viewIndex === 1) studioSetup.closeUp = { x: 0.05, y: latheBody.height * 0.62, zoom: 2.4 }
  if (viewIndex === 3) studioSetup.pitch += 0.3

  const paintedGlaze = paintedGlazeByName[glaze]
  const monochromeGlaze = monochromeGlazeByName[glaze]
  // The mask resolution follows the size of the vessel in the picture. At width 600 and height
  // 2.08 there are 600 / (2.08 / 0.78) = 225 pixels per unit, and 540 in the close-up, which must
  // therefore be set before this point.
  const bands = paintedGlaze
    ? await paintBands(
        shape,
        latheBody,
        paintedGlaze[1](random),
        (width / (Math.max(latheBody.height, latheBody.radius) / 0.78)) * (studioSetup.closeUp?.zoom ?? 1),
        isDish,
      )
    : []
  const palette = paintedGlaze?.[0] ?? cobaltPalette
  const noiseOffset = random.next()

  // The lathe body knows only a distance from the axis and a height. For the begonia dish that
  // distance is divided by 0.95 to 1.035 depending on the direction, which moves the rim outwards
  // in four places per turn.
  const axisDistanceAt = (x: number, z: number) => Math.sqrt(x * x + z * z)
  // the begonia dish has four lobes, so its rim is not equally far from the axis everywhere
  const scaledAxisDistanceAt =
    glaze === '粉彩花鸟'
      ? (x: number, z: number) =>
          axisDistanceAt(x, z) / (1 + 0.085 * Math.abs(Math.cos(2 * Math.atan2(x, z) + 0.6)) - 0.05)
      : axisDistanceAt
  return renderModel(
    {
      radius: latheBody.radius,
      height: latheBody.height,
      distanceAt: (x, y, z) => latheBody.distanceAt(scaledAxisDistanceAt(x, z), y),
      materialAt(x, y, z) {
        // Must be the same distance as in `distanceAt`, so that the painted circles follow the
        // lobes of the rim.
        const radius = scaledAxisDistanceAt(x, z)
        const turnFraction = Math.atan2(x, z) / (2 * Math.PI) + rotation
        // With the larger bound first, the value falls with height: 1 up to 0.02 and 0 from 0.035.
        // This leaves a ring of bare clay at the foot.
        const unglazedFraction = smoothstep(0.035, 0.02, y)
        if (monochromeGlaze) {
          // The noise shifts the position slightly, which makes the gold seams waver. Returning
          // here keeps the glaze effects below from covering the gold.
          if (glaze === '金缮' && isOnCrack(turnFraction + 0.012 * noise(turnFraction * 4, y * 2), y))
            return { color: [206, 160, 74], gloss: 0.9, metalness: 0.7 }
          // Reaches 1 at the rim and 0.8 at the foot. After the factor 0.8 in the blend, the edge
          // color makes up at most 80 percent at the rim and 64 percent at the foot.
          const thinGlazeFraction = clamp(
            smoothstep(latheBody.height - 0.035, latheBody.height, y) + smoothstep(0.07, 0.02, y) * 0.8,
          )
          let color = blendColors(
            monochromeGlaze.mainColor,
            monochromeGlaze.edgeColor,
            thinGlazeFraction * 0.8,
          )
          const glazeNoise = noise(turnFraction * 2 + noiseOffset, y * 0.35)
          color = blendColors(color, monochromeGlaze.edgeColor, (glazeNoise - 0.5) * 0.12 + 0.03)
          if (monochromeGlaze.patchColor)
            color = blendColors(
              color,
              monochromeGlaze.patchColor,
              smoothstep(0.42, 0.75, noise(turnFraction * 2 + noiseOffset, y * 0.5 + glazeNoise * 0.1)) *
                0.85,
            )
          // The product is near zero wherever either noise crosses 0.5, so the lines of both
          // noises show and form a net of cracks.
          if (monochromeGlaze.crackStrength) {
            const crackNoise =
              Math.abs(noise(turnFraction * 6, y * 1.3 + noiseOffset) - 0.5) *
              Math.abs(noise(turnFraction * 5 + 0.4, y * 1.1) - 0.5)
            color = blendColors(
              color,
              [96, 92, 76],
              monochromeGlaze.crackStrength * smoothstep(0.004, 0.0005, crackNoise),
            )
          }
          return {
            color: blendColors(color, [170, 140, 112], unglazedFraction),
            gloss: monochromeGlaze.gloss * (1 - unglazedFraction),
          }
        }
        // dishes are painted on the inside, so their bands are circles around the center. All other vessels are painted
        // on the outside, so their bands follow the profile
        const bandPosition = isDish ? radius / latheBody.radius : latheBody.profilePositionAt(y)
        // If a point slightly further out lies within the wall, the wall is outside of this point,
        // so it is on the inner surface and stays unpainted. Dishes are exempt because their
        // inside is the painted side.
        const isInsideVessel =
          !isDish && radius < latheBody.radius && latheBody.distanceAt(radius + 0.03, y) < 0
        let paintStrength = 0
        if (!isInsideVessel)
          for (const band of bands)
            if (bandPosition >= band.start && bandPosition < band.end)
              paintStrength = paintStrengthAt(band, bandPosition, turnFraction)
        // The same noise tints the glaze and varies the strength of the paint. At 0.5 the glaze
        // keeps its color and the paint is scaled by 0.98; higher values can exceed 1 and are
        // clamped.
        const glazeVariation = noise(turnFraction * 7 + noiseOffset, y * 2.2)
        const glazeColor = blendColors(palette.glazeColor, [214, 224, 226], (glazeVariation - 0.5) * 0.3)
        const paintAmount = clamp(paintStrength * (0.78 + 0.4 * glazeVariation))
        // The thin paint changes color in slanting patches. At turn 0.3 and band position 0.5 the
        // index is floor(14 * 2) % 4 = 0 with four colors, and at turn 0.4 it is 1. The 9 keeps
        // the index from becoming negative for moderate negative turns; without a matching color
        // `washColor` is used.
        const washColor =
          palette.enamelColors?.[
            Math.floor((turnFraction * 5 + bandPosition * 7 + 9) * 2) % palette.enamelColors.length
          ] ?? palette.washColor
        // Strength 0.5 is pure thin paint, where both halves of the ramp meet. At 0.25 it is mixed
        // equally with the glaze, and at 0.75 equally with the thick paint.
        const color =
          paintAmount < 0.5
            ? blendColors(glazeColor, washColor, paintAmount * 2)
            : blendColors(washColor, palette.outlineColor, paintAmount * 2 - 1)
        return { color: blendColors(color, [186, 160, 132], unglazedFraction), gloss: 1 - unglazedFraction }
      },
    },
    width,
    width,
    studioSetup,
    camera,
  )
}
