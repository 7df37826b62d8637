import { isBrowser } from './host'

interface ShownPage {
  $page: { meta: { navigationBar: { titleColor?: string; backgroundColor?: string } } }
  $getAppWebview(): { setStyle(style: object): void }
}

/** Any two colours for the bar of the page on screen; the container's own call takes titles in black and white only. */
export function colourBar(titleColor: string, backgroundColor: string) {
  const page = getCurrentPages().at(-1) as unknown as ShownPage
  if (isBrowser) Object.assign(page.$page.meta.navigationBar, { titleColor, backgroundColor })
  else page.$getAppWebview().setStyle({ titleNView: { titleColor, backgroundColor } })
}
