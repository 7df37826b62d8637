import { clamp, noise, mix, smoothstep } from './noise'
import { renderMask, type Picture } from './picture'
import { SeededRandom } from './random'
import { distanceToBox, smoothUnion, distanceToTorus, distanceToCapsule } from './sdfShapes'
import {
  renderModel,
  type CameraOptions,
  createLatheBody,
  type Color,
  type Profile,
  type StudioSetup,
} from './studio'
import { getBronzeSubject, type bronzeForms, type bronzeMotifs } from './subjects'

type VesselForm = (typeof bronzeForms)[number]
type ReliefMotif = (typeof bronzeMotifs)[number]

interface Vessel {
  /** Outline of the outer wall, from the foot to the rim. */
  profile: Profile
  /** Height of the floor inside the vessel. */
  floorHeight: number
  hasSquareCrossSection?: boolean
  /** Where each band of relief starts and ends along the profile (0 to 1), and how often its motif repeats. */
  bands: [start: number, end: number, repeats: number][]
  /** Distance from a point to the legs, handles and other attached parts. */
  distanceToAttachments?: (x: number, y: number, z: number) => number
  /** Includes the handles. */
  height: number
  /** Largest horizontal distance from the axis. */
  radius: number
  hasLid?: boolean
}

const distanceToLegs = (
  legCount: number,
  x: number,
  y: number,
  z: number,
  distanceFromCenter: number,
  height: number,
  topRadius: number,
  bottomRadius: number,
) => {
  let nearestDistance = 9
  for (let i = 0; i < legCount; i++) {
    const legAngle = (i / legCount) * 2 * Math.PI + Math.PI / 2 + Math.PI / legCount
    const legX = Math.cos(legAngle) * distanceFromCenter
    const legZ = Math.sin(legAngle) * distanceFromCenter
    nearestDistance = Math.min(
      nearestDistance,
      distanceToCapsule(
        x,
        y,
        z,
        [legX * 1.06, bottomRadius, legZ * 1.06],
        [legX, height, legZ],
        bottomRadius,
        topRadius,
      ),
    )
  }
  return nearestDistance
}

const vesselByForm: Record<VesselForm, Vessel> = {
  三足圆鼎: {
    profile: [
      [0.1, 0.5],
      [0.4, 0.53],
      [0.66, 0.7],
      [0.78, 1],
      [0.76, 1.3],
      [0.8, 1.36],
      [0.84, 1.42],
    ],
    floorHeight: 0.57,
    bands: [[0.5, 0.86, 6]],
    distanceToAttachments: (x, y, z) =>
      smoothUnion(
        distanceToLegs(3, x, y, z, 0.5, 0.7, 0.12, 0.085),
        Math.max(
          distanceToBox(Math.abs(x) - 0.8, y - 1.58, z, 0.045, 0.2, 0.19, 0.03),
          -distanceToBox(Math.abs(x) - 0.8, y - 1.53, z, 0.2, 0.14, 0.1, 0.03),
        ),
        0.03,
      ),
    height: 1.78,
    radius: 0.9,
  },
  方尊: {
    profile: [
      [0.42, 0],
      [0.44, 0.06],
      [0.36, 0.42],
      [0.36, 0.5],
      [0.52, 0.66],
      [0.5, 0.96],
      [0.36, 1.1],
      [0.4, 1.4],
      [0.66, 1.7],
    ],
    floorHeight: 0.5,
    hasSquareCrossSection: true,
    bands: [
      [0.04, 0.24, 4],
      [0.3, 0.56, 4],
      [0.62, 0.78, 8],
    ],
    height: 1.7,
    radius: 0.8,
  },
  簋: {
    profile: [
      [0.56, 0],
      [0.58, 0.06],
      [0.5, 0.26],
      [0.56, 0.32],
      [0.76, 0.5],
      [0.78, 0.76],
      [0.7, 0.96],
      [0.78, 1.06],
    ],
    floorHeight: 0.34,
    bands: [
      [0.03, 0.2, 10],
      [0.36, 0.74, 6],
      [0.78, 0.92, 12],
    ],
    distanceToAttachments: (x, y, z) =>
      smoothUnion(
        distanceToTorus((Math.abs(x) - 0.82) * 1.25, y - 0.66, z, 0.23, 0.062),
        distanceToCapsule(Math.abs(x), y, z, [0.98, 0.42, 0], [0.94, 0.24, 0], 0.05, 0.035),
        0.04,
      ),
    height: 1.06,
    radius: 1.1,
  },
  觚: {
    profile: [
      [0.42, 0],
      [0.42, 0.06],
      [0.27, 0.4],
      [0.21, 0.68],
      [0.25, 0.74],
      [0.25, 0.98],
      [0.2, 1.05],
      [0.24, 1.4],
      [0.38, 1.72],
      [0.58, 1.98],
    ],
    floorHeight: 0.7,
    bands: [
      [0.05, 0.26, 4],
      [0.32, 0.46, 4],
      [0.52, 0.8, 4],
    ],
    height: 1.98,
    radius: 0.6,
  },
  宣德炉: {
    profile: [
      [0.1, 0.16],
      [0.5, 0.2],
      [0.74, 0.4],
      [0.76, 0.58],
      [0.62, 0.74],
      [0.6, 0.82],
      [0.68, 0.88],
    ],
    floorHeight: 0.26,
    bands: [],
    distanceToAttachments: (x, y, z) =>
      smoothUnion(
        distanceToLegs(3, x, y, z, 0.4, 0.28, 0.15, 0.07),
        Math.max(distanceToTorus((Math.abs(x) - 0.6) * 1.1, y - 0.97, z, 0.13, 0.038), 0.8 - y),
        0.05,
      ),
    height: 1.14,
    radius: 0.78,
  },
  提梁卣: {
    profile: [
      [0.46, 0],
      [0.47, 0.08],
      [0.42, 0.2],
      [0.64, 0.42],
      [0.66, 0.72],
      [0.5, 1.04],
      [0.44, 1.12],
      [0.47, 1.15],
      [0.46, 1.28],
      [0.3, 1.4],
      [0.08, 1.44],
      [0.07, 1.5],
      [0.11, 1.56],
      [0.04, 1.62],
    ],
    floorHeight: 0.2,
    hasLid: true,
    bands: [
      [0.03, 0.1, 10],
      [0.18, 0.42, 4],
      [0.45, 0.56, 10],
      [0.66, 0.8, 8],
    ],
    distanceToAttachments: (x, y, z) =>
      Math.max(distanceToTorus(x / 1.02, (y - 1) * 0.86, z, 0.7, 0.045), 0.98 - y),
    height: 1.9,
    radius: 0.78,
  },
  罍: {
    profile: [
      [0.44, 0],
      [0.45, 0.06],
      [0.4, 0.16],
      [0.5, 0.4],
      [0.7, 0.84],
      [0.76, 1.12],
      [0.64, 1.32],
      [0.4, 1.42],
      [0.38, 1.58],
      [0.46, 1.68],
    ],
    floorHeight: 0.18,
    bands: [
      [0.3, 0.54, 6],
      [0.6, 0.74, 8],
    ],
    distanceToAttachments: (x, y, z) => distanceToTorus(Math.abs(x) - 0.8, y - 1.08, z, 0.13, 0.036),
    height: 1.68,
    radius: 0.98,
  },
  博山炉: {
    profile: [
      [0.5, 0],
      [0.54, 0.05],
      [0.3, 0.12],
      [0.1, 0.24],
      [0.09, 0.46],
      [0.2, 0.56],
      [0.46, 0.68],
      [0.54, 0.86],
      [0.52, 0.94],
      [0.46, 1.08],
      [0.3, 1.34],
      [0.12, 1.54],
      [0.03, 1.6],
    ],
    floorHeight: 0.02,
    hasLid: true,
    bands: [],
    distanceToAttachments: (x, y, z) => {
      if (y < 0.9) return 0.9 - y + 0.03
      // the lid is covered with rows of mountain peaks; each row is shifted against the row below
      const axisDistance = Math.sqrt(x * x + z * z)
      const turnFraction = Math.atan2(x, z) / (2 * Math.PI)
      const coneRadius = 0.5 * (1 - (y - 0.9) / 0.72)
      if (y > 1.6) return Math.hypot(axisDistance, y - 1.6) * 0.6
      let peakHeight = 0
      for (let row = 0; row < 4; row++) {
        const peakPosition = turnFraction * (9 - row * 2) + row * 0.5
        const peakOffset = Math.abs(peakPosition - Math.floor(peakPosition) - 0.5) * 2
        peakHeight = Math.max(
          peakHeight,
          Math.min(1, Math.max(0, (1.15 - peakOffset - (y - 0.92 - row * 0.15) / 0.24) * 2.2)) *
            (y > 0.88 + row * 0.13 ? 1 : 0.4),
        )
      }
      return (axisDistance - coneRadius - 0.085 * peakHeight) * 0.5
    },
    height: 1.66,
    radius: 0.62,
  },
}

const drawSpiral = (x: number, y: number, size: number, scaleX = 1) =>
  `<path transform="translate(${x} ${y}) scale(${size * scaleX} ${size})" d="M0 0H3V-3H-3V4H7V-7H-7V8" fill="none" stroke="#fff" stroke-opacity=".42" stroke-width="1.9"/>`

const drawSpirals = (width: number) => {
  const spiralDrawings: string[] = []
  for (let y = 8; y < 100; y += 17)
    for (let x = 8; x < width; x += 17) spiralDrawings.push(drawSpiral(x, y, 0.98, (x + y) % 2 ? 1 : -1))
  return spiralDrawings.join('')
}

const drawRaisedLine = (pathData: string, width = 6) =>
  `<path d="${pathData}" fill="none" stroke="#fff" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`
const addMirrorImage = (content: string) =>
  `${content}<g transform="translate(150 0) scale(-1 1)">${content}</g>`

/** Height map of each motif: an SVG of 150 × 100 units in which brighter parts are higher. */
const heightMapByMotif: Record<ReliefMotif, string> = {
  兽面纹:
    drawSpirals(150) +
    addMirrorImage(
      drawRaisedLine('M66 34C50 26 30 28 22 40C34 34 46 36 58 44', 8) +
        `<ellipse cx="45" cy="52" rx="12" ry="9" fill="#777"/><ellipse cx="45" cy="52" rx="12" ry="9" fill="none" stroke="#fff" stroke-width="4"/><circle cx="46" cy="52" r="5" fill="#fff"/>` +
        drawRaisedLine('M62 20C62 8 44 6 36 12C28 20 40 26 46 19', 9) +
        drawRaisedLine('M22 58C10 54 6 40 12 30M12 62C8 74 14 86 26 86', 7) +
        drawRaisedLine('M70 70C60 80 48 84 38 78C32 74 36 66 43 70', 7),
    ) +
    drawRaisedLine('M75 12V78M66 80C70 88 80 88 84 80', 9),
  蟠螭纹:
    drawSpirals(150) +
    addMirrorImage(
      drawRaisedLine(
        'M4 26C28 4 54 22 44 44C34 64 60 78 74 60M10 84C22 62 4 50 20 40C36 32 50 62 36 80C30 90 18 90 10 84M60 14C72 12 76 24 68 32',
        8,
      ),
    ) +
    drawRaisedLine('M75 20C90 40 60 60 75 84', 8),
  云雷纹: `${drawSpirals(150)}<g transform="scale(1.9)" opacity=".95">${[20, 59].map((x) => drawRaisedLine(`M${x} 26h4v-5h-9v11h15v-18h-22v26h30`, 3)).join('')}</g>`,
  夔龙纹:
    drawSpirals(150) +
    addMirrorImage(
      drawRaisedLine(
        'M68 78C66 54 56 42 38 44C18 46 8 34 12 20C16 10 30 12 28 22M38 44C32 60 20 66 8 62M52 48C56 34 50 20 58 14M46 78C36 84 22 82 18 74',
        8,
      ) + `<circle cx="58" cy="60" r="6" fill="#fff"/>`,
    ),
  乳钉纹:
    drawSpirals(150) +
    [0, 1, 2]
      .map((row) =>
        [0, 1, 2, 3, 4]
          .map((i) => `<circle cx="${15 + i * 30}" cy="${18 + row * 32}" r="9" fill="url(#stud)"/>`)
          .join(''),
      )
      .join(''),
}

const studioSetups: Pick<StudioSetup, 'floorColor' | 'wallColor'>[] = [
  { floorColor: [168, 164, 158], wallColor: [120, 117, 113] },
  { floorColor: [196, 188, 174], wallColor: [166, 157, 143] },
  { floorColor: [188, 191, 192], wallColor: [146, 151, 155] },
]

export async function drawBronze(
  seed: number,
  viewIndex: number,
  width: number,
  camera: CameraOptions = {},
): Promise<Picture> {
  const { form, motif } = getBronzeSubject(seed)
  const random = new SeededRandom(`bronze-${seed}`)
  const vessel = vesselByForm[form]
  const latheBody = createLatheBody(vessel.profile, 0.05, vessel.floorHeight, vessel.hasLid)
  const { hasSquareCrossSection } = vessel
  const isPolished = form === '宣德炉'
  const isInlaid = form === '博山炉'
  const [columns, rows] = [Math.min(360, Math.round(width * 0.5)), Math.min(240, Math.round(width * 0.34))]
  const reliefMap = vessel.bands.length
    ? await renderMask(
        columns,
        rows,
        '0 0 150 100',
        `<defs><radialGradient id="stud"><stop offset="0" stop-color="#fff"/><stop offset="1" stop-color="#666"/></radialGradient></defs><rect x="-5" y="3" width="170" height="94" fill="#fff" fill-opacity=".1"/>${heightMapByMotif[motif]}`,
      )
    : new Float32Array(0)

  /** Returns the distance from the axis. In square vessels, all points on a square with round corners count as equally far. */
  const axisDistanceAt = (x: number, z: number) => {
    const squaredX = x * x
    const squaredZ = z * z
    return hasSquareCrossSection
      ? Math.sqrt(
          Math.sqrt(
            Math.sqrt(squaredX * squaredX * squaredX * squaredX + squaredZ * squaredZ * squaredZ * squaredZ),
          ),
        )
      : Math.sqrt(squaredX + squaredZ)
  }
  const reliefHeightAt = (turnFraction: number, profilePosition: number): number => {
    for (const [start, end, repeats] of vessel.bands) {
      if (profilePosition < start || profilePosition > end) continue
      const motifPosition = (turnFraction - Math.floor(turnFraction)) * repeats
      const mapColumn = Math.min(
        columns - 1,
        Math.floor((motifPosition - Math.floor(motifPosition)) * columns),
      )
      const mapRow = Math.min(rows - 1, Math.floor((1 - (profilePosition - start) / (end - start)) * rows))
      return reliefMap[mapRow * columns + mapColumn]
    }
    return 0.5
  }

  const viewRotation = random.between(0, 0.1) + [0, 0, 0.12, 0.06, 0.2][viewIndex % 5]
  const startRotation = hasSquareCrossSection
    ? 0.5 + viewRotation * 4
    : (form === '三足圆鼎' ? 0.35 : 0.12) + viewRotation * 2
  const cos = Math.cos(startRotation + (camera.rotation ?? 0))
  const sin = Math.sin(startRotation + (camera.rotation ?? 0))
  const noiseOffset = random.next()
  const patinaColors: [Color, Color, Color] = isPolished
    ? [
        [126, 78, 36],
        [96, 56, 28],
        [158, 106, 50],
      ]
    : random.pick<[Color, Color, Color]>([
        [
          [116, 120, 84],
          [112, 168, 140],
          [136, 92, 62],
        ],
        [
          [112, 98, 72],
          [98, 146, 126],
          [124, 78, 56],
        ],
        [
          [130, 126, 88],
          [134, 176, 142],
          [142, 102, 66],
        ],
      ])

  return renderModel(
    {
      radius: vessel.radius,
      height: vessel.height,
      stepScale: hasSquareCrossSection ? 0.72 : isInlaid ? 0.8 : 0.95,
      distanceAt(x, y, z) {
        const localX = x * cos - z * sin
        const localZ = x * sin + z * cos
        const bodyDistance = latheBody.distanceAt(axisDistanceAt(localX, localZ), y)
        return vessel.distanceToAttachments
          ? smoothUnion(bodyDistance, vessel.distanceToAttachments(localX, y, localZ), 0.05)
          : bodyDistance
      },
      materialAt(x, y, z, normal) {
        const localX = x * cos - z * sin
        const localZ = x * sin + z * cos
        const turnFraction = Math.atan2(localX, localZ) / (2 * Math.PI) + 0.125
        const profilePosition = latheBody.profilePositionAt(y)
        const isOnBody = Math.abs(latheBody.distanceAt(axisDistanceAt(localX, localZ), y)) < 0.025
        let reliefHeight = 0.5
        if (isOnBody && vessel.bands.length) {
          const sampleOffset = 0.0022
          reliefHeight = reliefHeightAt(turnFraction, profilePosition)
          const horizontalSlope =
            (reliefHeightAt(turnFraction + sampleOffset, profilePosition) -
              reliefHeightAt(turnFraction - sampleOffset, profilePosition)) *
            0.42
          const verticalSlope =
            (reliefHeightAt(turnFraction, profilePosition + sampleOffset * 2) -
              reliefHeightAt(turnFraction, profilePosition - sampleOffset * 2)) *
            0.42
          const horizontalLength = Math.hypot(normal[0], normal[2]) || 1
          normal[0] -= (horizontalSlope * normal[2]) / horizontalLength
          normal[2] += (horizontalSlope * normal[0]) / horizontalLength
          normal[1] -= verticalSlope
          const normalLength = Math.hypot(...normal)
          for (let i = 0; i < 3; i++) normal[i] /= normalLength
        }
        const rustNoise = noise(turnFraction * 3 + noiseOffset, y * 0.7 + noiseOffset)
        const fineNoise = noise(turnFraction * 11 + noiseOffset, y * 3.1)
        const greenAmount = isPolished
          ? smoothstep(0.4, 0.9, rustNoise) * 0.5
          : clamp(
              smoothstep(0.45, 0.72, rustNoise) * 0.85 + smoothstep(0.5, 0.1, reliefHeight) * 0.5 * fineNoise,
            )
        const redAmount =
          smoothstep(0.62, 0.8, noise(turnFraction * 4 + noiseOffset * 2, y * 1.3)) * (isPolished ? 0.6 : 0.5)
        const color: Color = [0, 0, 0]
        for (let i = 0; i < 3; i++)
          color[i] =
            mix(mix(patinaColors[0][i], patinaColors[1][i], greenAmount), patinaColors[2][i], redAmount) *
            (0.86 + 0.28 * fineNoise) *
            (isOnBody && vessel.bands.length ? 0.62 + 0.55 * reliefHeight : 1)
        if (isInlaid) {
          const goldAmount = smoothstep(
            0.03,
            0.012,
            Math.abs(noise(turnFraction * 3, y * 0.9 + noiseOffset) - 0.5),
          )
          if (goldAmount > 0.1)
            return {
              color: [
                mix(color[0], 212, goldAmount),
                mix(color[1], 166, goldAmount),
                mix(color[2], 78, goldAmount),
              ],
              gloss: 0.9,
              metalness: 0.8,
            }
        }
        return {
          color,
          gloss: isPolished ? 0.85 : 0.32 * (1 - greenAmount * 0.6),
          metalness: isPolished ? 0.75 : 0.55,
        }
      },
    },
    width,
    width,
    {
      ...random.pick(studioSetups),
      pitch: vessel.height > 1.3 ? 0.16 : 0.3,
      objectSize: 0.74,
      ...(viewIndex === 1 ? { closeUp: { x: 0.1, y: vessel.height * 0.55, zoom: 2.3 } } : {}),
    },
    camera,
  )
}
