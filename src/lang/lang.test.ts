import { expect, test } from 'vitest'
import { toDisplayString } from 'vue'
import { globalData } from '@/app/globalData'
import { textsFor } from '@/app/language'
import type { Group } from './pack'
import { serveInfo } from './serveInfo'

const groups = import.meta.glob<Record<string, Group | (() => Group)>>(
  ['./**/*.ts', '!./pack.ts', '!./*.test.ts'],
  {
    eager: true,
  },
)

/** Texts of one language only. */
const single = {
  blockChainInfo: ['cases', 'Checkbacks'],
  loginInfo: ['Blockchainid'],
  metaInfo: ['once', 'bid', 'Paydeadline'],
  serveInfo: [
    'evaluateconclusion',
    'evaluateprocess',
    'appraisal',
    'Collectionsales',
    'check',
    'arrange',
    'unpaid',
    'Paynow',
    'wait',
    'audit',
    'Vieworder',
  ],
}

test('every other text has both languages, and none is empty', () => {
  const found = Object.entries(groups).flatMap(([file, module]) => {
    const name = file.replace(/.*\/|\.ts$/g, '')
    const group = module[name]
    const { zh, en } = typeof group === 'function' ? group() : group
    expect([...Object.values(zh), ...Object.values(en)].filter((text) => !text.trim())).toEqual([])
    const lacking = [...Object.keys(zh), ...Object.keys(en)].filter((key) => !(key in zh && key in en))
    return lacking.length ? [[name, lacking]] : []
  })
  expect(Object.fromEntries(found)).toEqual(single)
})

test('a text that is nowhere does not compile; one that a language lacks shows nothing', () => {
  // @ts-expect-error -- the type check fails where this stops being an error
  expect(toDisplayString(textsFor(serveInfo).noSuchText)).toBe('')
  expect(textsFor(serveInfo).evaluateconclusion).toBe('评估结论')
  globalData.language = 'en'
  expect(toDisplayString(textsFor(serveInfo).evaluateconclusion)).toBe('')
  globalData.language = 'zh'
})
