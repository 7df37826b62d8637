import sharp from 'sharp'
import { cloud } from './noise'

/** Red, green and blue, one byte each, row by row. */
export interface Picture {
  width: number
  height: number
  data: Uint8Array
}

export const blank = (width: number, height: number): Picture => ({
  width,
  height,
  data: new Uint8Array(width * height * 3),
})

export const raw = ({ width, height, data }: Picture) => sharp(data, { raw: { width, height, channels: 3 } })

/** Draws SVG content that is laid out in a box of its own units. */
export function svg(width: number, height: number, box: string, content: string): Buffer {
  return Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="${width}" height="${height}" viewBox="${box}" preserveAspectRatio="none">${content}</svg>`,
  )
}

/** The brightness of a drawing in white on black, as numbers from 0 to 1. */
export async function mask(
  width: number,
  height: number,
  box: string,
  content: string,
): Promise<Float32Array> {
  const bytes = await sharp(
    svg(width, height, box, `<rect x="-9999" y="-9999" width="99999" height="99999"/>${content}`),
  )
    .greyscale()
    .raw()
    .toBuffer()
  const values = new Float32Array(width * height)
  for (let at = 0; at < values.length; at++) values[at] = bytes[at] / 255
  return values
}

/** A drawing with its transparency: red, green, blue, alpha. */
export const layer = (width: number, height: number, box: string, content: string): Promise<Buffer> =>
  sharp(svg(width, height, box, content))
    .ensureAlpha()
    .raw()
    .toBuffer()

export async function paste(
  below: Picture,
  parts: {
    input: Buffer
    left?: number
    top?: number
    blend?: 'over' | 'multiply' | 'screen' | 'soft-light'
  }[],
): Promise<Picture> {
  const { data, info } = await raw(below)
    .composite(parts.map((part) => ({ left: 0, top: 0, ...part })))
    .removeAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true })
  return { width: info.width, height: info.height, data }
}

/** A part of a picture, in shares of its width and height. */
export interface Part {
  x: number
  y: number
  w: number
  h: number
}

/** A part blown up to `width`. */
export async function cropped(picture: Picture, { x, y, w, h }: Part, width: number): Promise<Picture> {
  const part = {
    left: Math.floor(picture.width * x),
    top: Math.floor(picture.height * y),
    width: Math.max(1, Math.floor(picture.width * w)),
    height: Math.max(1, Math.floor(picture.height * h)),
  }
  const height = Math.max(1, Math.round((width * part.height) / part.width))
  return {
    width,
    height,
    data: await raw(picture).extract(part).resize(width, height, { fit: 'fill' }).raw().toBuffer(),
  }
}

/** Reads a drawing with its edges frayed, as a brush leaves them on paper; `amount` in shares of the width. */
export function frayed(values: Float32Array, width: number, height: number, amount: number): Float32Array {
  const rough = new Float32Array(values.length)
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const x = column / width
      const y = row / width
      const dx = Math.round((cloud(x * 2.1, y * 2.1) - 0.5) * amount * width)
      const dy = Math.round((cloud(x * 2.1 + 0.37, y * 2.1 + 0.61) - 0.5) * amount * width)
      const fx = Math.min(width - 1, Math.max(0, column + dx))
      const fy = Math.min(height - 1, Math.max(0, row + dy))
      rough[row * width + column] = values[fy * width + fx]
    }
  }
  return rough
}
