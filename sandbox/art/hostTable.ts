/*
 * Builds the cover from back to front: an SVG shelf with jars and lamps, a slightly blurred
 * artwork hung on it, and three vessels rendered in 3D before that backdrop. The shelf and the
 * artwork are merged first, because `renderModel` takes them as one finished image of its own
 * size. The vessels are described by two functions, one for the distance to the nearest surface
 * and one for its colour. The seed picks shapes and glazes directly, and feeds the generator for
 * everything else.
 */
import { renderArtwork } from './styles'
import { noise, mix } from './noise'
import { createPicture, overlay, toSharp, createSvgDocument, type Picture } from './picture'
import { SeededRandom } from './random'
import { renderModel, createLatheBody, type Color, type Profile } from './studio'

/**
 * Each pair is a radius and a height, going up from the foot at height 0 to the rim.
 */
const vesselProfiles: Profile[] = [
  [
    [0.26, 0],
    [0.28, 0.06],
    [0.44, 0.5],
    [0.46, 0.72],
    [0.34, 0.9],
    [0.15, 0.97],
    [0.14, 1.04],
    [0.18, 1.08],
  ],
  [
    [0.24, 0],
    [0.23, 0.05],
    [0.42, 0.26],
    [0.4, 0.48],
    [0.2, 0.74],
    [0.13, 0.96],
    [0.22, 1.16],
  ],
  [
    [0.26, 0],
    [0.44, 0.16],
    [0.5, 0.36],
    [0.38, 0.56],
    [0.17, 0.64],
    [0.15, 0.92],
    [0.18, 0.98],
  ],
  [
    [0.2, 0],
    [0.21, 0.07],
    [0.36, 0.16],
    [0.46, 0.34],
    [0.5, 0.44],
  ],
  [
    [0.3, 0],
    [0.31, 0.03],
    [0.31, 0.5],
    [0.3, 0.52],
  ],
]

const glazes: Color[] = [
  [134, 24, 26],
  [158, 190, 186],
  [26, 40, 104],
  [232, 230, 220],
  [142, 178, 150],
  [206, 156, 64],
  [70, 52, 40],
]

/** Draws the cover of a live room: the host's ceramics on a table, in front of a blurred shelf and lamps. */
export async function drawHostTable(seed: number, width: number): Promise<Picture> {
  const random = new SeededRandom(`room-${seed}`)
  // The scene is rendered at most 640 pixels wide, hence 800 high, and enlarged at the end if more
  // was asked for.
  const renderWidth = Math.min(width, 640)
  const height = Math.round(renderWidth * 1.25)
  const woodColor = random.pick(['#4a3020', '#33271f', '#5b4433'])
  // Five jars go on each board, so the 14 fill two rows and leave the third one short. Jar 13 is
  // at 40 + 3 * 195 = 625 before jitter.
  const jarDrawings = Array.from({ length: 14 }, (_, i) => {
    const x = 40 + (i % 5) * 195 + random.between(-20, 20)
    // These are the upper edges of the boards drawn below, at 232, 468 and 704. Change both
    // together, or the jars will float.
    const y = 232 + Math.floor(i / 5) * 236
    const jarHeight = random.between(90, 160)
    const jarWidth = random.between(36, 62)
    const jarColor = random.pick([
      '#d8dcd8',
      '#2f4a86',
      '#9bb8ae',
      '#8f2a24',
      '#c9a05a',
      '#e8e2d2',
      '#54705c',
    ])
    return `<path d="M${x - jarWidth * 0.35} ${y}C${x - jarWidth * 1.5} ${y - jarHeight * 0.4} ${x - jarWidth} ${y - jarHeight * 0.8} ${x - jarWidth * 0.35} ${y - jarHeight * 0.8}V${y - jarHeight}H${x + jarWidth * 0.35}V${y - jarHeight * 0.8}C${x + jarWidth} ${y - jarHeight * 0.8} ${x + jarWidth * 1.5} ${y - jarHeight * 0.4} ${x + jarWidth * 0.35} ${y}Z" fill="${jarColor}"/>`
  }).join('')
  const shelfSvg = `
    <defs><filter id="far" x="0" y="0" width="1" height="1"><feGaussianBlur stdDeviation="8"/></filter><radialGradient id="lamp"><stop offset="0" stop-color="#ffdf9e" stop-opacity=".95"/><stop offset="1" stop-color="#ffb45a" stop-opacity="0"/></radialGradient></defs>
    <g filter="url(#far)"><rect width="1000" height="1250" fill="${woodColor}"/><g fill="#1d130c" fill-opacity=".55"><rect y="60" width="1000" height="172"/><rect y="260" width="1000" height="208"/><rect y="496" width="1000" height="208"/></g>${jarDrawings}
    <g fill="#8a6240"><rect y="232" width="1000" height="24"/><rect y="468" width="1000" height="24"/><rect y="704" width="1000" height="24"/><rect x="330" width="20" height="728"/><rect x="670" width="20" height="728"/></g></g>
    <circle cx="170" cy="120" r="260" fill="url(#lamp)" fill-opacity=".7"/><circle cx="850" cy="330" r="240" fill="url(#lamp)" fill-opacity=".5"/>`
  // Listing `ink` twice makes it twice as likely as `calligraphy`.
  const artwork = await renderArtwork(
    `${random.pick(['ink', 'ink', 'calligraphy'])}-${random.integer(0, 30)}`,
    320,
  )
  // `inside` keeps the proportions, so one side may end up smaller than asked for. The real size
  // comes back in `info`, and centring the artwork below depends on it.
  const wallArtwork = await toSharp(artwork)
    .resize(Math.round(renderWidth * 0.36), Math.round(renderWidth * 0.5), { fit: 'inside' })
    .blur(1.2)
    .png()
    .toBuffer({ resolveWithObject: true })
  const backdrop = await overlay(createPicture(renderWidth, height), [
    { input: createSvgDocument(renderWidth, height, '0 0 1000 1250', shelfSvg) },
    {
      input: wallArtwork.data,
      left: Math.round((renderWidth - wallArtwork.info.width) / 2),
      top: Math.round(renderWidth * 0.09),
    },
  ])

  const vessels = [-1, 0, 1].map((x, i) => {
    // Steps of 2 through five profiles never repeat within three vessels, and neither do they
    // through the seven glazes. Seed 3 takes profiles 3, 0 and 2, and glazes 2, 4 and 6.
    const profile = vesselProfiles[(seed + i * 2) % vesselProfiles.length]
    return {
      x: x + random.between(-0.06, 0.06),
      z: [0, 0.3, 0.05][i],
      latheBody: createLatheBody(profile, 0.03),
      glaze: glazes[(seed * 3 + i * 2) % glazes.length],
    }
  })
  const sceneImage = renderModel(
    {
      radius: 1.5,
      height: 1.2,
      // The smallest distance to a single vessel is the distance to the group, which joins them
      // into one model. The starting value of 9 is larger than the model's extent.
      distanceAt(x, y, z) {
        let nearestDistance = 9
        for (const vessel of vessels)
          nearestDistance = Math.min(
            nearestDistance,
            vessel.latheBody.distanceAt(Math.hypot(x - vessel.x, z - vessel.z), y),
          )
        return nearestDistance
      },
      materialAt(x, y, z) {
        // Vessels stand side by side, so the closest axis seen from above tells which one a point
        // belongs to; height plays no part.
        const vessel = vessels.reduce((closest, candidate) =>
          Math.hypot(x - candidate.x, z - candidate.z) < Math.hypot(x - closest.x, z - closest.z)
            ? candidate
            : closest,
        )
        // The glaze varies between 0.9 and 1.08 of its colour. The brightest channel, 232, becomes
        // 250.6 at most, still within a byte.
        const glazeNoise = noise(x * 0.7, y * 0.7)
        return {
          color: vessel.glaze.map((channelValue) =>
            mix(channelValue * 0.9, channelValue * 1.08, glazeNoise),
          ) as Color,
          gloss: 0.95,
        }
      },
    },
    renderWidth,
    height,
    {
      floorColor: [138, 96, 64],
      wallColor: [90, 62, 44],
      pitch: 0.16,
      objectSize: 0.9,
      backdrop,
      closeUp: { x: 0, y: 0.8, zoom: 1.2 },
    },
  )
  if (renderWidth === width) return sceneImage
  const outputHeight = Math.round(width * 1.25)
  return {
    width,
    height: outputHeight,
    data: await toSharp(sceneImage).resize(width, outputHeight).raw().toBuffer(),
  }
}
