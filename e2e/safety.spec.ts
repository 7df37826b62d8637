import { expect, test } from './fixtures'
import { paths } from './screens'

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
