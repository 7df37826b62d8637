import { SeededRandom } from './random'

const TILE_SIZE = 512
let noiseTile: Float32Array | undefined

const easeInOut = (fraction: number) => fraction * fraction * (3 - 2 * fraction)

/**
 * Creates a square of cloud-like noise whose opposite edges match. It is the sum of seven layers of random values; each
 * layer is finer and weaker than the previous one. The result is scaled to the range 0 to 1.
 */
function createTile(): Float32Array {
  const random = new SeededRandom('clouds')
  const noiseSum = new Float32Array(TILE_SIZE * TILE_SIZE)
  for (let octave = 0, cellCount = 4, weight = 1; octave < 7; octave++, cellCount *= 2, weight *= 0.52) {
    const cornerValues = Float32Array.from({ length: cellCount * cellCount }, () => random.next() - 0.5)
    const cellSize = TILE_SIZE / cellCount
    for (let y = 0; y < TILE_SIZE; y++) {
      const row = Math.floor(y / cellSize)
      const fractionY = easeInOut(y / cellSize - row)
      const upperRowStart = row * cellCount
      const lowerRowStart = ((row + 1) % cellCount) * cellCount
      for (let x = 0; x < TILE_SIZE; x++) {
        const column = Math.floor(x / cellSize)
        const fractionX = easeInOut(x / cellSize - column)
        const nextColumn = (column + 1) % cellCount
        const upperValue =
          cornerValues[upperRowStart + column] +
          (cornerValues[upperRowStart + nextColumn] - cornerValues[upperRowStart + column]) * fractionX
        const lowerValue =
          cornerValues[lowerRowStart + column] +
          (cornerValues[lowerRowStart + nextColumn] - cornerValues[lowerRowStart + column]) * fractionX
        noiseSum[y * TILE_SIZE + x] += (upperValue + (lowerValue - upperValue) * fractionY) * weight
      }
    }
  }
  const sortedValues = Float32Array.from(noiseSum).sort()
  const lowPercentile = sortedValues[Math.floor(sortedValues.length * 0.005)]
  const highPercentile = sortedValues[Math.floor(sortedValues.length * 0.995)]
  return noiseSum.map((value) =>
    Math.min(1, Math.max(0, (value - lowPercentile) / (highPercentile - lowPercentile))),
  )
}

/**
 * Returns smooth, cloud-like noise from 0 to 1. The pattern repeats after a distance of 1, and its largest shapes are
 * 0.25 wide.
 */
export function noise(x: number, y: number): number {
  noiseTile ??= createTile()
  const tileX = (x - Math.floor(x)) * TILE_SIZE
  const tileY = (y - Math.floor(y)) * TILE_SIZE
  const wholeX = tileX | 0
  const wholeY = tileY | 0
  const fractionX = tileX - wholeX
  const fractionY = tileY - wholeY
  const rightColumn = (wholeX + 1) & (TILE_SIZE - 1)
  const upperRowStart = (wholeY & (TILE_SIZE - 1)) * TILE_SIZE
  const lowerRowStart = ((wholeY + 1) & (TILE_SIZE - 1)) * TILE_SIZE
  const leftColumn = wholeX & (TILE_SIZE - 1)
  const upperValue =
    noiseTile[upperRowStart + leftColumn] +
    (noiseTile[upperRowStart + rightColumn] - noiseTile[upperRowStart + leftColumn]) * fractionX
  const lowerValue =
    noiseTile[lowerRowStart + leftColumn] +
    (noiseTile[lowerRowStart + rightColumn] - noiseTile[lowerRowStart + leftColumn]) * fractionX
  return upperValue + (lowerValue - upperValue) * fractionY
}

export const clamp = (value: number, low = 0, high = 1) => (value < low ? low : value > high ? high : value)
/** Interpolates linearly between two values. */
export const mix = (from: number, to: number, fraction: number) => from + (to - from) * fraction
/**
 * Returns 0 if `value` is at `low`, 1 if `value` is at `high`, and a smooth transition in between. If `low` is greater
 * than `high`, the result falls as `value` rises.
 */
export function smoothstep(low: number, high: number, value: number): number {
  const fraction = clamp((value - low) / (high - low))
  return fraction * fraction * (3 - 2 * fraction)
}
