import jsQR from 'jsqr'
import { expect, test, vi } from 'vitest'
import { makePoster, wrapText } from './canvas'

test.each([
  ['松石', 4, 3, ['松石']],
  ['松石间意', 3, 3, ['松石间', '意']],
  ['松石间意图', 2, 2, ['松石', '间..']],
  ['松石间意', 2, 2, ['松石', '间..']],
  ['松石间意', 2, 3, ['松石', '间意']],
])('%s in lines of %i, at most %i', (text, width, lines, expected) => {
  expect(wrapText(text, (part) => part.length, width, lines)).toEqual(expected)
})

/** Paints rectangles only, in the pixels that a phone would have. */
function paper(side: number) {
  const pixels = new Uint8ClampedArray(side * side * 4)
  let shade = 0
  let times = 1
  const context = {
    scale: (x: number) => (times = x),
    setFillStyle: (colour: string) => (shade = colour === '#000' ? 0 : 255),
    fillRect(...area: number[]) {
      const [left, top, width, height] = area.map((length) => length * times)
      for (let y = Math.round(top); y < Math.round(top + height); y++)
        pixels.fill(shade, (y * side + Math.round(left)) * 4, (y * side + Math.round(left + width)) * 4)
    },
    draw: (_: boolean, done: () => void) => done(),
    save: () => undefined,
    restore: () => undefined,
  }
  return { pixels, context }
}

test('a code is drawn sharp enough to be read', async () => {
  const { pixels, context } = paper(240)
  Object.assign(uni, {
    getSystemInfoSync: () => ({ pixelRatio: 1 }),
    createCanvasContext: () => context,
    canvasToTempFilePath: vi.fn(({ success }) => success({ tempFilePath: 'poster.jpg' })),
  })
  const link = 'https://velmora.test/#/pages/first/first?recommand=recommend&recommandId=7'
  await makePoster({ width: 80, height: 80, steps: [{ qr: link, x: 10, y: 10, size: 60 }] }, 'poster')
  expect(jsQR(pixels, 240, 240)?.data).toBe(link)
})
