export const mimeType = 'image/jpeg'

/** Drawn pictures, the ones asked for last at the end. */
const drawn = new Map<string, Promise<Buffer>>()
const KEPT = 1500

/** Pictures that are more than one work, by their number. */
const composed = [
  'artist',
  'portrait',
  'banner',
  'tall',
  'short',
  'scene',
  'poster',
  'event',
  'room',
  'hall',
  'folio',
  'highlight',
  'books',
  'pupils',
  'relief',
] as const
type Composed = (typeof composed)[number]
const isComposed = (kind: string): kind is Composed => composed.some((one) => one === kind)

async function draw(key: string, width: number): Promise<Buffer> {
  const [{ paint, whole }, { raw }, compose] = await Promise.all([
    import('./styles'),
    import('./picture'),
    import('./compose'),
  ])
  const [kind, ...rest] = key.split('-')
  const work = rest.join('-')
  const picture =
    kind === 'category' || kind === 'wide' || kind === 'locker'
      ? await compose[kind](work, width)
      : isComposed(kind)
        ? await compose[kind](Number(work), width)
        : await (rest.length > 1 ? paint : whole)(key, width)
  return raw(picture).jpeg({ quality: 84, chromaSubsampling: '4:4:4' }).toBuffer()
}

/**
 * A JPEG of the artwork `key`: "ink-17" as it is shown first, "ink-17-2" for another view, "ink-17-0" for the bare picture,
 * "category-ink-17" for its round tile, "wide-ink-17", or the number of something composed: "portrait-3".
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
