/**
 * Replaces `gap` in flex containers by margins for browsers that ignore `gap` there (Safari before 14.5). `@supports`
 * can't detect these browsers, because they support `gap` in grids. The generated rules check for `inset` instead, which
 * Safari also supports since version 14.5.
 */
import type { Plugin } from 'vite'

type Declaration = [property: string, value: string]

/** Returns the effective margin or padding of one side. */
function getSizeOfSide(
  declarations: Declaration[],
  name: 'margin' | 'padding',
  side: 'right' | 'bottom',
): string {
  let size = '0px'
  for (const [property, value] of declarations) {
    if (property === `${name}-${side}`) size = value
    if (property !== name) continue
    const [top, right = top, bottom = top] = value.split(/ (?![^(]*\))/)
    size = side === 'right' ? right : bottom
  }
  return size === '0' ? '0px' : size
}

/**
 * In a wrapping row, each item gets a margin on the right and at the bottom. Returns a declaration that extends the
 * container by one gap on one of these sides, so that the margins of the last items don't take up space.
 */
function extendContainer(declarations: Declaration[], side: 'right' | 'bottom', gap: string): string {
  const padding = getSizeOfSide(declarations, 'padding', side)
  // reduces the padding if possible, because a negative margin could make the page scroll horizontally
  const hasEnoughPadding = /^[\d.]+rem$/.test(padding) && parseFloat(padding) >= parseFloat(gap)
  const size = hasEnoughPadding ? padding : getSizeOfSide(declarations, 'margin', side)
  return size === 'auto' ? '' : `${hasEnoughPadding ? 'padding' : 'margin'}-${side}:calc(${size} - ${gap});`
}

/**
 * A selector that matches every element, because no element has this id. The id gives the new margins a higher priority
 * than the rule that removes the margins of buttons.
 */
const HIGHER_SPECIFICITY = ':not(#a)'

/**
 * Adds margins that replace the gaps in a style sheet. Plain text can't have a margin, so pages must wrap text next to
 * an icon in an element.
 */
export const replaceFlexGaps = (css: string) =>
  css.replace(/([^{}]+)\{([^{}]*gap:[^{}]*)\}/g, (rule, selector: string, body: string) => {
    const declarations = body
      .split(';')
      .map((declaration) => declaration.split(/:(.*)/).slice(0, 2) as Declaration)
    const valueByProperty = Object.fromEntries(declarations)
    if (valueByProperty.display === 'grid') return rule
    const [rowGap, columnGap = rowGap] = valueByProperty.gap?.split(' ') ?? [
      '0px',
      valueByProperty['column-gap'],
    ]
    const createItemSelector = (itemSelector: string) => selector.replace(/(?=,|$)/g, `>${itemSelector}`)
    const fallbackRules =
      valueByProperty['flex-wrap'] === 'wrap'
        ? `${selector}{gap:0;${extendContainer(declarations, 'right', columnGap)}${extendContainer(declarations, 'bottom', rowGap)}}` +
          `${createItemSelector('*')}{margin:0 ${columnGap} ${rowGap} 0}`
        : `${selector}{gap:0}` +
          `${createItemSelector(`*+*${HIGHER_SPECIFICITY}`)}{margin-${valueByProperty['flex-direction'] === 'column' ? `top:${rowGap}` : `left:${columnGap}`}}`
    return `${rule}@supports not (inset:0){${fallbackRules}}`
  })

export const flexGaps: Plugin = {
  name: 'flex-gaps',
  enforce: 'post',
  apply: 'build',
  generateBundle(_, bundle) {
    for (const file of Object.values(bundle))
      if (file.type === 'asset' && file.fileName.endsWith('.css'))
        file.source = replaceFlexGaps(String(file.source))
  },
}
