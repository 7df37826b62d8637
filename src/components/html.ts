/**
 * Reads HTML that others wrote. What comes out holds only tags, attributes, styles and addresses that are
 * listed here; everything else is left out or loses its tag.
 */

type Attrs = Record<string, string>

interface TextNode {
  type: 'text'
  text: string
}

export interface ElementNode {
  name: string
  attrs: Attrs
  children: HtmlNode[]
}

export type HtmlNode = TextNode | ElementNode

export type TagStyles = Record<string, string>

const names = (text: string) => new Set(text.split(' '))

const allowed = names(
  'a abbr address article aside audio b big blockquote br caption center cite code col colgroup dd del div dl dt em ' +
    'font footer h1 h2 h3 h4 h5 h6 header hr i img ins label li mark nav ol p pre q rt ruby s section small source ' +
    'span strong sub sup table tbody td tfoot th thead tr tt u ul video',
)
/** The container knows no such tags, but one that looks the same. */
const alike: Record<string, string> = { figure: 'div', figcaption: 'div', main: 'div', strike: 's' }
/** Gone with all that they hold. */
const dropped = names('head math noscript object select svg template')
const rawText = /^(?:iframe|noembed|noframes|plaintext|script|style|textarea|title|xmp)$/
const empty = names('area base br col embed hr img input link meta param source track wbr')
const endedByNext = /^(?:dd|dt|li|p|td|th|tr)$/
const isBlock = (name: string) =>
  /^(?:address|article|aside|blockquote|center|dd|div|dl|dt|footer|h\d|header|hr|li|nav|ol|p|pre|section|table|ul)$/.test(
    name,
  )

const DEEPEST = 30

const baseStyles: TagStyles = {
  a: 'color:#98593a',
  blockquote: 'margin:.5em 0;padding-left:1em;border-left:3px solid #ece7e1',
  center: 'text-align:center',
  h1: 'margin:.6em 0;font-size:1.4em',
  h2: 'margin:.6em 0;font-size:1.3em',
  h3: 'margin:.6em 0;font-size:1.2em',
  h4: 'margin:.6em 0;font-size:1.1em',
  img: 'max-width:100%;vertical-align:middle',
  ol: 'margin:.5em 0;padding-left:1.6em',
  p: 'margin:.5em 0',
  pre: 'white-space:pre-wrap',
  table: 'display:block;max-width:100%;overflow-x:auto;border-collapse:collapse',
  ul: 'margin:.5em 0;padding-left:1.6em',
}

const safeProperty =
  /^(?:(?:background-)?color|font-(?:size|style|weight)|text-(?:align|decoration|indent)|line-height|letter-spacing|vertical-align|(?:margin|padding|border)(?:-(?:top|right|bottom|left))?|border-(?:color|style|width|radius|collapse)|width|list-style-type)$/
/** A plain word, colour or size; none is negative, so that nothing can be moved over its neighbours. */
const safeWord = /^(?:(?:rgb|hsl)a?\([\d\s,.%]+\)|#[\da-f]+|\d*\.?\d+[a-z%]*|[a-z][a-z-]*)$/i
const isSafe = (value: string) => value.match(/(?:\([^)]*\)|[^\s(])+/g)?.every((word) => safeWord.test(word))

function cleanStyle(style: string): string {
  const kept = style.split(';').flatMap((line) => {
    const colon = line.indexOf(':')
    let property = line.slice(0, colon).trim().toLowerCase()
    const value = line
      .slice(colon + 1)
      .replace(/!\s*important/i, '')
      .trim()
    if (property === 'background') property = 'background-color'
    const isHidden = property === 'display' && value === 'none'
    return isHidden || (safeProperty.test(property) && isSafe(value)) ? `${property}:${value}` : []
  })
  if (kept.some((line) => line.startsWith('width'))) kept.push('max-width:100%', 'box-sizing:border-box')
  return kept.join(';')
}

/** The names of U+00A0 to U+00FF: editors write them for every ± and ². */
const latin = (
  'nbsp iexcl cent pound curren yen brvbar sect uml copy ordf laquo not shy reg macr deg plusmn sup2 sup3 acute ' +
  'micro para middot cedil sup1 ordm raquo frac14 frac12 frac34 iquest Agrave Aacute Acirc Atilde Auml Aring AElig ' +
  'Ccedil Egrave Eacute Ecirc Euml Igrave Iacute Icirc Iuml ETH Ntilde Ograve Oacute Ocirc Otilde Ouml times ' +
  'Oslash Ugrave Uacute Ucirc Uuml Yacute THORN szlig agrave aacute acirc atilde auml aring aelig ccedil egrave ' +
  'eacute ecirc euml igrave iacute icirc iuml eth ntilde ograve oacute ocirc otilde ouml divide oslash ugrave ' +
  'uacute ucirc uuml yacute thorn yuml'
).split(' ')

const characters: Record<string, string> = {
  ...Object.fromEntries(latin.map((name, place) => [name, String.fromCharCode(0xa0 + place)])),
  ...{ amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", ensp: '\u2002', emsp: '\u2003', thinsp: '\u2009' },
  ...{ ldquo: '“', rdquo: '”', lsquo: '‘', rsquo: '’', hellip: '…', mdash: '—', ndash: '–', bull: '•' },
  ...{ trade: '™', euro: '€', permil: '‰', prime: '′', Prime: '″', le: '≤', ge: '≥', ne: '≠', asymp: '≈' },
  ...{ minus: '−', larr: '←', uarr: '↑', rarr: '→', darr: '↓', zwj: '\u200d', zwnj: '\u200c' },
}

const decode = (text: string) =>
  text.replace(/&(?:#(\d+);?|#x([\da-f]+);?|([a-z]+\d*);)/gi, (whole, decimal, hex, name) => {
    if (name) return characters[name] ?? whole
    const code = parseInt(decimal ?? hex, decimal ? 10 : 16)
    return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : ''
  })

/** An address that can only fetch or open something, or nothing. Readers of addresses skip control signs. */
function cleanAddress(address = '', schemes = /^https?:/i): string {
  const plain = address.replace(/[\u0000-\u001f\u007f]/g, '').trim()
  if (plain.startsWith('//')) return `https:${plain}`
  return /^[^/?#]*:/.test(plain) && !schemes.test(plain) ? '' : plain
}

function cleanAttrs(name: string, given: Attrs, styles: TagStyles): Attrs {
  const style = [baseStyles[name], styles[name]]
  if (/^\d+(?:\.\d+)?%?$/.test(given.width ?? ''))
    style.push(cleanStyle(`width:${given.width}${given.width.endsWith('%') ? '' : 'px'}`))
  if (name !== 'img' && given.align) style.push(cleanStyle(`text-align:${given.align}`))
  if (given.color) style.push(cleanStyle(`color:${given.color}`))
  if (given.style) style.push(cleanStyle(given.style))

  const attrs: Attrs = {}
  const text = style.filter(Boolean).join(';')
  if (text) attrs.style = text
  for (const count of ['colspan', 'rowspan', 'span', 'start'])
    if (/^\d{1,3}$/.test(given[count] ?? '')) attrs[count] = given[count]
  for (const media of ['src', 'poster']) if (given[media]) attrs[media] = cleanAddress(given[media])
  // no href: the app opens links itself
  if (name === 'a') attrs['data-link'] = cleanAddress(given.href, /^(?:https?|tel|mailto):/i)
  return attrs
}

const tag = /<(\/?)([a-z][^\s/>]*)(?=[\s/>])((?:"[^"]*"|'[^']*'|[^"'>])*)>/iy
const attribute = /([^\s"'>/=]+)(?:\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'>]+)))?/g

function readAttrs(text: string): Attrs {
  const attrs: Attrs = {}
  for (const [, name, double, single, bare] of text.matchAll(attribute))
    attrs[name.toLowerCase()] ??= decode(double ?? single ?? bare ?? '')
  return attrs
}

/** Where the text behind the sign goes on, or its end. */
const after = (html: string, sign: string, from: number) => {
  const place = html.indexOf(sign, from)
  return place < 0 ? html.length : place + sign.length
}

function afterRawText(html: string, name: string, from: number): number {
  const end = new RegExp(`</${name}[^>]*>?`, 'gi')
  end.lastIndex = from
  return end.test(html) ? end.lastIndex : html.length
}

export function parseHtml(html: string, styles: TagStyles = {}): HtmlNode[] {
  const root: HtmlNode[] = []
  // an element whose tag is left out hands its children to the one around it
  const open: { name: string; children: HtmlNode[]; depth: number }[] = [
    { name: '', children: root, depth: 0 },
  ]
  const top = () => open[open.length - 1]

  let place = 0
  while (place < html.length) {
    let next = html.indexOf('<', place)
    if (next === place) {
      if (html.startsWith('<!--', place)) {
        place = after(html, '-->', place + 2)
        continue
      }
      if (/^<[!?]/.test(html.slice(place, place + 2))) {
        place = after(html, '>', place)
        continue
      }
      tag.lastIndex = place
      const found = tag.exec(html)
      if (found) {
        place = tag.lastIndex
        const [, end, written, rest] = found
        const name = alike[written.toLowerCase()] ?? written.toLowerCase()
        if (end) {
          const opened = open.map((one) => one.name).lastIndexOf(name)
          if (opened > 0) open.length = opened
        } else if (rawText.test(name)) {
          place = afterRawText(html, name, place)
        } else {
          if (endedByNext.test(name) && top().name === name) open.pop()
          const around = top()
          const shown = allowed.has(name) && around.depth < DEEPEST
          const children = shown || dropped.has(name) ? [] : around.children
          if (shown)
            around.children.push({ name, attrs: cleanAttrs(name, readAttrs(rest), styles), children })
          // written as XML, an SVG without content has no end tag
          const isClosed = dropped.has(name) && rest.endsWith('/')
          if (!empty.has(name) && !isClosed && open.length < 200)
            open.push({ name, children, depth: around.depth + Number(shown) })
        }
        continue
      }
      // a tag without an end takes the rest with it, a lone sign is text
      if (/^<\/?[a-z]/i.test(html.slice(place, place + 3))) break
      next = html.indexOf('<', place + 1)
    }
    if (next < 0) next = html.length
    // the container decodes once more
    const text = decode(html.slice(place, next)).replace(/&/g, '&amp;')
    top().children.push({ type: 'text', text })
    place = next
  }
  return root
}

interface Picture {
  kind: 'image'
  src: string
  style: string
  /** The picture itself is a link. */
  link?: string
}

export type Piece =
  | { kind: 'text'; nodes: HtmlNode[] }
  | { kind: 'box'; style: string; pieces: Piece[] }
  | { kind: 'video' | 'audio'; src: string; poster: string }
  | Picture

const isElement = (node: HtmlNode): node is ElementNode => 'name' in node

const some = (node: HtmlNode, test: (node: HtmlNode) => boolean): boolean =>
  test(node) || (isElement(node) && node.children.some((child) => some(child, test)))

const hasText = (node: HtmlNode) => some(node, (one) => !isElement(one) && one.text.trim() !== '')
const isMedium = (node: HtmlNode) => isElement(node) && /^(?:audio|video)$/.test(node.name)
const isPicture = (node: HtmlNode) => isElement(node) && node.name === 'img' && Boolean(node.attrs.src)

function pictures(node: HtmlNode, link?: string): Picture[] {
  if (!isElement(node)) return []
  if (isPicture(node)) return [{ kind: 'image', src: node.attrs.src, style: node.attrs.style, link }]
  return node.children.flatMap((child) => pictures(child, node.attrs['data-link'] || link))
}

/** Addresses of all pictures, in their order. */
export const picturesOf = (nodes: HtmlNode[]) => nodes.flatMap((node) => pictures(node)).map(({ src }) => src)

function medium(node: ElementNode): Piece[] {
  const source = node.children.find((child) => isElement(child) && child.attrs.src) as ElementNode | undefined
  const src = node.attrs.src || source?.attrs.src
  return src ? [{ kind: node.name as 'video' | 'audio', src, poster: node.attrs.poster ?? '' }] : []
}

/**
 * Divides the text into what the container's rich text can show and what needs a component of its own:
 * video, audio, and pictures that share their line with no text.
 */
export function toPieces(nodes: HtmlNode[]): Piece[] {
  const pieces: Piece[] = []
  let line: HtmlNode[] = []

  const addText = (more: HtmlNode[]) => {
    const last = pieces[pieces.length - 1]
    if (last?.kind === 'text') last.nodes.push(...more)
    else pieces.push({ kind: 'text', nodes: more })
  }
  const endLine = () => {
    const alone = line.some(hasText) ? [] : line.flatMap((node) => pictures(node))
    if (alone.length) pieces.push(...alone)
    else if (line.some((node) => isElement(node) || node.text.trim())) addText(line)
    line = []
  }

  for (const node of nodes) {
    if (!isElement(node)) {
      line.push(node)
    } else if (isMedium(node)) {
      endLine()
      pieces.push(...medium(node))
    } else if (
      some(node, isMedium) ||
      (isBlock(node.name) && node.name !== 'table' && some(node, isPicture))
    ) {
      endLine()
      const inner = toPieces(node.children)
      if (inner.every(({ kind }) => kind === 'text')) addText([node])
      else pieces.push({ kind: 'box', style: node.attrs.style ?? '', pieces: inner })
    } else if (isBlock(node.name)) {
      endLine()
      addText([node])
    } else {
      line.push(node)
      if (node.name === 'br') endLine()
    }
  }
  endLine()
  return pieces
}
