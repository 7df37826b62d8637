import { column, line, place, seal } from './lettering'
import { isFlat, paint } from './manners'
import { paste, raw, svg, type Picture } from './picture'
import { Chance } from './random'
import { bannerTitles, exhibitionTitles } from './subjects'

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

/**
 * A wide picture with the work at the right; the ground of its photograph goes on to the left edge.
 * Paintings fill the whole width.
 */
async function stage(work: string, width: number, height: number): Promise<Picture> {
  if (isFlat(work.split('-')[0]) && !work.startsWith('calligraphy') && !work.startsWith('print')) {
    return pixels(raw(await paint(work, width)).resize(width, height, { fit: 'cover' }))
  }
  const placed = await pixels(raw(await paint(work, height)).resize({ height }))
  const ground = await pixels(
    raw(placed).extract({ left: 0, top: 0, width: 3, height }).resize(width, height, { fit: 'fill' }).blur(2),
  )
  const left = width - placed.width - Math.round(width * 0.02)
  const end = await pixels(
    raw(placed)
      .extract({ left: placed.width - 3, top: 0, width: 3, height })
      .resize(width - left, height, { fit: 'fill' })
      .blur(2),
  )
  const png = (part: Picture) => raw(part).png({ compressionLevel: 1 }).toBuffer()
  return paste(ground, [
    { input: await png(end), left },
    { input: await png(placed), left },
  ])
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

/** The banner of an exhibition or of a mall, 750 × 400. */
export async function banner(seed: number, width: number): Promise<Picture> {
  const {
    title,
    subtitle,
    art,
    notes: [above, under] = ['线上展览', '即日开放'],
  } = bannerTitles[seed % bannerTitles.length]
  const height = Math.round((width * 400) / 750)
  const below = await stage(art, width, height)
  const dark = brightness(below) < 135
  const ink = dark ? '#f5efe2' : '#2a2320'
  const veil = dark ? '#15120f' : '#f4eee2'
  const letters = [...title]
  const size = letters.length > 4 ? 62 : 74
  const text = `
    <defs><linearGradient id="veil"><stop offset="0" stop-color="${veil}" stop-opacity=".78"/><stop offset=".45" stop-color="${veil}" stop-opacity=".5"/><stop offset=".72" stop-color="${veil}" stop-opacity="0"/></linearGradient></defs>
    <rect width="750" height="400" fill="url(#veil)"/>
    <g fill="${ink}">
      ${letters.map((char, at) => place(char, 'running', 56 + size / 2 + at * size * 1.02, 178, size)).join('')}
      ${small(subtitle, 58, 252, 19, 23)}
      <rect x="58" y="104" width="34" height="2.4"/>
      <g fill-opacity=".72">${small(above, 102, 105, 13, 17)}${small(under, 58, 300, 13, 17)}</g>
    </g>
    ${seal('墨缘', 62 + letters.length * size * 1.02 + 18, 196, 24, true)}`
  return paste(below, [{ input: svg(width, height, '0 0 750 400', text) }])
}

/** The same for a narrow place, 340 × 384: the title stands above the work. */
export async function tall(seed: number, width: number): Promise<Picture> {
  const { title, subtitle, art } = bannerTitles[seed % bannerTitles.length]
  const height = Math.round((width * 384) / 340)
  const below = await pixels(raw(await paint(art, width)).resize(width, height, { fit: 'cover' }))
  const text = `
    <defs><linearGradient id="veil" x2="0" y2="1"><stop offset="0" stop-color="#15120f" stop-opacity=".74"/><stop offset=".5" stop-color="#15120f" stop-opacity="0"/></linearGradient></defs>
    <rect width="340" height="384" fill="url(#veil)"/>
    <g fill="#f5efe2">
      ${[...title].map((char, at) => place(char, 'running', 56 + at * 58, 84, 56)).join('')}
      ${small(subtitle, 28, 126, 18, 22)}
    </g>`
  return paste(below, [{ input: svg(width, height, '0 0 340 384', text) }])
}

/** The poster of an auction scene: the title stands upright on a coloured field. */
export async function scene(seed: number, width: number): Promise<Picture> {
  const { title, subtitle, art } = exhibitionTitles[seed % exhibitionTitles.length]
  const chance = new Chance(`scene-${seed}`)
  const height = Math.round((width * 440) / 750)
  const [manner, first] = art.split('-')
  const below = await stage(
    `${manner}-${Number(first) + 8 * (1 + Math.floor(seed / exhibitionTitles.length))}`,
    width,
    height,
  )
  const field = chance.pick(['#7d1f1c', '#1f3440', '#2c3a2f', '#3a2a22', '#23304f'])
  const lines = subtitle.length > 9 ? [subtitle.slice(0, 8), subtitle.slice(8)] : [subtitle]
  const text = `
    <defs><linearGradient id="edge"><stop offset="0" stop-color="${field}"/><stop offset=".8" stop-color="${field}"/><stop offset="1" stop-color="${field}" stop-opacity="0"/></linearGradient></defs>
    <rect width="330" height="440" fill="url(#edge)"/>
    <rect x="24" y="24" width="212" height="392" fill="none" stroke="#e2c48d" stroke-opacity=".7" stroke-width="1.2"/>
    <g fill="#f3e6cb">${column(title, 'running', 172, 96, title.length > 4 ? 56 : 66, (title.length > 4 ? 56 : 66) * 1.12)}
    <g fill-opacity=".85">${lines.map((part, at) => column(part, 'serif', 98 - at * 26, 92, 17, 22)).join('')}</g></g>
    ${seal('专场', 98 - (lines.length - 1) * 26, 92 + lines[lines.length - 1].length * 22 + 14, 22, false, '#e2c48d')}`
  return paste(below, [{ input: svg(width, height, '0 0 750 440', text) }])
}

/**
 * The ground of a poster that people share, 640 × 1024: a work fills the upper part, and the lower one leaves room
 * for a code in its middle.
 */
export async function poster(seed: number, width: number): Promise<Picture> {
  const { title, subtitle, art } = exhibitionTitles[seed % exhibitionTitles.length]
  const chance = new Chance(`scene-${seed}`)
  const height = Math.round(width * 1.6)
  const upper = Math.round(height * 0.66)
  const field = chance.pick(['#7d1f1c', '#1f3440', '#2c3a2f', '#3a2a22', '#23304f'])
  const [manner, first] = art.split('-')
  const painted = await paint(`${manner}-${Number(first) + 8}`, Math.max(width, upper))
  const work = await raw(painted)
    .resize(width, upper, { fit: 'cover' })
    .png({ compressionLevel: 1 })
    .toBuffer()
  const ground = await pixels(
    raw(painted)
      .resize(width, height, { fit: 'fill' })
      .composite([
        { input: svg(width, height, '0 0 640 1024', `<rect width="640" height="1024" fill="${field}"/>`) },
      ]),
  )
  const size = title.length > 4 ? 76 : 92
  const text = `
    <defs><linearGradient id="fall" x2="0" y2="1"><stop offset="0" stop-color="${field}" stop-opacity="0"/><stop offset="1" stop-color="${field}"/></linearGradient></defs>
    <rect y="440" width="640" height="238" fill="url(#fall)"/>
    <rect x="24" y="24" width="592" height="976" fill="none" stroke="#e2c48d" stroke-opacity=".75" stroke-width="1.4"/>
    <g fill="#f3e6cb">
      ${line(title, 'running', 320, 622, size, size * 1.1)}
      <g fill-opacity=".9">${line(subtitle, 'serif', 320, 702, 21, 27)}</g>
      <g fill-opacity=".75">${line('长按识别进入拍场', 'serif', 320, 916, 17, 23)}</g>
      <g fill-opacity=".6">${line('墨缘线上拍卖', 'serif', 320, 958, 14, 22)}</g>
    </g>`
  return paste(ground, [{ input: work }, { input: svg(width, height, '0 0 640 1024', text) }])
}

/** The cover of a live room: a shelf in the evening, and the host's pieces on the table before it. */
export async function room(seed: number, width: number): Promise<Picture> {
  const { hostTable } = await import('./table')
  return hostTable(seed, width)
}

export { hall } from './hall'
