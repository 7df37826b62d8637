/**
 * Signed distance functions. They return the distance from the point x, y, z to the surface of a simple shape, which is
 * negative inside the shape. Complex models are combined from these shapes.
 */

export type Point3 = [x: number, y: number, z: number]

/** Distance to a rod with round ends, whose thickness may change from one end to the other. */
export function distanceToCapsule(
  x: number,
  y: number,
  z: number,
  start: Point3,
  end: Point3,
  startRadius: number,
  endRadius = startRadius,
): number {
  const axisX = end[0] - start[0]
  const axisY = end[1] - start[1]
  const axisZ = end[2] - start[2]
  const offsetX = x - start[0]
  const offsetY = y - start[1]
  const offsetZ = z - start[2]
  const axisFraction = Math.min(
    1,
    Math.max(
      0,
      (offsetX * axisX + offsetY * axisY + offsetZ * axisZ) / (axisX * axisX + axisY * axisY + axisZ * axisZ),
    ),
  )
  return (
    Math.sqrt(
      (offsetX - axisX * axisFraction) ** 2 +
        (offsetY - axisY * axisFraction) ** 2 +
        (offsetZ - axisZ * axisFraction) ** 2,
    ) -
    startRadius -
    (endRadius - startRadius) * axisFraction
  )
}

/** Distance to an upright ring that faces the viewer. */
export const distanceToTorus = (x: number, y: number, z: number, radius: number, thickness: number) => {
  const radialDistance = Math.sqrt(x * x + y * y) - radius
  return Math.sqrt(radialDistance * radialDistance + z * z) - thickness
}

/** Approximate distance to an ellipsoid. The exact distance would be slow to calculate. */
export function distanceToEllipsoid(
  x: number,
  y: number,
  z: number,
  radiusX: number,
  radiusY: number,
  radiusZ: number,
): number {
  const scaledLength = Math.sqrt((x / radiusX) ** 2 + (y / radiusY) ** 2 + (z / radiusZ) ** 2)
  const gradientLength = Math.sqrt(
    (x / (radiusX * radiusX)) ** 2 + (y / (radiusY * radiusY)) ** 2 + (z / (radiusZ * radiusZ)) ** 2,
  )
  return gradientLength < 1e-6
    ? -Math.min(radiusX, radiusY, radiusZ)
    : (scaledLength * (scaledLength - 1)) / gradientLength
}

/** Distance to a box with rounded edges, centered at the origin. */
export function distanceToBox(
  x: number,
  y: number,
  z: number,
  halfWidth: number,
  halfHeight: number,
  halfDepth: number,
  cornerRadius: number,
): number {
  const excessX = Math.abs(x) - halfWidth + cornerRadius
  const excessY = Math.abs(y) - halfHeight + cornerRadius
  const excessZ = Math.abs(z) - halfDepth + cornerRadius
  const outsideDistance = Math.sqrt(
    Math.max(excessX, 0) ** 2 + Math.max(excessY, 0) ** 2 + Math.max(excessZ, 0) ** 2,
  )
  return outsideDistance + Math.min(Math.max(excessX, excessY, excessZ), 0) - cornerRadius
}

/** Returns the distance to two shapes that are merged with a smooth transition, given the distance to each shape. */
export function smoothUnion(firstDistance: number, secondDistance: number, blendRadius: number): number {
  const overlap = Math.max(blendRadius - Math.abs(firstDistance - secondDistance), 0) / blendRadius
  return Math.min(firstDistance, secondDistance) - overlap * overlap * blendRadius * 0.25
}
