/** What the demo's audio lectures play: twelve seconds of a plucked string instrument, made to be looped. */
import { writeFileSync } from 'node:fs'

const RATE = 11025
const LENGTH = 12 * RATE
/** Seconds, and half tones from A. */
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

const sound = new Float32Array(LENGTH)
let seed = 7
const noise = () => ((seed = (seed * 16807) % 2147483647) / 2147483647) * 2 - 1

for (const [second, tone] of notes) {
  const string = Array.from({ length: Math.round(RATE / (220 * 2 ** (tone / 12))) }, noise)
  // a string is a burst of noise that loses its sharpness with each turn
  for (let at = 0; at < 5 * RATE; at++) {
    const place = at % string.length
    const next = string[(place + 1) % string.length]
    // the end sounds on into the beginning
    sound[(Math.round(second * RATE) + at) % LENGTH] += string[place] * 0.3
    string[place] = 0.998 * (0.5 * string[place] + 0.5 * next)
  }
}

const file = Buffer.alloc(44 + 2 * LENGTH)
file.write('RIFF')
file.writeUInt32LE(file.length - 8, 4)
file.write('WAVEfmt ', 8)
for (const [at, value] of [
  [16, 16],
  [24, RATE],
  [28, 2 * RATE],
  [40, 2 * LENGTH],
])
  file.writeUInt32LE(value, at)
for (const [at, value] of [
  [20, 1],
  [22, 1],
  [32, 2],
  [34, 16],
])
  file.writeUInt16LE(value, at)
file.write('data', 36)
sound.forEach((value, at) =>
  file.writeInt16LE(Math.round(Math.max(-1, Math.min(1, value)) * 32000), 44 + 2 * at),
)
writeFileSync(new URL('../sandbox/media/strings.wav', import.meta.url), file)
