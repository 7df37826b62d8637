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

/** Gives pages other titles, by path: those that open from now on, and the one that is open if it has not named itself. */
export function retitleRoutes(titles: Record<string, string | undefined>) {
  const shown = shownPage()
  for (const { path, meta } of __uniRoutes) {
    const title = titles[path]
    if (!title) continue
    const isShown =
      path === `/${shown?.route}` &&
      shown?.$page.meta.navigationBar.titleText === meta.navigationBar.titleText
    meta.navigationBar.titleText = title
    if (isShown) uni.setNavigationBarTitle({ title })
  }
}

/** The bar of the page on screen, whose title stands there also where the page draws its bar itself. */
export const routeBar = (): Bar => shownPage()?.$page.meta.navigationBar ?? {}

/** Any two colours for the bar of the page on screen; the container's own call takes titles in black and white only. */
export function colourBar(titleColor: string, backgroundColor: string) {
  const page = getCurrentPages().at(-1) as unknown as ShownPage
  if (isBrowser) Object.assign(page.$page.meta.navigationBar, { titleColor, backgroundColor })
  else page.$getAppWebview().setStyle({ titleNView: { titleColor, backgroundColor } })
}
