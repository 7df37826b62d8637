/*
 * Composes a square scene in two layers: an SVG of the room with an empty frame, and the picture
 * itself, resized and laid into that frame. The layout is worked out in SVG units first, and only
 * the last steps convert it to pixels. Random choices come from a generator seeded with the art
 * key, so the same artwork keeps the same room at different widths.
 */
import { createPicture, overlay, toSharp, createSvgDocument, type Picture } from './picture'
import { SeededRandom } from './random'

const frameColors = [
  { wood: '#5a3b26', edge: '#2f1d12', mat: '#f3efe6' },
  { wood: '#2b2a2a', edge: '#111', mat: '#f7f5f0' },
  { wood: '#c9a877', edge: '#8d6d43', mat: '#faf7f0' },
]

const roomColors = [
  { wall: ['#e6e0d5', '#c9c0b1'], floor: '#9a7a58', chest: ['#7b5537', '#4b301d'] },
  { wall: ['#c3cbc7', '#98a39f'], floor: '#b59a78', chest: ['#caa578', '#8a683f'] },
  { wall: ['#d9c7b4', '#b79b84'], floor: '#7d5b41', chest: ['#3b3230', '#1e1918'] },
]

/** Shows a picture framed on the wall of a living room, above a sideboard. */
export async function hangInRoom(picture: Picture, width: number, artKey: string): Promise<Picture> {
  // Choices are taken from this generator in sequence, so adding or moving a call changes the ones
  // after it, and with them the rooms of existing keys.
  const random = new SeededRandom(`${artKey}-wall`)
  const frameStyle = random.pick(frameColors)
  const { wall, floor, chest } = random.pick(roomColors)
  // the SVG below is a square of 1100 units, whose left edge is at x = -50
  const pictureScale = Math.min(560 / picture.width, 560 / picture.height)
  const pictureWidth = picture.width * pictureScale
  const pictureHeight = picture.height * pictureScale
  // The picture is centred on (500, 370), the middle of the square from left to right. In the
  // example above its corner is at (313, 90).
  const pictureX = 500 - pictureWidth / 2
  const pictureY = 370 - pictureHeight / 2
  // The mat reaches 34 units beyond the picture and the frame 13 more. Even the tallest picture,
  // ending at 370 + 280, leaves the frame's lower edge at 697, well above the sideboard at 850.
  const matWidth = 34
  const drawRect = (x: number, y: number, width: number, height: number, fill: string, attributes = '') =>
    `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="${fill}" ${attributes}/>`
  // The plant takes one end of the sideboard and the stack of flat blocks the other, because the
  // blocks use the same sign negated.
  const plantSide = random.chance(0.5) ? 1 : -1
  const plantX = 500 + plantSide * 260
  const leaves = Array.from({ length: 15 }, (_, i) => {
    // An angle of -90 points straight up. The 15 leaves fan out 11 degrees apart, from 77 degrees
    // on one side to 77 on the other, before up to 5 degrees of jitter.
    const leafAngle = -90 + (i - 7) * 11 + random.between(-5, 5)
    const leafLength = random.between(70, 150)
    return `<path transform="translate(${plantX} 790) rotate(${leafAngle})" d="M0 0C${leafLength * 0.3} ${-leafLength * 0.12} ${leafLength * 0.8} ${-leafLength * 0.1} ${leafLength} 0C${leafLength * 0.8} ${leafLength * 0.06} ${leafLength * 0.3} ${leafLength * 0.05} 0 0Z" fill="${random.pick(['#5e7a58', '#48634a', '#7f9a70', '#3b5340'])}"/>`
  }).join('')
  // Later shapes cover earlier ones, so the order matters: wall, floor, blurred shadow, frame from
  // its outer edge inwards, then the sideboard and what stands on it. Each frame layer is a full
  // rectangle, of which only the rim stays visible.
  const roomSvg = `
    <defs>
      <radialGradient id="lit" cx=".42" cy=".22" r=".95"><stop offset="0" stop-color="${wall[0]}"/><stop offset="1" stop-color="${wall[1]}"/></radialGradient>
      <linearGradient id="chest" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${chest[0]}"/><stop offset="1" stop-color="${chest[1]}"/></linearGradient>
      <linearGradient id="pot" x1="0" x2="1"><stop offset="0" stop-color="#f4f1ea"/><stop offset=".45" stop-color="#dcd6ca"/><stop offset="1" stop-color="#908a80"/></linearGradient>
      <filter id="soft" x="-40%" y="-40%" width="180%" height="180%"><feGaussianBlur stdDeviation="15"/></filter>
      <filter id="dim" x="-10%" y="-200%" width="120%" height="500%"><feGaussianBlur stdDeviation="9"/></filter>
    </defs>
    ${drawRect(-50, 0, 1100, 1100, 'url(#lit)')}
    ${drawRect(-50, 1000, 1100, 100, floor)}${drawRect(-50, 984, 1100, 17, wall[0], 'fill-opacity=".75"')}
    ${drawRect(pictureX - matWidth - 2, pictureY - matWidth + 16, pictureWidth + 2 * matWidth + 22, pictureHeight + 2 * matWidth + 14, '#2a221a', 'fill-opacity=".5" filter="url(#soft)"')}
    ${drawRect(pictureX - matWidth - 13, pictureY - matWidth - 13, pictureWidth + 2 * matWidth + 26, pictureHeight + 2 * matWidth + 26, frameStyle.edge)}
    ${drawRect(pictureX - matWidth - 11, pictureY - matWidth - 11, pictureWidth + 2 * matWidth + 22, pictureHeight + 2 * matWidth + 22, frameStyle.wood)}
    ${drawRect(pictureX - matWidth, pictureY - matWidth, pictureWidth + 2 * matWidth, pictureHeight + 2 * matWidth, frameStyle.mat)}
    <path d="M${pictureX - matWidth} ${pictureY + pictureHeight + matWidth}V${pictureY - matWidth}H${pictureX + pictureWidth + matWidth}" stroke="#000" stroke-opacity=".3" stroke-width="5" fill="none"/>
    ${drawRect(110, 1010, 780, 30, '#1c130c', 'fill-opacity=".55" filter="url(#dim)"')}
    ${drawRect(150, 985, 20, 50, chest[1])}${drawRect(830, 985, 20, 50, chest[1])}
    ${drawRect(120, 850, 760, 140, 'url(#chest)', 'rx="4"')}
    <path d="M373 862V980M627 862V980" stroke="#000" stroke-opacity=".35" stroke-width="2.5"/>
    <path d="M352 912v22M394 912v22M648 912v22" stroke="#d8b878" stroke-width="5" stroke-linecap="round"/>
    ${drawRect(120, 850, 760, 5, '#fff', 'fill-opacity=".18"')}
    <ellipse cx="${plantX + 14}" cy="852" rx="64" ry="7" fill="#000" fill-opacity=".4" filter="url(#dim)"/>
    ${leaves}<path d="M${plantX - 24} 782H${plantX + 24}C${plantX + 28} 800 ${plantX + 46} 812 ${plantX + 40} 834C${plantX + 36} 848 ${plantX + 24} 852 ${plantX} 852S${plantX - 36} 848 ${plantX - 40} 834C${plantX - 46} 812 ${plantX - 28} 800 ${plantX - 24} 782Z" fill="url(#pot)"/>
    ${[
      ['#b8a98c', 150, 17],
      ['#6f3b30', 132, 14],
      ['#d8d2c4', 140, 15],
    ]
      .map(([fill, length, height], i) =>
        drawRect(
          500 - plantSide * 250 - Number(length) / 2 + i * 5,
          850 - 16 * (i + 1),
          Number(length),
          Number(height),
          String(fill),
          'rx="2"',
        ),
      )
      .join('')}`
  const pixelsPerUnit = width / 1100
  // Both sides are rounded separately, which can change the proportions by a fraction of a pixel;
  // `fill` makes the result exactly this size instead of cropping it.
  const resizedPicture = await toSharp(picture)
    .resize(Math.round(pictureWidth * pixelsPerUnit), Math.round(pictureHeight * pixelsPerUnit), {
      fit: 'fill',
    })
    .png({ compressionLevel: 1 })
    .toBuffer()
  // The picture is laid over the room, so the offsets must undo the view box: x starts at -50 and
  // needs 50 added, y starts at 0. At a width of 1100 the example picture lands at (363, 90).
  return overlay(createPicture(width, width), [
    { input: createSvgDocument(width, width, '-50 0 1100 1100', roomSvg) },
    {
      input: resizedPicture,
      left: Math.round((pictureX + 50) * pixelsPerUnit),
      top: Math.round(pictureY * pixelsPerUnit),
    },
  ])
}
