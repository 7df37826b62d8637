import { icons } from './icons.mjs'
import { letters } from './letters.mjs'
import { EM, outline } from './outline.mjs'

/** A picture is its size on the phone, in px at a width of 375, and the SVG that fills it. */
export const picture = (width, height, ...parts) => ({
  width,
  height,
  svg:
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">` +
    `${parts.flat(9).join('')}</svg>`,
})

const attributes = (values = {}) =>
  Object.entries(values)
    .map(([name, value]) => ` ${name.replace(/[A-Z]/g, (letter) => '-' + letter.toLowerCase())}="${value}"`)
    .join('')

export const shape = (name, values, ...inside) =>
  `<${name}${attributes(values)}>${inside.flat(9).join('')}</${name}>`
export const path = (d, values = {}) => shape('path', { d, ...values })
export const circle = (cx, cy, r, values) => shape('circle', { cx, cy, r, ...values })
export const box = (x, y, width, height, rx, values = {}) =>
  shape('rect', { x, y, width, height, rx, ...values })
export const group = (values, ...inside) => shape('g', values, ...inside)
export const drawn = (colour, width = 1.5, fill = 'none') => ({
  fill,
  stroke: colour,
  strokeWidth: width,
  strokeLinecap: 'round',
  strokeLinejoin: 'round',
})

let shades = 0
/** A gradient's own definition and the paint that names it. */
export function shade(stops, { x2 = 0, y2 = 1 } = {}) {
  const id = `shade${++shades}`
  const marks = stops.map(([offset, colour, opacity = 1]) =>
    shape('stop', { offset, stopColor: colour, stopOpacity: opacity }),
  )
  return { def: shape('linearGradient', { id, x1: 0, y1: 0, x2, y2 }, marks), paint: `url(#${id})` }
}

/** An icon of the family, its square's middle at (x, y). */
export function icon(name, { size, x = size / 2, y = size / 2, colour, opacity = 1 }) {
  const { width, ...parts } = icons[name]
  const scale = size / EM
  return path(outline(parts, width), {
    fill: colour,
    fillOpacity: opacity,
    transform: `translate(${x - size / 2} ${y - size / 2}) scale(${scale})`,
  })
}

export const text = (content, colour, options) => path(letters(content, options), { fill: colour })
