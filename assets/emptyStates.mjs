/** Illustrations for empty lists, errors and content that is not available yet. */
import { box, circle, lineStyle, group, drawIcon, path, svgImage, element } from './svg.mjs'
import { brown, cream, gold, paper, white } from './palette.mjs'

const edgeColor = '#cdb29c'
const paleColor = '#e6d6c7'
const thinLine = lineStyle(edgeColor)
const areaStyle = (fill, width) => lineStyle(edgeColor, width, fill)

function createScene(...objects) {
  return svgImage(
    160,
    140,
    circle(80, 66, 58, { fill: cream }),
    path('M14 122H146', lineStyle(paleColor)),
    ...objects,
  )
}
const drawShadow = (x, r) => element('ellipse', { cx: x, cy: 122, rx: r, ry: 2.6, fill: paleColor })

const drawFrame = (content) => [
  box(42, 46, 76, 54, 3, areaStyle(white)),
  box(50, 54, 60, 38, 1.5, areaStyle(paper, 1)),
  path('M42.8 46.8 50 54M117.2 46.8 110 54M42.8 99.2 50 92M117.2 99.2 110 92', lineStyle(edgeColor, 1)),
  content,
]
const drawHungFrame = (content) => [
  path('M52 46 80 24 108 46', thinLine),
  circle(80, 23, 2.4, { fill: brown }),
  drawFrame(content),
]

/** A picture that hangs askew, for pages that could not be loaded. */
export const errorOccurred = () =>
  createScene(
    path('M80 24 60.500 41M80 24c6 5 3 9 8 13', thinLine),
    circle(80, 23, 2.4, { fill: brown }),
    group(
      { transform: 'rotate(13 80 73)' },
      drawFrame(path('M58 84l12-13 8 8 6-5 12 10', lineStyle(paleColor))),
    ),
    drawShadow(84, 24),
  )

export const noProducts = () =>
  createScene(
    drawHungFrame(path('M58 78l12-12M64 84l24-24M84 84l10-10', lineStyle(paleColor))),
    drawShadow(80, 30),
    box(56, 112, 48, 4, 2, areaStyle(white)),
    path('M61 116.500V121M99 116.500V121', thinLine),
  )

/** A lectern with a gavel. */
export const noAuctions = () =>
  createScene(
    drawShadow(80, 34),
    path('M58 78h44l-4.5 43H62.500Z', areaStyle(white)),
    box(52, 70, 56, 8, 2.5, areaStyle(white)),
    path('M69 90h22M71 96.500h18', lineStyle(paleColor)),
    group(
      { transform: 'translate(80 50) rotate(-8)' },
      drawIcon('auctionFull', { size: 44, x: 0, y: 0, color: brown }),
    ),
    path(
      'M26 121V98M20 98a6.5 6.5 0 1 1 13 0 6.5 6.5 0 0 1-13 0M134 121V98M127.5 98a6.5 6.5 0 1 1 13 0 6.5 6.5 0 0 1-13 0',
      areaStyle(white),
    ),
  )

export const nothingFound = () =>
  createScene(
    drawHungFrame(path('M58 84l12-13 8 8 6-5 12 10', lineStyle(paleColor))),
    drawShadow(80, 24),
    circle(101, 84, 17, { ...lineStyle(brown, 3, paper), fillOpacity: 0.9 }),
    path('M113.5 96.5 126 109', lineStyle(brown, 4.5)),
    path('M92 82a9.5 9.5 0 0 1 7-7', lineStyle(gold, 2)),
  )

export const noAddress = () =>
  createScene(
    drawShadow(80, 16),
    path('M80 116C64 96 54 83 54 66a26 26 0 0 1 52 0c0 17-10 30-26 50Z', areaStyle(white)),
    circle(80, 66, 15, lineStyle(paleColor, 1)),
    circle(80, 66, 8, { fill: brown }),
  )

export const noCoupon = () =>
  createScene(
    drawShadow(80, 30),
    group(
      { transform: 'rotate(-9 80 74)' },
      path('M40 50h80v15a8 8 0 0 0 0 16v15H40V81a8 8 0 0 0 0-16Z', areaStyle(white)),
      path('M64 56v4M64 67v4M64 78v4M64 88v4M76 66h32M76 79h20', lineStyle(paleColor)),
    ),
  )

/** An easel with an empty canvas. */
export const noBrands = () =>
  createScene(
    drawShadow(80, 34),
    path('M80 26V40M70 96 58 121M90 96l12 25M80 96v22', areaStyle('none', 2)),
    box(50, 38, 60, 50, 2, areaStyle(white)),
    path('M58 72l12-12M64 80l24-24', lineStyle(paleColor)),
    box(46, 88, 68, 6, 2, areaStyle(white)),
    path(
      'M118 108c8-3 18 0 18 6.5 0 4-4 6.5-9 6.5-3 0-2-3-5-3-3.5 0-7 1-8-2-1-3.5 1-6.8 4-8Z',
      areaStyle(white),
    ),
    circle(121, 112.5, 1.7, { fill: brown }),
    circle(126.5, 111, 1.7, { fill: gold }),
    circle(131, 114, 1.7, { fill: '#7a9b9b' }),
  )

/** A bidding paddle in its stand. */
export const noBids = () =>
  createScene(
    drawShadow(80, 26),
    box(60, 108, 40, 13, 3, areaStyle(white)),
    box(76.5, 76, 7, 32, 2, areaStyle(brown)),
    circle(80, 54, 26, areaStyle(white)),
    circle(80, 54, 20.5, lineStyle(paleColor, 1)),
    drawIcon('auction', { size: 26, x: 80, y: 53, color: brown }),
  )

const curtainSvg = [
  path('M36 32h42c-1 22-8 36-24 46 3 14 3 28 1 43H36c-2-30-2-60 0-89Z', areaStyle(paper)),
  path(
    'M46 34c0 16-2 30-5 42M57 34c-1 15-6 28-13 40M68 34c-2 13-9 27-21 38M43 84c2 12 2 24 1 35',
    lineStyle(paleColor),
  ),
  path('M36 79c6 3 12 3 18-1', lineStyle(gold, 2.5)),
]

/** A closed stage curtain. */
export const notOpenYet = () =>
  createScene(
    drawShadow(80, 20),
    box(68, 88, 24, 33, 1.5, areaStyle(white)),
    box(65, 83, 30, 5, 1.5, areaStyle(white)),
    path('M80 62v7M80 75v0M73.5 66l2 3M86.5 66l-2 3', lineStyle(brown)),
    curtainSvg,
    group({ transform: 'matrix(-1 0 0 1 160 0)' }, curtainSvg),
    box(28, 26, 104, 6, 3, areaStyle(brown, 0)),
  )

/** A television that shows a clock, for live rooms that have not started. */
export const notOnAir = () =>
  svgImage(
    80,
    80,
    circle(40, 40, 38, { fill: cream }),
    path('M31 15.5 40 23l9-7.5', thinLine),
    box(14, 23, 52, 36, 5, areaStyle(white)),
    box(19, 28, 42, 26, 2.5, areaStyle(paper, 1)),
    drawIcon('clock', { size: 21, x: 40, y: 41, color: brown }),
    path('M27 63.500h26', thinLine),
  )
