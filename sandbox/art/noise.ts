import { Chance } from './random'

const SIZE = 512
let tile: Float32Array | undefined

const smooth = (part: number) => part * part * (3 - 2 * part)

/** Seven octaves of value noise on a tile without seams, spread over 0 to 1. */
function makeTile(): Float32Array {
  const chance = new Chance('clouds')
  const sum = new Float32Array(SIZE * SIZE)
  for (let octave = 0, cells = 4, weight = 1; octave < 7; octave++, cells *= 2, weight *= 0.52) {
    const lattice = Float32Array.from({ length: cells * cells }, () => chance.next() - 0.5)
    const step = SIZE / cells
    for (let y = 0; y < SIZE; y++) {
      const row = Math.floor(y / step)
      const fy = smooth(y / step - row)
      const upper = row * cells
      const lower = ((row + 1) % cells) * cells
      for (let x = 0; x < SIZE; x++) {
        const column = Math.floor(x / step)
        const fx = smooth(x / step - column)
        const right = (column + 1) % cells
        const top = lattice[upper + column] + (lattice[upper + right] - lattice[upper + column]) * fx
        const bottom = lattice[lower + column] + (lattice[lower + right] - lattice[lower + column]) * fx
        sum[y * SIZE + x] += (top + (bottom - top) * fy) * weight
      }
    }
  }
  const sorted = Float32Array.from(sum).sort()
  const low = sorted[Math.floor(sorted.length * 0.005)]
  const high = sorted[Math.floor(sorted.length * 0.995)]
  return sum.map((value) => Math.min(1, Math.max(0, (value - low) / (high - low))))
}

/** Cloudy noise, 0 to 1; it repeats every whole step of x and y and its broadest shapes span a quarter. */
export function cloud(x: number, y: number): number {
  tile ??= makeTile()
  const px = (x - Math.floor(x)) * SIZE
  const py = (y - Math.floor(y)) * SIZE
  const x0 = px | 0
  const y0 = py | 0
  const fx = px - x0
  const fy = py - y0
  const x1 = (x0 + 1) & (SIZE - 1)
  const upper = (y0 & (SIZE - 1)) * SIZE
  const lower = ((y0 + 1) & (SIZE - 1)) * SIZE
  const left = x0 & (SIZE - 1)
  const top = tile[upper + left] + (tile[upper + x1] - tile[upper + left]) * fx
  const bottom = tile[lower + left] + (tile[lower + x1] - tile[lower + left]) * fx
  return top + (bottom - top) * fy
}

export const clamp = (value: number, low = 0, high = 1) => (value < low ? low : value > high ? high : value)
export const mix = (from: number, to: number, part: number) => from + (to - from) * part
export function rise(low: number, high: number, value: number): number {
  const part = clamp((value - low) / (high - low))
  return part * part * (3 - 2 * part)
}
