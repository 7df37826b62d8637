import { drawBooks } from './books'
import { drawChildrensDrawings } from './childrensDrawings'
import { drawMuseumHall } from './museumHall'
import { drawSeriesCase } from './seriesCase'
import { drawTactileRelief } from './tactileRelief'
import { drawTextColumn, drawTextLine, drawCharacter, drawLatinText } from './lettering'
import { isFlatArtworkStyle, renderArtwork, renderRotated, renderMounted } from './styles'
import { createPicture, overlay, toSharp, createSvgDocument, type Picture } from './picture'
import { SeededRandom } from './random'
import type { CameraOptions } from './studio'
import { bannerTitles, exhibitionTitles, platformVideoTitles, type TitledArtwork } from './subjects'

const toPicture = async (image: ReturnType<typeof toSharp>) => {
  const { data, info } = await image.removeAlpha().raw().toBuffer({ resolveWithObject: true })
  return { width: info.width, height: info.height, data }
}

/** Cuts a square section from the center of an artwork, for the icon of a category. */
async function drawCategoryImage(artKey: string, width: number): Promise<Picture> {
  const picture = await renderArtwork(
    artKey,
    Math.round(width * (isFlatArtworkStyle(artKey.split('-')[0]) ? 1.15 : 1.12)),
  )
  return toPicture(
    toSharp(picture).resize(width, width, {
      fit: 'cover',
      position: 'centre',
    }),
  )
}

/** Draws the profile picture of a user. Every fourth picture shows an artwork, the others show a person. */
async function drawProfilePicture(imageNumber: number, width: number): Promise<Picture> {
  if (imageNumber % 4) return (await import('./portrait')).drawBust(imageNumber, width)
  const artKeys = [
    'oil-4',
    'print-1',
    'ink-5',
    'toy-0',
    'oil-11',
    'print-9',
    'ink-3',
    'toy-2',
    'print-6',
    'oil-18',
  ]
  return drawCategoryImage(artKeys[(imageNumber / 4) % artKeys.length], width)
}

const isPainting = (artKey: string) => /^(ink|oil)/.test(artKey)

/** Draws an artwork on the right of a wide image, and leaves space for text on the left. */
async function renderArtworkOnRight(
  artKey: string,
  width: number,
  height: number,
  camera?: CameraOptions,
): Promise<Picture> {
  const [style] = artKey.split('-')
  if (!isFlatArtworkStyle(style)) {
    const renderWidth = Math.min(width, 960)
    const offsetX = 0.48 - height / width / 2
    const picture = await renderRotated(artKey, renderWidth, {
      ...camera,
      heightRatio: height / width,
      offsetX,
    })
    return toPicture(toSharp(picture).resize(width, height, { fit: 'fill' }))
  }
  // the image is wider than the artwork, so the wall behind the artwork is extended by blurred strips from both edges
  const artwork = await toPicture(toSharp(await renderArtwork(artKey, height)).resize({ height }))
  const artworkLeft = width - artwork.width - Math.round(width * 0.02)
  const renderStrip = (stripLeft: number, stripWidth: number) =>
    toSharp(artwork)
      .extract({ left: stripLeft, top: 0, width: 3, height })
      .resize(stripWidth, height, { fit: 'fill' })
      .blur(6)
      .png({ compressionLevel: 1 })
      .toBuffer()
  return overlay(createPicture(width, height), [
    { input: await renderStrip(0, width) },
    { input: await renderStrip(artwork.width - 3, width - artworkLeft), left: artworkLeft },
    { input: await toSharp(artwork).png({ compressionLevel: 1 }).toBuffer(), left: artworkLeft },
  ])
}

/**
 * Creates a wide image with the artwork on the right and a plain background for text on the left. `textWidth` is the
 * width of the text area as a fraction of the image width. Also returns a text color that is readable on the
 * background.
 */
async function createTextBackground(
  artKey: string,
  width: number,
  height: number,
  textWidth: number,
  camera?: CameraOptions,
): Promise<[Picture, textColor: string]> {
  const chooseTextAndPaperColors = (picture: Picture) =>
    measureTextAreaBrightness(picture) < 135 ? ['#f5efe2', '#15120f'] : ['#2a2320', '#f4eee2']
  if (!isPainting(artKey)) {
    const picture = await renderArtworkOnRight(artKey, width, height, camera)
    return [picture, chooseTextAndPaperColors(picture)[0]]
  }
  // the text area has the color of the painting's paper, and a gradient hides the edge of the painting
  const artworkLeft = Math.round(width * (textWidth - 0.2))
  const painting = await toPicture(
    toSharp(await renderArtwork(artKey, width - artworkLeft)).resize(width - artworkLeft, height, {
      fit: 'cover',
    }),
  )
  const [textColor, paperColor] = chooseTextAndPaperColors(painting)
  const gradientSvg = `<defs><linearGradient id="veil"><stop offset="${textWidth - 0.19}" stop-color="${paperColor}"/><stop offset="${textWidth}" stop-color="${paperColor}" stop-opacity=".8"/><stop offset="${textWidth + 0.25}" stop-color="${paperColor}" stop-opacity="0"/></linearGradient></defs><rect width="1" height="1" fill="url(#veil)"/>`
  const picture = await overlay(createPicture(width, height), [
    { input: await toSharp(painting).png({ compressionLevel: 1 }).toBuffer(), left: artworkLeft },
    { input: createSvgDocument(width, height, '0 0 1 1', gradientSvg) },
  ])
  return [picture, textColor]
}

/** Returns the average brightness of the left part of a picture, in order to choose a readable text color. */
function measureTextAreaBrightness({ data, width, height }: Picture): number {
  let brightnessSum = 0
  let sampleCount = 0
  for (let y = 0; y < height; y += 7)
    for (let x = 0; x < width * 0.45; x += 7, sampleCount++) brightnessSum += data[(y * width + x) * 3 + 1]
  return brightnessSum / sampleCount
}

const drawSmallText = (text: string, x: number, y: number, size: number, characterSpacing: number) =>
  [...text]
    .map((character, index) =>
      drawCharacter(character, 'serif', x + size / 2 + index * characterSpacing, y, size),
    )
    .join('')

/** Minimum font size in layouts that are 750 units wide, so that text is readable on phones 320 points wide. */
const MIN_FONT_SIZE = 27

/** Draws a title and a subtitle next to an artwork, in a layout that is 750 units wide. */
async function drawTitledImage(
  { title, subtitle, artKey }: TitledArtwork,
  width: number,
  layoutHeight: number,
  camera?: CameraOptions,
): Promise<Picture> {
  const height = Math.round((width * layoutHeight) / 750)
  const [background, textColor] = await createTextBackground(artKey, width, height, 0.48, camera)
  const characters = [...title]
  const fontSize = characters.length > 4 ? 62 : 74
  // a long subtitle would overlap the artwork, so it is split into two lines
  const splitIndex = subtitle.indexOf('，') + 1 || Math.ceil(subtitle.length / 2)
  const subtitleLines =
    subtitle.length > 10 ? [subtitle.slice(0, splitIndex), subtitle.slice(splitIndex)] : [subtitle]
  const titleY = layoutHeight / 2 - (subtitleLines[1] ? 28 : 10)
  const textSvg = `
    <g fill="${textColor}">
      <rect x="58" y="${titleY - 72}" width="34" height="3"/>
      ${characters.map((character, index) => drawCharacter(character, 'running', 56 + fontSize / 2 + index * fontSize * 1.02, titleY, fontSize)).join('')}
      ${subtitleLines.map((line, index) => drawSmallText(line, 58, titleY + 78 + index * 42, MIN_FONT_SIZE, MIN_FONT_SIZE + 3)).join('')}
    </g>`
  return overlay(background, [
    { input: createSvgDocument(width, height, `0 0 750 ${layoutHeight}`, textSvg) },
  ])
}

/** Draws the banner of an exhibition or a mall, 750 × 400. */
const drawBanner = (imageNumber: number, width: number) =>
  drawTitledImage(bannerTitles[imageNumber % bannerTitles.length], width, 400)

/** Draws the first frame of a video about the platform, with an aspect ratio of 16:9. */
export const drawPlatformVideoCover = (imageNumber: number, width: number, camera?: CameraOptions) =>
  drawTitledImage(platformVideoTitles[imageNumber % platformVideoTitles.length], width, 422, camera)

/** Renders an artwork and extends its background upwards, by `spaceAbove` pixels, and to both sides. */
async function extendBackground(
  artKey: string,
  width: number,
  height: number,
  spaceAbove: number,
): Promise<Picture> {
  const [style, , viewSuffix] = artKey.split('-')
  if (!isFlatArtworkStyle(style) && !viewSuffix && !spaceAbove) {
    const picture = await renderRotated(artKey, Math.min(width, 960), { heightRatio: height / width })
    return toPicture(toSharp(picture).resize(width, height, { fit: 'fill' }))
  }
  const availableSize = Math.min(width, height - spaceAbove)
  const artwork = await (viewSuffix ? renderArtwork : renderMounted)(artKey, availableSize)
  const background = await toPicture(toSharp(artwork).resize(1, 1).resize(width, height, { fit: 'fill' }))
  const spareWidth = width - artwork.width
  const extendedArtwork = await toPicture(
    toSharp(artwork).extend({
      top: spaceAbove,
      bottom: height - spaceAbove - artwork.height,
      left: Math.floor(spareWidth / 2),
      right: Math.ceil(spareWidth / 2),
      extendWith: 'copy',
    }),
  )
  return overlay(background, [
    { input: await toSharp(extendedArtwork).png({ compressionLevel: 1 }).toBuffer() },
  ])
}

/** Draws an artwork, or one of its views, in an image of 750 × 500. */
async function drawWideImage(artKey: string, width: number): Promise<Picture> {
  const height = Math.round((width * 2) / 3)
  const viewSuffix = artKey.split('-')[2]
  if (viewSuffix || !isPainting(artKey)) return extendBackground(artKey, width, height, 0)
  return toPicture(toSharp(await renderArtwork(artKey, width)).resize(width, height, { fit: 'cover' }))
}

/** Tall banner for half the screen width, 340 × 384: the title is above the artwork. */
async function drawTallBanner(imageNumber: number, width: number): Promise<Picture> {
  const { title, subtitle, artKey } = bannerTitles[imageNumber % bannerTitles.length]
  const height = Math.round((width * 384) / 340)
  const pixelsPerUnit = width / 340
  const background = await extendBackground(artKey, width, height, Math.round(108 * pixelsPerUnit))
  const textSvg = `
    <g fill="${measureTextAreaBrightness(background) < 135 ? '#f5efe2' : '#2a2320'}">
      ${[...title].map((character, index) => drawCharacter(character, 'running', 50 + index * 54, 56, 54)).join('')}
      ${drawSmallText(subtitle, 26, 104, MIN_FONT_SIZE - 1, MIN_FONT_SIZE + 1)}
    </g>`
  return overlay(background, [{ input: createSvgDocument(width, height, '0 0 340 384', textSvg) }])
}

/** Low banner for half the screen width, 340 × 182: the title is next to the artwork. */
async function drawLowBanner(imageNumber: number, width: number): Promise<Picture> {
  const { title, note = '', artKey } = bannerTitles[imageNumber % bannerTitles.length]
  const height = Math.round((width * 182) / 340)
  const [background, textColor] = await createTextBackground(artKey, width, height, 0.56)
  const textSvg = `
    <g fill="${textColor}">
      ${[...title].map((character, index) => drawCharacter(character, 'running', 42 + index * 41, 74, 41)).join('')}
      ${drawSmallText(note, 24, 122, MIN_FONT_SIZE - 1, MIN_FONT_SIZE + 1)}
    </g>`
  return overlay(background, [{ input: createSvgDocument(width, height, '0 0 340 182', textSvg) }])
}

const panelColors = ['#7d1f1c', '#1f3440', '#2c3a2f', '#3a2a22', '#23304f']

/** Cover of an auction, 750 × 440: a vertical title on a colored background next to an artwork. */
async function drawAuctionCover(imageNumber: number, width: number): Promise<Picture> {
  const { title, subtitle, lotArtKey } = exhibitionTitles[imageNumber % exhibitionTitles.length]
  const panelColor = new SeededRandom(`scene-${imageNumber}`).pick(panelColors)
  const height = Math.round((width * 440) / 750)
  const artworkLeft = Math.round((width * 264) / 750)
  const artwork = isPainting(lotArtKey)
    ? await toPicture(
        toSharp(await renderArtwork(lotArtKey, width - artworkLeft)).resize(width - artworkLeft, height, {
          fit: 'cover',
        }),
      )
    : await extendBackground(lotArtKey, width - artworkLeft, height, 0)
  const fontSize = title.length > 4 ? 58 : 68
  const textSvg = `
    <rect width="264" height="440" fill="${panelColor}"/>
    <rect x="20" y="20" width="224" height="400" fill="none" stroke="#e2c48d" stroke-opacity=".7" stroke-width="1.2"/>
    <g fill="#f3e6cb">${drawTextColumn(title, 'running', 170, 90, fontSize, fontSize * 1.16)}
    <g fill-opacity=".9">${drawTextColumn(subtitle, 'serif', 82, 82, MIN_FONT_SIZE, Math.min(30, 340 / subtitle.length))}</g></g>`
  return overlay(createPicture(width, height), [
    { input: await toSharp(artwork).png({ compressionLevel: 1 }).toBuffer(), left: artworkLeft },
    { input: createSvgDocument(width, height, '0 0 750 440', textSvg) },
  ])
}

/**
 * Minimum font size on posters. It is larger than in other images, because posters only fill 80 % of the screen width.
 */
const MIN_POSTER_FONT_SIZE = 28

/**
 * Background of the poster for sharing an auction, 640 × 1024. The upper part shows an artwork. The lower part leaves
 * space for the QR code, which the app draws.
 */
async function drawAuctionPoster(imageNumber: number, width: number): Promise<Picture> {
  const { title, subtitle, lotArtKey } = exhibitionTitles[imageNumber % exhibitionTitles.length]
  const panelColor = new SeededRandom(`scene-${imageNumber}`).pick(panelColors)
  const height = Math.round(width * 1.6)
  const artwork = await toSharp(
    await (isPainting(lotArtKey) ? renderArtwork : renderMounted)(lotArtKey, width),
  )
    .resize(width, Math.round(width * 0.94), { fit: 'cover' })
    .png({ compressionLevel: 1 })
    .toBuffer()
  const fontSize = title.length > 4 ? 70 : 80
  const textSvg = `
    <rect y="600" width="640" height="424" fill="${panelColor}"/>
    <rect x="24" y="624" width="592" height="376" fill="none" stroke="#e2c48d" stroke-opacity=".75" stroke-width="1.4"/>
    <g fill="#f3e6cb">
      ${drawTextLine(title, 'running', 320, 676, fontSize, fontSize * 1.1)}
      <g fill-opacity=".9">${drawTextLine(subtitle, 'serif', 320, 738, MIN_POSTER_FONT_SIZE, MIN_POSTER_FONT_SIZE + 4)}</g>
      <g fill-opacity=".8">${drawTextLine('长按识别进入拍场', 'serif', 320, 914, MIN_POSTER_FONT_SIZE, MIN_POSTER_FONT_SIZE + 4)}</g>
      <g fill-opacity=".8">${drawLatinText('Velmora', 320, 962, 30)}</g>
    </g>`
  return overlay(createPicture(width, height), [
    { input: artwork },
    { input: createSvgDocument(width, height, '0 0 640 1024', textSvg) },
  ])
}

/**
 * Image that invites users to an auction, 690 × 1060. The button is only part of the drawing, because a tap anywhere
 * on the image opens the auction.
 */
async function drawAuctionInvitation(imageNumber: number, width: number): Promise<Picture> {
  const { title, subtitle, lotArtKey } = exhibitionTitles[imageNumber % exhibitionTitles.length]
  const panelColor = new SeededRandom(`scene-${imageNumber}`).pick(panelColors)
  const height = Math.round((width * 1060) / 690)
  const artwork = await toSharp(await renderMounted(lotArtKey, width))
    .png({ compressionLevel: 1 })
    .toBuffer()
  const fontSize = title.length > 4 ? 78 : 92
  const textSvg = `
    <rect y="690" width="690" height="370" fill="${panelColor}"/>
    <g fill="#f3e6cb">
      ${drawTextLine(title, 'running', 345, 776, fontSize, fontSize * 1.12)}
      <g fill-opacity=".9">${drawTextLine(subtitle, 'serif', 345, 856, 28, 33)}</g>
    </g>
    <rect x="215" y="908" width="260" height="84" rx="42" fill="#f3e6cb"/>
    <g fill="${panelColor}">${drawTextLine('进入拍场', 'serif', 345, 950, 32, 38)}</g>`
  return overlay(createPicture(width, height), [
    { input: artwork },
    { input: createSvgDocument(width, height, '0 0 690 1060', textSvg) },
  ])
}

/** Draws an artwork in a storage locker, 750 × 500. */
async function drawLockerImage(artKey: string, width: number): Promise<Picture> {
  const height = Math.round((width * 2) / 3)
  const pixelsPerUnit = width / 750
  const [artworkWidth, artworkHeight] = [Math.round(510 * pixelsPerUnit), Math.round(340 * pixelsPerUnit)]
  const artwork = await toSharp(
    await (isPainting(artKey)
      ? extendBackground(artKey, artworkWidth, artworkHeight, 0)
      : drawWideImage(artKey, artworkWidth)),
  )
    .resize(artworkWidth, artworkHeight, { fit: 'fill' })
    .png({ compressionLevel: 1 })
    .toBuffer()
  const lockerSvg = `
    <defs><linearGradient id="side" x2="1"><stop offset="0" stop-color="#8c949a"/><stop offset="1" stop-color="#5b6268"/></linearGradient>
      <linearGradient id="other" x2="1"><stop offset="0" stop-color="#62696f"/><stop offset="1" stop-color="#959da3"/></linearGradient>
      <linearGradient id="lid" x2="0" y2="1"><stop offset="0" stop-color="#aab1b6"/><stop offset="1" stop-color="#50565b"/></linearGradient></defs>
    <rect width="750" height="500" fill="#b9bfc3"/>
    <path d="M46 28L120 64V404L46 462Z" fill="url(#side)"/><path d="M704 28L630 64V404L704 462Z" fill="url(#other)"/>
    <path d="M46 28H704L630 64H120Z" fill="url(#lid)"/><path d="M46 462H704L630 404H120Z" fill="#8f969b"/>
    <path d="M180 47H570L556 57H194Z" fill="#fff6df"/>
    <path d="M46 28H704V462H46Z" fill="none" stroke="#e4e8ea" stroke-width="5"/>`
  return overlay(createPicture(width, height), [
    { input: createSvgDocument(width, height, '0 0 750 500', lockerSvg) },
    { input: artwork, left: Math.round(120 * pixelsPerUnit), top: Math.round(64 * pixelsPerUnit) },
  ])
}

/**
 * The kinds of images that show an artwork in a special way. An image key such as `category-ink-17` starts with the kind,
 * and the rest of the key identifies the artwork.
 */
export const artworkImageDrawers: Record<string, (artKey: string, width: number) => Promise<Picture>> = {
  category: drawCategoryImage,
  wide: drawWideImage,
  locker: drawLockerImage,
}

/**
 * Banners, portraits and other images that don't belong to a single artwork. An image key such as `banner-3` starts with
 * the kind of the image, followed by its number.
 */
export const numberedImageDrawers: Record<string, (imageNumber: number, width: number) => Promise<Picture>> =
  {
    artist: async (imageNumber, width) => (await import('./portrait')).drawArtistPortrait(imageNumber, width),
    portrait: drawProfilePicture,
    banner: drawBanner,
    tall: drawTallBanner,
    short: drawLowBanner,
    scene: drawAuctionCover,
    poster: drawAuctionPoster,
    event: drawAuctionInvitation,
    room: async (imageNumber, width) => (await import('./hostTable')).drawHostTable(imageNumber, width),
    hall: drawMuseumHall,
    folio: drawSeriesCase,
    highlight: drawPlatformVideoCover,
    books: drawBooks,
    pupils: drawChildrensDrawings,
    relief: drawTactileRelief,
  }
