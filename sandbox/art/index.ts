export const mimeType = 'image/jpeg'

/** Drawn pictures, the ones asked for last at the end. */
const drawn = new Map<string, Promise<Buffer>>()
const KEPT = 1500

async function draw(key: string, width: number): Promise<Buffer> {
  const [{ paint, whole }, { raw }, compose] = await Promise.all([
    import('./manners'),
    import('./picture'),
    import('./compose'),
  ])
  const [kind, ...rest] = key.split('-')
  const seed = Number(rest[0])
  const picture =
    kind === 'category'
      ? await compose.category(rest.join('-'), width)
      : kind === 'portrait' ||
          kind === 'banner' ||
          kind === 'tall' ||
          kind === 'short' ||
          kind === 'scene' ||
          kind === 'poster' ||
          kind === 'room' ||
          kind === 'hall' ||
          kind === 'folio'
        ? await compose[kind](seed, width)
        : await (rest.length > 1 ? paint : whole)(key, width)
  return raw(picture).jpeg({ quality: 84, chromaSubsampling: '4:4:4' }).toBuffer()
}

/**
 * A JPEG of the artwork `key`: "ink-17" as it is shown first, "ink-17-2" for another view, "ink-17-0" for the bare picture,
 * "category-ink-17" for its round tile, "portrait-3", "banner-0", "tall-0", "short-0", "scene-0", "poster-0", "room-0", "hall-0" and "folio-0".
 */
export function drawArt(key: string, width: number): Promise<Buffer> {
  const name = `${key}@${width}`
  let picture = drawn.get(name)
  drawn.delete(name)
  if (!picture) {
    picture = draw(key, width)
    picture.catch(() => drawn.delete(name))
    if (drawn.size >= KEPT) drawn.delete(drawn.keys().next().value!)
  }
  drawn.set(name, picture)
  return picture
}
