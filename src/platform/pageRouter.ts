import {
  createRouter as createWholeRouter,
  createWebHashHistory as createWholeHistory,
  type RouteLocationRaw,
  type RouterOptions,
} from 'vue-router'

export * from 'vue-router'

const pagesAfter = (id: number) =>
  (getCurrentPages() as unknown as { $page: { id: number } }[]).filter(({ $page }) => $page.id > id).length

/**
 * Whoever goes back leaves as many pages as stand above the one they come to. The browser's runtime would count
 * the steps: for a page left before its files were there it took the one below off its stack.
 */
export function createWebHashHistory(base?: string) {
  const entries = createWholeHistory(base)
  const { listen } = entries
  entries.listen = (hear) =>
    listen((to, from, info) => {
      const { __id__: id = 1 } = (history.state ?? {}) as { __id__?: number }
      hear(to, from, info.direction === 'back' ? { ...info, delta: -pagesAfter(id) } : info)
    })
  return entries
}

/**
 * The browser's runtime hands all pages to its router at the start, which makes a pattern of each and tries one
 * after the other. Here a page is entered when an address first asks for it.
 */
export function createRouter({ routes, history, ...options }: RouterOptions) {
  const router = createWholeRouter({ ...options, history, routes: [] })
  const entered = new Set<string>()
  const enter = (to: RouteLocationRaw) => {
    const address = typeof to === 'string' ? to : 'path' in to ? to.path! : ''
    const path = address.replace(/\/?([?#].*)?$/, '').toLowerCase() || '/'
    if (entered.has(path)) return
    entered.add(path)
    const page = routes.find((one) =>
      [one.path, one.alias].some((name) => String(name).toLowerCase() === path),
    )
    if (page) router.addRoute(page)
  }
  enter(history.location)
  history.listen(enter)
  const { push, replace } = router
  router.push = (to) => (enter(to), push(to))
  router.replace = (to) => (enter(to), replace(to))
  return router
}
