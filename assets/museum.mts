/**
 * Generates museum images that are stored on the server: walls as certificate backgrounds, and samples of the nameplate
 * fonts.
 */
import { mkdirSync } from 'node:fs'
import sharp from 'sharp'
import { clamp, noise } from '../sandbox/art/noise'
import { drawNameplate } from '../sandbox/art/nameplate'
import { nameplateFonts, certificateStripColors } from '../src/domain/museum/styles'

const outputFolder = 'sandbox/media/museum'
mkdirSync(outputFolder, { recursive: true })

const IMAGE_SIZE = 1125
for (const [index, color] of certificateStripColors.entries()) {
  // The colour has to be written as `#rrggbb`: the slices at 1, 3 and 5 give red, green and blue,
  // so `#f1ece4` becomes 241, 236, 228.
  const wallColor = [1, 3, 5].map((offset) => parseInt(color.slice(offset, offset + 2), 16))
  const pixels = new Uint8Array(IMAGE_SIZE * IMAGE_SIZE * 3)
  for (let y = 0; y < IMAGE_SIZE; y++) {
    for (let x = 0; x < IMAGE_SIZE; x++) {
      const [offsetX, offsetY] = [x / IMAGE_SIZE - 0.5, y / IMAGE_SIZE]
      // the wall is lit by a lamp above the certificate, and its plaster is slightly uneven
      const lampLight = Math.exp(-((offsetX / 0.42) ** 2) - ((offsetY - 0.3) / 0.52) ** 2)
      // Under the lamp `lampLight` is 1 and the brightness about 1.26; in a lower corner it falls
      // to about 0.68. The random grain is drawn once for a pixel, not for each channel, so it
      // doesn't tint the wall.
      const brightness =
        0.66 + 0.6 * lampLight + 0.05 * (noise(x / 900, y / 900) - 0.5) + 0.02 * (Math.random() - 0.5)
      // A Uint8Array wraps instead of stopping at 255. A channel of 200 under the lamp comes to
      // about 268, which would be stored as 12 without the clamp.
      for (const channel of [0, 1, 2])
        pixels[(y * IMAGE_SIZE + x) * 3 + channel] = clamp(
          wallColor[channel] * brightness + 16 * lampLight,
          0,
          255,
        )
    }
  }
  await sharp(pixels, { raw: { width: IMAGE_SIZE, height: IMAGE_SIZE, channels: 3 } })
    .jpeg({ quality: 80 })
    .toFile(`${outputFolder}/wall-${index}.jpg`)
}

for (const { id, label, font } of nameplateFonts) {
  const [width, height, fontSize] = [160, 56, label.length > 5 ? 22 : 28]
  // Counts each character as a full square: four at 28 take 112 of 160 and start at 24. From eight
  // characters on, `left` turns negative.
  const left = (width - label.length * fontSize) / 2
  const nameplate = { name: label, font, fontSize, fontColor: '#f1ece4', width, height, left, top: 38 }
  await sharp(await drawNameplate(nameplate, 2))
    .png({ palette: true })
    .toFile(`${outputFolder}/font-${id}.png`)
}
