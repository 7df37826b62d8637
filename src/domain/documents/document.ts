import type { PagePath } from '@/app/openPage'

/** A part of a line in which the whole text has the same style. */
export interface Span {
  text: string
  /** CSS classes, separated by spaces. */
  className: string
}

export interface Cell {
  lines: string[]
  hasDividers: boolean
}

/** The kind of a line, which is also the CSS class that it is displayed with. */
export type LineKind =
  | 'file_title'
  | 'first_level_title'
  | 'two_level_title'
  | 'third_level_title'
  | 'sign'
  | 'enclosure_title'
  | 'link'

/** A line of text, or a whole table. `path` is the page that a link opens. */
export type Block =
  { kind: LineKind; spans: Span[]; path?: PagePath } | { kind: 'table'; head: string[]; rows: Cell[][] }

/** Markers at the start of a line, which determine its kind. A line without a marker is a clause. */
const lineMarkers: readonly (readonly [marker: string, kind: LineKind])[] = [
  ['# ', 'file_title'],
  ['## ', 'first_level_title'],
  ['### ', 'enclosure_title'],
  ['- ', 'third_level_title'],
  ['> ', 'sign'],
]

/** The markers stand before and after an emphasized text. */
const classNameByMarker: Record<string, string> = { '**': 'emphasize', __: 'diagonal' }

/** Parses `**bold**` and `__underlined__`, which can be nested. */
const parseSpans = (text: string, className = ''): Span[] =>
  text
    .split(/(\*\*.+?\*\*|__.+?__)/)
    .filter(Boolean)
    .flatMap((part) => {
      const emphasized = /^(\*\*|__)(.+)\1$/.exec(part)
      return emphasized
        ? parseSpans(emphasized[2], `${className} ${classNameByMarker[emphasized[1]]}`.trim())
        : [{ text: part, className }]
    })

/**
 * Parses a line with the company or date at the end of a document. Numbers become separate spans, because they have a
 * different color.
 */
const parseSignatureLine = (text: string) =>
  parseSpans(text).flatMap(({ text, className }) =>
    text
      .split(/(\d[\d-]*)/)
      .filter(Boolean)
      .map((part) => ({
        text: part,
        className: /^\d/.test(part) ? `${className} number`.trim() : className,
      })),
  )

const splitCells = (line: string) => line.split('|').slice(1)

function parseCell(text: string): Cell {
  const hasDividers = text.includes(' == ')
  return {
    lines: text.split(hasDividers ? ' == ' : ' // ').map((line) => line.trim()),
    hasDividers,
  }
}

/**
 * Parses a document. Each line is a block:
 * - `# ` title, `## ` heading, `### ` title of an annex
 * - `- ` indented item, `> ` signature line, such as the company or the date
 * - `[label](path)` link to an app page
 * - `| cell | cell` table row; the first row of a table is its header
 * - anything else is a clause
 *
 * In a table cell, ` // ` starts a new line, and ` == ` also draws a divider.
 */
export function parseDocument(source: string): Block[] {
  const blocks: Block[] = []
  for (const line of source.split('\n').map((line) => line.trim())) {
    if (!line) continue
    const lastBlock = blocks.at(-1)
    const link = /^\[(.+)\]\((.+)\)$/.exec(line)
    if (line.startsWith('|')) {
      if (lastBlock?.kind === 'table') lastBlock.rows.push(splitCells(line).map(parseCell))
      else blocks.push({ kind: 'table', head: splitCells(line).map((cell) => cell.trim()), rows: [] })
    } else if (link) {
      blocks.push({ kind: 'link', spans: parseSpans(link[1]), path: link[2] as PagePath })
    } else {
      const [marker, kind] = lineMarkers.find(([marker]) => line.startsWith(marker)) ?? [
        '',
        'two_level_title' as const,
      ]
      const text = line.slice(marker.length)
      blocks.push({ kind, spans: kind === 'sign' ? parseSignatureLine(text) : parseSpans(text) })
    }
  }
  return blocks
}

export const createDocumentLink = (path: PagePath, label: string) => `[${label}](${path})`
