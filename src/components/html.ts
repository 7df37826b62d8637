import { Parser } from 'htmlparser2'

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
const media = names('audio img source video')
/** The container knows no such tags, but one that looks the same. */
const alike: Record<string, string> = { figure: 'div', figcaption: 'div', main: 'div', strike: 's' }
/** Gone with all that they hold. */
const dropped = names(
  'head iframe math noembed noframes noscript object plaintext script select style svg template textarea title xmp',
)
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
/** Nobody needs a longer one, and reading it would take the phone minutes. */
const LONGEST = 100
const isSafe = (value: string) =>
  value.length < LONGEST && value.match(/(?:\([^)]*\)|[^\s(])+/g)?.every((word) => safeWord.test(word))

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

/** Of more than so many signs nobody reads the end, and so many tags inside each other only hold up the phone. */
const LONGEST_TEXT = 200_000
const MOST_OPEN = 15_000
const PART = 10_000

/** `bare`: pictures and films are left out. */
export function parseHtml(html: string, styles: TagStyles = {}, bare = false): HtmlNode[] {
  const root: HtmlNode[] = []
  // an element whose tag is left out hands its children to the one around it
  const open = [{ children: root, depth: 0 }]
  const top = () => open[open.length - 1]

  const parser = new Parser({
    onopentag(written, given) {
      const name = alike[written] ?? written
      const around = top()
      const shown = allowed.has(name) && around.depth < DEEPEST && !(bare && media.has(name))
      const children = shown || dropped.has(name) ? [] : around.children
      if (shown) around.children.push({ name, attrs: cleanAttrs(name, given, styles), children })
      open.push({ children, depth: around.depth + Number(shown) })
    },
    onclosetag: () => void open.pop(),
    ontext(part) {
      const { children } = top()
      const last = children[children.length - 1]
      // the container decodes once more
      const text = part.replace(/&/g, '&amp;')
      if (last && 'text' in last) last.text += text
      else children.push({ type: 'text', text })
    },
  })
  for (let at = 0; at < Math.min(html.length, LONGEST_TEXT) && open.length < MOST_OPEN; at += PART)
    parser.write(html.slice(at, at + PART))
  parser.end()
  return root
}

interface Picture {
  kind: 'image'
  src: string
  style: string
  /** The picture itself is a link. */
  link?: string
}

export type RichBlock =
  | { kind: 'text'; nodes: HtmlNode[] }
  | { kind: 'box'; style: string; pieces: RichBlock[] }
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
export const imageUrlsOf = (nodes: HtmlNode[]) =>
  nodes.flatMap((node) => pictures(node)).map(({ src }) => src)

function medium(node: ElementNode): RichBlock[] {
  const source = node.children.find((child) => isElement(child) && child.attrs.src) as ElementNode | undefined
  const src = node.attrs.src || source?.attrs.src
  return src ? [{ kind: node.name as 'video' | 'audio', src, poster: node.attrs.poster ?? '' }] : []
}

/**
 * Divides the text into what the container's rich text can show and what needs a component of its own:
 * video, audio, and pictures that share their line with no text.
 */
export function toRichBlocks(nodes: HtmlNode[]): RichBlock[] {
  const pieces: RichBlock[] = []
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
      const inner = toRichBlocks(node.children)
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
