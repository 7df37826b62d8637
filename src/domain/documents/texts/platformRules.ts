import { textsFor } from '@/app/language'
import { documentDates } from '@/lang/documents/documentDates'
import { platformRulesTexts } from '@/lang/documents/platformRulesTexts'

type Key = keyof ReturnType<typeof platformRulesTexts>['zh']

/** Texts that do not start a new line and are bold. The values are the punctuation after them. */
const continuations: Partial<Record<Key, string>> = { rule1: '', article19_3: '。' }

/** Texts that are paragraphs of an article, not list items. */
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

function formatLine(key: Key, text: string) {
  const end = continuations[key]
  if (end !== undefined) return `**${text}**${end}`
  if (/^(chapter|section)/.test(key)) return `\n## ${text}`
  if (/^article\d+$/.test(key) || paragraphs.includes(key)) return `\n${text}`
  return `\n- ${key === 'article70_7' ? `**${text}**` : text}`
}

/** The rules consist of all texts in order. The key of each determines its format. */
export function platformRules() {
  const lines = Object.entries(textsFor(platformRulesTexts())) as [Key, string][]
  const { issueTime, updateTime } = textsFor(documentDates)
  return `
${lines.map(([key, text]) => formatLine(key, text)).join('')}

> ${issueTime}
> ${updateTime}
`
}
