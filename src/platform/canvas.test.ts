import jsQR from 'jsqr'
import { expect, test, vi } from 'vitest'
import { drawPoster, wrapText } from './canvas'

test.each([
  ['松石', 4, 3, ['松石']],
  ['松石间意', 3, 3, ['松石间', '意']],
  ['松石间意图', 2, 2, ['松石', '间..']],
  ['松石间意', 2, 2, ['松石', '间..']],
  ['松石间意', 2, 3, ['松石', '间意']],
])(
  'wrapText breaks "%s" (line width %i, at most %i lines) into %j',
  (text, lineWidth, maxLines, expectedLines) => {
    expect(wrapText(text, (part) => part.length, lineWidth, maxLines)).toEqual(expectedLines)
  },
)

/** A canvas mock that only draws rectangles, into an array of pixels. */
function createCanvas(sideLength: number) {
  const pixels = new Uint8ClampedArray(sideLength * sideLength * 4)
  let gray = 0
  let scale = 1
  const context = {
    scale: (x: number) => (scale = x),
    setFillStyle: (color: string) => (gray = color === '#000' ? 0 : 255),
    fillRect(...area: number[]) {
      const [left, top, width, height] = area.map((length) => length * scale)
      for (let y = Math.round(top); y < Math.round(top + height); y++)
        pixels.fill(
          gray,
          (y * sideLength + Math.round(left)) * 4,
          (y * sideLength + Math.round(left + width)) * 4,
        )
    },
    draw: (_: boolean, done: () => void) => done(),
    save: () => undefined,
    restore: () => undefined,
  }
  return { pixels, context }
}

test('drawPoster draws a readable QR code', async () => {
  const { pixels, context } = createCanvas(240)
  Object.assign(uni, {
    getSystemInfoSync: () => ({ pixelRatio: 1 }),
    createCanvasContext: () => context,
    canvasToTempFilePath: vi.fn(({ success }) => success({ tempFilePath: 'poster.jpg' })),
  })
  const link = 'https://velmora.test/#/pages/first/first?recommand=recommend&recommandId=7'
  await drawPoster({ width: 80, height: 80, steps: [{ qr: link, x: 10, y: 10, size: 60 }] }, 'poster')
  expect(jsQR(pixels, 240, 240)?.data).toBe(link)
})
