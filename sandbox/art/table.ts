import { paint } from './styles'
import { cloud, mix } from './noise'
import { blank, paste, raw, svg, type Picture } from './picture'
import { Chance } from './random'
import { photograph, turned, type Colour, type Outline } from './studio'

const pots: Outline[] = [
  [
    [0.26, 0],
    [0.28, 0.06],
    [0.44, 0.5],
    [0.46, 0.72],
    [0.34, 0.9],
    [0.15, 0.97],
    [0.14, 1.04],
    [0.18, 1.08],
  ],
  [
    [0.24, 0],
    [0.23, 0.05],
    [0.42, 0.26],
    [0.4, 0.48],
    [0.2, 0.74],
    [0.13, 0.96],
    [0.22, 1.16],
  ],
  [
    [0.26, 0],
    [0.44, 0.16],
    [0.5, 0.36],
    [0.38, 0.56],
    [0.17, 0.64],
    [0.15, 0.92],
    [0.18, 0.98],
  ],
  [
    [0.2, 0],
    [0.21, 0.07],
    [0.36, 0.16],
    [0.46, 0.34],
    [0.5, 0.44],
  ],
  [
    [0.3, 0],
    [0.31, 0.03],
    [0.31, 0.5],
    [0.3, 0.52],
  ],
]

const glazes: Colour[] = [
  [134, 24, 26],
  [158, 190, 186],
  [26, 40, 104],
  [232, 230, 220],
  [142, 178, 150],
  [206, 156, 64],
  [70, 52, 40],
]

/** A live room as its camera sees it: shelf and lamps out of focus, the host's pieces on the table. */
export async function hostTable(seed: number, width: number): Promise<Picture> {
  const chance = new Chance(`room-${seed}`)
  const size = Math.min(width, 640)
  const height = Math.round(size * 1.25)
  const wood = chance.pick(['#4a3020', '#33271f', '#5b4433'])
  const jars = Array.from({ length: 14 }, (_, i) => {
    const x = 40 + (i % 5) * 195 + chance.between(-20, 20)
    const y = 232 + Math.floor(i / 5) * 236
    const tall = chance.between(90, 160)
    const wide = chance.between(36, 62)
    const tone = chance.pick(['#d8dcd8', '#2f4a86', '#9bb8ae', '#8f2a24', '#c9a05a', '#e8e2d2', '#54705c'])
    return `<path d="M${x - wide * 0.35} ${y}C${x - wide * 1.5} ${y - tall * 0.4} ${x - wide} ${y - tall * 0.8} ${x - wide * 0.35} ${y - tall * 0.8}V${y - tall}H${x + wide * 0.35}V${y - tall * 0.8}C${x + wide} ${y - tall * 0.8} ${x + wide * 1.5} ${y - tall * 0.4} ${x + wide * 0.35} ${y}Z" fill="${tone}"/>`
  }).join('')
  const shelf = `
    <defs><filter id="far" x="0" y="0" width="1" height="1"><feGaussianBlur stdDeviation="8"/></filter><radialGradient id="lamp"><stop offset="0" stop-color="#ffdf9e" stop-opacity=".95"/><stop offset="1" stop-color="#ffb45a" stop-opacity="0"/></radialGradient></defs>
    <g filter="url(#far)"><rect width="1000" height="1250" fill="${wood}"/><g fill="#1d130c" fill-opacity=".55"><rect y="60" width="1000" height="172"/><rect y="260" width="1000" height="208"/><rect y="496" width="1000" height="208"/></g>${jars}
    <g fill="#8a6240"><rect y="232" width="1000" height="24"/><rect y="468" width="1000" height="24"/><rect y="704" width="1000" height="24"/><rect x="330" width="20" height="728"/><rect x="670" width="20" height="728"/></g></g>
    <circle cx="170" cy="120" r="260" fill="url(#lamp)" fill-opacity=".7"/><circle cx="850" cy="330" r="240" fill="url(#lamp)" fill-opacity=".5"/>`
  const work = await paint(`${chance.pick(['ink', 'ink', 'calligraphy'])}-${chance.whole(0, 30)}`, 320)
  const hung = await raw(work)
    .resize(Math.round(size * 0.36), Math.round(size * 0.5), { fit: 'inside' })
    .blur(1.2)
    .png()
    .toBuffer({ resolveWithObject: true })
  const backdrop = await paste(blank(size, height), [
    { input: svg(size, height, '0 0 1000 1250', shelf) },
    { input: hung.data, left: Math.round((size - hung.info.width) / 2), top: Math.round(size * 0.09) },
  ])

  const pieces = [-1, 0, 1].map((x, i) => {
    const outline = pots[(seed + i * 2) % pots.length]
    return {
      x: x + chance.between(-0.06, 0.06),
      z: [0, 0.3, 0.05][i],
      body: turned(outline, 0.03),
      glaze: glazes[(seed * 3 + i * 2) % glazes.length],
    }
  })
  const scene = photograph(
    {
      radius: 1.5,
      top: 1.2,
      distance(x, y, z) {
        let near = 9
        for (const piece of pieces)
          near = Math.min(near, piece.body.distance(Math.hypot(x - piece.x, z - piece.z), y))
        return near
      },
      surface(x, y, z) {
        const piece = pieces.reduce((best, one) =>
          Math.hypot(x - one.x, z - one.z) < Math.hypot(x - best.x, z - best.z) ? one : best,
        )
        const flow = cloud(x * 0.7, y * 0.7)
        return {
          colour: piece.glaze.map((value) => mix(value * 0.9, value * 1.08, flow)) as Colour,
          gloss: 0.95,
        }
      },
    },
    size,
    height,
    {
      ground: [138, 96, 64],
      wall: [90, 62, 44],
      pitch: 0.16,
      fill: 0.9,
      backdrop,
      look: { x: 0, y: 0.8, zoom: 1.2 },
    },
  )
  if (size === width) return scene
  const tall = Math.round(width * 1.25)
  return { width, height: tall, data: await raw(scene).resize(width, tall).raw().toBuffer() }
}
