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

/** Gives pages that open from now on other titles, by path. */
export function retitleRoutes(titles: Record<string, string | undefined>) {
  for (const { path, meta } of __uniRoutes) if (titles[path]) meta.navigationBar.titleText = titles[path]
}

/** The title that the route of the page on screen gives, also where the page draws its bar itself. */
export const routeTitle = () =>
  (getCurrentPages().at(-1) as unknown as ShownPage | undefined)?.$page.meta.navigationBar.titleText ?? ''

/** Any two colours for the bar of the page on screen; the container's own call takes titles in black and white only. */
export function colourBar(titleColor: string, backgroundColor: string) {
  const page = getCurrentPages().at(-1) as unknown as ShownPage
  if (isBrowser) Object.assign(page.$page.meta.navigationBar, { titleColor, backgroundColor })
  else page.$getAppWebview().setStyle({ titleNView: { titleColor, backgroundColor } })
}
