import { blank, paste, raw, svg, type Picture } from './picture'
import { Chance } from './random'

const walls = [
  ['#ebe5da', '#cdc4b5'],
  ['#e4e5e3', '#c3c6c5'],
]

/** How much of the square a picture's longer side takes. */
const SHARE = 0.86

/** What is around a picture, in thousandths of the square: a sheet lies bare, silk is glued on, a canvas has a thin frame. */
const edges: Record<string, { wide: number; fill: string; line: string }[]> = {
  ink: [{ wide: 16, fill: '#d8ceb8', line: '#b9ac92' }],
  oil: [
    { wide: 7, fill: '#2b211b', line: '#17100c' },
    { wide: 15, fill: '#a07a50', line: '#6d4c2e' },
  ],
}

/** The whole picture on a plain wall, square: how a piece is shown first. */
export async function mount(picture: Picture, width: number, manner: string, seed: number): Promise<Picture> {
  const [light, dark] = new Chance(`${manner}-${seed}-mount`).pick(walls)
  const scale = (SHARE * width) / Math.max(picture.width, picture.height)
  const w = Math.round(picture.width * scale)
  const h = Math.round(picture.height * scale)
  const left = Math.round((width - w) / 2)
  const top = Math.round((width - h) / 2)
  const unit = 1000 / width
  let reach = 0
  const around = (edges[manner] ?? []).map(({ wide, fill, line }) => {
    reach += wide
    return `<rect x="${left * unit - reach}" y="${top * unit - reach}" width="${w * unit + 2 * reach}" height="${h * unit + 2 * reach}" fill="${fill}" stroke="${line}" stroke-width="1.5"/>`
  })
  const wall = `
    <defs><linearGradient id="wall" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></linearGradient>
    <filter id="fall" x="-20%" y="-20%" width="140%" height="150%"><feGaussianBlur stdDeviation="10"/></filter></defs>
    <rect width="1000" height="1000" fill="url(#wall)"/>
    <rect x="${left * unit - reach + 6}" y="${top * unit - reach + 12}" width="${w * unit + 2 * reach}" height="${h * unit + 2 * reach}" fill="#3a3226" fill-opacity=".46" filter="url(#fall)"/>
    ${around.reverse().join('')}`
  const inner = await raw(picture)
    .resize(w, h, { fit: 'fill', kernel: 'lanczos3' })
    .png({ compressionLevel: 1 })
    .toBuffer()
  return paste(blank(width, width), [
    { input: svg(width, width, '0 0 1000 1000', wall) },
    { input: inner, left, top },
  ])
}
