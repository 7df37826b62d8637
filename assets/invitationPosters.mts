/**
 * Generates the poster for special guests, which is part of the app, and the images of the invitation pages, which are
 * stored on the server.
 */
import { mkdirSync } from 'node:fs'
import sharp from 'sharp'
import { drawArt } from '../sandbox/art'
import { drawTextColumn, drawTextLine, drawLatinText } from '../sandbox/art/lettering'

const outputFolder = 'sandbox/media/invite'
mkdirSync(outputFolder, { recursive: true })

const [gold, ink, darkBrown] = ['#f3e6cb', '#2a2320', '#15120f']

async function renderPoster(file: string, width: number, height: number, svgContent: string) {
  await sharp(Buffer.from(`<svg width="${width}" height="${height}">${svgContent}</svg>`))
    .flatten()
    .jpeg({ quality: 84 })
    .toFile(`${file}.jpg`)
}
const drawImage = (imageFile: Buffer, x: number, y: number, width: number, height = width) =>
  `<image x="${x}" y="${y}" width="${width}" height="${height}" preserveAspectRatio="xMidYMin slice" href="data:image/jpeg;base64,${imageFile.toString('base64')}"/>`
const drawFrame = (x: number, y: number, width: number, height: number, color: string) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="none" stroke="${color}" stroke-opacity=".7" stroke-width="2.5"/>`
/** A dark gradient that becomes transparent between `start` and `end`, horizontally or vertically. */
const drawFade = (start: number, end: number, isVertical = false) =>
  `<linearGradient id="fade" gradientUnits="userSpaceOnUse" ${isVertical ? `x1="0" x2="0" y1="${start}" y2="${end}"` : `x1="${start}" x2="${end}" y1="0" y2="0"`}><stop offset="0" stop-color="${darkBrown}"/><stop offset="1" stop-color="${darkBrown}" stop-opacity="0"/></linearGradient><rect width="100%" height="100%" fill="url(#fade)"/>`

await renderPoster(
  `${outputFolder}/activity`,
  960,
  1080,
  `${drawImage(await drawArt('porcelain-13', 1080), -60, 0, 1080)}${drawFrame(30, 30, 900, 1020, ink)}<g fill="${ink}">${drawTextColumn('邀你共赏', 'running', 122, 190, 132, 150)}${drawTextColumn('注册即领新人礼十元', 'serif', 866, 130, 40, 52)}</g>`,
)

const flowerPainting = await drawArt('oil-4-0', 1200)
await renderPoster(
  `${outputFolder}/entrance`,
  1053,
  384,
  `${drawImage(flowerPainting, 480, -70, 573, 688)}${drawFade(480, 700)}<g fill="${gold}">${drawTextLine('邀友共赏', 'running', 262, 150, 112, 114)}${drawTextLine('每邀一位好友得二十元', 'serif', 262, 262, 38, 42)}</g>`,
)
await renderPoster(
  `${outputFolder}/head`,
  1125,
  990,
  `${drawImage(flowerPainting, 0, 250, 1125, 1350)}${drawFade(300, 470, true)}<g fill="${gold}">${drawTextLine('邀友共赏', 'running', 562, 160, 172, 196)}${drawTextLine('每邀一位好友注册，得二十元', 'serif', 562, 312, 46, 58)}</g>`,
)

// existing users can open an invitation as well, so the text promises the gift only to new users
await renderPoster(
  `${outputFolder}/gift`,
  900,
  900,
  `<radialGradient id="warm" cy=".4" r=".8"><stop offset="0" stop-color="#b23b30"/><stop offset="1" stop-color="#7a1e18"/></radialGradient><rect width="900" height="900" fill="url(#warm)"/>${drawFrame(34, 34, 832, 832, gold)}
  <g fill="${gold}">${drawTextLine('新人注册', 'running', 450, 250, 150, 168)}${drawTextLine('即得十元', 'running', 450, 440, 150, 168)}${drawTextLine('存入新人的奖励余额', 'serif', 450, 620, 46, 60)}${drawLatinText('Velmora', 450, 770, 56, 0.14)}</g>`,
)

await renderPoster(
  `${outputFolder}/share`,
  1125,
  1800,
  `<rect width="1125" height="1800" fill="#2c3a2f"/>${drawImage(await drawArt('ink-3-0', 1125), 0, 0, 1125, 1080)}
  ${drawFrame(42, 1122, 1041, 636, gold)}
  <g fill="${gold}">${drawTextLine('邀你看见', 'running', 562, 1192, 124, 140)}${drawTextLine('看见每一件作品的来处', 'serif', 562, 1292, 50, 60)}${drawTextLine('长按识别，领取新人礼遇', 'serif', 562, 1616, 50, 60)}${drawLatinText('Velmora', 562, 1716, 54, 0.14)}</g>`,
)

// the app displays this poster at a quarter of its size, so text must be at least 52 units high. The frame is empty,
// because the app draws a QR code into it
await renderPoster(
  'src/static/pageCopy/static/specialGuest',
  1125,
  1800,
  `${drawImage(await drawArt('ink-3-0', 1125), 0, 0, 1125, 1000)}<rect width="1125" height="1000" fill="${darkBrown}" fill-opacity=".62"/>
  <linearGradient id="dusk" x2="0" y2="1"><stop offset="0" stop-color="${darkBrown}" stop-opacity="0"/><stop offset="1" stop-color="${darkBrown}"/></linearGradient>
  <rect y="400" width="1125" height="601" fill="url(#dusk)"/><rect y="1000" width="1125" height="800" fill="${darkBrown}"/>
  ${drawFrame(42, 42, 1041, 1716, gold)}${drawFrame(426, 1062, 276, 261, gold)}
  <g fill="${gold}">${drawTextLine('特邀嘉宾', 'running', 562, 400, 196, 224)}${drawTextLine('敬邀您同享专属礼遇', 'serif', 562, 640, 60, 74)}
  ${drawTextLine('古今艺术品八折', 'serif', 562, 830, 56, 68)}${drawTextLine('数字艺术品与藏卡三折', 'serif', 562, 930, 56, 68)}
  ${drawTextLine('长按识别二维码', 'serif', 562, 1440, 54, 66)}${drawLatinText('Velmora', 562, 1680, 72, 0.14)}</g>`,
)
