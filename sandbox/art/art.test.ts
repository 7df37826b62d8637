import { createHash } from 'node:crypto'
import sharp from 'sharp'
import { expect, test, vi } from 'vitest'

const imageKeys = [
  'ink-6',
  'calligraphy-4',
  'oil-8',
  'print-6',
  'porcelain-7',
  'bronze-1',
  'jade-2',
  'sculpture-3',
  'toy-4',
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

async function hashImages() {
  vi.resetModules()
  const { drawArt } = await import('.')
  const images = await Promise.all(imageKeys.map((key) => drawArt(key, 60)))
  return images.map((image) => createHash('sha1').update(image).digest('hex'))
}

test('drawArt renders a different image for each key, and always the same image for the same key', async () => {
  const hashes = await hashImages()
  expect(await hashImages()).toEqual(hashes)
  expect(new Set(hashes).size).toBe(hashes.length)
}, 60_000)

test('drawArt renders an image with the requested width', async () => {
  const { drawArt } = await import('.')
  const { width } = await sharp(await drawArt('porcelain-0', 120)).metadata()
  const { channels } = await sharp(await drawArt('porcelain-0', 120)).stats()
  expect(width).toBe(120)
  // an empty image would have no contrast
  expect(channels[0].stdev).toBeGreaterThan(10)
})

test.each([
  ['unknown kind of image', 'nothing-1'],
  ['invalid artist number', 'artist-0'],
])('drawArt rejects an image key with an %s', async (_, key) => {
  const { drawArt } = await import('.')
  await expect(drawArt(key, 100)).rejects.toThrow('no such artwork')
})
