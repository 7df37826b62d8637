import type { dates } from '@/lang/ruleInfo/dates'
import { platformRules } from '@/lang/ruleInfo/platformRules'

type Key = keyof (typeof platformRules)['zh']
type Texts = (typeof platformRules)['zh'] & (typeof dates)['zh']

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
export const rulesOfPlatform = (lang: Texts) => `
${(Object.keys(platformRules.zh) as Key[]).map((key) => lineOf(key, lang[key])).join('')}

> ${lang.issueTime}
> ${lang.updateTime}
`
