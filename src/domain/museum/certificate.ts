import type { Area, Poster, TextStep } from '@/platform/canvas'
import { certificateStripColors } from './styles'
import { getMuseumMediaUrl } from './mediaUrl'

/** A copy of a collectible, which has a number and the private signature of its owner. */
export interface OwnedCopy {
  /** URL of the copy's page. The value of its first parameter is the encrypted signature. */
  pageUrl: string
  serialNumber: string
}

/**
 * The URL in the QR code of the certificate. The URL must not contain the key that decrypts the signature, because
 * anyone can scan the code.
 */
export const createCertificateUrl = ({ pageUrl, serialNumber }: OwnedCopy, backgroundIndex: number) =>
  `${pageUrl}&userGoodsNum=${serialNumber}&bgc=${backgroundIndex}`

export const extractSignature = (pageUrl: string) => /=([^&]*)/.exec(pageUrl)?.[1] ?? ''

/**
 * Scales a picture and centers it in an area. A landscape picture gets the width of the area, a portrait picture its
 * height, and a square picture its shorter side.
 */
export function fitIntoArea({ x, y, width, height }: Area, picture: { width: number; height: number }): Area {
  const fillsWidth = picture.width > picture.height || (picture.width === picture.height && width <= height)
  const scale = fillsWidth ? width / picture.width : height / picture.height
  const [scaledWidth, scaledHeight] = [picture.width * scale, picture.height * scale]
  return {
    x: x + (width - scaledWidth) / 2,
    y: y + (height - scaledHeight) / 2,
    width: scaledWidth,
    height: scaledHeight,
  }
}

const POSTER_WIDTH = 375
/**
 * Height of the photo of a museum wall, on which the artwork is displayed. The colored strip below contains the
 * details.
 */
const WALL_HEIGHT = 375
const POSTER_HEIGHT = 480
/** One pixel wider than the poster, because rounding could leave a white line at the right edge. */
const BACKGROUND_WIDTH = POSTER_WIDTH + 1

/** Large enough to be legible on the smallest phones. */
const FONT_SIZE = 13

const createText = (text: string, x: number, y: number, wrap?: TextStep['wrap']): TextStep => ({
  text,
  x,
  y,
  size: FONT_SIZE,
  color: '#fff',
  wrap,
})

/**
 * Creates a poster that shows a collectible on the photo of a museum wall. `backgroundIndex` selects the photo. For an
 * owned copy, the poster also contains the serial number, the encrypted signature and a QR code.
 */
export function createCertificate(
  { name, picUrl }: { name: string; picUrl: string },
  backgroundIndex: number,
  copy?: OwnedCopy,
): Poster {
  return {
    width: POSTER_WIDTH,
    height: POSTER_HEIGHT,
    steps: [
      {
        image: getMuseumMediaUrl(`wall-${backgroundIndex}.jpg`),
        x: 0,
        y: 0,
        width: BACKGROUND_WIDTH,
        height: WALL_HEIGHT,
      },
      { image: picUrl, x: 0, y: 15, width: POSTER_WIDTH, height: 340, fit: fitIntoArea },
      {
        fill: certificateStripColors[backgroundIndex],
        x: 0,
        y: WALL_HEIGHT,
        width: BACKGROUND_WIDTH,
        height: POSTER_HEIGHT - WALL_HEIGHT,
      },
      ...(copy
        ? [
            createText('编号：', 14, 404),
            createText(`#${copy.serialNumber}`, 53, 404),
            createText('作品名称：', 14, 430),
            createText(name, 79, 430, { width: 84, height: 17, lines: 3 }),
            createText('密文：', 168, 404),
            createText(extractSignature(copy.pageUrl), 207, 404, { width: 80, height: 16, lines: 5 }),
            { qr: createCertificateUrl(copy, backgroundIndex), x: 301, y: 390, size: 60 },
            createText('长按保存', 305, 468),
          ]
        : [createText('作品名称：', 14, 404), createText(name, 79, 404)]),
    ],
  }
}
