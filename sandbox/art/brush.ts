import type { Chance } from './random'

/** Things drawn with a loaded brush, in white on black: brightness is the amount of ink. */

export type Point = [x: number, y: number, width: number]

const n = (value: number) => value.toFixed(2)

/** One stroke as an outline whose width follows the pressure of the hand. */
export function stroke(points: Point[], ink = 0.9): string {
  const left: string[] = []
  const right: string[] = []
  points.forEach(([x, y, width], at) => {
    const [ax, ay] = points[Math.max(0, at - 1)]
    const [bx, by] = points[Math.min(points.length - 1, at + 1)]
    const long = Math.hypot(bx - ax, by - ay) || 1
    const dx = ((by - ay) / long) * width * 0.5
    const dy = (-(bx - ax) / long) * width * 0.5
    left.push(`${n(x + dx)} ${n(y + dy)}`)
    right.unshift(`${n(x - dx)} ${n(y - dy)}`)
  })
  return `<path d="M${left.join('L')}L${right.join('L')}Z" fill="#fff" fill-opacity="${n(ink)}"/>`
}

/** A line that wanders as a living branch does. */
export function wander(
  chance: Chance,
  x: number,
  y: number,
  turn: number,
  long: number,
  from: number,
  to: number,
  sway = 0.35,
): Point[] {
  const points: Point[] = []
  const steps = Math.max(5, Math.round(long / (from * 0.8 + 2)))
  let bend = 0
  for (let at = 0; at <= steps; at++) {
    const part = at / steps
    points.push([x, y, (from + (to - from) * part) * chance.between(0.82, 1.18)])
    bend = bend * 0.7 + chance.between(-sway, sway) * 0.6
    x += Math.cos(turn + bend) * (long / steps)
    y += Math.sin(turn + bend) * (long / steps)
  }
  return points
}

const group = (x: number, y: number, turn: number, size: number, inner: string) =>
  `<g transform="translate(${n(x)} ${n(y)}) rotate(${n(turn)}) scale(${n(size)})">${inner}</g>`

function needles(chance: Chance, size: number, ink: number): string {
  const lines: string[] = []
  for (let i = 0; i < 17; i++) {
    const turn = Math.PI * (1.02 + (0.96 * i) / 16)
    const long = size * chance.between(0.8, 1.1)
    lines.push(`M0 0L${n(Math.cos(turn) * long)} ${n(Math.sin(turn) * long * 0.78)}`)
  }
  return (
    `<ellipse cy="${n(-size * 0.3)}" rx="${n(size * 0.85)}" ry="${n(size * 0.45)}" fill="#fff" fill-opacity="${n(ink * 0.3)}"/>` +
    `<path d="${lines.join('')}" stroke="#fff" stroke-opacity="${n(ink)}" stroke-width="${n(size * 0.055)}" fill="none"/>`
  )
}

/** A pine that leans; x, y is its root. */
export function pine(chance: Chance, x: number, y: number, high: number, ink = 0.9): string {
  const lean = chance.between(-0.3, 0.3)
  const trunk = wander(chance, x, y, -Math.PI / 2 + lean, high, high * 0.062, high * 0.02, 0.5)
  const parts = [stroke(trunk, ink * 0.9)]
  for (let i = 0; i < 9; i++) {
    const [bx, by] = trunk[Math.floor(trunk.length * (0.38 + 0.6 * (i / 9)))] ?? trunk[trunk.length - 1]
    const side = i % 2 ? 1 : -1
    const long = high * chance.between(0.16, 0.34) * (1.25 - i / 12)
    const branch = wander(
      chance,
      bx,
      by,
      side > 0 ? chance.between(-0.4, 0.2) : Math.PI + chance.between(-0.2, 0.4),
      long,
      high * 0.022,
      high * 0.008,
      0.5,
    )
    parts.push(stroke(branch, ink))
    for (const part of [0.45, 0.75, 1]) {
      const [nx, ny] = branch[Math.min(branch.length - 1, Math.floor(branch.length * part))]
      parts.push(
        group(
          nx,
          ny - high * 0.01,
          chance.between(-14, 14),
          1,
          needles(chance, high * chance.between(0.075, 0.105), ink * chance.between(0.75, 1)),
        ),
      )
    }
  }
  const [tx, ty] = trunk[trunk.length - 1]
  parts.push(group(tx, ty, 0, 1, needles(chance, high * 0.1, ink)))
  return parts.join('')
}

/** A leafless tree, or one whose leaves are dots: the colour of the dots is the caller's. */
export function tree(
  chance: Chance,
  x: number,
  y: number,
  high: number,
  ink = 0.85,
): { wood: string; tips: [number, number][] } {
  const parts: string[] = []
  const tips: [number, number][] = []
  const grow = (x: number, y: number, turn: number, long: number, wide: number, depth: number) => {
    const points = wander(chance, x, y, turn, long, wide, wide * 0.55, 0.45)
    parts.push(stroke(points, ink))
    const [ex, ey] = points[points.length - 1]
    if (!depth) return void tips.push([ex, ey])
    const forks = depth > 2 ? 3 : 2
    for (let i = 0; i < forks; i++) {
      const [fx, fy] = i ? points[Math.floor(points.length * chance.between(0.5, 0.95))] : [ex, ey]
      const spread = (i - (forks - 1) / 2) * chance.between(0.5, 0.9)
      grow(
        fx,
        fy,
        turn * 0.82 - (Math.PI / 2) * 0.18 + spread,
        long * chance.between(0.58, 0.78),
        wide * 0.56,
        depth - 1,
      )
    }
  }
  grow(x, y, -Math.PI / 2 + chance.between(-0.15, 0.15), high * 0.36, high * 0.045, 4)
  return { wood: parts.join(''), tips }
}

export function pavilion(x: number, y: number, size: number, ink = 0.9): string {
  const roof = 'M-20 -15C-12 -16 -5 -21 0 -29C5 -21 12 -16 20 -15L16 -12.5H-16Z'
  const post = (x: number) => `M${x} -12.5V0`
  return group(
    x,
    y,
    0,
    size / 40,
    `<path d="${roof}" fill="#fff" fill-opacity="${ink * 0.75}" stroke="#fff" stroke-opacity="${ink}" stroke-width="1"/><path d="${post(-12)}${post(-4.5)}${post(4.5)}${post(12)}M-15 0H15M-13 -4H-5M5 -4H13M0 -29V-32" stroke="#fff" stroke-opacity="${ink}" stroke-width="1.3" fill="none"/>`,
  )
}

export function boat(x: number, y: number, size: number, sail: boolean, ink = 0.9): string {
  const hull = '<path d="M-20 -3C-10 2.5 9 2.5 21 -5C16 4.5 -14 5.5 -20 -3Z" fill="#fff"/>'
  const man =
    '<path d="M6 -3C4.5 -8 6 -12 8.5 -12C11 -12 12 -8 11 -3.5ZM3.5 -12L8.5 -15.5L13.5 -12Z" fill="#fff"/><path d="M10 -9L27 -17M27 -17V1" stroke="#fff" stroke-width=".6"/>'
  const cloth =
    '<path d="M-2 -4V-40M-1 -39C9 -32 12 -18 9 -7L-1 -8Z" stroke="#fff" stroke-width="1" fill="#fff" fill-opacity=".3"/><path d="M-1 -32L6 -29M-1 -25L9 -22M-1 -17L10 -15" stroke="#fff" stroke-width=".7"/>'
  return group(x, y, 0, size / 40, `<g opacity="${ink}">${hull}${sail ? cloth : man}</g>`)
}

export const geese = (x: number, y: number, size: number, count: number) =>
  Array.from({ length: count }, (_, i) => {
    const gx = x + i * size * 1.5
    const gy = y + Math.abs(i - count / 3) * size * 0.7
    return `<path d="M${n(gx - size * 0.5)} ${n(gy - size * 0.2)}Q${n(gx - size * 0.2)} ${n(gy - size * 0.3)} ${n(gx)} ${n(gy)}Q${n(gx + size * 0.25)} ${n(gy - size * 0.35)} ${n(gx + size * 0.6)} ${n(gy - size * 0.15)}" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="${n(size * 0.1)}"/>`
  }).join('')

/** One bamboo leaf: pressed, then lifted to a point. */
function blade(x: number, y: number, turn: number, long: number, ink: number): string {
  const c = Math.cos(turn)
  const s = Math.sin(turn)
  const points: Point[] = [0, 0.08, 0.2, 0.38, 0.6, 0.8, 1].map((part, at) => {
    const droop = part * part * long * 0.1
    return [
      x + c * long * part,
      y + s * long * part + droop,
      long * [0.015, 0.06, 0.125, 0.15, 0.115, 0.06, 0.003][at],
    ]
  })
  return stroke(points, ink)
}

export function bamboo(
  chance: Chance,
  x: number,
  bottom: number,
  high: number,
  ink: number,
  wide: number,
): string {
  const parts: string[] = []
  const lean = chance.between(-0.1, 0.12)
  let y = bottom
  let cx = x
  for (let knot = 0; y > bottom - high && knot < 14; knot++) {
    const long = high * (0.07 + 0.075 * Math.sin(Math.min(1, knot / 6) * 1.8))
    const ex = cx + lean * long
    const ey = y - long
    parts.push(
      stroke(
        [
          [cx, y - wide * 0.25, wide * 1.12],
          [cx + lean * long * 0.12, y - long * 0.1, wide],
          [(cx + ex) / 2, (y + ey) / 2, wide * 0.94],
          [ex, ey + long * 0.06, wide],
          [ex, ey + wide * 0.12, wide * 1.14],
        ],
        ink * chance.between(0.6, 0.85),
      ),
    )
    parts.push(
      stroke(
        [
          [ex - wide * 0.62, ey + wide * 0.05, wide * 0.1],
          [ex, ey - wide * 0.1, wide * 0.2],
          [ex + wide * 0.62, ey + wide * 0.06, wide * 0.1],
        ],
        Math.min(1, ink * 1.25),
      ),
    )
    if (knot > 2) {
      const side = knot % 2 ? 1 : -1
      const twig = wander(
        chance,
        ex,
        ey,
        side > 0 ? chance.between(-1, -0.35) : Math.PI + chance.between(0.35, 1),
        high * chance.between(0.1, 0.2),
        wide * 0.22,
        wide * 0.1,
        0.25,
      )
      parts.push(stroke(twig, ink))
      for (const part of [0.5, 0.75, 1]) {
        const [lx, ly] = twig[Math.min(twig.length - 1, Math.floor(twig.length * part))]
        const count = chance.whole(3, 5)
        for (let i = 0; i < count; i++) {
          const turn = Math.PI * 0.5 + (i - (count - 1) / 2) * 0.42 - side * chance.between(0.2, 0.7)
          parts.push(blade(lx, ly, turn, high * chance.between(0.09, 0.17), ink * chance.between(0.75, 1.1)))
        }
      }
    }
    cx = ex
    y = ey
  }
  return parts.join('')
}

/** A plum branch with the places where blossoms open. */
export function plumBranch(
  chance: Chance,
  x: number,
  y: number,
  turn: number,
  long: number,
): { wood: string; blossoms: Point[] } {
  const parts: string[] = []
  const blossoms: Point[] = []
  const grow = (x: number, y: number, turn: number, long: number, wide: number, depth: number) => {
    const points = wander(chance, x, y, turn, long, wide, wide * 0.45, depth > 1 ? 0.75 : 0.3)
    parts.push(stroke(points, depth > 1 ? 0.85 : 0.95))
    for (let i = 0; i < (depth > 1 ? 3 : 5); i++) {
      const [bx, by] = points[Math.floor(points.length * chance.between(0.25, 0.999))]
      if (depth < 3)
        blossoms.push([
          bx + chance.between(-1, 1) * long * 0.05,
          by + chance.between(-1, 1) * long * 0.05,
          chance.between(0.7, 1.15),
        ])
    }
    if (!depth) return
    const forks = chance.whole(2, 3)
    for (let i = 0; i < forks; i++) {
      const [fx, fy] =
        points[Math.floor(points.length * (0.35 + (0.6 * (i + chance.next() * 0.6)) / forks))] ??
        points[points.length - 1]
      const side = (i + depth) % 2 ? 1 : -1
      grow(
        fx,
        fy,
        turn + side * chance.between(0.45, 1),
        long * chance.between(0.5, 0.72),
        wide * 0.5,
        depth - 1,
      )
    }
  }
  grow(x, y, turn, long, long * 0.075, 3)
  return { wood: parts.join(''), blossoms }
}
