/** The films of some pieces: each goes round once before the camera that took its first picture. Needs ffmpeg. */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { copyFileSync, mkdirSync, mkdtempSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { turned } from '../sandbox/art/manners'

const [SIZE, RATE, SECONDS] = [480, 18, 5]
const folder = 'sandbox/media/pieces'
const pieces = 'porcelain-13 bronze-4 furniture-0 toy-0 toy-2 jade-4 sculpture-0 porcelain-14'.split(' ')
const drafts = mkdtempSync(join(tmpdir(), 'pieces-'))

mkdirSync(folder, { recursive: true })
for (const key of process.argv.length > 2 ? process.argv.slice(2) : pieces) {
  const draft = join(drafts, `${key}.mp4`)
  const film = spawn(
    'ffmpeg',
    [
      ...['-y', '-loglevel', 'error', '-f', 'rawvideo', '-pix_fmt', 'rgb24'],
      ...['-s', `${SIZE}x${SIZE}`, '-r', `${RATE}`, '-i', '-'],
      ...['-vf', 'format=yuv420p', '-c:v', 'libx264', '-preset', 'slow', '-crf', '27'],
      ...['-movflags', '+faststart', draft],
    ],
    { stdio: ['pipe', 'inherit', 'inherit'] },
  )
  const frames = RATE * SECONDS
  for (let frame = 0; frame < frames; frame++) {
    // The 18 × 5 = 90 frames are 4 degrees apart. The last one stands at 356 degrees, so a looping
    // film does not show the starting view twice in a row.
    const { data } = await turned(key, SIZE, { turn: (2 * Math.PI * frame) / frames })
    // `write` returns false once the pipe's buffer is full. Waiting for `drain` then keeps raw
    // frames from piling up in memory while ffmpeg encodes.
    if (!film.stdin.write(data)) await once(film.stdin, 'drain')
  }
  // Closing the pipe tells ffmpeg that no frame follows. The copy has to wait for its exit,
  // because the file is complete only then.
  film.stdin.end()
  await once(film, 'exit')
  copyFileSync(draft, `${folder}/${key}.mp4`)
}
