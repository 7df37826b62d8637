import { crop, toSharp, type Picture } from './picture'
import type { CameraOptions } from './studio'

type DrawFlatArtwork = (seed: number, width: number) => Promise<Picture>
type DrawObject = (seed: number, viewIndex: number, width: number, camera?: CameraOptions) => Promise<Picture>

/** Each function imports the code that draws one style of flat artworks, such as oil paintings. */
const flatArtworkDrawerLoaders: Record<string, () => Promise<DrawFlatArtwork>> = {
  ink: async () => (await import('./ink')).drawInkPainting,
  calligraphy: async () => (await import('./calligraphy')).drawCalligraphy,
  oil: async () => (await import('./oil')).drawOilPainting,
  print: async () => (await import('./print')).drawPrint,
  plaque: async () => (await import('./plaque')).drawPlaque,
}

/** Each function imports the code that draws one style of three-dimensional objects. */
const objectDrawerLoaders: Record<string, () => Promise<DrawObject>> = {
  porcelain: async () => (await import('./porcelain')).drawPorcelain,
  begonia: async () => (await import('./porcelain')).drawBegoniaDish,
  mended: async () => (await import('./porcelain')).drawMendedBowl,
  bronze: async () => (await import('./bronze')).drawBronze,
  jade: async () => (await import('./jade')).drawJade,
  sculpture: async () => (await import('./sculpture')).drawSculpture,
  toy: async () => (await import('./toy')).drawToy,
  furniture: async () => (await import('./furniture')).drawFurniture,
}

export const isFlatArtworkStyle = (style: string) => style in flatArtworkDrawerLoaders

/**
 * Larger pictures are rendered at this width and then scaled up, because a higher resolution adds no visible detail.
 */
const MAX_RENDER_WIDTH = 800

async function scaleTo(picture: Picture, width: number): Promise<Picture> {
  if (picture.width === width) return picture
  const height = Math.round((picture.height * width) / picture.width)
  return {
    width,
    height,
    data: await toSharp(picture)
      .resize(width, height, { kernel: 'lanczos3' })
      .sharpen({ sigma: 0.7 })
      .raw()
      .toBuffer(),
  }
}

/** Renders an object, such as `bronze-4`, from any camera position. */
export async function renderRotated(key: string, width: number, camera: CameraOptions): Promise<Picture> {
  const [style, seed] = key.split('-')
  return (await objectDrawerLoaders[style]())(Number(seed), 0, width, camera)
}

/**
 * Renders the square main image of an artwork, which shows the complete artwork. Paintings and other flat artworks are
 * mounted on a wall, except for calligraphy, whose pictures already include a wall. Objects have their own background.
 */
export async function renderMounted(key: string, width: number): Promise<Picture> {
  const [style, seed] = key.split('-')
  const picture = await renderArtwork(key, width)
  if (!isFlatArtworkStyle(style) || style === 'calligraphy') return picture
  return (await import('./mountOnWall')).mountOnWall(picture, width, style, Number(seed))
}

/**
 * Renders an artwork (`ink-17`) or one of its views (`ink-17-2`).
 * Flat artworks have these views: 0 is the artwork alone, 2 shows it framed in a living room, and 1, 3 and 4 are details.
 */
export async function renderArtwork(key: string, width: number): Promise<Picture> {
  const [style, seedText, viewSuffix] = key.split('-')
  const seed = Number(seedText)
  const viewIndex = Number(viewSuffix ?? 0)
  if (
    !Number.isInteger(seed) ||
    seed < 0 ||
    !Number.isInteger(viewIndex) ||
    !(style in flatArtworkDrawerLoaders || style in objectDrawerLoaders)
  )
    throw new Error(`no such artwork: ${key}`)

  if (style in objectDrawerLoaders) {
    const draw = await objectDrawerLoaders[style]()
    return scaleTo(await draw(seed, viewIndex, Math.min(width, MAX_RENDER_WIDTH)), width)
  }
  const draw = await flatArtworkDrawerLoaders[style]()
  if (viewSuffix === undefined) return scaleTo(await draw(seed, Math.min(width, MAX_RENDER_WIDTH)), width)
  // pictures of calligraphy include a wall, so the views are cropped from the area of the paper
  const paperArea = style === 'calligraphy' ? (await import('./calligraphy')).getPaperRegion(seed) : undefined
  if (!viewIndex)
    return paperArea
      ? crop(await draw(seed, MAX_RENDER_WIDTH), paperArea, width)
      : renderArtwork(`${style}-${seed}`, width)
  if (viewIndex === 2) {
    const { hangInRoom } = await import('./hangInRoom')
    const picture = await draw(seed, Math.round(width * 0.62))
    return hangInRoom(
      paperArea ? await crop(picture, paperArea, picture.width) : picture,
      width,
      `${style}-${seed}`,
    )
  }
  const picture = await draw(seed, Math.min(paperArea ? 1800 : 1000, width * 2))
  const { x, y, width: paperWidth, height: paperHeight } = paperArea ?? { x: 0, y: 0, width: 1, height: 1 }
  const heightRatio = picture.height / picture.width
  const cropWidth =
    Math.min(paperWidth, paperHeight * heightRatio) *
    (paperArea ? (paperWidth === paperHeight ? 0.6 : 0.94) : 0.46)
  // position of the detail in the picture, from 0 (left or top) to 1 (right or bottom)
  const [rightFraction, downFraction] = [
    [0, 0],
    [0.55, 0.6],
    [0, 0],
    paperArea ? [1, 0] : [0.07, 0.07],
    paperArea ? [0, 1] : [0.9, 0.93],
  ][viewIndex % 5]
  return crop(
    picture,
    {
      x: x + (paperWidth - cropWidth) * rightFraction,
      y: y + (paperHeight - cropWidth / heightRatio) * downFraction,
      width: cropWidth,
      height: cropWidth / heightRatio,
    },
    width,
  )
}
