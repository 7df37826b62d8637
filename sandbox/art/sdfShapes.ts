/** Distances to simple bodies, to build legs, handles, toys and statues from. */

export type Spot = [x: number, y: number, z: number]

/** A rod with round ends that may grow thinner. */
export function rod(x: number, y: number, z: number, a: Spot, b: Spot, from: number, to = from): number {
  const bx = b[0] - a[0]
  const by = b[1] - a[1]
  const bz = b[2] - a[2]
  const px = x - a[0]
  const py = y - a[1]
  const pz = z - a[2]
  const along = Math.min(1, Math.max(0, (px * bx + py * by + pz * bz) / (bx * bx + by * by + bz * bz)))
  return (
    Math.sqrt((px - bx * along) ** 2 + (py - by * along) ** 2 + (pz - bz * along) ** 2) -
    from -
    (to - from) * along
  )
}

/** A ring that stands upright and faces the viewer. */
export const ring = (x: number, y: number, z: number, wide: number, thick: number) => {
  const away = Math.sqrt(x * x + y * y) - wide
  return Math.sqrt(away * away + z * z) - thick
}

export function ellipsoid(x: number, y: number, z: number, rx: number, ry: number, rz: number): number {
  const one = Math.sqrt((x / rx) ** 2 + (y / ry) ** 2 + (z / rz) ** 2)
  const two = Math.sqrt((x / (rx * rx)) ** 2 + (y / (ry * ry)) ** 2 + (z / (rz * rz)) ** 2)
  return two < 1e-6 ? -Math.min(rx, ry, rz) : (one * (one - 1)) / two
}

export function block(
  x: number,
  y: number,
  z: number,
  wide: number,
  high: number,
  deep: number,
  round: number,
): number {
  const qx = Math.abs(x) - wide + round
  const qy = Math.abs(y) - high + round
  const qz = Math.abs(z) - deep + round
  const out = Math.sqrt(Math.max(qx, 0) ** 2 + Math.max(qy, 0) ** 2 + Math.max(qz, 0) ** 2)
  return out + Math.min(Math.max(qx, qy, qz), 0) - round
}

/** Joins two bodies with a soft seam. */
export function join(a: number, b: number, soft: number): number {
  const near = Math.max(soft - Math.abs(a - b), 0) / soft
  return Math.min(a, b) - near * near * soft * 0.25
}
