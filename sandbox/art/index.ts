export const ART_MIME_TYPE = 'image/jpeg'

/** The least recently requested image comes first, and is removed when the cache is full. */
const renderedImages = new Map<string, Promise<Buffer>>()
const MAX_CACHED_IMAGES = 1500

async function renderJpeg(key: string, width: number): Promise<Buffer> {
  const [{ renderArtwork, renderMounted }, { toSharp }, { artworkImageDrawers, numberedImageDrawers }] =
    await Promise.all([import('./styles'), import('./picture'), import('./compose')])
  const [imageKind, ...otherParts] = key.split('-')
  const artKeyOrNumber = otherParts.join('-')
  const picture = Object.hasOwn(artworkImageDrawers, imageKind)
    ? await artworkImageDrawers[imageKind](artKeyOrNumber, width)
    : Object.hasOwn(numberedImageDrawers, imageKind)
      ? await numberedImageDrawers[imageKind](Number(artKeyOrNumber), width)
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
 * | `ink-17-2`        | another view of the artwork, such as a detail               |
 * | `category-ink-17` | part of the artwork, as the icon of a category              |
 * | `wide-ink-17`     | the artwork in a wide image                                 |
 * | `locker-ink-17`   | the artwork in a storage locker                             |
 * | `portrait-3`      | banner, portrait or other composition, by its number        |
 */
export function drawArt(key: string, width: number): Promise<Buffer> {
  const cacheKey = `${key}@${width}`
  let image = renderedImages.get(cacheKey)
  renderedImages.delete(cacheKey)
  if (!image) {
    image = renderJpeg(key, width)
    image.catch(() => renderedImages.delete(cacheKey))
    if (renderedImages.size >= MAX_CACHED_IMAGES) renderedImages.delete(renderedImages.keys().next().value!)
  }
  renderedImages.set(cacheKey, image)
  return image
}
