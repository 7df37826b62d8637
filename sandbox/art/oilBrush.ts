/*
 * Repaints a sketch with simulated brush strokes and then lights the surface. Small sharp and
 * blurred copies of the sketch supply colors and stroke directions, while the strokes write color
 * into the picture and paint thickness into a separate array of the same size. The relief is
 * computed only after the last stroke, because it needs the final thickness of neighboring pixels.
 * Pixel indexes assume three bytes per pixel throughout.
 */
import { clamp, noise, mix } from './noise'
import { createPicture, toSharp, type Picture } from './picture'
import type { SeededRandom } from './random'

/**
 * Turns a picture into an oil painting. The strokes are painted in layers, from broad to fine brushes, and light from the
 * side makes the thickness of the paint visible.
 */
export async function paintInOil(
  sketch: Picture,
  width: number,
  height: number,
  random: SeededRandom,
  brushSizes = [0.075, 0.036, 0.017],
  thickness = 1,
  /** Width to which the sketch is reduced before the strokes take their colors and directions from it. */
  sampleWidth = 240,
): Promise<Picture> {
  // Follows the proportions of the output, so a position in the picture converts to a sample by
  // simple scaling.
  const sampleHeight = Math.round((sampleWidth * height) / width)
  const [sharpSamples, blurredSamples] = await Promise.all([
    toSharp(sketch).resize(sampleWidth, sampleHeight, { fit: 'fill' }).raw().toBuffer(),
    toSharp(sketch).resize(sampleWidth, sampleHeight, { fit: 'fill' }).blur(3).raw().toBuffer(),
  ])
  const picture = createPicture(width, height)
  const { data } = picture
  const paintHeights = new Float32Array(width * height)
  // A strongly blurred sketch serves as underpainting, so gaps between strokes show a fitting
  // color instead of an empty background.
  data.set(
    await toSharp(sketch)
      .resize(width, height, { fit: 'fill' })
      .blur(Math.max(1, width / 60))
      .raw()
      .toBuffer(),
  )
  // Clamping repeats the border pixels, so callers may ask for neighbors beyond the edge.
  // Coordinates must be whole numbers to give a valid index.
  const brightnessAt = (pixels: Buffer, x: number, y: number) => {
    const byteIndex = (clamp(y, 0, sampleHeight - 1) * sampleWidth + clamp(x, 0, sampleWidth - 1)) * 3
    return pixels[byteIndex] * 0.3 + pixels[byteIndex + 1] * 0.59 + pixels[byteIndex + 2] * 0.11
  }
  // A stroke starts at index 900 at most and reads up to 32 entries further, so 1024 values are
  // enough.
  const bristles = Float32Array.from({ length: 1024 }, () => random.next())

  // strokes finer than a pixel would be invisible, so these brushes are skipped
  const visibleBrushSizes = brushSizes.filter((brushSize, passIndex) => !passIndex || brushSize * width > 0.8)
  visibleBrushSizes.forEach((brushSize, passIndex) => {
    const brushWidth = brushSize * width
    const spacing = brushWidth * (passIndex ? 0.8 : 0.7)
    const positions: [number, number][] = []
    for (let y = 0; y < height + spacing; y += spacing)
      for (let x = 0; x < width + spacing; x += spacing) positions.push([x, y])
    // Shuffles the grid. In the original order, strokes would overlap row by row like roof tiles.
    for (let i = positions.length - 1; i > 0; i--) {
      const otherIndex = Math.floor(random.next() * (i + 1))
      ;[positions[i], positions[otherIndex]] = [positions[otherIndex], positions[i]]
    }
    for (const [gridX, gridY] of positions) {
      const x = gridX + random.between(-0.5, 0.5) * spacing
      const y = gridY + random.between(-0.5, 0.5) * spacing
      const sampleX = Math.floor(clamp((x / width) * sampleWidth, 0, sampleWidth - 1))
      const sampleY = Math.floor(clamp((y / height) * sampleHeight, 0, sampleHeight - 1))
      const gradientX =
        brightnessAt(blurredSamples, sampleX + 2, sampleY) -
        brightnessAt(blurredSamples, sampleX - 2, sampleY)
      const gradientY =
        brightnessAt(blurredSamples, sampleX, sampleY + 2) -
        brightnessAt(blurredSamples, sampleX, sampleY - 2)
      const gradientLength = Math.hypot(gradientX, gradientY)
      // The finest brush that is left takes sharp colors, and broader ones take blurred colors.
      // The check uses the filtered list, so this also holds when fine brushes were skipped.
      const pixels = passIndex === visibleBrushSizes.length - 1 ? sharpSamples : blurredSamples
      const sampleByteIndex = (sampleY * sampleWidth + sampleX) * 3
      // the first brush paints the whole picture, and finer brushes mostly paint areas with details
      if (passIndex) {
        const detailAmount =
          Math.abs(
            brightnessAt(sharpSamples, sampleX, sampleY) - brightnessAt(blurredSamples, sampleX, sampleY),
          ) +
          gradientLength * 0.5
        // Where there is little detail, the second brush still paints about 16 percent of its
        // strokes and the third 8 percent. The limits are 5 and 7.5.
        if (detailAmount < 2.5 + 2.5 * passIndex && random.next() > 0.16 / passIndex) continue
      }
      const angleWithoutEdge = (noise((x / width) * 0.35, (y / width) * 0.35) - 0.5) * 2.4
      // The stroke runs at right angles to the change in brightness, and so along the edge: a
      // purely horizontal change gives a vertical stroke. Where the change is weak its direction
      // means little, so slow noise sets the angle.
      const strokeAngle = gradientLength > 4 ? Math.atan2(gradientX, -gradientY) : angleWithoutEdge
      const cos = Math.cos(strokeAngle)
      const sin = Math.sin(strokeAngle)
      const halfLength = brushWidth * random.between(1.1, 1.9)
      const halfWidth = brushWidth * 0.5
      const brightnessShift = random.between(-9, 9) * thickness
      const warmth = random.between(-5, 5) * thickness
      const red = pixels[sampleByteIndex] + brightnessShift + warmth
      const green = pixels[sampleByteIndex + 1] + brightnessShift
      const blue = pixels[sampleByteIndex + 2] + brightnessShift - warmth
      const paintLoad = random.between(0.5, 1)
      const firstBristle = random.integer(0, 900)
      // Half the size of the upright box around the rotated stroke. It limits the loops below to
      // pixels that the stroke can reach.
      const halfExtentX = Math.abs(cos) * halfLength + Math.abs(sin) * halfWidth
      const halfExtentY = Math.abs(sin) * halfLength + Math.abs(cos) * halfWidth
      const endY = Math.min(height - 1, Math.floor(y + halfExtentY))
      const endX = Math.min(width - 1, Math.floor(x + halfExtentX))
      for (let row = Math.max(0, Math.ceil(y - halfExtentY)); row <= endY; row++) {
        for (let column = Math.max(0, Math.ceil(x - halfExtentX)); column <= endX; column++) {
          const offsetX = column - x
          const offsetY = row - y
          const lengthwisePosition = (offsetX * cos + offsetY * sin) / halfLength
          const crosswisePosition = (offsetY * cos - offsetX * sin) / halfWidth
          if (
            lengthwisePosition < -1 ||
            lengthwisePosition > 1 ||
            crosswisePosition < -1 ||
            crosswisePosition > 1
          )
            continue
          // The bristle depends only on the position across the stroke, so its tone and thickness
          // form streaks along the whole length.
          const bristle = bristles[firstBristle + Math.floor((crosswisePosition + 1) * 16)]
          // Bristles with high values run out earlier, which frays the ends: on the center line, a
          // value of 0 reaches the full length and 1 only 68 percent.
          const edgeDistance =
            Math.abs(lengthwisePosition) + crosswisePosition * crosswisePosition * 0.35 + bristle * 0.32
          if (edgeDistance > 1) continue
          const pixelIndex = row * width + column
          // Paint thins out toward the ends, and the extra 0.25 raises a ridge along both sides,
          // as if the brush had pushed paint outward.
          const paintHeight =
            paintLoad * (0.55 + 0.45 * bristle) * (1 - edgeDistance * edgeDistance * edgeDistance * 0.6) +
            0.25 * (Math.abs(crosswisePosition) > 0.8 ? 1 : 0)
          const bristleTone = (bristle - 0.5) * 13 * thickness
          // The outermost part fades out: an edge distance of 0.93 gives half opacity.
          const opacity = edgeDistance > 0.86 ? (1 - edgeDistance) / 0.14 : 1
          data[pixelIndex * 3] = clamp(mix(data[pixelIndex * 3], red + bristleTone, opacity), 0, 255)
          data[pixelIndex * 3 + 1] = clamp(
            mix(data[pixelIndex * 3 + 1], green + bristleTone, opacity),
            0,
            255,
          )
          data[pixelIndex * 3 + 2] = clamp(mix(data[pixelIndex * 3 + 2], blue + bristleTone, opacity), 0, 255)
          paintHeights[pixelIndex] = mix(paintHeights[pixelIndex], paintHeight, opacity)
        }
      }
    }
  })

  // Small pictures get stronger relief: 1.5 up to a width of 500, and 1 at a width of 1000.
  const reliefScale = Math.min(1, 500 / width) + 0.5
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const pixelIndex = row * width + column
      // In the first column and the first row a pixel is compared with itself, which gives no
      // slope and avoids reading outside the array or from the previous row.
      const leftHeight = paintHeights[pixelIndex - (column ? 1 : 0)]
      const heightAbove = paintHeights[pixelIndex - (row ? width : 0)]
      // The weave of the canvas shows most where no paint lies and fades as the paint gets
      // thicker.
      const canvasWeave =
        Math.sin((column / width) * 900) * Math.sin((row / width) * 900) * (1 - paintHeights[pixelIndex]) * 3
      // Paint that rises from the left or from above gets brighter and falling paint darker, as if
      // lit from the upper left. The limits allow stronger highlights than shadows.
      const shading = clamp(
        (paintHeights[pixelIndex] - leftHeight + paintHeights[pixelIndex] - heightAbove) *
          24 *
          thickness *
          reliefScale +
          canvasWeave,
        -26,
        42,
      )
      for (let i = 0; i < 3; i++) data[pixelIndex * 3 + i] = clamp(data[pixelIndex * 3 + i] + shading, 0, 255)
    }
  }
  return picture
}
