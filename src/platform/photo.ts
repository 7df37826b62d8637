const IMAGE = 0xffd8
const END = 0xffd9
const PIXELS = 0xffda
const ICC = 0xffe2
const ADOBE = 0xffee
const COMMENT = 0xfffe
const EXIF = 0x45786966
const ORIENTATION = 0x0112

/** Larger chunks would block the page for longer than a frame. */
export const CHUNK_BYTES = 1 << 18

const readBytes = async (photo: Blob, start: number, end: number) =>
  new DataView(await photo.slice(start, end).arrayBuffer())

/** Which way is up, in a segment with the camera's notes. */
function orientationIn(view: DataView): number | undefined {
  if (view.byteLength < 18 || view.getUint32(4) !== EXIF) return undefined
  const start = 10
  const isLittle = view.getUint16(start) === 0x4949
  const list = start + view.getUint32(start + 4, isLittle)
  // damaged notes may point outside the segment
  if (list + 2 > view.byteLength) return undefined
  const end = Math.min(list + 2 + 12 * view.getUint16(list, isLittle), view.byteLength - 9)
  for (let entry = list + 2; entry < end; entry += 12)
    if (view.getUint16(entry, isLittle) === ORIENTATION) return view.getUint16(entry + 8, isLittle)
  return undefined
}

/** The camera's notes with nothing but which way is up. */
const notes = (orientation: number) =>
  new Uint8Array([
    ...[0xff, 0xe1, 0, 34, 0x45, 0x78, 0x69, 0x66, 0, 0, 0x4d, 0x4d, 0, 42, 0, 0, 0, 8],
    ...[0, 1, 1, 0x12, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0, 0, 0, 0, 0],
  ])

/** Where the pixels end that begin at `start`: 0xff stands among them, too, before 0 and before 0xd0 to 0xd7. */
async function endOfPixels(photo: Blob, start: number): Promise<number> {
  for (let chunkStart = start; chunkStart < photo.size; chunkStart += CHUNK_BYTES) {
    // one more byte, because a marker may begin with the last one of the chunk
    const { buffer } = await readBytes(photo, chunkStart, chunkStart + CHUNK_BYTES + 1)
    const bytes = new Uint8Array(buffer)
    for (let at = bytes.indexOf(0xff); at >= 0 && at < CHUNK_BYTES; at = bytes.indexOf(0xff, at + 1))
      if (bytes[at + 1] !== 0 && bytes[at + 1] >> 3 !== 0xd0 >> 3) return chunkStart + at
  }
  return photo.size
}

/**
 * A photo without what the camera wrote beside it: from the place, readers of a post would learn where its pieces
 * hang. The picture itself stays as it is; so do files other than JPEG. Some phones put a film or a second picture
 * behind it, with notes of their own: they go, too.
 */
export async function withoutNotes(photo: Blob): Promise<Blob> {
  try {
    if ((await readBytes(photo, 0, 2)).getUint16(0) !== IMAGE) return photo
    const kept: BlobPart[] = [photo.slice(0, 2)]
    let at = 2
    while (at < photo.size) {
      const header = await readBytes(photo, at, at + 4)
      const kind = header.getUint16(0)
      if (kind === END) break
      let end = at + 2 + header.getUint16(2)
      if (kind === PIXELS) end = await endOfPixels(photo, end)
      const isNote = kind === COMMENT || (kind > 0xffe0 && kind <= 0xffef && kind !== ICC && kind !== ADOBE)
      const orientation = isNote ? orientationIn(await readBytes(photo, at, end)) : undefined
      if (!isNote) kept.push(photo.slice(at, end))
      else if (orientation) kept.push(notes(orientation))
      at = end
    }
    return new Blob([...kept, photo.slice(at, at + 2)], { type: photo.type })
  } catch {
    // cut off, or no JPEG after all
    return photo
  }
}
