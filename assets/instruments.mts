/** Renders product photos of the instruments in the appraisal center. */
import { mkdirSync } from 'node:fs'
import { toSharp } from '../sandbox/art/picture'
import {
  distanceToBox,
  smoothUnion,
  distanceToTorus,
  distanceToCapsule,
  type Point3,
} from '../sandbox/art/sdfShapes'
import { renderModel, type Color } from '../sandbox/art/studio'

/**
 * Gives the distance from a point to one shape, so shapes combine by arithmetic. The smallest of
 * several distances joins them, and the largest cuts: Math.max(torus, 0.74 - y) is positive
 * wherever y is below 0.74, which leaves the upper half of a ring as a carrying handle.
 */
type DistanceFunction = (x: number, y: number, z: number) => number
/**
 * A part without gloss gets 0.15 in materialAt below; a missing metalness is passed on as
 * undefined.
 */
type Part = [distance: DistanceFunction, color: Color, gloss?: number, metalness?: number]

const white: Color = [226, 228, 226]
const gray: Color = [122, 130, 134]
const dark: Color = [40, 44, 48]
const steel: Color = [172, 176, 178]
const screenBlue: Color = [74, 138, 168]
const amber: Color = [196, 128, 52]

/** Creates a function that returns the distance from a point to a box. The box stands on (centerX, bottomY, centerZ). */
const createBox =
  (
    centerX: number,
    bottomY: number,
    centerZ: number,
    width: number,
    height: number,
    depth: number,
    cornerRadius = 0.03,
  ): DistanceFunction =>
  (x, y, z) =>
    distanceToBox(
      x - centerX,
      y - bottomY - height / 2,
      z - centerZ,
      width / 2,
      height / 2,
      depth / 2,
      cornerRadius,
    )
/**
 * With one radius the rod is equally thick throughout; a second radius makes it taper towards the
 * end point.
 */
const createRod =
  (start: Point3, end: Point3, startRadius: number, endRadius = startRadius): DistanceFunction =>
  (x, y, z) =>
    distanceToCapsule(x, y, z, start, end, startRadius, endRadius)

/**
 * Parts are placed before the turn, with y pointing up and the front towards positive z. Radius
 * and height are entered by hand and not computed from the parts, so check them whenever a part
 * moves outwards or upwards.
 */
interface Instrument {
  parts: Part[]
  /** Angle by which the instrument is turned, in radians. */
  rotation: number
  /** Largest horizontal distance from the center. */
  radius: number
  /**
   * The microscope's highest box, for example, starts at 1.62 and is 0.22 high, so it ends at
   * 1.84, and the height given is 1.9.
   */
  height: number
}

/**
 * The order decides the file names: the first entry becomes instrument-1.jpg, and an entry
 * inserted in the middle renumbers those after it. Thin parts show because they stick out of the
 * part behind them. The body of the benchtop spectrometer ends at z = 0.55, its dark panel at 0.54
 * + 0.02 = 0.56 and the blue screen at 0.555 + 0.015 = 0.57. A panel that ended behind the body's
 * front would be hidden inside it.
 */
const instruments: Instrument[] = [
  // a benchtop spectrometer with a lid over its sample chamber
  {
    rotation: 0.5,
    radius: 1.05,
    height: 1,
    parts: [
      [createBox(0, 0.04, 0, 1.7, 0.52, 1.1, 0.08), white, 0.35],
      [createBox(-0.2, 0.55, -0.05, 1.1, 0.3, 0.86, 0.12), gray, 0.4],
      [createBox(-0.2, 0.7, 0.36, 0.34, 0.05, 0.1, 0.02), dark, 0.3],
      [createBox(0.55, 0.2, 0.54, 0.42, 0.26, 0.04, 0.02), dark, 0.7],
      [createBox(0.55, 0.235, 0.555, 0.35, 0.19, 0.03, 0.01), screenBlue, 0.6],
      [createBox(-0.3, 0.16, 0.54, 0.9, 0.03, 0.04, 0.01), amber, 0.3],
      ...[-0.7, 0.7].map((x): Part => [createBox(x, 0, 0.4, 0.16, 0.06, 0.16, 0.02), dark]),
    ],
  },
  // a handheld spectrometer
  {
    rotation: 0.35,
    radius: 0.9,
    height: 1.4,
    parts: [
      [
        (x, y, z) =>
          smoothUnion(
            distanceToBox(x, y - 1.05, z, 0.62, 0.24, 0.2, 0.1),
            distanceToCapsule(x, y, z, [0.18, 0.95, 0], [0.36, 0.24, 0], 0.15, 0.17),
            0.12,
          ),
        gray,
        0.3,
      ],
      [createBox(0.36, 0.02, 0, 0.56, 0.2, 0.4, 0.07), dark, 0.3],
      [createRod([-0.58, 1.02, 0], [-0.88, 0.99, 0], 0.17, 0.1), amber, 0.35],
      [createRod([-0.86, 0.99, 0], [-0.96, 0.98, 0], 0.075), steel, 0.8, 0.7],
      [createBox(0.12, 1.27, 0, 0.6, 0.06, 0.34, 0.03), dark, 0.6],
      [createRod([0.02, 0.76, 0], [0.06, 0.6, 0.01], 0.045), amber, 0.3],
      [createBox(0.05, 0.97, 0.2, 0.5, 0.16, 0.02, 0.01), white, 0.3],
    ],
  },
  // an inverted microscope
  {
    rotation: 0.55,
    radius: 0.95,
    height: 1.9,
    parts: [
      [createBox(0, 0, 0, 0.9, 0.3, 1.5, 0.09), white, 0.35],
      [createBox(0, 0.26, 0, 0.62, 0.5, 0.9, 0.1), white, 0.35],
      [createBox(0, 0.86, 0.05, 1.2, 0.06, 0.95, 0.02), dark, 0.5],
      [createRod([0, 0.7, 0.05], [0, 0.86, 0.05], 0.12, 0.09), steel, 0.9, 0.8],
      [createBox(0, 0.7, -0.58, 0.3, 1.1, 0.24, 0.07), white, 0.35],
      [createBox(0, 1.62, -0.3, 0.32, 0.22, 0.8, 0.09), white, 0.35],
      [createRod([0, 1.62, 0.05], [0, 1.28, 0.05], 0.13, 0.08), dark, 0.5],
      ...[-0.14, 0.14].flatMap((x): Part[] => [
        [createRod([x, 0.56, 0.5], [x, 0.95, 0.86], 0.085), gray, 0.4],
        [createRod([x, 0.93, 0.84], [x, 1.03, 0.93], 0.1), dark, 0.5],
      ]),
      [createRod([0.44, 0.36, 0.2], [0.58, 0.36, 0.2], 0.13), dark, 0.4],
      [createBox(0.05, 0.9, 0.05, 0.3, 0.04, 0.26, 0.01), amber, 0.7, 0.5],
    ],
  },
  // an infrared spectrometer
  {
    rotation: 0.45,
    radius: 1.1,
    height: 0.72,
    parts: [
      [createBox(0, 0.03, 0, 1.9, 0.5, 1.2, 0.16), white, 0.4],
      [createBox(0.05, 0.34, 0.28, 0.7, 0.3, 0.66, 0.06), dark, 0.4],
      [createBox(0.05, 0.5, 0.3, 0.5, 0.17, 0.4, 0.03), steel, 0.8, 0.7],
      [createRod([0.05, 0.6, 0.3], [0.05, 0.78, 0.3], 0.07, 0.05), steel, 0.9, 0.8],
      [createBox(-0.68, 0.26, 0.58, 0.28, 0.05, 0.05, 0.01), screenBlue, 0.5],
      [createBox(0, 0.1, 0.585, 1.6, 0.025, 0.05, 0.01), gray, 0.3],
    ],
  },
  // a diffractometer behind a glass door
  {
    rotation: 0.42,
    radius: 1,
    height: 2.1,
    parts: [
      [createBox(0, 0.03, 0, 1.5, 2.05, 1, 0.07), white, 0.35],
      [createBox(-0.12, 0.85, 0.47, 1.04, 1.02, 0.09, 0.03), dark, 0.95],
      [(x, y, z) => distanceToTorus(x + 0.12, y - 1.32, z - 0.52, 0.32, 0.028), steel, 0.9, 0.8],
      [createRod([-0.5, 1.18, 0.54], [-0.2, 1.3, 0.54], 0.055, 0.03), amber, 0.6, 0.4],
      [createRod([0.28, 1.2, 0.54], [-0.04, 1.3, 0.54], 0.055, 0.03), steel, 0.9, 0.7],
      [createBox(0.58, 1.2, 0.49, 0.18, 0.36, 0.05, 0.02), screenBlue, 0.5],
      [createBox(0, 0.62, 0.49, 1.3, 0.04, 0.05, 0.01), amber, 0.3],
      [createBox(0.46, 0.74, 0.5, 0.06, 0.05, 0.06, 0.02), dark],
      [createBox(-0.12, 1.88, 0.49, 0.5, 0.06, 0.04, 0.01), gray],
    ],
  },
  // a portable spectrometer with a probe
  {
    rotation: 0.4,
    radius: 1.05,
    height: 1,
    parts: [
      [createBox(-0.22, 0.03, -0.1, 1.25, 0.72, 0.6, 0.09), dark, 0.35],
      [createBox(-0.22, 0.2, 0.2, 1, 0.42, 0.03, 0.02), white, 0.4],
      [createBox(-0.4, 0.28, 0.215, 0.46, 0.26, 0.03, 0.01), screenBlue, 0.6],
      ...[-0.02, 0.14].map((x): Part => [createBox(x, 0.36, 0.22, 0.08, 0.08, 0.04, 0.02), amber, 0.4]),
      [(x, y, z) => Math.max(distanceToTorus(x + 0.22, y - 0.74, z + 0.1, 0.22, 0.035), 0.74 - y), gray, 0.4],
      [createRod([0.5, 0.12, 0.62], [0.95, 0.1, 0.4], 0.08, 0.07), steel, 0.9, 0.8],
      [createRod([0.42, 0.12, 0.66], [0.52, 0.12, 0.61], 0.05), amber, 0.5],
      [createRod([0.42, 0.3, 0.1], [0.78, 0.05, 0.05], 0.028), dark, 0.3],
      [createRod([0.78, 0.05, 0.05], [0.95, 0.1, 0.4], 0.028), dark, 0.3],
    ],
  },
]

const outputFolder = 'sandbox/media/appraisal'
// With the recursive option, missing parent folders are created and an existing folder is no
// error, so the script can run again and replace its pictures.
mkdirSync(outputFolder, { recursive: true })
const [WIDTH, HEIGHT] = [1020, 660]

for (const [index, { parts, rotation, radius, height }] of instruments.entries()) {
  // These depend only on the instrument, so they are computed once here and not for each point
  // that the renderer asks about.
  const [cos, sin] = [Math.cos(rotation), Math.sin(rotation)]
  // Turns the point instead of the shapes, which gives the same picture and leaves the distances
  // true, because a rotation changes no lengths. With a rotation of 0.5, the point (1, 0, 0) is
  // looked up at about (0.88, 0, 0.48). The results keep the order of the parts, and materialAt
  // relies on that to get from a distance back to its part.
  const distancesAt = (x: number, y: number, z: number) =>
    parts.map(([distance]) => distance(x * cos - z * sin, y, x * sin + z * cos))
  const picture = renderModel(
    {
      radius,
      height,
      stepScale: 0.85,
      // The nearest part decides, so overlapping parts merge into one solid.
      distanceAt: (x, y, z) => Math.min(...distancesAt(x, y, z)),
      // A point on the surface takes its look from the part closest to it. Colours therefore
      // change abruptly where two parts meet, and nothing is blended.
      materialAt(x, y, z) {
        const distances = distancesAt(x, y, z)
        // Where two parts are equally near, indexOf finds the earlier one, so the order within
        // parts settles ties.
        const [, color, gloss = 0.15, metalness] = parts[distances.indexOf(Math.min(...distances))]
        return { color, gloss, metalness }
      },
    },
    WIDTH,
    HEIGHT,
    { floorColor: [214, 211, 205], wallColor: [226, 223, 217], pitch: 0.3, objectSize: 0.72 },
  )
  // Each picture is written before the next instrument is rendered. The index starts at 0, hence
  // the + 1 in the name.
  await toSharp(picture)
    .jpeg({ quality: 82 })
    .toFile(`${outputFolder}/instrument-${index + 1}.jpg`)
}
