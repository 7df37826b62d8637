/** What the museum's pages take from the object storage: walls behind a certificate, and samples of the plates' hands. */
import { mkdirSync } from 'node:fs'
import sharp from 'sharp'
import { clamp, cloud } from '../sandbox/art/noise'
import { drawPlate } from '../sandbox/art/plate'
import { fonts, strips } from '../src/domain/museum/looks'

const folder = 'sandbox/media/museum'
mkdirSync(folder, { recursive: true })

const SIZE = 1125
for (const [place, colour] of strips.entries()) {
  const wall = [1, 3, 5].map((at) => parseInt(colour.slice(at, at + 2), 16))
  const data = new Uint8Array(SIZE * SIZE * 3)
  for (let y = 0; y < SIZE; y++) {
    for (let x = 0; x < SIZE; x++) {
      const [across, down] = [x / SIZE - 0.5, y / SIZE]
      // a lamp above the piece, and plaster that is never quite even
      const lamp = Math.exp(-((across / 0.42) ** 2) - ((down - 0.3) / 0.52) ** 2)
      const light = 0.66 + 0.6 * lamp + 0.05 * (cloud(x / 900, y / 900) - 0.5) + 0.02 * (Math.random() - 0.5)
      for (const part of [0, 1, 2])
        data[(y * SIZE + x) * 3 + part] = clamp(wall[part] * light + 16 * lamp, 0, 255)
    }
  }
  await sharp(data, { raw: { width: SIZE, height: SIZE, channels: 3 } })
    .jpeg({ quality: 80 })
    .toFile(`${folder}/wall-${place}.jpg`)
}

for (const { id, label, font } of fonts) {
  const [width, height, fontSize] = [160, 56, label.length > 5 ? 22 : 28]
  const left = (width - label.length * fontSize) / 2
  const sample = { name: label, font, fontSize, fontColor: '#f1ece4', width, height, left, top: 38 }
  await sharp(await drawPlate(sample, 2))
    .png({ palette: true })
    .toFile(`${folder}/font-${id}.png`)
}
