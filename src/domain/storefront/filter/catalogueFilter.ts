import type { ProductQuery } from '@/domain/product/productList'

/** A group of filter options. `size2` is the size, and `age` the year of the artwork. */
export type FilterGroup = 'subject' | 'price' | 'size2' | 'age'
/** The chosen options of each group, in the order in which they were tapped. */
export type FilterChoice = Record<FilterGroup, string[]>

export const createEmptyChoice = (): FilterChoice => ({ subject: [], price: [], size2: [], age: [] })

export const getFilterGroups = (
  texts: Record<'theme' | 'price' | 'size' | 'year', string>,
): { group: FilterGroup; name: string }[] => [
  { group: 'subject', name: texts.theme },
  { group: 'price', name: texts.price },
  { group: 'size2', name: texts.size },
  { group: 'age', name: texts.year },
]

const optionsByGroup: Record<FilterGroup, string> = {
  subject: '人物 动物 抽象 静物 卡通 其他',
  price: '500元以下 500~1000元 1000~3000元 3000~5000元 5000~10000元 10000~30000元 30000~50000元 50000元以上',
  size2: '30cm以下 30~50cm 51~80cm 81~120cm 121~150cm 150cm以上',
  age: '2022 2021 2016~2020 2011~2015 2010以前',
}

export const getFilterOptions = (group: FilterGroup) => optionsByGroup[group].split(' ')

/**
 * Converts a range of years to a list of years, because the server doesn't accept ranges such as "2016~2020". It does
 * accept "2010以前" (before 2010), so this option stays as it is.
 */
function expandYears(option: string): string[] {
  const [firstYear, lastYear = firstYear] = option.split('~').map(Number)
  return firstYear
    ? Array.from({ length: lastYear - firstYear + 1 }, (_, index) => String(firstYear + index))
    : [option]
}

/** Highest price in a request without an upper limit. */
const MAX_PRICE = 999_999_999_999

/** Converts an option such as "500~1000元" to a price range. */
function toPriceRange(option: string) {
  const [firstPrice, secondPrice] = option.match(/\d+/g)!.map(Number)
  if (secondPrice) return { min: firstPrice, max: secondPrice }
  return option.endsWith('以下') ? { min: 0, max: firstPrice } : { min: firstPrice, max: MAX_PRICE }
}

function toMergedPriceRanges(chosen: readonly string[]): { min: number; max: number }[] {
  const ranges: { min: number; max: number }[] = []
  for (const range of chosen.map(toPriceRange).sort((a, b) => a.min - b.min)) {
    const previousRange = ranges.at(-1)
    if (previousRange?.max === range.min) previousRange.max = range.max
    else ranges.push(range)
  }
  return ranges
}

const queryCreatorsByGroup: Record<FilterGroup, (chosen: readonly string[]) => ProductQuery[]> = {
  subject: (chosen) => chosen.map((subject) => ({ subject })),
  price: toMergedPriceRanges,
  size2: (chosen) => chosen.map((size2) => ({ size2 })),
  age: (chosen) => chosen.flatMap(expandYears).map((age) => ({ age })),
}

/**
 * Returns the queries that together find all products that match the filter. Users can choose several options in a
 * group, but the server accepts only one per request. There is therefore one query for each combination of options. If
 * nothing is chosen, there is a single empty query.
 */
export function toProductQueries(choice: FilterChoice): ProductQuery[] {
  return (Object.keys(queryCreatorsByGroup) as FilterGroup[])
    .map((group) => queryCreatorsByGroup[group](choice[group]))
    .filter(({ length }) => length)
    .reduce<ProductQuery[]>(
      (queries, conditions) =>
        queries.flatMap((query) => conditions.map((condition) => ({ ...query, ...condition }))),
      [{}],
    )
}
