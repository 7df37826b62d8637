import type { Area, Poster, TextStep } from '@/platform/canvas'
import { strips } from './looks'
import { stored } from './stored'

/** A copy in its owner's hands. */
export interface HeldCopy {
  /** Address of the copy's page: what follows its first "=" is the signature in cipher. */
  code: string
  number: string
}

/** Whoever scans the code needs the key to read the signature: it never stands in the link. */
export const certificateLink = ({ code, number }: HeldCopy, ground: number) =>
  `${code}&userGoodsNum=${number}&bgc=${ground}`

export const cipherOf = (code: string) => /=([^&]*)/.exec(code)?.[1] ?? ''

/** A landscape is as wide as its area, a portrait as high; a square one follows the shorter side. */
export function containImg({ x, y, width, height }: Area, picture: { width: number; height: number }): Area {
  const isWide = picture.width > picture.height || (picture.width === picture.height && width <= height)
  const scale = isWide ? width / picture.width : height / picture.height
  const [wide, high] = [picture.width * scale, picture.height * scale]
  return { x: x + (width - wide) / 2, y: y + (height - high) / 2, width: wide, height: high }
}

const WIDTH = 375
/** Height of the wall; the strip with the copy's data lies below it. */
const WALL = 375
const HEIGHT = 480
/** The ground goes on past the edge: half a pixel of a screen would stay white there. */
const GROUND = WIDTH + 1

const print = (text: string, x: number, y: number, wrap?: TextStep['wrap']): TextStep => ({
  text,
  x,
  y,
  size: 11,
  colour: '#fff',
  wrap,
})

/** The piece alone on its wall; for its owner with number, cipher and code. */
export function certificate(
  { name, picUrl }: { name: string; picUrl: string },
  ground: number,
  copy?: HeldCopy,
): Poster {
  return {
    width: WIDTH,
    height: HEIGHT,
    steps: [
      { image: stored(`wall-${ground}.jpg`), x: 0, y: 0, width: GROUND, height: WALL },
      { image: picUrl, x: 0, y: 15, width: WIDTH, height: 340, fit: containImg },
      { fill: strips[ground], x: 0, y: WALL, width: GROUND, height: HEIGHT - WALL },
      ...(copy
        ? [
            print('编号：', 20, 404),
            print(`#${copy.number}`, 52, 404),
            print('作品名称：', 20, 430),
            print(name, 74, 430, { width: 80, height: 15, lines: 3 }),
            print('密文：', 172, 404),
            print(cipherOf(copy.code), 204, 404, { width: 84, height: 14, lines: 5 }),
            { qr: certificateLink(copy, ground), x: 300, y: 392, size: 60 },
            print('长按保存', 308, 467),
          ]
        : [print('作品名称：', 20, 404), print(name, 74, 404)]),
    ],
  }
}
