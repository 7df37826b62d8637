import { removeNewerFeatures } from '../phone/engines'
import { engines } from '../phone/jsGlobals'
import { expect, test } from './fixtures'

const texts = [
  ['/pages/first/first', '文化艺术藏品'],
  ['/pages/goods/goods?id=10003', '泼墨作叶'],
  ['/pages/auction/auction?id=301002', '通体以青花绘缠枝莲'],
  ['/pages/article/article?id=751', '年轻藏家更看重器物与居室的关系'],
  ['/culCreation/pages/allOrder/allOrder', '熊猫手办'],
  ['/pages/cart/cart', '惠风和畅'],
  ['/pages/center/center', '听松客'],
]

test('the main pages are whole in the browser of iOS 14.0', async ({ app, sandbox }) => {
  test.skip(Boolean(sandbox.phone), 'phones have the engine of theirs in every road')
  await app.page.addInitScript(removeNewerFeatures, engines.iOS)
  await app.signIn()
  for (const [path, text] of texts) {
    await app.open(path)
    await expect(app.screen()).toContainText(text)
  }
})

const rows = [
  '/culCreation/pages/allOrder/allOrder',
  '/zefDANFT/pages/myCard/myCard',
  '/blockChain/pages/blockChainJdpg/appraisalSubmit/appraisalSubmit?code=2101',
]

test('boxes in a row stand as far apart where the browser knows no gap between them', async ({
  app,
  sandbox,
}) => {
  test.skip(Boolean(sandbox.phone), 'measures the styles of the browser build, which are the same')
  await app.signIn()
  for (const path of rows) {
    await app.open(path)
    await app.page.waitForLoadState('networkidle')
    const [now, before] = await app.page.evaluate(() => {
      const edges = () =>
        Array.from(document.querySelectorAll('uni-page-body [role=button], uni-page-body uni-image'), (box) =>
          Math.round(box.getBoundingClientRect().left),
        )
      const now = edges()
      for (const sheet of Array.from(document.styleSheets))
        Array.from(sheet.cssRules).forEach((rule, place) => {
          if (!(rule instanceof CSSSupportsRule) || !rule.conditionText.includes('inset')) return
          sheet.deleteRule(place)
          sheet.insertRule(rule.cssText.replace(/^[^{]+/, '@media all'), place)
        })
      return [now, edges()]
    })
    expect(now.length, path).toBeGreaterThan(3)
    expect(before, path).toEqual(now)
  }
})
