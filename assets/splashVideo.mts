/** Generates the splash video: pans over a landscape painting and a vase, followed by the logo. Needs ffmpeg. */
import { execFileSync } from 'node:child_process'
import { mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import sharp from 'sharp'
import { drawArt } from '../sandbox/art'

const [WIDTH, HEIGHT, FRAME_RATE] = [540, 1170, 25]
const temporaryFolder = mkdtempSync(join(tmpdir(), 'splash-'))

/**
 * Writes a picture as a PNG that is exactly as high as the video. It may be wider than the screen,
 * and panFilter then uses the surplus: 1500 - 540 = 960 px for the landscape, 660 - 540 = 120 px
 * for the vase.
 */
async function saveFrame(name: string, picture: Buffer, width: number) {
  const file = join(temporaryFolder, `${name}.png`)
  writeFileSync(file, await sharp(picture).resize(width, HEIGHT, { fit: 'cover' }).png().toBuffer())
  return file
}

const landscapeFile = await saveFrame('scenery', await drawArt('ink-9-0', 1800), 1500)
// the image of the vase is square, so its background is extended above and below to fill the screen
const vaseMargin = (HEIGHT - 660) / 2
/**
 * The margins are 255 px each, so the image already has the size that saveFrame asks for, and
 * nothing of it is cropped there.
 */
const vaseImage = await sharp(await drawArt('porcelain-14', 1200))
  .resize(660, 660)
  .extend({ top: vaseMargin, bottom: vaseMargin, extendWith: 'copy' })
  .png()
  .toBuffer()
const vaseFile = await saveFrame('vase', vaseImage, 660)
const logoFrame = await sharp({
  create: { width: WIDTH, height: HEIGHT, channels: 3, background: '#f4efe7' },
})
  .composite([{ input: await sharp('src/static/static/images/vlmrlogo.png').resize(200).toBuffer() }])
  .png()
  .toBuffer()
const logoFile = await saveFrame('name', logoFrame, WIDTH)

/**
 * startX and endX are ffmpeg expressions in which iw is the picture's width and ow the window's.
 * For the vase they give 42 and 78, so it drifts the opposite way to the landscape. The settings
 * after the crop give the clips equal frame rates and time bases, without which xfade refuses to
 * join them.
 */
const panFilter = (seconds: number, startX: string, endX: string) =>
  `crop=${WIDTH}:${HEIGHT}:x='${startX}+(${endX}-${startX})*t/${seconds}':y=0,fps=${FRAME_RATE},format=yuv420p,settb=1/${FRAME_RATE}`

// The offsets depend on the clip lengths, so change them together: the first fade starts at 3.5 -
// 0.8 = 2.7 s, the joined clips last 5.2 s, and the second fade starts at 5.2 - 0.8 = 4.4 s.
execFileSync('ffmpeg', [
  ...['-y', '-loglevel', 'error'],
  ...['-loop', '1', '-framerate', `${FRAME_RATE}`, '-t', '3.5', '-i', landscapeFile],
  ...['-loop', '1', '-framerate', `${FRAME_RATE}`, '-t', '2.5', '-i', vaseFile],
  ...['-loop', '1', '-framerate', `${FRAME_RATE}`, '-t', '2', '-i', logoFile],
  '-filter_complex',
  [
    `[0]${panFilter(3.5, '(iw-ow)*0.55', '(iw-ow)*0.2')}[a]`,
    `[1]${panFilter(2.5, '(iw-ow)*0.35', '(iw-ow)*0.65')}[b]`,
    `[2]${panFilter(2, '0', '0')}[c]`,
    '[a][b]xfade=duration=0.8:offset=2.7[d]',
    '[d][c]xfade=duration=0.8:offset=4.4[video]',
  ].join(';'),
  ...['-map', '[video]', '-c:v', 'libx264', '-preset', 'slow', '-crf', '27', '-movflags', '+faststart'],
  'sandbox/media/splash.mp4',
])
