import { expect, test } from 'vitest'
import { lotQuestions, noChoice, type LotChoice } from './lotFilter'

test.each<[string, Partial<LotChoice>, object[]]>([
  ['nothing', {}, [{}]],
  ['the least price', { price: ['500元以下'] }, [{ min: 0, max: 500 }]],
  ['the highest price', { price: ['50000元以上'] }, [{ min: 50000, max: 999999999999 }]],
  ['the oldest', { age: ['2010以前'] }, [{ age: '2010以前' }]],
  [
    'several kinds',
    { subject: ['人物', '动物'], price: ['500~1000元'], age: ['2016~2020'] },
    [
      { subject: '人物', min: 500, max: 1000, age: '2016' },
      { subject: '动物', age: '2017' },
      { age: '2018' },
      { age: '2019' },
      { age: '2020' },
    ],
  ],
])('lots are asked for by %s', (_, choice, questions) => {
  expect(lotQuestions({ ...noChoice(), ...choice })).toEqual(questions)
})
