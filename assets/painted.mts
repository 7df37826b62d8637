/** Pictures of the package that are painted, not drawn: the experts' portraits, the backs of the art cards, grounds of tiles. */
import sharp from 'sharp'
import { drawArt } from '../sandbox/art'
import { word } from '../sandbox/art/lettering'
import { bust } from '../sandbox/art/portrait'
import { raw } from '../sandbox/art/picture'
import type { Sitter } from '../sandbox/art/portraitTraits'
import { cardBacks } from '../src/domain/card/backs'
import { photo } from './cardPhotos'

/**
 * The place in this list gives the file number and the first argument of `bust`: the first sitter
 * is drawn with 101 and saved as `expert1.jpg`. Reordering the list therefore changes which face a
 * file shows. The wall is left out of the type because the loop adds the same one to all.
 */
const experts: Omit<Sitter, 'wall'>[] = [
  { hair: 'bald', beard: 'none', grey: true, glasses: true, dress: 'robe', robe: [70, 74, 84] },
  { hair: 'short', beard: 'none', grey: false, glasses: false, dress: 'jacket', robe: [48, 58, 78] },
  { hair: 'bob', beard: 'none', grey: false, glasses: true, dress: 'jacket', robe: [86, 66, 72] },
  { hair: 'short', beard: 'short', grey: true, glasses: false, dress: 'robe', robe: [96, 80, 62] },
  { hair: 'bun', beard: 'none', grey: false, glasses: false, dress: 'robe', robe: [70, 92, 92] },
  { hair: 'short', beard: 'long', grey: true, glasses: true, dress: 'robe', robe: [58, 60, 66] },
  { hair: 'short', beard: 'none', grey: true, glasses: false, dress: 'jacket', robe: [74, 82, 72] },
]

for (const [place, expert] of experts.entries()) {
  // all before one wall: they are a house's people
  const portrait = await bust(101 + place, 400, { ...expert, wall: [176, 166, 148] })
  await raw(portrait)
    .resize(300, 360, { fit: 'cover' })
    .jpeg({ quality: 80 })
    .toFile(`src/static/blockChain/static/images/expert${place + 1}.jpg`)
}

/** Small enough for rows and grids: no word on them but the letter. */
for (const key of cardBacks) {
  // Both layers get the size of the resized photo, so they lie exactly on it.
  const frame = (corner: string) => `<svg width="240" height="336">${corner}</svg>`
  // The shade is darkest at the top and bottom edges and gone between 30 and 70 percent of the
  // height, about y = 101 to 235. Border and letter come after it and so are not darkened.
  const edge = `<linearGradient id="dim" x2="0" y2="1"><stop offset="0" stop-color="#1a1310" stop-opacity=".62"/><stop offset=".3" stop-color="#1a1310" stop-opacity="0"/><stop offset=".7" stop-color="#1a1310" stop-opacity="0"/><stop offset="1" stop-color="#1a1310" stop-opacity=".5"/></linearGradient>
    <rect width="240" height="336" fill="url(#dim)"/><rect x="9" y="9" width="222" height="318" rx="9" fill="none" stroke="#dcb877" stroke-width="2.5"/>
    <g fill="#ecd09a">${word(key.toUpperCase(), 36, 50, 40)}</g>`
  // The order of layers matters: `dest-in` keeps the card only where the rounded rectangle is
  // opaque, so it must come last to cut the corners of photo, shade and border alike. The result
  // is kept as a buffer because the coloured and the grey file both start from it.
  const card = await sharp(await photo(key))
    .resize(240, 336)
    .composite([
      { input: Buffer.from(frame(edge)) },
      { input: Buffer.from(frame('<rect width="240" height="336" rx="16"/>')), blend: 'dest-in' },
    ])
    .png()
    .toBuffer()
  await sharp(card)
    .png({ palette: true, colours: 96, effort: 10 })
    .toFile(`src/static/zefDANFT/static/images/card_${key}.png`)
  // Halving each value and adding 118 lifts black to 118 and brings white down to about 245, which
  // leaves a pale card with little contrast.
  await sharp(card)
    .grayscale()
    .linear(0.5, 118)
    .png({ palette: true, colours: 32, effort: 10 })
    .toFile(`sandbox/media/cards/grey-${key}.png`)
}

/**
 * The file is a path under `src/static` without its ending; the loop adds `.jpg`. The art is drawn
 * for the given width, then cropped, not stretched, to the exact size.
 */
const grounds: [file: string, key: string, width: number, height: number][] = [
  ['ancientArt/static/images/collectors', 'wide-porcelain-5', 634, 400],
  ['ancientArt/static/images/news', 'books-2', 634, 400],
  ['ancientArt/static/images/others', 'hall-1', 682, 392],
  ['first/channel100101', 'banner-33', 1125, 600],
  ['first/channel100103', 'banner-30', 1125, 600],
  ['first/channel100108', 'banner-26', 1125, 600],
]
for (const [file, key, width, height] of grounds)
  await sharp(await drawArt(key, width))
    .resize(width, height, { fit: 'cover' })
    .jpeg({ quality: 82 })
    .toFile(`src/static/${file}.jpg`)
