/** Generates the video (a landscape painting) and the music (a zither) of the demo's digital series. Needs ffmpeg. */
import { execFileSync } from 'node:child_process'
import { mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import sharp from 'sharp'
import { drawArt } from '../sandbox/art'

/**
 * Holds the two intermediate files, the painting and the raw sound, which ffmpeg reads by path.
 */
const temporaryFolder = mkdtempSync(join(tmpdir(), 'series-'))
/**
 * Blocks until ffmpeg ends and throws if it fails, so a broken step stops the script.
 */
const runFfmpeg = (...args: string[]) => execFileSync('ffmpeg', ['-y', '-loglevel', 'error', ...args])

const VIDEO_SIZE = 540
const VIDEO_SECONDS = 12
const paintingFile = join(temporaryFolder, 'scroll.png')
writeFileSync(
  paintingFile,
  await sharp(await drawArt('ink-9-0', 1600))
    .resize({ height: VIDEO_SIZE })
    .png()
    .toBuffer(),
)
// The still picture is repeated for 12 seconds at 25 frames a second while a square window slides
// over it. The cosine eases the movement: the window is at the left edge at 0 s, halfway at 6 s
// and at the right edge at 12 s.
runFfmpeg(
  ...['-loop', '1', '-framerate', '25', '-t', `${VIDEO_SECONDS}`, '-i', paintingFile],
  ...[
    '-vf',
    `crop=${VIDEO_SIZE}:${VIDEO_SIZE}:x='(iw-ow)*(0.5-0.5*cos(PI*t/${VIDEO_SECONDS}))':y=0,format=yuv420p`,
  ],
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

const SAMPLE_RATE = 32_000
/** For each note, the semitones above the lowest string, and the beats until the next note. */
const melody: [semitones: number, beats: number][] = [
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
const BEAT_SECONDS = 0.55
/**
 * 23 beats of 0.55 s, and 3 s for the last note to ring, make about 15.65 s or 500,800 samples.
 */
const sampleCount =
  (melody.reduce((beatSum, [, beats]) => beatSum + beats, 0) * BEAT_SECONDS + 3) * SAMPLE_RATE
const samples = new Float32Array(sampleCount)

/** Karplus-Strong synthesis: repeated noise that is smoothed in each round sounds like a plucked string. */
function addPluckedString(startSample: number, semitones: number) {
  // One round of the noise is one wave, so its length sets the pitch: 327 samples for the lowest
  // string at 98 Hz, 163 for the octave above it.
  const loopedNoise = new Float32Array(Math.round(SAMPLE_RATE / (98 * 2 ** (semitones / 12))))
  let previousSample = 0
  for (let i = 0; i < loopedNoise.length; i++)
    loopedNoise[i] = previousSample = previousSample * 0.55 + (Math.random() - 0.5) * 0.45
  for (let i = 0; i < SAMPLE_RATE * 4 && startSample + i < sampleCount; i++) {
    const noiseIndex = i % loopedNoise.length
    const nextSample = loopedNoise[(noiseIndex + 1) % loopedNoise.length]
    // Added, not assigned, because a note rings for up to 4 s and the next ones begin before it
    // ends.
    samples[startSample + i] += loopedNoise[noiseIndex]
    loopedNoise[noiseIndex] = (loopedNoise[noiseIndex] * 0.5 + nextSample * 0.5) * 0.9985
  }
}
let timeSeconds = 0.2
for (const [semitones, beats] of melody) {
  addPluckedString(Math.round(timeSeconds * SAMPLE_RATE), semitones)
  timeSeconds += beats * BEAT_SECONDS
}
const audioFile = join(temporaryFolder, 'zither.f32')
// Raw samples have no header, which is why ffmpeg is told their format, rate and channel count
// below.
writeFileSync(audioFile, Buffer.from(samples.buffer))
runFfmpeg(
  ...['-f', 'f32le', '-ar', `${SAMPLE_RATE}`, '-ac', '1', '-i', audioFile],
  ...['-af', 'highpass=f=60,aecho=0.8:0.7:70|130:0.25|0.15,loudnorm=I=-18,afade=t=out:st=15:d=2.5'],
  ...['-ar', `${SAMPLE_RATE}`, '-b:a', '64k', 'sandbox/media/zither.mp3'],
)
