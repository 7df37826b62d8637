/** What the operator's object storage holds for the appraisal service. */
import { mkdirSync } from 'node:fs'
import sharp from 'sharp'
import { drawArt } from '../sandbox/art'

/**
 * The output folder has to exist before `toFile` runs at the end, because sharp does not create
 * missing folders.
 */
const folder = 'sandbox/media'
mkdirSync(`${folder}/banner`, { recursive: true })

/**
 * The shade is opaque up to 48% of the width (540 of 1125) and gone at 72% (810). The photo starts
 * at 365, so its hard left edge lies under the opaque part and only its right side shows clearly.
 */
const words = (width: number, height: number) => `<svg width="${width}" height="${height}">
  <defs><linearGradient id="shade"><stop offset="0" stop-color="#f6eee4"/><stop offset=".48" stop-color="#f6eee4"/>
    <stop offset=".72" stop-color="#f6eee4" stop-opacity="0"/></linearGradient></defs>
  <rect width="100%" height="100%" fill="url(#shade)"/>
  <g font-family="Noto Serif CJK SC" fill="#2b2622">
    <text x="76" y="236" font-size="72" letter-spacing="10">鉴真识珍</text>
    <text x="80" y="318" font-size="29" fill="#98593a" letter-spacing="2">仪器检测 · 专家把关 · 链上溯源</text>
  </g></svg>`
const piece = await sharp(await drawArt('porcelain-0', 900))
  .resize(760, 540, { fit: 'cover' })
  .toBuffer()
// The layers are painted in order: the photo first, flush with the right edge, then the shade with
// the text over it.
await sharp({ create: { width: 1125, height: 540, channels: 3, background: '#f6eee4' } })
  .composite([{ input: piece, left: 1125 - 760, top: 0 }, { input: Buffer.from(words(1125, 540)) }])
  .png({ palette: true, colours: 128, effort: 10 })
  .toFile(`${folder}/banner/jdpg1.png`)
