import { SeededRandom } from './random'

const TILE_SIZE = 512
let tile: Float32Array | undefined

const ease = (fraction: number) => fraction * fraction * (3 - 2 * fraction)

/** Creates a seamless tile of fractal noise: the sum of seven octaves of value noise, scaled to the range 0 to 1. */
function createTile(): Float32Array {
  const random = new SeededRandom('clouds')
  const sum = new Float32Array(TILE_SIZE * TILE_SIZE)
  for (let octave = 0, cells = 4, weight = 1; octave < 7; octave++, cells *= 2, weight *= 0.52) {
    const lattice = Float32Array.from({ length: cells * cells }, () => random.next() - 0.5)
    const step = TILE_SIZE / cells
    for (let y = 0; y < TILE_SIZE; y++) {
      const row = Math.floor(y / step)
      const fy = ease(y / step - row)
      const upperRow = row * cells
      const lowerRow = ((row + 1) % cells) * cells
      for (let x = 0; x < TILE_SIZE; x++) {
        const column = Math.floor(x / step)
        const fx = ease(x / step - column)
        const right = (column + 1) % cells
        const top = lattice[upperRow + column] + (lattice[upperRow + right] - lattice[upperRow + column]) * fx
        const bottom =
          lattice[lowerRow + column] + (lattice[lowerRow + right] - lattice[lowerRow + column]) * fx
        sum[y * TILE_SIZE + x] += (top + (bottom - top) * fy) * weight
      }
    }
  }
  const sorted = Float32Array.from(sum).sort()
  const low = sorted[Math.floor(sorted.length * 0.005)]
  const high = sorted[Math.floor(sorted.length * 0.995)]
  return sum.map((value) => Math.min(1, Math.max(0, (value - low) / (high - low))))
}

/** Smooth, cloud-like noise from 0 to 1. It repeats at every integer of x and y; its largest shapes are 0.25 wide. */
export function noise(x: number, y: number): number {
  tile ??= createTile()
  const px = (x - Math.floor(x)) * TILE_SIZE
  const py = (y - Math.floor(y)) * TILE_SIZE
  const x0 = px | 0
  const y0 = py | 0
  const fx = px - x0
  const fy = py - y0
  const x1 = (x0 + 1) & (TILE_SIZE - 1)
  const upperRow = (y0 & (TILE_SIZE - 1)) * TILE_SIZE
  const lowerRow = ((y0 + 1) & (TILE_SIZE - 1)) * TILE_SIZE
  const left = x0 & (TILE_SIZE - 1)
  const top = tile[upperRow + left] + (tile[upperRow + x1] - tile[upperRow + left]) * fx
  const bottom = tile[lowerRow + left] + (tile[lowerRow + x1] - tile[lowerRow + left]) * fx
  return top + (bottom - top) * fy
}

export const clamp = (value: number, low = 0, high = 1) => (value < low ? low : value > high ? high : value)
/** Linear interpolation. */
export const mix = (from: number, to: number, fraction: number) => from + (to - from) * fraction
/**
 * Goes smoothly from 0 if `value` is `low` to 1 if it is `high`. With `low` greater than `high`, the result falls as
 * `value` rises.
 */
export function smoothstep(low: number, high: number, value: number): number {
  const fraction = clamp((value - low) / (high - low))
  return fraction * fraction * (3 - 2 * fraction)
}
