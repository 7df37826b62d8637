const IMAGE = 0xffd8
const END = 0xffd9
const PIXELS = 0xffda
const ICC = 0xffe2
const ADOBE = 0xffee
const COMMENT = 0xfffe
const EXIF = 0x45786966
const ORIENTATION = 0x0112

/** Which way is up, in the camera's notes that begin `at` this byte. */
function orientationIn(view: DataView, at: number): number | undefined {
  if (view.getUint32(at) !== EXIF) return undefined
  const start = at + 6
  const isLittle = view.getUint16(start) === 0x4949
  const list = start + view.getUint32(start + 4, isLittle)
  for (let entry = list + 2, left = view.getUint16(list, isLittle); left > 0; entry += 12, left--)
    if (view.getUint16(entry, isLittle) === ORIENTATION) return view.getUint16(entry + 8, isLittle)
  return undefined
}

/** The camera's notes with nothing but which way is up. */
const notes = (orientation: number) =>
  new Uint8Array([
    ...[0xff, 0xe1, 0, 34, 0x45, 0x78, 0x69, 0x66, 0, 0, 0x4d, 0x4d, 0, 42, 0, 0, 0, 8],
    ...[0, 1, 1, 0x12, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0, 0, 0, 0, 0],
  ])

/** Where the pixels end that begin `at` this byte: 0xff stands among them, too, before 0 and before 0xd0 to 0xd7. */
function endOfPixels(content: Uint8Array, at: number): number {
  do at = content.indexOf(0xff, at + 1)
  while (at >= 0 && (content[at + 1] === 0 || content[at + 1] >> 3 === 0xd0 >> 3))
  return at < 0 ? content.length : at
}

/**
 * A photo without what the camera wrote beside it: from the place, readers of a post would learn where its pieces
 * hang. The picture itself stays as it is; so do files other than JPEG. Some phones put a film or a second picture
 * behind it, with notes of their own: they go, too.
 */
export async function stripPhotoMetadata(photo: Blob): Promise<Blob> {
  const content = await photo.arrayBuffer()
  const view = new DataView(content)
  try {
    if (view.getUint16(0) !== IMAGE) return photo
    const kept: BlobPart[] = [content.slice(0, 2)]
    let at = 2
    for (let kind; at < content.byteLength && (kind = view.getUint16(at)) !== END;) {
      let end = at + 2 + view.getUint16(at + 2)
      if (kind === PIXELS) end = endOfPixels(new Uint8Array(content), end)
      const isNote = kind === COMMENT || (kind > 0xffe0 && kind <= 0xffef && kind !== ICC && kind !== ADOBE)
      const orientation = isNote ? orientationIn(view, at + 4) : undefined
      if (!isNote) kept.push(content.slice(at, end))
      else if (orientation) kept.push(notes(orientation))
      at = end
    }
    return new Blob([...kept, content.slice(at, at + 2)], { type: photo.type })
  } catch {
    // cut off, or no JPEG after all
    return photo
  }
}
