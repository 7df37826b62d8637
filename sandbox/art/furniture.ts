/*
 * Renders a piece of furniture from a signed distance model. The seed determines the form and the
 * wood, which select a distance function and a pair of colors, and renderModel receives both as
 * callbacks. Each model joins its parts with Math.min, so the nearest part decides the distance.
 * Both callbacks turn the point by the same angle into the model's own coordinates, so the grain
 * stays fixed to the wood when the view rotates. The random generator depends on the seed alone,
 * not on the view, so views of one piece share grain and backdrop.
 */
import { noise, mix } from './noise'
import type { Picture } from './picture'
import { SeededRandom } from './random'
import { distanceToBox, distanceToCapsule, type Point3 } from './sdfShapes'
import { renderModel, type CameraOptions, type Color } from './studio'
import { getFurnitureSubject, type furnitureForms } from './subjects'

type FurnitureForm = (typeof furnitureForms)[number]

/**
 * Models stand around the y axis with their feet near y = 0, and chairs face positive z. The
 * radius has to reach the corners: the stool's top has half sides of 0.5, so its corners are 0.707
 * away, within 0.72.
 */
interface FurnitureModel {
  /** Distance from a point to the surface, negative inside. */
  distanceAt(x: number, y: number, z: number): number
  /** Largest horizontal distance from the center. */
  radius: number
  /**
   * Also controls the material: below 1.1, the grain is horizontal on the whole piece, so raising
   * a table past that value changes its legs.
   */
  height: number
}

/** Returns the distance to a frame: four legs, which lean inwards a little, and the rails between them. */
function distanceToFrame(
  x: number,
  y: number,
  z: number,
  halfWidth: number,
  halfDepth: number,
  height: number,
  thickness: number,
  railHeights: number[],
): number {
  const absX = Math.abs(x)
  const absZ = Math.abs(z)
  // Mirroring x and z lets one leg stand for four. The foot is 3 % farther out than the top, and
  // its center lies one radius above the floor, so the rounded end touches y = 0.
  let partDistance = distanceToCapsule(
    absX,
    y,
    absZ,
    [halfWidth * 1.03, thickness, halfDepth * 1.03],
    [halfWidth, height, halfDepth],
    thickness,
  )
  for (const railHeight of railHeights) {
    partDistance = Math.min(
      partDistance,
      distanceToCapsule(
        absX,
        y,
        absZ,
        [0, railHeight, halfDepth],
        [halfWidth, railHeight, halfDepth],
        thickness * 0.62,
      ),
    )
    // Side rails sit 0.03 above the front and back rails, for example at 0.19 instead of 0.16, so
    // the joints at the leg are staggered.
    partDistance = Math.min(
      partDistance,
      distanceToCapsule(
        absX,
        y,
        absZ,
        [halfWidth, railHeight + 0.03, 0],
        [halfWidth, railHeight + 0.03, halfDepth],
        thickness * 0.62,
      ),
    )
  }
  return partDistance
}

const distanceToSeat = (
  x: number,
  y: number,
  z: number,
  centerY: number,
  halfWidth: number,
  halfDepth: number,
) => distanceToBox(x, y - centerY, z, halfWidth, 0.04, halfDepth, 0.02)

/**
 * The nearest leg is found by dividing an angle by this step, so the step and the starting angle
 * 0.3 must be the same there as in the leg table.
 */
const FIFTH_OF_CIRCLE = (2 * Math.PI) / 5
/** Top, knee and foot of each curved leg of the round incense stand. */
const standLegs = [0, 1, 2, 3, 4].map((legIndex) => {
  const cos = Math.cos(0.3 + legIndex * FIFTH_OF_CIRCLE)
  const sin = Math.sin(0.3 + legIndex * FIFTH_OF_CIRCLE)
  return [
    [cos * 0.38, 1.34, sin * 0.38],
    [cos * 0.46, 0.9, sin * 0.46],
    [cos * 0.34, 0.05, sin * 0.34],
  ] as Point3[]
})

const modelByForm: Record<FurnitureForm, FurnitureModel> = {
  圈椅: {
    radius: 0.78,
    height: 1.72,
    distanceAt(x, y, z) {
      let chairDistance = Math.min(
        distanceToFrame(x, y, z, 0.5, 0.38, 0.84, 0.036, [0.16, 0.7]),
        distanceToSeat(x, y, z, 0.86, 0.57, 0.44),
      )
      // Skips the arms and back for points below the seat. The term 1.02 - y stands in for them:
      // at y = 0.5 it caps the distance at 0.52, so a rising ray can't take a long step past thin
      // parts.
      if (y < 0.8) return Math.min(chairDistance, 1.02 - y)
      // the armrest is a curved rod, which is high at the back and low in front
      const armrestHeight = 1.36 - 0.3 * z
      // For z >= 0 only x counts, which gives straight arms at x = 0.5 / 0.92 = 0.543. Behind
      // that, the rod follows an arc back to z = -0.5.
      const armrestOffset = Math.hypot(x * 0.92, Math.min(0, z)) - 0.5
      const lengthBeyondFront = Math.max(0, z - 0.34)
      // The sloping height makes the root larger than the true distance, so it is scaled down. The
      // scaling precedes the subtraction, so the rod's radius is 0.036 / 0.92, about 0.039.
      chairDistance = Math.min(
        chairDistance,
        Math.sqrt(
          armrestOffset * armrestOffset + (y - armrestHeight) ** 2 + lengthBeyondFront * lengthBeyondFront,
        ) *
          0.92 -
          0.036,
      )
      // Continues the armrest outwards from its front end. The start point follows from the
      // formulas above: 1.36 - 0.3 * 0.34 = 1.258.
      chairDistance = Math.min(
        chairDistance,
        distanceToCapsule(Math.abs(x), y, z, [0.543, 1.258, 0.34], [0.6, 1.24, 0.46], 0.036, 0.03),
      )
      const backrestZ = -0.44 - 0.07 * Math.sin((y - 0.9) * 5)
      // Shifting z by a sine bends the flat board but distorts its distance, hence the factor
      // 0.85.
      chairDistance = Math.min(
        chairDistance,
        distanceToBox(x, y - 1.18, z - backrestZ, 0.1, 0.32, 0.014, 0.01) * 0.85,
      )
      // Three posts are mirrored into six. Their tops follow the armrest height, and the rear pair
      // leans inwards with the arc, from x = 0.47 to 0.338.
      for (const [postX, postZ] of [
        [0.47, -0.36],
        [0.53, 0.14],
        [0.53, 0.36],
      ])
        chairDistance = Math.min(
          chairDistance,
          distanceToCapsule(
            Math.abs(x),
            y,
            z,
            [postX, 0.86, postZ],
            [postX * (postZ < 0 ? 0.72 : 1), 1.36 - 0.3 * postZ, postZ],
            0.024,
          ),
        )
      return chairDistance
    },
  },
  官帽椅: {
    radius: 0.72,
    height: 1.96,
    distanceAt(x, y, z) {
      const absX = Math.abs(x)
      let chairDistance = Math.min(
        distanceToFrame(x, y, z, 0.48, 0.36, 0.84, 0.034, [0.16, 0.7]),
        distanceToSeat(x, y, z, 0.86, 0.55, 0.42),
      )
      if (y < 0.8) return Math.min(chairDistance, 1.02 - y)
      chairDistance = Math.min(
        chairDistance,
        distanceToCapsule(absX, y, z, [0.47, 0.86, -0.36], [0.45, 1.86, -0.46], 0.03),
      )
      // Half of the top rail, mirrored at x = 0. It ends at 0.5, beyond the posts at 0.45.
      chairDistance = Math.min(
        chairDistance,
        distanceToCapsule(absX, y, z, [0, 1.92, -0.47], [0.5, 1.87, -0.46], 0.044, 0.03),
      )
      chairDistance = Math.min(
        chairDistance,
        distanceToBox(x, y - 1.38, z + 0.42 + 0.05 * Math.sin((y - 0.9) * 3.4), 0.105, 0.52, 0.013, 0.01) *
          0.9,
      )
      chairDistance = Math.min(
        chairDistance,
        distanceToCapsule(absX, y, z, [0.47, 1.26, -0.4], [0.53, 1.22, 0.34], 0.028),
      )
      // The front post ends exactly where the armrest does, at (0.53, 1.22, 0.34), so both points
      // must move together.
      return Math.min(
        chairDistance,
        distanceToCapsule(absX, y, z, [0.48, 0.86, 0.34], [0.53, 1.22, 0.34], 0.026),
        distanceToCapsule(absX, y, z, [0.5, 0.86, 0], [0.51, 1.24, 0], 0.02),
      )
    },
  },
  方凳: {
    radius: 0.72,
    height: 0.9,
    distanceAt: (x, y, z) =>
      Math.min(
        distanceToFrame(x, y, z, 0.42, 0.42, 0.8, 0.045, [0.2, 0.7]),
        distanceToBox(x, y - 0.84, z, 0.5, 0.045, 0.5, 0.02),
      ),
  },
  平头案: {
    radius: 1.38,
    height: 1,
    distanceAt: (x, y, z) =>
      Math.min(
        distanceToFrame(x, y, z, 0.98, 0.26, 0.92, 0.04, [0.82]),
        distanceToBox(x, y - 0.95, z, 1.3, 0.038, 0.36, 0.012),
        distanceToCapsule(Math.abs(x), y, Math.abs(z), [0.98, 0.3, 0], [0.98, 0.3, 0.26], 0.026),
      ),
  },
  架几案: {
    radius: 1.46,
    height: 1.04,
    distanceAt(x, y, z) {
      // Folds both stands onto one centered at 0: x = 1.14 and x = -1.14 both become 0.22, the
      // position of a leg.
      const standX = Math.abs(x) - 0.92
      const standDistance = Math.min(
        distanceToFrame(standX, y, z, 0.22, 0.25, 0.9, 0.036, [0.08, 0.62]),
        distanceToBox(standX, y - 0.88, z, 0.27, 0.03, 0.3, 0.01),
        distanceToBox(standX, y - 0.6, z, 0.22, 0.02, 0.25, 0.01),
      )
      return Math.min(standDistance, distanceToBox(x, y - 0.96, z, 1.4, 0.05, 0.33, 0.012))
    },
  },
  香几: {
    radius: 0.62,
    height: 1.5,
    distanceAt(x, y, z) {
      const axisDistance = Math.sqrt(x * x + z * z)
      // Beyond the rim's edge, the larger of the two distances is less than the true one, so it
      // never overstates the free space.
      const distanceToDisc = (centerY: number, radius: number, halfHeight: number) =>
        Math.max(axisDistance - radius, Math.abs(y - centerY) - halfHeight)
      let standDistance = Math.min(
        distanceToDisc(1.45, 0.5, 0.035),
        distanceToDisc(1.34, 0.4, 0.05),
        distanceToDisc(0.03, 0.42, 0.028),
      )
      // the other four legs are farther away, so only the nearest leg is checked
      const legPoints = standLegs[(Math.round((Math.atan2(z, x) - 0.3) / FIFTH_OF_CIRCLE) + 5) % 5]
      // Both leg segments share the knee point and the radius 0.036, so the taper has no step.
      standDistance = Math.min(
        standDistance,
        distanceToCapsule(x, y, z, legPoints[0], legPoints[1], 0.045, 0.036),
      )
      return Math.min(standDistance, distanceToCapsule(x, y, z, legPoints[1], legPoints[2], 0.036, 0.03))
    },
  },
}

/**
 * Light color first, then dark. The keys are plain strings, so unlike a missing form, a missing
 * wood only fails when its colors are destructured.
 */
const colorsByWood: Record<string, [Color, Color]> = {
  黄花梨: [
    [178, 112, 58],
    [122, 66, 30],
  ],
  紫檀: [
    [92, 46, 36],
    [52, 26, 24],
  ],
  鸡翅木: [
    [122, 80, 52],
    [66, 42, 30],
  ],
  榉木: [
    [198, 140, 84],
    [158, 102, 56],
  ],
}

export async function drawFurniture(
  seed: number,
  viewIndex: number,
  width: number,
  camera: CameraOptions = {},
): Promise<Picture> {
  const { form, wood } = getFurnitureSubject(seed)
  const random = new SeededRandom(`furniture-${seed}`)
  const model = modelByForm[form]
  const [lightColor, darkColor] = colorsByWood[wood]
  const viewRotation = [0.5, 0.42, 0, -0.7, 2.7][viewIndex % 5]
  const cos = Math.cos(viewRotation + (camera.rotation ?? 0))
  const sin = Math.sin(viewRotation + (camera.rotation ?? 0))
  // Drawn before the backdrop is picked; another draw in between or earlier would change the
  // pictures of existing seeds.
  const noiseOffset = random.next()
  return renderModel(
    {
      radius: model.radius,
      height: model.height,
      stepScale: 0.9,
      distanceAt: (x, y, z) => model.distanceAt(x * cos - z * sin, y, x * sin + z * cos),
      materialAt(worldX, y, worldZ, normal) {
        const x = worldX * cos - worldZ * sin
        const z = worldX * sin + worldZ * cos
        // wood grain runs along each part, which is horizontal for tabletops and vertical for legs
        const isHorizontal = Math.abs(normal[1]) > 0.6 || model.height < 1.1
        // The small factor stretches the noise along the grain and the large one packs it across,
        // which produces streaks.
        const grainNoise = isHorizontal
          ? noise(x * 0.18 + noiseOffset, z * 2.6 + y)
          : noise((x + z) * 2.4 + noiseOffset, y * 0.22)
        const grainFraction = 0.2 + 0.75 * grainNoise + (noise(x * 3 + y, z * 3 + y * 2) - 0.5) * 0.2
        return {
          color: lightColor.map((channelValue, i) => mix(channelValue, darkColor[i], grainFraction)) as Color,
          gloss: 0.4,
        }
      },
    },
    width,
    width,
    {
      ...random.pick([
        { floorColor: [214, 207, 196] as Color, wallColor: [202, 194, 182] as Color },
        { floorColor: [196, 198, 196] as Color, wallColor: [178, 181, 180] as Color },
      ]),
      pitch: 0.2,
      objectSize: 0.84,
      ...(viewIndex === 1 ? { closeUp: { x: 0.15, y: model.height * 0.66, zoom: 2.2 } } : {}),
    },
    camera,
  )
}
