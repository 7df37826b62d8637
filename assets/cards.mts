/** What the operator's object storage holds for the art cards: each card as it lies in the hand, and their pictures around it. */
import { mkdirSync } from 'node:fs'
import sharp from 'sharp'
import { launch } from '../e2e/browser'
import { drawArt } from '../sandbox/art'
import { raw } from '../sandbox/art/picture'
import { vessel } from '../sandbox/art/porcelain'
import { backName, type CardBack } from '../src/domain/card/backs'

const folder = 'sandbox/media/cards'
const [WIDTH, HEIGHT, PIECE] = [600, 840, 500]

type Vessel = Parameters<typeof vessel>

const cards: Record<CardBack, [form: Vessel[0], glaze: Vessel[1], seed: number, about: string]> = {
  a: ['罐', '三彩', 1, '低温铅釉交融流淌<br>黄绿白三色斑斓如霞'],
  b: ['梅瓶', '青花牡丹纹', 2, '苏麻离青发色浓艳<br>缠枝花卉疏朗大气'],
  c: ['天球瓶', '霁蓝釉', 3, '入窑一色高温烧成<br>沉静如雨后的深空'],
  d: ['玉壶春瓶', '珐琅彩', 4, '宫廷画师执笔设色<br>瓷胎之上工笔重彩'],
  e: ['葫芦瓶', '粉青釉', 5, '釉如凝脂色若春山<br>宋人以素为至美'],
  f: ['杯', '斗彩', 6, '釉下青花先勾轮廓<br>釉上五彩再填春色'],
  g: ['赏瓶', '粉彩轧道', 7, '色地轧出凤尾细纹<br>再绘花卉锦上添花'],
  h: ['梅瓶', '青花鱼藻纹', 8, '钴蓝入瓷构图饱满<br>鱼藻之间意气豪放'],
  i: ['碗', '青花缠枝莲纹', 9, '青花之始笔意质朴<br>曾随海舶远行异域'],
}

const inline = (type: string, bytes: Buffer) => `data:image/${type};base64,${bytes.toString('base64')}`

/** The piece on a ground that goes on to the card's edges. */
async function photo([form, glaze, seed]: (typeof cards)[CardBack]): Promise<Buffer> {
  const picture = await vessel(form, glaze, seed, 0, PIECE)
  const [beside, above] = [(WIDTH - PIECE) / 2, Math.round((HEIGHT - picture.height) * 0.68)]
  const below = HEIGHT - picture.height - above
  return raw(picture)
    .extend({ top: above, bottom: below, left: beside, right: beside, extendWith: 'copy' })
    .jpeg({ quality: 92 })
    .toBuffer()
}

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

const card = (picture: Buffer, title: string, under: string, sign: string, about: string) =>
  `${style}<div class="card" style="background-image: url(${inline('jpeg', picture)})">
    <h1>${title}<small>${under}</small></h1><b>${sign}</b><p>${about}</p></div>`

mkdirSync(folder, { recursive: true })
const browser = await launch()
const sheet = await browser.newPage({ viewport: { width: WIDTH, height: HEIGHT } })
const shoot = async (html: string) => {
  await sheet.setContent(html)
  return sharp(await sheet.screenshot({ omitBackground: true }))
}

const faces: Buffer[] = []
for (const [key, what] of Object.entries(cards) as [CardBack, (typeof cards)[CardBack]][]) {
  const [dynasty, ware] = backName(key).slice(2).split('·')
  const face = await shoot(card(await photo(what), ware, `${dynasty}代`, key.toUpperCase(), what[3]))
  faces.push(await face.jpeg({ quality: 80 }).toBuffer())
  await sharp(faces.at(-1)).toFile(`${folder}/${key}.jpg`)
  await sharp(`src/static/zefDANFT/static/images/card_${key}.png`)
    .grayscale()
    .linear(0.5, 118)
    .png({ palette: true })
    .toFile(`${folder}/grey-${key}.png`)
}

const front = await sharp(await drawArt('ink-2', 1000))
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
      const step = place - (pictures.length - 1) / 2
      return `<img src="${inline('jpeg', picture)}" style="position: absolute; left: 50%; bottom: 0; width: ${width}px;
        margin-left: ${-width / 2}px; border-radius: ${width / 24}px; box-shadow: 0 6px 22px #0007;
        transform-origin: 50% 150%; transform: rotate(${step * spread}deg)">`
    })
    .join('')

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
const prize = await shoot(`<style>
    div { position: absolute; left: 330px; bottom: 70px }
    b { position: absolute; left: 264px; bottom: 14px; width: 132px; box-sizing: border-box; border: 5px solid #fff3d6; border-radius: 50%;
      background: linear-gradient(#f2cf83, #c68f35); box-shadow: 0 6px 18px #5b38106b; color: #7d4a14; font: 600 66px/122px 'Noto Serif CJK SC', serif;
      text-align: center }
  </style><div>${fan(faces.slice(0, 5), 186, 14)}</div><b>奖</b>`)
await prize.png({ palette: true, quality: 90 }).toFile(`${folder}/prize.png`)
await browser.close()
