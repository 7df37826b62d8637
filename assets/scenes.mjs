/*
 * Draws small line pictures for empty or waiting screens. Each exported function takes no
 * arguments and builds its picture anew from shapes with fixed coordinates. All but `darkScreen`
 * go through `room`, which puts their shapes on a common background whose floor lies at y 122.
 * Shapes are painted in the order of the arguments, so later ones cover earlier ones, and several
 * pictures depend on this.
 */
import { box, circle, drawn, group, icon, path, picture, shape } from './canvas.mjs'
import { brown, cream, gold, paper, white } from './palette.mjs'

/** Quiet rooms for lists that have nothing to show yet. */
const edge = '#cdb29c'
const pale = '#e6d6c7'
const thin = drawn(edge)
/**
 * Without a width, the choice is left to `drawn`. A fill of `none` gives bare lines, and a width
 * of 0 gives a shape without an outline.
 */
const solid = (fill, width) => drawn(edge, width, fill)

function room(...things) {
  return picture(160, 140, circle(80, 66, 58, { fill: cream }), path('M14 122H146', drawn(pale)), ...things)
}
/**
 * Centered on the floor line at y 122, so objects that stand on the floor end at about y 121.
 */
const shadow = (x, r) => shape('ellipse', { cx: x, cy: 122, rx: r, ry: 2.6, fill: pale })

/**
 * The four short lines join the corners of the outer box (42 to 118, 46 to 100) to those of the
 * inner one (50 to 110, 54 to 92). Change them together with the boxes.
 */
const frame = (inside) => [
  box(42, 46, 76, 54, 3, solid(white)),
  box(50, 54, 60, 38, 1.5, solid(paper, 1)),
  path('M42.8 46.8 50 54M117.2 46.8 110 54M42.8 99.2 50 92M117.2 99.2 110 92', drawn(edge, 1)),
  inside,
]
/**
 * The cord runs from the nail to the frame's top edge at y 46, so it fits only a frame that is not
 * rotated.
 */
const hungFrame = (inside) => [
  path('M52 46 80 24 108 46', thin),
  circle(80, 23, 2.4, { fill: brown }),
  frame(inside),
]

/** One end of its cord has come loose. */
export const askewFrame = () =>
  room(
    path('M80 24 60.500 41M80 24c6 5 3 9 8 13', thin),
    circle(80, 23, 2.4, { fill: brown }),
    group({ transform: 'rotate(13 80 73)' }, frame(path('M58 84l12-13 8 8 6-5 12 10', drawn(pale)))),
    shadow(84, 24),
  )

export const emptyFrame = () =>
  room(
    hungFrame(path('M58 78l12-12M64 84l24-24M84 84l10-10', drawn(pale))),
    shadow(80, 30),
    box(56, 112, 48, 4, 2, solid(white)),
    path('M61 116.500V121M99 116.500V121', thin),
  )

/**
 * The icon sits at the origin of its group, so it tilts about its own position before it is moved
 * to 80, 50.
 */
export const emptySaleroom = () =>
  room(
    shadow(80, 34),
    path('M58 78h44l-4.5 43H62.500Z', solid(white)),
    box(52, 70, 56, 8, 2.5, solid(white)),
    path('M69 90h22M71 96.500h18', drawn(pale)),
    group(
      { transform: 'translate(80 50) rotate(-8)' },
      icon('auctionFull', { size: 44, x: 0, y: 0, colour: brown }),
    ),
    path(
      'M26 121V98M20 98a6.5 6.5 0 1 1 13 0 6.5 6.5 0 0 1-13 0M134 121V98M127.5 98a6.5 6.5 0 1 1 13 0 6.5 6.5 0 0 1-13 0',
      solid(white),
    ),
  )

/**
 * The lens comes after the frame to lie over it, and its slight transparency lets the frame show
 * through. The handle starts 12.5 right of and below the lens center, just at the rim.
 */
export const nothingFound = () =>
  room(
    hungFrame(path('M58 84l12-13 8 8 6-5 12 10', drawn(pale))),
    shadow(80, 24),
    circle(101, 84, 17, { ...drawn(brown, 3, paper), fillOpacity: 0.9 }),
    path('M113.5 96.5 126 109', drawn(brown, 4.5)),
    path('M92 82a9.5 9.5 0 0 1 7-7', drawn(gold, 2)),
  )

export const noAddress = () =>
  room(
    shadow(80, 16),
    path('M80 116C64 96 54 83 54 66a26 26 0 0 1 52 0c0 17-10 30-26 50Z', solid(white)),
    circle(80, 66, 15, drawn(pale, 1)),
    circle(80, 66, 8, { fill: brown }),
  )

/**
 * The two arcs of radius 8 bend inwards and cut the notches into the sides of the coupon.
 */
export const noCoupon = () =>
  room(
    shadow(80, 30),
    group(
      { transform: 'rotate(-9 80 74)' },
      path('M40 50h80v15a8 8 0 0 0 0 16v15H40V81a8 8 0 0 0 0-16Z', solid(white)),
      path('M64 56v4M64 67v4M64 78v4M64 88v4M76 66h32M76 79h20', drawn(pale)),
    ),
  )

/**
 * The legs come first, so that the canvas hides the lower end of the top post. They need the fill
 * `none`, because a filled path would close the open lines into areas.
 */
export const emptyEasel = () =>
  room(
    shadow(80, 34),
    path('M80 26V40M70 96 58 121M90 96l12 25M80 96v22', solid('none', 2)),
    box(50, 38, 60, 50, 2, solid(white)),
    path('M58 72l12-12M64 80l24-24', drawn(pale)),
    box(46, 88, 68, 6, 2, solid(white)),
    path('M118 108c8-3 18 0 18 6.5 0 4-4 6.5-9 6.5-3 0-2-3-5-3-3.5 0-7 1-8-2-1-3.5 1-6.8 4-8Z', solid(white)),
    circle(121, 112.5, 1.7, { fill: brown }),
    circle(126.5, 111, 1.7, { fill: gold }),
    circle(131, 114, 1.7, { fill: '#7a9b9b' }),
  )

/**
 * The handle starts at y 76, but the disc reaches down to y 80 and is painted later, which hides
 * the joint.
 */
export const restingPaddle = () =>
  room(
    shadow(80, 26),
    box(60, 108, 40, 13, 3, solid(white)),
    box(76.5, 76, 7, 32, 2, solid(brown)),
    circle(80, 54, 26, solid(white)),
    circle(80, 54, 20.5, drawn(pale, 1)),
    icon('auction', { size: 26, x: 80, y: 53, colour: brown }),
  )

/**
 * Only the left half. `opening` mirrors it with x → 160 - x, so the outer edge at 36 appears again
 * at 124.
 */
const curtain = [
  path('M36 32h42c-1 22-8 36-24 46 3 14 3 28 1 43H36c-2-30-2-60 0-89Z', solid(paper)),
  path(
    'M46 34c0 16-2 30-5 42M57 34c-1 15-6 28-13 40M68 34c-2 13-9 27-21 38M43 84c2 12 2 24 1 35',
    drawn(pale),
  ),
  path('M36 79c6 3 12 3 18-1', drawn(gold, 2.5)),
]

/** The curtain before an opening. */
export const opening = () =>
  room(
    shadow(80, 20),
    box(68, 88, 24, 33, 1.5, solid(white)),
    box(65, 83, 30, 5, 1.5, solid(white)),
    path('M80 62v7M80 75v0M73.5 66l2 3M86.5 66l-2 3', drawn(brown)),
    curtain,
    group({ transform: 'matrix(-1 0 0 1 160 0)' }, curtain),
    box(28, 26, 104, 6, 3, solid(brown, 0)),
  )

/**
 * Uses `picture` directly, because this smaller square has no floor.
 */
export const darkScreen = () =>
  picture(
    80,
    80,
    circle(40, 40, 38, { fill: cream }),
    path('M31 15.5 40 23l9-7.5', thin),
    box(14, 23, 52, 36, 5, solid(white)),
    box(19, 28, 42, 26, 2.5, solid(paper, 1)),
    icon('clock', { size: 21, x: 40, y: 41, colour: brown }),
    path('M27 63.500h26', thin),
  )
