/*
 * Paints portraits in oil by rendering a person as a 3D model of distance functions and passing
 * that small picture through a brush simulation. The seed fills in the traits that the caller
 * leaves open. Shape and color are separate: the distance functions define head, hair, beard and
 * clothing, while eyes, lips, glasses, buttons and lapels are colored by position, so both must
 * use the same coordinates. For groups, each rendered person becomes the backdrop of the next,
 * starting from a blurred and tinted artwork.
 */
import { clamp, noise, mix, smoothstep } from './noise'
import { paintInOil } from './oilBrush'
import { overlay, toSharp, createSvgDocument, type Picture } from './picture'
import { SeededRandom } from './random'
import { distanceToEllipsoid, smoothUnion, distanceToCapsule } from './sdfShapes'
import { artistPortraits, type PersonTraits } from './portraitTraits'
import { renderModel, type Color } from './studio'

interface Placement {
  /** Image behind the person; a plain wall if missing. */
  backdrop?: Picture
  /** Moves the person to the right, by this distance in units of the 3D model. */
  offsetX?: number
  /** Size of the person relative to a portrait of one person. */
  zoom?: number
}

/** How far the shoulders are raised to shorten the neck, in units of the 3D model. */
const SHOULDER_LIFT = 0.16

/** Returns the distance to a shape from which another shape was cut away with a smooth transition. */
const smoothSubtract = (distance: number, distanceToRemovedShape: number, blendRadius: number) =>
  -smoothUnion(-distance, distanceToRemovedShape, blendRadius)
const scaleColor = (color: Color, factor: number) => color.map((value) => value * factor) as Color
/**
 * Stays on the scale from 0 to 255 of the color values; the apron uses it to choose a contrasting
 * color.
 */
const brightnessOf = ([red, green, blue]: Color) => red * 0.3 + green * 0.59 + blue * 0.11
const blendColors = (from: Color, to: Color, fraction: number) =>
  from.map((value, i) => mix(value, to[i], fraction)) as Color

/** Renders a person as a 3D model. The seed determines all traits that are missing in `traits`. */
function renderPerson(
  seed: number,
  imageSize: number,
  traits: Partial<PersonTraits>,
  placement: Placement = {},
): Picture {
  // A trait that is given skips its own draw, so fixing one trait can also change the later random
  // traits of the same seed.
  const random = new SeededRandom(`portrait-${seed}`)
  // The repeated entries are weights: short and long hair have two chances in eight each, the
  // others one.
  const hair =
    traits.hair ??
    random.pick<PersonTraits['hair']>(['short', 'short', 'bun', 'long', 'bob', 'bald', 'hat', 'long'])
  const isWoman = hair === 'bun' || hair === 'long' || hair === 'bob'
  // Drawn even if `traits.beard` is given, but not for women, because the condition stops before
  // the draw.
  const isBeardedByDefault = !isWoman && random.chance(hair === 'bald' ? 0.8 : 0.35)
  const beard = traits.beard ?? (isBeardedByDefault ? (seed % 2 ? 'long' : 'short') : 'none')
  // A beard makes the hair gray without a draw unless the trait says otherwise; without a beard
  // the chance is 0.2.
  const hasGrayHair = traits.hasGrayHair ?? (beard !== 'none' || random.chance(0.2))
  const hasGlasses = traits.hasGlasses ?? random.chance(0.22)
  const skinColor = random.pick<Color>([
    [226, 182, 150],
    [214, 168, 134],
    [232, 192, 162],
  ])
  const hairColor: Color = hasGrayHair
    ? [172, 168, 163]
    : random.pick<Color>([
        [40, 34, 33],
        [56, 41, 33],
        [34, 33, 38],
      ])
  const baseClothingColor =
    traits.clothingColor ??
    random.pick<Color>([
      [58, 76, 102],
      [122, 62, 52],
      [206, 200, 186],
      [78, 96, 82],
      [62, 59, 62],
      [158, 130, 90],
      [98, 82, 100],
      [126, 150, 156],
    ])
  const wallColor =
    traits.wallColor ??
    random.pick<Color>([
      [182, 164, 134],
      [134, 150, 150],
      [170, 126, 104],
      [122, 132, 116],
      [104, 116, 132],
      [198, 188, 170],
      [158, 116, 108],
    ])
  // Two of three seeds give a robe. An apron appears only if the traits ask for it.
  const outfit = traits.outfit ?? (seed % 3 ? 'robe' : 'jacket')
  // Turns the person by 0.18 to 0.42 radians to either side, so nobody faces the viewer squarely.
  const rotation = random.between(0.18, 0.42) * (random.chance(0.5) ? 1 : -1)
  const cos = Math.cos(rotation)
  const sin = Math.sin(rotation)
  const noiseOffset = random.next()
  // The side of the parting follows the direction in which the person is turned.
  const partingX = rotation > 0 ? 0.08 : -0.08

  // Joins simple bodies one after the other, each with a blend radius that decides how soft its
  // transition is. `absX` mirrors a feature, so one ellipsoid gives both eyes, cheeks or ears. The
  // order counts where something is cut away, because later parts fill the hollow again.
  const distanceToHead = (x: number, y: number, z: number) => {
    const absX = Math.abs(x)
    let nearestDistance = smoothUnion(
      distanceToEllipsoid(x, y - 1.73, z + 0.04, 0.295, 0.31, 0.34),
      distanceToEllipsoid(x, y - 1.53, z - 0.06, isWoman ? 0.226 : 0.24, 0.295, 0.245),
      0.1,
    )
    // adds the corners of the jaw, and then the chin
    nearestDistance = smoothUnion(
      nearestDistance,
      distanceToEllipsoid(absX - (isWoman ? 0.13 : 0.15), y - 1.39, z - 0.03, 0.07, 0.07, 0.1),
      0.1,
    )
    nearestDistance = smoothUnion(
      nearestDistance,
      distanceToEllipsoid(x, y - 1.295, z - 0.165, isWoman ? 0.06 : 0.085, 0.06, 0.08),
      0.1,
    )
    nearestDistance = smoothUnion(
      nearestDistance,
      distanceToEllipsoid(absX - 0.15, y - 1.52, z - 0.2, 0.07, 0.07, 0.07),
      0.09,
    )
    nearestDistance = smoothUnion(
      nearestDistance,
      distanceToCapsule(absX, y, z, [0.04, 1.7, 0.285], [0.17, 1.695, 0.225], 0.03),
      0.05,
    )
    // The sockets have to be cut before the eyeballs are added, or they would remove these as
    // well. faceColorAt paints the eyes around the same place (0.112 to the side, height about
    // 1.62), so moving one requires moving the other.
    nearestDistance = smoothSubtract(
      nearestDistance,
      distanceToEllipsoid(absX - 0.112, y - 1.625, z - 0.36, 0.066, 0.038, 0.085),
      0.05,
    )
    // The small blend radius keeps the eyeball distinct from the lids around it.
    nearestDistance = smoothUnion(
      nearestDistance,
      distanceToEllipsoid(absX - 0.11, y - 1.62, z - 0.243, 0.054, 0.044, 0.05),
      0.012,
    )
    nearestDistance = smoothUnion(
      nearestDistance,
      distanceToCapsule(x, y, z, [0, 1.68, 0.3], [0, 1.5, 0.378], 0.02, isWoman ? 0.032 : 0.038),
      0.04,
    )
    nearestDistance = smoothUnion(
      nearestDistance,
      distanceToEllipsoid(absX - 0.036, y - 1.488, z - 0.335, 0.026, 0.022, 0.03),
      0.02,
    )
    // Raises the mouth area around height 1.378; the lips are only colored, along a line at 1.384.
    nearestDistance = smoothUnion(
      nearestDistance,
      distanceToEllipsoid(x, y - 1.378, z - 0.272, 0.085, 0.04, 0.035),
      0.08,
    )
    // Long hair and a bob cover the ears, so these are left out.
    if (hair !== 'long' && hair !== 'bob')
      nearestDistance = smoothUnion(
        nearestDistance,
        distanceToEllipsoid(absX - 0.3, y - 1.58, z + 0.02, 0.028, 0.085, 0.055),
        0.02,
      )
    return smoothUnion(
      nearestDistance,
      distanceToCapsule(x, y, z, [0, 0.86, -0.09], [0, 1.36, -0.07], 0.14, isWoman ? 0.105 : 0.125),
      0.03,
    )
  }
  // The noise changes quickly around the head and slowly with height, which draws it out into
  // strands. Shape and color of the hair both use it, so the shading matches the relief.
  const strandNoiseAt = (x: number, y: number, z: number) =>
    noise(Math.atan2(x - partingX, z + 0.4) * 0.9 + noiseOffset, y * 0.16 + noiseOffset)
  const distanceToHair = (x: number, y: number, z: number) => {
    // 9 is far more than any distance within this model. It never wins as a minimum and never
    // passes the tests for nearness in `materialAt`, so it stands for an absent part.
    if (hair === 'bald') return 9
    const strandLift = (strandNoiseAt(x, y, z) - 0.5) * 0.035
    let nearestDistance =
      distanceToEllipsoid(x, y - 1.76, z + 0.06, 0.335, isWoman ? 0.365 : 0.35, 0.375) - strandLift
    // removes the hair in front of the face. The opening is not centered, which gives the hair a side parting
    nearestDistance = smoothSubtract(
      nearestDistance,
      distanceToEllipsoid(x - partingX, y - (isWoman ? 1.53 : 1.54), z - 0.34, 0.275, 0.385, 0.34),
      0.03,
    )
    if (hair === 'short' || hair === 'hat') {
      // In front the hair ends higher than at the back of the head. Subtracting `y - hairEndY`
      // removes everything below that height.
      const hairEndY = z > -0.02 ? 1.56 : 1.42
      nearestDistance = smoothSubtract(nearestDistance, y - hairEndY, 0.05)
      // Cuts an opening around each ear.
      nearestDistance = smoothSubtract(
        nearestDistance,
        distanceToEllipsoid(Math.abs(x) - 0.36, y - 1.56, z + 0.01, 0.12, 0.13, 0.1),
        0.02,
      )
    }
    // The cap of hair is trimmed first and the bun then added behind the crown, shifted away from
    // the side of the parting.
    if (hair === 'bun')
      nearestDistance = smoothUnion(
        smoothSubtract(nearestDistance, y - 1.46, 0.05),
        distanceToEllipsoid(x + partingX * 0.4, y - 2.1, z + 0.2, 0.14, 0.12, 0.14) - strandLift,
        0.03,
      )
    if (hair === 'long' || hair === 'bob') {
      const hairEndY = hair === 'long' ? 0.92 : 1.27
      // A large ellipsoid is hollowed out in front, so the hair hangs beside and behind the face.
      // It is cut off at its length before it joins the hair on the head.
      const longHair = smoothSubtract(
        distanceToEllipsoid(x, y - 1.42, z + 0.13, 0.35, 0.74, 0.3) - strandLift,
        distanceToEllipsoid(x, y - 1.36, z - 0.3, 0.25, 0.52, 0.36),
        0.04,
      )
      nearestDistance = smoothUnion(nearestDistance, smoothSubtract(longHair, y - hairEndY, 0.06), 0.05)
    }
    // The brim is a thin disc that sinks by 0.1 per unit outwards, from 1.93 at the center to
    // about 1.88 at its edge. The hat counts as hair, and `materialAt` tells them apart by height.
    if (hair === 'hat')
      nearestDistance = Math.min(
        nearestDistance,
        smoothUnion(
          Math.max(
            Math.hypot(x, z + 0.04) - 0.53,
            Math.abs(y - 1.93 + 0.1 * Math.hypot(x, z + 0.04)) - 0.014,
          ),
          distanceToEllipsoid(x, y - 1.96, z + 0.04, 0.33, 0.25, 0.35),
          0.04,
        ),
      )
    return nearestDistance
  }
  // Works in coordinates lowered by SHOULDER_LIFT, which raises the whole garment. clothingColorAt
  // must subtract the same amount, or collar, buttons and lapels would slip off their shapes.
  const distanceToClothing = (x: number, worldY: number, z: number) => {
    const y = worldY - SHOULDER_LIFT
    const absX = Math.abs(x)
    let nearestDistance = distanceToCapsule(absX, y, z, [0, 0.66, -0.05], [0.46, 0.63, -0.08], 0.24, 0.2)
    nearestDistance = smoothUnion(nearestDistance, distanceToEllipsoid(x, y - 0.3, z, 0.6, 0.5, 0.33), 0.12)
    nearestDistance = smoothUnion(
      nearestDistance,
      distanceToCapsule(absX, y, z, [0.1, 1.0, -0.1], [0.36, 0.8, -0.1], 0.07, 0.1),
      0.14,
    )
    const neckDistance = Math.hypot(x, (z + 0.055) * 1.05)
    // The larger of two distances keeps only what lies both within a thin ring around the neck and
    // within a range of heights. The term with `z` tilts the collar, much more so for the jacket.
    const collarDistance =
      outfit !== 'jacket'
        ? Math.max(Math.abs(neckDistance - 0.168) - 0.014, Math.abs(y - 1.005 + 0.06 * z) - 0.085)
        : Math.max(Math.abs(neckDistance - 0.185) - 0.02, Math.abs(y - 0.95 + 0.34 * z) - 0.075)
    // closes the gap between collar and chest
    nearestDistance = smoothUnion(
      nearestDistance,
      distanceToCapsule(x, y, z, [0, 0.76, -0.05], [0, 0.95, -0.062], 0.19, 0.155),
      0.05,
    )
    return smoothUnion(nearestDistance, collarDistance, 0.02)
  }
  // Covers the jaw and adds mirrored strips beside the mouth. The long beard also gets a capsule
  // that tapers from radius 0.1 to 0.025 at height 0.93.
  const distanceToBeard = (x: number, y: number, z: number) => {
    if (beard === 'none') return 9
    const roughness = (noise(x * 1.7 + noiseOffset, y * 0.5) - 0.5) * 0.03
    const jawDistance = smoothUnion(
      distanceToEllipsoid(x, y - 1.27, z - 0.13, 0.165, 0.125, 0.155),
      distanceToCapsule(Math.abs(x), y, z, [0.06, 1.43, 0.29], [0.1, 1.36, 0.24], 0.018, 0.016),
      0.03,
    )
    const beardShape =
      beard === 'long'
        ? smoothUnion(
            jawDistance,
            distanceToCapsule(x, y, z, [0, 1.2, 0.2], [0, 0.93, 0.24], 0.1, 0.025),
            0.08,
          )
        : jawDistance
    // removes the beard in front of the mouth
    return smoothSubtract(
      beardShape - roughness,
      distanceToEllipsoid(x, y - 1.385, z - 0.36, 0.075, 0.03, 0.12),
      0.015,
    )
  }

  // Colors the skin first and then paints the features over it. Eyes and lashes return at once,
  // while brows, lips and wrinkles only change the color and can overlap.
  const faceColorAt = (x: number, y: number, z: number): { color: Color; gloss: number } => {
    const absX = Math.abs(x)
    let color = blendColors(
      skinColor,
      [skinColor[0], skinColor[1] - 26, skinColor[2] - 26],
      0.6 * smoothstep(0.12, 0.02, Math.hypot(absX - 0.16, (y - 1.5) * 1.1)),
    )
    color = blendColors(color, [196, 130, 110], 0.35 * smoothstep(0.06, 0.01, Math.hypot(x, y - 1.5)))
    // The tests below look at x and y only, so without this exit the face would also appear on the
    // back of the head.
    if (z < 0.05) return { color, gloss: 0.07 }
    // colors the eyes: highlight, iris, white, lashes and lid
    const eyeX = (absX - 0.112) / 0.05
    // Raises the outer corner of the eye slightly, by 0.004 at its end.
    const eyeY = y - 1.618 - 0.004 * eyeX
    // A parabola that gives the lid its full height of 0.021 in the middle and zero at both
    // corners.
    const lidHeight = 0.021 * (1 - eyeX * eyeX)
    if (Math.abs(eyeX) < 1 && eyeY < lidHeight && eyeY > -lidHeight * 0.8) {
      // The sign moves both irises by 0.004 in the same direction, to 0.116 on one side and -0.108
      // on the other, so the eyes look the same way.
      const irisDistance = Math.hypot((absX - 0.112 - 0.004 * Math.sign(x)) * 1, eyeY)
      // The smallest spot is tested first, since iris and white would otherwise cover it.
      if (Math.hypot(absX - 0.118, eyeY - 0.008) < 0.0055) return { color: [250, 248, 244], gloss: 0.4 }
      if (irisDistance < 0.0215)
        return { color: irisDistance < 0.01 ? [22, 18, 18] : [66, 46, 36], gloss: 0.3 }
      return { color: [228, 216, 204], gloss: 0.2 }
    }
    if (Math.abs(eyeX) < 1.12 && Math.abs(eyeY - lidHeight) < 0.0075) return { color: [62, 44, 38], gloss: 0 }
    if (Math.abs(eyeX) < 1.05 && Math.abs(eyeY - lidHeight - 0.02) < 0.004) color = scaleColor(color, 0.84)
    // eyebrows get thinner towards the outside
    const browDistance = Math.abs(y - 1.7 - 0.014 * Math.sin((absX - 0.05) * 19))
    // Half the thickness of the brow, which shrinks from 0.017 at distance 0.05 from the center to
    // 0.006 at 0.2.
    const maxBrowDistance = mix(0.017, 0.006, clamp((absX - 0.05) / 0.15)) * (isWoman ? 0.72 : 1)
    if (absX > 0.048 && absX < 0.2 && browDistance < maxBrowDistance)
      color = blendColors(color, hasGrayHair ? [150, 144, 138] : scaleColor(hairColor, 1.1), 0.82)
    // colors the lips and the line between them
    const distanceToMouthCorner = 0.074 - absX
    if (distanceToMouthCorner > 0) {
      const mouthLineY = 1.384 + 0.1 * x * x * 10 * 0.1
      // The lip narrows to nothing at the corner of the mouth and has full height from about 0.038
      // inwards. The factor 0.82 makes the dip in its middle.
      const upperLipHeight = 0.016 * Math.min(1, distanceToMouthCorner * 26) * (absX < 0.014 ? 0.82 : 1)
      const lowerLipHeight = 0.02 * Math.min(1, distanceToMouthCorner * 20)
      if (y < mouthLineY + upperLipHeight && y > mouthLineY - lowerLipHeight)
        color = blendColors(
          color,
          isWoman ? [178, 76, 72] : [172, 104, 90],
          Math.abs(y - mouthLineY) < 0.0035 ? 1 : 0.8,
        )
      if (Math.abs(y - mouthLineY) < 0.0042) color = scaleColor(color, 0.6)
    }
    if (Math.hypot(absX - 0.026, (y - 1.474) * 1.4) < 0.012) color = scaleColor(color, 0.62)
    // adds wrinkles next to the mouth and on the forehead
    if (hasGrayHair && !isWoman) {
      // The fold runs outwards as it goes down: 0.062 from the center at height 1.48, 0.104 at
      // 1.38.
      const foldDistance = Math.abs(absX - 0.062 - (1.48 - y) * 0.42)
      if (y < 1.49 && y > 1.37 && foldDistance < 0.006) color = scaleColor(color, 0.84)
      // The remainder repeats every 0.04, which gives three lines in this range, at 1.78, 1.82 and
      // 1.86 in the middle of the forehead. The square of x bends them.
      if (absX < 0.15 && y > 1.76 && y < 1.88 && Math.abs(((y + x * x * 0.3) % 0.04) - 0.02) < 0.0035)
        color = scaleColor(color, 0.9)
    }
    return { color, gloss: 0.07 }
  }

  const clothingColorAt = (x: number, worldY: number, z: number): Color => {
    const y = worldY - SHOULDER_LIFT
    const clothColor = scaleColor(baseClothingColor, 0.86 + 0.26 * noise(x * 0.5 + noiseOffset, y * 0.4))
    // Lapels, apron and buttons are found by x and y, so the back must be excluded first.
    if (z < 0) return clothColor
    if (outfit === 'jacket') {
      // The opening of the jacket is a V with its point at 0.36; at height 0.9 it reaches 0.162 to
      // each side.
      const lapelWidth = (y - 0.36) * 0.3
      const absX = Math.abs(x)
      if (absX < lapelWidth) {
        // The tie gets wider downwards, from 0.035 to each side at 0.9 to 0.044 at 0.6, until the
        // narrowing V cuts it off.
        const isTie = !isWoman && y < 0.9 && absX < 0.035 + (0.9 - y) * 0.03
        return isTie ? scaleColor(baseClothingColor, 0.55) : [226, 221, 211]
      }
      if (absX < lapelWidth + 0.012) return scaleColor(baseClothingColor, 0.55)
      if (absX < lapelWidth + 0.11 - Math.abs(y - 0.74) * 0.12) return scaleColor(clothColor, 1.12)
      return clothColor
    }
    if (outfit === 'apron') {
      const absX = Math.abs(x)
      const isBib = y < 0.72 && absX < 0.235
      // The straps start at the top of the bib and lean towards the neck.
      const isStrap = y >= 0.72 && Math.abs(absX - 0.205 + (y - 0.72) * 0.1) < 0.032
      if (isBib || isStrap) {
        const seamShade = isBib && (y > 0.7 || absX > 0.222) ? 0.8 : 1
        // Bright clothing gets a dark apron and dark clothing a light one, so the apron stands
        // out.
        return scaleColor(brightnessOf(baseClothingColor) > 120 ? [88, 84, 82] : [196, 186, 166], seamShade)
      }
    }
    // Reached by robes, and by aprons where neither bib nor strap covers the cloth.
    const buttonDistance = Math.min(...[0.86, 0.7, 0.54].map((buttonY) => Math.hypot(x * 0.55, y - buttonY)))
    if (buttonDistance < 0.015) return scaleColor(baseClothingColor, 1.5)
    return Math.abs(x) < 0.006 || Math.abs(y - 1.07) < 0.008
      ? scaleColor(baseClothingColor, 0.58)
      : clothColor
  }

  // Offset and zoom affect only the close-up, not the model. A zoom of 0.82 gives the camera 1.46
  // and raises its center from 1.46 to about 1.53, which moves the smaller person down in the
  // picture.
  const { offsetX = 0, zoom = 1, backdrop } = placement
  return renderModel(
    {
      radius: 0.95,
      height: 2.3,
      stepScale: 0.8,
      distanceAt(worldX, y, worldZ) {
        const x = worldX * cos - worldZ * sin
        const z = worldX * sin + worldZ * cos
        // Distances to the head and to the clothing are slow to calculate. If the clothing is certainly nearer, the
        // head is skipped, and vice versa.
        const nearestClothingDistance = y < SHOULDER_LIFT + 1.1 ? distanceToClothing(x, y, z) : 9
        // Head, hair and beard count as starting at height 0.88, so from below they are at least
        // 0.88 - y away. At height 0.5 clothing at distance 0.2 beats the 0.38. Hair or beard that
        // hangs lower needs a lower limit here.
        if (nearestClothingDistance < 0.88 - y) return nearestClothingDistance
        const nearestHeadDistance = Math.min(
          distanceToHead(x, y, z),
          distanceToHair(x, y, z),
          distanceToBeard(x, y, z),
        )
        // Above the collar the clothing was skipped and stands at 9. It is calculated only if it
        // could be nearer than the head: at height 1.8 it is at least 0.54 away, so a head at 0.3
        // settles it. A taller collar would require raising the 1.1.
        return Math.min(
          nearestHeadDistance,
          nearestClothingDistance < 9 || nearestHeadDistance < y - SHOULDER_LIFT - 1.1
            ? nearestClothingDistance
            : distanceToClothing(x, y, z),
        )
      },
      // Finds the part that a surface point belongs to by asking the distance functions again. The
      // order decides where parts touch: hair, beard, clothing, then skin. The small tolerances
      // are needed because a hit is not exactly on the surface.
      materialAt(worldX, y, worldZ) {
        const x = worldX * cos - worldZ * sin
        const z = worldX * sin + worldZ * cos
        if (distanceToHair(x, y, z) < 0.01) {
          if (hair === 'hat' && y > 1.8 && Math.hypot(x, z) > 0.05)
            return { color: Math.abs(y - 1.93) < 0.03 ? [92, 62, 44] : [206, 178, 128], gloss: 0.05 }
          return { color: scaleColor(hairColor, 0.78 + 0.5 * strandNoiseAt(x, y, z)), gloss: 0.2 }
        }
        if (distanceToBeard(x, y, z) < 0.008)
          return {
            color: scaleColor(hasGrayHair ? [196, 191, 184] : hairColor, 0.82 + 0.36 * noise(x * 3, y * 0.4)),
            gloss: 0.04,
          }
        if (distanceToClothing(x, y, z) < 0.01) return { color: clothingColorAt(x, y, z), gloss: 0.04 }
        // The glasses have no shape of their own; two rings and a bridge are colored onto the skin
        // around the eyes.
        if (hasGlasses && z > 0.05) {
          const glassesRimDistance = Math.abs(Math.hypot((Math.abs(x) - 0.118) * 0.95, y - 1.612) - 0.074)
          if (glassesRimDistance < 0.0065 || (Math.abs(x) < 0.046 && Math.abs(y - 1.635) < 0.006))
            return { color: [52, 40, 36], gloss: 0.3 }
        }
        return { ...faceColorAt(x, y, z), glow: 0.05 }
      },
    },
    imageSize,
    imageSize,
    {
      floorColor: wallColor,
      wallColor,
      backdrop,
      pitch: 0.02,
      objectSize: 0.8,
      closeUp: { x: -offsetX, y: 1.46 + (1 / zoom - 1) * 0.3, zoom: 1.78 * zoom },
    },
  )
}

/**
 * The sketch needs little detail, as the brush blurs it. Width 100 gives 150 pixels, while widths
 * from 240 up share the limit of 360, which bounds the rendering time.
 */
const calculateSketchSize = (width: number) => Math.round(clamp(width * 1.5, 40, 360))

/**
 * Expects a square sketch and returns a painting of the requested width, whatever the size of the
 * sketch.
 */
async function paintSketch(sketch: Picture, width: number, random: SeededRandom): Promise<Picture> {
  const painting = await paintInOil(sketch, width, width, random, [0.04, 0.018], 0.4, sketch.width)
  // a translucent copy of the sketch restores the facial features that the brush has blurred
  const translucentSketch = await toSharp(sketch)
    .resize(width, width)
    .ensureAlpha(0.74)
    .png({ compressionLevel: 1 })
    .toBuffer()
  return overlay(painting, [{ input: translucentSketch }])
}

/** Paints an artist, or a group of artists, in front of one of their artworks. Artist numbers start at 1. */
export async function drawArtistPortrait(artistNumber: number, width: number): Promise<Picture> {
  if (!Number.isInteger(artistNumber) || artistNumber < 1)
    throw new Error(`no such artwork: artist-${artistNumber}`)
  // Numbers beyond the end of the list start again from its beginning. Traits left open can still
  // differ, because the seeds below use the full number.
  const { artKey, people } = artistPortraits[(artistNumber - 1) % artistPortraits.length]
  const imageSize = calculateSketchSize(width)
  const [frontPerson, ...peopleBehind] = people
  const wallColor = frontPerson.wallColor ?? [150, 146, 138]
  const backdrop = await renderBackdrop(artKey, imageSize, wallColor)
  const peopleCount = people.length
  // people at the back are rendered first, because each person is drawn over the previous picture
  let sketch = backdrop
  ;[...peopleBehind, frontPerson].forEach((person, index) => {
    const isFrontPerson = index === peopleCount - 1
    // A single person stands in the middle. Of two, the front one is at -0.24 and the other at
    // 0.3; of three, the front one is in the middle and the others at 0.5 and -0.5.
    const offsetX =
      peopleCount === 1
        ? 0
        : isFrontPerson
          ? peopleCount === 2
            ? -0.24
            : 0
          : index % 2
            ? -0.5
            : peopleCount === 2
              ? 0.3
              : 0.5
    // Artist numbers are spaced by 10 in the seed, so the members of groups of up to ten get seeds
    // of their own.
    sketch = renderPerson(1000 + artistNumber * 10 + index, imageSize, person, {
      backdrop: sketch,
      offsetX,
      zoom: peopleCount === 1 ? 1 : isFrontPerson ? 0.82 : 0.74,
    })
  })
  return paintSketch(sketch, width, new SeededRandom(`artist-${artistNumber}`))
}

/** Renders a wall with an artwork. The image is blurred and tinted so that it does not distract from the face. */
async function renderBackdrop(artKey: string, imageSize: number, wallColor: Color): Promise<Picture> {
  // Loaded when a backdrop is needed, not together with this module.
  const { isFlatArtworkStyle, renderArtwork, renderRotated } = await import('./styles')
  // The style is the part of the key before the first hyphen.
  const [style] = artKey.split('-')
  const wallColorCss = `rgb(${wallColor.join(',')})`
  const artwork = isFlatArtworkStyle(style)
    ? await renderArtwork(`${artKey}-0`, imageSize)
    : await renderRotated(artKey, imageSize, { offsetX: 0.31, zoom: 0.62, heightRatio: 1 })
  // The blur grows with the picture, so it looks alike at all sizes. 0.3 is the smallest strength
  // that sharp accepts and takes effect below 60 pixels.
  const picture = await toSharp(artwork)
    .resize(imageSize, imageSize, { fit: 'cover' })
    .blur(Math.max(0.3, imageSize / 200))
    .raw()
    .toBuffer()
  // Flat artworks fill the whole backdrop and are covered more strongly with the wall color than
  // rendered objects.
  const tintSvg = createSvgDocument(
    imageSize,
    imageSize,
    '0 0 1 1',
    `<rect width="1" height="1" fill="${wallColorCss}" fill-opacity="${isFlatArtworkStyle(style) ? 0.42 : 0.25}"/>`,
  )
  return overlay({ width: imageSize, height: imageSize, data: picture }, [{ input: tintSvg }])
}

/**
 * Has no backdrop, so the person stands before a plain wall. The brush has its own generator, so
 * changes to the traits do not shift its random numbers.
 */
export const drawBust = (seed: number, width: number, traits: Partial<PersonTraits> = {}) =>
  paintSketch(
    renderPerson(seed, calculateSketchSize(width), traits),
    width,
    new SeededRandom(`brush-${seed}`),
  )
