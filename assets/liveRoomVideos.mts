/**
 * Generates the videos of the demo's live rooms: the cover image with slow camera movement, as a seamless loop. Needs
 * ffmpeg.
 */
import { execFileSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import sharp from 'sharp'
import { drawArt } from '../sandbox/art'
import { listRoomCovers } from '../sandbox/features/live'

const [WIDTH, HEIGHT, FRAME_RATE, SECONDS] = [540, 960, 25, 12]
const temporaryFolder = mkdtempSync(join(tmpdir(), 'rooms-'))
mkdirSync('sandbox/media/rooms', { recursive: true })

for (const artKey of listRoomCovers()) {
  const coverFile = join(temporaryFolder, `${artKey}.png`)
  // the picture is four times as large as the video, so that the slow camera movement doesn't visibly jump
  const picture = sharp(await drawArt(/^(oil|print)/.test(artKey) ? `${artKey}-0` : artKey, 1600)).resize(
    WIDTH * 4,
    HEIGHT * 4,
    { fit: 'cover' },
  )
  writeFileSync(coverFile, await picture.png().toBuffer())
  const phase = `2*PI*on/${FRAME_RATE * SECONDS}`
  const cameraMovement = [
    `z='1.09-0.05*cos(${phase})'`,
    `x='(iw-iw/zoom)*(0.5+0.4*sin(${phase}))'`,
    `y='(ih-ih/zoom)*(0.5+0.2*sin(${phase}))'`,
    `d=${FRAME_RATE * SECONDS}:s=${WIDTH}x${HEIGHT}:fps=${FRAME_RATE}`,
  ]
  execFileSync('ffmpeg', [
    ...['-y', '-loglevel', 'error', '-i', coverFile],
    ...['-vf', `zoompan=${cameraMovement.join(':')},format=yuv420p`],
    ...['-c:v', 'libx264', '-preset', 'slow', '-crf', '30', '-movflags', '+faststart'],
    `sandbox/media/rooms/${artKey}.mp4`,
  ])
}
