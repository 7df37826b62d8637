/** What the operator's object storage holds for the art cards: each card as it lies in the hand, and their pictures around it. */
import { mkdirSync } from 'node:fs'
import sharp from 'sharp'
import { launch } from '../e2e/browser'
import { drawArt } from '../sandbox/art'
import { backName, type CardBack } from '../src/domain/card/backs'
import { cards, HEIGHT, photo, WIDTH } from './cardPhotos'

/**
 * Relative to the working directory, so the script has to be started in the project's root.
 */
const folder = 'sandbox/media/cards'

/**
 * Embeds a picture in the HTML itself, because a page filled with `setContent` has no folder from
 * which it could load image files.
 */
const inline = (type: string, bytes: Buffer) => `data:image/${type};base64,${bytes.toString('base64')}`

/**
 * `::before` darkens the top and bottom of the picture, where the light text stands, and leaves
 * the middle clear. `::after` draws the gold frame 22 px inside the edge.
 */
const style = `<style>
  body { margin: 0; font-family: 'Noto Serif CJK SC', serif; color: #fbf3e2 }
  .card { position: relative; width: ${WIDTH}px; height: ${HEIGHT}px; background-size: cover; background-position: center }
  .card::before { content: ''; position: absolute; inset: 0;
    background: linear-gradient(#1a1310b8, #1a131000 34%, #1a131000 62%, #1a1310d9) }
  .card::after { content: ''; position: absolute; inset: 22px; border: 2px solid #dcb877; border-radius: 14px;
    box-shadow: 0 0 0 5px #dcb87733 }
  h1 { position: absolute; top: 58px; left: 62px; margin: 0; font-size: 62px; font-weight: 600; letter-spacing: 8px }
  h1 small { display: block; margin-top: 2px; font-size: 30px; font-weight: 400; letter-spacing: 6px; opacity: .86 }
  b { position: absolute; top: 56px; right: 62px; font: 500 64px 'Cormorant Garamond', serif; color: #e6c588 }
  p { position: absolute; bottom: 54px; left: 62px; margin: 0; font-size: 32px; line-height: 1.55; letter-spacing: 3px }
</style>`

/**
 * The texts go in as raw HTML, which lets `about` break its lines with `<br>`.
 */
const card = (picture: Buffer, title: string, under: string, sign: string, about: string) =>
  `${style}<div class="card" style="background-image: url(${inline('jpeg', picture)})">
    <h1>${title}<small>${under}</small></h1><b>${sign}</b><p>${about}</p></div>`

mkdirSync(folder, { recursive: true })
const browser = await launch()
const sheet = await browser.newPage({ viewport: { width: WIDTH, height: HEIGHT } })
/**
 * The screenshot covers the viewport, so the viewport's size sets that of the picture. Calls share
 * one page and must be awaited one after another. Areas that the HTML leaves unpainted stay
 * transparent.
 */
const shoot = async (html: string) => {
  await sheet.setContent(html)
  return sharp(await sheet.screenshot({ omitBackground: true }))
}

/**
 * Follows the key order of `cards`. The fans below pick faces by index, so reordering the cards
 * changes the banner and the prize picture.
 */
const faces: Buffer[] = []
for (const [key, [, , , about]] of Object.entries(cards) as [CardBack, (typeof cards)[CardBack]][]) {
  // Drops two leading characters and splits the rest at the dot: 宋·粉青釉 gives the title 粉青釉 and the
  // subtitle 宋代.
  const [dynasty, ware] = backName(key).slice(2).split('·')
  const face = await shoot(card(await photo(key), ware, `${dynasty}代`, key.toUpperCase(), about))
  faces.push(await face.jpeg({ quality: 80 }).toBuffer())
  await sharp(faces.at(-1)).toFile(`${folder}/${key}.jpg`)
}

const front = await sharp(await drawArt('ink-2-0', 1000))
  .resize(WIDTH, HEIGHT, { fit: 'cover' })
  .jpeg()
  .toBuffer()
const closed = await (
  await shoot(card(front, '千岩竞秀', '限量艺术品藏卡', '', '轻触翻转<br>揭晓背面古瓷'))
)
  .jpeg({ quality: 80 })
  .toBuffer()
await sharp(closed).toFile(`${folder}/closed.jpg`)

const fan = (pictures: Buffer[], width: number, spread: number) =>
  pictures
    .map((picture, place) => {
      // Counts from the middle: five pictures get steps -2 to 2, and a spread of 11 turns them by
      // -22 to 22 degrees. The pivot lies below the cards, so they open like a hand.
      const step = place - (pictures.length - 1) / 2
      return `<img src="${inline('jpeg', picture)}" style="position: absolute; left: 50%; bottom: 0; width: ${width}px;
        margin-left: ${-width / 2}px; border-radius: ${width / 24}px; box-shadow: 0 6px 22px #0007;
        transform-origin: 50% 150%; transform: rotate(${step * spread}deg)">`
    })
    .join('')

// Must come before `shoot`, or the banner would be cut to the size of a card.
await sheet.setViewportSize({ width: 1125, height: 600 })
const banner = await shoot(`<style>
    body { margin: 0; height: 600px; overflow: hidden; background: radial-gradient(at 74% 40%, #6a4630, #2a1c16 62%); color: #f7ead2;
      font-family: 'Noto Serif CJK SC', serif }
    h1 { position: absolute; top: 150px; left: 76px; margin: 0; font-size: 76px; font-weight: 600; letter-spacing: 6px }
    p { position: absolute; top: 296px; left: 80px; margin: 0; font-size: 36px; line-height: 1.75; letter-spacing: 5px; color: #dfc59c }
    div { position: absolute; right: 292px; bottom: 130px }
  </style><h1>艺术品藏卡</h1><p>一面是限量名作<br>一面是千年古瓷</p><div>${fan([faces[2], faces[3], closed, faces[0], faces[7]], 215, 11)}</div>`)
await banner.jpeg({ quality: 82 }).toFile(`${folder}/banner.jpg`)

await sheet.setViewportSize({ width: 660, height: 420 })
/**
 * No background is set, so the picture stays transparent and needs PNG. The medal's line height of
 * 122 px plus two borders of 5 px equals its width of 132 px, which makes it a circle.
 */
const prize = await shoot(`<style>
    div { position: absolute; left: 330px; bottom: 70px }
    b { position: absolute; left: 264px; bottom: 14px; width: 132px; box-sizing: border-box; border: 5px solid #fff3d6; border-radius: 50%;
      background: linear-gradient(#f2cf83, #c68f35); box-shadow: 0 6px 18px #5b38106b; color: #7d4a14; font: 600 66px/122px 'Noto Serif CJK SC', serif;
      text-align: center }
  </style><div>${fan(faces.slice(0, 5), 186, 14)}</div><b>奖</b>`)
await prize.png({ palette: true, quality: 90 }).toFile(`${folder}/prize.png`)
await browser.close()
