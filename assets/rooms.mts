/** The films of the demo's live rooms: their covers, before a camera that breathes, without a visible end. Needs ffmpeg. */
import { execFileSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import sharp from 'sharp'
import { drawArt } from '../sandbox/art'
import { roomCovers } from '../sandbox/features/live'

const [WIDTH, HEIGHT, RATE, SECONDS] = [540, 960, 25, 12]
const folder = mkdtempSync(join(tmpdir(), 'rooms-'))
mkdirSync('sandbox/media/rooms', { recursive: true })

for (const cover of roomCovers()) {
  const still = join(folder, `${cover}.png`)
  // drawn larger than it is shown: a slow camera must not jump by whole points
  const picture = sharp(await drawArt(/^(oil|print)/.test(cover) ? `${cover}-0` : cover, 1600)).resize(
    WIDTH * 4,
    HEIGHT * 4,
    { fit: 'cover' },
  )
  writeFileSync(still, await picture.png().toBuffer())
  const turn = `2*PI*on/${RATE * SECONDS}`
  const camera = [
    `z='1.09-0.05*cos(${turn})'`,
    `x='(iw-iw/zoom)*(0.5+0.4*sin(${turn}))'`,
    `y='(ih-ih/zoom)*(0.5+0.2*sin(${turn}))'`,
    `d=${RATE * SECONDS}:s=${WIDTH}x${HEIGHT}:fps=${RATE}`,
  ]
  execFileSync('ffmpeg', [
    ...['-y', '-loglevel', 'error', '-i', still],
    ...['-vf', `zoompan=${camera.join(':')},format=yuv420p`],
    ...['-c:v', 'libx264', '-preset', 'slow', '-crf', '30', '-movflags', '+faststart'],
    `sandbox/media/rooms/${cover}.mp4`,
  ])
}
