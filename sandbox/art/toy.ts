import { noise } from './noise'
import { createScrollingFlowers } from './ornament'
import { renderMask, type Picture } from './picture'
import { SeededRandom } from './random'
import { distanceToEllipsoid, smoothUnion, distanceToCapsule } from './sdfShapes'
import { renderModel, type CameraOptions, type Color, type Material } from './studio'
import { getToySubject, type toyForms } from './subjects'

type ToyForm = (typeof toyForms)[number]

interface ToyColors {
  mainColor: Color
  secondaryColor: Color
  accentColor: Color
  /** Whether the figure has a flower pattern in the accent color. */
  hasFlowers?: boolean
}

const colorsBySeries: Record<string, ToyColors> = {
  青花: {
    mainColor: [238, 240, 238],
    secondaryColor: [238, 240, 238],
    accentColor: [34, 62, 142],
    hasFlowers: true,
  },
  朱砂: { mainColor: [206, 52, 42], secondaryColor: [244, 226, 196], accentColor: [232, 176, 66] },
  奶糖: { mainColor: [248, 232, 208], secondaryColor: [255, 250, 240], accentColor: [240, 150, 140] },
  夜航: { mainColor: [44, 62, 104], secondaryColor: [226, 230, 236], accentColor: [242, 196, 84] },
  春日: { mainColor: [170, 204, 150], secondaryColor: [252, 248, 232], accentColor: [246, 168, 176] },
  墨色: { mainColor: [52, 52, 56], secondaryColor: [238, 236, 230], accentColor: [204, 62, 48] },
}

const black: Color = [34, 30, 32]
const HEAD_Y = 1.16

/** The parts that differ between figures. All figures have the same round head with a face. */
interface Body {
  /** Distance from a point to the surface of the body, without the head. */
  distanceToBody(x: number, y: number, z: number): number
  colorAt(x: number, y: number, z: number, colors: ToyColors): Color
  height: number
}

const distanceToTorso = (x: number, y: number, z: number) => {
  let nearestDistance = distanceToEllipsoid(x, y - 0.42, z, 0.36, 0.42, 0.32)
  const absX = Math.abs(x)
  nearestDistance = smoothUnion(
    nearestDistance,
    distanceToEllipsoid(absX - 0.17, y - 0.07, z - 0.1, 0.15, 0.1, 0.2),
    0.05,
  )
  return smoothUnion(
    nearestDistance,
    distanceToCapsule(absX, y, z, [0.32, 0.62, 0.06], [0.4, 0.36, 0.16], 0.095, 0.085),
    0.06,
  )
}

const bodyByForm: Record<ToyForm, Body> = {
  月兔: {
    height: 2.2,
    distanceToBody: (x, y, z) =>
      smoothUnion(
        distanceToTorso(x, y, z),
        distanceToCapsule(Math.abs(x), y, z, [0.2, 1.6, 0], [0.3, 2.05, -0.06], 0.11, 0.1),
        0.05,
      ),
    colorAt: (x, y, z, colors) =>
      y > 1.62 && z > 0.03 && Math.abs(Math.abs(x) - 0.2 - (y - 1.6) * 0.22) < 0.055
        ? colors.accentColor
        : y < 0.86 && z > 0.12 && Math.hypot(x, y - 0.42) < 0.23
          ? colors.secondaryColor
          : colors.mainColor,
  },
  醒狮: {
    height: 1.9,
    distanceToBody(x, y, z) {
      let nearestDistance = distanceToTorso(x, y, z)
      const maneAngle = Math.atan2(x, y - HEAD_Y)
      const maneEdgeDistance = Math.hypot(x, y - HEAD_Y) - 0.58 - 0.05 * Math.cos(maneAngle * 13)
      const outsideMane = Math.max(maneEdgeDistance + 0.08, 0)
      const outsideManeDepth = Math.max(Math.abs(z + 0.08) - 0.05, 0)
      nearestDistance = Math.min(
        nearestDistance,
        (Math.sqrt(outsideMane * outsideMane + outsideManeDepth * outsideManeDepth) +
          Math.min(0, Math.max(maneEdgeDistance + 0.08, Math.abs(z + 0.08) - 0.05)) -
          0.08) *
          0.7,
      )
      nearestDistance = Math.min(
        nearestDistance,
        distanceToCapsule(x, y, z, [0, 1.6, 0.18], [0, 1.8, 0.24], 0.1, 0.05),
      )
      return smoothUnion(
        nearestDistance,
        distanceToEllipsoid(Math.abs(x) - 0.2, y - 1.4, z - 0.38, 0.17, 0.07, 0.1),
        0.03,
      )
    },
    colorAt: (x, y, z, colors) =>
      z < 0.06 && Math.hypot(x, y - HEAD_Y) > 0.5
        ? colors.accentColor
        : y > 1.56
          ? colors.accentColor
          : y > 1.33 && z > 0.3
            ? colors.secondaryColor
            : y < 0.84 && (y * 8) % 2 < 0.5
              ? colors.accentColor
              : colors.mainColor,
  },
  熊猫: {
    height: 1.78,
    distanceToBody: (x, y, z) =>
      smoothUnion(
        distanceToTorso(x, y, z),
        distanceToEllipsoid(Math.abs(x) - 0.39, y - 1.56, z + 0.02, 0.16, 0.16, 0.09),
        0.03,
      ),
    colorAt: (x, y, z, colors) => {
      const absX = Math.abs(x)
      const patchColor: Color = colors.hasFlowers
        ? colors.accentColor
        : colors.mainColor[0] > 230
          ? black
          : colors.mainColor
      if (y > 1.45 && absX > 0.28) return patchColor
      if (z > 0.2 && y > 1 && ((absX - 0.19) / 0.115) ** 2 + ((y - 1.12 + absX * 0.15) / 0.15) ** 2 < 1)
        return patchColor
      if (y < 0.8 && (absX > 0.29 || y < 0.17 || (y > 0.62 && y < 0.84))) return patchColor
      return colors.secondaryColor
    },
  },
  小鹿: {
    height: 2.1,
    distanceToBody(x, y, z) {
      const absX = Math.abs(x)
      let nearestDistance = distanceToTorso(x, y, z)
      nearestDistance = smoothUnion(
        nearestDistance,
        distanceToCapsule(absX, y, z, [0.2, 1.55, 0], [0.32, 1.9, -0.02], 0.05, 0.042),
        0.03,
      )
      nearestDistance = smoothUnion(
        nearestDistance,
        distanceToCapsule(absX, y, z, [0.27, 1.74, 0], [0.46, 1.9, 0], 0.042, 0.036),
        0.03,
      )
      nearestDistance = smoothUnion(
        nearestDistance,
        distanceToCapsule(absX, y, z, [0.32, 1.9, -0.02], [0.26, 2.04, 0], 0.04, 0.035),
        0.02,
      )
      return smoothUnion(
        nearestDistance,
        distanceToEllipsoid(absX - 0.56, y - 1.42, z, 0.17, 0.08, 0.06),
        0.03,
      )
    },
    colorAt: (x, y, z, colors) =>
      y > 1.62
        ? colors.accentColor
        : y < 0.8 && z > 0.12 && Math.hypot(x, y - 0.42) < 0.22
          ? colors.secondaryColor
          : isSpot(x, y, z)
            ? colors.secondaryColor
            : colors.mainColor,
  },
  福猫: {
    height: 1.86,
    distanceToBody(x, y, z) {
      const absX = Math.abs(x)
      let nearestDistance = smoothUnion(
        distanceToTorso(x, y, z),
        distanceToCapsule(absX, y, z, [0.3, 1.5, 0], [0.39, 1.74, 0], 0.16, 0.03),
        0.04,
      )
      nearestDistance = smoothUnion(
        nearestDistance,
        distanceToCapsule(x, y, z, [0.4, 0.66, 0.08], [0.62, 1.02, 0.18], 0.1, 0.11),
        0.05,
      )
      return Math.min(nearestDistance, Math.hypot(x, y - 0.74, z - 0.34) - 0.075)
    },
    colorAt: (x, y, z, colors) => {
      if (Math.hypot(x, y - 0.74, z - 0.34) < 0.09) return [236, 186, 66]
      if (y > 0.74 && y < 0.84 && Math.hypot(x, z) < 0.42) return [200, 48, 40]
      if (y > 1.5 && z > 0.03) return colors.accentColor
      return x > 0.12 && y > 1.28 && noise(x * 0.4, y * 0.4) > 0.35
        ? colors.accentColor
        : y < 0.7 && z > 0.16 && Math.hypot(x, y - 0.4) < 0.24
          ? colors.secondaryColor
          : colors.mainColor
    },
  },
  年年有鱼: {
    height: 1.9,
    distanceToBody(x, y, z) {
      const absX = Math.abs(x)
      let nearestDistance = smoothUnion(
        distanceToEllipsoid(x, y - 0.44, z, 0.38, 0.46, 0.32),
        distanceToEllipsoid(absX - 0.2, y - 0.08, z - 0.05, 0.2, 0.08, 0.15),
        0.05,
      )
      nearestDistance = smoothUnion(
        nearestDistance,
        distanceToEllipsoid(absX - 0.46, y - 0.56, z, 0.2, 0.12, 0.06),
        0.04,
      )
      return smoothUnion(
        nearestDistance,
        Math.max(distanceToEllipsoid(x, y - 1.6, z, 0.07, 0.26, 0.24), 0),
        0.04,
      )
    },
    colorAt: (x, y, z, colors) => {
      const row = Math.floor(y / 0.115)
      const fishScalePosition = Math.atan2(x, z) * 2.7 + (row % 2) * 0.5
      if (y < 0.86 && Math.abs(x) < 0.42)
        return Math.hypot(
          fishScalePosition - Math.floor(fishScalePosition) - 0.5,
          (y / 0.115 - row - 1) * 0.62,
        ) < 0.56
          ? colors.mainColor
          : colors.accentColor
      return y > 1.58 || Math.abs(x) > 0.43 ? colors.accentColor : colors.secondaryColor
    },
  },
  不倒翁: {
    height: 1.74,
    distanceToBody: (x, y, z) =>
      smoothUnion(
        distanceToEllipsoid(x, y - 0.52, z, 0.56, 0.52, 0.5),
        distanceToCapsule(x, y, z, [0, 1.64, 0], [0, 1.7, 0], 0.09, 0.06),
        0.03,
      ),
    colorAt: (x, y, z, colors) =>
      y > 1.6
        ? colors.accentColor
        : y > 0.84
          ? Math.hypot(x, y - 1.12) < 0.4 && z > 0
            ? colors.secondaryColor
            : colors.mainColor
          : Math.abs(y - 0.62) < 0.035 || Math.abs(y - 0.3) < 0.035
            ? colors.accentColor
            : Math.hypot(x, y - 0.46) < 0.13 && z > 0
              ? colors.accentColor
              : colors.mainColor,
  },
  小恐龙: {
    height: 1.84,
    distanceToBody(x, y, z) {
      let nearestDistance = distanceToTorso(x, y, z)
      for (const [spikeY, spikeZ, spikeRadius] of [
        [1.66, -0.04, 0.12],
        [1.52, -0.34, 0.13],
        [1.2, -0.5, 0.13],
        [0.8, -0.36, 0.11],
        [0.5, -0.36, 0.1],
      ])
        nearestDistance = Math.min(
          nearestDistance,
          distanceToCapsule(
            x,
            y,
            z,
            [0, spikeY - spikeRadius * 0.4, spikeZ + spikeRadius * 0.4],
            [0, spikeY + spikeRadius * 0.6, spikeZ - spikeRadius * 0.5],
            spikeRadius,
            0.02,
          ),
        )
      nearestDistance = smoothUnion(
        nearestDistance,
        distanceToCapsule(x, y, z, [0.1, 0.2, -0.2], [0.66, 0.16, -0.2], 0.17, 0.05),
        0.1,
      )
      return smoothUnion(nearestDistance, distanceToEllipsoid(x, y - 1.02, z - 0.42, 0.24, 0.14, 0.14), 0.06)
    },
    colorAt: (x, y, z, colors) =>
      (y > 1.56 && Math.abs(x) < 0.13) || (z < -0.3 && Math.abs(x) < 0.13)
        ? colors.accentColor
        : y < 0.8 && z > 0.12 && Math.hypot(x, y - 0.42) < 0.25
          ? (y * 11) % 1 < 0.16
            ? colors.mainColor
            : colors.secondaryColor
          : colors.mainColor,
  },
}

const isSpot = (x: number, y: number, z: number) => z < 0.42 && noise(x * 1.1 + 0.3, y * 1.1 + z) > 0.8

export async function drawToy(
  seed: number,
  viewIndex: number,
  width: number,
  camera: CameraOptions = {},
): Promise<Picture> {
  const { form, series } = getToySubject(seed)
  const random = new SeededRandom(`toy-${seed}`)
  const body = bodyByForm[form]
  const colors = colorsBySeries[series]
  const isVinyl = random.chance(0.5)
  const studioColors = random.pick<[Color, Color]>([
    [
      [246, 214, 190],
      [243, 196, 168],
    ],
    [
      [206, 222, 226],
      [182, 206, 214],
    ],
    [
      [240, 228, 196],
      [236, 214, 164],
    ],
    [
      [222, 212, 226],
      [204, 190, 214],
    ],
    [
      [214, 224, 204],
      [192, 208, 178],
    ],
  ])
  const { width: patternWidth, svg } = createScrollingFlowers('peony')
  const flowerPattern = colors.hasFlowers
    ? await renderMask(480, 300, `0 0 ${patternWidth} 100`, svg)
    : undefined
  const viewRotation = [0.32, 0.2, 1.3, -0.7, 3][viewIndex % 5] * (seed % 2 ? 1 : -1)
  const cos = Math.cos(viewRotation + (camera.rotation ?? 0))
  const sin = Math.sin(viewRotation + (camera.rotation ?? 0))
  const distanceToHead = (x: number, y: number, z: number) =>
    distanceToEllipsoid(x, y - HEAD_Y, z, 0.56, 0.46, 0.48)
  const distanceToFigure = (x: number, y: number, z: number) => {
    const distance = distanceToHead(x, y, z)
    return distance > 1.3 ? distance * 0.6 : smoothUnion(distance, body.distanceToBody(x, y, z), 0.02)
  }

  const faceMaterialAt = (x: number, y: number, z: number): Material | undefined => {
    if (z < 0.2 || y < 0.82 || y > 1.5) return undefined
    const absX = Math.abs(x)
    const squaredDistanceFromEye = ((absX - 0.2) / 0.058) ** 2 + ((y - 1.12) / 0.078) ** 2
    if (squaredDistanceFromEye < 1)
      return Math.hypot(x - Math.sign(x) * 0.2 + 0.018, y - 1.152) < 0.02
        ? { color: [255, 255, 255], gloss: 0.5 }
        : { color: black, gloss: 1 }
    if (Math.abs(Math.hypot(absX - 0.028, y - 1.02) - 0.03) < 0.0085 && y < 1.02)
      return { color: black, gloss: 0.4 }
    if (Math.hypot(x, (y - 1.035) * 1.5) < 0.024) return { color: [214, 104, 98], gloss: 0.6 }
    const blushDistance = Math.hypot((absX - 0.335) / 0.085, (y - 1.03) / 0.055)
    return blushDistance < 1 ? { color: [244, 158, 148], gloss: 0.4 } : undefined
  }

  return renderModel(
    {
      radius: 0.78,
      height: body.height,
      stepScale: 0.88,
      distanceAt: (x, y, z) => distanceToFigure(x * cos - z * sin, y, x * sin + z * cos),
      materialAt(worldX, y, worldZ) {
        const x = worldX * cos - worldZ * sin
        const z = worldX * sin + worldZ * cos
        const gloss = isVinyl ? 0.35 : 0.95
        const faceMaterial =
          distanceToHead(x, y, z) < 0.012 || form === '小恐龙' ? faceMaterialAt(x, y, z) : undefined
        if (faceMaterial) return faceMaterial
        let color = body.colorAt(x, y, z, colors)
        if (flowerPattern && (y < 0.82 || z < 0.1 || y > 1.34)) {
          const patternX = (Math.atan2(x, z) / Math.PI) * 1.5 + 5
          const patternY = y / 0.78 + 3
          const paintStrength =
            flowerPattern[
              Math.floor((1 - (patternY - Math.floor(patternY))) * 299.9) * 480 +
                Math.floor((patternX - Math.floor(patternX)) * 479.9)
            ]
          color = color.map(
            (channelValue, i) => channelValue + (colors.accentColor[i] - channelValue) * paintStrength,
          ) as Color
        }
        return { color, gloss, glow: 0.05 }
      },
    },
    width,
    width,
    {
      floorColor: studioColors[0],
      wallColor: studioColors[1],
      pitch: 0.16,
      objectSize: 0.86,
      ...(viewIndex === 1 ? { closeUp: { x: 0, y: 1.15, zoom: 1.6 } } : {}),
    },
    camera,
  )
}
