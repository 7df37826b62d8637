import { expect, test } from 'vitest'
import { noChoice, questions, type FilterChoice } from './catalogueFilter'

test.each<[string, Partial<FilterChoice>, object[]]>([
  ['nothing', {}, [{}]],
  [
    'two themes and a price',
    { subject: ['人物', '动物'], price: ['500元以下'] },
    [
      { subject: '人物', min: 0, max: 500 },
      { subject: '动物', min: 0, max: 500 },
    ],
  ],
  [
    'prices, some side by side',
    { price: ['50000元以上', '1000~3000元', '500~1000元'] },
    [
      { min: 500, max: 3000 },
      { min: 50000, max: 999999999999 },
    ],
  ],
  [
    'a span of years and two sizes',
    { age: ['2016~2020', '2010以前'], size2: ['30cm以下', '30~50cm'] },
    ['30cm以下', '30~50cm'].flatMap((size2) =>
      ['2016', '2017', '2018', '2019', '2020', '2010以前'].map((age) => ({ size2, age })),
    ),
  ],
])('the choice of %s asks', (_, choice, asked) => {
  expect(questions({ ...noChoice(), ...choice })).toEqual(asked)
})
