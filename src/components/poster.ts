import type { Poster } from '@/platform/canvas'

/**
 * Position of a QR code and of the white disc on which it is drawn. `disc` is given by its center, `code` by its top left
 * corner.
 */
interface CodePlacement {
  disc: { x: number; y: number; radius: number }
  code: { x: number; y: number; size: number }
}

interface PosterLayout {
  width: number
  height: number
  /** Possible places for the QR code, by the `position` value that the server sends. */
  placements: Record<number, CodePlacement> & { 0: CodePlacement }
}

const createPlacement = (
  discCenterX: number,
  discCenterY: number,
  discRadius: number,
  qrCodeLeft: number,
  qrCodeTop: number,
  qrCodeSize: number,
): CodePlacement => ({
  disc: { x: discCenterX, y: discCenterY, radius: discRadius },
  code: { x: qrCodeLeft, y: qrCodeTop, size: qrCodeSize },
})

export const smallPoster: PosterLayout = {
  width: 375,
  height: 600,
  placements: {
    0: createPlacement(188, 305, 36, 154, 271, 68),
    1: createPlacement(188, 480, 36, 154, 446, 68),
    2: createPlacement(315, 545, 34, 282, 512, 66),
  },
}

export const largePoster: PosterLayout = {
  width: 640,
  height: 1024,
  placements: {
    0: createPlacement(319.5, 516.5, 57.5, 262, 459, 110),
    1: createPlacement(319.5, 823.5, 57.5, 262, 766, 110),
    2: createPlacement(537.5, 929.5, 57.5, 480, 872, 110),
  },
}

/** `picture` is the URL of the background, and `code` the URL of the QR code's image. */
export function createQrCodePoster(
  { width, height, placements }: PosterLayout,
  { picture, code, position = 0 }: { picture: string; code: string; position?: number },
): Poster {
  const { disc, code: codeSquare } = placements[position] ?? placements[0]
  const { radius } = disc
  const circle = { x: disc.x - radius, y: disc.y - radius, width: radius * 2, height: radius * 2, radius }
  return {
    width,
    height,
    steps: [
      { image: picture, x: 0, y: 0, width, height },
      { ...circle, fill: '#fff', outline: '#fff' },
      {
        image: code,
        x: codeSquare.x,
        y: codeSquare.y,
        width: codeSquare.size,
        height: codeSquare.size,
        clip: circle,
      },
    ],
  }
}
