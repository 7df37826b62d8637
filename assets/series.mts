/** The film and the music among the demo's series works: a painted landscape, and a zither. Needs ffmpeg. */
import { execFileSync } from 'node:child_process'
import { mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import sharp from 'sharp'
import { drawArt } from '../sandbox/art'

const folder = mkdtempSync(join(tmpdir(), 'series-'))
const ffmpeg = (...args: string[]) => execFileSync('ffmpeg', ['-y', '-loglevel', 'error', ...args])

const SIDE = 540
const SECONDS = 12
const scroll = join(folder, 'scroll.png')
writeFileSync(
  scroll,
  await sharp(await drawArt('ink-9-0', 1600))
    .resize({ height: SIDE })
    .png()
    .toBuffer(),
)
ffmpeg(
  ...['-loop', '1', '-framerate', '25', '-t', `${SECONDS}`, '-i', scroll],
  ...['-vf', `crop=${SIDE}:${SIDE}:x='(iw-ow)*(0.5-0.5*cos(PI*t/${SECONDS}))':y=0,format=yuv420p`],
  ...[
    '-c:v',
    'libx264',
    '-preset',
    'slow',
    '-crf',
    '29',
    '-movflags',
    '+faststart',
    'sandbox/media/clouds.mp4',
  ],
)

const RATE = 32_000
/** Semitones above the lowest string, and beats until the next one. */
const tune: [tone: number, beats: number][] = [
  [0, 2],
  [7, 1],
  [12, 1],
  [14, 2],
  [12, 1],
  [9, 1],
  [7, 3],
  [9, 1],
  [12, 1],
  [16, 2],
  [14, 1],
  [12, 1],
  [7, 1],
  [9, 1],
  [0, 4],
]
const BEAT = 0.55
const length = (tune.reduce((beats, [, next]) => beats + next, 0) * BEAT + 3) * RATE
const sound = new Float32Array(length)

/** A plucked string: noise that runs around a loop as long as one wave and grows duller each time. */
function pluck(start: number, tone: number) {
  const loop = new Float32Array(Math.round(RATE / (98 * 2 ** (tone / 12))))
  let last = 0
  for (let i = 0; i < loop.length; i++) loop[i] = last = last * 0.55 + (Math.random() - 0.5) * 0.45
  for (let i = 0; i < RATE * 4 && start + i < length; i++) {
    const place = i % loop.length
    const next = loop[(place + 1) % loop.length]
    sound[start + i] += loop[place]
    loop[place] = (loop[place] * 0.5 + next * 0.5) * 0.9985
  }
}
let time = 0.2
for (const [tone, beats] of tune) {
  pluck(Math.round(time * RATE), tone)
  time += beats * BEAT
}
const raw = join(folder, 'zither.f32')
writeFileSync(raw, Buffer.from(sound.buffer))
ffmpeg(
  ...['-f', 'f32le', '-ar', `${RATE}`, '-ac', '1', '-i', raw],
  ...['-af', 'highpass=f=60,aecho=0.8:0.7:70|130:0.25|0.15,loudnorm=I=-18,afade=t=out:st=15:d=2.5'],
  ...['-ar', `${RATE}`, '-b:a', '64k', 'sandbox/media/zither.mp3'],
)
