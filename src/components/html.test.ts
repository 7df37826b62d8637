import { describe, expect, test } from 'vitest'
import { parseHtml, collectImageUrls, toRichBlocks, type HtmlNode } from './html'

/** Writes the parsed HTML in a short form: `<name attributes>children</>`. */
const serialize = (nodes: HtmlNode[]): string =>
  nodes
    .map((node) => {
      if (!('name' in node)) return node.text
      const attrs = Object.entries(node.attrs).map(([name, value]) => ` ${name}=${value}`)
      return `<${node.name}${attrs.join('')}>${serialize(node.children)}</>`
    })
    .join('')

describe('parseHtml', () => {
  test('draws the borders of a table with borders, but none in the table around it', () => {
    const innerTable = '<table border="1"><td>b</td></table>'
    const tree = serialize(parseHtml(`<table border="0"><td>a${innerTable}</td><td>c</td></table>`))
    expect(tree).toMatch(/<td>a<table [^>]*><td style=[^>]*border:1px solid[^>]*>b<.*<td>c</)
  })

  test.each([
    ['a script', 'a<script>alert("<b>")</script>b<SCRIPT src=x></SCRIPT >c', 'abc'],
    ['an unclosed script', 'a<script>alert(1)', 'a'],
    ['a script tag that contains another script tag', '<scr<script>ipt>x</script>', 'ipt>x'],
    ['a style sheet', '<style>div{position:fixed}</style>a', 'a'],
    [
      'frames and plug-ins with their content',
      'a<iframe src="//x"><p>b</p></iframe><object><p>c</p></object><embed src=x>',
      'a',
    ],
    ['an SVG', 'a<svg onload=alert(1)><a xlink:href="javascript:x"><text>b</text></a></svg>c', 'ac'],
    ['self-closing SVGs', 'a<svg width="1"/>b<svg/onload=alert(1)>c</svg>d', 'abd'],
    ['event attributes', '<b onclick="x()" ONERROR=x data-x=1 id=a class=b>a</b>', '<b>a</>'],
    ['an event attribute after a slash', '<b/onmouseover="x()">a</b>', '<b>a</>'],
    ['a tag hidden in a quoted attribute', `<b title='"><script>x</script>'>a</b>`, '<b>a</>'],
    ['unknown tags, but keeps their content', '<form action=x><blink>a</blink></form>', 'a'],
    ['comments', 'a<!-- <b>x</b> -->b<!doctype html><?php x ?>c<!-- d', 'abc'],
    ['an unclosed tag', 'a<img src=x onerror="', 'a'],
  ])('removes %s', (_, html, remainingHtml) => expect(serialize(parseHtml(html))).toBe(remainingHtml))

  test.each([
    'javascript:alert(1)',
    'JaVaScRiPt:alert(1)',
    ' java&#9;script&#58;alert(1)',
    '&#x6A;avascript:alert(1)',
    '&#0000106avascript:alert(1)',
    'vbscript:x',
    'data:text/html,<script>x</script>',
    'data:image/svg+xml;base64,PHN2Zz4=',
    'file:///etc/hosts',
  ])('removes the unsafe URL "%s"', (url) => {
    const nodes = parseHtml(`<img src="${url}"><a href="${url}">a</a><video src="${url}"></video>`)
    expect(collectImageUrls(nodes)).toEqual([])
    expect(toRichBlocks(nodes)).toEqual([{ kind: 'text', nodes: [expect.anything(), expect.anything()] }])
    expect(JSON.stringify(nodes)).not.toMatch(/script|data:|file:/i)
  })

  test.each([
    ['position:fixed;top:0;left:0;z-index:99', ''],
    ['margin-top:-900px;transform:scale(9);opacity:0', ''],
    ['background:url(//x/track.gif);color:expression(alert(1))', ''],
    ['color:red/**/;width:calc(100% + 9px);COLOR: #F00 !important', 'color:#F00'],
    ['display:none;display:flex', 'display:none'],
    ['width:300%', 'width:300%;max-width:100%;box-sizing:border-box'],
    [
      'border:1px solid rgba(0, 0, 0, .5);background:#fff',
      'border:1px solid rgba(0, 0, 0, .5);background-color:#fff',
    ],
  ])('turns the style "%s" into the safe style "%s"', (style, safeStyle) => {
    expect(parseHtml(`<span style="${style}">a</span>`)).toMatchObject([
      { attrs: safeStyle ? { style: safeStyle } : {} },
    ])
  })

  test.each([
    ['<b>a<i>b</b>c', '<b>a<i>b</></>c'],
    ['<td>1<td>2</tr>', '<td>1</><td>2</>'],
    ['a</div>b < c &amp; d&nbsp;&ldquo;e&#8221;', 'ab < c &amp; d\u00a0“e”'],
    ['&Oslash;12&plusmn;0.5 cm&sup2; &ge; &unknown; &oslash;', 'Ø12±0.5 cm² ≥ &amp;unknown; ø'],
    ['<font color=red>a</font>', '<font style=color:red>a</>'],
    [
      '<a href="//velmora.example/?a=1&copy=2">a</a>',
      '<a style=color:#98593a data-link=https://velmora.example/?a=1&copy=2>a</>',
    ],
  ])('turns the invalid or unusual HTML "%s" into "%s"', (html, serializedTree) =>
    expect(serialize(parseHtml(html))).toBe(serializedTree),
  )

  test('limits the nesting depth and the parsing time of malformed HTML', () => {
    const getDepth = (nodes: HtmlNode[]): number =>
      Math.max(0, ...nodes.map((node) => ('name' in node ? 1 + getDepth(node.children) : 0)))
    const deepTree = parseHtml('<div>'.repeat(10_000) + 'a' + '</b>'.repeat(10_000))
    expect(getDepth(deepTree)).toBe(30)
    expect(serialize(deepTree)).toContain('a')
    for (const malformedFragment of [
      '<a',
      '<',
      '<a "',
      '<!--',
      'a=" ',
      '&',
      '<b style="color:11111111111111111111111111111!">',
    ])
      parseHtml(malformedFragment.repeat(20_000))
  }, 20_000)
})

test('toRichBlocks separates videos and pictures from text, but keeps pictures within a line of text', () => {
  const nodes = parseHtml(
    `<p>一</p><p style="text-align:center"><a href="https://x.cn/"><img src="/1.jpg" width="50%"></a><br></p>
    <p>二<img src="/2.jpg">三<br><img src="/3.jpg"></p><table><tr><td><img src="/4.jpg"></td></tr></table>
    <div><video poster="/5.jpg"><source src="/5.mp4"></video>四</div>`,
    { p: 'color:red' },
  )
  expect(collectImageUrls(nodes)).toEqual(['/1.jpg', '/2.jpg', '/3.jpg', '/4.jpg'])
  const getKinds = (blocks: ReturnType<typeof toRichBlocks>): unknown[] =>
    blocks.map((block) => (block.kind === 'box' ? getKinds(block.blocks) : block.kind))
  expect(getKinds(toRichBlocks(nodes))).toEqual([
    'text',
    ['image'],
    ['text', 'image'],
    'text',
    ['video', 'text'],
  ])
  expect(toRichBlocks(nodes)[1]).toMatchObject({
    style: expect.stringContaining('color:red;text-align:center'),
    blocks: [{ src: '/1.jpg', link: 'https://x.cn/', style: expect.stringContaining('width:50%') }],
  })
})
