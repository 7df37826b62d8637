import type { ProductQuery } from '@/domain/product/productList'

export type FilterGroup = 'subject' | 'price' | 'size2' | 'age'
/** The chosen options of each group, in the order in which they were tapped. */
export type FilterChoice = Record<FilterGroup, string[]>

export const emptyChoice = (): FilterChoice => ({ subject: [], price: [], size2: [], age: [] })

/** The groups in display order. */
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

/** Expands a range of years, because the server only accepts single years. */
function expandYears(option: string): string[] {
  const [from, to = from] = option.split('~').map(Number)
  return from ? Array.from({ length: to - from + 1 }, (_, index) => String(from + index)) : [option]
}

const NO_LIMIT = 999_999_999_999

function priceRange(option: string) {
  const [from, to] = option.match(/\d+/g)!.map(Number)
  if (to) return { min: from, max: to }
  return option.endsWith('以下') ? { min: 0, max: from } : { min: from, max: NO_LIMIT }
}

/** The chosen price ranges, with adjacent ones merged. */
function priceRanges(chosen: readonly string[]): { min: number; max: number }[] {
  const ranges: { min: number; max: number }[] = []
  for (const range of chosen.map(priceRange).sort((a, b) => a.min - b.min)) {
    const last = ranges.at(-1)
    if (last?.max === range.min) last.max = range.max
    else ranges.push(range)
  }
  return ranges
}

/** Converts the choice of each group to queries. */
const groupQueries: Record<FilterGroup, (chosen: readonly string[]) => ProductQuery[]> = {
  subject: (chosen) => chosen.map((subject) => ({ subject })),
  price: priceRanges,
  size2: (chosen) => chosen.map((size2) => ({ size2 })),
  age: (chosen) => chosen.flatMap(expandYears).map((age) => ({ age })),
}

/**
 * The queries for a choice. The server accepts only one value per group, but a product has to match any of the chosen
 * options in every group. So there is one query for each combination, and a single empty one without a choice.
 */
export function toProductQueries(choice: FilterChoice): ProductQuery[] {
  return (Object.keys(groupQueries) as FilterGroup[])
    .map((group) => groupQueries[group](choice[group]))
    .filter(({ length }) => length)
    .reduce<ProductQuery[]>(
      (queries, group) => queries.flatMap((query) => group.map((condition) => ({ ...query, ...condition }))),
      [{}],
    )
}
