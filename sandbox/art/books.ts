import { drawTextColumn } from './lettering'
import { createPicture, overlay, createSvgDocument, type Picture } from './picture'

/** Three sets of books: about art, about the accounts of a charity, and about the art market. */
const bookSets: [title: string, coverColor: string][][] = [
  [
    ['芥子园', '#33507a'],
    ['兰亭帖', '#6d5a3c'],
    ['石鼓文', '#41584a'],
  ],
  [
    ['公益账册', '#6b2a26'],
    ['收支', '#3a4658'],
    ['凭证', '#5d5342'],
  ],
  [
    ['拍场观察', '#7a5a34'],
    ['艺讯', '#5a2c28'],
    ['行业年鉴', '#2f3d4c'],
  ],
]

/** Draws overlapping thread-bound books on a table, in a layout of 750 × 500 units. */
export async function drawBooks(seed: number, width: number): Promise<Picture> {
  const height = Math.round((width * 2) / 3)
  const positions = [
    [64, 82, -9],
    [232, 48, -3],
    [414, 62, 6],
  ]
  const bookDrawings = bookSets[seed % bookSets.length].map(([title, coverColor], index) => {
    const [x, y, angle] = positions[index]
    const labelHeight = title.length * 42 + 30
    return `<g transform="translate(${x} ${y}) rotate(${angle} 120 160)">
      <rect x="8" y="16" width="240" height="336" fill="#1c140d" fill-opacity=".5" filter="url(#soft)"/>
      <path d="M0 0H238l8 9V346H10L0 336Z" fill="#e9dec4"/><path d="M241 6V342M244 8V344M6 340H240M8 343H242" stroke="#a8946c" stroke-width=".9"/>
      <rect width="238" height="336" fill="${coverColor}"/><rect width="238" height="336" fill="url(#sheen)"/>
      <path d="M214 0V336" stroke="#000" stroke-opacity=".22" stroke-width="1.6"/>
      <path d="M218 24V312${[24, 44, 120, 216, 292, 312].map((holeY) => `M218 ${holeY}H238`).join('')}" stroke="#efe6cf" stroke-width="2.2" fill="none"/>
      <rect x="20" y="20" width="58" height="${labelHeight}" fill="#f4eddc" stroke="#9c8a66" stroke-width="1.4"/>
      <g fill="#241f1b">${drawTextColumn(title, 'running', 49, 54, 42, 42)}</g></g>`
  })
  const tableSvg = `
    <defs>
      <linearGradient id="table" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="#b48a5c"/><stop offset="1" stop-color="#7d5935"/></linearGradient>
      <linearGradient id="sheen" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="#fff" stop-opacity=".2"/><stop offset=".55" stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-color="#000" stop-opacity=".24"/></linearGradient>
      <filter id="soft" x="-30%" y="-30%" width="160%" height="160%"><feGaussianBlur stdDeviation="9"/></filter>
      <filter id="grain" x="0" y="0" width="1" height="1"><feTurbulence type="fractalNoise" baseFrequency=".004 .09" numOctaves="4" seed="${seed + 5}"/><feColorMatrix type="matrix" values="0 0 0 0 .2 0 0 0 0 .1 0 0 0 0 .04 0 0 0 1.6 -.62"/></filter>
    </defs>
    <rect width="750" height="500" fill="url(#table)"/><rect width="750" height="500" filter="url(#grain)"/>
    ${bookDrawings.join('')}`
  return overlay(createPicture(width, height), [
    { input: createSvgDocument(width, height, '0 0 750 500', tableSvg) },
  ])
}
