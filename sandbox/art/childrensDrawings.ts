import { createPicture, overlay, createSvgDocument, type Picture } from './picture'
import { SeededRandom } from './random'

/** Crayon drawings as SVG, each on a sheet of 100 × 76 units. */
const crayonDrawings: string[] = [
  // the village
  `<path d="M2 70C20 64 34 68 50 66S84 70 98 66" stroke="#5a9a4c" stroke-width="5"/><path d="M24 64V42L42 28L60 42V64Z" stroke="#8a5a34" fill="#f0c98a"/><path d="M20 43L42 25L64 43Z" stroke="#b8352a" fill="#d9523e"/><path d="M38 64V52h9v12M30 46h6v6h-6Z" stroke="#3f5f9a"/><path d="M80 64V46M80 46c-12 0-12-16 0-18c12 2 12 18 0 18Z" stroke="#3f7a3c" fill="#78b25e"/><path d="M14 12a7 7 0 1 0 .1 0M14 4V0M24 13h5M20 21l4 4M6 21l-4 4" stroke="#ee9b1e" fill="#f8c23c"/><path d="M58 12c4-6 10-4 11 0c6-3 11 1 8 5H58c-5 0-4-5 0-5Z" stroke="#7fb4dc"/>`,
  // mountains, a river, a boat
  `<path d="M2 44L22 14L38 40L56 10L78 42L98 26V46H2Z" stroke="#3f7f5e" fill="#8cc29a"/><path d="M2 52C14 47 24 57 36 52S60 47 72 52S90 56 98 51M2 62C14 57 24 67 36 62S60 57 72 62S90 66 98 61" stroke="#3f7fc0"/><path d="M40 50h24l-5 8H45ZM52 50V34l10 12H52" stroke="#b0522c" fill="#f3e0b0"/><path d="M84 12a6 6 0 1 0 .1 0" stroke="#d94a32" fill="#ee6a48"/>`,
  // the family
  `<path d="M24 24a8 8 0 1 0 .1 0M24 40V58M24 45L12 50M24 45L38 50M24 58l-7 12M24 58l7 12" stroke="#c0392b" stroke-width="3.4"/><path d="M52 20a8 8 0 1 0 .1 0M52 36L42 60H62ZM52 41L38 50M52 41L66 50M48 60V70M56 60V70" stroke="#7a4fa0" fill="#d9b2e6"/><path d="M78 36a6 6 0 1 0 .1 0M78 48V60M78 52L66 50M78 52l9 6M78 60l-5 10M78 60l5 10" stroke="#2f7fb8" stroke-width="3.2"/><path d="M40 6c3-5 8-1 5 3l-5 5l-5-5c-3-4 2-8 5-3Z" stroke="#e0566a" fill="#f08a96"/><path d="M4 72H96" stroke="#5a9a4c" stroke-width="4"/>`,
  // flowers
  `<path d="M24 72V40M50 72V32M76 72V44M24 58c-8 0-9-6-8-8M50 54c8 0 10-6 9-9M76 62c-7 0-9-5-8-8" stroke="#3f8a44"/><path d="M24 26c8-10 16 2 8 8c10 4 2 15-6 10c-3 10-15 6-11-3c-11-2-7-14 2-12c-2-10 9-12 7-3Z" stroke="#d94f70" fill="#f49ab0"/><path d="M50 16c8-10 16 2 8 8c10 4 2 15-6 10c-3 10-15 6-11-3c-11-2-7-14 2-12c-2-10 9-12 7-3Z" stroke="#e08a1e" fill="#fbc457"/><path d="M76 28c8-10 16 2 8 8c10 4 2 15-6 10c-3 10-15 6-11-3c-11-2-7-14 2-12c-2-10 9-12 7-3Z" stroke="#5a6fc0" fill="#a3b2ea"/><path d="M8 10c3-4 7-1 8 2c1-4 6-5 8-1" stroke="#3a3a3a" stroke-width="2"/>`,
  // the cat
  `<path d="M30 60C22 40 34 34 48 34S74 40 68 60C60 66 38 66 30 60Z" stroke="#7a4a22" fill="#eeb265"/><path d="M36 36L34 18L46 26C50 25 54 25 57 26L68 18L66 36C64 46 38 46 36 36Z" stroke="#7a4a22" fill="#f4c078"/><path d="M45 33v3M57 33v3M49 39l2 2l2-2M34 38L24 36M34 41L24 43M68 38L78 36M68 41L78 43" stroke="#33261c" stroke-width="2.2"/><path d="M68 56C84 58 88 44 80 38" stroke="#7a4a22" stroke-width="5"/><path d="M6 68H94" stroke="#9a6a3c" stroke-width="4"/><path d="M12 12h14v14H12ZM19 12v14M12 19h14" stroke="#4a88c4"/>`,
  // fish
  `<path d="M16 40C28 22 54 22 64 40C54 56 28 56 16 40Z" stroke="#c8402e" fill="#f28a5a"/><path d="M64 40L82 28V52Z" stroke="#c8402e" fill="#f5a878"/><path d="M27 37v.2M38 30c4 6 4 14 0 20M47 29c4 7 4 15 0 22" stroke="#5a2418" stroke-width="2.6"/><path d="M8 20a3 3 0 1 0 .1 0M13 8a4 4 0 1 0 .1 0M84 70c-4-10 4-12 0-22M92 70c-3-8 3-10 0-18" stroke="#3f8f8a"/><path d="M2 72C20 66 40 74 60 70S90 72 98 70" stroke="#d2a24a" stroke-width="5"/>`,
]

/** Draws children's drawings that hang on a string with clothespins, in a layout of 750 × 500 units. */
export async function drawChildrensDrawings(seed: number, width: number): Promise<Picture> {
  const random = new SeededRandom(`pupils-${seed}`)
  const height = Math.round((width * 2) / 3)
  const paperColors = ['#fbf8ef', '#f7efd9', '#eef2ee', '#fdf9f4']
  const sheetDrawings = [0, 1, 2].map((index) => {
    const x = 34 + index * 234
    const stringSag = index === 1 ? 20 : 6
    const sheetAngle = random.between(-3, 3)
    return `<g transform="translate(${x} ${122 + stringSag}) rotate(${sheetAngle.toFixed(1)} 107 0)">
      <rect x="5" y="9" width="214" height="206" fill="#3b3226" fill-opacity=".36" filter="url(#soft)"/>
      <rect width="214" height="206" fill="${paperColors[(seed + index) % paperColors.length]}"/>
      <svg x="9" y="27" width="196" height="166" viewBox="0 0 100 76" preserveAspectRatio="xMidYMid meet" overflow="visible"><g fill="none" fill-opacity=".62" stroke-width="3" stroke-linecap="round" stroke-linejoin="round" filter="url(#wax)">${crayonDrawings[(seed * 4 + index) % crayonDrawings.length]}</g></svg>
      <path d="M100 -16h14l-2 34h-10Z" fill="#d8a765" stroke="#8d6636" stroke-width="1.4"/><path d="M101 -2h12" stroke="#6d6f72" stroke-width="2.4"/></g>`
  })
  const sceneSvg = `
    <defs>
      <radialGradient id="wall" cx=".4" cy=".25" r="1"><stop offset="0" stop-color="#e9e2d2"/><stop offset="1" stop-color="#c3b79f"/></radialGradient>
      <filter id="soft" x="-20%" y="-20%" width="140%" height="150%"><feGaussianBlur stdDeviation="7"/></filter>
      <filter id="wax" x="-10%" y="-10%" width="120%" height="120%"><feTurbulence type="fractalNoise" baseFrequency="1.1" numOctaves="2" seed="${seed + 3}" result="grain"/><feDisplacementMap in="SourceGraphic" in2="grain" scale="2.2" result="rough"/><feColorMatrix in="grain" type="matrix" values="0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 -3.4 2.55" result="gaps"/><feComposite in="rough" in2="gaps" operator="in"/></filter>
    </defs>
    <rect width="750" height="500" fill="url(#wall)"/>
    <rect y="452" width="750" height="48" fill="#a98a63"/><rect y="446" width="750" height="7" fill="#f1e9da" fill-opacity=".8"/>
    <path d="M-6 92C160 138 590 138 756 92" fill="none" stroke="#000" stroke-opacity=".16" stroke-width="3" transform="translate(3 7)"/>
    <path d="M-6 92C160 138 590 138 756 92" fill="none" stroke="#8a6f4c" stroke-width="3"/>
    ${sheetDrawings.join('')}`
  return overlay(createPicture(width, height), [
    { input: createSvgDocument(width, height, '0 0 750 500', sceneSvg) },
  ])
}
