import { isBrowser } from '@/platform/host'
import type { PagePath } from './routes'

export type { PagePath }
export type Query = Record<string, string | number | boolean | null | undefined>

const tabPaths: readonly string[] = [
  '/pages/first/first',
  '/pages/live/live',
  '/pages/cart/cart',
  '/pages/center/center',
] satisfies PagePath[]

const toQueryString = (query: Query) =>
  Object.entries(query)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`)
    .join('&')

/**
 * Decodes the query values of a page in place. In a browser, the router has already decoded them. On phones,
 * this function is called for every page before its `onLoad`.
 */
export function decodeQuery(query: Record<string, unknown>) {
  for (const [name, value] of Object.entries(query)) {
    if (typeof value !== 'string') continue
    try {
      query[name] = decodeURIComponent(value)
    } catch {
      // an external link contained the value unencoded, so it is kept unchanged
    }
  }
}

let openedPageCount = 0

/** Returns a function that checks whether the app has started to open a page since `watchPageOpening` was called. */
export function watchPageOpening(): () => boolean {
  const countBefore = openedPageCount
  return () => openedPageCount > countBefore
}

type NavigationMode = 'push' | 'replace' | 'relaunch'

/** The URL of the page that is opening at the moment. */
let openingUrl: string | undefined

function navigate(url: string, mode: NavigationMode, onOpened?: () => void) {
  const path = url.split('?')[0]
  if (tabPaths.includes(path) && mode !== 'relaunch') return uni.switchTab({ url: path })
  const forgetOpeningUrl = () => (openingUrl = undefined)
  const options = {
    url,
    success: onOpened,
    fail: (reason: { errMsg: string }) => console.warn('page not opened:', reason.errMsg),
    // the app may receive a tap on the previous page shortly after the new page has appeared
    complete: () => setTimeout(forgetOpeningUrl, 300),
  }
  openedPageCount++
  // on phones, the framework ignores the second of three quick taps, but would open the page again at the third
  if (!isBrowser && url === openingUrl) return
  openingUrl = url
  // if the phone is about to open another page, the framework drops this request without calling `complete`
  setTimeout(forgetOpeningUrl, 2000)
  if (mode === 'push') uni.navigateTo(options)
  else if (mode === 'replace') uni.redirectTo(options)
  else uni.reLaunch(options)
}

/**
 * Opens a page. Query values are encoded here, and `onLoad` receives them decoded. Tab pages open without their
 * query, except with 'relaunch'. To open several pages in a row, wait for `onOpened` before opening the next one.
 */
export function openPage(
  path: PagePath,
  query: Query = {},
  mode: NavigationMode = 'push',
  onOpened?: () => void,
) {
  const queryString = toQueryString(query)
  navigate(queryString ? `${path}?${queryString}` : path, mode, onOpened)
}

/** Opens a link sent by the server: the path of a page with an encoded query. */
export function openLink(link: string | null | undefined, mode: NavigationMode = 'push') {
  if (link) navigate(link.startsWith('/') ? link : `/${link}`, mode)
}

export interface StackedPage {
  route?: string
  setData(changes: Record<string, unknown>): void
}

/**
 * Returns the page that lies `depth` pages below the current one (0 is the current page); undefined if there is none.
 */
export function getPageAt(depth: number): StackedPage | undefined {
  const stack = getCurrentPages()
  const page = stack[stack.length - 1 - depth]
  return page && { route: page.route, setData: (changes) => page.$vm?.setData(changes) }
}

/** Goes back `delta` pages, or opens the home tab if there is no previous page. */
export function goBack(delta = 1) {
  if (getCurrentPages().length > 1) uni.navigateBack({ delta })
  else uni.switchTab({ url: tabPaths[0] })
}

/**
 * On Android, the back button closes the app if there is no previous page, for example after a tap on a tab of a themed
 * mall, which closes all other pages. Opens the home tab instead, and returns true. Returns false if there is a previous
 * page, and on the tab pages and the start page, where the button may close the app.
 */
export function openHomeInsteadOfExit(): boolean {
  const [{ route }, ...laterPages] = getCurrentPages()
  if (laterPages.length || [...tabPaths, '/pages/guide/guide'].includes(`/${route}`)) return false
  goBack()
  return true
}

/** Like `goBack`, but reloads the target page and removes all pages below it except the home tab. */
export function restartAtPage(delta: number) {
  const stack = getCurrentPages() as { route?: string; $page?: { options: Query } }[]
  const page = stack.length > 1 ? stack[Math.max(0, stack.length - 1 - delta)] : undefined
  const path = page ? `/${page.route}` : tabPaths[0]
  if (tabPaths.includes(path)) uni.reLaunch({ url: path })
  else uni.reLaunch({ url: tabPaths[0], success: () => openPage(path as PagePath, page?.$page?.options) })
}

/** Includes the query. Empty if no page has opened yet. */
export function getCurrentPath(): string {
  const page = getCurrentPages().at(-1) as { $page?: { fullPath: string } } | undefined
  return page?.$page?.fullPath ?? ''
}

/** Loads the code of a page in advance, so that it opens faster. On phones, all code is loaded at the start. */
export function preloadPage(path: PagePath) {
  if (isBrowser) uni.preloadPage({ url: path, fail: () => undefined })
}
