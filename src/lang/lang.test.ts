import { expect, test } from 'vitest'
import { toDisplayString } from 'vue'
import { globalData } from '@/app/globalData'
import { texts } from '@/app/language'
import type { Group } from './pack'
import { serveInfo } from './serveInfo'

const groups = import.meta.glob<Record<string, Group | (() => Group)>>(
  ['./**/*.ts', '!./pack.ts', '!./*.test.ts'],
  {
    eager: true,
  },
)

const sizes: Record<string, [zh: number, en: number]> = {
  first: [142, 142],
  setInfo: [55, 55],
  walleInfo: [72, 72],
  joinInfo: [66, 66],
  orderInfo: [212, 212],
  serveInfo: [158, 165],
  ancienInfo: [122, 122],
  culInfo: [19, 19],
  metaInfo: [211, 214],
  loginInfo: [33, 32],
  navInfo: [129, 129],
  blockChainInfo: [82, 80],
  agreement: [106, 106],
  dates: [2, 2],
  platformRules: [261, 261],
  privacy: [111, 111],
}

test('every group is complete in both languages, and no text is empty', () => {
  const found = Object.entries(groups).map(([file, module]) => {
    const name = file.replace(/.*\/|\.ts$/g, '')
    const found = module[name]
    const { zh, en } = typeof found === 'function' ? found() : found
    expect([...Object.values(zh), ...Object.values(en)].filter((text) => !text.trim())).toEqual([])
    return [name, [Object.keys(zh).length, Object.keys(en).length]]
  })
  expect(Object.fromEntries(found)).toEqual(sizes)
})

test('a text that is nowhere does not compile; one that a language lacks shows nothing', () => {
  // @ts-expect-error -- the type check fails where this stops being an error
  expect(toDisplayString(texts(serveInfo).noSuchText)).toBe('')
  expect(texts(serveInfo).evaluateconclusion).toBe('评估结论')
  globalData.language = 'en'
  expect(toDisplayString(texts(serveInfo).evaluateconclusion)).toBe('')
  globalData.language = 'zh'
})
