import { isBrowser } from '@/platform/host'
import type { PagePath } from './routes'

export type { PagePath }
export type Query = Record<string, string | number | boolean | null | undefined>

const tabs: readonly string[] = [
  '/pages/first/first',
  '/pages/live/live',
  '/pages/cart/cart',
  '/pages/center/center',
] satisfies PagePath[]

const queryText = (query: Query) =>
  Object.entries(query)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`)
    .join('&')

/**
 * The values that a page was opened with, as `openPage` was given them. The browser's router decodes by itself;
 * phones call this for every page before its `onLoad`.
 */
export function decodeQuery(query: Record<string, unknown>) {
  for (const [name, value] of Object.entries(query)) {
    if (typeof value !== 'string') continue
    try {
      query[name] = decodeURIComponent(value)
    } catch {
      // a link from elsewhere that was never encoded
    }
  }
}

let pushes = 0

/** Tells later whether a page was opened since then, though it may still be on its way to the screen. */
export function watchPageOpening(): () => boolean {
  const before = pushes
  return () => pushes > before
}

function go(url: string, how: 'push' | 'replace' | 'relaunch', opened?: () => void) {
  const path = url.split('?')[0]
  if (tabs.includes(path) && how !== 'relaunch') return uni.switchTab({ url: path })
  const options = {
    url,
    success: opened,
    fail: (reason: { errMsg: string }) => console.warn('page not opened:', reason.errMsg),
  }
  pushes++
  if (how === 'push') uni.navigateTo(options)
  else if (how === 'replace') uni.redirectTo(options)
  else uni.reLaunch(options)
}

/**
 * Opens a page. Values of the query are encoded here and decoded once on arrival in `onLoad`.
 * The four tab pages are switched to, without a query. Another page can follow only once this one is `opened`.
 */
export function openPage(
  path: PagePath,
  query: Query = {},
  how: 'push' | 'replace' | 'relaunch' = 'push',
  opened?: () => void,
) {
  const text = queryText(query)
  go(text ? `${path}?${text}` : path, how, opened)
}

/** Opens a link that the server sent: an app path with its query, already encoded. */
export function openLink(link: string | null | undefined, how: 'push' | 'replace' | 'relaunch' = 'push') {
  if (link) go(link.startsWith('/') ? link : `/${link}`, how)
}

export interface StackedPage {
  route?: string
  setData(changes: Record<string, unknown>): void
}

/** A page of the stack, counted from the top: 0 is the page on screen. */
export function pageAt(depth: number): StackedPage | undefined {
  const stack = getCurrentPages()
  const page = stack[stack.length - 1 - depth]
  return page && { route: page.route, setData: (changes) => page.$vm?.setData(changes) }
}

/** Back by so many pages; where nothing lies below, the home tab. */
export function goBack(delta = 1) {
  if (getCurrentPages().length > 1) uni.navigateBack({ delta })
  else uni.switchTab({ url: tabs[0] })
}

/** The same way back, but nothing stays as it was: the page opens anew, on top of the home tab alone. */
export function restartAtPage(delta: number) {
  const stack = getCurrentPages() as { route?: string; $page?: { options: Query } }[]
  const page = stack.length > 1 ? stack[Math.max(0, stack.length - 1 - delta)] : undefined
  const path = page ? `/${page.route}` : tabs[0]
  if (tabs.includes(path)) uni.reLaunch({ url: path })
  else uni.reLaunch({ url: tabs[0], success: () => openPage(path as PagePath, page?.$page?.options) })
}

/** The path of the page on screen with its query, as it was opened. */
export function currentPath(): string {
  const page = getCurrentPages().at(-1) as { $page?: { fullPath: string } } | undefined
  return page?.$page?.fullPath ?? ''
}

/** Has the files of a page at hand before somebody opens it; on phones they always are. */
export function preloadPage(path: PagePath) {
  if (isBrowser) uni.preloadPage({ url: path, fail: () => undefined })
}
