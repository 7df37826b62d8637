export const mimeType = 'image/jpeg'

/** Rendered images, sorted by when they were last requested. If the cache is full, the first one is removed. */
const cache = new Map<string, Promise<Buffer>>()
const MAX_CACHED_IMAGES = 1500

async function renderJpeg(key: string, width: number): Promise<Buffer> {
  const [{ renderArtwork, renderMounted }, { toSharp }, { drawFromArtwork, drawFromNumber }] =
    await Promise.all([import('./styles'), import('./picture'), import('./compose')])
  const [kind, ...otherParts] = key.split('-')
  const artKeyOrNumber = otherParts.join('-')
  const picture = Object.hasOwn(drawFromArtwork, kind)
    ? await drawFromArtwork[kind](artKeyOrNumber, width)
    : Object.hasOwn(drawFromNumber, kind)
      ? await drawFromNumber[kind](Number(artKeyOrNumber), width)
      : await (otherParts.length > 1 ? renderArtwork : renderMounted)(key, width)
  return toSharp(picture).jpeg({ quality: 84, chromaSubsampling: '4:4:4' }).toBuffer()
}

/**
 * Renders the image for an art key as JPEG. The same key always gives the same image.
 *
 * | key               | image                                                       |
 * | ----------------- | ----------------------------------------------------------- |
 * | `ink-17`          | main image of an artwork                                    |
 * | `ink-17-0`        | the artwork alone, without a wall                           |
 * | `ink-17-2`        | another view of it                                          |
 * | `category-ink-17` | square image for a category; also `wide-…` and `locker-…`   |
 * | `portrait-3`      | banner, portrait or other composition, by its number        |
 */
export function drawArt(key: string, width: number): Promise<Buffer> {
  const cacheKey = `${key}@${width}`
  let image = cache.get(cacheKey)
  cache.delete(cacheKey)
  if (!image) {
    image = renderJpeg(key, width)
    image.catch(() => cache.delete(cacheKey))
    if (cache.size >= MAX_CACHED_IMAGES) cache.delete(cache.keys().next().value!)
  }
  cache.set(cacheKey, image)
  return image
}
