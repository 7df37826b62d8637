import sharp from 'sharp'
import { expect, test } from 'vitest'
import { CHUNK_BYTES, withoutNotes } from './photo'

test('a photo keeps its pixels and which way is up, but not where it was taken', async () => {
  const photo = await sharp({ create: { width: 40, height: 20, channels: 3, background: '#a86' } })
    .withExif({ IFD0: { Orientation: '6' }, IFD3: { GPSLatitudeRef: 'N', GPSLatitude: '30/1 15/1 27/1' } })
    .withMetadata({ orientation: 6 })
    .jpeg()
    .toBuffer()
  expect(String((await sharp(photo).metadata()).exif)).toContain('N')
  // some phones put a second picture or a film behind the first
  const file = new Blob([new Uint8Array(photo), new Uint8Array(photo)])
  const plain = Buffer.from(await (await withoutNotes(file)).arrayBuffer())
  const { exif, orientation } = await sharp(plain).metadata()
  expect(orientation).toBe(6)
  expect(exif).toHaveLength(32)
  expect(plain.length).toBeLessThan(photo.length)
  expect(await sharp(plain).raw().toBuffer()).toEqual(await sharp(photo).raw().toBuffer())
})

test('what is no JPEG stays as it is', async () => {
  for (const text of ['', 'x', '\u0089PNG']) {
    const file = new Blob([text])
    expect(await withoutNotes(file)).toBe(file)
  }
})

test('removes everything behind the image wherever its pixels end', async () => {
  for (const length of [0, 1, CHUNK_BYTES - 1, CHUNK_BYTES, CHUNK_BYTES + 1, 2 * CHUNK_BYTES - 1]) {
    // 0xff00 is no marker, not even on the border of two chunks
    const pixels = new Uint8Array(length).fill(0xff).map((byte, at) => ((length - at) % 2 ? 0 : byte))
    const image = new Uint8Array([0xff, 0xd8, 0xff, 0xda, 0, 2, ...pixels, 0xff, 0xd9])
    const plain = await withoutNotes(new Blob([image, 'location']))
    expect(Buffer.compare(Buffer.from(await plain.arrayBuffer()), image)).toBe(0)
  }
})

test('removes damaged notes', async () => {
  const segment = (kind: number, text: string) => [
    0xff,
    kind,
    0,
    text.length + 2,
    ...Buffer.from(text, 'latin1'),
  ]
  const notes = [
    segment(0xfe, 'x'),
    segment(0xe1, 'Exif'),
    // its list of entries is outside the segment, or ends with it
    segment(0xe1, 'Exif\0\0MM\0*\0\xff\0\0'),
    segment(0xe1, 'Exif\0\0MM\0*\0\0\0\x08\0\x09location'),
  ]
  const file = new Blob([new Uint8Array([0xff, 0xd8, ...notes.flat(), 0xff, 0xd9])])
  const plain = await withoutNotes(file)
  expect([...new Uint8Array(await plain.arrayBuffer())]).toEqual([0xff, 0xd8, 0xff, 0xd9])
})
