/*
 * Draws the case as an SVG on a canvas of 1000 by 1000 units, then shades the rendered pixels to
 * give the cloth its weave. Both steps share one coordinate system: each pixel is converted back
 * to SVG units and tested against the same rectangles that the SVG draws, so a change to the size
 * or position of the cloth or the label must be made in both places.
 */
import { drawTextColumn } from './lettering'
import { noise } from './noise'
import { renderLayer, type Picture } from './picture'
import { seriesTitles } from './subjects'

const clothColors = ['#2f4a44', '#27427c', '#4c6b7c', '#8d4a50', '#7a2520', '#9a7a3a', '#232c44']

/** Draws the cover of a digital series: a slipcase covered with cloth, with the title on a label. */
export async function drawSeriesCase(imageNumber: number, width: number): Promise<Picture> {
  // Title and cloth repeat in separate cycles: with seven cloth colors, image 9 gets the color at
  // index 2.
  const title = seriesTitles[imageNumber % seriesTitles.length]
  const clothColor = clothColors[imageNumber % clothColors.length]
  // Titles of up to four characters use size 82. Longer ones shrink to fit: eight characters get
  // 50, and the label height becomes 8 * 50 * 1.06 + 62 = 486, the same as for any title of five
  // or more.
  const fontSize = Math.min(82, 400 / title.length)
  const labelHeight = title.length * fontSize * 1.06 + 62
  const caseSvg = `
    <defs>
      <linearGradient id="wall" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="#ebe5da"/><stop offset="1" stop-color="#cdc4b5"/></linearGradient>
      <linearGradient id="light" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="#fff" stop-opacity=".2"/><stop offset=".5" stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-color="#000" stop-opacity=".22"/></linearGradient>
      <filter id="soft" x="-30%" y="-30%" width="160%" height="160%"><feGaussianBlur stdDeviation="15"/></filter>
      <filter id="near" x="-10%" y="-10%" width="120%" height="120%"><feGaussianBlur stdDeviation="3"/></filter>
    </defs>
    <rect width="1000" height="1000" fill="url(#wall)"/>
    <rect x="198" y="124" width="630" height="790" fill="#2a221a" fill-opacity=".55" filter="url(#soft)"/>
    <path d="M812 120l22 18v752H228l-22-20Z" fill="#efe6d2"/>
    ${[0, 1, 2, 3].map((i) => `<path d="M${816 + i * 5} ${124 + i * 4}V884M${212 + i * 5} ${874 + i * 4}H828" stroke="#b9a98a" stroke-width="1.4"/>`).join('')}
    <rect x="190" y="100" width="622" height="772" rx="5" fill="${clothColor}"/>
    <rect x="190" y="100" width="622" height="772" rx="5" fill="url(#light)"/>
    <path d="M236 100V872" stroke="#000" stroke-opacity=".35" stroke-width="5"/><path d="M240 100V872" stroke="#fff" stroke-opacity=".14" stroke-width="2.5"/>
    <rect x="284" y="152" width="${fontSize + 52}" height="${labelHeight}" fill="#000" fill-opacity=".4" filter="url(#near)"/>
    <rect x="280" y="146" width="${fontSize + 52}" height="${labelHeight}" fill="#f3ecdc"/>
    <rect x="289" y="155" width="${fontSize + 34}" height="${labelHeight - 18}" fill="none" stroke="#8a6f4a" stroke-width="2"/>
    <g fill="#231f1c">${drawTextColumn(title, 'running', 306 + fontSize / 2, 178 + fontSize / 2, fontSize, fontSize * 1.06)}</g>
    ${[250, 690].map((y) => `<path d="M770 ${y}h52c10 0 10 18 0 18h-52c-8 0-8-18 0-18Z" fill="#efe3c8" stroke="#8a7650" stroke-width="1.6"/><path d="M742 ${y - 4}h34v26h-34Z" fill="${clothColor}" stroke="#000" stroke-opacity=".4" stroke-width="1.4"/>`).join('')}`
  const pixels = await renderLayer(width, width, '0 0 1000 1000', caseSvg)
  const casePixels = new Uint8Array(width * width * 3)
  for (let row = 0; row < width; row++) {
    for (let column = 0; column < width; column++) {
      const [x, y] = [(column / width) * 1000, (row / width) * 1000]
      // The right edge is that of the label rectangle: 280 + fontSize + 52.
      const isLabel = x > 280 && x < 332 + fontSize && y > 146 && y < 146 + labelHeight
      const isCloth = x > 190 && x < 812 && y > 100 && y < 872 && !isLabel
      // adds the woven threads of the cloth, and slightly uneven light
      const threadShade = isCloth ? Math.sin(x * 1.15) * Math.sin(y * 1.15) * 0.05 : 0
      const brightness = 0.97 + 0.06 * noise(x / 420, y / 420) + threadShade
      // Brightness can exceed 1, and a `Uint8Array` wraps around instead of clamping, so without
      // the limit a value of 260 would be stored as 4. The source has four channels per pixel and
      // the result three, so alpha is dropped.
      for (let i = 0; i < 3; i++)
        casePixels[(row * width + column) * 3 + i] = Math.min(
          255,
          pixels[(row * width + column) * 4 + i] * brightness,
        )
    }
  }
  return { width, height: width, data: casePixels }
}
