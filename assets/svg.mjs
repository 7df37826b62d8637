/*
 * Builds SVG images as plain strings. The drawing helpers turn shapes, icons and text into markup
 * through createElement, and createSvgImage wraps the collected parts in the root element. Icons
 * and text arrive as ready outlines, so both end up as filled paths. The one shared state is the
 * gradient counter.
 */
import { icons } from './icons.mjs'
import { createTextOutline } from './textOutline.mjs'
import { OUTLINE_SIZE, createIconOutline } from './iconOutline.mjs'

/** An SVG image with its display size, in px on a screen 375 px wide. */
export const createSvgImage = (width, height, ...parts) => ({
  width,
  height,
  svg:
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">` +
    `${parts.flat(9).join('')}</svg>`,
})

/**
 * Turns strokeWidth into stroke-width, so styles can be written as ordinary object keys. Names
 * that SVG itself spells in camel case, such as viewBox, would be changed too.
 */
const formatAttributes = (attributes = {}) =>
  Object.entries(attributes)
    .map(([name, value]) => ` ${name.replace(/[A-Z]/g, (letter) => '-' + letter.toLowerCase())}="${value}"`)
    .join('')

/**
 * Children may be nested arrays, such as the list of stops in createGradient, because they are
 * flattened before they are joined.
 */
export const createElement = (name, attributes, ...children) =>
  `<${name}${formatAttributes(attributes)}>${children.flat(9).join('')}</${name}>`
export const drawPath = (d, attributes = {}) => createElement('path', { d, ...attributes })
export const drawCircle = (cx, cy, r, attributes) => createElement('circle', { cx, cy, r, ...attributes })
export const drawBox = (x, y, width, height, rx, attributes = {}) =>
  createElement('rect', { x, y, width, height, rx, ...attributes })
export const createGroup = (attributes, ...children) => createElement('g', attributes, ...children)
export const createLineStyle = (color, width = 1.5, fill = 'none') => ({
  fill,
  stroke: color,
  strokeWidth: width,
  strokeLinecap: 'round',
  strokeLinejoin: 'round',
})

/**
 * Counts across all images made in one run, so that gradients keep distinct ids even when several
 * images are placed in one document.
 */
let gradientCount = 0
/** Add `definition` to the image, and pass `fill` to the shapes that should have the gradient. */
export function createGradient(stops, { x2 = 0, y2 = 1 } = {}) {
  const id = `shade${++gradientCount}`
  const colorStops = stops.map(([offset, color, opacity = 1]) =>
    createElement('stop', { offset, stopColor: color, stopOpacity: opacity }),
  )
  return {
    definition: createElement('linearGradient', { id, x1: 0, y1: 0, x2, y2 }, colorStops),
    fill: `url(#${id})`,
  }
}

/**
 * x and y are the centre of the icon, and by default its top left corner is at 0, 0. With size 24
 * and x 100 it is moved by 88. The move is written before the scale so that it stays in image
 * units.
 */
export function drawIcon(name, { size, x = size / 2, y = size / 2, color, opacity = 1 }) {
  const { width, ...shapes } = icons[name]
  const scale = size / OUTLINE_SIZE
  return drawPath(createIconOutline(shapes, width), {
    fill: color,
    fillOpacity: opacity,
    transform: `translate(${x - size / 2} ${y - size / 2}) scale(${scale})`,
  })
}

export const drawText = (content, color, options) =>
  drawPath(createTextOutline(content, options), { fill: color })
