import { createPicture, overlay, createSvgDocument, type Picture } from './picture'

/** The raised dots of each braille cell in "山水" (landscape). Dots 1 to 3 are on the left, 4 to 6 on the right. */
const brailleCells = [[1, 5, 6], [1, 2, 3, 6], [1], [], [1, 5, 6], [2, 4, 5, 6], [3]]

/** Draws a landscape that is embossed in thick paper for blind visitors, in a layout of 750 × 500 units. */
export async function drawTactileRelief(_: number, width: number): Promise<Picture> {
  const height = Math.round((width * 2) / 3)
  const dots = brailleCells.flatMap((cell, index) =>
    cell.map((dot) => {
      const x = 116 + index * 46 + (dot > 3 ? 17 : 0)
      return `<circle cx="${x}" cy="${376 + ((dot - 1) % 3) * 17}" r="5.2"/>`
    }),
  )
  const raisedShapes = `<g fill="none" stroke="#fff" stroke-linecap="round" stroke-linejoin="round">
    <path d="M92 268C150 250 176 132 226 128C268 126 284 214 318 236C344 196 368 92 424 90C480 88 506 214 560 232C590 214 606 186 632 184C652 184 660 208 668 222" stroke-width="9"/>
    <g stroke-width="5"><path d="M226 128C214 168 222 196 206 232M424 90C410 138 424 176 402 222M424 90C446 138 440 178 462 214M632 184C628 204 634 216 626 232"/>
    <path d="M92 300C150 286 206 314 264 300S378 286 436 300S550 314 608 300S650 294 668 298M92 326C150 312 206 340 264 326S378 312 436 326S550 340 608 326S650 320 668 324"/></g>
    <path d="M566 404C574 366 566 340 578 308M530 344C548 330 568 330 582 342M546 316C562 300 590 300 606 316M556 372C576 358 602 358 618 372" stroke-width="8"/></g>
    <circle cx="560" cy="120" r="24" fill="#fff"/><g fill="#fff">${dots.join('')}</g>`
  const sheetSvg = `
    <defs>
      <linearGradient id="desk" x2="1" y2="1"><stop offset="0" stop-color="#b58e66"/><stop offset="1" stop-color="#8a6646"/></linearGradient>
      <filter id="soft" x="-10%" y="-10%" width="120%" height="125%"><feGaussianBlur stdDeviation="9"/></filter>
      <filter id="press" x="0" y="0" width="1" height="1"><feGaussianBlur stdDeviation="2.2"/>
        <feDiffuseLighting surfaceScale="2.6" diffuseConstant="1.08" lighting-color="#f8efdc"><feDistantLight azimuth="225" elevation="58"/></feDiffuseLighting></filter>
    </defs>
    <rect width="750" height="500" fill="url(#desk)"/>
    <rect x="66" y="62" width="640" height="400" fill="#2c1b0e" fill-opacity=".55" filter="url(#soft)"/>
    <svg x="56" y="46" width="640" height="400" viewBox="56 46 640 400"><g filter="url(#press)"><rect x="56" y="46" width="640" height="400" fill="#000" fill-opacity="0"/>${raisedShapes}</g></svg>`
  return overlay(createPicture(width, height), [
    { input: createSvgDocument(width, height, '0 0 750 500', sheetSvg) },
  ])
}
