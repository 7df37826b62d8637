import { textsFor } from '@/app/language'
import { documentDates } from '@/lang/documents/documentDates'
import { platformRulesTexts } from '@/lang/documents/platformRulesTexts'

type TextKey = keyof ReturnType<typeof platformRulesTexts>['zh']

/** Texts that continue the previous line in bold. The values are the punctuation after each text. */
const continuations: Partial<Record<TextKey, string>> = { rule1: '', article19_3: '。' }

/** Keys of the texts that are paragraphs of an article, not list items. */
const paragraphKeys: readonly TextKey[] = [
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

function formatLine(key: TextKey, text: string) {
  const punctuation = continuations[key]
  if (punctuation !== undefined) return `**${text}**${punctuation}`
  if (/^(chapter|section)/.test(key)) return `\n## ${text}`
  if (/^article\d+$/.test(key) || paragraphKeys.includes(key)) return `\n${text}`
  return `\n- ${key === 'article70_7' ? `**${text}**` : text}`
}

/** Joins all texts in their order. The key of a text determines how the text is formatted. */
export function platformRules() {
  const lines = Object.entries(textsFor(platformRulesTexts())) as [TextKey, string][]
  const { issueTime, updateTime } = textsFor(documentDates)
  return `
${lines.map(([key, text]) => formatLine(key, text)).join('')}

> ${issueTime}
> ${updateTime}
`
}
