/** What the operator's object storage holds for invitations: their posters, and what a newcomer gets; and the poster of special guests. */
import { mkdirSync } from 'node:fs'
import sharp from 'sharp'
import { drawArt } from '../sandbox/art'
import { column, line, word } from '../sandbox/art/lettering'

const folder = 'sandbox/media/invite'
// Has to come before the first print, since sharp doesn't create missing folders. An existing
// folder is no error.
mkdirSync(folder, { recursive: true })

const [gold, ink, night] = ['#f3e6cb', '#2a2320', '#15120f']

/**
 * Takes the file name without its extension and a drawing that is inserted into the SVG as it is.
 * JPEG has no transparency, so flatten puts whatever the drawing leaves open on black. Every call
 * makes a separate SVG, so ids such as "fade" may recur between posters but not within one.
 */
async function print(file: string, width: number, height: number, drawing: string) {
  await sharp(Buffer.from(`<svg width="${width}" height="${height}">${drawing}</svg>`))
    .flatten()
    .jpeg({ quality: 84 })
    .toFile(`${file}.jpg`)
}
/**
 * Fills the box completely and crops what is left over: equally at the left and right, but at the
 * bottom only, so the top of a painting stays visible. The picture is embedded as data, which
 * keeps the SVG free of references to files.
 */
const image = (file: Buffer, x: number, y: number, width: number, height = width) =>
  `<image x="${x}" y="${y}" width="${width}" height="${height}" preserveAspectRatio="xMidYMin slice" href="data:image/jpeg;base64,${file.toString('base64')}"/>`
/**
 * The stroke is centred on the rectangle's edge, so 1.25 units lie on either side of it.
 */
const frame = (x: number, y: number, width: number, height: number, colour: string) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="none" stroke="${colour}" stroke-opacity=".7" stroke-width="2.5"/>`
/** A painting that comes out of the dark: across from `from` to `to`, or down. */
const fade = (from: number, to: number, down = false) =>
  `<linearGradient id="fade" gradientUnits="userSpaceOnUse" ${down ? `x1="0" x2="0" y1="${from}" y2="${to}"` : `x1="${from}" x2="${to}" y1="0" y2="0"`}><stop offset="0" stop-color="${night}"/><stop offset="1" stop-color="${night}" stop-opacity="0"/></linearGradient><rect width="100%" height="100%" fill="url(#fade)"/>`

// The painting is 1080 wide and starts at -60, so the poster of 960 cuts 60 from each side.
await print(
  `${folder}/activity`,
  960,
  1080,
  `${image(await drawArt('porcelain-13', 1080), -60, 0, 1080)}${frame(30, 30, 900, 1020, ink)}<g fill="${ink}">${column('邀你共赏', 'running', 122, 190, 132, 150)}${column('注册即领新人礼十元', 'serif', 866, 130, 40, 52)}</g>`,
)

/**
 * Drawn once and used for both of the next two posters, with a different crop in each.
 */
const flowers = await drawArt('oil-4-0', 1200)
// The painting spans 480 to 1053, the right edge. A gradient keeps its first colour before its
// start, so everything left of 480 is solid dark behind the text.
await print(
  `${folder}/entrance`,
  1053,
  384,
  `${image(flowers, 480, -70, 573, 688)}${fade(480, 700)}<g fill="${gold}">${line('邀友共赏', 'running', 262, 150, 112, 114)}${line('每邀一位好友得二十元', 'serif', 262, 262, 38, 42)}</g>`,
)
// Here the fade runs downwards: solid dark above 300, where the painting has already begun at 250,
// and clear from 470 on.
await print(
  `${folder}/head`,
  1125,
  990,
  `${image(flowers, 0, 250, 1125, 1350)}${fade(300, 470, true)}<g fill="${gold}">${line('邀友共赏', 'running', 562, 160, 172, 196)}${line('每邀一位好友注册，得二十元', 'serif', 562, 312, 46, 58)}</g>`,
)

// whoever signs in from an invitation sees it: it says what newcomers get, and promises nothing to others
await print(
  `${folder}/gift`,
  900,
  900,
  `<radialGradient id="warm" cy=".4" r=".8"><stop offset="0" stop-color="#b23b30"/><stop offset="1" stop-color="#7a1e18"/></radialGradient><rect width="900" height="900" fill="url(#warm)"/>${frame(34, 34, 832, 832, gold)}
  <g fill="${gold}">${line('新人注册', 'running', 450, 250, 150, 168)}${line('即得十元', 'running', 450, 440, 150, 168)}${line('存入新人的奖励余额', 'serif', 450, 620, 46, 60)}${word('Velmora', 450, 770, 56, 0.14)}</g>`,
)

// The painting covers the top 1080 units and the green ground shows below it. Inside the frame,
// the space between the lines at 1292 and 1616 stays empty.
await print(
  `${folder}/share`,
  1125,
  1800,
  `<rect width="1125" height="1800" fill="#2c3a2f"/>${image(await drawArt('ink-3-0', 1125), 0, 0, 1125, 1080)}
  ${frame(42, 1122, 1041, 636, gold)}
  <g fill="${gold}">${line('邀你看见', 'running', 562, 1192, 124, 140)}${line('看见每一件作品的来处', 'serif', 562, 1292, 50, 60)}${line('长按识别，领取新人礼遇', 'serif', 562, 1616, 50, 60)}${word('Velmora', 562, 1716, 54, 0.14)}</g>`,
)

// a quarter of its size on a phone: no word under 52 units; the code lies in the frame
await print(
  'src/static/pageCopy/static/specialGuest',
  1125,
  1800,
  `${image(await drawArt('ink-3-0', 1125), 0, 0, 1125, 1000)}<rect width="1125" height="1000" fill="${night}" fill-opacity=".62"/>
  <linearGradient id="dusk" x2="0" y2="1"><stop offset="0" stop-color="${night}" stop-opacity="0"/><stop offset="1" stop-color="${night}"/></linearGradient>
  <rect y="400" width="1125" height="601" fill="url(#dusk)"/><rect y="1000" width="1125" height="800" fill="${night}"/>
  ${frame(42, 42, 1041, 1716, gold)}${frame(426, 1062, 276, 261, gold)}
  <g fill="${gold}">${line('特邀嘉宾', 'running', 562, 400, 196, 224)}${line('敬邀您同享专属礼遇', 'serif', 562, 640, 60, 74)}
  ${line('古今艺术品八折', 'serif', 562, 830, 56, 68)}${line('数字艺术品与藏卡三折', 'serif', 562, 930, 56, 68)}
  ${line('长按识别二维码', 'serif', 562, 1440, 54, 66)}${word('Velmora', 562, 1680, 72, 0.14)}</g>`,
)
