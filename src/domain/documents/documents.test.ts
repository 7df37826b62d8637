import { expect, test } from 'vitest'
import { navInfo } from '@/lang/navInfo'
import { agreement } from '@/lang/ruleInfo/agreement'
import { dates } from '@/lang/ruleInfo/dates'
import { platformRules } from '@/lang/ruleInfo/platformRules'
import { privacy } from '@/lang/ruleInfo/privacy'
import { walleInfo } from '@/lang/walleInfo'
import { readDocument, type Block } from './document'

const digits = '一二三四五六七八九'
const roman = ['I', 'II', 'III', 'IV', 'V', 'VI', 'VII', 'VIII', 'IX', 'X']

function numberOf(text: string): number {
  if (/^\d+$/.test(text)) return Number(text)
  if (roman.includes(text)) return roman.indexOf(text) + 1
  const [tens, ones] = text.includes('十') ? text.split('十') : ['', text]
  const high = text.includes('十') ? 10 * (tens ? digits.indexOf(tens) + 1 : 1) : 0
  return high + (ones ? digits.indexOf(ones) + 1 : 0)
}

/** How a line bears its number, from the widest part of a document to the narrowest. */
const labels = {
  章: /^(?:第(.+?)章|Chapter (\d+)) /,
  节: /^(?:第(.+?)节|Section (\d+)) /,
  条: /^(?:第([一二三四五六七八九十]+)条|Article (\d+))/,
  '一、': /^(?:([一二三四五六七八九十]+)、|([IVX]+)\. )/,
  '（一）': /^（([一二三四五六七八九十]+)）/,
  '1、': /^(\d+)(?:、|\.(?!\d))/,
  '（1）': /^[（(](\d+)[）)]/,
}
type Level = keyof typeof labels
const levels = Object.keys(labels) as Level[]

const labelOf = (line: string): [Level, number] | undefined => {
  const level = levels.find((level) => labels[level].test(line))
  const [, ...found] = level ? labels[level].exec(line)! : []
  return level && [level, numberOf(found.find(Boolean)!)]
}

/** Lines whose number does not follow from those before them. */
function misnumbered(blocks: Block[]) {
  const wrong: string[] = []
  const reached: Partial<Record<Level, number>> = {}
  let clause: number[] = []
  let before = ''
  for (const block of blocks) {
    if (block.kind === 'table' || block.kind === 'file_title') continue
    const line = block.spans.map(({ text }) => text).join('')
    const dotted = /^\d+(\.\d+)+(?=[、 ])/.exec(line)?.[0].split('.').map(Number)
    const label = labelOf(line)
    if (dotted) {
      // 5.3 comes after 5.2 and its own clauses, 5.3.1 after 5.3
      const depth = dotted.length
      const last = depth > clause.length ? [...clause, 0] : clause.slice(0, depth)
      const next = [...last.slice(0, -1), last[depth - 1] + 1]
      if (String(dotted) !== String(next)) wrong.push(line)
      clause = dotted
    } else if (label) {
      const [level, number] = label
      const follows = number === (reached[level] ?? 0) + 1
      // a list begins anew after a line of another kind; articles and chapters never do
      const begins = number === 1 && before !== `${level} ${block.kind}` && !['章', '条'].includes(level)
      const closes = clause.length > 0 && number === clause[0] + 1
      if (!follows && !begins && !closes) wrong.push(line)
      reached[level] = number
      for (const narrower of levels.slice(levels.indexOf(level) + 1))
        if (narrower !== '条') delete reached[narrower]
      if (level === '条') clause = [number]
    } else if (block.kind === 'first_level_title') {
      for (const level of levels.slice(3)) delete reached[level]
    }
    before = `${label?.[0]} ${block.kind}`
  }
  return wrong
}

/** How many headings, clauses and items each document has. */
const sizes: Record<string, [headings: number, clauses: number, items: number]> = {
  auctionDeposits: [7, 41, 0],
  sceneDeposits: [9, 13, 0],
  qualityRules: [5, 19, 0],
  consumerRights: [19, 98, 0],
  prohibitedItems: [0, 0, 0],
  userAgreement: [11, 79, 0],
  rulesOfPlatform: [12, 95, 152],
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
  groupBuyMeaning: [0, 1, 0],
  groupBuyPlay: [0, 4, 0],
  groupBuyMerits: [0, 4, 0],
}

const documents = Object.values(
  import.meta.glob<Record<string, () => string>>('./texts/*.ts', { eager: true }),
)
  .flatMap((module) => Object.entries(module))
  .map(([name, text]) => ({
    name,
    blocks: readDocument(text()),
  }))

test.each(documents)('$name: nothing is missing, doubled or out of order', ({ name, blocks }) => {
  const count = (kind: string) => blocks.filter((block) => block.kind === kind).length
  expect(misnumbered(blocks)).toEqual([])
  expect(['first_level_title', 'two_level_title', 'third_level_title'].map(count)).toEqual(sizes[name])
})

test('a text bears the same number in both languages', () => {
  const numbers = (texts: Record<string, string>) =>
    Object.entries(texts).map(([key, text]) => [key, /^\d+(\.\d+)+/.exec(text)?.[0] ?? labelOf(text)?.[1]])
  for (const { zh, en } of [agreement(), dates, platformRules(), privacy(), navInfo, walleInfo])
    expect(numbers(en)).toEqual(numbers(zh))
})
