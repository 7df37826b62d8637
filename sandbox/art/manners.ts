/*
 * Turns an artwork key into a picture by choosing a drawing function and a view. Solid manners
 * receive the view number and draw it themselves; flat manners draw the whole work, which is then
 * returned, hung or cropped here. Drawing modules are imported on demand, so an unused manner
 * costs nothing.
 */
import { cropped, raw, type Picture } from './picture'

type Flat = (seed: number, width: number) => Promise<Picture>
type Solid = (seed: number, view: number, width: number) => Promise<Picture>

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

/** A work by its key, "ink-17", or another view of it, "ink-17-2". */
export async function paint(key: string, width: number): Promise<Picture> {
  const [manner, seedText, viewText = '0'] = key.split('-')
  const seed = Number(seedText)
  const view = Number(viewText)
  // A key without a seed gives NaN and is rejected here, before any drawing module is loaded.
  if (!Number.isInteger(seed) || seed < 0 || !Number.isInteger(view) || !(manner in flat || manner in solid))
    throw new Error(`no such artwork: ${key}`)

  if (manner in solid) {
    const draw = await solid[manner]()
    // Drawing stops at 800 pixels: a request for 1200 is drawn at 800 and enlarged by half, while
    // a request for 600 is drawn at 600.
    return enlarged(await draw(seed, view, Math.min(width, FINEST)), width)
  }
  const draw = await flat[manner]()
  if (!view) return enlarged(await draw(seed, Math.min(width, FINEST)), width)
  if (view === 2) {
    const { hang } = await import('./hang')
    return hang(await draw(seed, Math.round(width * 0.62)), width, `${manner}-${seed}`)
  }
  const whole = await draw(seed, Math.min(1000, width * 2))
  const [x, y, share] = view === 1 ? [0.3, 0.34, 0.46] : view === 3 ? [0.04, 0.04, 0.42] : [0.5, 0.52, 0.44]
  // The crop is a square that must fit right of x and below y. For view 3 of a 1000 by 600
  // picture, the limits are 420, 252, 576 and 960, so the side is 252.
  const side = Math.min(
    share * whole.width,
    share * whole.height,
    whole.height * (1 - y),
    whole.width * (1 - x),
  )
  return cropped(whole, x, y, side, width)
}
