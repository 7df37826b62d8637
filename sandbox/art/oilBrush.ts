import { clamp, noise, mix } from './noise'
import { createPicture, toSharp, type Picture } from './picture'
import type { SeededRandom } from './random'

/** Turns a picture into an oil painting: layers of strokes from broad to fine brushes, with light on the thick paint. */
export async function paintInOil(
  sketch: Picture,
  width: number,
  height: number,
  random: SeededRandom,
  brushSizes = [0.075, 0.036, 0.017],
  thickness = 1,
  /** Resolution at which colors and edges are sampled from the sketch. */
  sampleWidth = 240,
): Promise<Picture> {
  const sampleHeight = Math.round((sampleWidth * height) / width)
  const [sharpSamples, blurredSamples] = await Promise.all([
    toSharp(sketch).resize(sampleWidth, sampleHeight, { fit: 'fill' }).raw().toBuffer(),
    toSharp(sketch).resize(sampleWidth, sampleHeight, { fit: 'fill' }).blur(3).raw().toBuffer(),
  ])
  const picture = createPicture(width, height)
  const { data } = picture
  const paintHeights = new Float32Array(width * height)
  data.set(
    await toSharp(sketch)
      .resize(width, height, { fit: 'fill' })
      .blur(Math.max(1, width / 60))
      .raw()
      .toBuffer(),
  )
  const brightnessAt = (pixels: Buffer, x: number, y: number) => {
    const pixel = (clamp(y, 0, sampleHeight - 1) * sampleWidth + clamp(x, 0, sampleWidth - 1)) * 3
    return pixels[pixel] * 0.3 + pixels[pixel + 1] * 0.59 + pixels[pixel + 2] * 0.11
  }
  const bristles = Float32Array.from({ length: 1024 }, () => random.next())

  // a brush finer than a pixel changes nothing
  const brushes = brushSizes.filter((size, pass) => !pass || size * width > 0.8)
  brushes.forEach((size, pass) => {
    const brushWidth = size * width
    const spacing = brushWidth * (pass ? 0.8 : 0.7)
    const positions: [number, number][] = []
    for (let y = 0; y < height + spacing; y += spacing)
      for (let x = 0; x < width + spacing; x += spacing) positions.push([x, y])
    for (let i = positions.length - 1; i > 0; i--) {
      const j = Math.floor(random.next() * (i + 1))
      ;[positions[i], positions[j]] = [positions[j], positions[i]]
    }
    for (const [gridX, gridY] of positions) {
      const x = gridX + random.between(-0.5, 0.5) * spacing
      const y = gridY + random.between(-0.5, 0.5) * spacing
      const sampleX = Math.floor(clamp((x / width) * sampleWidth, 0, sampleWidth - 1))
      const sampleY = Math.floor(clamp((y / height) * sampleHeight, 0, sampleHeight - 1))
      const dx =
        brightnessAt(blurredSamples, sampleX + 2, sampleY) -
        brightnessAt(blurredSamples, sampleX - 2, sampleY)
      const dy =
        brightnessAt(blurredSamples, sampleX, sampleY + 2) -
        brightnessAt(blurredSamples, sampleX, sampleY - 2)
      const gradient = Math.hypot(dx, dy)
      const pixels = pass === brushes.length - 1 ? sharpSamples : blurredSamples
      const source = (sampleY * sampleWidth + sampleX) * 3
      // fine brushes only paint areas with details
      if (pass) {
        const detail =
          Math.abs(
            brightnessAt(sharpSamples, sampleX, sampleY) - brightnessAt(blurredSamples, sampleX, sampleY),
          ) +
          gradient * 0.5
        if (detail < 2.5 + 2.5 * pass && random.next() > 0.16 / pass) continue
      }
      const flow = (noise((x / width) * 0.35, (y / width) * 0.35) - 0.5) * 2.4
      const angle = gradient > 4 ? Math.atan2(dx, -dy) : flow
      const cos = Math.cos(angle)
      const sin = Math.sin(angle)
      const length = brushWidth * random.between(1.1, 1.9)
      const halfWidth = brushWidth * 0.5
      const brightnessShift = random.between(-9, 9) * thickness
      const warmth = random.between(-5, 5) * thickness
      const r = pixels[source] + brightnessShift + warmth
      const g = pixels[source + 1] + brightnessShift
      const b = pixels[source + 2] + brightnessShift - warmth
      const paintLoad = random.between(0.5, 1)
      const firstBristle = random.integer(0, 900)
      const reachX = Math.abs(cos) * length + Math.abs(sin) * halfWidth
      const reachY = Math.abs(sin) * length + Math.abs(cos) * halfWidth
      const endY = Math.min(height - 1, Math.floor(y + reachY))
      const endX = Math.min(width - 1, Math.floor(x + reachX))
      for (let row = Math.max(0, Math.ceil(y - reachY)); row <= endY; row++) {
        for (let column = Math.max(0, Math.ceil(x - reachX)); column <= endX; column++) {
          const offsetX = column - x
          const offsetY = row - y
          const along = (offsetX * cos + offsetY * sin) / length
          const across = (offsetY * cos - offsetX * sin) / halfWidth
          if (along < -1 || along > 1 || across < -1 || across > 1) continue
          const bristle = bristles[firstBristle + Math.floor((across + 1) * 16)]
          const edgeDistance = Math.abs(along) + across * across * 0.35 + bristle * 0.32
          if (edgeDistance > 1) continue
          const pixel = row * width + column
          const paintHeight =
            paintLoad * (0.55 + 0.45 * bristle) * (1 - edgeDistance * edgeDistance * edgeDistance * 0.6) +
            0.25 * (Math.abs(across) > 0.8 ? 1 : 0)
          const bristleTone = (bristle - 0.5) * 13 * thickness
          const opacity = edgeDistance > 0.86 ? (1 - edgeDistance) / 0.14 : 1
          data[pixel * 3] = clamp(mix(data[pixel * 3], r + bristleTone, opacity), 0, 255)
          data[pixel * 3 + 1] = clamp(mix(data[pixel * 3 + 1], g + bristleTone, opacity), 0, 255)
          data[pixel * 3 + 2] = clamp(mix(data[pixel * 3 + 2], b + bristleTone, opacity), 0, 255)
          paintHeights[pixel] = mix(paintHeights[pixel], paintHeight, opacity)
        }
      }
    }
  })

  const reliefScale = Math.min(1, 500 / width) + 0.5
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const pixel = row * width + column
      const left = paintHeights[pixel - (column ? 1 : 0)]
      const above = paintHeights[pixel - (row ? width : 0)]
      const weave =
        Math.sin((column / width) * 900) * Math.sin((row / width) * 900) * (1 - paintHeights[pixel]) * 3
      const shading = clamp(
        (paintHeights[pixel] - left + paintHeights[pixel] - above) * 24 * thickness * reliefScale + weave,
        -26,
        42,
      )
      for (let i = 0; i < 3; i++) data[pixel * 3 + i] = clamp(data[pixel * 3 + i] + shading, 0, 255)
    }
  }
  return picture
}
