/**
 * Parses untrusted HTML. The result contains only the tags, attributes, styles and URL schemes that are allowed
 * below. Elements with other tags are removed, or replaced by their content.
 */
import { Parser } from 'htmlparser2'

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

const splitIntoSet = (text: string) => new Set(text.split(' '))

const allowedTags = splitIntoSet(
  'a abbr address article aside audio b big blockquote br caption center cite code col colgroup dd del div dl dt em ' +
    'font footer h1 h2 h3 h4 h5 h6 header hr i img ins label li mark nav ol p pre q rt ruby s section small source ' +
    'span strong sub sup table tbody td tfoot th thead tr tt u ul video',
)
const mediaTags = splitIntoSet('audio img source video')
/** Tags that the framework's rich text doesn't support, with equivalent ones. */
const equivalentTags: Record<string, string> = { figure: 'div', figcaption: 'div', main: 'div', strike: 's' }
/** Tags that are removed including their content. */
const removedTags = splitIntoSet(
  'head iframe math noembed noframes noscript object plaintext script select style svg template textarea title xmp',
)
const isBlockTag = (name: string) =>
  /^(?:address|article|aside|blockquote|center|dd|div|dl|dt|footer|h\d|header|hr|li|nav|ol|p|pre|section|table|ul)$/.test(
    name,
  )

const MAX_TREE_DEPTH = 30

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

/** The cells of tables with a `border` attribute. Browsers would draw their borders, but the attribute is removed. */
const borderedCellStyle = 'padding:.2em .5em;border:1px solid #ece7e1'

const allowedPropertyPattern =
  /^(?:(?:background-)?color|font-(?:size|style|weight)|text-(?:align|decoration|indent)|line-height|letter-spacing|vertical-align|(?:margin|padding|border)(?:-(?:top|right|bottom|left))?|border-(?:color|style|width|radius|collapse)|width|list-style-type)$/
/** Allows keywords, colors and sizes, but no negative sizes, because they could move content over other elements. */
const allowedValuePattern = /^(?:(?:rgb|hsl)a?\([\d\s,.%]+\)|#[\da-f]+|\d*\.?\d+[a-z%]*|[a-z][a-z-]*)$/i
/** Longer values are removed, because checking them with the regular expressions could take minutes. */
const MAX_STYLE_VALUE_LENGTH = 100
const isSafeStyleValue = (value: string) =>
  value.length < MAX_STYLE_VALUE_LENGTH &&
  value.match(/(?:\([^)]*\)|[^\s(])+/g)?.every((part) => allowedValuePattern.test(part))

function cleanStyle(style: string): string {
  const declarations = style.split(';').flatMap((declaration) => {
    const colonIndex = declaration.indexOf(':')
    let property = declaration.slice(0, colonIndex).trim().toLowerCase()
    const value = declaration
      .slice(colonIndex + 1)
      .replace(/!\s*important/i, '')
      .trim()
    if (property === 'background') property = 'background-color'
    const hidesElement = property === 'display' && value === 'none'
    return hidesElement || (allowedPropertyPattern.test(property) && isSafeStyleValue(value))
      ? `${property}:${value}`
      : []
  })
  if (declarations.some((declaration) => declaration.startsWith('width')))
    declarations.push('max-width:100%', 'box-sizing:border-box')
  return declarations.join(';')
}

/**
 * Returns the URL, or an empty string if its scheme is not allowed. Control characters are removed first, because
 * browsers ignore them when they detect the scheme.
 */
function cleanUrl(url = '', allowedSchemes = /^https?:/i): string {
  const plainUrl = url.replace(/[\u0000-\u001f\u007f]/g, '').trim()
  if (plainUrl.startsWith('//')) return `https:${plainUrl}`
  return /^[^/?#]*:/.test(plainUrl) && !allowedSchemes.test(plainUrl) ? '' : plainUrl
}

function cleanAttrs(name: string, originalAttrs: Attrs, styles: TagStyles): Attrs {
  const styleParts = [baseStyles[name], styles[name]]
  if (/^\d+(?:\.\d+)?%?$/.test(originalAttrs.width ?? ''))
    styleParts.push(
      cleanStyle(`width:${originalAttrs.width}${originalAttrs.width.endsWith('%') ? '' : 'px'}`),
    )
  if (name !== 'img' && originalAttrs.align) styleParts.push(cleanStyle(`text-align:${originalAttrs.align}`))
  if (originalAttrs.color) styleParts.push(cleanStyle(`color:${originalAttrs.color}`))
  if (originalAttrs.style) styleParts.push(cleanStyle(originalAttrs.style))

  const attrs: Attrs = {}
  const style = styleParts.filter(Boolean).join(';')
  if (style) attrs.style = style
  for (const attr of ['colspan', 'rowspan', 'span', 'start'])
    if (/^\d{1,3}$/.test(originalAttrs[attr] ?? '')) attrs[attr] = originalAttrs[attr]
  for (const attr of ['src', 'poster']) if (originalAttrs[attr]) attrs[attr] = cleanUrl(originalAttrs[attr])
  // `href` is renamed, because the app opens links itself
  if (name === 'a') attrs['data-link'] = cleanUrl(originalAttrs.href, /^(?:https?|tel|mailto):/i)
  return attrs
}

// Longer or more deeply nested HTML is cut off, because parsing it would block the phone.
const MAX_HTML_LENGTH = 200_000
const MAX_OPEN_TAGS = 15_000
const CHUNK_LENGTH = 10_000

export function parseHtml(html: string, styles: TagStyles = {}, hidesMedia = false): HtmlNode[] {
  const topLevelNodes: HtmlNode[] = []
  // The content of an open tag is added to its `children`. A tag that is not allowed shares this list with its parent,
  // so that its content is kept. For `removedTags`, the list is dropped with the content.
  const openElements = [{ children: topLevelNodes, depth: 0, hasTableBorder: false }]
  const getParent = () => openElements[openElements.length - 1]

  const parser = new Parser({
    onopentag(tag, attrs) {
      const name = equivalentTags[tag] ?? tag
      const parent = getParent()
      const isTagKept =
        allowedTags.has(name) && parent.depth < MAX_TREE_DEPTH && !(hidesMedia && mediaTags.has(name))
      const children = isTagKept || removedTags.has(name) ? [] : parent.children
      const hasTableBorder = name === 'table' ? Number(attrs.border) > 0 : parent.hasTableBorder
      const tagStyles =
        hasTableBorder && /^t[dh]$/.test(name) ? { [name]: borderedCellStyle, ...styles } : styles
      if (isTagKept) parent.children.push({ name, attrs: cleanAttrs(name, attrs, tagStyles), children })
      openElements.push({ children, depth: parent.depth + Number(isTagKept), hasTableBorder })
    },
    onclosetag: () => void openElements.pop(),
    ontext(chunk) {
      const { children } = getParent()
      const lastNode = children[children.length - 1]
      // escaped again, because the framework's rich-text element decodes entities once more
      const text = chunk.replace(/&/g, '&amp;')
      if (lastNode && 'text' in lastNode) lastNode.text += text
      else children.push({ type: 'text', text })
    },
  })
  const end = Math.min(html.length, MAX_HTML_LENGTH)
  for (let start = 0; start < end && openElements.length < MAX_OPEN_TAGS; start += CHUNK_LENGTH)
    parser.write(html.slice(start, start + CHUNK_LENGTH))
  parser.end()
  return topLevelNodes
}

interface ImageBlock {
  kind: 'image'
  src: string
  style: string
  /** URL that opens when the picture is tapped. */
  link?: string
}

export type RichBlock =
  | { kind: 'text'; nodes: HtmlNode[] }
  | { kind: 'box'; style: string; blocks: RichBlock[] }
  | { kind: 'video' | 'audio'; src: string; poster: string }
  | ImageBlock

const isElement = (node: HtmlNode): node is ElementNode => 'name' in node

const hasMatchingNode = (node: HtmlNode, matches: (node: HtmlNode) => boolean): boolean =>
  matches(node) || (isElement(node) && node.children.some((child) => hasMatchingNode(child, matches)))

const hasText = (node: HtmlNode) =>
  hasMatchingNode(node, (descendant) => !isElement(descendant) && descendant.text.trim() !== '')
const isPlayable = (node: HtmlNode) => isElement(node) && /^(?:audio|video)$/.test(node.name)
const isPicture = (node: HtmlNode) => isElement(node) && node.name === 'img' && Boolean(node.attrs.src)

function toImageBlocks(node: HtmlNode, link?: string): ImageBlock[] {
  if (!isElement(node)) return []
  if (isPicture(node)) return [{ kind: 'image', src: node.attrs.src, style: node.attrs.style, link }]
  return node.children.flatMap((child) => toImageBlocks(child, node.attrs['data-link'] || link))
}

export const collectImageUrls = (nodes: HtmlNode[]) =>
  nodes.flatMap((node) => toImageBlocks(node)).map(({ src }) => src)

function toPlayerBlocks(node: ElementNode): RichBlock[] {
  const source = node.children.find((child) => isElement(child) && child.attrs.src) as ElementNode | undefined
  const src = node.attrs.src || source?.attrs.src
  return src ? [{ kind: node.name as 'video' | 'audio', src, poster: node.attrs.poster ?? '' }] : []
}

/**
 * Splits the HTML into text for the framework's rich-text element and parts that need separate components: video,
 * audio, and pictures without text on the same line.
 */
export function toRichBlocks(nodes: HtmlNode[]): RichBlock[] {
  const blocks: RichBlock[] = []
  let line: HtmlNode[] = []

  const addText = (textNodes: HtmlNode[]) => {
    const lastBlock = blocks[blocks.length - 1]
    if (lastBlock?.kind === 'text') lastBlock.nodes.push(...textNodes)
    else blocks.push({ kind: 'text', nodes: textNodes })
  }
  const endLine = () => {
    const images = line.some(hasText) ? [] : line.flatMap((node) => toImageBlocks(node))
    if (images.length) blocks.push(...images)
    else if (line.some((node) => isElement(node) || node.text.trim())) addText(line)
    line = []
  }

  for (const node of nodes) {
    if (!isElement(node)) {
      line.push(node)
    } else if (isPlayable(node)) {
      endLine()
      blocks.push(...toPlayerBlocks(node))
    } else if (
      hasMatchingNode(node, isPlayable) ||
      (isBlockTag(node.name) && node.name !== 'table' && hasMatchingNode(node, isPicture))
    ) {
      endLine()
      const innerBlocks = toRichBlocks(node.children)
      if (innerBlocks.every(({ kind }) => kind === 'text')) addText([node])
      else blocks.push({ kind: 'box', style: node.attrs.style ?? '', blocks: innerBlocks })
    } else if (isBlockTag(node.name)) {
      endLine()
      addText([node])
    } else {
      line.push(node)
      if (node.name === 'br') endLine()
    }
  }
  endLine()
  return blocks
}
