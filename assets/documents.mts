/**
 * Generates images that the app loads from the server: sample certificates, pictures that explain the steps of the
 * blockchain services, and the header of the page about group buys.
 */
import { mkdirSync } from 'node:fs'
import sharp from 'sharp'
import { encode } from 'uqr'
import { launchBrowser } from '../e2e/browser'
import { drawArt } from '../sandbox/art'
import { operator } from '../src/settings/operator'

/**
 * The path is relative, so the script has to run from the project folder. Photos are read from
 * this folder and finished pictures are written back into it.
 */
const mediaFolder = 'sandbox/media'
const companyName = operator.company.zh

/** Title and rows of each sample certificate, by file name. */
const certificates: Record<string, [title: string, rows: [name: string, value: string][]]> = {
  'licence.jpg': [
    '营业执照',
    [
      ['名称', companyName],
      ['类型', '有限责任公司'],
      ['住所', operator.appraisalCentre.zh],
      ['成立日期', '2018年6月12日'],
      ['经营范围', '艺术品销售、鉴定评估咨询、展览展示服务、互联网信息服务'],
    ],
  ],
  'auctions.png': [
    '拍卖经营批准证书',
    [
      ['企业名称', operator.affiliate.zh],
      ['经营场所', operator.appraisalCentre.zh],
      ['批准范围', '法律法规允许的拍卖业务'],
      ['有效期至', '2029年6月30日'],
    ],
  ],
  'relics.png': [
    '艺术品经营备案证明',
    [
      ['备案单位', companyName],
      ['经营方式', '网络经营、线下展销'],
      ['备案类别', '书画、雕塑、陶瓷、工艺美术品'],
      ['备案日期', '2018年9月3日'],
    ],
  ],
}

/**
 * Spread into the certificates that concern an artwork, so they all describe the same piece. Its
 * number is also part of the address that `renderGlazeDetails` encodes, so change both together.
 */
const artworkRows: [string, string][] = [
  ['藏品名称', '缠枝莲纹梅瓶'],
  ['藏品编号', 'VL-2026-00128'],
]

/** Value in `stepImages` that is replaced by the image from `renderGlazeDetails`. */
const GLAZE_DETAILS = 'traces'

/** Renders nine magnified details of a glaze, by which an artwork can be identified, and a QR code. */
async function renderGlazeDetails(): Promise<Buffer> {
  const qrCode = encode('https://velmora.example/VL-2026-00128', { border: 2 })
  // Turns each dark module into a closed 1 × 1 square and skips light ones, so the whole code
  // becomes one path measured in modules. A dark module in column 3 of row 2 gives `M3 2h1v1h-1z`.
  const dotPaths = qrCode.data
    .flatMap((row, y) => row.map((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : '')))
    .join('')
  // Frames are 160 wide with gaps of 20: columns start at x 70, 250 and 430, rows at y 40, 220 and
  // 400. The grid ends at x 590, which leaves the right side free for the QR code.
  const frameOutlines = [0, 1, 2]
    .flatMap((row) =>
      [0, 1, 2].map(
        (column) => `<rect x="${70 + column * 180}" y="${40 + row * 180}" width="160" height="160"/>`,
      ),
    )
    .join('')
  // Dividing 230 by the module count makes a code of any size fill 230 × 230 units. With the
  // offset of 10 and 15, it sits centered on the panel of 250 × 260.
  const overlaySvg = `<svg width="1020" height="600"><g fill="none" stroke="#fff" stroke-width="4">${frameOutlines}</g>
    <g transform="translate(700 170)"><rect width="250" height="260" rx="12" fill="#fbf7ee"/><path transform="translate(10 15) scale(${230 / qrCode.size})" d="${dotPaths}" fill="#2b2622"/></g></svg>`
  // The art is cropped to 1020 × 600 before the overlay is laid on it, so the coordinates of the
  // overlay are pixels of the final picture.
  return sharp(await drawArt('porcelain-360-1', 1020))
    .resize(1020, 600, { fit: 'cover' })
    .composite([{ input: Buffer.from(overlaySvg) }])
    .toBuffer()
}

/** Pictures that explain the steps of each blockchain service: a certificate to create, or the path of an existing image. */
const stepImages: Record<string, (typeof certificates)[string] | string> = {
  'trace-1': 'appraisal/instrument-3.jpg',
  'trace-2': 'zhuangxiu/专家办公室.png',
  'trace-3': [
    '司法服务存证函',
    [...artworkRows, ['存证事项', '检测数据、鉴定意见与成交记录'], ['存证日期', '2026年3月18日']],
  ],
  'trace-4': GLAZE_DETAILS,
  'trace-5': [
    '链上溯源证书',
    [...artworkRows, ['上链记录', '检测、鉴定、成交、流转共四条'], ['查验方式', '凭藏品编号随时查验']],
  ],
  'right-1': [
    '持有人身份证明',
    [
      ['持有人', '张某某'],
      ['证件类型', '居民身份证'],
      ['核验方式', '实名认证'],
      ['核验结果', '一致'],
    ],
  ],
  'right-2': ['权属证明书', [...artworkRows, ['权利人', '张某某'], ['取得方式', '平台购藏']]],
  'real-1': 'appraisal/instrument-1.jpg',
  'real-2': 'zhuangxiu/会议室.png',
  'value-1': 'zhuangxiu/鉴定师.png',
  report: [
    '鉴定证书',
    [...artworkRows, ['鉴定结论', '胎、釉、彩料与所标年代相符'], ['电子报告', '扫描证书二维码查看']],
  ],
  'value-2': [
    '评估证书',
    [...artworkRows, ['评估方法', '市场比较法，按品相系数调整'], ['评估日期', '2026年3月20日']],
  ],
}

/** Placeholders for documents that only the owner of an artwork may read. */
const privateDocuments: typeof certificates = Object.fromEntries(
  [
    ['jiqi.png', '鉴定证书', '鉴定数据'],
    ['zhuanjia.png', '评估证书', '评估数据'],
    ['sifa.png', '权属声明', '声明全文'],
    ['qrkat8lyfw866eslsnx8.jpg', '持有人身份证明', '证件信息'],
    ['eulp7huukpedj8kkutna.jpg', '持有藏品证明', '取得凭证'],
    ['3z4hgeo8duknd94g28c9.png', '鉴定评估报告', '报告全文'],
  ].map(([file, title, contentName]) => [
    file,
    [
      title,
      [
        [contentName, '已存档，不公开展示'],
        ['查阅方式', '经持有人授权后，向客服申请查阅'],
      ],
    ],
  ]),
)

/**
 * The frame's height of 392 includes its border and padding. With 26 of body padding above and
 * below, it adds up to 444, the height of the viewport below; change them together or the
 * screenshot is cut off or gains a blank strip.
 */
const createCertificateHtml = (title: string, rows: [string, string][]) => `
  <style>
    body { margin: 0; padding: 26px; background: #fbf7ee; color: #3a332c; font: 17px/1.7 'Noto Serif CJK SC', serif }
    main { position: relative; border: 6px double #b0704c; padding: 34px 44px; height: 392px; box-sizing: border-box }
    h1 { margin: 0 0 22px; font-size: 34px; letter-spacing: 8px; text-align: center; color: #8f5434 }
    p { display: flex; margin: 0 0 8px } b { flex: none; width: 110px; font-weight: normal; color: #786f68 }
    i { position: absolute; right: 46px; bottom: 26px; padding: 2px 14px; border: 2px solid #c8342b; color: #c8342b;
      font-style: normal; letter-spacing: 6px; transform: rotate(-8deg) }
  </style>
  <main><h1>${title}</h1>${rows.map(([name, value]) => `<p><b>${name}</b>${value}</p>`).join('')}<i>样张</i></main>`

// `toFile` does not create folders, so they must exist before the first picture is saved.
// `recursive` also lets a second run pass when they are already there.
mkdirSync(`${mediaFolder}/certificates`, { recursive: true })
const browser = await launchBrowser()
/**
 * At a scale of 1.5, a screenshot measures 960 × 666 pixels. The loops share this page and replace
 * its content each time, so each screenshot has to finish before the next `setContent`.
 */
const browserPage = await browser.newPage({ viewport: { width: 640, height: 444 }, deviceScaleFactor: 1.5 })
for (const [file, [title, rows]] of Object.entries(certificates)) {
  await browserPage.setContent(createCertificateHtml(title, rows))
  const picture = sharp(await browserPage.screenshot())
  // The file name decides the encoding, so renaming an entry to another extension also changes its
  // format. PNGs are reduced to a palette, which suits flat colors and text.
  await (file.endsWith('.jpg') ? picture.jpeg({ quality: 84 }) : picture.png({ palette: true })).toFile(
    `${mediaFolder}/certificates/${file}`,
  )
}
mkdirSync(`${mediaFolder}/chain`, { recursive: true })
for (const [name, image] of Object.entries(stepImages)) {
  if (typeof image !== 'string') await browserPage.setContent(createCertificateHtml(...image))
  // A certificate comes from the page filled just above. For strings, the marker has to be tested
  // before the fallback, which would otherwise take it for a file name in the media folder.
  const picture =
    typeof image !== 'string'
      ? await browserPage.screenshot()
      : image === GLAZE_DETAILS
        ? await renderGlazeDetails()
        : `${mediaFolder}/${image}`
  // Photos are cropped to fill the picture, but a certificate must stay whole: 960 × 666 shrinks
  // to about 865 × 600. The bars left at its sides get the background color of the certificate
  // page, so they blend in.
  await sharp(picture)
    .resize(1020, 600, { fit: typeof image === 'string' ? 'cover' : 'contain', background: '#fbf7ee' })
    .jpeg({ quality: 78 })
    .toFile(`${mediaFolder}/chain/${name}.jpg`)
}
// These go into the same folder as the steps, but keep their own file names and the full size of
// the screenshot.
for (const [file, document] of Object.entries(privateDocuments)) {
  await browserPage.setContent(createCertificateHtml(...document))
  const picture = sharp(await browserPage.screenshot())
  await (file.endsWith('.jpg') ? picture.jpeg({ quality: 84 }) : picture.png({ palette: true })).toFile(
    `${mediaFolder}/chain/${file}`,
  )
}
await browser.close()

// Needs no page, so the browser is already closed. Where the scaled art is taller than 480,
// `bottom` trims it from the top.
await sharp(await drawArt('ink-9-0', 1600))
  .resize(1125, 480, { fit: 'cover', position: 'bottom' })
  .jpeg({ quality: 80 })
  .toFile(`${mediaFolder}/group-buy.jpg`)
