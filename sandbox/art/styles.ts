import { cropped, raw, type Picture } from './picture'
import type { Angle } from './studio'

type Flat = (seed: number, width: number) => Promise<Picture>
type Solid = (seed: number, view: number, width: number, angle?: Angle) => Promise<Picture>

/** Each manner is loaded when its first picture is asked for. */
const flat: Record<string, () => Promise<Flat>> = {
  ink: async () => (await import('./ink')).ink,
  calligraphy: async () => (await import('./calligraphy')).calligraphy,
  oil: async () => (await import('./oil')).oil,
  print: async () => (await import('./print')).print,
  plaque: async () => (await import('./plaque')).plaque,
}

const solid: Record<string, () => Promise<Solid>> = {
  porcelain: async () => (await import('./porcelain')).porcelain,
  begonia: async () => (await import('./porcelain')).begonia,
  mended: async () => (await import('./porcelain')).mended,
  bronze: async () => (await import('./bronze')).bronze,
  jade: async () => (await import('./jade')).jade,
  sculpture: async () => (await import('./sculpture')).sculpture,
  toy: async () => (await import('./toy')).toy,
  furniture: async () => (await import('./furniture')).furniture,
}

export const isFlat = (manner: string) => manner in flat

/** What a lens can't tell apart is drawn smaller and enlarged. */
const FINEST = 800

async function enlarged(picture: Picture, width: number): Promise<Picture> {
  if (picture.width === width) return picture
  const height = Math.round((picture.height * width) / picture.width)
  return {
    width,
    height,
    data: await raw(picture)
      .resize(width, height, { kernel: 'lanczos3' })
      .sharpen({ sigma: 0.7 })
      .raw()
      .toBuffer(),
  }
}

/** An object from another side. */
export async function turned(key: string, width: number, angle: Angle): Promise<Picture> {
  const [manner, seed] = key.split('-')
  return (await solid[manner]())(Number(seed), 0, width, angle)
}

/** As a work is shown first: square, with all of it. Calligraphy and objects bring their own wall. */
export async function whole(key: string, width: number): Promise<Picture> {
  const [manner, seed] = key.split('-')
  const picture = await paint(key, width)
  if (!isFlat(manner) || manner === 'calligraphy') return picture
  return (await import('./mount')).mount(picture, width, manner, Number(seed))
}

/** A work by its key, "ink-17", or another view of it, "ink-17-2". */
export async function paint(key: string, width: number): Promise<Picture> {
  const [manner, seedText, viewText] = key.split('-')
  const seed = Number(seedText)
  const view = Number(viewText ?? 0)
  if (!Number.isInteger(seed) || seed < 0 || !Number.isInteger(view) || !(manner in flat || manner in solid))
    throw new Error(`no such artwork: ${key}`)

  if (manner in solid) {
    const draw = await solid[manner]()
    return enlarged(await draw(seed, view, Math.min(width, FINEST)), width)
  }
  const draw = await flat[manner]()
  if (viewText === undefined) return enlarged(await draw(seed, Math.min(width, FINEST)), width)
  // writing hangs on its own wall: only its paper counts
  const paper = manner === 'calligraphy' ? (await import('./calligraphy')).paperOf(seed) : undefined
  if (!view)
    return paper ? cropped(await draw(seed, FINEST), paper, width) : paint(`${manner}-${seed}`, width)
  if (view === 2) {
    const { hang } = await import('./framedOnWall')
    const picture = await draw(seed, Math.round(width * 0.62))
    return hang(paper ? await cropped(picture, paper, picture.width) : picture, width, `${manner}-${seed}`)
  }
  const picture = await draw(seed, Math.min(paper ? 1800 : 1000, width * 2))
  const { x, y, w, h } = paper ?? { x: 0, y: 0, w: 1, h: 1 }
  const high = picture.height / picture.width
  const side = Math.min(w, h * high) * (paper ? (w === h ? 0.6 : 0.94) : 0.46)
  const [right, down] = [
    [0, 0],
    [0.55, 0.6],
    [0, 0],
    paper ? [1, 0] : [0.07, 0.07],
    paper ? [0, 1] : [0.9, 0.93],
  ][view % 5]
  return cropped(
    picture,
    { x: x + (w - side) * right, y: y + (h - side / high) * down, w: side, h: side / high },
    width,
  )
}
