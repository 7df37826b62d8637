/** Photos of the porcelain vessels on the backs of the art cards. */
import { toSharp } from '../sandbox/art/picture'
import { drawVessel } from '../sandbox/art/porcelain'
import type { CardBack } from '../src/domain/card/backs'

export const [CARD_WIDTH, CARD_HEIGHT] = [600, 840]
const RENDER_SIZE = 680

type VesselArguments = Parameters<typeof drawVessel>

export const cardDesigns: Record<
  CardBack,
  [form: VesselArguments[0], glaze: VesselArguments[1], seed: number, description: string]
> = {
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

/** Renders the vessel on a card back, and extends the background of the square photo to the edges of the card. */
export async function renderCardPhoto(cardBack: CardBack): Promise<Buffer> {
  const [form, glaze, seed] = cardDesigns[cardBack]
  const picture = await drawVessel(form, glaze, seed, 0, RENDER_SIZE)
  const topMargin = Math.round((CARD_HEIGHT - RENDER_SIZE) * 0.62)
  return toSharp(picture)
    .extract({ left: (RENDER_SIZE - CARD_WIDTH) / 2, top: 0, width: CARD_WIDTH, height: RENDER_SIZE })
    .extend({ top: topMargin, bottom: CARD_HEIGHT - RENDER_SIZE - topMargin, extendWith: 'copy' })
    .jpeg({ quality: 92 })
    .toBuffer()
}
