/*
 * Turns a seed into the pixels of a woodblock print on a sheet of paper. The seed determines the
 * subject, the palette and one random generator; the drawer of the theme returns SVG markup, which
 * is clipped to the printed block, joined with the pencil marks and rendered, and then each pixel
 * gets wood grain, missing ink and paper texture. The drawers and the edition number take their
 * values from the same generator in turn, so adding, removing or reordering a random call changes
 * what comes after it for existing seeds. In the SVG, later shapes cover earlier ones, so the
 * order of concatenation is the order of depth.
 */
import { drawCharacter } from './lettering'
import { clamp, noise, smoothstep } from './noise'
import { renderLayer, type Picture } from './picture'
import { SeededRandom } from './random'
import { getPrintSubject, type PrintTheme } from './subjects'

interface InkColors {
  /**
   * Printed like the other inks. The bare sheet around the design has a fixed color of its own,
   * which doesn't depend on the palette.
   */
  paper: string
  dark: string
  /** The most intense color. */
  main: string
  light: string
  accent: string
}

/**
 * The length is part of the palette choice in `drawPrint`, so adding or removing a palette
 * recolors existing prints. The inks within a palette have to be different strings, because some
 * designs compare them to find out which one is already in use.
 */
const inkPalettes: InkColors[] = [
  { paper: '#f3ead7', dark: '#1f2a37', main: '#c8402f', light: '#e9b872', accent: '#3f6f78' },
  { paper: '#efe9dc', dark: '#22313a', main: '#2f6690', light: '#a9cbd0', accent: '#e2703a' },
  { paper: '#f6efe2', dark: '#2d2424', main: '#e0a526', light: '#f2d38b', accent: '#b8452f' },
  { paper: '#eeeadf', dark: '#1e332d', main: '#3f7d5f', light: '#b9cfa5', accent: '#e58a6b' },
  { paper: '#f5e6dc', dark: '#33253f', main: '#d4627a', light: '#f0b9b0', accent: '#4f5d95' },
]

/**
 * `attributes` goes into the tag as it is, so it has to be complete SVG attributes, such as
 * `fill-opacity=".6"`.
 */
const drawShape = (pathData: string, fill: string, attributes = '') =>
  `<path d="${pathData}" fill="${fill}" ${attributes}/>`
/**
 * The width is in units of the surrounding group, so it scales along with `transformSvg`: a line
 * of 0.9 in a group of size 0.5 comes out 0.45 wide.
 */
const drawLine = (pathData: string, stroke: string, width = 1, attributes = '') =>
  `<path d="${pathData}" fill="none" stroke="${stroke}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${attributes}/>`
const drawCircle = (x: number, y: number, radius: number, fill: string, attributes = '') =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}" ${attributes}/>`
/**
 * SVG applies these from right to left: scale, then rotate, then move. The content therefore has
 * to be drawn around its own origin, which ends up at (x, y). A `mirrorFactor` of -1 flips only
 * the horizontal axis, before the rotation: at size 0.5, a point at (42, -12) first becomes (-21,
 * -6).
 */
const transformSvg = (x: number, y: number, angle: number, size: number, content: string, mirrorFactor = 1) =>
  `<g transform="translate(${x} ${y}) rotate(${angle}) scale(${size * mirrorFactor} ${size})">${content}</g>`

/**
 * Functions that draw the design of each theme as SVG of 100 × 120 units. Only the theme 水果 (fruit) uses `variation`,
 * which determines the kind of fruit.
 */
const designDrawerByTheme: Record<
  PrintTheme,
  (random: SeededRandom, inks: InkColors, variation: number) => string
> = {
  // The crane and the sun. The only random choice is the color of the sun.
  鹤与日(random, inks) {
    // Drawn around the origin, because the same markup is placed twice below. The wings come
    // first, so that the body covers the places where they join, and the neck and head follow on
    // top.
    const crane =
      drawShape(
        'M-4 2C-16 -10 -32 -14 -46 -10C-38 -7 -34 -4 -32 -1C-38 -1 -42 2 -44 5C-36 4 -30 5 -26 7C-30 9 -32 12 -32 14C-22 10 -12 10 -4 9Z',
        inks.paper,
      ) +
      drawShape(
        'M4 0C12 -16 26 -26 42 -28C36 -22 34 -18 34 -14C40 -16 44 -14 46 -12C38 -10 34 -6 30 -2C34 -2 36 0 38 2C26 4 14 8 6 10Z',
        inks.paper,
      ) +
      drawShape(
        'M-46 -10C-38 -14 -26 -12 -18 -7L-22 -6C-30 -10 -38 -11 -46 -10ZM42 -28C34 -27 26 -22 20 -15L24 -16C30 -22 36 -26 42 -28Z',
        inks.dark,
      ) +
      drawShape('M-6 10C0 4 8 0 14 2C18 4 12 10 6 12C0 15 -4 14 -6 10Z', inks.paper) +
      drawLine('M10 4C18 2 20 -6 26 -12C28 -14 31 -14 33 -12', inks.paper, 2.6) +
      drawLine('M20 -4C22 -8 24 -11 27 -13', inks.dark, 1.5) +
      drawShape('M33 -14L42 -12L33 -10.5Z', inks.dark) +
      drawCircle(32, -13.4, 1.7, inks.main) +
      drawLine('M-4 12C-12 16 -20 17 -30 17M-3 13C-11 18 -18 20 -27 21', inks.dark, 0.9)
    const sunColor = random.pick([inks.main, inks.accent])
    // Each band starts 7 units further right than the one above it, at -5, 2, 9 and 16, and runs
    // to 108, where the clip path of the sheet cuts it off at 100. Light and paper ink alternate.
    const mist = [76, 86, 96, 106]
      .map((y, i) =>
        drawLine(
          `M${-5 + i * 7} ${y}C20 ${y - 6} 34 ${y + 5} 52 ${y}S84 ${y - 6} 108 ${y + 1}`,
          i % 2 ? inks.paper : inks.light,
          3.4,
        ),
      )
      .join('')
    // The mist lies over the sun and the ground but behind both cranes. The second crane is
    // smaller and mirrored, so it faces the first one's opposite way.
    return (
      drawShape('M0 0H100V120H0Z', inks.dark) +
      drawCircle(50, 44, 29, sunColor) +
      drawShape('M0 92C18 80 30 96 48 86C66 76 80 92 100 80V120H0Z', inks.accent) +
      mist +
      transformSvg(46, 50, -8, 0.86, crane) +
      transformSvg(68, 84, 6, 0.5, crane, -1)
    )
  },
  // The cat in front of a window. The wall can take one of three inks, so the parts that could
  // share its color choose another one when needed.
  猫(random, inks) {
    const wallColor = random.pick([inks.main, inks.accent, inks.light])
    const body = drawShape(
      'M24 112C16 84 22 62 36 54C32 46 30 36 30 26L41 34C46 32 54 32 59 34L70 26C70 36 68 46 64 54C80 64 84 86 78 112Z',
      inks.dark,
    )
    const face =
      drawLine('M38 43C40 46 44 46 46 43M54 43C56 46 60 46 62 43', inks.light, 1.5) +
      drawShape('M48 48H52L50 50.5Z', inks.main) +
      drawLine(
        'M50 50.5V53M50 53C48 55 46 55 45 54M50 53C52 55 54 55 55 54M36 50L24 48M36 52L25 54M64 50L76 48M64 52L75 54',
        inks.light,
        0.7,
      )
    // Accent is the usual color, but if the wall already has it, the stripes switch to light.
    const stripes = drawLine(
      'M34 74C40 78 44 78 48 76M32 84C38 88 44 89 49 87M66 74C60 78 56 78 52 76M68 84C62 88 56 89 51 87',
      inks.accent === wallColor ? inks.light : inks.accent,
      2.2,
    )
    const tail = drawLine('M76 106C92 108 96 92 88 84C84 80 80 84 82 88', inks.dark, 6)
    // The tail comes before the body, so that the body hides its root. The window bars reuse the
    // wall color, and the sun changes from main to accent when the wall is main. The light strip
    // at the bottom comes last and covers the lower edge of the cat at 112.
    return (
      drawShape('M0 0H100V120H0Z', wallColor) +
      drawShape('M10 10H90V76H10Z', inks.paper) +
      drawCircle(72, 28, 10, inks.main === wallColor ? inks.accent : inks.main) +
      drawLine('M50 10V76M10 42H90', wallColor, 2) +
      drawShape('M0 104H100V120H0Z', inks.paper) +
      tail +
      body +
      face +
      stripes +
      drawShape('M0 112H100V120H0Z', inks.light)
    )
  },
  // The mountains, painted from the farthest range to the nearest.
  群山(random, inks) {
    const tones = [inks.light, inks.main, inks.accent, inks.dark]
    const hills = tones
      .map((tone, i) => {
        // The ranges have their base heights at 50, 67, 84 and 101. Each shape continues down to
        // 122, so there is no gap between ranges, and the next one covers its lower part.
        const y = 50 + i * 17
        // The intervals of the two peaks don't overlap, so the left peak stays left of the right
        // one and the valley at their midpoint lies between them.
        const leftPeak = random.between(14, 40)
        const rightPeak = random.between(58, 88)
        // Six arcs below the left peak. Each starts 5 units lower and is 3 units narrower than the
        // previous one, so the width shrinks from 25 to 10 units.
        const lines = Array.from({ length: 6 }, (_, index) =>
          drawLine(
            `M${leftPeak - 12 + index * 1.5} ${y + 6 + index * 5}Q${leftPeak} ${y - 16 + index * 5.4} ${leftPeak + 13 - index * 1.5} ${y + 6 + index * 5}`,
            inks.paper,
            0.6,
            'stroke-opacity=".65"',
          ),
        ).join('')
        // The arcs belong to the markup of their own range, so that a nearer range can cover them
        // too.
        return (
          drawShape(
            `M-2 ${y + 12}C${leftPeak - 16} ${y + 10} ${leftPeak - 8} ${y - 22} ${leftPeak} ${y - 22}S${leftPeak + 14} ${y + 4} ${(leftPeak + rightPeak) / 2} ${y + 4}S${rightPeak - 8} ${y - 14} ${rightPeak} ${y - 14}S${rightPeak + 10} ${y + 8} 102 ${y + 6}V122H-2Z`,
            tone,
          ) + lines
        )
      })
      .join('')
    // The position of the sun is drawn after the eight peak positions, although the sun is painted
    // behind the hills.
    return (
      drawShape('M0 0H100V120H0Z', inks.paper) +
      drawCircle(random.between(30, 70), 30, 13, inks.main) +
      hills +
      drawLine('M12 22h16M20 27h18M66 16h20', inks.accent, 1)
    )
  },
  // The wave. The foam and the lines are computed from the index alone, and only the color of the
  // sun is random.
  浪(random, inks) {
    // Pairs of foam dots along two ellipses around (62, 50). The angle runs from 2.5 to 5.38
    // radians, which, with y pointing down, leads from the lower left over the top to the upper
    // right: the first outer dot is near (43, 63), the last near (77, 33). The outer dots shrink
    // from 4.3 to 2.7 on the way.
    const waveCrest = Array.from({ length: 9 }, (_, i) => {
      const crestAngle = 2.5 + i * 0.36
      return (
        drawCircle(
          62 + Math.cos(crestAngle) * 24,
          50 + Math.sin(crestAngle) * 22,
          4.3 - i * 0.2,
          inks.paper,
        ) + drawCircle(62 + Math.cos(crestAngle) * 18, 50 + Math.sin(crestAngle) * 16, 2.2, inks.paper)
      )
    }).join('')
    // The lines follow the back of the wave up to the crest. Start and end points both shift with
    // the index, from (-4, 118) to (60, 30) for the first line and from (20, 106) to (64.8, 55.6)
    // for the last.
    const lines = Array.from({ length: 9 }, (_, i) =>
      drawLine(
        `M${-4 + i * 3} ${118 - i * 1.5}C${18 + i * 2} ${92 - i * 3} ${20 + i * 2} ${40 + i * 2.5} ${60 + i * 0.6} ${30 + i * 3.2}`,
        i % 2 ? inks.light : inks.paper,
        1.7,
      ),
    ).join('')
    const sunColor = random.pick([inks.main, inks.accent])
    // The mountain and its snow cap come before the wave, so they stay in the distance. The lines
    // and the foam have to follow the dark wave, which would otherwise cover them.
    return (
      drawShape('M0 0H100V120H0Z', inks.light) +
      drawCircle(76, 27, 12, sunColor === inks.light ? inks.main : sunColor) +
      drawShape('M70 92L84 68L98 92Z', inks.dark) +
      drawShape('M80 75L84 68L88 75L86 78L84 75L82 78Z', inks.paper) +
      drawShape(
        'M-2 122V96C10 60 22 20 62 22C84 24 92 42 82 56C80 44 70 40 60 46C46 54 50 84 78 92C90 96 98 94 104 90V122Z',
        inks.dark,
      ) +
      lines +
      waveCrest +
      drawLine('M0 112C16 104 28 116 46 110S82 102 102 112', inks.paper, 2.4) +
      drawLine('M0 104C14 98 26 106 40 102', inks.light, 2)
    )
  },
  // The koi in a pond, seen from above.
  锦鲤(random, inks) {
    // Draws a fish around the origin with its head up, from -34 at the head to 52 at the tail. The
    // ten scales are arranged in rows of three: index 4 is in the middle of the second row at (0,
    // -1), and index 9 starts a fourth row.
    const drawKoi = (bodyColor: string, spotColor: string) =>
      drawShape(
        'M0 -34C11 -30 13 -10 9 8C7 18 4 26 2 32C8 36 14 44 15 52C8 50 3 46 0 42C-3 46 -8 50 -15 52C-14 44 -8 36 -2 32C-4 26 -7 18 -9 8C-13 -10 -11 -30 0 -34Z',
        bodyColor,
      ) +
      drawShape(
        'M9 -12C18 -14 24 -8 26 0C18 0 12 -2 9 -6ZM-9 -12C-18 -14 -24 -8 -26 0C-18 0 -12 -2 -9 -6Z',
        bodyColor,
        'fill-opacity=".9"',
      ) +
      drawShape(
        'M-7 -24C-2 -30 6 -28 7 -20C8 -12 -2 -10 -6 -15ZM1 -4C8 -6 9 4 5 10C0 12 -4 2 1 -4ZM-6 12C-2 10 2 18 0 24C-4 24 -7 16 -6 12Z',
        spotColor,
      ) +
      drawCircle(-6, -26, 1.3, inks.dark) +
      drawCircle(6, -26, 1.3, inks.dark) +
      drawLine(
        'M12 -8L22 -2M12 -10L20 -6M-12 -8L-22 -2M-12 -10L-20 -6M0 44L4 48M0 44L-4 48',
        spotColor,
        0.7,
      ) +
      Array.from({ length: 10 }, (_, i) =>
        drawLine(
          `M${-4 + (i % 3) * 4} ${-8 + Math.floor(i / 3) * 7}q2 2.4 4 0`,
          inks.dark,
          0.5,
          'stroke-opacity=".5"',
        ),
      ).join('')
    // Each ripple takes x before y from the generator, then draws three arcs with that center. The
    // arcs go over the top, so only the upper half of each ring is visible.
    const ripples = Array.from({ length: 5 }, () => {
      const x = random.between(8, 92)
      const y = random.between(10, 110)
      return [4, 8, 12]
        .map((radius) =>
          drawLine(`M${x - radius} ${y}A${radius} ${radius * 0.8} 0 0 1 ${x + radius} ${y}`, inks.light, 0.7),
        )
        .join('')
    }).join('')
    // The outline goes from the center to the edge, the long way around clockwise, and back to the
    // center. This leaves out a wedge at the upper right, the notch of the leaf. All lengths are
    // multiples of the radius, so the pad keeps its form at each size.
    const drawLilyPad = (x: number, y: number, radius: number) =>
      drawShape(
        `M${x} ${y}L${x + radius} ${y - radius * 0.3}A${radius} ${radius} 0 1 1 ${x + radius * 0.6} ${y - radius * 0.8}Z`,
        inks.accent,
      ) +
      drawLine(
        `M${x} ${y}L${x - radius * 0.8} ${y}M${x} ${y}L${x - radius * 0.4} ${y + radius * 0.7}M${x} ${y}L${x - radius * 0.3} ${y - radius * 0.75}M${x} ${y}L${x + radius * 0.5} ${y + radius * 0.6}`,
        inks.paper,
        0.7,
      )
    // The two fish swap body and spot color. The second is rotated by 155 degrees, so it swims
    // nearly the other way. The pads float above fish and ripples because they come last.
    return (
      drawShape('M0 0H100V120H0Z', inks.dark) +
      ripples +
      transformSvg(37, 50, -22, 0.98, drawKoi(inks.paper, inks.main)) +
      transformSvg(68, 76, 155, 0.88, drawKoi(inks.main, inks.paper)) +
      drawLilyPad(80, 22, 13) +
      drawLilyPad(14, 102, 15) +
      drawLilyPad(92, 108, 8)
    )
  },
  // A potted monstera in front of a wall with a picture.
  龟背竹(random, inks) {
    const wallColor = random.pick([inks.light, inks.paper])
    // Reads `wallColor` from the enclosing function, so the wall has to be chosen before a leaf is
    // drawn.
    const drawLeaf = (leafColor: string) => {
      // the notches have the color of the wall, so that they look like openings
      const notches = [-26, -14, -2, 10]
        .map(
          (y) =>
            drawShape(`M9 ${y + 2}L40 ${y - 9}L40 ${y - 3}Z`, wallColor) +
            drawShape(`M-9 ${y + 2}L-40 ${y - 9}L-40 ${y - 3}Z`, wallColor),
        )
        .join('')
      // The notches extend past the outline to 40 units, so they cut through the edge of the leaf,
      // and have to be painted after it.
      return (
        drawShape(
          'M0 30C-24 28 -34 4 -28 -16C-22 -34 -8 -38 0 -32C8 -38 22 -34 28 -16C34 4 24 28 0 30Z',
          leafColor,
        ) +
        notches +
        drawLine(
          'M0 32V-30M0 22L24 10M0 22L-24 10M0 10L27 -3M0 10L-27 -3M0 -2L26 -15M0 -2L-26 -15M0 -14L18 -27M0 -14L-18 -27',
          wallColor,
          1,
        )
      )
    }
    // The stems share the starting point (50, 92). The leaves cover their upper ends, and the pot,
    // painted later, hides the point where they meet.
    return (
      drawShape('M0 0H100V120H0Z', wallColor) +
      drawShape('M58 8H92V52H58Z', inks.main) +
      drawCircle(80, 22, 7, inks.paper) +
      drawLine(
        'M50 92C50 70 44 56 34 44M50 92C52 66 60 52 72 46M50 92C50 74 48 66 50 58M50 92C44 82 28 78 20 78M50 92C56 84 74 80 82 80',
        inks.dark,
        1.6,
      ) +
      transformSvg(30, 34, -32, 0.72, drawLeaf(inks.accent)) +
      transformSvg(74, 42, 34, 0.66, drawLeaf(inks.dark)) +
      transformSvg(51, 50, 4, 0.6, drawLeaf(inks.accent)) +
      transformSvg(17, 74, -72, 0.5, drawLeaf(inks.dark)) +
      transformSvg(85, 76, 70, 0.5, drawLeaf(inks.accent)) +
      drawShape('M36 90H64L60 114H40Z', inks.main) +
      drawShape('M34 86H66V92H34Z', inks.dark) +
      drawShape('M0 114H100V120H0Z', inks.dark)
    )
  },
  // The rabbit in front of the moon, below a flowering branch.
  月兔(random, inks) {
    const rabbit =
      drawShape(
        'M-4 -26C-10 -44 -8 -54 -3 -54C1 -52 1 -38 1 -28ZM5 -27C5 -42 9 -54 14 -52C18 -48 13 -34 10 -24Z',
        inks.paper,
      ) +
      drawShape('M-3 -30C-6 -42 -5 -49 -3 -49C-1 -47 -1 -38 -1 -30Z', inks.main, 'fill-opacity=".6"') +
      drawShape(
        'M-10 -16C-10 -26 2 -30 10 -25C17 -21 17 -10 10 -6C24 0 30 16 24 28H-14C-22 16 -16 2 -6 -5C-9 -8 -10 -12 -10 -16Z',
        inks.paper,
      ) +
      drawCircle(-3, -17, 1.6, inks.dark) +
      drawShape('M-10 -13L-7 -14L-8 -11Z', inks.main) +
      drawCircle(25, 22, 5.5, inks.paper) +
      drawLine('M8 28C2 24 4 14 12 12M-12 28C-12 22 -6 20 -2 24', inks.dark, 0.9)
    // One petal repeated every 72 degrees, which closes the circle after five.
    const flower =
      [0, 72, 144, 216, 288]
        .map((angle) =>
          transformSvg(0, 0, angle, 1, drawShape('M0 0C-2.4 -2 -2 -5 0 -5C2 -5 2.4 -2 0 0Z', inks.light)),
        )
        .join('') + drawCircle(0, 0, 0.9, inks.main)
    // A flower looks the same after a turn of 72 degrees, so random angles up to 72 cover each
    // orientation it can have. The leaves have fixed places, and their angle comes from x, for
    // example 210 degrees at 70, which varies them without using the generator.
    const branch =
      drawLine('M102 6C84 10 76 20 62 22M84 12C80 22 82 28 76 34M94 8C94 18 98 22 96 30', inks.accent, 1.8) +
      Array.from({ length: 16 }, () =>
        transformSvg(
          random.between(60, 98),
          random.between(4, 36),
          random.integer(0, 72),
          random.between(0.7, 1.2),
          flower,
        ),
      ).join('') +
      [
        [70, 18],
        [80, 26],
        [90, 14],
        [96, 24],
        [76, 32],
      ]
        .map(([x, y]) =>
          transformSvg(x, y, x * 3, 1, drawShape('M0 0C4 -4 10 -3 12 0C9 3 4 3 0 0Z', inks.accent)),
        )
        .join('')
    // The translucent disc is 4 units smaller than the moon, which leaves a lighter rim. The stars
    // take their random positions here, after the flowers have taken theirs in `branch`.
    return (
      drawShape('M0 0H100V120H0Z', inks.dark) +
      drawCircle(48, 58, 37, inks.light) +
      drawCircle(48, 58, 33, inks.main, 'fill-opacity=".28"') +
      transformSvg(46, 72, 0, 0.86, rabbit) +
      branch +
      [88, 97, 106]
        .map((y, i) =>
          drawLine(
            `M${-6 + i * 6} ${y}C14 ${y - 6} 24 ${y + 5} 40 ${y}S72 ${y - 7} 106 ${y + 1}`,
            i % 2 ? inks.light : inks.paper,
            3,
          ),
        )
        .join('') +
      Array.from({ length: 14 }, () =>
        drawCircle(random.between(4, 96), random.between(4, 50), 0.5, inks.paper),
      ).join('')
    )
  },
  // Fruit of one of three kinds. This drawer takes nothing from the generator, so the edition
  // number in `drawPrint` is the first value drawn for this theme.
  水果(_, inks, variation) {
    // A variation of 4, for example, gives 1, the watermelon. Whatever is neither 0 nor 1 ends at
    // the citrus slices.
    const fruitIndex = variation % 3
    if (fruitIndex === 0) {
      const fruit =
        drawShape(
          'M0 -14C14 -18 24 -8 22 4C20 18 8 22 0 20C-8 22 -20 18 -22 4C-24 -8 -14 -18 0 -14Z',
          inks.main,
        ) +
        drawShape(
          'M0 -12C-4 -18 -12 -18 -14 -14C-8 -14 -6 -10 0 -12C6 -10 8 -14 14 -14C12 -18 4 -18 0 -12Z',
          inks.accent,
        ) +
        drawLine('M0 -13V-20', inks.dark, 2) +
        drawLine('M-14 0C-14 8 -10 13 -5 15', inks.paper, 1.8)
      // The twigs come before the fruit, so that the stems overlap their ends: the stem of the
      // first fruit reaches up to 52 - 20 × 0.96 = 32.8, just above the end of its twig at 34.
      return (
        drawShape('M0 0H100V120H0Z', inks.light) +
        drawShape('M0 70H100V120H0Z', inks.paper) +
        drawLine('M10 0C30 20 64 12 78 46', inks.dark, 3) +
        drawLine('M40 12C44 22 40 28 42 34', inks.dark, 2) +
        transformSvg(42, 52, 0, 0.96, fruit) +
        transformSvg(76, 66, 8, 0.8, fruit) +
        transformSvg(32, 94, -6, 0.9, fruit) +
        transformSvg(70, 100, 4, 0.7, fruit)
      )
    }
    if (fruitIndex === 1) {
      // Rows of six, with each row shifted 6 units to the right of the one above. Index 7 is the
      // second seed of the second row: x is 16 + 12 + 6 = 34 and y is 40 + 13 = 53.
      const seeds = Array.from({ length: 17 }, (_, i) =>
        transformSvg(
          16 + (i % 6) * 12 + (i > 5 ? 6 : 0) + (i > 11 ? 6 : 0),
          40 + Math.floor(i / 6) * 13,
          0,
          1,
          drawShape('M0 -2.6C2 0 1.4 2.4 0 2.4C-1.4 2.4 -2 0 0 -2.6Z', inks.dark),
        ),
      ).join('')
      // Three half discs around (50, 30) with radii of 48, 44 and 40, painted from large to small,
      // so that each leaves a rim of 4 units of the previous one. The seeds have to come after the
      // flesh.
      return (
        drawShape('M0 0H100V120H0Z', inks.light) +
        drawShape('M2 30H98A48 48 0 0 1 2 30Z', inks.accent) +
        drawShape('M6 30H94A44 44 0 0 1 6 30Z', inks.paper) +
        drawShape('M10 30H90A40 40 0 0 1 10 30Z', inks.main) +
        seeds +
        drawShape('M34 112L50 84L66 112Z', inks.main) +
        drawShape('M32 112H68V117H32Z', inks.accent) +
        drawLine('M50 94v2M45 104v2M55 104v2', inks.dark, 1.6)
      )
    }
    // Eight segments at steps of 45 degrees fill the circle. The paper disc below them shows
    // through as the pith.
    const slice =
      drawCircle(0, 0, 20, inks.main) +
      drawCircle(0, 0, 17.5, inks.paper) +
      Array.from({ length: 8 }, (_, i) =>
        transformSvg(
          0,
          0,
          i * 45,
          1,
          drawShape('M-1 -2.4L-5.4 -13C-3 -16.4 3 -16.4 5.4 -13L1 -2.4Z', inks.main),
        ),
      ).join('')
    // The slices alternate between two sizes and turn 17 degrees further each time, so that the
    // repeated shape looks less uniform.
    return (
      drawShape('M0 0H100V120H0Z', inks.accent) +
      [
        [24, 24],
        [74, 30],
        [28, 72],
        [78, 80],
        [48, 112],
      ]
        .map(([x, y], i) => transformSvg(x, y, i * 17, i % 2 ? 0.82 : 1.08, slice))
        .join('') +
      [
        [50, 50],
        [6, 48],
        [98, 54],
        [52, 84],
        [50, 4],
      ]
        .map(([x, y], i) =>
          transformSvg(
            x,
            y,
            i * 70,
            1.3,
            drawShape('M-8 0C-4 -6 6 -6 9 0C5 5 -4 5 -8 0Z', inks.dark) +
              drawLine('M-7 0H8', inks.paper, 0.5),
          ),
        )
        .join('')
    )
  },
  // The town, with four rows of houses from back to front.
  城(random, inks) {
    const houseRows = [0, 1, 2, 3].map((row) => {
      const houses: string[] = []
      // A row starts 10 to 20 units left of the design. The first house is at least 20 wide, so
      // the row covers the left edge for each random value.
      let houseX = -10 - random.between(0, 10)
      while (houseX < 102) {
        // The minimum of 20 also matters for the stepped gable, whose top is `width - 17` wide: 3
        // units for the narrowest house, while a width below 17 would make the outline fold back.
        const width = random.between(20, 32)
        // Rows are 20 units apart and walls are 40 high, so even with the random shift of up to 4
        // the next row covers the foot of the houses.
        const y = 46 + row * 20 + random.between(-4, 4)
        const wallColor = row % 2 ? inks.paper : '#fbf6ea'
        const hasGable = random.chance(0.4)
        houses.push(
          drawShape(`M${houseX} ${y}h${width}v40h${-width}Z`, wallColor),
          hasGable
            ? drawShape(`M${houseX - 1.5} ${y}h5v-4h5v-4h${width - 17}v4h5v4h5v2.6h${-width - 3}Z`, inks.dark)
            : drawShape(
                `M${houseX - 2} ${y + 1}L${houseX + 3} ${y - 7}H${houseX + width - 3}L${houseX + width + 2} ${y + 1}Z`,
                row === 2 ? inks.accent : inks.dark,
              ),
        )
        // The windows start at 20% and 60% of the width. The color is drawn only if there is a
        // window, so the number of random values per house varies, and changing the chance of a
        // window also alters the houses after it.
        for (let i = 0; i < 2; i++)
          if (random.chance(0.8))
            houses.push(
              drawShape(
                `M${houseX + width * (0.2 + i * 0.4)} ${y + 6}h5v6h-5Z`,
                random.chance(0.4) ? inks.main : inks.dark,
              ),
            )
        // The next house begins where this one ends, which avoids gaps and lets the loop end.
        houseX += width
      }
      return houses.join('')
    })
    return (
      drawShape('M0 0H100V120H0Z', inks.light) +
      drawCircle(74, 20, 9, inks.main) +
      drawShape('M-2 44C14 24 28 28 40 36C58 20 78 26 102 42V60H-2Z', inks.accent) +
      houseRows.join('') +
      drawLine('M8 14h14M14 18h16', inks.paper, 1.4)
    )
  },
  // The tiger. The fur is main or light, and the cheeks depend on that choice.
  虎(random, inks) {
    const furColor = random.pick([inks.main, inks.light])
    const stripe = drawLine(
      'M30 78C36 82 40 82 44 80M28 88C36 93 42 92 46 90M70 78C64 82 60 82 56 80M72 88C64 93 58 92 54 90',
      inks.dark,
      3,
    )
    // The ears come before the head, so that the head covers their lower part. Each eye is a stack
    // of a paper disc, a pupil and a small highlight. The cheeks use accent when the fur is main,
    // since they would otherwise vanish into it.
    return (
      drawShape('M0 0H100V120H0Z', inks.accent) +
      drawCircle(50, 50, 45, inks.paper, 'fill-opacity=".16"') +
      drawShape('M20 120C14 92 24 70 50 70C76 70 86 92 80 120Z', furColor) +
      stripe +
      drawCircle(24, 26, 11, furColor) +
      drawCircle(76, 26, 11, furColor) +
      drawCircle(24, 26, 5.6, inks.paper) +
      drawCircle(76, 26, 5.6, inks.paper) +
      drawShape('M50 16C78 16 86 34 84 50C82 68 66 78 50 78C34 78 18 68 16 50C14 34 22 16 50 16Z', furColor) +
      drawShape(
        'M50 52C62 52 70 58 68 66C66 74 58 76 50 76C42 76 34 74 32 66C30 58 38 52 50 52Z',
        inks.paper,
      ) +
      drawCircle(35, 45, 7.4, inks.paper) +
      drawCircle(65, 45, 7.4, inks.paper) +
      drawCircle(36, 45, 4.6, inks.dark) +
      drawCircle(64, 45, 4.6, inks.dark) +
      drawCircle(37.6, 43.4, 1.3, inks.paper) +
      drawCircle(65.6, 43.4, 1.3, inks.paper) +
      drawShape('M44 55H56L50 62Z', inks.dark) +
      drawLine('M50 62V67M50 67C46 71 42 70 40 67M50 67C54 71 58 70 60 67', inks.dark, 1.5) +
      drawLine('M42 22H58M43 27H57M44 32H56M50 22V36', inks.dark, 2.6) +
      drawLine('M18 44L27 47M17 52L26 53M82 44L73 47M83 52L74 53', inks.dark, 2.6) +
      drawCircle(24, 62, 4.4, inks.main === furColor ? inks.accent : inks.main, 'fill-opacity=".7"') +
      drawCircle(76, 62, 4.4, inks.main === furColor ? inks.accent : inks.main, 'fill-opacity=".7"')
    )
  },
}

/**
 * Needs a whole number of pixels for `width`, because it is used to compute array positions, and a
 * seed that is a whole number from 0 up, because a negative one can lead to a palette index that
 * doesn't exist.
 */
export async function drawPrint(seed: number, width: number): Promise<Picture> {
  const { theme, title, variation, edition } = getPrintSubject(seed)
  const random = new SeededRandom(`print-${seed}`)
  // The palette moves on by two extra places after every ten seeds. Without this, seeds 0 and 10
  // would share a palette, since 10 is a multiple of the five palettes; with it, seed 10 gives (10
  // + 2) % 5 = 2.
  const inks = inkPalettes[(seed + Math.floor(seed / 10) * 2) % inkPalettes.length]
  // Matches the 120 × 150 view box, so the sheet isn't distorted: a width of 400 gives a height of
  // 500.
  const height = Math.round(width * 1.25)
  // Has to run before the edition number is drawn, because both use the same generator.
  const design = designDrawerByTheme[theme](random, inks, variation)
  const editionNumber = `${random.integer(3, 60)}/${edition}`
  // the sheet is 120 × 150 units, and the design starts at (10, 10)
  const pencilMarks = `<g fill="#55504a" fill-opacity=".75" stroke="none">${[...title].map((character, i) => drawCharacter(character, 'cursive', 54 + i * 3.6, 139, 4.4)).join('')}</g><g fill="#55504a" fill-opacity=".75" font-family="DejaVu Serif" font-style="italic" font-size="3.4"><text x="10.5" y="140">${editionNumber}</text></g><path d="M92 140c2 -5 3 -4 3 0c2 -3 3 -3 4 0c1 -4 3 -4 3 0c2 -2 4 -1 7 -2" stroke="#55504a" stroke-opacity=".8" stroke-width=".45" fill="none"/>`
  // The clip path cuts off what the designs draw beyond their block. The block leaves margins of
  // 10 units at the top and the sides, and 20 at the bottom, where the pencil marks are.
  const sheetSvg = `<defs><clipPath id="block"><path d="M0 0H100V120H0Z"/></clipPath></defs><rect width="120" height="150" fill="#f4efe4"/><g transform="translate(10 10)" clip-path="url(#block)">${design}</g>${pencilMarks}`
  const pixels = await renderLayer(width, height, '0 0 120 150', sheetSvg)
  // Three bytes per pixel, whereas the rendered layer has four. The fourth can be dropped, because
  // the background rectangle fills the whole sheet.
  const printPixels = new Uint8Array(width * height * 3)
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const pixelIndex = row * width + column
      const x = column / width
      // Divided by the width like x, not by the height, so that the noise isn't stretched. It runs
      // to about 1.25, and the pattern stays the same at other resolutions.
      const y = row / width
      // woodblock prints show the grain of the wood, and have spots that got no ink
      const woodGrain = noise(x * 0.11 + y * 0.02, y * 0.93 + 0.2)
      // The weights add up to 0.32, so even the weakest spot keeps about two thirds of its ink.
      // The first part makes patches, the second follows the grain.
      const missingInk =
        smoothstep(0.66, 0.95, noise(x * 0.97 + y * 0.31, y * 0.93 - x * 0.29)) * 0.2 +
        smoothstep(0.6, 0.9, woodGrain) * 0.12
      // Brightens or darkens the three channels by the same small factor, so the hue stays the
      // same. It applies to the bare paper too.
      const paperTexture = 0.985 + 0.03 * noise(x * 3, y * 3)
      for (let i = 0; i < 3; i++) {
        const channelValue = pixels[pixelIndex * 4 + i]
        // The same color as the background `#f4efe4` of the sheet, and the two have to change
        // together. On bare paper the difference below is then zero, so missing ink leaves the
        // margins alone.
        const paper = [244, 239, 228][i]
        // Moves the channel toward the paper color: 44 with a paper value of 244 and 0.3 missing
        // ink becomes 104. The clamp is needed because the texture factor can exceed 1 and a
        // `Uint8Array` wraps around, so 258 would be stored as 2.
        printPixels[pixelIndex * 3 + i] = clamp(
          (channelValue + (paper - channelValue) * missingInk) * paperTexture,
          0,
          255,
        )
      }
    }
  }
  return { width, height, data: printPixels }
}
