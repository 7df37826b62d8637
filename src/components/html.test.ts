import { describe, expect, test } from 'vitest'
import { parseHtml, imageUrlsOf, toRichBlocks, type HtmlNode } from './html'

/** The tree in short: name, attributes, children. */
const short = (nodes: HtmlNode[]): string =>
  nodes
    .map((node) => {
      if (!('name' in node)) return node.text
      const attrs = Object.entries(node.attrs).map(([name, value]) => ` ${name}=${value}`)
      return `<${node.name}${attrs.join('')}>${short(node.children)}</>`
    })
    .join('')

describe('what harms is gone', () => {
  test.each([
    ['script', 'a<script>alert("<b>")</script>b<SCRIPT src=x></SCRIPT >c', 'abc'],
    ['open script', 'a<script>alert(1)', 'a'],
    ['script in pieces', '<scr<script>ipt>x</script>', 'ipt>x'],
    ['style sheet', '<style>div{position:fixed}</style>a', 'a'],
    [
      'frames and plug-ins',
      'a<iframe src="//x"><p>b</p></iframe><object><p>c</p></object><embed src=x>',
      'a',
    ],
    ['SVG', 'a<svg onload=alert(1)><a xlink:href="javascript:x"><text>b</text></a></svg>c', 'ac'],
    ['SVG without content', 'a<svg width="1"/>b<svg/onload=alert(1)>c</svg>d', 'abd'],
    ['event attributes', '<b onclick="x()" ONERROR=x data-x=1 id=a class=b>a</b>', '<b>a</>'],
    ['event behind a slash', '<b/onmouseover="x()">a</b>', '<b>a</>'],
    ['a quote that hides a tag', `<b title='"><script>x</script>'>a</b>`, '<b>a</>'],
    ['unknown tags, not their content', '<form action=x><blink>a</blink></form>', 'a'],
    ['comments', 'a<!-- <b>x</b> -->b<!doctype html><?php x ?>c<!-- d', 'abc'],
    ['a tag without an end', 'a<img src=x onerror="', 'a'],
  ])('%s', (_, html, left) => expect(short(parseHtml(html))).toBe(left))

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
  ])('the address %s', (address) => {
    const nodes = parseHtml(
      `<img src="${address}"><a href="${address}">a</a><video src="${address}"></video>`,
    )
    expect(imageUrlsOf(nodes)).toEqual([])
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
  ])('the style %s', (style, left) => {
    expect(parseHtml(`<span style="${style}">a</span>`)).toMatchObject([
      { attrs: left ? { style: left } : {} },
    ])
  })
})

describe('what is written badly still reads', () => {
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
  ])('%s', (html, tree) => expect(short(parseHtml(html))).toBe(tree))

  test('however deep or long it is', () => {
    const depth = (nodes: HtmlNode[]): number =>
      Math.max(0, ...nodes.map((node) => ('name' in node ? 1 + depth(node.children) : 0)))
    const deep = parseHtml('<div>'.repeat(10_000) + 'a' + '</b>'.repeat(10_000))
    expect(depth(deep)).toBe(30)
    expect(short(deep)).toContain('a')
    for (const hard of [
      '<a',
      '<',
      '<a "',
      '<!--',
      'a=" ',
      '&',
      '<b style="color:11111111111111111111111111111!">',
    ])
      parseHtml(hard.repeat(20_000))
  }, 20_000)
})

test('media stand for themselves, pictures beside text stay in it', () => {
  const nodes = parseHtml(
    `<p>一</p><p style="text-align:center"><a href="https://x.cn/"><img src="/1.jpg" width="50%"></a><br></p>
    <p>二<img src="/2.jpg">三<br><img src="/3.jpg"></p><table><tr><td><img src="/4.jpg"></td></tr></table>
    <div><video poster="/5.jpg"><source src="/5.mp4"></video>四</div>`,
    { p: 'color:red' },
  )
  expect(imageUrlsOf(nodes)).toEqual(['/1.jpg', '/2.jpg', '/3.jpg', '/4.jpg'])
  const kinds = (pieces: ReturnType<typeof toRichBlocks>): unknown[] =>
    pieces.map((piece) => (piece.kind === 'box' ? kinds(piece.pieces) : piece.kind))
  expect(kinds(toRichBlocks(nodes))).toEqual([
    'text',
    ['image'],
    ['text', 'image'],
    'text',
    ['video', 'text'],
  ])
  expect(toRichBlocks(nodes)[1]).toMatchObject({
    style: expect.stringContaining('color:red;text-align:center'),
    pieces: [{ src: '/1.jpg', link: 'https://x.cn/', style: expect.stringContaining('width:50%') }],
  })
})
