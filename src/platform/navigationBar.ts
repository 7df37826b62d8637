import { afterFrame } from './frame'
import { isBrowser } from './host'

interface Bar {
  titleText?: string
  titleColor?: string
  backgroundColor?: string
}

interface ShownPage {
  $page: { meta: { navigationBar: Bar } }
  $getAppWebview(): { setStyle(style: object): void }
}

/** The container's page list, from which it takes each page's bar. */
declare const __uniRoutes: { path: string; meta: { navigationBar: Bar } }[]

const shownPage = () => getCurrentPages().at(-1) as (ShownPage & { route?: string }) | undefined

/** Gives pages other titles, by path. */
export function retitleRoutes(titles: Record<string, string | undefined>) {
  const former: typeof titles = {}
  for (const { path, meta } of __uniRoutes) {
    if (!titles[path]) continue
    former[path] = meta.navigationBar.titleText
    meta.navigationBar.titleText = titles[path]
  }
  /** The first page of a visit has taken its title before, and may still be on its way. */
  function retitleShown() {
    const page = shownPage()
    if (!page) return afterFrame(retitleShown)
    const title = titles[`/${page.route}`]
    if (title && page.$page.meta.navigationBar.titleText === former[`/${page.route}`])
      uni.setNavigationBarTitle({ title })
  }
  retitleShown()
}

/** The bar of the page on screen, whose title stands there also where the page draws its bar itself. */
export const routeBar = (): Bar => shownPage()?.$page.meta.navigationBar ?? {}

/** Any two colours for the bar of the page on screen; the container's own call takes titles in black and white only. */
export function colourBar(titleColor: string, backgroundColor: string) {
  const page = getCurrentPages().at(-1) as unknown as ShownPage
  if (isBrowser) Object.assign(page.$page.meta.navigationBar, { titleColor, backgroundColor })
  else page.$getAppWebview().setStyle({ titleNView: { titleColor, backgroundColor } })
}
