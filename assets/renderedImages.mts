/**
 * Generates the photo-like images of the app: portraits of the experts, backs of the art cards and tile backgrounds.
 */
import sharp from 'sharp'
import { drawArt } from '../sandbox/art'
import { drawLatinText } from '../sandbox/art/lettering'
import { drawBust } from '../sandbox/art/portrait'
import { toSharp } from '../sandbox/art/picture'
import type { PersonTraits } from '../sandbox/art/portraitTraits'
import { cardBacks } from '../src/domain/card/backs'
import { renderCardPhoto } from './cardPhotos'

/**
 * The position in this list sets the first argument of `drawBust` and the file number: entry 0 is
 * drawn with 101 and saved as `expert1.jpg`. Inserting an entry in the middle therefore changes
 * both for all experts after it.
 */
const experts: Omit<PersonTraits, 'wallColor'>[] = [
  {
    hair: 'bald',
    beard: 'none',
    hasGrayHair: true,
    hasGlasses: true,
    outfit: 'robe',
    clothingColor: [70, 74, 84],
  },
  {
    hair: 'short',
    beard: 'none',
    hasGrayHair: false,
    hasGlasses: false,
    outfit: 'jacket',
    clothingColor: [48, 58, 78],
  },
  {
    hair: 'bob',
    beard: 'none',
    hasGrayHair: false,
    hasGlasses: true,
    outfit: 'jacket',
    clothingColor: [86, 66, 72],
  },
  {
    hair: 'short',
    beard: 'short',
    hasGrayHair: true,
    hasGlasses: false,
    outfit: 'robe',
    clothingColor: [96, 80, 62],
  },
  {
    hair: 'bun',
    beard: 'none',
    hasGrayHair: false,
    hasGlasses: false,
    outfit: 'robe',
    clothingColor: [70, 92, 92],
  },
  {
    hair: 'short',
    beard: 'long',
    hasGrayHair: true,
    hasGlasses: true,
    outfit: 'robe',
    clothingColor: [58, 60, 66],
  },
  {
    hair: 'short',
    beard: 'none',
    hasGrayHair: true,
    hasGlasses: false,
    outfit: 'jacket',
    clothingColor: [74, 82, 72],
  },
]

for (const [index, expert] of experts.entries()) {
  // all experts have the same wall behind them, because they work for the same company
  const portrait = await drawBust(101 + index, 400, { ...expert, wallColor: [176, 166, 148] })
  // `cover` fills 300 by 360 without distortion and cuts off what sticks out. A square portrait
  // would be scaled to 360 by 360 and lose 30 columns on each side.
  await toSharp(portrait)
    .resize(300, 360, { fit: 'cover' })
    .jpeg({ quality: 80 })
    .toFile(`src/static/blockChain/static/images/expert${index + 1}.jpg`)
}

// generates small images of the card backs, for lists. Their only text is the letter of the card
for (const key of cardBacks) {
  // Both layers have the size of the resized card, so they cover it exactly.
  const toSvg = (content: string) => `<svg width="240" height="336">${content}</svg>`
  // The gradient runs from top to bottom. It is dark at both ends and clear between 30 and 70
  // percent of the height, about y 101 to 235, so the middle of the photo keeps its colors.
  const decoration = `<linearGradient id="dim" x2="0" y2="1"><stop offset="0" stop-color="#1a1310" stop-opacity=".62"/><stop offset=".3" stop-color="#1a1310" stop-opacity="0"/><stop offset=".7" stop-color="#1a1310" stop-opacity="0"/><stop offset="1" stop-color="#1a1310" stop-opacity=".5"/></linearGradient>
    <rect width="240" height="336" fill="url(#dim)"/><rect x="9" y="9" width="222" height="318" rx="9" fill="none" stroke="#dcb877" stroke-width="2.5"/>
    <g fill="#ecd09a">${drawLatinText(key.toUpperCase(), 36, 50, 40)}</g>`
  // The layers are applied in this order: first the decoration, then `dest-in`, which keeps the
  // result only where the rounded rectangle is opaque. This makes the corners transparent,
  // including the dimming in them. The PNG buffer preserves the transparency for both versions
  // made from it below.
  const cardImage = await sharp(await renderCardPhoto(key))
    .resize(240, 336)
    .composite([
      { input: Buffer.from(toSvg(decoration)) },
      { input: Buffer.from(toSvg('<rect width="240" height="336" rx="16"/>')), blend: 'dest-in' },
    ])
    .png()
    .toBuffer()
  await sharp(cardImage)
    .png({ palette: true, colors: 96, effort: 10 })
    .toFile(`src/static/zefDANFT/static/images/card_${key}.png`)
  // Halving each gray value and adding 118 makes a pale version with little contrast: black
  // becomes 118 and white about 245.
  await sharp(cardImage)
    .grayscale()
    .linear(0.5, 118)
    .png({ palette: true, colors: 32, effort: 10 })
    .toFile(`sandbox/media/cards/grey-${key}.png`)
}

/**
 * `file` is a path below `src/static` without its extension, which the loop adds.
 */
const tileBackgrounds: [file: string, artKey: string, width: number, height: number][] = [
  ['ancientArt/static/images/collectors', 'wide-porcelain-5', 634, 400],
  ['ancientArt/static/images/news', 'books-2', 634, 400],
  ['ancientArt/static/images/others', 'hall-1', 682, 392],
  ['first/channel100101', 'banner-33', 1125, 600],
  ['first/channel100103', 'banner-30', 1125, 600],
  ['first/channel100108', 'banner-26', 1125, 600],
]
// `drawArt` is given only the width. The height comes from the resizing, which crops the art if
// its proportions differ.
for (const [file, artKey, width, height] of tileBackgrounds)
  await sharp(await drawArt(artKey, width))
    .resize(width, height, { fit: 'cover' })
    .jpeg({ quality: 82 })
    .toFile(`src/static/${file}.jpg`)
