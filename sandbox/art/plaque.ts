/*
 * Composes a porcelain plaque as one SVG of 1000 by 1250 units and renders it to pixels. The seed
 * picks the colours, the ray start and the inscription by remainder, and a random source made from
 * the same seed places the clouds. The layers are the glaze, a blurred colour wash, line work with
 * glaze-coloured fills, then the text, the seal and a soft highlight. Several symmetrical parts
 * are given for the left half and mirrored around x 500.
 */
import { drawTextColumn, drawSeal } from './lettering'
import { createPicture, overlay, createSvgDocument, type Picture } from './picture'
import { SeededRandom } from './random'

/**
 * A plaque uses one set: lineColor for outlines, hair and text, washColor for the blurred areas,
 * and glazeColors for the background gradient. The first glaze color also fills the figure, which
 * mutes the halo lines behind it.
 */
const glazes = [
  { lineColor: '#1f3d86', washColor: '#5f82c4', glazeColors: ['#f6f8f8', '#dfe7ea'] },
  { lineColor: '#8d2a1c', washColor: '#d68c6f', glazeColors: ['#fbf7f0', '#efe3d4'] },
  { lineColor: '#3f4a3c', washColor: '#8fae93', glazeColors: ['#f4f8f2', '#dbe6dc'] },
  { lineColor: '#5a3d1c', washColor: '#d3ae62', glazeColors: ['#fcf8ec', '#eee2c6'] },
  { lineColor: '#2c3a4c', washColor: '#8a9bb0', glazeColors: ['#f5f6f8', '#dde1e7'] },
]
/**
 * This list is as long as glazes and both are indexed by the seed's remainder, so an inscription
 * comes with the same glaze every time. Changing the length of one list breaks up these pairs.
 */
const inscriptions = ['自在', '如是', '观心', '无尘', '清净']

/** Draws a curved row of lotus petals, on which the figure sits. */
const drawPetals = (count: number, y: number, width: number, height: number) =>
  Array.from({ length: count }, (_, index) => {
    // Gives the centres of equal slots around 0: 9 petals run from -0.44 to 0.44.
    const rowPosition = (index + 0.5) / count - 0.5
    const x = 500 + rowPosition * width
    // The middle of the row sinks by about 34 units and the ends by far less, which makes the
    // curve.
    const petalY = y + 34 * Math.cos(rowPosition * Math.PI)
    // This is more than half a slot, so neighbours overlap: 640 / 9 is 71, and half a petal is 44.
    const halfWidth = (width / count) * 0.62
    // The path sets no fill or stroke and takes both from its group, so it serves the wash as well
    // as the line work. The line group also flips it with y = 1890 - y, which makes those petals
    // point up.
    return `<path d="M${x - halfWidth} ${petalY - height * 0.2}C${x - halfWidth} ${petalY + height * 0.6} ${x - halfWidth * 0.3} ${petalY + height * 0.8} ${x} ${petalY + height}C${x + halfWidth * 0.3} ${petalY + height * 0.8} ${x + halfWidth} ${petalY + height * 0.6} ${x + halfWidth} ${petalY - height * 0.2}Z"/>`
  }).join('')

/** Adds the right half of a symmetrical shape to its left half. */
const addMirrorImage = (shape: string) => `${shape}<g transform="matrix(-1 0 0 1 1000 0)">${shape}</g>`

/** Draws a porcelain plaque that is painted with a seated Buddha. */
export async function drawPlaque(seed: number, width: number): Promise<Picture> {
  const random = new SeededRandom(`plaque-${seed}`)
  // The seed has to be a whole number from 0 up: -1 % 5 is -1, which finds no entry to
  // destructure.
  const { lineColor, washColor, glazeColors } = glazes[seed % glazes.length]
  // Matches the 1000 by 1250 view box, which would otherwise be stretched, as the SVG document
  // does not preserve the aspect ratio.
  const height = Math.round(width * 1.25)
  // The 48 steps of 7.5 degrees make a full circle. The outer halo ring crosses the vertical at y
  // 202, so rays from 208 start just inside it and rays from 196 just outside.
  const rays = Array.from(
    { length: 48 },
    (_, index) =>
      `<path d="M500 ${seed % 2 ? 196 : 208}V${index % 2 ? 178 : 164}" transform="rotate(${index * 7.5} 500 520)"/>`,
  ).join('')
  const hairCurls = Array.from({ length: 34 }, (_, index) => {
    const row = Math.floor(index / 9)
    // Columns run from -4 to 4 around the centre, and higher rows are narrower: the spacing is 17
    // in row 0 and 16 * 0.96, about 15.4, in row 1.
    const x = 500 + ((index % 9) - 4) * (17 - row) * (1 - row * 0.04)
    // The squared term rounds the hairline: a curl 4 columns from the middle sits 16 * 1.7, about
    // 27 units, lower.
    return `<circle cx="${x}" cy="${296 - row * 15 + Math.abs((index % 9) - 4) ** 2 * 1.7}" r="7.4"/>`
  }).join('')
  // Both the wash and the line work use this one string, so colour and outline match. Drawing it
  // twice from the random source would put them in different places.
  const clouds = Array.from({ length: 4 }, () => {
    const [x, y] = [random.between(90, 330), random.between(1060, 1130)]
    return `<path d="M${x} ${y}c-34 0-34-40 0-40 6-34 56-34 62 0 40-6 44 40 8 40Z"/>`
  }).join('')
  const plaqueSvg = `
    <defs>
      <radialGradient id="glaze" cx=".42" cy=".3" r=".9"><stop offset="0" stop-color="${glazeColors[0]}"/><stop offset="1" stop-color="${glazeColors[1]}"/></radialGradient>
      <filter id="bleed"><feGaussianBlur stdDeviation="7"/></filter>
    </defs>
    <rect width="1000" height="1250" fill="url(#glaze)"/>
    <g fill="${washColor}" fill-opacity=".36" filter="url(#bleed)">
      <circle cx="500" cy="520" r="318" fill-opacity=".14"/><circle cx="500" cy="318" r="150" fill-opacity=".22"/>
      <path d="M430 420C300 450 270 600 268 760C180 800 190 880 300 890H700C810 880 820 800 732 760C730 600 700 450 570 420Z"/>
      ${drawPetals(9, 905, 640, 90)}${addMirrorImage(clouds)}
    </g>
    <g fill="none" stroke="${lineColor}" stroke-width="5" stroke-linecap="round" stroke-linejoin="round">
      <circle cx="500" cy="520" r="318" stroke-width="3"/><circle cx="500" cy="520" r="300" stroke-width="2"/>
      <g stroke-width="3">${rays}</g>
      <circle cx="500" cy="318" r="150" stroke-width="3"/>
      <g fill="${glazeColors[0]}" fill-opacity=".72">
        <path d="M452 392C452 430 440 436 400 450C300 486 280 610 270 748C176 790 176 880 300 892H700C824 880 824 790 730 748C720 610 700 486 600 450C560 436 548 430 548 392Z"/>
        ${addMirrorImage('<path d="M431 318C414 306 410 340 418 372C422 396 434 396 436 380"/>')}
        <path d="M430 300C428 372 458 420 500 420S572 372 570 300C566 236 434 236 430 300Z"/>
      </g>
      <g fill="${lineColor}" fill-opacity=".82" stroke="none">${hairCurls}<circle cx="500" cy="226" r="25"/></g>
      ${addMirrorImage('<path d="M446 328C456 318 474 318 484 328M448 346C460 356 474 356 484 348" stroke-width="4"/>')}
      <path d="M500 340C498 356 494 366 490 370H508M482 390C494 398 506 398 518 390" stroke-width="4"/><circle cx="500" cy="316" r="3"/>
      <path d="M452 452C470 470 530 470 548 452M400 450C470 560 560 640 690 700M424 444C500 560 600 620 704 650M372 470C440 600 520 680 640 740" stroke-width="4"/>
      <path d="M330 540C322 640 340 720 430 760M670 560C680 640 660 720 570 760"/>
      <path d="M430 760C460 742 540 742 570 760C584 790 540 806 500 806S416 790 430 760Z" fill="${glazeColors[0]}"/>
      <path d="M470 764C490 752 510 752 530 764" stroke-width="4"/>
      <path d="M270 748C300 830 420 850 500 850S700 830 730 748M240 840C340 800 420 880 560 872M760 840C700 812 640 850 590 868" stroke-width="4"/>
      <g fill="${glazeColors[0]}" stroke-width="4" transform="matrix(1 0 0 -1 0 1890)">${drawPetals(10, 880, 700, 90)}${drawPetals(9, 850, 660, 96)}</g>
      <g stroke-width="3">${addMirrorImage(clouds)}</g>
      <rect x="34" y="34" width="932" height="1182" stroke-width="3"/><rect x="46" y="46" width="908" height="1158" stroke-width="1.5"/>
    </g>
    <g fill="${lineColor}">${drawTextColumn(inscriptions[seed % inscriptions.length], 'running', 880, 130, 52)}</g>
    ${drawSeal('瓷心', 880, 262, 34, true)}
    <path d="M80 90C260 60 420 66 560 84C420 92 240 130 96 300Z" fill="#fff" fill-opacity=".34" filter="url(#bleed)"/>`
  // The glaze rectangle covers the blank picture completely, and overlay drops the alpha channel,
  // which leaves plain RGB.
  return overlay(createPicture(width, height), [
    { input: createSvgDocument(width, height, '0 0 1000 1250', plaqueSvg) },
  ])
}
