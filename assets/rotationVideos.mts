/**
 * Generates videos of rotating objects: product videos, whose first frame is the main image of the product, and titled
 * videos about the platform (highlights). Needs ffmpeg. Pass names such as `highlights/3` to generate only these
 * videos.
 */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { copyFileSync, mkdirSync, mkdtempSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { drawPlatformVideoCover } from '../sandbox/art/compose'
import { renderRotated } from '../sandbox/art/styles'
import type { Picture } from '../sandbox/art/picture'
import { platformVideoTitles } from '../sandbox/art/subjects'

const [FRAME_RATE, SECONDS] = [18, 5]
const frameCount = FRAME_RATE * SECONDS
const temporaryFolder = mkdtempSync(join(tmpdir(), 'turning-'))

const objectKeys = 'porcelain-13 bronze-4 furniture-0 toy-0 toy-2 jade-4 sculpture-0 porcelain-14'.split(' ')
/**
 * The keys serve as command line names and as output paths below `sandbox/media`. Highlights count
 * from 1 but their index from 0, so `highlights/3` draws cover 2.
 */
const frameRenderers: Record<string, (rotation: number) => Promise<Picture>> = Object.fromEntries([
  ...objectKeys.map((key) => [`pieces/${key}`, (rotation: number) => renderRotated(key, 480, { rotation })]),
  ...platformVideoTitles.map((_, index) => [
    `highlights/${index + 1}`,
    (rotation: number) => drawPlatformVideoCover(index, 854, { rotation }),
  ]),
])

const selectedNames = process.argv.slice(2)
// A name without a renderer ends the run with a TypeError at the first call, after the videos
// before it have been written.
for (const name of selectedNames.length ? selectedNames : Object.keys(frameRenderers)) {
  // Raw frames carry no size, so ffmpeg must be told it at the start. That is why one frame is
  // drawn first; the later ones must have the same size.
  const firstFrame = await frameRenderers[name](0)
  const temporaryFile = join(temporaryFolder, 'video.mp4')
  // The crop rounds both sides down to even numbers, for example 481 to 480, because yuv420p
  // stores color for blocks of 2 by 2 pixels.
  const ffmpeg = spawn(
    'ffmpeg',
    [
      ...['-y', '-loglevel', 'error', '-f', 'rawvideo', '-pix_fmt', 'rgb24'],
      ...['-s', `${firstFrame.width}x${firstFrame.height}`, '-r', `${FRAME_RATE}`, '-i', '-'],
      ...['-vf', 'crop=trunc(iw/2)*2:trunc(ih/2)*2,format=yuv420p'],
      ...['-c:v', 'libx264', '-preset', 'slow', '-crf', '27', '-movflags', '+faststart', temporaryFile],
    ],
    { stdio: ['pipe', 'inherit', 'inherit'] },
  )
  for (let frameIndex = 0; frameIndex < frameCount; frameIndex++) {
    // Frame 0 is already drawn and is reused; the others follow in steps of 4 degrees.
    const { data } = frameIndex
      ? await frameRenderers[name]((2 * Math.PI * frameIndex) / frameCount)
      : firstFrame
    if (!ffmpeg.stdin.write(data)) await once(ffmpeg.stdin, 'drain')
  }
  // All videos share one temporary file, so each must be finished and copied before the next
  // ffmpeg overwrites it.
  ffmpeg.stdin.end()
  await once(ffmpeg, 'exit')
  const outputFile = `sandbox/media/${name}.mp4`
  mkdirSync(dirname(outputFile), { recursive: true })
  copyFileSync(temporaryFile, outputFile)
}
