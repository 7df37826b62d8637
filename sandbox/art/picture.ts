import sharp from 'sharp'
import { noise } from './noise'

/** An image as RGB pixels. `data` has one byte per channel, row by row. */
export interface Picture {
  width: number
  height: number
  data: Uint8Array
}

export const createPicture = (width: number, height: number): Picture => ({
  width,
  height,
  data: new Uint8Array(width * height * 3),
})

export const toSharp = ({ width, height, data }: Picture) =>
  sharp(data, { raw: { width, height, channels: 3 } })

/** Wraps SVG content in a document; `viewBox` defines the units that the content uses. */
export function createSvgDocument(width: number, height: number, viewBox: string, content: string): Buffer {
  return Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="${width}" height="${height}" viewBox="${viewBox}" preserveAspectRatio="none">${content}</svg>`,
  )
}

/** Renders SVG that is drawn in white on black. Returns one value per pixel, from 0 (black) to 1 (white). */
export async function renderMask(
  width: number,
  height: number,
  viewBox: string,
  content: string,
): Promise<Float32Array> {
  const pixels = await sharp(
    createSvgDocument(
      width,
      height,
      viewBox,
      `<rect x="-9999" y="-9999" width="99999" height="99999"/>${content}`,
    ),
  )
    .greyscale()
    .raw()
    .toBuffer()
  const brightnesses = new Float32Array(width * height)
  for (let index = 0; index < brightnesses.length; index++) brightnesses[index] = pixels[index] / 255
  return brightnesses
}

/** Renders SVG as RGBA pixels. */
export const renderLayer = (
  width: number,
  height: number,
  viewBox: string,
  content: string,
): Promise<Buffer> =>
  sharp(createSvgDocument(width, height, viewBox, content))
    .ensureAlpha()
    .raw()
    .toBuffer()

export async function overlay(
  background: Picture,
  layers: {
    input: Buffer
    left?: number
    top?: number
    blend?: 'over' | 'multiply' | 'screen' | 'soft-light'
  }[],
): Promise<Picture> {
  const { data, info } = await toSharp(background)
    .composite(layers.map((layer) => ({ left: 0, top: 0, ...layer })))
    .removeAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true })
  return { width: info.width, height: info.height, data }
}

/** A part of a picture, in fractions of its width and height. */
export interface Region {
  x: number
  y: number
  width: number
  height: number
}

/** Cuts a region out of a picture and scales it to `width`. */
export async function crop(
  picture: Picture,
  { x, y, width: regionWidth, height: regionHeight }: Region,
  width: number,
): Promise<Picture> {
  const pixelArea = {
    left: Math.floor(picture.width * x),
    top: Math.floor(picture.height * y),
    width: Math.max(1, Math.floor(picture.width * regionWidth)),
    height: Math.max(1, Math.floor(picture.height * regionHeight)),
  }
  const height = Math.max(1, Math.round((width * pixelArea.height) / pixelArea.width))
  return {
    width,
    height,
    data: await toSharp(picture).extract(pixelArea).resize(width, height, { fit: 'fill' }).raw().toBuffer(),
  }
}

/**
 * Makes the edges of a mask rough, like ink on paper. `maxShift` limits the shift of each pixel, as a fraction of the
 * width.
 */
export function roughenEdges(
  mask: Float32Array,
  width: number,
  height: number,
  maxShift: number,
): Float32Array {
  const roughMask = new Float32Array(mask.length)
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const x = column / width
      const y = row / width
      const shiftX = Math.round((noise(x * 2.1, y * 2.1) - 0.5) * maxShift * width)
      const shiftY = Math.round((noise(x * 2.1 + 0.37, y * 2.1 + 0.61) - 0.5) * maxShift * width)
      const sourceX = Math.min(width - 1, Math.max(0, column + shiftX))
      const sourceY = Math.min(height - 1, Math.max(0, row + shiftY))
      roughMask[row * width + column] = mask[sourceY * width + sourceX]
    }
  }
  return roughMask
}
