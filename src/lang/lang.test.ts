/*
 * Checks the text groups of this folder and its subfolders as a whole, and how a missing text
 * behaves when it is displayed. The first test loads the text modules by pattern, so a new text
 * file is covered without being registered here, and it compares the gaps it finds with a fixed
 * list of exceptions. The other two go through textsFor, which picks the texts by the language in
 * globalData. That language is shared state, so a test that changes it has to put it back.
 */
import { expect, test } from 'vitest'
import { toDisplayString } from 'vue'
import { globalData } from '@/app/globalData'
import { textsFor } from '@/app/language'
import type { TextGroup } from './textGroup'
import { serviceTexts } from './serviceTexts'

/**
 * Eager loading gives the modules themselves, keyed by relative path, instead of functions that
 * return promises, so the test can read them without awaiting. The helper textGroup.ts and the
 * tests are excluded because they are not text modules. Any other TypeScript file placed below
 * this folder is matched and must follow the export rule that the first test relies on.
 */
const textModules = import.meta.glob<Record<string, TextGroup | (() => TextGroup)>>(
  ['./**/*.ts', '!./textGroup.ts', '!./*.test.ts'],
  { eager: true },
)

/**
 * The keys allowed to exist in only one language, listed under the name of their text file. The
 * comparison is exact in both directions: a new gap fails the test, and so does an entry left here
 * after its second language has been added. The order inside each array counts too: keys found
 * only in Chinese come first, then those found only in English, each in the order of their group.
 * A file that is not listed, such as memberTexts, must be complete.
 */
const singleLanguageKeys = {
  communityTexts: ['ownershipCases', 'viewOwnership'],
  signInTexts: ['blockchainId'],
  digitalArtTexts: ['times', 'bid', 'paymentDeadline'],
  serviceTexts: [
    'valuationConclusion',
    'valuationProcedure',
    'appraisal',
    'exhibitionSales',
    'view',
    'arrangeTime',
    'unpaid',
    'payNow',
    'replyWithin72Hours',
    'reviewWithin3Days',
    'viewOrder',
  ],
}

test('all texts are non-empty and exist in both languages, apart from known exceptions', () => {
  // flatMap lets each file add either one name-and-keys pair or nothing, so complete groups leave
  // no trace in the result.
  const missingKeysByGroup = Object.entries(textModules).flatMap(([file, module]) => {
    // Strips the folders and the extension: './documents/userAgreementTexts.ts' becomes
    // 'userAgreementTexts'. The g flag is needed because both ends of the path are removed by the
    // same pattern.
    const name = file.replace(/.*\/|\.ts$/g, '')
    // Each text file must export its group under the file's own name. With a different export name
    // the lookup gives undefined, and taking zh and en from it below throws, which fails the test.
    const group = module[name]
    // Long documents export a function that creates the group on demand, so it is called here; the
    // other files export the finished group.
    const { zh, en } = typeof group === 'function' ? group() : group
    // Trimming makes a text of nothing but spaces count as empty. Comparing the filtered list with
    // an empty array, rather than checking a count, lets a failure show the offending texts.
    expect([...Object.values(zh), ...Object.values(en)].filter((text) => !text.trim())).toEqual([])
    // A key present in both languages occurs twice in the joined list, but the filter drops both
    // occurrences. A key present in one language occurs once and is kept, so the result has no
    // duplicates.
    const missingKeys = [...Object.keys(zh), ...Object.keys(en)].filter((key) => !(key in zh && key in en))
    // The doubled brackets are needed because flatMap removes one level: what remains is a single
    // [name, keys] pair, the form that Object.fromEntries expects.
    return missingKeys.length ? [[name, missingKeys]] : []
  })
  // The pairs become an object keyed by file name without its folder, so text files in different
  // folders need different names; with equal names, the later pair would replace the earlier one.
  expect(Object.fromEntries(missingKeysByGroup)).toEqual(singleLanguageKeys)
})

// This covers two things at once. The directive below matters only to the type check, while the
// expectation runs with the tests and shows that an unknown key is displayed as nothing instead of
// as the word "undefined".
test('TypeScript reports an error for an unknown text key', () => {
  // @ts-expect-error -- if unknown keys were allowed, the type check would report this comment as unused
  expect(toDisplayString(textsFor(serviceTexts).noSuchText)).toBe('')
})

// Uses valuationConclusion because it is one of the listed exceptions and has only a Chinese text.
// If it is ever translated, this test needs another key from that list.
test('a text that is missing in the current language is displayed as an empty string', () => {
  // Runs before any language is set here, so it relies on Chinese being the current language at
  // the start. It also proves that the text exists, without which the empty result below would say
  // nothing about the missing translation.
  expect(textsFor(serviceTexts).valuationConclusion).toBe('评估结论')
  globalData.language = 'en'
  // textsFor is called again after the switch, so the lookup is made with English as the current
  // language. toDisplayString is the conversion that Vue templates use for interpolated values,
  // and it turns null and undefined into an empty string.
  expect(toDisplayString(textsFor(serviceTexts).valuationConclusion)).toBe('')
  // Restores the language that the first expectation started from, because globalData is shared by
  // the tests in this file and a test added below would otherwise start in English.
  globalData.language = 'zh'
})
