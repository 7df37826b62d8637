/** What a card can show on its back, by the letter under which the server knows it. */
const works = {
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

export type CardBack = keyof typeof works

export const cardBacks = Object.keys(works) as CardBack[]

const isBack = (key: unknown): key is CardBack => cardBacks.includes(key as CardBack)

/** "A-唐·三彩"; empty for a letter that no card has. */
export const backName = (key?: string) => (isBack(key) ? `${key.toUpperCase()}-${works[key]}` : '')

/** "背面：A-唐三彩", as the records of resales write it; B has a spelling of its own there. */
export const backLabel = (key?: string) =>
  isBack(key) ? `背面：${key === 'b' ? 'B-明乐永青花' : backName(key).replace('·', '')}` : ''
