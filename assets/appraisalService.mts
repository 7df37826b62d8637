/** Generates the images of the appraisal service that are stored on the server. */
import { mkdirSync } from 'node:fs'
import sharp from 'sharp'
import { drawArt } from '../sandbox/art'
import { renderRotated } from '../sandbox/art/styles'
import { toSharp } from '../sandbox/art/picture'
import type { CameraOptions } from '../sandbox/art/studio'

const mediaFolder = 'sandbox/media'
// Both folders are created before anything is drawn, because sharp cannot write into a missing
// folder.
mkdirSync(`${mediaFolder}/banner`, { recursive: true })
mkdirSync(`${mediaFolder}/appraisal`, { recursive: true })

/**
 * The shade stays translucent, from .9 to .7 over the left half, so the extended background shows
 * through. It ends at 70% of the width (787), over the left part of the photo, which starts at
 * 585.
 */
const bannerText = `<svg width="1125" height="540">
  <defs><linearGradient id="shade"><stop offset="0" stop-color="#f6eee4" stop-opacity=".9"/><stop offset=".5" stop-color="#f6eee4" stop-opacity=".7"/>
    <stop offset=".7" stop-color="#f6eee4" stop-opacity="0"/></linearGradient></defs>
  <rect width="100%" height="100%" fill="url(#shade)"/>
  <g font-family="Noto Serif CJK SC" fill="#2b2622">
    <text x="76" y="240" font-size="76" letter-spacing="10">鉴真识珍</text>
    <text x="80" y="326" font-size="35" fill="#8a4f32">仪器检测 · 专家把关 · 链上溯源</text>
  </g></svg>`
// extends the background of the product photo to the left, to make room for the text
const background = await sharp(await drawArt('porcelain-0', 900))
  .resize(540)
  .extend({ left: 585, extendWith: 'copy' })
  .blur(0.4)
  .toBuffer()
// The overlay may not be larger than the image below it. The width fits because 585 + 540 = 1125,
// and the height of 540 relies on a square artwork, because `resize(540)` sets only the width.
await sharp(background)
  .composite([{ input: Buffer.from(bannerText) }])
  .png({ palette: true, colors: 128, effort: 10 })
  .toFile(`${mediaFolder}/banner/jdpg1.png`)

/** Angles of the sample photos, which show owners how to photograph an artwork: from the front, side and top, and close up. */
const cameraAngles: CameraOptions[] = [
  {},
  { rotation: Math.PI / 2 },
  { zoom: 1.08, rotation: 0.12, pitch: 1.25 },
  { zoom: 3, rotation: 0.5 },
]
// The order of the angles decides the file names: the front view becomes `sample-1.jpg` and the
// close-up `sample-4.jpg`. Reordering the list changes which photo each name shows.
for (const [index, camera] of cameraAngles.entries()) {
  // `heightRatio` comes after the spread, so all samples get the same shape, 980 by 636, whatever
  // an angle sets. The empty first entry leaves the camera at the defaults of `renderRotated`.
  await toSharp(await renderRotated('bronze-6', 980, { ...camera, heightRatio: 636 / 980 }))
    .jpeg({ quality: 80 })
    .toFile(`${mediaFolder}/appraisal/sample-${index + 1}.jpg`)
}

// draws certificates on a table, for the page that explains the steps of an appraisal. The images have the proportions of
// the pictures on that page, so that the app does not crop them
for (const [index, certificate] of ['value-2', 'trace-5', 'report'].entries()) {
  // The certificates must already exist in the `chain` folder, which this script only reads. If
  // one is missing, the script stops here, before the floor plan and the steps are written. The
  // crop removes 78 pixels on the left and keeps 864 by 600, almost exactly the proportions of the
  // 812 by 564 area it fills below.
  const certificateImage = await sharp(`${mediaFolder}/chain/${certificate}.jpg`)
    .extract({ left: 78, top: 0, width: 864, height: 600 })
    .toBuffer()
  // The certificate is embedded as base64, so the SVG needs no other file when it is rendered. The
  // blurred dark rectangle lies 6 to the right and 4 below it as a shadow. Both are in one group
  // turned around the center of the image (654, 320), so they stay aligned.
  const tableSvg = `<svg width="1308" height="640">
    <defs><linearGradient id="table" x2="1" y2="1"><stop offset="0" stop-color="#b9a286"/><stop offset="1" stop-color="#8d7458"/></linearGradient>
      <filter id="soft" x="-20%" y="-20%" width="140%" height="140%"><feGaussianBlur stdDeviation="9"/></filter></defs>
    <rect width="1308" height="640" fill="url(#table)"/>
    <g transform="rotate(-1.2 654 320)"><rect x="254" y="42" width="812" height="564" fill="#2a1d10" fill-opacity=".5" filter="url(#soft)"/>
      <image x="248" y="38" width="812" height="564" href="data:image/jpeg;base64,${certificateImage.toString('base64')}"/></g></svg>`
  // Numbered by the order of the list, so `value-2` becomes `paper-1.jpg` and `report` becomes
  // `paper-3.jpg`.
  await sharp(Buffer.from(tableSvg))
    .jpeg({ quality: 82 })
    .toFile(`${mediaFolder}/appraisal/paper-${index + 1}.jpg`)
}

/**
 * Left and top edge, then size, in the units of the floor plan, which is 702 by 734.
 */
type Rect = [x: number, y: number, width: number, height: number]

/** Floor plan of the appraisal center. It needs no labels, because a tap on a room opens its photo. */
function drawFloorPlan(): string {
  // Rooms are 8 units apart, and the pale background between them looks like the walls. The first
  // room ends at y = 14 + 218 = 232, for example, and the one below starts at 240.
  const rooms: [...Rect, floorColor: string][] = [
    [14, 14, 276, 218, '#b98f68'],
    [14, 240, 276, 92, '#c9b297'],
    [14, 340, 276, 380, '#b98f68'],
    [298, 14, 390, 318, '#c9b297'],
    [298, 340, 248, 140, '#9fb0ae'],
    [298, 488, 220, 232, '#b7a48e'],
    [554, 340, 134, 210, '#b98f68'],
    [526, 558, 162, 162, '#a87c56'],
  ]
  // Furniture has positions on the whole plan and not within its room, so moving a room means
  // moving its tables, seats, plants and doors too.
  const tables: Rect[] = [
    [96, 130, 150, 56],
    [150, 440, 104, 56],
    [150, 600, 104, 56],
    [470, 150, 96, 50],
    [400, 396, 116, 50],
    [330, 610, 70, 40],
    [420, 610, 70, 40],
    [420, 520, 70, 40],
    [580, 400, 40, 66],
    [560, 664, 92, 34],
  ]
  // The mapped part puts three pairs of seats around the first table, which fills y = 130 to 186:
  // one row ends at 122 and the other starts at 194, so both are 8 away from it.
  const seats: Rect[] = [
    ...[108, 150, 192].flatMap((x): Rect[] => [
      [x, 104, 30, 18],
      [x, 194, 30, 18],
    ]),
    [186, 412, 32, 20],
    [186, 572, 32, 20],
    [440, 96, 156, 34],
    [610, 150, 34, 60],
    [442, 454, 32, 18],
    [350, 656, 28, 18],
    [440, 656, 28, 18],
    [440, 566, 28, 18],
    [636, 396, 30, 74],
    [590, 636, 32, 20],
  ]
  // Inner doors are 12 thick and cover the wall gap of 8 with 2 to spare on each side: the first
  // fills y = 230 to 242 over the gap from 232 to 240. The one at y = 8 lies on the outer edge and
  // is the entrance.
  const doors: Rect[] = [
    [200, 230, 44, 12],
    [200, 330, 44, 12],
    [288, 262, 12, 44],
    [400, 330, 44, 12],
    [610, 330, 40, 12],
    [460, 8, 80, 10],
    [460, 478, 40, 12],
    [610, 548, 40, 12],
  ]
  const drawRect = ([x, y, width, height]: Rect, fill: string, attributes = '') =>
    `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="${fill}" ${attributes}/>`
  // Later shapes cover earlier ones, so floors come first, then the board lines, one for each 16
  // units of height, then doors and furniture. The shadow filter is on the furniture group only,
  // which keeps floors and doors flat. The output is twice the size of the viewBox, so that it
  // stays sharp.
  return `<svg width="1404" height="1468" viewBox="0 0 702 734">
    <defs><filter id="soft" x="-20%" y="-20%" width="140%" height="140%"><feDropShadow dx="2" dy="4" stdDeviation="4" flood-opacity=".28"/></filter></defs>
    <rect width="702" height="734" rx="10" fill="#f4efe8"/>
    ${rooms.map(([x, y, width, height, floorColor]) => drawRect([x, y, width, height], floorColor)).join('')}
    ${rooms.flatMap(([x, y, width, height]) => Array.from({ length: Math.floor(height / 16) }, (_, i) => `<path d="M${x} ${y + i * 16}h${width}" stroke="#000" stroke-opacity=".05"/>`)).join('')}
    ${doors.map((door) => drawRect(door, '#d8c3a8')).join('')}
    <g filter="url(#soft)">${tables.map((rect) => drawRect(rect, '#efe4d4', 'rx="4"')).join('')}
    ${seats.map((rect) => drawRect(rect, '#66756f', 'rx="6"')).join('')}
    ${[
      [32, 32],
      [268, 700],
      [668, 34],
      [316, 312],
      [668, 700],
    ]
      .map(
        ([x, y]) =>
          `<circle cx="${x}" cy="${y}" r="13" fill="#6f8f6a"/><circle cx="${x - 3}" cy="${y - 3}" r="7" fill="#8aa982"/>`,
      )
      .join('')}</g>
  </svg>`
}
await sharp(Buffer.from(drawFloorPlan()))
  .png({ palette: true, effort: 10 })
  .toFile(`${mediaFolder}/appraisal/plan.png`)

/**
 * The order is the order on the image, where the numbers come from the index.
 */
const steps: [title: string, text: string][] = [
  ['提交申请', '在线填写藏品信息，上传照片'],
  ['审核预约', '三个工作日内审核，约定时间'],
  ['仪器检测', '无损检测材质、器型与痕迹'],
  ['专家鉴定', '两名以上专家独立出具意见'],
  ['报告上链', '领取证书，扫码查看电子报告'],
]
/**
 * Steps are 140 apart, with circles centered at 206, 346, 486, 626 and 766. The connecting line is
 * drawn first, so the circles cover it, and its end at 782 is hidden behind the last one, which
 * reaches 804. A sixth step would be centered at 906, below the viewBox height of 880, so the
 * height and the line would have to grow.
 */
const stepsImage = `<svg width="1220" height="1760" viewBox="0 0 610 880" font-family="Noto Serif CJK SC">
  <rect width="610" height="880" rx="20" fill="#fff"/>
  <text x="305" y="92" font-size="40" letter-spacing="6" text-anchor="middle" fill="#2b2622">鉴定评估步骤</text>
  <path d="M275 122h60" stroke="#98593a" stroke-width="3"/>
  <path d="M98 206v576" stroke="#ead9c8" stroke-width="4"/>
  ${steps
    .map(
      ([title, text], index) => `<g transform="translate(0 ${206 + index * 140})">
      <circle cx="98" cy="0" r="38" fill="#98593a"/>
      <text x="98" y="12" font-size="34" text-anchor="middle" fill="#fff">${index + 1}</text>
      <text x="166" y="-4" font-size="34" fill="#2b2622">${title}</text>
      <text x="166" y="36" font-size="25" fill="#6f665f" font-family="Noto Sans CJK SC">${text}</text></g>`,
    )
    .join('')}
</svg>`
await sharp(Buffer.from(stepsImage))
  .png({ palette: true, effort: 10 })
  .toFile(`${mediaFolder}/appraisal/steps.png`)
