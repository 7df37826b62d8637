import type { PagePath } from '@/app/openPage'

export interface Span {
  text: string
  look: string
}

/** Pieces of a cell that stand under one another, `ruled` with a line between them. */
export interface Cell {
  pieces: string[]
  ruled: boolean
}

export type LineKind =
  | 'file_title'
  | 'first_level_title'
  | 'two_level_title'
  | 'third_level_title'
  | 'sign'
  | 'enclosure_title'
  | 'link'

export type Block =
  { kind: LineKind; spans: Span[]; path?: PagePath } | { kind: 'table'; head: string[]; rows: Cell[][] }

/** What a line begins with; all others are clauses. */
const marks: readonly (readonly [mark: string, kind: LineKind])[] = [
  ['# ', 'file_title'],
  ['## ', 'first_level_title'],
  ['### ', 'enclosure_title'],
  ['- ', 'third_level_title'],
  ['> ', 'sign'],
]

const looks: Record<string, string> = { '**': 'emphasize', __: 'diagonal' }

/** `**bold**`, `__underlined__`, and one inside the other. */
const spansOf = (text: string, look = ''): Span[] =>
  text
    .split(/(\*\*.+?\*\*|__.+?__)/)
    .filter(Boolean)
    .flatMap((part) => {
      const marked = /^(\*\*|__)(.+)\1$/.exec(part)
      return marked ? spansOf(marked[2], `${look} ${looks[marked[1]]}`.trim()) : [{ text: part, look }]
    })

/** The figures of a closing line have a colour of their own. */
const signSpans = (text: string) =>
  spansOf(text).flatMap(({ text, look }) =>
    text
      .split(/(\d[\d-]*)/)
      .filter(Boolean)
      .map((part) => ({ text: part, look: /^\d/.test(part) ? `${look} number`.trim() : look })),
  )

const cellsOf = (line: string) => line.split('|').slice(1)

function cellOf(text: string): Cell {
  const ruled = text.includes(' == ')
  return { pieces: text.split(ruled ? ' == ' : ' // ').map((piece) => piece.trim()), ruled }
}

/**
 * Reads a document written line by line:
 * `# ` title, `## ` heading, `- ` item one step in, `> ` closing line, `### ` title of an annex,
 * `[label](path)` a link, `| cell | cell` a row of a table, its head first; anything else is a clause.
 * In a cell, ` // ` begins a new line and ` == ` draws a rule.
 */
export function readDocument(source: string): Block[] {
  const blocks: Block[] = []
  for (const line of source.split('\n').map((line) => line.trim())) {
    if (!line) continue
    const last = blocks.at(-1)
    const link = /^\[(.+)\]\((.+)\)$/.exec(line)
    if (line.startsWith('|')) {
      if (last?.kind === 'table') last.rows.push(cellsOf(line).map(cellOf))
      else blocks.push({ kind: 'table', head: cellsOf(line).map((cell) => cell.trim()), rows: [] })
    } else if (link) {
      blocks.push({ kind: 'link', spans: spansOf(link[1]), path: link[2] as PagePath })
    } else {
      const [mark, kind] = marks.find(([mark]) => line.startsWith(mark)) ?? ['', 'two_level_title' as const]
      const text = line.slice(mark.length)
      blocks.push({ kind, spans: kind === 'sign' ? signSpans(text) : spansOf(text) })
    }
  }
  return blocks
}

/** A line that opens another document. */
export const linkLine = (path: PagePath, label: string) => `[${label}](${path})`
