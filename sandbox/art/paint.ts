/*
 * Rebuilds a picture from brush strokes, in passes from broad to fine. Two small copies of the
 * target, one sharp and one blurred, supply the colour, direction and amount of detail for each
 * stroke. Strokes go into the pixels and, at the same time, into a relief map of paint thickness,
 * which becomes light and shade once all passes are done.
 */
import { clamp, cloud, mix } from './noise'
import { blank, raw, type Picture } from './picture'
import type { Chance } from './random'

/** Paints a picture over in thick colour, broad brushes first, and lights the ridges that they leave. */
export async function paintOver(
  target: Picture,
  width: number,
  height: number,
  chance: Chance,
  brushes = [0.075, 0.036, 0.017],
  body = 1,
  /** How finely the painter looks at what is painted: points across. */
  tw = 240,
): Promise<Picture> {
  const th = Math.round((tw * height) / width)
  const [sharpSmall, softSmall] = await Promise.all([
    raw(target).resize(tw, th, { fit: 'fill' }).raw().toBuffer(),
    raw(target).resize(tw, th, { fit: 'fill' }).blur(3).raw().toBuffer(),
  ])
  const picture = blank(width, height)
  const { data } = picture
  const relief = new Float32Array(width * height)
  // A strongly blurred copy serves as the ground, so gaps between strokes show a matching colour.
  data.set(
    await raw(target)
      .resize(width, height, { fit: 'fill' })
      .blur(Math.max(1, width / 60))
      .raw()
      .toBuffer(),
  )
  // Clamping the position lets callers look 2 points past the border.
  const light = (from: Buffer, x: number, y: number) => {
    const at = (clamp(y, 0, th - 1) * tw + clamp(x, 0, tw - 1)) * 3
    return from[at] * 0.3 + from[at + 1] * 0.59 + from[at + 2] * 0.11
  }
  const hairs = Float32Array.from({ length: 1024 }, () => chance.next())

  // a brush finer than a point changes nothing
  const useful = brushes.filter((share, pass) => !pass || share * width > 0.8)
  useful.forEach((share, pass) => {
    const wide = share * width
    // The step is shorter than the brush is wide, so strokes of one pass overlap.
    const step = wide * (pass ? 0.8 : 0.7)
    const spots: [number, number][] = []
    for (let y = 0; y < height + step; y += step)
      for (let x = 0; x < width + step; x += step) spots.push([x, y])
    // Shuffles the grid, because strokes painted row by row would overlap in a visible order.
    for (let i = spots.length - 1; i > 0; i--) {
      const j = Math.floor(chance.next() * (i + 1))
      ;[spots[i], spots[j]] = [spots[j], spots[i]]
    }
    for (const [sx, sy] of spots) {
      const x = sx + chance.between(-0.5, 0.5) * step
      const y = sy + chance.between(-0.5, 0.5) * step
      const px = Math.floor(clamp((x / width) * tw, 0, tw - 1))
      const py = Math.floor(clamp((y / height) * th, 0, th - 1))
      const dx = light(softSmall, px + 2, py) - light(softSmall, px - 2, py)
      const dy = light(softSmall, px, py + 2) - light(softSmall, px, py - 2)
      const steep = Math.hypot(dx, dy)
      const from = pass === useful.length - 1 ? sharpSmall : softSmall
      const source = (py * tw + px) * 3
      // fine brushes only go where there is something to say
      if (pass) {
        const detail = Math.abs(light(sharpSmall, px, py) - light(softSmall, px, py)) + steep * 0.5
        // Pass 1 paints where detail reaches 5 and keeps about 16 percent of the other spots; pass
        // 2 needs 7.5 and keeps about 8 percent.
        if (detail < 2.5 + 2.5 * pass && chance.next() > 0.16 / pass) continue
      }
      const flow = (cloud((x / width) * 0.35, (y / width) * 0.35) - 0.5) * 2.4
      // The stroke runs at a right angle to the gradient, along the edge: dx 10 and dy 0 give a
      // quarter turn, so it follows a vertical edge. Where the gradient is weak, the flow sets the
      // direction.
      const turn = steep > 4 ? Math.atan2(dx, -dy) : flow
      const c = Math.cos(turn)
      const s = Math.sin(turn)
      // This is half the length of the stroke, as along runs from -1 to 1.
      const long = wide * chance.between(1.1, 1.9)
      const half = wide * 0.5
      const shift = chance.between(-9, 9) * body
      const warm = chance.between(-5, 5) * body
      const r = from[source] + shift + warm
      const g = from[source + 1] + shift
      const b = from[source + 2] + shift - warm
      const load = chance.between(0.5, 1)
      // A stroke reads up to 33 neighbouring hairs, so a start of at most 900 stays within the
      // 1024 entries.
      const first = chance.whole(0, 900)
      // Half the size of the box around the turned stroke, which limits the loops below.
      const reachX = Math.abs(c) * long + Math.abs(s) * half
      const reachY = Math.abs(s) * long + Math.abs(c) * half
      const y1 = Math.min(height - 1, Math.floor(y + reachY))
      const x1 = Math.min(width - 1, Math.floor(x + reachX))
      for (let row = Math.max(0, Math.ceil(y - reachY)); row <= y1; row++) {
        for (let column = Math.max(0, Math.ceil(x - reachX)); column <= x1; column++) {
          const ox = column - x
          const oy = row - y
          const along = (ox * c + oy * s) / long
          const across = (oy * c - ox * s) / half
          if (along < -1 || along > 1 || across < -1 || across > 1) continue
          const hair = hairs[first + Math.floor((across + 1) * 16)]
          // Hair and distance from the middle line use up part of the limit of 1, which makes the
          // ends ragged and rounded.
          const end = Math.abs(along) + across * across * 0.35 + hair * 0.32
          if (end > 1) continue
          const at = row * width + column
          const thick =
            load * (0.55 + 0.45 * hair) * (1 - end * end * end * 0.6) +
            0.25 * (Math.abs(across) > 0.8 ? 1 : 0)
          const tone = (hair - 0.5) * 13 * body
          // Fades the rim: an end of 0.93 gives a cover of 0.5.
          const cover = end > 0.86 ? (1 - end) / 0.14 : 1
          data[at * 3] = clamp(mix(data[at * 3], r + tone, cover), 0, 255)
          data[at * 3 + 1] = clamp(mix(data[at * 3 + 1], g + tone, cover), 0, 255)
          data[at * 3 + 2] = clamp(mix(data[at * 3 + 2], b + tone, cover), 0, 255)
          relief[at] = mix(relief[at], thick, cover)
        }
      }
    }
  })

  // Gives 1.5 for widths up to 500 and 1 for a width of 1000.
  const scale = Math.min(1, 500 / width) + 0.5
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const at = row * width + column
      // The first column compares with itself and so gets no slope.
      const left = relief[at - (column ? 1 : 0)]
      const above = relief[at - (row ? width : 0)]
      const weave = Math.sin((column / width) * 900) * Math.sin((row / width) * 900) * (1 - relief[at]) * 3
      // Paint that rises above its left and upper neighbours gets lighter, as if lit from the
      // upper left. With body 0 just the weave remains.
      const bright = clamp((relief[at] - left + relief[at] - above) * 24 * body * scale + weave, -26, 42)
      for (let i = 0; i < 3; i++) data[at * 3 + i] = clamp(data[at * 3 + i] + bright, 0, 255)
    }
  }
  return picture
}
