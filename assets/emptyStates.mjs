/** Illustrations for empty lists, errors and content that is not available yet. */
import {
  drawBox,
  drawCircle,
  createLineStyle,
  createGroup,
  drawIcon,
  drawPath,
  createSvgImage,
  createElement,
} from './svg.mjs'
import { brown, cream, gold, paper, white } from './palette.mjs'

const edgeColor = '#cdb29c'
const paleColor = '#e6d6c7'
const thinLine = createLineStyle(edgeColor)
/**
 * Takes the fill first because it differs most between shapes. Without a width, the outline
 * matches `thinLine`; a width of 0 leaves just the fill, as for the curtain rail.
 */
const createAreaStyle = (fill, width) => createLineStyle(edgeColor, width, fill)

/**
 * Puts a disc and a floor line at y 122 behind the objects. Arguments are painted in order, so a
 * later object covers an earlier one; things that stand on the floor should end near y 121.
 */
function createScene(...objects) {
  return createSvgImage(
    160,
    140,
    drawCircle(80, 66, 58, { fill: cream }),
    drawPath('M14 122H146', createLineStyle(paleColor)),
    ...objects,
  )
}
/**
 * Centered on the floor line of `createScene`, from y 119.4 to 124.6. `r` changes just the width,
 * so a wider object needs a larger value.
 */
const drawShadow = (x, r) => createElement('ellipse', { cx: x, cy: 122, rx: r, ry: 2.6, fill: paleColor })

/**
 * The frame covers x 42 to 118 and y 46 to 100, with a border of 8 around the inner picture. The
 * miter lines start 0.8 inside the corners because a corner radius of 3 cuts off about 0.9 there.
 * `content` is painted last and is not clipped, so it must stay within x 50 to 110 and y 54 to 92.
 */
const drawFrame = (content) => [
  drawBox(42, 46, 76, 54, 3, createAreaStyle(white)),
  drawBox(50, 54, 60, 38, 1.5, createAreaStyle(paper, 1)),
  drawPath(
    'M42.8 46.8 50 54M117.2 46.8 110 54M42.8 99.2 50 92M117.2 99.2 110 92',
    createLineStyle(edgeColor, 1),
  ),
  content,
]
/**
 * The cord comes before the frame, whose top edge at y 46 covers its ends, and the nail covers the
 * bend at the top. The error picture draws its own cord, since its frame is tilted and hangs from
 * one side.
 */
const drawHungFrame = (content) => [
  drawPath('M52 46 80 24 108 46', thinLine),
  drawCircle(80, 23, 2.4, { fill: brown }),
  drawFrame(content),
]

/** A picture that hangs askew, for pages that could not be loaded. */
export const drawErrorOccurred = () =>
  createScene(
    drawPath('M80 24 60.500 41M80 24c6 5 3 9 8 13', thinLine),
    drawCircle(80, 23, 2.4, { fill: brown }),
    createGroup(
      { transform: 'rotate(13 80 73)' },
      drawFrame(drawPath('M58 84l12-13 8 8 6-5 12 10', createLineStyle(paleColor))),
    ),
    drawShadow(84, 24),
  )

/**
 * The shadow reaches from x 50 to 110, 6 units past the bench on both sides, and is drawn first so
 * that the bench stands on it.
 */
export const drawNoProducts = () =>
  createScene(
    drawHungFrame(drawPath('M58 78l12-12M64 84l24-24M84 84l10-10', createLineStyle(paleColor))),
    drawShadow(80, 30),
    drawBox(56, 112, 48, 4, 2, createAreaStyle(white)),
    drawPath('M61 116.500V121M99 116.500V121', thinLine),
  )

/** A lectern with a gavel. */
export const drawNoAuctions = () =>
  createScene(
    drawShadow(80, 34),
    drawPath('M58 78h44l-4.5 43H62.500Z', createAreaStyle(white)),
    drawBox(52, 70, 56, 8, 2.5, createAreaStyle(white)),
    drawPath('M69 90h22M71 96.500h18', createLineStyle(paleColor)),
    createGroup(
      { transform: 'translate(80 50) rotate(-8)' },
      drawIcon('auctionFull', { size: 44, x: 0, y: 0, color: brown }),
    ),
    drawPath(
      'M26 121V98M20 98a6.5 6.5 0 1 1 13 0 6.5 6.5 0 0 1-13 0M134 121V98M127.5 98a6.5 6.5 0 1 1 13 0 6.5 6.5 0 0 1-13 0',
      createAreaStyle(white),
    ),
  )

/**
 * The lens is slightly transparent, so the frame still shows through it. The handle starts 12.5
 * right of and below the lens center, about 17.7 away, which lies within the 3 wide ring around
 * the radius of 17 and leaves no gap.
 */
export const drawNothingFound = () =>
  createScene(
    drawHungFrame(drawPath('M58 84l12-13 8 8 6-5 12 10', createLineStyle(paleColor))),
    drawShadow(80, 24),
    drawCircle(101, 84, 17, { ...createLineStyle(brown, 3, paper), fillOpacity: 0.9 }),
    drawPath('M113.5 96.5 126 109', createLineStyle(brown, 4.5)),
    drawPath('M92 82a9.5 9.5 0 0 1 7-7', createLineStyle(gold, 2)),
  )

/**
 * The tip ends at y 116, 6 above the floor, so the pin seems to float over its small shadow. Both
 * circles share the center of the rounded head, (80, 66); move them with it.
 */
export const drawNoAddress = () =>
  createScene(
    drawShadow(80, 16),
    drawPath('M80 116C64 96 54 83 54 66a26 26 0 0 1 52 0c0 17-10 30-26 50Z', createAreaStyle(white)),
    drawCircle(80, 66, 15, createLineStyle(paleColor, 1)),
    drawCircle(80, 66, 8, { fill: brown }),
  )

/**
 * Both notches are arcs of radius 8 between y 65 and 81 that bend inwards; the other sweep flag
 * would turn them into bumps. The shadow stays outside the rotated group so that it remains level
 * with the floor.
 */
export const drawNoCoupon = () =>
  createScene(
    drawShadow(80, 30),
    createGroup(
      { transform: 'rotate(-9 80 74)' },
      drawPath('M40 50h80v15a8 8 0 0 0 0 16v15H40V81a8 8 0 0 0 0-16Z', createAreaStyle(white)),
      drawPath('M64 56v4M64 67v4M64 78v4M64 88v4M76 66h32M76 79h20', createLineStyle(paleColor)),
    ),
  )

/** An easel with an empty canvas. */
export const drawNoBrands = () =>
  createScene(
    drawShadow(80, 34),
    drawPath('M80 26V40M70 96 58 121M90 96l12 25M80 96v22', createAreaStyle('none', 2)),
    drawBox(50, 38, 60, 50, 2, createAreaStyle(white)),
    drawPath('M58 72l12-12M64 80l24-24', createLineStyle(paleColor)),
    drawBox(46, 88, 68, 6, 2, createAreaStyle(white)),
    drawPath(
      'M118 108c8-3 18 0 18 6.5 0 4-4 6.5-9 6.5-3 0-2-3-5-3-3.5 0-7 1-8-2-1-3.5 1-6.8 4-8Z',
      createAreaStyle(white),
    ),
    drawCircle(121, 112.5, 1.7, { fill: brown }),
    drawCircle(126.5, 111, 1.7, { fill: gold }),
    drawCircle(131, 114, 1.7, { fill: '#7a9b9b' }),
  )

/** A bidding paddle in its stand. */
export const drawNoBids = () =>
  createScene(
    drawShadow(80, 26),
    drawBox(60, 108, 40, 13, 3, createAreaStyle(white)),
    drawBox(76.5, 76, 7, 32, 2, createAreaStyle(brown)),
    drawCircle(80, 54, 26, createAreaStyle(white)),
    drawCircle(80, 54, 20.5, createLineStyle(paleColor, 1)),
    drawIcon('auction', { size: 26, x: 80, y: 53, color: brown }),
  )

/**
 * Left half of the curtain. `drawNotOpenYet` paints it a second time with x mirrored to 160 - x,
 * so the edge at x 78 reappears at 82 and changes here affect both halves. The top at y 32 meets
 * the lower edge of the rail.
 */
const curtainSvg = [
  drawPath('M36 32h42c-1 22-8 36-24 46 3 14 3 28 1 43H36c-2-30-2-60 0-89Z', createAreaStyle(paper)),
  drawPath(
    'M46 34c0 16-2 30-5 42M57 34c-1 15-6 28-13 40M68 34c-2 13-9 27-21 38M43 84c2 12 2 24 1 35',
    createLineStyle(paleColor),
  ),
  drawPath('M36 79c6 3 12 3 18-1', createLineStyle(gold, 2.5)),
]

/** A closed stage curtain. */
export const drawNotOpenYet = () =>
  createScene(
    drawShadow(80, 20),
    drawBox(68, 88, 24, 33, 1.5, createAreaStyle(white)),
    drawBox(65, 83, 30, 5, 1.5, createAreaStyle(white)),
    drawPath('M80 62v7M80 75v0M73.5 66l2 3M86.5 66l-2 3', createLineStyle(brown)),
    curtainSvg,
    createGroup({ transform: 'matrix(-1 0 0 1 160 0)' }, curtainSvg),
    drawBox(28, 26, 104, 6, 3, createAreaStyle(brown, 0)),
  )

/** A television that shows a clock, for live rooms that have not started. */
export const drawNoLiveStream = () =>
  createSvgImage(
    80,
    80,
    drawCircle(40, 40, 38, { fill: cream }),
    drawPath('M31 15.5 40 23l9-7.5', thinLine),
    drawBox(14, 23, 52, 36, 5, createAreaStyle(white)),
    drawBox(19, 28, 42, 26, 2.5, createAreaStyle(paper, 1)),
    drawIcon('clock', { size: 21, x: 40, y: 41, color: brown }),
    drawPath('M27 63.500h26', thinLine),
  )
