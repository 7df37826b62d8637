import { expect, test } from 'vitest'
import { noChoice, questions, type FilterChoice } from './catalogueFilter'

test.each<[string, Partial<FilterChoice>, object[]]>([
  ['nothing', {}, [{}]],
  [
    'two themes and a price',
    { subject: ['人物', '动物'], price: ['500元以下'] },
    [{ subject: '人物', min: 0, max: 500 }, { subject: '动物' }],
  ],
  [
    'prices without an end',
    { price: ['50000元以上', '500~1000元'] },
    [
      { min: 50000, max: 999999999999 },
      { min: 500, max: 1000 },
    ],
  ],
  [
    'a span of years',
    { age: ['2016~2020'], size2: ['30cm以下'] },
    [{ age: 2016, size2: '30cm以下' }, { age: 2017 }, { age: 2018 }, { age: 2019 }, { age: 2020 }],
  ],
  ['long ago', { age: ['2010以前', '2021'] }, [{ age: '2010以前' }, { age: 2021 }]],
])('the choice of %s asks', (_, choice, asked) => {
  expect(questions({ ...noChoice(), ...choice })).toEqual(asked)
})
