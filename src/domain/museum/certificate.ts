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

/** Read on the smallest phone, too. */
const LETTER = 13

const print = (text: string, x: number, y: number, wrap?: TextStep['wrap']): TextStep => ({
  text,
  x,
  y,
  size: LETTER,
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
            print('编号：', 14, 404),
            print(`#${copy.number}`, 53, 404),
            print('作品名称：', 14, 430),
            print(name, 79, 430, { width: 84, height: 17, lines: 3 }),
            print('密文：', 168, 404),
            print(cipherOf(copy.code), 207, 404, { width: 80, height: 16, lines: 5 }),
            { qr: certificateLink(copy, ground), x: 301, y: 390, size: 60 },
            print('长按保存', 305, 468),
          ]
        : [print('作品名称：', 14, 404), print(name, 79, 404)]),
    ],
  }
}
