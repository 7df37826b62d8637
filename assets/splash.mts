/** The splash film: a landscape that the eye wanders through, a bowl, the name. Needs ffmpeg. */
import { execFileSync } from 'node:child_process'
import { mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import sharp from 'sharp'
import { drawArt } from '../sandbox/art'

const [WIDTH, HEIGHT, RATE] = [540, 1170, 25]
const folder = mkdtempSync(join(tmpdir(), 'splash-'))

/**
 * Scales the picture until it covers the given width and the full height, and cuts off the rest.
 * Width beyond 540 is room for the camera to move: 960 px for the scenery, 120 px for the vase.
 */
async function still(name: string, picture: Buffer, width: number) {
  const file = join(folder, `${name}.png`)
  writeFileSync(file, await sharp(picture).resize(width, HEIGHT, { fit: 'cover' }).png().toBuffer())
  return file
}

const scenery = await still('scenery', await drawArt('ink-9-0', 1800), 1500)
// the studio's ground goes on above and below the square picture
const margin = (HEIGHT - 660) / 2
/**
 * Repeats the outermost rows for 255 px on both sides, which turns 660 x 660 into 660 x 1170.
 */
const studio = await sharp(await drawArt('porcelain-14', 1200))
  .resize(660, 660)
  .extend({ top: margin, bottom: margin, extendWith: 'copy' })
  .png()
  .toBuffer()
const vase = await still('vase', studio, 660)
const name = await sharp({ create: { width: WIDTH, height: HEIGHT, channels: 3, background: '#f4efe7' } })
  .composite([{ input: await sharp('src/static/static/images/vlmrlogo.png').resize(200).toBuffer() }])
  .png()
  .toBuffer()
const last = await still('name', name, WIDTH)

/**
 * Moves the crop window at an even speed between two ffmpeg expressions: for the scenery, from x =
 * 528 to 192. Frame rate, pixel format and time base are set on each clip because xfade needs them
 * to match.
 */
const pan = (seconds: number, from: string, to: string) =>
  `crop=${WIDTH}:${HEIGHT}:x='${from}+(${to}-${from})*t/${seconds}':y=0,fps=${RATE},format=yuv420p,settb=1/${RATE}`

// Each fade starts 0.8 s before the film so far ends: 3.5 - 0.8 = 2.7, then 2.7 + 2.5 - 0.8 = 4.4.
// The film lasts 6.4 s.
execFileSync('ffmpeg', [
  ...['-y', '-loglevel', 'error'],
  ...['-loop', '1', '-framerate', `${RATE}`, '-t', '3.5', '-i', scenery],
  ...['-loop', '1', '-framerate', `${RATE}`, '-t', '2.5', '-i', vase],
  ...['-loop', '1', '-framerate', `${RATE}`, '-t', '2', '-i', last],
  '-filter_complex',
  [
    `[0]${pan(3.5, '(iw-ow)*0.55', '(iw-ow)*0.2')}[a]`,
    `[1]${pan(2.5, '(iw-ow)*0.35', '(iw-ow)*0.65')}[b]`,
    `[2]${pan(2, '0', '0')}[c]`,
    '[a][b]xfade=duration=0.8:offset=2.7[d]',
    '[d][c]xfade=duration=0.8:offset=4.4[film]',
  ].join(';'),
  ...['-map', '[film]', '-c:v', 'libx264', '-preset', 'slow', '-crf', '27', '-movflags', '+faststart'],
  'sandbox/media/splash.mp4',
])
