import { expect, LIN, SONG, test } from './fixtures'
import { paths } from './screens'
import { callsOf, elsewhere, isOn, tap } from './steps'

/**
 * What a stranger's link, page, text or name would do to a user. Each road is an attack that once worked, and
 * ends with what the victim still has.
 */

const GROUP = 70

/** Names that mean something to a browser or to the container, with what would be seen of them. */
const attributes = {
  innerHTML: '<img src=x onerror="window.robbed=1" alt=robbed>',
  '.innerHTML': '<b>robbed</b>',
  textContent: 'robbed',
  onclick: 'window.robbed=1',
  onClick: 'robbed',
  onpointerover: 'window.robbed=1',
  onVnodeMounted: 'robbed',
  onVnodeBeforeUnmount: 'robbed',
  style: 'opacity:0.1;--robbed:1',
  class: 'robbed',
  ref: 'robbed',
  key: 'robbed',
  is: 'robbed',
  '^robbed': '1',
}

/** The container's own way to its pages, which is faster than a new document for each. */
interface Container extends HTMLElement {
  __vue_app__: { config: { globalProperties: { $router: { replace(to: object): Promise<void> } } } }
}

for (let first = 0; first < paths.length; first += GROUP) {
  const group = paths.slice(first, first + GROUP)
  test(`no name in a link becomes an attribute of the pages from ${group[0]} on`, async ({ app }) => {
    test.setTimeout(180_000)
    await app.signIn()
    await app.open('/pages/center/center')
    const faults: string[] = []
    for (const path of group)
      if (await app.page.evaluate(isRobbed, [path, attributes] as const)) faults.push(path)
    expect(faults).toEqual([])
  })
}

/** Opens a page by a hostile link, in the running app: a new document for each would take minutes. */
async function isRobbed([path, query]: readonly [string, object]) {
  const { $router } = (document.getElementById('app') as Container).__vue_app__.config.globalProperties
  await $router.replace({ path, query, state: { __id__: Date.now(), __type__: 'redirectTo' } })
  const isOpen = () => document.querySelector('uni-page-body, iframe') !== null
  for (let tries = 0; !isOpen() && tries < 250; tries++) await new Promise((go) => setTimeout(go, 20))
  await new Promise((go) => setTimeout(go, 30))
  return !isOpen() || 'robbed' in window || document.body.outerHTML.includes('robbed')
}

test('a phone takes no name in a link for an attribute', { tag: '@phone' }, async ({ app }) => {
  await app.signIn()
  const query = Object.entries(attributes).map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
  for (const path of ['/pages/center/center', '/pages/auth/resetTwo/resetTwo']) {
    await app.open(`${path}?${query.join('&')}`)
    await app.page.waitForLoadState('networkidle')
    await expect(app.screen()).toContainText(/./)
    expect(await app.page.evaluate(() => document.body.outerHTML)).not.toContain('robbed')
  }
})

test('a link neither names nor prices what is bought, sold or given away', async ({ app, sandbox }) => {
  await app.signIn()
  const lie = 'name=%E9%99%B7%E9%98%B1&goodsName=%E9%99%B7%E9%98%B1&price=0.01'

  // a copy on sale for 68 yuan: its listing has the number that the link names, too
  type Listed = { id: number; userWorksId: number; name: string; price: number }
  const own = async () => (await elsewhere<{ data: Listed[] }>(sandbox, LIN, 'series/on/sell')).data[0]
  const { userWorksId: copy, id: listing, name } = await own()
  await app.open(`/seriesNft/pages/salePage/salePage?id=${listing}&workid=${copy}&onsell=true&${lie}`)
  await expect(app.screen()).toContainText(name)
  await expect(app.screen()).not.toContainText('陷阱')
  await tap(app, '发布')
  await isOn(app, '/seriesNft/pages/saleWorks/saleWorks')
  expect((await own()).price).toBe(68)

  await app.open(`/seriesNft/pages/transWorks/transWorks?id=10003&${lie}`)
  await expect(app.screen()).toContainText('寒香独步')
  await expect(app.screen()).not.toContainText('陷阱')

  const payObj = { goodsId: 9001, goodsPrice: 59, goodsName: '陷阱', source: '他人', password: 'known' }
  await app.open(
    `/zefDANFT/pages/digitOrder/digitOrder?goodsId=9005&payObj=${encodeURIComponent(JSON.stringify(payObj))}`,
  )
  await expect(app.screen()).toContainText('青花缠枝莲纹梅瓶')
  await expect(app.screen()).not.toContainText(/陷阱|他人/)
  // nobody pays before having signed
  await tap(app, '立即支付')
  await expect(app.screen().locator('.sheet')).toContainText('私人签名')
  expect(await callsOf(sandbox, 'order/submitDigitalTrading')).toHaveLength(0)

  await app.open('/zefDANFT/pages/buyPricing/buyPricing?goodsId=23859&cardType=a&title=%E9%99%B7%E9%98%B1')
  await expect(app.screen()).toContainText('A-唐三彩')
  await expect(app.screen()).not.toContainText('陷阱')
})

test('a link has no say in what a piece has cost, who made it, or whose it is', async ({ app }) => {
  await app.signIn(SONG)
  await app.open('/seriesNft/pages/seriesWork/seriesWork?id=10003&price=98000')
  await expect(app.screen()).toContainText(/历史持有.*￥19.9/s)
  await expect(app.screen()).not.toContainText('98000')
  // it is somebody else's
  await expect(app.screen().getByText('出售', { exact: true })).toHaveCount(0)

  const lie = 'name=%E6%95%85%E5%AE%AB&desc=%E5%8A%A0%E5%BE%AE%E4%BF%A1&pic=/art/hall-0.jpg'
  await app.open(`/seriesNft/pages/seriesIsuer/seriesIsuer?id=1&${lie}`)
  await expect(app.screen()).toContainText('沈墨川')
  await expect(app.screen()).not.toContainText(/故宫|加微信/)

  const copy = 'goodsId=9001&isBuy=1&userGoodsNum=10003&password=A1&digitalName=%E6%95%85%E5%AE%AB'
  await app.open(`/quillanCollection/pages/ShowDetail/ShowDetail?${copy}`)
  await expect(app.screen().locator('.frame .picture')).toBeVisible()
  await expect(app.screen().getByText('私人签名')).toHaveCount(0)

  await app.open(
    '/quillanCollection/pages/pavilionPaySuccess/pavilionPaySuccess?roomId=12&url=http://evil.test',
  )
  await expect(app.screen()).toContainText('这间展馆还不是您的')
  await expect(app.screen().getByText('查看我的展览馆')).toHaveCount(0)

  for (const page of ['specialShowDetail', 'CollectionArtDetail']) {
    await app.open(`/quillanCollection/pages/${page}/${page}?title=%E6%95%85%E5%AE%AB&${lie}`)
    await expect(app.screen().locator('.panel')).toBeVisible()
    await expect(app.screen()).not.toContainText(/故宫|加微信/)
  }
})
