import type { Poster } from '@/platform/canvas'

interface Place {
  disc: { x: number; y: number; radius: number }
  code: { x: number; y: number; size: number }
}

interface Size {
  width: number
  height: number
  /** Where the code goes, by the number that the server has for it. */
  places: Record<number, Place> & { 0: Place }
}

const place = (x: number, y: number, radius: number, left: number, top: number, size: number): Place => ({
  disc: { x, y, radius },
  code: { x: left, y: top, size },
})

export const smallPoster: Size = {
  width: 375,
  height: 600,
  places: {
    0: place(188, 305, 36, 154, 271, 68),
    1: place(188, 480, 36, 154, 446, 68),
    2: place(315, 545, 34, 282, 512, 66),
  },
}

export const largePoster: Size = {
  width: 640,
  height: 1024,
  places: {
    0: place(319.5, 516.5, 57.5, 262, 459, 110),
    1: place(319.5, 823.5, 57.5, 262, 766, 110),
    2: place(537.5, 929.5, 57.5, 480, 872, 110),
  },
}

/** A picture of the server's with a QR code on it, in a white disc. */
export function codePoster(
  { width, height, places }: Size,
  { picture, code, position = 0 }: { picture: string; code: string; position?: number },
): Poster {
  const { disc, code: square } = places[position] ?? places[0]
  const { radius } = disc
  const round = { x: disc.x - radius, y: disc.y - radius, width: radius * 2, height: radius * 2, radius }
  return {
    width,
    height,
    steps: [
      { image: picture, x: 0, y: 0, width, height },
      { ...round, fill: '#fff', outline: '#fff' },
      { image: code, x: square.x, y: square.y, width: square.size, height: square.size, within: round },
    ],
  }
}
