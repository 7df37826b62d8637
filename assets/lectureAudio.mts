/**
 * Generates the sound of the demo's audio lectures: a loop of twelve seconds, played on a plucked string instrument.
 */
import { writeFileSync } from 'node:fs'

const SAMPLE_RATE = 11025
const SAMPLE_COUNT = 12 * SAMPLE_RATE
/** Start time in seconds, and pitch in semitones above or below A. */
const notes = [
  [0, -12],
  [0.9, 0],
  [1.8, 3],
  [2.7, 5],
  [4.2, 3],
  [5.1, 0],
  [6, -2],
  [6.9, -5],
  [8.4, -12],
  [9, -2],
  [9.6, 0],
]

const samples = new Float32Array(SAMPLE_COUNT)
let seed = 7
const createNoiseSample = () => ((seed = (seed * 16807) % 2147483647) / 2147483647) * 2 - 1

for (const [startTime, semitones] of notes) {
  const loopedNoise = Array.from(
    { length: Math.round(SAMPLE_RATE / (220 * 2 ** (semitones / 12))) },
    createNoiseSample,
  )
  // Karplus-Strong synthesis: repeated noise that is smoothed in each round sounds like a plucked string
  for (let sampleIndex = 0; sampleIndex < 5 * SAMPLE_RATE; sampleIndex++) {
    const noiseIndex = sampleIndex % loopedNoise.length
    const nextSample = loopedNoise[(noiseIndex + 1) % loopedNoise.length]
    // notes at the end continue at the beginning, so that the loop has no gap
    samples[(Math.round(startTime * SAMPLE_RATE) + sampleIndex) % SAMPLE_COUNT] +=
      loopedNoise[noiseIndex] * 0.3
    loopedNoise[noiseIndex] = 0.998 * (0.5 * loopedNoise[noiseIndex] + 0.5 * nextSample)
  }
}

const wavFile = Buffer.alloc(44 + 2 * SAMPLE_COUNT)
wavFile.write('RIFF')
wavFile.writeUInt32LE(wavFile.length - 8, 4)
wavFile.write('WAVEfmt ', 8)
for (const [byteOffset, value] of [
  [16, 16],
  [24, SAMPLE_RATE],
  [28, 2 * SAMPLE_RATE],
  [40, 2 * SAMPLE_COUNT],
])
  wavFile.writeUInt32LE(value, byteOffset)
for (const [byteOffset, value] of [
  [20, 1],
  [22, 1],
  [32, 2],
  [34, 16],
])
  wavFile.writeUInt16LE(value, byteOffset)
wavFile.write('data', 36)
samples.forEach((value, index) =>
  wavFile.writeInt16LE(Math.round(Math.max(-1, Math.min(1, value)) * 32000), 44 + 2 * index),
)
writeFileSync(new URL('../sandbox/media/strings.wav', import.meta.url), wavFile)
