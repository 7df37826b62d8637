import { createHash } from 'node:crypto'
import sharp from 'sharp'
import { expect, test, vi } from 'vitest'

const keys = [
  'ink-6',
  'calligraphy-4',
  'oil-8',
  'print-6',
  'porcelain-7',
  'bronze-1',
  'jade-2',
  'sculpture-3',
  'toy-4',
]
const others = [
  'furniture-2',
  'portrait-3',
  'banner-4',
  'scene-2',
  'room-1',
  'hall-1',
  'category-toy-1',
  'ink-2-1',
  'oil-3-2',
]

async function fingerprints() {
  vi.resetModules()
  const { drawArt } = await import('.')
  const pictures = await Promise.all([...keys, ...others].map((key) => drawArt(key, 60)))
  return pictures.map((picture) => createHash('sha1').update(picture).digest('hex'))
}

test('a key draws the same picture in every run, and each its own', async () => {
  const first = await fingerprints()
  expect(await fingerprints()).toEqual(first)
  expect(new Set(first).size).toBe(first.length)
}, 60_000)

test('a picture has the asked width and is no plain field', async () => {
  const { drawArt } = await import('.')
  const { width } = await sharp(await drawArt('porcelain-0', 120)).metadata()
  const { channels } = await sharp(await drawArt('porcelain-0', 120)).stats()
  expect(width).toBe(120)
  expect(channels[0].stdev).toBeGreaterThan(10)
  await expect(drawArt('nothing-1', 100)).rejects.toThrow('no such artwork')
})
