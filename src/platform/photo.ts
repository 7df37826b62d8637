// markers at the start of the segments of a JPEG file
const START_OF_IMAGE = 0xffd8
const END_OF_IMAGE = 0xffd9
const PIXEL_DATA = 0xffda
const COLOR_PROFILE = 0xffe2
const ADOBE_COLORS = 0xffee
const COMMENT_TEXT = 0xfffe

// identifiers inside an Exif segment, which contains metadata
const EXIF_HEADER = 0x45786966
const ORIENTATION_TAG = 0x0112

/**
 * The pixel data of a photo is read in chunks of this size to find its end. Larger chunks would block the page for
 * longer than a frame.
 */
export const CHUNK_BYTES = 1 << 18

const readBytes = async (photo: Blob, start: number, end: number) =>
  new DataView(await photo.slice(start, end).arrayBuffer())

/** Reads the photo's orientation from a metadata segment in TIFF format. Undefined if the segment contains none. */
function readOrientation(view: DataView): number | undefined {
  if (view.byteLength < 18 || view.getUint32(4) !== EXIF_HEADER) return undefined
  const tiffStart = 10
  const isLittleEndian = view.getUint16(tiffStart) === 0x4949
  const entriesOffset = tiffStart + view.getUint32(tiffStart + 4, isLittleEndian)
  // damaged metadata may point outside the segment
  if (entriesOffset + 2 > view.byteLength) return undefined
  const entriesEnd = Math.min(
    entriesOffset + 2 + 12 * view.getUint16(entriesOffset, isLittleEndian),
    view.byteLength - 9,
  )
  for (let entryOffset = entriesOffset + 2; entryOffset < entriesEnd; entryOffset += 12)
    if (view.getUint16(entryOffset, isLittleEndian) === ORIENTATION_TAG)
      return view.getUint16(entryOffset + 8, isLittleEndian)
  return undefined
}

/** A metadata segment that contains only the orientation. */
const createOrientationSegment = (orientation: number) =>
  new Uint8Array([
    ...[0xff, 0xe1, 0, 34, 0x45, 0x78, 0x69, 0x66, 0, 0, 0x4d, 0x4d, 0, 42, 0, 0, 0, 8],
    ...[0, 1, 1, 0x12, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0, 0, 0, 0, 0],
  ])

/**
 * Finds the end of the pixel data that begins at `start`: the next marker, which is 0xff and another byte. Inside the
 * pixel data, 0xff is followed by 0 or by 0xd0 to 0xd7.
 */
async function findEndOfPixels(photo: Blob, start: number): Promise<number> {
  for (let chunkStart = start; chunkStart < photo.size; chunkStart += CHUNK_BYTES) {
    // reads one more byte, because a marker may begin with the last byte of the chunk
    const { buffer } = await readBytes(photo, chunkStart, chunkStart + CHUNK_BYTES + 1)
    const bytes = new Uint8Array(buffer)
    for (
      let offset = bytes.indexOf(0xff);
      offset >= 0 && offset < CHUNK_BYTES;
      offset = bytes.indexOf(0xff, offset + 1)
    )
      if (bytes[offset + 1] !== 0 && bytes[offset + 1] >> 3 !== 0xd0 >> 3) return chunkStart + offset
  }
  return photo.size
}

/**
 * Removes the metadata of a JPEG photo except for its orientation. The location would reveal to readers of a post
 * where the artworks are kept. Some phones append a video or a second picture with its own metadata; this is removed,
 * too. Other files are returned unchanged.
 */
export async function stripPhotoMetadata(photo: Blob): Promise<Blob> {
  try {
    if ((await readBytes(photo, 0, 2)).getUint16(0) !== START_OF_IMAGE) return photo
    const keptParts: BlobPart[] = [photo.slice(0, 2)]
    let segmentStart = 2
    while (segmentStart < photo.size) {
      const header = await readBytes(photo, segmentStart, segmentStart + 4)
      const marker = header.getUint16(0)
      if (marker === END_OF_IMAGE) break
      let segmentEnd = segmentStart + 2 + header.getUint16(2)
      if (marker === PIXEL_DATA) segmentEnd = await findEndOfPixels(photo, segmentEnd)
      const isMetadata =
        marker === COMMENT_TEXT ||
        (marker > 0xffe0 && marker <= 0xffef && marker !== COLOR_PROFILE && marker !== ADOBE_COLORS)
      const orientation = isMetadata
        ? readOrientation(await readBytes(photo, segmentStart, segmentEnd))
        : undefined
      if (!isMetadata) keptParts.push(photo.slice(segmentStart, segmentEnd))
      else if (orientation) keptParts.push(createOrientationSegment(orientation))
      segmentStart = segmentEnd
    }
    return new Blob([...keptParts, photo.slice(segmentStart, segmentStart + 2)], { type: photo.type })
  } catch {
    // the file is incomplete or not a valid JPEG
    return photo
  }
}
