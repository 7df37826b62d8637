import type { ProductQuery } from '@/domain/product/productList'

export type FilterGroup = 'subject' | 'price' | 'size2' | 'age'
/** What is chosen in each group, in the order of the taps. */
export type FilterChoice = Record<FilterGroup, string[]>

export const noChoice = (): FilterChoice => ({ subject: [], price: [], size2: [], age: [] })

/** The groups as they stand on screen. */
export const filterGroups = (
  texts: Record<'theme' | 'price' | 'size' | 'year', string>,
): { group: FilterGroup; name: string }[] => [
  { group: 'subject', name: texts.theme },
  { group: 'price', name: texts.price },
  { group: 'size2', name: texts.size },
  { group: 'age', name: texts.year },
]

const options: Record<FilterGroup, string> = {
  subject: '人物 动物 抽象 静物 卡通 其他',
  price: '500元以下 500~1000元 1000~3000元 3000~5000元 5000~10000元 10000~30000元 30000~50000元 50000元以上',
  size2: '30cm以下 30~50cm 51~80cm 81~120cm 121~150cm 150cm以上',
  age: '2022 2021 2016~2020 2011~2015 2010以前',
}

export const filterOptions = (group: FilterGroup) => options[group].split(' ')

/** The single years that the server knows. */
function years(option: string): string[] {
  const [from, to = from] = option.split('~').map(Number)
  return from ? Array.from({ length: to - from + 1 }, (_, at) => String(from + at)) : [option]
}

const NO_LIMIT = 999_999_999_999

function priceRange(option: string) {
  const [from, to] = option.match(/\d+/g)!.map(Number)
  if (to) return { min: from, max: to }
  return option.endsWith('以下') ? { min: 0, max: from } : { min: from, max: NO_LIMIT }
}

/** Ranges that touch are one. */
function priceRanges(chosen: readonly string[]): { min: number; max: number }[] {
  const ranges: { min: number; max: number }[] = []
  for (const range of chosen.map(priceRange).sort((one, other) => one.min - other.min)) {
    const last = ranges.at(-1)
    if (last?.max === range.min) last.max = range.max
    else ranges.push(range)
  }
  return ranges
}

/** What each group's choice asks for. */
const asks: Record<FilterGroup, (chosen: readonly string[]) => ProductQuery[]> = {
  subject: (chosen) => chosen.map((subject) => ({ subject })),
  price: priceRanges,
  size2: (chosen) => chosen.map((size2) => ({ size2 })),
  age: (chosen) => chosen.flatMap(years).map((age) => ({ age })),
}

/**
 * The platform takes one value of each group at a time, and a piece is listed only if it matches a choice of every
 * group: so there is a question for each combination, and without any choice one for everything.
 */
export function questions(choice: FilterChoice): ProductQuery[] {
  return (Object.keys(asks) as FilterGroup[])
    .map((group) => asks[group](choice[group]))
    .filter(({ length }) => length)
    .reduce<ProductQuery[]>(
      (all, group) => all.flatMap((one) => group.map((more) => ({ ...one, ...more }))),
      [{}],
    )
}
