import type { GoodsQuery } from '@/domain/goods/goodsFeed'

export type FilterGroup = 'subject' | 'price' | 'size2' | 'age'
/** What is chosen in each group, in the order of the taps. */
export type FilterChoice = Record<FilterGroup, string[]>

export const noChoice = (): FilterChoice => ({ subject: [], price: [], size2: [], age: [] })

export const ALL = '全部'

const options: Record<FilterGroup, string> = {
  subject: '人物 动物 抽象 静物 卡通 其他',
  price: '500元以下 500~1000元 1000~3000元 3000~5000元 5000~10000元 10000~30000元 30000~50000元 50000元以上',
  size2: '30cm以下 30~50cm 51~80cm 81~120cm 121~150cm 150cm以上',
  age: '2022 2021 2016~2020 2011~2015 2010以前',
}

export const filterOptions = (group: FilterGroup) => [ALL, ...options[group].split(' ')]

/** The single years that the server knows. */
function years(option: string): (number | string)[] {
  const [from, to = from] = option.split('~').map(Number)
  return from ? Array.from({ length: to - from + 1 }, (_, at) => from + at) : [option]
}

const NO_LIMIT = 999999999999

function priceRange(option?: string): { min?: number; max?: number } {
  const [from, to] = option?.match(/\d+/g)?.map(Number) ?? []
  if (from === undefined) return {}
  if (to !== undefined) return { min: from, max: to }
  return option!.endsWith('以下') ? { min: 0, max: from } : { min: from, max: NO_LIMIT }
}

/** One question for the first choice of every group, one for the second, and so on; without a choice one for all. */
export function questions({ subject, price, size2, age }: FilterChoice): GoodsQuery[] {
  const ages = age.flatMap(years)
  const count = Math.max(1, subject.length, price.length, size2.length, ages.length)
  return Array.from({ length: count }, (_, at) => ({
    subject: subject[at],
    ...priceRange(price[at]),
    size2: size2[at],
    age: ages[at],
  }))
}
