/**
 * Films in which a piece goes round once before the camera: of the piece alone, as its first picture, and of the
 * platform's highlights, beside their titles. Needs ffmpeg.
 */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { copyFileSync, mkdirSync, mkdtempSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { highlight } from '../sandbox/art/compose'
import { turned } from '../sandbox/art/styles'
import type { Picture } from '../sandbox/art/picture'
import { highlights } from '../sandbox/art/subjects'

const [RATE, SECONDS] = [18, 5]
/**
 * 90 frames, so the piece turns by 4 degrees from one to the next.
 */
const frames = RATE * SECONDS
const drafts = mkdtempSync(join(tmpdir(), 'turning-'))

const pieces = 'porcelain-13 bronze-4 furniture-0 toy-0 toy-2 jade-4 sculpture-0 porcelain-14'.split(' ')
/**
 * The keys are both the names accepted on the command line and the output paths below
 * sandbox/media. Highlights count from 1 there, but from 0 in the array.
 */
const films: Record<string, (turn: number) => Promise<Picture>> = Object.fromEntries([
  ...pieces.map((key) => [`pieces/${key}`, (turn: number) => turned(key, 480, { turn })]),
  ...highlights.map((_, at) => [`highlights/${at + 1}`, (turn: number) => highlight(at, 854, { turn })]),
])

const asked = process.argv.slice(2)
for (const name of asked.length ? asked : Object.keys(films)) {
  // Drawn before ffmpeg starts, because raw video carries no size and ffmpeg must be told it. The
  // picture is then used as frame 0.
  const first = await films[name](0)
  const draft = join(drafts, 'film.mp4')
  const film = spawn(
    'ffmpeg',
    [
      ...['-y', '-loglevel', 'error', '-f', 'rawvideo', '-pix_fmt', 'rgb24'],
      ...['-s', `${first.width}x${first.height}`, '-r', `${RATE}`, '-i', '-'],
      ...['-vf', 'crop=trunc(iw/2)*2:trunc(ih/2)*2,format=yuv420p'],
      ...['-c:v', 'libx264', '-preset', 'slow', '-crf', '27', '-movflags', '+faststart', draft],
    ],
    { stdio: ['pipe', 'inherit', 'inherit'] },
  )
  // The last frame is at 356 degrees, not 360, so a looped film doesn't show the first view twice.
  for (let frame = 0; frame < frames; frame++) {
    const { data } = frame ? await films[name]((2 * Math.PI * frame) / frames) : first
    // Waits while the pipe is full, so that frames don't pile up in memory.
    if (!film.stdin.write(data)) await once(film.stdin, 'drain')
  }
  film.stdin.end()
  // The draft is complete only once ffmpeg has ended, and the next film overwrites it.
  await once(film, 'exit')
  const place = `sandbox/media/${name}.mp4`
  mkdirSync(dirname(place), { recursive: true })
  copyFileSync(draft, place)
}
