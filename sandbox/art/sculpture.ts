/*
 * Draws a sculpture on a plinth, with form and material chosen by the seed. A generator keyed by
 * the seed alone feeds the shape creator first, then the pattern offset, the random part of the
 * turn and the background colors, so all views of a seed share them, and an extra or moved draw
 * changes the values after it. The creator fixes its proportions once and returns a distance
 * function for the renderer. The renderer measures height from the floor, so points are turned and
 * lowered by the plinth height before they reach that function.
 */
import { noise, mix, smoothstep } from './noise'
import type { Picture } from './picture'
import { SeededRandom } from './random'
import { distanceToBox, distanceToEllipsoid, smoothUnion, distanceToCapsule } from './sdfShapes'
import { renderModel, type CameraOptions, type Color, type Material } from './studio'
import { getSculptureSubject, type sculptureForms } from './subjects'

type SculptureForm = (typeof sculptureForms)[number]
type DistanceFunction = (x: number, y: number, z: number) => number

const PLINTH_HEIGHT = 0.22

/** The sculptures stand on a plinth, whose upper side is at y = 0. */
const shapeCreatorByForm: Record<
  SculptureForm,
  (random: SeededRandom) => { distance: DistanceFunction; stepScale: number }
> = {
  环(random) {
    const minThickness = random.between(0.08, 0.13)
    return {
      stepScale: 0.8,
      distance(x, y, z) {
        const centeredY = y - 0.86
        const ringAngle = Math.atan2(x, centeredY)
        const ringRadius = 0.62
        const radialDistance = Math.sqrt(x * x + centeredY * centeredY) - ringRadius
        // The cross-section turns by only half the ring angle. At the bottom the angle jumps from
        // π to -π, which flips the sign of both cos and sin, but the squares below cancel that, so
        // the twisted band closes without a seam.
        const cos = Math.cos(ringAngle * 0.5 + 0.4)
        const sin = Math.sin(ringAngle * 0.5 + 0.4)
        const rotatedX = radialDistance * cos - z * sin
        const rotatedZ = radialDistance * sin + z * cos
        const thickness = minThickness + 0.1 * (0.5 - 0.5 * Math.cos(ringAngle))
        return Math.sqrt((rotatedX / 1.9) ** 2 + rotatedZ * rotatedZ) * 1 - thickness
      },
    }
  },
  对话: (random) => {
    const lean = random.between(0.08, 0.18)
    return {
      stepScale: 0.8,
      distance(x, y, z) {
        // `max` with a negated distance cuts a shape away. The hole's distance ignores z, so the
        // hole runs through the figure from front to back. The `lean` terms have opposite signs in
        // the two figures, which tilts their tops towards each other.
        const leftFigureDistance = Math.max(
          distanceToEllipsoid(x + 0.36 - lean * (y - 0.8), y - 0.78, z, 0.32, 0.82, 0.24),
          -(Math.hypot(x + 0.32, y - 1.08) - 0.13),
        )
        const rightFigureDistance = Math.max(
          distanceToEllipsoid(x - 0.38 + lean * (y - 0.6), y - 0.58, z - 0.1, 0.34, 0.62, 0.26),
          -(Math.hypot(x - 0.36, y - 0.72) - 0.11),
        )
        return Math.min(leftFigureDistance, rightFigureDistance)
      },
    }
  },
  生长: (random) => {
    const twist = random.between(1.8, 2.8)
    return {
      stepScale: 0.6,
      distance(x, y, z) {
        const cos = Math.cos(y * twist)
        const sin = Math.sin(y * twist)
        const twistedX = x * cos - z * sin
        const twistedZ = x * sin + z * cos
        const thickness = 0.2 + 0.1 * Math.sin(y * 5.2 + 0.6) + 0.05 * (1 - y)
        const columnDistance =
          (Math.abs(twistedX) ** 2.6 + (Math.abs(twistedZ) * 1.9) ** 2.6) ** (1 / 2.6) - thickness * 1.25
        // The twist makes the column distance grow faster than the true distance, so it is scaled
        // by 0.8, in addition to the low `stepScale`, to make rays less likely to overshoot. The
        // other two terms cut the column flat at y = 0 and y = 1.62.
        return Math.max(columnDistance * 0.8, y - 1.62, -y)
      },
    }
  },
  卵石: (random) => {
    const stones = [0.54, 0.42, 0.32, 0.23, 0.15].map((radius, i) => ({
      radius,
      x: i ? random.between(-0.08, 0.08) : 0,
      heightRatio: random.between(0.42, 0.52),
    }))
    let stoneBottomY = 0
    // Must run from the lowest stone upwards, because `stoneBottomY` carries over to the next
    // stone. The factor 0.94 lets stones sink into each other: with radius 0.54 and ratio 0.5, the
    // top is at 0.54, but the next stone starts at about 0.524.
    const placedStones = stones.map((stone) => {
      const centerY = stoneBottomY + stone.radius * stone.heightRatio
      stoneBottomY = centerY + stone.radius * stone.heightRatio * 0.94
      return { ...stone, centerY }
    })
    return {
      stepScale: 0.85,
      distance: (x, y, z) => {
        let nearestDistance = 9
        for (const { radius, x: stoneX, heightRatio, centerY } of placedStones)
          nearestDistance = Math.min(
            nearestDistance,
            distanceToEllipsoid(x - stoneX, y - centerY, z, radius, radius * heightRatio, radius * 0.82),
          )
        return nearestDistance
      },
    }
  },
  风: (random) => {
    const bendDepth = random.between(0.16, 0.26)
    return {
      stepScale: 0.5,
      distance(x, y, z) {
        const sheetDistance = z - bendDepth * Math.sin(x * 2.6 + y * 2.4) - 0.1 * Math.sin(y * 4)
        const edgeDistance = Math.max(
          Math.abs(x - 0.14 * Math.sin(y * 2.6)) - 0.62 + 0.2 * Math.abs(y - 0.8),
          Math.abs(y - 0.8) - 0.8,
        )
        // Shrinking the outline by 0.03 and subtracting 0.03 at the end rounds the rim without
        // enlarging the outline, and makes the sheet extend about 0.06 to either side of its
        // middle.
        const outsideEdgeDistance = Math.max(edgeDistance + 0.03, 0)
        const outsideSheetDistance = Math.max(Math.abs(sheetDistance) - 0.03, 0)
        return (
          Math.sqrt(outsideEdgeDistance * outsideEdgeDistance + outsideSheetDistance * outsideSheetDistance) +
          Math.min(0, Math.max(edgeDistance + 0.03, Math.abs(sheetDistance) - 0.03)) -
          0.03
        )
      },
    }
  },
  // Draws no random values, so this form has the same proportions for every seed.
  拥抱: () => ({
    stepScale: 0.85,
    distance(x, y, z) {
      const leftFigureDistance = smoothUnion(
        distanceToCapsule(x, y, z, [-0.42, 0.1, 0], [-0.3, 0.95, 0.04], 0.2, 0.17),
        distanceToCapsule(x, y, z, [-0.3, 0.95, 0.04], [0.26, 1.08, 0.26], 0.16, 0.08),
        0.2,
      )
      const rightFigureDistance = smoothUnion(
        distanceToCapsule(x, y, z, [0.4, 0.1, 0], [0.28, 0.8, -0.04], 0.2, 0.16),
        distanceToCapsule(x, y, z, [0.28, 0.8, -0.04], [-0.3, 0.72, 0.26], 0.15, 0.08),
        0.2,
      )
      const headsDistance = Math.min(
        distanceToEllipsoid(x + 0.24, y - 1.34, z, 0.15, 0.2, 0.15),
        distanceToEllipsoid(x - 0.2, y - 1.2, z + 0.02, 0.14, 0.18, 0.14),
      )
      return Math.min(smoothUnion(leftFigureDistance, rightFigureDistance, 0.05), headsDistance)
    },
  }),
}

export async function drawSculpture(
  seed: number,
  viewIndex: number,
  width: number,
  camera: CameraOptions = {},
): Promise<Picture> {
  const { form, material } = getSculptureSubject(seed)
  const random = new SeededRandom(`sculpture-${seed}`)
  const { distance, stepScale } = shapeCreatorByForm[form](random)
  const noiseOffset = random.next()
  // View 1 has the same turn as view 0 because it is the close-up. `viewIndex` must be a whole
  // number from 0 upwards, as a negative remainder finds no angle and yields NaN.
  const viewRotation = random.between(-0.3, 0.3) + [0, 0, 1.1, 2.2, -0.8][viewIndex % 5]
  const cos = Math.cos(viewRotation + (camera.rotation ?? 0))
  const sin = Math.sin(viewRotation + (camera.rotation ?? 0))

  const materialAtPoint = (x: number, y: number): Material => {
    const coarseNoise = noise(x * 0.4 + noiseOffset, y * 0.4)
    const fineNoise = noise(x * 2.3, y * 2.1 + noiseOffset)
    if (material === '汉白玉') {
      // Veins appear where the coarse noise crosses 0.5. They have their full strength of 0.3
      // within 0.004 of it and fade out at 0.035, so red drops from 236 to 236 - 60 * 0.3 = 218 at
      // the lowest.
      const veinStrength = smoothstep(0.035, 0.004, Math.abs(coarseNoise - 0.5)) * 0.3
      return {
        color: [mix(236, 176, veinStrength), mix(233, 176, veinStrength), mix(226, 178, veinStrength)],
        gloss: 0.35,
        glow: 0.07,
      }
    }
    if (material === '不锈钢') return { color: [214, 217, 220], gloss: 1, metalness: 0.95 }
    if (material === '黑花岗岩')
      return {
        color: [
          34 + 30 * smoothstep(0.7, 0.9, fineNoise),
          35 + 30 * smoothstep(0.7, 0.9, fineNoise),
          37 + 30 * smoothstep(0.7, 0.9, fineNoise),
        ],
        gloss: 0.75,
      }
    const bronzeColor: Color = [
      mix(108, 84, coarseNoise),
      mix(76, 92, smoothstep(0.5, 0.8, coarseNoise)),
      mix(46, 72, smoothstep(0.5, 0.8, coarseNoise)),
    ]
    return { color: bronzeColor, gloss: 0.6, metalness: 0.6 }
  }

  return renderModel(
    {
      radius: 0.86,
      height: 1.66 + PLINTH_HEIGHT,
      stepScale,
      distanceAt(x, y, z) {
        const plinthDistance = distanceToBox(
          x,
          y - PLINTH_HEIGHT / 2,
          z,
          0.62,
          PLINTH_HEIGHT / 2,
          0.42,
          0.008,
        )
        // Only the sculpture gets the turned x and z, so the plinth keeps facing the camera when
        // `camera.rotation` changes.
        return Math.min(plinthDistance, distance(x * cos - z * sin, y - PLINTH_HEIGHT, x * sin + z * cos))
      },
      materialAt(x, y, z) {
        if (
          y < PLINTH_HEIGHT + 0.002 &&
          distanceToBox(x, y - PLINTH_HEIGHT / 2, z, 0.62, PLINTH_HEIGHT / 2, 0.42, 0.008) < 0.004
        )
          return { color: [226, 223, 217], gloss: 0.06 }
        return materialAtPoint(x * cos - z * sin + z * 0.3, y)
      },
    },
    width,
    width,
    {
      ...random.pick([
        { floorColor: [206, 203, 198] as Color, wallColor: [190, 186, 180] as Color },
        { floorColor: [188, 190, 192] as Color, wallColor: [150, 154, 158] as Color },
        { floorColor: [214, 206, 196] as Color, wallColor: [201, 178, 158] as Color },
      ]),
      pitch: 0.14,
      objectSize: 0.8,
      ...(viewIndex === 1 ? { closeUp: { x: 0, y: 1.2, zoom: 2.2 } } : {}),
    },
    camera,
  )
}
