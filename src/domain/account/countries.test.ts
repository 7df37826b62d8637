import { expect, it } from 'vitest'
import { countries, sortData } from './countries'

const country = (name: string, pinyin: string) => ({ short: '', name, en: '', tel: '1', pinyin })

it('groups by the first letter, keeps the order inside, and puts the rest last', () => {
  const groups = sortData([
    country('B2', 'bx'),
    country('digit', '9a'),
    country('A', 'Ab'),
    country('B1', 'Ba'),
    country('none', ''),
  ])
  expect(groups.slice(1).map(({ letter, list }) => [letter, list.map(({ name }) => name)])).toEqual([
    ['A', ['A']],
    ['B', ['B2', 'B1']],
    ['#', ['digit', 'none']],
  ])
  expect(groups[0].letter).toBe('热门')
  expect(groups[0].list.map(({ tel }) => tel)).toEqual(['86', '852', '853', '886'])
})

it('knows every country by name, code and letter', () => {
  for (const { short, name, en, tel, pinyin } of countries) {
    expect([short, name, en, tel, pinyin].join('|')).toMatch(/^[A-Z]{2}\|[^|]+\|[^|]+\|\d{1,4}\|[a-z]+$/)
  }
  expect(new Set(countries.map(({ name }) => name)).size).toBe(countries.length)
})
