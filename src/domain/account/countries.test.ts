import { expect, it } from 'vitest'
import { countries, groupByLetter } from './countries'

const createCountry = (name: string, pinyin: string) => ({
  isoCode: '',
  name,
  englishName: '',
  callingCode: '1',
  pinyin,
})

it('puts countries whose pinyin does not start with a letter into the last group', () => {
  const groups = groupByLetter([
    createCountry('B2', 'bx'),
    createCountry('digit', '9a'),
    createCountry('A', 'Ab'),
    createCountry('B1', 'Ba'),
    createCountry('none', ''),
  ])
  expect(groups.slice(1).map(({ letter, countries }) => [letter, countries.map(({ name }) => name)])).toEqual(
    [
      ['A', ['A']],
      ['B', ['B2', 'B1']],
      ['#', ['digit', 'none']],
    ],
  )
  expect(groups[0].letter).toBe('热门')
  expect(groups[0].countries.map(({ callingCode }) => callingCode)).toEqual(['86', '852', '853', '886'])
})

it('every country has a name, a calling code and pinyin initials', () => {
  for (const { isoCode, name, englishName, callingCode, pinyin } of countries) {
    expect([isoCode, name, englishName, callingCode, pinyin].join('|')).toMatch(
      /^[A-Z]{2}\|[^|]+\|[^|]+\|\d{1,4}\|[a-z]+$/,
    )
  }
  expect(new Set(countries.map(({ name }) => name)).size).toBe(countries.length)
})
