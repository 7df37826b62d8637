/** The instruments of the appraisal centre, as a catalogue would photograph them. */
import { mkdirSync } from 'node:fs'
import { raw } from '../sandbox/art/picture'
import { block, join, ring, rod, type Spot } from '../sandbox/art/sdfShapes'
import { photograph, type Colour } from '../sandbox/art/studio'

type Gap = (x: number, y: number, z: number) => number
type Part = [gap: Gap, colour: Colour, gloss?: number, metal?: number]

const shell: Colour = [226, 228, 226]
const grey: Colour = [122, 130, 134]
const dark: Colour = [40, 44, 48]
const steel: Colour = [172, 176, 178]
const glow: Colour = [74, 138, 168]
const amber: Colour = [196, 128, 52]

/** A box by the middle of its foot, and its size. */
const box =
  (px: number, py: number, pz: number, w: number, h: number, d: number, round = 0.03): Gap =>
  (x, y, z) =>
    block(x - px, y - py - h / 2, z - pz, w / 2, h / 2, d / 2, round)
const stick =
  (a: Spot, b: Spot, from: number, to = from): Gap =>
  (x, y, z) =>
    rod(x, y, z, a, b, from, to)

interface Instrument {
  parts: Part[]
  turn: number
  radius: number
  top: number
}

const instruments: Instrument[] = [
  // a bench spectrometer, its lid over the measuring chamber
  {
    turn: 0.5,
    radius: 1.05,
    top: 1,
    parts: [
      [box(0, 0.04, 0, 1.7, 0.52, 1.1, 0.08), shell, 0.35],
      [box(-0.2, 0.55, -0.05, 1.1, 0.3, 0.86, 0.12), grey, 0.4],
      [box(-0.2, 0.7, 0.36, 0.34, 0.05, 0.1, 0.02), dark, 0.3],
      [box(0.55, 0.2, 0.54, 0.42, 0.26, 0.04, 0.02), dark, 0.7],
      [box(0.55, 0.235, 0.555, 0.35, 0.19, 0.03, 0.01), glow, 0.6],
      [box(-0.3, 0.16, 0.54, 0.9, 0.03, 0.04, 0.01), amber, 0.3],
      ...[-0.7, 0.7].map((x): Part => [box(x, 0, 0.4, 0.16, 0.06, 0.16, 0.02), dark]),
    ],
  },
  // one to be held in the hand
  {
    turn: 0.35,
    radius: 0.9,
    top: 1.4,
    parts: [
      [
        (x, y, z) =>
          join(
            block(x, y - 1.05, z, 0.62, 0.24, 0.2, 0.1),
            rod(x, y, z, [0.18, 0.95, 0], [0.36, 0.24, 0], 0.15, 0.17),
            0.12,
          ),
        grey,
        0.3,
      ],
      [box(0.36, 0.02, 0, 0.56, 0.2, 0.4, 0.07), dark, 0.3],
      [stick([-0.58, 1.02, 0], [-0.88, 0.99, 0], 0.17, 0.1), amber, 0.35],
      [stick([-0.86, 0.99, 0], [-0.96, 0.98, 0], 0.075), steel, 0.8, 0.7],
      [box(0.12, 1.27, 0, 0.6, 0.06, 0.34, 0.03), dark, 0.6],
      [stick([0.02, 0.76, 0], [0.06, 0.6, 0.01], 0.045), amber, 0.3],
      [box(0.05, 0.97, 0.2, 0.5, 0.16, 0.02, 0.01), shell, 0.3],
    ],
  },
  // a microscope that looks at its stage from below
  {
    turn: 0.55,
    radius: 0.95,
    top: 1.9,
    parts: [
      [box(0, 0, 0, 0.9, 0.3, 1.5, 0.09), shell, 0.35],
      [box(0, 0.26, 0, 0.62, 0.5, 0.9, 0.1), shell, 0.35],
      [box(0, 0.86, 0.05, 1.2, 0.06, 0.95, 0.02), dark, 0.5],
      [stick([0, 0.7, 0.05], [0, 0.86, 0.05], 0.12, 0.09), steel, 0.9, 0.8],
      [box(0, 0.7, -0.58, 0.3, 1.1, 0.24, 0.07), shell, 0.35],
      [box(0, 1.62, -0.3, 0.32, 0.22, 0.8, 0.09), shell, 0.35],
      [stick([0, 1.62, 0.05], [0, 1.28, 0.05], 0.13, 0.08), dark, 0.5],
      ...[-0.14, 0.14].flatMap((x): Part[] => [
        [stick([x, 0.56, 0.5], [x, 0.95, 0.86], 0.085), grey, 0.4],
        [stick([x, 0.93, 0.84], [x, 1.03, 0.93], 0.1), dark, 0.5],
      ]),
      [stick([0.44, 0.36, 0.2], [0.58, 0.36, 0.2], 0.13), dark, 0.4],
      [box(0.05, 0.9, 0.05, 0.3, 0.04, 0.26, 0.01), amber, 0.7, 0.5],
    ],
  },
  // an infrared spectrometer
  {
    turn: 0.45,
    radius: 1.1,
    top: 0.72,
    parts: [
      [box(0, 0.03, 0, 1.9, 0.5, 1.2, 0.16), shell, 0.4],
      [box(0.05, 0.34, 0.28, 0.7, 0.3, 0.66, 0.06), dark, 0.4],
      [box(0.05, 0.5, 0.3, 0.5, 0.17, 0.4, 0.03), steel, 0.8, 0.7],
      [stick([0.05, 0.6, 0.3], [0.05, 0.78, 0.3], 0.07, 0.05), steel, 0.9, 0.8],
      [box(-0.68, 0.26, 0.58, 0.28, 0.05, 0.05, 0.01), glow, 0.5],
      [box(0, 0.1, 0.585, 1.6, 0.025, 0.05, 0.01), grey, 0.3],
    ],
  },
  // a diffractometer behind glass
  {
    turn: 0.42,
    radius: 1,
    top: 2.1,
    parts: [
      [box(0, 0.03, 0, 1.5, 2.05, 1, 0.07), shell, 0.35],
      [box(-0.12, 0.85, 0.47, 1.04, 1.02, 0.09, 0.03), dark, 0.95],
      [(x, y, z) => ring(x + 0.12, y - 1.32, z - 0.52, 0.32, 0.028), steel, 0.9, 0.8],
      [stick([-0.5, 1.18, 0.54], [-0.2, 1.3, 0.54], 0.055, 0.03), amber, 0.6, 0.4],
      [stick([0.28, 1.2, 0.54], [-0.04, 1.3, 0.54], 0.055, 0.03), steel, 0.9, 0.7],
      [box(0.58, 1.2, 0.49, 0.18, 0.36, 0.05, 0.02), glow, 0.5],
      [box(0, 0.62, 0.49, 1.3, 0.04, 0.05, 0.01), amber, 0.3],
      [box(0.46, 0.74, 0.5, 0.06, 0.05, 0.06, 0.02), dark],
      [box(-0.12, 1.88, 0.49, 0.5, 0.06, 0.04, 0.01), grey],
    ],
  },
  // a portable one with its probe
  {
    turn: 0.4,
    radius: 1.05,
    top: 1,
    parts: [
      [box(-0.22, 0.03, -0.1, 1.25, 0.72, 0.6, 0.09), dark, 0.35],
      [box(-0.22, 0.2, 0.2, 1, 0.42, 0.03, 0.02), shell, 0.4],
      [box(-0.4, 0.28, 0.215, 0.46, 0.26, 0.03, 0.01), glow, 0.6],
      ...[-0.02, 0.14].map((x): Part => [box(x, 0.36, 0.22, 0.08, 0.08, 0.04, 0.02), amber, 0.4]),
      [(x, y, z) => Math.max(ring(x + 0.22, y - 0.74, z + 0.1, 0.22, 0.035), 0.74 - y), grey, 0.4],
      [stick([0.5, 0.12, 0.62], [0.95, 0.1, 0.4], 0.08, 0.07), steel, 0.9, 0.8],
      [stick([0.42, 0.12, 0.66], [0.52, 0.12, 0.61], 0.05), amber, 0.5],
      [stick([0.42, 0.3, 0.1], [0.78, 0.05, 0.05], 0.028), dark, 0.3],
      [stick([0.78, 0.05, 0.05], [0.95, 0.1, 0.4], 0.028), dark, 0.3],
    ],
  },
]

const folder = 'sandbox/media/appraisal'
mkdirSync(folder, { recursive: true })
const [WIDTH, HEIGHT] = [1020, 660]

for (const [place, { parts, turn, radius, top }] of instruments.entries()) {
  const [cos, sin] = [Math.cos(turn), Math.sin(turn)]
  const gaps = (x: number, y: number, z: number) =>
    parts.map(([gap]) => gap(x * cos - z * sin, y, x * sin + z * cos))
  const picture = photograph(
    {
      radius,
      top,
      caution: 0.85,
      distance: (x, y, z) => Math.min(...gaps(x, y, z)),
      surface(x, y, z) {
        const all = gaps(x, y, z)
        const [, colour, gloss = 0.15, metal] = parts[all.indexOf(Math.min(...all))]
        return { colour, gloss, metal }
      },
    },
    WIDTH,
    HEIGHT,
    { ground: [214, 211, 205], wall: [226, 223, 217], pitch: 0.3, fill: 0.72 },
  )
  await raw(picture)
    .jpeg({ quality: 82 })
    .toFile(`${folder}/instrument-${place + 1}.jpg`)
}
