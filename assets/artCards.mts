/**
 * Generates the images of the art cards that are stored on the server: the cards themselves, a banner and the prize.
 */
import { mkdirSync } from 'node:fs'
import sharp from 'sharp'
import { launchBrowser } from '../e2e/browser'
import { drawArt } from '../sandbox/art'
import { getBackName, type CardBack } from '../src/domain/card/backs'
import { cardDesigns, CARD_HEIGHT, renderCardPhoto, CARD_WIDTH } from './cardPhotos'

const outputFolder = 'sandbox/media/cards'

/**
 * Embeds a picture in the HTML itself, because the page is filled with `setContent` and has no
 * folder from which to load files.
 */
const toDataUrl = (format: string, bytes: Buffer) => `data:image/${format};base64,${bytes.toString('base64')}`

/**
 * `::before` darkens the top and bottom of the picture, where the text is, and leaves the middle
 * clear. It comes before the texts in the card, so they are painted over it. `::after` draws the
 * golden border on top.
 */
const sharedStyles = `<style>
  body { margin: 0; font-family: 'Noto Serif CJK SC', serif; color: #fbf3e2 }
  .card { position: relative; width: ${CARD_WIDTH}px; height: ${CARD_HEIGHT}px; background-size: cover; background-position: center }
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
 * The texts are inserted as HTML without escaping, so a description can contain `<br>`, as that of
 * the closed card does. An empty `cardLetter` leaves the corner blank.
 */
const createCardHtml = (
  picture: Buffer,
  title: string,
  subtitle: string,
  cardLetter: string,
  description: string,
) =>
  `${sharedStyles}<div class="card" style="background-image: url(${toDataUrl('jpeg', picture)})">
    <h1>${title}<small>${subtitle}</small></h1><b>${cardLetter}</b><p>${description}</p></div>`

mkdirSync(outputFolder, { recursive: true })
const browser = await launchBrowser()
/**
 * One page draws all the images. Its viewport decides the size of each screenshot, so it is
 * changed before the banner and again before the prize.
 */
const page = await browser.newPage({ viewport: { width: CARD_WIDTH, height: CARD_HEIGHT } })
/**
 * Returns a sharp pipeline instead of a file, so that each caller picks its own format.
 * `omitBackground` keeps unpainted areas transparent, which the prize needs. The calls share one
 * page, so each must finish before the next starts.
 */
const renderHtml = async (html: string) => {
  await page.setContent(html)
  return sharp(await page.screenshot({ omitBackground: true }))
}

/**
 * Filled in the order of `cardDesigns`; the banner and the prize pick their cards by position, so
 * reordering the designs changes these images.
 */
const cardImages: Buffer[] = []
// `Object.entries` gives plain string keys, so the cast restores the card type. Only the fourth
// value of a design, the description, is needed here.
for (const [cardBack, [, , , description]] of Object.entries(cardDesigns) as [
  CardBack,
  (typeof cardDesigns)[CardBack],
][]) {
  // Drops the first two characters and splits the rest at the dot: two characters followed by 宋·汝窑
  // would give 宋 and 汝窑, shown as the subtitle 宋代 and the title 汝窑.
  const [dynasty, ware] = getBackName(cardBack).slice(2).split('·')
  const cardImage = await renderHtml(
    createCardHtml(
      await renderCardPhoto(cardBack),
      ware,
      `${dynasty}代`,
      cardBack.toUpperCase(),
      description,
    ),
  )
  cardImages.push(await cardImage.jpeg({ quality: 80 }).toBuffer())
  await sharp(cardImages.at(-1)).toFile(`${outputFolder}/${cardBack}.jpg`)
}

/**
 * `cover` fills the whole card and cuts off what exceeds its proportions, so the artwork is not
 * distorted.
 */
const frontPhoto = await sharp(await drawArt('ink-2-0', 1000))
  .resize(CARD_WIDTH, CARD_HEIGHT, { fit: 'cover' })
  .jpeg()
  .toBuffer()
/**
 * Encoded to a buffer as well as a file, because the banner shows this card in the middle of its
 * fan.
 */
const frontImage = await (
  await renderHtml(createCardHtml(frontPhoto, '千岩竞秀', '限量艺术品藏卡', '', '轻触翻转<br>揭晓背面古瓷'))
)
  .jpeg({ quality: 80 })
  .toBuffer()
await sharp(frontImage).toFile(`${outputFolder}/closed.jpg`)

/**
 * The cards are placed at the same spot and then turned around a point half a card height below
 * their lower edge, which spreads them like a hand of cards. Later pictures overlap earlier ones.
 */
const createCardFanHtml = (pictures: Buffer[], width: number, degreesBetweenCards: number) =>
  pictures
    .map((picture, index) => {
      // Counts from the middle card: five pictures give -2 to 2, which at 11 degrees is -22, -11,
      // 0, 11 and 22. An even number gives halves, so that no card stands upright.
      const stepsFromCenter = index - (pictures.length - 1) / 2
      return `<img src="${toDataUrl('jpeg', picture)}" style="position: absolute; left: 50%; bottom: 0; width: ${width}px;
        margin-left: ${-width / 2}px; border-radius: ${width / 24}px; box-shadow: 0 6px 22px #0007;
        transform-origin: 50% 150%; transform: rotate(${stepsFromCenter * degreesBetweenCards}deg)">`
    })
    .join('')

await page.setViewportSize({ width: 1125, height: 600 })
/**
 * The `div` contains only absolutely positioned images and so has no width. The fan is thus
 * centered 292 from the right, at x = 833, where the glow of the background also has its center
 * (74% of 1125). The last index needs at least eight designs.
 */
const bannerImage = await renderHtml(`<style>
    body { margin: 0; height: 600px; overflow: hidden; background: radial-gradient(at 74% 40%, #6a4630, #2a1c16 62%); color: #f7ead2;
      font-family: 'Noto Serif CJK SC', serif }
    h1 { position: absolute; top: 150px; left: 76px; margin: 0; font-size: 76px; font-weight: 600; letter-spacing: 6px }
    p { position: absolute; top: 296px; left: 80px; margin: 0; font-size: 36px; line-height: 1.75; letter-spacing: 5px; color: #dfc59c }
    div { position: absolute; right: 292px; bottom: 130px }
  </style><h1>艺术品藏卡</h1><p>一面是限量名作<br>一面是千年古瓷</p><div>${createCardFanHtml([cardImages[2], cardImages[3], frontImage, cardImages[0], cardImages[7]], 215, 11)}</div>`)
await bannerImage.jpeg({ quality: 82 }).toFile(`${outputFolder}/banner.jpg`)

await page.setViewportSize({ width: 660, height: 420 })
/**
 * No background is set, so the prize stays transparent around the cards. Fan and badge share the
 * center x = 330, half of the viewport: the badge is 132 wide and starts at 264.
 */
const prizeImage = await renderHtml(`<style>
    div { position: absolute; left: 330px; bottom: 70px }
    b { position: absolute; left: 264px; bottom: 14px; width: 132px; box-sizing: border-box; border: 5px solid #fff3d6; border-radius: 50%;
      background: linear-gradient(#f2cf83, #c68f35); box-shadow: 0 6px 18px #5b38106b; color: #7d4a14; font: 600 66px/122px 'Noto Serif CJK SC', serif;
      text-align: center }
  </style><div>${createCardFanHtml(cardImages.slice(0, 5), 186, 14)}</div><b>奖</b>`)
// PNG is needed here because JPEG has no transparency; the palette keeps the file small.
await prizeImage.png({ palette: true, quality: 90 }).toFile(`${outputFolder}/prize.png`)
await browser.close()
