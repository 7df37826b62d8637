import { createPicture, overlay, toSharp, createSvgDocument, type Picture } from './picture'
import { SeededRandom } from './random'

const wallGradients = [
  ['#ebe5da', '#cdc4b5'],
  ['#e4e5e3', '#c3c6c5'],
]

/** Length of the picture's longer side, as a fraction of the image width. */
const PICTURE_SIZE = 0.86

/**
 * Borders around the pictures of each style, from the inside out. Widths are in thousandths of the image width. Styles
 * that are not listed, such as prints, have no border.
 */
const bordersByStyle: Record<string, { width: number; color: string; edgeColor: string }[]> = {
  ink: [{ width: 16, color: '#d8ceb8', edgeColor: '#b9ac92' }],
  oil: [
    { width: 7, color: '#2b211b', edgeColor: '#17100c' },
    { width: 15, color: '#a07a50', edgeColor: '#6d4c2e' },
  ],
}

/** Creates the square main image of a flat artwork: the complete picture on a plain wall. */
export async function mountOnWall(
  picture: Picture,
  width: number,
  style: string,
  seed: number,
): Promise<Picture> {
  const [lightColor, darkColor] = new SeededRandom(`${style}-${seed}-mount`).pick(wallGradients)
  const pictureScale = (PICTURE_SIZE * width) / Math.max(picture.width, picture.height)
  const pictureWidth = Math.round(picture.width * pictureScale)
  const pictureHeight = Math.round(picture.height * pictureScale)
  const pictureLeft = Math.round((width - pictureWidth) / 2)
  const pictureTop = Math.round((width - pictureHeight) / 2)
  const unitsPerPixel = 1000 / width
  let totalBorderWidth = 0
  const borderRects = (bordersByStyle[style] ?? []).map(({ width, color, edgeColor }) => {
    totalBorderWidth += width
    return `<rect x="${pictureLeft * unitsPerPixel - totalBorderWidth}" y="${pictureTop * unitsPerPixel - totalBorderWidth}" width="${pictureWidth * unitsPerPixel + 2 * totalBorderWidth}" height="${pictureHeight * unitsPerPixel + 2 * totalBorderWidth}" fill="${color}" stroke="${edgeColor}" stroke-width="1.5"/>`
  })
  const wallSvg = `
    <defs><linearGradient id="wall" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="${lightColor}"/><stop offset="1" stop-color="${darkColor}"/></linearGradient>
    <filter id="fall" x="-20%" y="-20%" width="140%" height="150%"><feGaussianBlur stdDeviation="10"/></filter></defs>
    <rect width="1000" height="1000" fill="url(#wall)"/>
    <rect x="${pictureLeft * unitsPerPixel - totalBorderWidth + 6}" y="${pictureTop * unitsPerPixel - totalBorderWidth + 12}" width="${pictureWidth * unitsPerPixel + 2 * totalBorderWidth}" height="${pictureHeight * unitsPerPixel + 2 * totalBorderWidth}" fill="#3a3226" fill-opacity=".46" filter="url(#fall)"/>
    ${borderRects.reverse().join('')}`
  const resizedPicture = await toSharp(picture)
    .resize(pictureWidth, pictureHeight, { fit: 'fill', kernel: 'lanczos3' })
    .png({ compressionLevel: 1 })
    .toBuffer()
  return overlay(createPicture(width, width), [
    { input: createSvgDocument(width, width, '0 0 1000 1000', wallSvg) },
    { input: resizedPicture, left: pictureLeft, top: pictureTop },
  ])
}
