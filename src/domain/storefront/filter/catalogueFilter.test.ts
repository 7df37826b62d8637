import { expect, test } from 'vitest'
import { createEmptyChoice, toProductQueries, type FilterChoice } from './catalogueFilter'

test.each<[string, Partial<FilterChoice>, object[]]>([
  ['a single query without conditions if nothing is chosen', {}, [{}]],
  [
    'a separate query with the same price range for each chosen subject',
    { subject: ['人物', '动物'], price: ['500元以下'] },
    [
      { subject: '人物', min: 0, max: 500 },
      { subject: '动物', min: 0, max: 500 },
    ],
  ],
  [
    'a single query for adjacent price ranges',
    { price: ['50000元以上', '1000~3000元', '500~1000元'] },
    [
      { min: 500, max: 3000 },
      { min: 50000, max: 999999999999 },
    ],
  ],
  [
    'a query for each combination of a chosen year and size',
    { age: ['2016~2020', '2010以前'], size2: ['30cm以下', '30~50cm'] },
    ['30cm以下', '30~50cm'].flatMap((size2) =>
      ['2016', '2017', '2018', '2019', '2020', '2010以前'].map((age) => ({ size2, age })),
    ),
  ],
])('the product filter creates %s', (_, choice, queries) => {
  expect(toProductQueries({ ...createEmptyChoice(), ...choice })).toEqual(queries)
})
