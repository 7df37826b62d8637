import { mkdir, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import sharp from 'sharp'
import { createIconFontStylesheet } from './iconFont.mjs'
import { images } from './images.mjs'

const projectFolder = fileURLToPath(new URL('..', import.meta.url))
const PIXEL_RATIO = 3

/**
 * Saves an image as PNG or JPEG. PNGs are limited to 256 colors to make them smaller, except for images with gradients
 * or blur, in which so few colors would cause visible bands.
 */
async function saveImage(file, { svg }) {
  const image = sharp(Buffer.from(svg), { density: 72 * PIXEL_RATIO })
  const encodedImage = file.endsWith('.jpg')
    ? image.flatten({ background: '#ffffff' }).jpeg({ quality: 88 })
    : image.png({ palette: !/Gradient|Blur/.test(svg), quality: 92, effort: 10, compressionLevel: 9 })
  await mkdir(dirname(file), { recursive: true })
  await writeFile(file, await encodedImage.toBuffer())
}

const imageFiles = Object.entries(images).flatMap(([folder, folderImages]) =>
  Object.entries(folderImages).map(([name, image]) => [
    join(projectFolder, 'src/static', folder, name),
    image,
  ]),
)
await Promise.all(imageFiles.map(([file, image]) => saveImage(file, image)))
await writeFile(join(projectFolder, 'src/styles/iconfont.css'), await createIconFontStylesheet())
console.log(`Generated ${imageFiles.length} images and the icon font`)
