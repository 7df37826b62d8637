import { removeNewerFeatures } from '../phone/engines'
import { engines } from '../phone/jsGlobals'
import { expect, test } from './fixtures'

/** Main pages, each with a text that is shown once the page has loaded. */
const mainPages = [
  ['/pages/first/first', '文化艺术藏品'],
  ['/pages/goods/goods?id=10003', '泼墨作叶'],
  ['/pages/auction/auction?id=301002', '通体以青花绘缠枝莲'],
  ['/pages/article/article?id=751', '年轻藏家更看重器物与居室的关系'],
  ['/culCreation/pages/allOrder/allOrder', '熊猫手办'],
  ['/pages/cart/cart', '惠风和畅'],
  ['/pages/center/center', '山中听松客'],
]

test('shows the main pages in the browser of iOS 14.0', async ({ app, sandbox }) => {
  test.skip(Boolean(sandbox.phone), 'all tests of the phone build emulate older engines')
  await app.page.addInitScript(removeNewerFeatures, engines.iOS)
  await app.signIn()
  for (const [path, text] of mainPages) {
    await app.open(path)
    await expect(app.screen()).toContainText(text)
  }
})

/** Pages with rows of elements that are separated by the CSS property `gap`. */
const pagesWithGaps = [
  '/culCreation/pages/allOrder/allOrder',
  '/zefDANFT/pages/myCard/myCard',
  '/blockChain/pages/blockChainJdpg/appraisalSubmit/appraisalSubmit?code=2101',
]

test('keeps the space between elements in browsers without support for flex gaps', async ({
  app,
  sandbox,
}) => {
  test.skip(Boolean(sandbox.phone), 'the phone build has the same styles')
  await app.signIn()
  for (const path of pagesWithGaps) {
    await app.open(path)
    await app.page.waitForLoadState('networkidle')
    const [edgesWithGap, edgesWithFallback] = await app.page.evaluate(() => {
      const measureLeftEdges = () =>
        Array.from(
          document.querySelectorAll('uni-page-body [role=button], uni-page-body uni-image'),
          (element) => Math.round(element.getBoundingClientRect().left),
        )
      const edgesWithGap = measureLeftEdges()
      // apply the fallback styles for older browsers, which the build puts into `@supports not (inset: …)`
      for (const sheet of Array.from(document.styleSheets))
        Array.from(sheet.cssRules).forEach((rule, index) => {
          if (!(rule instanceof CSSSupportsRule) || !rule.conditionText.includes('inset')) return
          sheet.deleteRule(index)
          sheet.insertRule(rule.cssText.replace(/^[^{]+/, '@media all'), index)
        })
      return [edgesWithGap, measureLeftEdges()]
    })
    expect(edgesWithGap.length, path).toBeGreaterThan(3)
    expect(edgesWithFallback, path).toEqual(edgesWithGap)
  }
})

test('renders all comments in web views that ignore their estimated height', async ({ app, sandbox }) => {
  test.skip(Boolean(sandbox.phone), 'the phone build has the same styles')
  // before version 98, Android's web view supports `contain-intrinsic-size`, but not the value `auto`
  await app.page.route('**/*.css', async (route) => {
    const response = await route.fetch()
    const css = (await response.text()).replace(/contain-intrinsic-size: ?auto/g, 'unknown: auto')
    await route.fulfill({ response, body: css })
  })
  await app.open('/blockChain/pages/blockChainCyjl/cyjlMessage/cyjlMessage')
  await expect(app.screen().locator('.comment').last()).toHaveCSS('content-visibility', 'visible')
})
