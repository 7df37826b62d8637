/** The artworks on the backs of cards, by the letters that the server uses for them. */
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

export type CardBack = keyof typeof artworks

export const cardBacks = Object.keys(artworks) as CardBack[]

const isBack = (key: unknown): key is CardBack => cardBacks.includes(key as CardBack)

/** For example "A-唐·三彩"; empty for an unknown letter. */
export const backName = (key?: string) => (isBack(key) ? `${key.toUpperCase()}-${artworks[key]}` : '')

/** For example "背面：A-唐三彩", the format of the resale history. That page spells the name of B differently. */
export const backLabel = (key?: string) =>
  isBack(key) ? `背面：${key === 'b' ? 'B-明乐永青花' : backName(key).replace('·', '')}` : ''
