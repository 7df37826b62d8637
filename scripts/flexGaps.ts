import type { Plugin } from 'vite'

type Line = [property: string, value: string]

/** What a rule says last of one side of its margins or paddings. */
function sideOf(lines: Line[], name: 'margin' | 'padding', side: 'right' | 'bottom'): string {
  let said = '0px'
  for (const [property, value] of lines) {
    if (property === `${name}-${side}`) said = value
    if (property !== name) continue
    const [top, right = top, bottom = top] = value.split(/ (?![^(]*\))/)
    said = side === 'right' ? right : bottom
  }
  return said === '0' ? '0px' : said
}

/** A row that wraps has the distance behind and below each box, and is so much larger that the last ones have room. */
function room(lines: Line[], side: 'right' | 'bottom', gap: string): string {
  const padding = sideOf(lines, 'padding', side)
  // a margin could push a page sideways that has its own edge there
  const isWide = /^[\d.]+rem$/.test(padding) && parseFloat(padding) >= parseFloat(gap)
  const own = isWide ? padding : sideOf(lines, 'margin', side)
  return own === 'auto' ? '' : `${isWide ? 'padding' : 'margin'}-${side}:calc(${own} - ${gap});`
}

/** No element has this name: a rule that says so outdoes those by which buttons lose their own margins. */
const STRONGER = ':not(#a)'

/**
 * Safari knows `gap` in rows of boxes since iOS 14.5, like `inset`: for older ones the same distances are margins. They
 * reach elements only: a text beside an icon needs one of its own.
 */
export const withoutFlexGap = (css: string) =>
  css.replace(/([^{}]+)\{([^{}]*gap:[^{}]*)\}/g, (rule, selector: string, body: string) => {
    const lines = body.split(';').map((line) => line.split(/:(.*)/).slice(0, 2) as Line)
    const said = Object.fromEntries(lines)
    if (said.display === 'grid') return rule
    const [row, column = row] = said.gap?.split(' ') ?? ['0px', said['column-gap']]
    const boxes = (which: string) => selector.replace(/(?=,|$)/g, `>${which}`)
    const margins =
      said['flex-wrap'] === 'wrap'
        ? `${selector}{gap:0;${room(lines, 'right', column)}${room(lines, 'bottom', row)}}` +
          `${boxes('*')}{margin:0 ${column} ${row} 0}`
        : `${selector}{gap:0}` +
          `${boxes(`*+*${STRONGER}`)}{margin-${said['flex-direction'] === 'column' ? `top:${row}` : `left:${column}`}}`
    return `${rule}@supports not (inset:0){${margins}}`
  })

export const flexGaps: Plugin = {
  name: 'flex-gaps',
  enforce: 'post',
  apply: 'build',
  generateBundle(_, bundle) {
    for (const file of Object.values(bundle))
      if (file.type === 'asset' && file.fileName.endsWith('.css'))
        file.source = withoutFlexGap(String(file.source))
  },
}
