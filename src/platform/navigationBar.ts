import { afterNextFrame } from './frame'
import { isBrowser } from './host'

interface NavigationBar {
  titleText?: string
  titleColor?: string
  backgroundColor?: string
}

interface CurrentPage {
  $page: { meta: { navigationBar: NavigationBar } }
  $getAppWebview(): { setStyle(style: object): void }
}

/** The framework's list of pages, which contains the properties of each page's navigation bar. */
declare const __uniRoutes: { path: string; meta: { navigationBar: NavigationBar } }[]

const getCurrentPage = () => getCurrentPages().at(-1) as (CurrentPage & { route?: string }) | undefined

/** Replaces the titles of pages. The keys of `titles` are page paths. */
export function retitleRoutes(titles: Record<string, string | undefined>) {
  const oldTitles: typeof titles = {}
  for (const { path, meta } of __uniRoutes) {
    if (!titles[path]) continue
    oldTitles[path] = meta.navigationBar.titleText
    meta.navigationBar.titleText = titles[path]
  }
  /**
   * Replaces the title of the current page if that page was opened with its old title. Waits until the app has opened
   * its first page.
   */
  function retitleCurrentPage() {
    const page = getCurrentPage()
    if (!page) return afterNextFrame(retitleCurrentPage)
    const title = titles[`/${page.route}`]
    if (title && page.$page.meta.navigationBar.titleText === oldTitles[`/${page.route}`])
      uni.setNavigationBarTitle({ title })
  }
  retitleCurrentPage()
}

/** Properties of the current page's navigation bar. They include the title even if the page draws the bar itself. */
export const getNavigationBar = (): NavigationBar => getCurrentPage()?.$page.meta.navigationBar ?? {}

/**
 * Sets the colors of the current page's navigation bar. The framework's own function allows only black or white
 * titles.
 */
export function setNavigationBarColors(titleColor: string, backgroundColor: string) {
  const page = getCurrentPages().at(-1) as unknown as CurrentPage
  if (isBrowser) Object.assign(page.$page.meta.navigationBar, { titleColor, backgroundColor })
  else page.$getAppWebview().setStyle({ titleNView: { titleColor, backgroundColor } })
}
