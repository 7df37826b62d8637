/** Names of the artworks on the backs of the cards, by the letters that the server uses for them. */
const artworkNames = {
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

/** Letter of the artwork on the back of a card. */
export type CardBack = keyof typeof artworkNames

export const cardBacks = Object.keys(artworkNames) as CardBack[]

const isCardBack = (letter: unknown): letter is CardBack => cardBacks.includes(letter as CardBack)

/** The name of a card's back, for example "A-唐·三彩". Empty for an unknown letter. */
export const getBackName = (letter?: string) =>
  isCardBack(letter) ? `${letter.toUpperCase()}-${artworkNames[letter]}` : ''

/**
 * The label of a card's back in the resale history, for example "背面：A-唐三彩". The resale history writes the names
 * without a dot, and calls back B "明乐永青花".
 */
export const getBackLabel = (letter?: string) =>
  isCardBack(letter) ? `背面：${letter === 'b' ? 'B-明乐永青花' : getBackName(letter).replace('·', '')}` : ''
