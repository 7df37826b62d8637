import { expect, test } from 'vitest'
import { memberTexts } from '@/lang/memberTexts'
import { userAgreementTexts } from '@/lang/documents/userAgreementTexts'
import { documentDates } from '@/lang/documents/documentDates'
import { platformRulesTexts } from '@/lang/documents/platformRulesTexts'
import { privacyPolicyTexts } from '@/lang/documents/privacyPolicyTexts'
import { walletTexts } from '@/lang/walletTexts'
import { parseDocument, type Block } from './document'

const chineseDigits = '一二三四五六七八九'
const romanNumerals = ['I', 'II', 'III', 'IV', 'V', 'VI', 'VII', 'VIII', 'IX', 'X']

function parseNumeral(text: string): number {
  if (/^\d+$/.test(text)) return Number(text)
  if (romanNumerals.includes(text)) return romanNumerals.indexOf(text) + 1
  const [tens, ones] = text.includes('十') ? text.split('十') : ['', text]
  const tensValue = text.includes('十') ? 10 * (tens ? chineseDigits.indexOf(tens) + 1 : 1) : 0
  return tensValue + (ones ? chineseDigits.indexOf(ones) + 1 : 0)
}

/** How lines are numbered at each level of a document, from the highest level to the lowest. */
const numberPatterns = {
  章: /^(?:第(.+?)章|Chapter (\d+)) /,
  节: /^(?:第(.+?)节|Section (\d+)) /,
  条: /^(?:第([一二三四五六七八九十]+)条|Article (\d+))/,
  '一、': /^(?:([一二三四五六七八九十]+)、|([IVX]+)\. )/,
  '（一）': /^（([一二三四五六七八九十]+)）/,
  '1、': /^(\d+)(?:、|\.(?!\d))/,
  '（1）': /^[（(](\d+)[）)]/,
}
type Level = keyof typeof numberPatterns
const levels = Object.keys(numberPatterns) as Level[]

/** Returns the level and the number of a line; undefined if the line has no number. */
const parseNumbering = (line: string): [Level, number] | undefined => {
  const level = levels.find((level) => numberPatterns[level].test(line))
  const [, ...matchedGroups] = level ? numberPatterns[level].exec(line)! : []
  return level && [level, parseNumeral(matchedGroups.find(Boolean)!)]
}

/** Returns the lines whose number does not continue the numbering before them. */
function findMisnumberedLines(blocks: Block[]) {
  const misnumberedLines: string[] = []
  /** The latest number at each level. */
  const lastNumberByLevel: Partial<Record<Level, number>> = {}
  /** The latest number with dots, for example [5, 3, 1] for 5.3.1. */
  let lastSectionNumber: number[] = []
  let previousLineKind = ''
  for (const block of blocks) {
    if (block.kind === 'table' || block.kind === 'file_title') continue
    const line = block.spans.map(({ text }) => text).join('')
    const sectionNumber = /^\d+(\.\d+)+(?=[、 ])/.exec(line)?.[0].split('.').map(Number)
    const numbering = parseNumbering(line)
    if (sectionNumber) {
      // the number before 5.3 must be 5.2 or 5.2.x, and the number before 5.3.1 must be 5.3
      const depth = sectionNumber.length
      const previousSectionNumber =
        depth > lastSectionNumber.length ? [...lastSectionNumber, 0] : lastSectionNumber.slice(0, depth)
      const expectedSectionNumber = [
        ...previousSectionNumber.slice(0, -1),
        previousSectionNumber[depth - 1] + 1,
      ]
      if (String(sectionNumber) !== String(expectedSectionNumber)) misnumberedLines.push(line)
      lastSectionNumber = sectionNumber
    } else if (numbering) {
      const [level, number] = numbering
      const isNextNumber = number === (lastNumberByLevel[level] ?? 0) + 1
      // A new list starts at 1 after a line of another kind. Chapters and articles never restart at 1.
      const startsNewList =
        number === 1 && previousLineKind !== `${level} ${block.kind}` && !['章', '条'].includes(level)
      const isNextChapter = lastSectionNumber.length > 0 && number === lastSectionNumber[0] + 1
      if (!isNextNumber && !startsNewList && !isNextChapter) misnumberedLines.push(line)
      lastNumberByLevel[level] = number
      for (const lowerLevel of levels.slice(levels.indexOf(level) + 1))
        if (lowerLevel !== '条') delete lastNumberByLevel[lowerLevel]
      if (level === '条') lastSectionNumber = [number]
    } else if (block.kind === 'first_level_title') {
      for (const level of levels.slice(3)) delete lastNumberByLevel[level]
    }
    previousLineKind = `${numbering?.[0]} ${block.kind}`
  }
  return misnumberedLines
}

/** Expected number of headings, clauses and items in each document. */
const expectedCountsByDocument: Record<string, [headings: number, clauses: number, items: number]> = {
  lotDepositRules: [7, 41, 0],
  auctionDepositRules: [9, 13, 0],
  qualityRules: [5, 19, 0],
  consumerRights: [19, 98, 0],
  prohibitedItems: [0, 0, 0],
  userAgreement: [11, 79, 0],
  platformRules: [12, 95, 152],
  privacyPolicy: [27, 138, 0],
  memberRules: [9, 38, 4],
  returnRules: [0, 4, 0],
  buybackRules: [0, 7, 0],
  hostingRules: [0, 6, 0],
  exhibitionRules: [0, 5, 0],
  insuranceRules: [0, 4, 0],
  platformIntroduction: [2, 9, 0],
  pointsRules: [0, 4, 0],
  growthLevels: [3, 5, 0],
  appraisalFees: [0, 19, 0],
  appraisalStandard: [7, 78, 0],
  auctionExplanation: [4, 18, 0],
  onlineAuctionRules: [7, 21, 0],
  offlineAuctionRules: [6, 50, 0],
  couponRules: [0, 7, 0],
  groupBuyDefinition: [0, 1, 0],
  groupBuyRules: [0, 4, 0],
  groupBuyAdvantages: [0, 4, 0],
}

const documents = Object.values(
  import.meta.glob<Record<string, () => string>>('./texts/*.ts', { eager: true }),
)
  .flatMap((module) => Object.entries(module))
  .map(([name, text]) => ({
    name,
    blocks: parseDocument(text()),
  }))

test.each(documents)(
  'the document $name has no missing, duplicate or misnumbered lines',
  ({ name, blocks }) => {
    const countBlocks = (kind: string) => blocks.filter((block) => block.kind === kind).length
    expect(findMisnumberedLines(blocks)).toEqual([])
    expect(['first_level_title', 'two_level_title', 'third_level_title'].map(countBlocks)).toEqual(
      expectedCountsByDocument[name],
    )
  },
)

test('the lines of a document are numbered the same way in Chinese and English', () => {
  const parseNumbers = (texts: Record<string, string>) =>
    Object.entries(texts).map(([key, text]) => [
      key,
      /^\d+(\.\d+)+/.exec(text)?.[0] ?? parseNumbering(text)?.[1],
    ])
  for (const { zh, en } of [
    userAgreementTexts(),
    documentDates,
    platformRulesTexts(),
    privacyPolicyTexts(),
    memberTexts,
    walletTexts,
  ])
    expect(parseNumbers(en)).toEqual(parseNumbers(zh))
})
