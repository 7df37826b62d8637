import { expect, LIN, test, visitInParallel, waitForNetworkIdle, type App, type Sandbox } from './fixtures'
import { describePages, pagePaths, getExampleUrl } from './pageUrls'
import { fastForwardRetries, prepareFastForward } from './retries'
import { fetchLatestOrderId } from './steps'
import { loadingMask, expectContent } from './pageContent'

const PAGES_PER_TEST = 20

/**
 * These pages request no data if their URL contains no id, so they may show an empty state without a reply.
 */
const pagesNeedingId = [
  '/ucenter/pages/ucenter/returnRefund/returnRefund',
  '/pages/auction/auction',
  '/culCreation/pages/aucsDetail/aucsDetail',
  '/modernArt/pages/auction/auction',
]

/** Selects the empty state of a list. The app may show it only after the server has returned an empty list. */
const EMPTY_STATE = '.face:not(.failed):not(.waiting):visible'

/** Selects the content of a page. Nothing matches until the page's own script has loaded and rendered something. */
const RENDERED_PAGE = 'uni-page-body > :not(.uni-async-loading)'

const visitConditions = [
  { condition: 'for a guest', isSignedIn: false },
  { condition: 'for a signed-in user', isSignedIn: true, tag: ['@phone', '@older'] },
  {
    condition: 'even if the server rejects all requests',
    isSignedIn: true,
    fault: { errno: 502, errmsg: '系统繁忙' },
  },
  { condition: 'even if the server drops all requests', isSignedIn: true, fault: { dropRequest: true } },
]

/**
 * Opens every page by its path, and checks that it logs no errors, is not blank, and reacts to taps. For guests, the
 * app is loaded again for each page; signed-in users navigate inside the running app.
 */
for (const { condition, isSignedIn, fault, tag = [] } of visitConditions) {
  for (let firstIndex = 0; firstIndex < pagePaths.length; firstIndex += PAGES_PER_TEST) {
    const paths = pagePaths.slice(firstIndex, firstIndex + PAGES_PER_TEST)
    async function visitPages(apps: App[], sandbox: Sandbox) {
      test.setTimeout(180_000)
      for (const app of apps) {
        if (isSignedIn) await app.signIn()
        if (fault) await prepareFastForward(app)
        if (fault?.dropRequest) app.allowErrors(/^Failed to load resource: net::ERR_EMPTY_RESPONSE/)
      }
      // skip signed-in visits to pages that have no example query, because layout.spec.ts makes the same visits
      const needsVisit = (path: string) =>
        sandbox.phone || !isSignedIn || fault || getExampleUrl(path, 0) !== path
      // without an id in their URL, some pages go back immediately. The phone build would then close the app, because
      // there is no previous page, so it opens URLs with ids
      const orderId = await fetchLatestOrderId(sandbox, LIN)
      const toUrl = (path: string) => (sandbox.phone ? getExampleUrl(path, orderId) : path)
      if (fault) await sandbox.control('injectFault', { ...fault, times: 1e9 })
      await visitInParallel(apps, paths.filter(needsVisit), (app, path) =>
        test.step(path, async () => {
          const { page } = app
          if (fault) {
            await (page.url() === 'about:blank' ? app.open(path) : app.navigate(path))
            // wait for the page's script, because its requests must start before their retries can be skipped
            await app.screen().locator(RENDERED_PAGE).first().waitFor({ state: 'attached' })
            await fastForwardRetries(app)
          } else {
            await (isSignedIn ? app.goTo(toUrl(path)) : app.open(path))
            await waitForNetworkIdle(page)
          }
          await expectContent(page, path)
          // check the current URL instead of `path`, because a page without an article id has returned to another page
          const mayBeEmpty = pagesNeedingId.some((pathNeedingId) => page.url().endsWith(pathNeedingId))
          if (fault && !mayBeEmpty) await expect(page.locator(EMPTY_STATE)).toHaveCount(0)
          await expect(loadingMask(page)).toHaveCount(0)
        }),
      )
    }
    const title = `${describePages(firstIndex, paths)} open without errors ${condition}`
    // fast-forwarding to the retries needs a fake clock, which `phones` don't support
    if (fault) test(title, ({ app, sandbox }) => visitPages([app], sandbox))
    else test(title, { tag }, ({ phones, sandbox }) => visitPages(phones, sandbox))
  }
}

/**
 * Simulates a server that accepts requests, but never replies. After five seconds at most, pages must react to taps.
 * They must show a loading message first and then an error, but never an empty state. Once the server replies again, a
 * retry must load their content.
 */
for (let firstIndex = 0; firstIndex < pagePaths.length; firstIndex += PAGES_PER_TEST) {
  const paths = pagePaths.slice(firstIndex, firstIndex + PAGES_PER_TEST)
  test(`${describePages(firstIndex, paths)} react to taps even if the server never replies`, async ({
    app,
    sandbox,
  }) => {
    test.setTimeout(180_000)
    const { page } = app
    const orderId = await fetchLatestOrderId(sandbox, LIN)
    const problems: string[] = []
    app.allowErrors(/^Failed to load resource: net::ERR_EMPTY_RESPONSE/)
    await app.signIn()
    await page.clock.install()
    await page.addInitScript(recordStates)

    async function waitWithoutReplies(path: string) {
      const url = getExampleUrl(path, orderId)
      if (sandbox.phone) await app.open(url)
      else {
        // don't wait for the load event, because the images are queued behind the requests that get no reply
        await page.goto(`${sandbox.baseUrl}/#${url}`, { waitUntil: 'commit' })
        await page.locator(RENDERED_PAGE).first().waitFor({ state: 'attached', timeout: 60_000 })
      }
      // advance the fake clock second by second, so that the page can load its scripts in between
      for (let second = 0; second < 6; second++) await page.clock.runFor(1000)
      await expectContent(page, path, 40_000)
      if (await loadingMask(page).count()) problems.push(`${path} ignores taps`)
      const textByState = await page.evaluate(
        () => (window as unknown as { shownTextByState: Record<string, string> }).shownTextByState,
      )
      if (textByState.empty && !pagesNeedingId.includes(path))
        problems.push(`${path} shows the empty state "${textByState.empty}" without a reply`)
      if (textByState.failed && !textByState.waiting)
        problems.push(`${path} shows an error without a loading message before it`)
    }

    for (const path of paths)
      await test.step(path, async () => {
        await sandbox.control('injectFault', { delay: 60_000, times: 1e9 })
        await waitWithoutReplies(path)
        await sandbox.control('clearFaults')
        await sandbox.control('dropDelayedRequests')
        await retryLoading(app, path)
      })
    expect(problems).toEqual([])
  })
}

async function retryLoading({ page }: App, path: string) {
  const errorStates = page.locator('.face.failed:visible')
  // one retry button may reload several sections. The retry buttons of these sections then disappear, so a failed tap
  // is ignored
  for (const errorState of (await errorStates.all()).reverse())
    await errorState
      .locator('.button')
      .tap({ timeout: 3000 })
      .catch(() => undefined)
  // the page may show an error message from the server, but no loading message and no network error
  const remainingMessages = page.locator('.face.waiting:visible, .face.failed:visible', {
    hasText: /加载中|网络/,
  })
  await expect(remainingMessages, `${path} loads after a retry`).toHaveCount(0)
  // delete the data that this page has stored, because it must not affect the next page
  await page.evaluate(() => (localStorage.clear(), sessionStorage.clear()))
  await page.goto('about:blank')
}

/** Records the text of the first loading, error and empty state that becomes visible on the page. */
function recordStates() {
  const shownTextByState: Record<string, string> = {}
  Object.assign(window, { shownTextByState })
  setInterval(() => {
    for (const element of document.querySelectorAll<HTMLElement>('.face')) {
      const state = ['waiting', 'failed'].find((state) => element.classList.contains(state)) ?? 'empty'
      if (element.offsetHeight) shownTextByState[state] ??= element.innerText
    }
  }, 50)
}
