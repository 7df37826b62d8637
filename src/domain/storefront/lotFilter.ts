import type { GoodsQuery } from '@/domain/goods/goodsFeed'

export const noChoice = () => ({
  subject: [] as string[],
  price: [] as string[],
  size2: [] as string[],
  age: [] as string[],
})
export type LotChoice = ReturnType<typeof noChoice>

/** What the lots of the cultural-creative mall can be chosen by. */
export const lotOptions: Record<keyof LotChoice, readonly string[]> = {
  subject: ['人物', '动物', '抽象', '静物', '卡通', '其他'],
  price: [
    '500元以下',
    '500~1000元',
    '1000~3000元',
    '3000~5000元',
    '5000~10000元',
    '10000~30000元',
    '30000~50000元',
    '50000元以上',
  ],
  size2: ['30cm以下', '30~50cm', '51~80cm', '81~120cm', '121~150cm', '150cm以上'],
  age: ['2022', '2021', '2016~2020', '2011~2015', '2010以前'],
}

const NO_LIMIT = 999_999_999_999

function priceRange(option: string) {
  const [from, to] = option.match(/\d+/g)!.map(Number)
  if (to) return { min: from, max: to }
  return option.endsWith('以下') ? { min: 0, max: from } : { min: from, max: NO_LIMIT }
}

function yearsOf(option: string): string[] {
  const [from, to] = option.split('~').map(Number)
  return to ? Array.from({ length: to - from + 1 }, (_, at) => String(from + at)) : [option]
}

/**
 * The platform takes one value of each kind at a time: the first ones go together, then the second ones, and so on.
 * Without any choice there is one question, for everything.
 */
export function lotQuestions({ subject, price, size2, age }: LotChoice): GoodsQuery[] {
  const years = age.flatMap(yearsOf)
  const count = Math.max(1, ...[subject, price, size2, years].map(({ length }) => length))
  return Array.from({ length: count }, (_, at) => ({
    ...(subject[at] && { subject: subject[at] }),
    ...(price[at] && priceRange(price[at])),
    ...(size2[at] && { size2: size2[at] }),
    ...(years[at] && { age: years[at] }),
  }))
}
