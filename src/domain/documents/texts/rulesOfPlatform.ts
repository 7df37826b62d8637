import { textsFor } from '@/app/language'
import { dates } from '@/lang/ruleInfo/dates'
import { platformRules } from '@/lang/ruleInfo/platformRules'

type Key = keyof ReturnType<typeof platformRules>['zh']

/** They continue the line before them, in bold. */
const ends: Partial<Record<Key, string>> = { rule1: '', article19_3: '。' }

/** Paragraphs of an article that are no items. */
const paragraphs: readonly Key[] = [
  'safeguard',
  'article19_1',
  'article19_2',
  'article19_4',
  'article19_5',
  'article52_1',
  'article53_1',
  'article58_1',
  'article64_1',
  'article65_1',
  'article65_2',
  'article66_4',
  'article69_1',
]

function lineOf(key: Key, text: string) {
  const end = ends[key]
  if (end !== undefined) return `**${text}**${end}`
  if (/^(chapter|section)/.test(key)) return `\n## ${text}`
  if (/^article\d+$/.test(key) || paragraphs.includes(key)) return `\n${text}`
  return `\n- ${key === 'article70_7' ? `**${text}**` : text}`
}

/** The rules are their texts in order: each says by its key what it is. */
export function rulesOfPlatform() {
  const lines = Object.entries(textsFor(platformRules())) as [Key, string][]
  const { issueTime, updateTime } = textsFor(dates)
  return `
${lines.map(([key, text]) => lineOf(key, text)).join('')}

> ${issueTime}
> ${updateTime}
`
}
