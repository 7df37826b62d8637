import { column, line, place, word } from './lettering'
import { isFlat, paint, turned, whole } from './styles'
import { blank, paste, raw, svg, type Picture } from './picture'
import { Chance } from './random'
import type { Angle } from './studio'
import { bannerTitles, exhibitionTitles, highlights, type Titled } from './subjects'

const pixels = async (image: ReturnType<typeof raw>) => {
  const { data, info } = await image.removeAlpha().raw().toBuffer({ resolveWithObject: true })
  return { width: info.width, height: info.height, data }
}

/** The middle of a work, for round tiles. */
export async function category(work: string, width: number): Promise<Picture> {
  const picture = await paint(work, Math.round(width * (isFlat(work.split('-')[0]) ? 1.15 : 1.12)))
  return pixels(
    raw(picture).resize(width, width, {
      fit: 'cover',
      position: isFlat(work.split('-')[0]) ? 'centre' : 'centre',
    }),
  )
}

/** Faces of people, and for those who show no face a flower, a cat or a figure. */
export async function portrait(seed: number, width: number): Promise<Picture> {
  if (seed % 4) return (await import('./portrait')).bust(seed, width)
  const works = [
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
  return category(works[(seed / 4) % works.length], width)
}

const isPainting = (work: string) => /^(ink|oil)/.test(work)

/** A wide picture with the work at the right. */
async function stage(work: string, width: number, height: number, angle?: Angle): Promise<Picture> {
  const [manner] = work.split('-')
  if (!isFlat(manner)) {
    const fine = Math.min(width, 960)
    const aside = 0.48 - height / width / 2
    const picture = await turned(work, fine, { ...angle, high: height / width, aside })
    return pixels(raw(picture).resize(width, height, { fit: 'fill' }))
  }
  // its wall goes on to the left edge
  const placed = await pixels(raw(await paint(work, height)).resize({ height }))
  const left = width - placed.width - Math.round(width * 0.02)
  const strip = (from: number, wide: number) =>
    raw(placed)
      .extract({ left: from, top: 0, width: 3, height })
      .resize(wide, height, { fit: 'fill' })
      .blur(6)
      .png({ compressionLevel: 1 })
      .toBuffer()
  return paste(blank(width, height), [
    { input: await strip(0, width) },
    { input: await strip(placed.width - 3, width - left), left },
    { input: await raw(placed).png({ compressionLevel: 1 }).toBuffer(), left },
  ])
}

/** A stage with calm ground for words from its left edge to `words`, a share of the width; and their colour. */
async function spoken(
  work: string,
  width: number,
  height: number,
  words: number,
  angle?: Angle,
): Promise<[Picture, ink: string]> {
  const colours = (picture: Picture) =>
    brightness(picture) < 135 ? ['#f5efe2', '#15120f'] : ['#2a2320', '#f4eee2']
  if (!isPainting(work)) {
    const picture = await stage(work, width, height, angle)
    return [picture, colours(picture)[0]]
  }
  // a painting comes out of its own paper
  const left = Math.round(width * (words - 0.2))
  const painted = await pixels(
    raw(await paint(work, width - left)).resize(width - left, height, { fit: 'cover' }),
  )
  const [ink, paper] = colours(painted)
  const veil = `<defs><linearGradient id="veil"><stop offset="${words - 0.19}" stop-color="${paper}"/><stop offset="${words}" stop-color="${paper}" stop-opacity=".8"/><stop offset="${words + 0.25}" stop-color="${paper}" stop-opacity="0"/></linearGradient></defs><rect width="1" height="1" fill="url(#veil)"/>`
  const picture = await paste(blank(width, height), [
    { input: await raw(painted).png({ compressionLevel: 1 }).toBuffer(), left },
    { input: svg(width, height, '0 0 1 1', veil) },
  ])
  return [picture, ink]
}

function brightness({ data, width, height }: Picture): number {
  let sum = 0
  let count = 0
  for (let y = 0; y < height; y += 7)
    for (let x = 0; x < width * 0.45; x += 7, count++) sum += data[(y * width + x) * 3 + 1]
  return sum / count
}

const small = (text: string, x: number, y: number, size: number, gap: number) =>
  [...text].map((char, at) => place(char, 'serif', x + size / 2 + at * gap, y, size)).join('')

/** Words in a picture are read on a phone, the smallest of which shows 750 units in 320 points: 26 is the least for them. */
const FINE = 27

/** A title and a few words beside a work, 750 units wide. */
async function titled(
  { title, subtitle, art }: Titled,
  width: number,
  high: number,
  angle?: Angle,
): Promise<Picture> {
  const height = Math.round((width * high) / 750)
  const [ground, ink] = await spoken(art, width, height, 0.48, angle)
  const letters = [...title]
  const size = letters.length > 4 ? 62 : 74
  // a long line would run into the work
  const half = subtitle.indexOf('，') + 1 || Math.ceil(subtitle.length / 2)
  const lines = subtitle.length > 10 ? [subtitle.slice(0, half), subtitle.slice(half)] : [subtitle]
  const top = high / 2 - (lines[1] ? 28 : 10)
  const text = `
    <g fill="${ink}">
      <rect x="58" y="${top - 72}" width="34" height="3"/>
      ${letters.map((char, at) => place(char, 'running', 56 + size / 2 + at * size * 1.02, top, size)).join('')}
      ${lines.map((line, at) => small(line, 58, top + 78 + at * 42, FINE, FINE + 3)).join('')}
    </g>`
  return paste(ground, [{ input: svg(width, height, `0 0 750 ${high}`, text) }])
}

/** The banner of an exhibition or of a mall, 750 × 400. */
export const banner = (seed: number, width: number) =>
  titled(bannerTitles[seed % bannerTitles.length], width, 400)

/** What a film about the platform begins with, 16 : 9. */
export const highlight = (seed: number, width: number, angle?: Angle) =>
  titled(highlights[seed % highlights.length], width, 422, angle)

/** A work on its own ground, which goes on above it and beside it. */
async function below(work: string, width: number, height: number, top: number): Promise<Picture> {
  const [manner, , view] = work.split('-')
  if (!isFlat(manner) && !view && !top) {
    const picture = await turned(work, Math.min(width, 960), { high: height / width })
    return pixels(raw(picture).resize(width, height, { fit: 'fill' }))
  }
  const room = Math.min(width, height - top)
  const placed = await (view ? paint : whole)(work, room)
  const ground = await pixels(raw(placed).resize(1, 1).resize(width, height, { fit: 'fill' }))
  const side = width - placed.width
  const extended = await pixels(
    raw(placed).extend({
      top,
      bottom: height - top - placed.height,
      left: Math.floor(side / 2),
      right: Math.ceil(side / 2),
      extendWith: 'copy',
    }),
  )
  return paste(ground, [{ input: await raw(extended).png({ compressionLevel: 1 }).toBuffer() }])
}

/** A work, or a view of it, that fills a picture of 750 × 500. */
export async function wide(work: string, width: number): Promise<Picture> {
  const height = Math.round((width * 2) / 3)
  const view = work.split('-')[2]
  if (view || !isPainting(work)) return below(work, width, height, 0)
  return pixels(raw(await paint(work, width)).resize(width, height, { fit: 'cover' }))
}

/** For a place half as wide, 340 × 384: the title stands above the work. */
export async function tall(seed: number, width: number): Promise<Picture> {
  const { title, subtitle, art } = bannerTitles[seed % bannerTitles.length]
  const height = Math.round((width * 384) / 340)
  const unit = width / 340
  const ground = await below(art, width, height, Math.round(108 * unit))
  const text = `
    <g fill="${brightness(ground) < 135 ? '#f5efe2' : '#2a2320'}">
      ${[...title].map((char, at) => place(char, 'running', 50 + at * 54, 56, 54)).join('')}
      ${small(subtitle, 26, 104, FINE - 1, FINE + 1)}
    </g>`
  return paste(ground, [{ input: svg(width, height, '0 0 340 384', text) }])
}

/** The same, 340 × 182: a title, a few words and the work beside them. */
export async function short(seed: number, width: number): Promise<Picture> {
  const { title, notes: [note] = [''], art } = bannerTitles[seed % bannerTitles.length]
  const height = Math.round((width * 182) / 340)
  const [ground, ink] = await spoken(art, width, height, 0.56)
  const text = `
    <g fill="${ink}">
      ${[...title].map((char, at) => place(char, 'running', 42 + at * 41, 74, 41)).join('')}
      ${small(note, 24, 122, FINE - 1, FINE + 1)}
    </g>`
  return paste(ground, [{ input: svg(width, height, '0 0 340 182', text) }])
}

const fields = ['#7d1f1c', '#1f3440', '#2c3a2f', '#3a2a22', '#23304f']

/** The cover of an auction scene, 750 × 440: the title stands upright on a coloured field. */
export async function scene(seed: number, width: number): Promise<Picture> {
  const { title, subtitle, lot } = exhibitionTitles[seed % exhibitionTitles.length]
  const field = new Chance(`scene-${seed}`).pick(fields)
  const height = Math.round((width * 440) / 750)
  const left = Math.round((width * 264) / 750)
  const work = isPainting(lot)
    ? await pixels(raw(await paint(lot, width - left)).resize(width - left, height, { fit: 'cover' }))
    : await below(lot, width - left, height, 0)
  const size = title.length > 4 ? 58 : 68
  const text = `
    <rect width="264" height="440" fill="${field}"/>
    <rect x="20" y="20" width="224" height="400" fill="none" stroke="#e2c48d" stroke-opacity=".7" stroke-width="1.2"/>
    <g fill="#f3e6cb">${column(title, 'running', 170, 90, size, size * 1.16)}
    <g fill-opacity=".9">${column(subtitle, 'serif', 82, 82, FINE, Math.min(30, 340 / subtitle.length))}</g></g>`
  return paste(blank(width, height), [
    { input: await raw(work).png({ compressionLevel: 1 }).toBuffer(), left },
    { input: svg(width, height, '0 0 750 440', text) },
  ])
}

/** The least on a poster, which is shown at four fifths of the screen. */
const LETTER = 28

/**
 * The ground of a poster that people share, 640 × 1024: a work fills the upper part, and the lower one leaves room
 * for a code in its middle.
 */
export async function poster(seed: number, width: number): Promise<Picture> {
  const { title, subtitle, lot } = exhibitionTitles[seed % exhibitionTitles.length]
  const field = new Chance(`scene-${seed}`).pick(fields)
  const height = Math.round(width * 1.6)
  const work = await raw(await (isPainting(lot) ? paint : whole)(lot, width))
    .resize(width, Math.round(width * 0.94), { fit: 'cover' })
    .png({ compressionLevel: 1 })
    .toBuffer()
  const size = title.length > 4 ? 70 : 80
  const text = `
    <rect y="600" width="640" height="424" fill="${field}"/>
    <rect x="24" y="624" width="592" height="376" fill="none" stroke="#e2c48d" stroke-opacity=".75" stroke-width="1.4"/>
    <g fill="#f3e6cb">
      ${line(title, 'running', 320, 676, size, size * 1.1)}
      <g fill-opacity=".9">${line(subtitle, 'serif', 320, 738, LETTER, LETTER + 4)}</g>
      <g fill-opacity=".8">${line('长按识别进入拍场', 'serif', 320, 914, LETTER, LETTER + 4)}</g>
      <g fill-opacity=".8">${word('Velmora', 320, 962, 30)}</g>
    </g>`
  return paste(blank(width, height), [{ input: work }, { input: svg(width, height, '0 0 640 1024', text) }])
}

/** What members are invited to, 690 × 1060: it tells by itself that a tap goes on. */
export async function event(seed: number, width: number): Promise<Picture> {
  const { title, subtitle, lot } = exhibitionTitles[seed % exhibitionTitles.length]
  const field = new Chance(`scene-${seed}`).pick(fields)
  const height = Math.round((width * 1060) / 690)
  const work = await raw(await whole(lot, width))
    .png({ compressionLevel: 1 })
    .toBuffer()
  const size = title.length > 4 ? 78 : 92
  const text = `
    <rect y="690" width="690" height="370" fill="${field}"/>
    <g fill="#f3e6cb">
      ${line(title, 'running', 345, 776, size, size * 1.12)}
      <g fill-opacity=".9">${line(subtitle, 'serif', 345, 856, 28, 33)}</g>
    </g>
    <rect x="215" y="908" width="260" height="84" rx="42" fill="#f3e6cb"/>
    <g fill="${field}">${line('进入拍场', 'serif', 345, 950, 32, 38)}</g>`
  return paste(blank(width, height), [{ input: work }, { input: svg(width, height, '0 0 690 1060', text) }])
}

/** A piece in its compartment of the depository, 750 × 500. */
export async function locker(work: string, width: number): Promise<Picture> {
  const height = Math.round((width * 2) / 3)
  const unit = width / 750
  const [w, h] = [Math.round(510 * unit), Math.round(340 * unit)]
  const inner = await raw(await (isPainting(work) ? below(work, w, h, 0) : wide(work, w)))
    .resize(w, h, { fit: 'fill' })
    .png({ compressionLevel: 1 })
    .toBuffer()
  const cabinet = `
    <defs><linearGradient id="side" x2="1"><stop offset="0" stop-color="#8c949a"/><stop offset="1" stop-color="#5b6268"/></linearGradient>
      <linearGradient id="other" x2="1"><stop offset="0" stop-color="#62696f"/><stop offset="1" stop-color="#959da3"/></linearGradient>
      <linearGradient id="lid" x2="0" y2="1"><stop offset="0" stop-color="#aab1b6"/><stop offset="1" stop-color="#50565b"/></linearGradient></defs>
    <rect width="750" height="500" fill="#b9bfc3"/>
    <path d="M46 28L120 64V404L46 462Z" fill="url(#side)"/><path d="M704 28L630 64V404L704 462Z" fill="url(#other)"/>
    <path d="M46 28H704L630 64H120Z" fill="url(#lid)"/><path d="M46 462H704L630 404H120Z" fill="#8f969b"/>
    <path d="M180 47H570L556 57H194Z" fill="#fff6df"/>
    <path d="M46 28H704V462H46Z" fill="none" stroke="#e4e8ea" stroke-width="5"/>`
  return paste(blank(width, height), [
    { input: svg(width, height, '0 0 750 500', cabinet) },
    { input: inner, left: Math.round(120 * unit), top: Math.round(64 * unit) },
  ])
}

/** The cover of a live room: a shelf in the evening, and the host's pieces on the table before it. */
export async function room(seed: number, width: number): Promise<Picture> {
  const { hostTable } = await import('./table')
  return hostTable(seed, width)
}

export const artist = async (number: number, width: number) =>
  (await import('./portrait')).artist(number, width)

export { books } from './books'
export { folio } from './folio'
export { hall } from './hall'
export { pupils } from './childrensDrawings'
export { relief } from './relief'
