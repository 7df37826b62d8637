/** Each card has one of these artworks on its back. The keys are the letters that the server uses for them. */
const artworks = {
  a: '唐·三彩',
  b: '明·永乐青花',
  c: '明·霁蓝釉',
  d: '清·珐琅彩',
  e: '宋·青瓷',
  f: '明·斗彩',
  g: '清·粉彩轧道瓷',
  h: '元·青花',
  i: '唐·青花',
}

/** The back of a card, as a letter. */
export type CardBack = keyof typeof artworks

export const cardBacks = Object.keys(artworks) as CardBack[]

const isBack = (letter: unknown): letter is CardBack => cardBacks.includes(letter as CardBack)

/** The name of a card's back, for example "A-唐·三彩". Empty for an unknown letter. */
export const backName = (letter?: string) =>
  isBack(letter) ? `${letter.toUpperCase()}-${artworks[letter]}` : ''

/** The label of a card's back in the resale history, for example "背面：A-唐三彩". Only this page spells B differently. */
export const backLabel = (letter?: string) =>
  isBack(letter) ? `背面：${letter === 'b' ? 'B-明乐永青花' : backName(letter).replace('·', '')}` : ''
