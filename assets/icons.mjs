/** Icons on a grid of 24 × 24 with a margin of 3. `createIconOutline` explains and combines their parts. */

const createCirclePath = (x, y, r) => `M${x - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0Z`
/**
 * Runs clockwise from the left end of the top edge, with quarter circles between the straight
 * sides. For 4, 4, 6.4, 6.4, 1.6 it starts at 5.6 4, draws sides of 6.4 - 3.2 = 3.2 and returns to
 * 5.6 4. `r` must not exceed half of the shorter side, otherwise a side gets a negative length and
 * the path folds back on itself. The last two sides use `2 * r - width` and `2 * r - height`,
 * because they run left and up.
 */
const createBoxPath = (x, y, width, height, r = 2) =>
  `M${x + r} ${y}h${width - 2 * r}a${r} ${r} 0 0 1 ${r} ${r}v${height - 2 * r}a${r} ${r} 0 0 1 ${-r} ${r}` +
  `h${2 * r - width}a${r} ${r} 0 0 1 ${-r} ${-r}v${2 * r - height}a${r} ${r} 0 0 1 ${r} ${-r}Z`
/**
 * Joins ten corners that alternate between the two radii. With 12, 12.6, 8.8, 4.1 the first corner
 * is 12.00 3.80 and the second 14.41 9.28. The lower tips reach y 19.72, less far from the centre
 * than the top tip, which is why a centre slightly below 12 still gives a balanced star.
 */
const createStarPath = (x, y, outerRadius, innerRadius) =>
  'M' +
  Array.from({ length: 10 }, (_, i) => {
    // Even steps are tips and odd steps are notches, 36 degrees apart. Subtracting a quarter turn
    // puts step 0 straight above the centre, since y grows downwards.
    const [r, angle] = [i % 2 ? innerRadius : outerRadius, (i * Math.PI) / 5 - Math.PI / 2]
    // Two decimals keep the rounding noise of the trigonometry out of the path, and `toFixed`
    // doesn't write numbers this small in exponent form.
    return `${(x + r * Math.cos(angle)).toFixed(2)} ${(y + r * Math.sin(angle)).toFixed(2)}`
  }).join('L') +
  'Z'

/**
 * Symmetrical about x 12 and spans 4 to 20, with arcs of radius 2 at the corners. `home` outlines
 * it and `homeFull` fills it, so an edit changes both states of the tab. The door line `M9.4
 * 16h5.2` is written separately in the two icons and has to be kept in step by hand.
 */
const house =
  'M4 10.6a2 2 0 0 1 .8-1.6L10.8 4.5a2 2 0 0 1 2.4 0L19.2 9a2 2 0 0 1 .8 1.6V18a2 2 0 0 1-2 2H6a2 2 0 0 1-2-2Z'
/**
 * The top lies at y 13.5, while the head circle of `user` and `userFull` ends at 7.6 + 3.6 = 11.2,
 * leaving a gap of 2.3 between them. The `s` command mirrors the control point of the curve before
 * it, which keeps the top smooth where the two halves meet at x 12.
 */
const shoulders =
  'M4.75 18.9c0-3.2 3.2-5.4 7.25-5.4s7.25 2.2 7.25 5.4a1.1 1.1 0 0 1-1.1 1.1H5.85a1.1 1.1 0 0 1-1.1-1.1Z'
/**
 * Starts at 6.1 7.5, exactly where `trolleyHandle` ends, so move both together. The two are
 * separate because `cartFull` fills the basket but still draws the handle as a line.
 */
const basket = 'M6.1 7.5h13.1a1 1 0 0 1 1 1.2l-1.3 6a1.8 1.8 0 0 1-1.75 1.4H9a1.8 1.8 0 0 1-1.75-1.4Z'
/**
 * An open path: it goes right to 4.2 4.1, bends to 5.55 5.15 and ends at the upper left corner of
 * `basket`. It has no area to fill, so both cart icons list it under `line`.
 */
const trolleyHandle = 'M2.9 4.1h1.3a1.4 1.4 0 0 1 1.35 1.05L6.1 7.5'
/**
 * The tops are at 19.5 - 1.15 = 18.35, clear of the basket's lower edge at 16.1.
 * `createCirclePath` starts at the leftmost point, here 8.45 19.5, and draws two half circles,
 * because a single arc that ends where it starts draws nothing. Both cart icons share this array,
 * so it must not be changed in place.
 */
const wheels = [createCirclePath(9.6, 19.5, 1.15), createCirclePath(16.7, 19.5, 1.15)]
/**
 * Four cells of 6.4 with a gap of 3.2: 4 to 10.4 and 13.6 to 20, both across and down. The circle
 * has its centre at 16.8 and a radius of 3.2, so it fills the fourth cell, again 13.6 to 20.
 * `category` and `categoryFull` share this one array.
 */
const tiles = [
  createBoxPath(4, 4, 6.4, 6.4, 1.6),
  createBoxPath(13.6, 4, 6.4, 6.4, 1.6),
  createBoxPath(4, 13.6, 6.4, 6.4, 1.6),
  createCirclePath(16.8, 16.8, 3.2),
]
/**
 * Spans 3 to 21 across and 6.2 to 18.8 down. The antenna lines in `live` and `liveFull` meet at 12
 * 6.2, the middle of the upper edge, so they have to follow if the box moves.
 */
const screen = createBoxPath(3, 6.2, 18, 12.6, 2.4)
/**
 * A triangle with rounded corners, symmetrical about y 12.5, the middle of `screen`. Numbers are
 * packed: `a.5.5` means two radii of .5, and `.77.42` is an offset of .77 and .42. `live` and
 * `video` fill it, while `liveFull` uses it as a hole. The icon named `play` has a larger triangle
 * of its own and is not affected by edits here.
 */
const play = 'M10.3 9.9v5.2a.5.5 0 0 0 .77.42l4-2.6a.5.5 0 0 0 0-.84l-4-2.6a.5.5 0 0 0-.77.42Z'
/**
 * A part can be an object with a path and an angle instead of a plain string. The path is written
 * upright: the box runs from 6.6 to 17.4, so its middle is x 12, and its lower edge is at 3.4 +
 * 5.6 = 9.
 */
const malletHead = { d: createBoxPath(6.6, 3.4, 10.8, 5.6, 1.4), angle: 45 }
/**
 * Starts at 12 9, the middle of the head's lower edge, and goes down to y 20.6. Keep its angle
 * equal to that of `malletHead`, so that the two are treated alike and stay joined. It is an open
 * line and remains under `line` when `auctionFull` fills the head.
 */
const malletHandle = { d: 'M12 9v11.6', angle: 45 }
/**
 * A plain string without an angle, so it stays a level line from 13.6 to 20.2, apart from the two
 * mallet parts.
 */
const soundBlock = 'M13.6 20.2h6.6'
/**
 * Two subpaths: a rim line from 9.4 to 14.6 and a closed body whose neck starts at 10.2 and ends
 * at 13.8. Both are symmetrical about x 12, so a change to one side's curves needs its mirror
 * image on the other. The band that `ancientFull` cuts at y 12.6 crosses close to the widest part,
 * which runs from 5.2 to 18.8 at y 12.8.
 */
const vase =
  'M9.4 3.8h5.2M10.2 3.8c.1 1.6-.3 2.5-1.6 3.5C6.4 9 5.2 10.6 5.2 12.8c0 3 2.3 4.9 3.2 7.4h7.2c.9-2.5 3.2-4.4 3.2-7.4 0-2.2-1.2-3.8-3.4-5.5-1.3-1-1.7-1.9-1.6-3.500Z'
/**
 * Symmetrical about x 11 instead of 12, which leaves room for the handle on the right. The lid in
 * `creative` rests on the upper edge at y 11.2 from 8 to 14, and the knob is centred at x 11 as
 * well, so all of these have to move together.
 */
const teapot =
  'M6.4 11.200h9.200c0 0 1.5 1.3 1.5 3.7 0 2.7-2 4.8-4.5 4.800H9.400c-2.5 0-4.5-2.1-4.5-4.8 0-2.4 1.5-3.7 1.5-3.700Z'
/**
 * Spans 3.8 to 20.2. The hill line in `modern` and `modernFull` starts at 3.8 17 and ends at 20.2
 * 11, right on the two side edges, so a new frame size needs new ends for that line.
 */
const frame = createBoxPath(3.8, 3.8, 16.4, 16.4, 2)
/**
 * A triangle; coordinates that follow `M` without a letter are straight lines. The columns at 6.4,
 * 12 and 17.6 and the floor line from 4.2 to 19.8 share its middle at x 12, but are written out in
 * the icons that use them.
 */
const temple = 'M12 3.6 20.2 8.400H3.800Z'
/**
 * Starts and ends at the lower tip, 12 19.8, and the two arcs meet at 12 7.3. An arc's ends are
 * about 8.49 apart, just under its diameter of 8.8. Beyond the diameter, SVG would enlarge the
 * radius to fit and the lobes would change shape.
 */
const heart =
  'M12 19.800C9.2 17.9 3.8 14.2 3.8 9.500a4.4 4.4 0 0 1 8.2-2.2 4.4 4.4 0 0 1 8.2 2.200c0 4.7-5.4 8.4-8.2 10.300Z'
/**
 * The box runs from y 4.6 to 16.4 and the tail goes on to 8.6 19.8. The dots of `message` sit at y
 * 10.5, the middle of the box without the tail, and the text lines of `comment` are placed inside
 * the same box.
 */
const bubble =
  'M6 4.600h12a2.2 2.2 0 0 1 2.2 2.200v7.400a2.2 2.2 0 0 1-2.2 2.200h-5.300L8.6 19.800v-3.400H6a2.2 2.2 0 0 1-2.2-2.200V6.800A2.2 2.2 0 0 1 6 4.600Z'
/**
 * The upper right corner is cut from 13.8 3.8 to 18.6 8.6, 4.8 each way and so at 45 degrees. The
 * text lines of `report` start at x 8.4 and y 9, below the cut.
 */
const sheet = 'M7 3.800h6.800L18.6 8.600V18.200a2 2 0 0 1-2 2H7a2 2 0 0 1-2-2V5.800a2 2 0 0 1 2-2Z'
/**
 * Left open at the bottom: the outline starts at x 5 and stops at x 9.4, both at y 17. The rear
 * wheel spans 5.3 to 9.1, so it sits in the opening with .3 free on either side.
 */
const truckBody =
  'M5 17H4.300a1.5 1.5 0 0 1-1.5-1.500V7.300a1.5 1.5 0 0 1 1.5-1.500h8.400a1.5 1.5 0 0 1 1.5 1.500V17H9.4'
/**
 * Begins at x 14.2, the right side of `truckBody`, which serves as the cab's back wall. It ends at
 * 19.2 17, which is .3 beyond the front wheel's right edge at 18.9.
 */
const truckCab =
  'M14.2 9.400h3.300a1.5 1.5 0 0 1 1.25.67l2.2 3.250a1.5 1.5 0 0 1 .25.83v1.350a1.5 1.5 0 0 1-1.5 1.500h-.5'
/**
 * The wheels reach from 5.3 to 9.1 and from 15.1 to 18.9. Their places and radius match the gaps
 * in `truckBody` and `truckCab` and the axle line from 9.4 to 14.8 in `truck`, so change these
 * numbers together.
 */
const truckWheels = [createCirclePath(7.2, 17.2, 1.9), createCirclePath(17, 17.2, 1.9)]
/**
 * The corner arcs have the sweep flag 1 and bulge outwards; the side arcs have 0 and bend inwards,
 * forming the notches. A radius of 2.2 over a height of 4.4 makes each notch a half circle centred
 * at y 12. The sides add up to 1.8 + 2 + 4.4 + 2 + 1.8 = 12, the distance from 6 to 18.
 */
const ticket =
  'M5 6h14a1.8 1.8 0 0 1 1.8 1.800v2a2.2 2.2 0 0 0 0 4.400v2A1.8 1.8 0 0 1 19 18H5a1.8 1.8 0 0 1-1.8-1.800v-2a2.2 2.2 0 0 0 0-4.400v-2A1.8 1.8 0 0 1 5 6Z'
/**
 * Goes down the right side to the tip at 12 20.6 and back up the left. The second curve has no
 * letter of its own, because numbers that follow a complete `c` repeat the command. The two curves
 * mirror each other about x 12.
 */
const shield = 'M12 3.4 19 5.800v5.400c0 4.4-2.8 7.7-7 9.4-4.2-1.7-7-5-7-9.400V5.800Z'
const pencil = 'M15.9 4.700a1.7 1.7 0 0 1 2.4 0l1 1a1.7 1.7 0 0 1 0 2.400L9.3 18.100l-4.2.8.8-4.200Z'
/**
 * Sized to fit inside a box or circle: `ticked` and `done` cut it out, and `doneLine` draws it.
 * The icon named `tick` stands alone and has its own larger path, from 5 to 19.2 across.
 */
const tick = 'M8 12.3 10.9 15.1 16.2 9.3'
/**
 * The head and shaft are symmetrical about y 11 at x 13.4: the head runs from 4.7 to 17.3 and the
 * shaft from 8.4 to 13.6. Two curves then narrow the shaft to a point at 3.7 18.9. The second
 * curve repeats the `C` command without its letter, so its numbers are absolute as well.
 */
const arrowOut = 'M13.4 4.7 20.4 11 13.4 17.300V13.600C8.7 13.5 5.7 15.2 3.7 18.9 4 12.7 7.6 8.8 13.4 8.400Z'

/**
 * Other modules look icons up by these names. A tab icon needs a second entry with the suffix
 * `Full`, since `images.mjs` builds that name from the first. A renamed key must also be changed
 * in the `glyphs` table and in the calls that pass names as strings, where nothing checks them
 * beforehand. Lists take path strings or objects with `d` and `angle`, and an entry may set
 * `width`, as `museumFull` does. Constants such as `tiles` are shared between entries, so treat
 * the lists as read-only.
 */
export const icons = {
  home: { line: [house, 'M9.4 16h5.2'] },
  homeFull: { body: [house], cut: ['M9.4 16h5.2'] },
  live: { line: [screen, 'M8.6 3.6 12 6.200l3.4-2.6'], fill: [play] },
  liveFull: { body: [screen], line: ['M8.6 3.6 12 6.200l3.4-2.6'], hole: [play] },
  cart: { line: [trolleyHandle, basket], fill: wheels },
  cartFull: { body: [basket], line: [trolleyHandle], fill: wheels },
  user: { line: [createCirclePath(12, 7.6, 3.6), shoulders] },
  userFull: { body: [createCirclePath(12, 7.6, 3.6), shoulders] },
  category: { line: tiles },
  categoryFull: { body: tiles },
  auction: { line: [malletHead, malletHandle, soundBlock] },
  auctionFull: { body: [malletHead], line: [malletHandle, soundBlock] },
  ancient: { line: [vase] },
  ancientFull: { body: [vase], cut: ['M7.6 12.600h8.8'] },
  creative: {
    line: [
      teapot,
      'M17 12.800c2.8-1.2 4.6.2 3.6 2.2-.7 1.4-2.3 2-3.8 2.1',
      'M5 13.6 2.9 10.2',
      'M8 11.200c0-1.7 1.3-2.8 3-2.800s3 1.1 3 2.8',
    ],
    fill: [createCirclePath(11, 6.8, 1.1)],
  },
  creativeFull: {
    body: [teapot],
    line: ['M17 12.800c2.8-1.2 4.6.2 3.6 2.2-.7 1.4-2.3 2-3.8 2.1', 'M5 13.6 2.9 10.2'],
    fill: [createCirclePath(11, 6.8, 1.1), 'M7.3 9.700C7.7 8.2 9.1 7.4 11 7.400s3.3.8 3.7 2.300Z'],
  },
  modern: { line: [frame, createCirclePath(9.4, 9.8, 2.3), 'M3.8 17 11 13.200l3 2.2 6.2-4.4'] },
  modernFull: {
    body: [frame],
    hole: [createCirclePath(9.4, 9.6, 2.3)],
    cut: ['M3.8 17 11 13.200l3 2.2 6.2-4.4'],
  },
  museum: { line: [temple, 'M6.4 11.400v5.200M12 11.400v5.200M17.6 11.400v5.2', 'M4.2 19.800h15.6'] },
  museumFull: {
    body: [temple],
    line: ['M6.4 11.600v5M12 11.600v5M17.6 11.600v5', 'M4.2 19.800h15.6'],
    width: 2,
  },

  left: { line: ['M14.8 5.2 8 12l6.8 6.8'] },
  right: { line: ['M9.2 5.2 16 12l-6.8 6.8'] },
  up: { line: ['M5.2 14.8 12 8l6.8 6.8'] },
  down: { line: ['M5.2 9.2 12 16l6.8-6.8'] },
  arrow: { line: ['M4.4 12h15.200M13.6 6l6 6-6 6'] },
  sort: {
    fill: [
      'M8.3 9.9 11.6 5.600a.5.5 0 0 1 .8 0l3.3 4.300a.5.5 0 0 1-.4.800H8.700a.5.5 0 0 1-.4-.800Z',
      'M8.3 14.100l3.3 4.300a.5.5 0 0 0 .8 0l3.3-4.300a.5.5 0 0 0-.4-.800H8.700a.5.5 0 0 0-.4.800Z',
    ],
  },
  swipe: { line: ['M20 12H4.600M9.4 7.2 4.6 12l4.8 4.8', 'M14.4 8.400h5.200M14.4 15.600h5.2'] },
  close: { line: ['M6 6l12 12M18 6 6 18'] },
  more: {
    fill: [createCirclePath(5.6, 12, 1.5), createCirclePath(12, 12, 1.5), createCirclePath(18.4, 12, 1.5)],
  },
  search: { line: [createCirclePath(10.8, 10.8, 6.6), 'M15.7 15.7 20 20'] },
  filter: {
    line: [
      'M4.2 7.200h7.200M17 7.200h2.800M4.2 16.800h2.800M12.6 16.800h7.2',
      createCirclePath(14.2, 7.2, 2.3),
      createCirclePath(9.8, 16.8, 2.3),
    ],
  },
  expand: {
    line: [
      'M4.4 9V6a1.6 1.6 0 0 1 1.6-1.600h3M15 4.400h3A1.6 1.6 0 0 1 19.6 6v3M19.6 15v3a1.6 1.6 0 0 1-1.6 1.600h-3M9 19.600H6A1.6 1.6 0 0 1 4.4 18v-3',
    ],
  },
  shrink: {
    line: [
      'M9 4.400v3A1.6 1.6 0 0 1 7.4 9h-3M19.6 9h-3A1.6 1.6 0 0 1 15 7.400v-3M15 19.600v-3a1.6 1.6 0 0 1 1.6-1.600h3M4.4 15h3A1.6 1.6 0 0 1 9 16.600v3',
    ],
  },

  tick: { line: ['M5 12.6 10 17.4 19.2 7'] },
  ticked: { body: [createBoxPath(4.2, 4.2, 15.6, 15.6, 3)], cut: [tick] },
  unticked: { line: [createBoxPath(4.2, 4.2, 15.6, 15.6, 3)] },
  done: { body: [createCirclePath(12, 12, 8.4)], cut: [tick] },
  doneLine: { line: [createCirclePath(12, 12, 8.4), tick] },
  cross: { line: [createCirclePath(12, 12, 8.4), 'M9 9l6 6M15 9l-6 6'] },
  warning: {
    line: [createCirclePath(12, 12, 8.4), 'M12 7.600v5.2'],
    fill: [createCirclePath(12, 16.2, 1.05)],
  },
  info: { line: [createCirclePath(12, 12, 8.4), 'M12 11.400v5'], fill: [createCirclePath(12, 8, 1.05)] },
  question: {
    line: [createCirclePath(12, 12, 8.4), 'M9.5 9.700a2.5 2.5 0 1 1 3.9 2.100c-.9.6-1.4 1.1-1.4 2'],
    fill: [createCirclePath(12, 16.6, 1.05)],
  },
  clock: { line: [createCirclePath(12, 12, 8.4), 'M12 7.200V12l3.2 2'] },
  edit: {
    line: [
      'M11.2 5H6.800A2.3 2.3 0 0 0 4.5 7.300v9.900a2.3 2.3 0 0 0 2.3 2.300h9.900a2.3 2.3 0 0 0 2.3-2.300v-4.4',
      'M17.3 4.300a1.5 1.5 0 0 1 2.1 0l.3.3a1.5 1.5 0 0 1 0 2.100L12.4 14l-3 .6.6-3Z',
    ],
  },
  pencil: { line: [pencil, 'M13.7 6.900l3.4 3.4', 'M14 20h6'] },
  bin: {
    line: [
      'M4.6 7h14.800M9.2 7V5.400a1.4 1.4 0 0 1 1.4-1.400h2.800a1.4 1.4 0 0 1 1.4 1.400V7M6.4 7l.7 11.200A1.9 1.9 0 0 0 9 20h6a1.9 1.9 0 0 0 1.9-1.800L17.6 7M10.2 10.800v5.400M13.8 10.800v5.4',
    ],
  },
  eye: {
    line: [
      'M2.8 12c1.9-3.7 5.2-6 9.2-6s7.3 2.3 9.2 6c-1.9 3.7-5.2 6-9.2 6s-7.3-2.3-9.2-6Z',
      createCirclePath(12, 12, 2.8),
    ],
  },
  bag: {
    line: [
      'M6.3 8.200h11.400a1 1 0 0 1 1 .9l1 9.300a1.6 1.6 0 0 1-1.6 1.800H5.900a1.6 1.6 0 0 1-1.6-1.800l1-9.300a1 1 0 0 1 1-.9Z',
      'M8.6 11.200V7.300a3.4 3.4 0 0 1 6.8 0v3.9',
    ],
  },
  truck: { line: [truckBody, truckCab, ...truckWheels, 'M9.4 17.200h5.4'] },
  review: {
    line: [
      'M17.8 9.200V6a2 2 0 0 0-2-2H6.600a2 2 0 0 0-2 2v12a2 2 0 0 0 2 2h3.2',
      'M8.2 8.200h6M8.2 12h2.6',
      createCirclePath(16, 16, 4.3),
      'M16 13.900V16l1.5 1',
    ],
  },
  picture: {
    line: [
      createBoxPath(3.6, 5, 16.8, 14, 2.2),
      'M4 16.600l4.3-4a1.6 1.6 0 0 1 2.2 0l2.9 2.8 1.7-1.500a1.6 1.6 0 0 1 2.1 0l3 2.7',
    ],
    fill: [createCirclePath(15.6, 9.3, 1.5)],
  },
  camera: {
    line: [
      'M5.6 7.400h2.200l1.1-1.900a1.4 1.4 0 0 1 1.2-.7h3.800a1.4 1.4 0 0 1 1.2.7l1.1 1.900h2.200a2 2 0 0 1 2 2v7.800a2 2 0 0 1-2 2H5.600a2 2 0 0 1-2-2V9.400a2 2 0 0 1 2-2Z',
      createCirclePath(12, 13, 3.4),
    ],
  },

  share: { line: [arrowOut] },
  heart: { line: [heart] },
  heartFull: { body: [heart] },
  star: { line: [createStarPath(12, 12.6, 8.8, 4.1)] },
  starFull: { body: [createStarPath(12, 12.6, 8.8, 4.1)] },
  service: {
    line: [
      'M5.2 12.400v-.8a6.8 6.8 0 0 1 13.6 0v.8',
      createBoxPath(3.6, 12.2, 3.4, 5.4, 1.5),
      createBoxPath(17, 12.2, 3.4, 5.4, 1.5),
      'M18.7 17.600c0 1.9-1.6 2.9-3.5 2.900h-1.6',
    ],
    fill: [createCirclePath(12.9, 20.5, 1.15)],
  },
  bell: {
    line: [
      'M12 4.200c-3.4 0-5.5 2.4-5.5 5.6 0 3.7-1 5-1.9 6.100a.7.7 0 0 0 .5 1.100h13.800a.7.7 0 0 0 .5-1.100c-.9-1.1-1.9-2.4-1.9-6.1 0-3.2-2.1-5.6-5.5-5.600Z',
      'M10 20c.5.5 1.2.8 2 .800s1.5-.3 2-.8',
      'M12 4.200V3',
    ],
  },
  message: {
    line: [bubble],
    fill: [
      createCirclePath(8.4, 10.5, 1.1),
      createCirclePath(12, 10.5, 1.1),
      createCirclePath(15.6, 10.5, 1.1),
    ],
  },
  comment: { line: [bubble, 'M8.2 8.800h7.600M8.2 12.200h4.6'] },
  report: { line: [sheet, 'M8.4 9h3.400M8.4 12.400h6.800M8.4 15.800h4.2'] },
  appraisal: {
    line: [
      'M17.6 9V6a2 2 0 0 0-2-2H6.800a2 2 0 0 0-2 2v12a2 2 0 0 0 2 2h2.6',
      'M8.2 8h6M8.2 11.400h2.8',
      createCirclePath(15.2, 14.8, 3.7),
      'M17.9 17.500l2.5 2.6',
    ],
  },
  wallet: {
    line: [
      createBoxPath(3.6, 6.4, 16.8, 12.8, 2.2),
      'M20.4 10.800h-4.200a2 2 0 0 0 0 4h4.2',
      'M6.4 6.400l8.4-2.300a1.2 1.2 0 0 1 1.5 1.200v1.1',
    ],
  },
  parcel: {
    line: [
      'M12 3.6 19.8 7.600v8.800L12 20.4 4.2 16.400V7.600Z',
      'M4.4 7.7 12 11.700l7.6-4M12 11.700v8.5',
      'M8 5.700l7.7 4',
    ],
  },
  coupon: { line: [ticket, 'M9.4 9.600v.4M9.4 12v0M9.4 14v.4', 'M12.6 10.200h4M12.6 13.800h4'] },
  deposit: { line: [shield, 'M9.2 8.6 12 11.800l2.8-3.200M12 11.800v4.600M9.4 12.200h5.200M9.4 14.400h5.2'] },
  reward: { line: ['M12 3.8 18.6 8 12 20.2 5.4 8Z', 'M5.4 8h13.200M9.3 8 12 20.2 14.7 8 12 3.800Z'] },
  coin: { line: [createCirclePath(12, 12, 8.4), 'M12 8 16 12l-4 4-4-4Z'] },
  coinFull: { body: [createCirclePath(12, 12, 8.4)], hole: ['M12 7.6 16.4 12 12 16.4 7.6 12Z'] },
  gift: {
    line: [
      createBoxPath(4.6, 11, 14.8, 9, 1.6),
      createBoxPath(3.6, 7.4, 16.8, 3.6, 1.2),
      'M12 7.400V20',
      'M12 7.200C8.4 7.4 7 6.2 7.4 4.8 8 3 11 3.6 12 7.200c1-3.6 4-4.2 4.6-2.4.4 1.4-1 2.6-4.6 2.400Z',
    ],
  },
  place: {
    line: [
      'M12 20.600c-2.7-2.7-6.6-6-6.6-10.100a6.6 6.6 0 0 1 13.2 0c0 4.1-3.9 7.4-6.6 10.100Z',
      createCirclePath(12, 10.4, 2.4),
    ],
  },
  lock: { line: [createBoxPath(5, 10.4, 14, 9.8, 2.2), 'M8 10.400V8a4 4 0 0 1 8 0v2.400', 'M12 14v2.600'] },
  phone: {
    line: [
      'M8.3 4.2 5.8 4.600a1.6 1.6 0 0 0-1.4 1.800c.9 6.9 6.3 12.3 13.2 13.200a1.6 1.6 0 0 0 1.8-1.400l.4-2.5-4.2-2.1-1.9 1.900c-2.1-1-4.2-3.1-5.2-5.200l1.9-1.900Z',
    ],
  },
  shop: {
    line: [
      'M5 10.600V18.400a1.6 1.6 0 0 0 1.6 1.600h10.800a1.6 1.6 0 0 0 1.6-1.600V10.6',
      'M5.6 4.200h12.800l1.8 4.600a2.05 2.05 0 0 1-4.1.4 2.05 2.05 0 0 1-4.1 0 2.05 2.05 0 0 1-4.1 0 2.05 2.05 0 0 1-4.1-.4Z',
      'M9.6 20v-4.600h4.800V20',
    ],
  },
  crown: { line: ['M4 7.400l3.9 3.200L12 4.800l4.1 5.800L20 7.4 18.4 17H5.600Z', 'M5.8 20h12.4'] },

  chain: {
    line: [
      'M10.2 13.800a3.9 3.9 0 0 0 5.5 0l3-3a3.9 3.9 0 0 0-5.5-5.500l-1.3 1.3',
      'M13.8 10.200a3.9 3.9 0 0 0-5.5 0l-3 3a3.9 3.9 0 0 0 5.5 5.500l1.3-1.3',
    ],
  },
  certificate: {
    line: [
      'M19.4 11V6.400a2 2 0 0 0-2-2H6.200a2 2 0 0 0-2 2v8.200a2 2 0 0 0 2 2h5',
      'M7.8 8.400h8M7.8 12h3.6',
      createCirclePath(16.4, 14.6, 2.9),
      'M14.6 17v3.600l1.8-1.1 1.8 1.100V17',
    ],
  },
  scales: {
    line: [
      'M12 4v16M8.4 20h7.200M5 7h14',
      'M5 7 2.9 13a2.3 2.3 0 0 0 4.2 0ZM19 7l-2.1 6a2.3 2.3 0 0 0 4.2 0Z',
    ],
  },
  magnifiedTick: {
    line: [createCirclePath(10.8, 10.8, 6.8), 'M15.8 15.8 20.2 20.2', 'M8 11l2.1 2.1 3.7-4.1'],
  },
  people: {
    line: [
      createCirclePath(9.2, 8.4, 3.2),
      'M3.2 18.600c0-2.9 2.6-4.9 6-4.900s6 2 6 4.900a.9.9 0 0 1-.9.900H4.100a.9.9 0 0 1-.9-.9Z',
      'M15 5.400a3.2 3.2 0 0 1 0 6M17.2 14.200c2.2.6 3.6 2.3 3.6 4.400a.9.9 0 0 1-.9.900h-1.7',
    ],
  },
  lecture: {
    line: [
      'M12 6.800C10 5.2 7.4 4.7 4.6 4.900a1 1 0 0 0-.9 1v10.900a1 1 0 0 0 1.1 1c2.7-.2 5.2.3 7.2 1.8 2-1.5 4.5-2 7.2-1.800a1 1 0 0 0 1.1-1V5.900a1 1 0 0 0-.9-1C16.6 4.7 14 5.2 12 6.800Z',
      'M12 6.800v12.8',
    ],
  },
  thumb: {
    line: [
      'M8.2 10.8 11.4 4.400a2 2 0 0 1 2.2 2.100v3h4.500a1.7 1.7 0 0 1 1.7 2l-1.1 6.700a1.7 1.7 0 0 1-1.7 1.400H8.200Z',
      'M8.2 10.800H5.600a1.4 1.4 0 0 0-1.4 1.400v6a1.4 1.4 0 0 0 1.4 1.400h2.6',
    ],
  },
  thumbFull: {
    body: [
      'M9 10.8 12 4.400a2 2 0 0 1 2.2 2.100v3h4.200a1.7 1.7 0 0 1 1.7 2l-1.1 6.700a1.7 1.7 0 0 1-1.7 1.400H9Z',
      'M5.8 10.800v8.800H4.700v-8.800Z',
    ],
  },
  calendar: {
    line: [
      createBoxPath(4, 5.6, 16, 14.4, 2.2),
      'M4 10h16M8.4 3.800v3.400M15.6 3.800v3.4',
      'M9 14.800l2.2 2.1 3.9-4.1',
    ],
  },
  note: {
    line: [createCirclePath(8, 17, 2.5), createCirclePath(16.9, 15.2, 2.5), 'M10.5 17V6.800L19.4 5v10.2'],
  },
  video: { line: [createBoxPath(3.6, 5.6, 16.8, 12.8, 2.2)], fill: [play] },
  text: { line: ['M5 6.400h14M5 12h14M5 17.600h8'] },
  headphones: {
    line: [
      'M4.8 14.600V12a7.2 7.2 0 0 1 14.4 0v2.6',
      createBoxPath(4, 13.4, 3.8, 6.2, 1.6),
      createBoxPath(16.2, 13.4, 3.8, 6.2, 1.6),
    ],
  },
  replay: {
    line: ['M5.3 8.300A7.9 7.9 0 1 1 4.1 12.5', 'M5 4.400v4.200h4.2'],
    fill: ['M10.4 9.700v4.900a.4.4 0 0 0 .6.340l4-2.450a.4.4 0 0 0 0-.680l-4-2.450a.4.4 0 0 0-.6.340Z'],
  },
  play: { body: ['M8.8 6.600v10.800l8.7-5.400Z'] },
  speaker: {
    line: [
      'M4.2 10.200h2.900L12 6v12l-4.9-4.200H4.200Z',
      'M15.2 9.200a4 4 0 0 1 0 5.600M17.6 6.800a7.4 7.4 0 0 1 0 10.4',
    ],
  },
}
