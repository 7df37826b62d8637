/** Replaces `vue-router` in the framework's browser runtime (see scripts/splitRuntime.ts). */
import {
  createRouter as createVueRouter,
  createWebHashHistory as createVueHistory,
  type RouteLocationRaw,
  type RouterOptions,
} from 'vue-router'

export * from 'vue-router'

const countPagesAbove = (pageId: number) =>
  (getCurrentPages() as unknown as { $page: { id: number } }[]).filter(({ $page }) => $page.id > pageId)
    .length

/**
 * When the user goes back, reports how many open pages lie above the target page. The framework closes that many
 * pages. By default it would count history entries instead, and close one page too many if a page was left before its
 * code had loaded.
 */
export function createWebHashHistory(base?: string) {
  const routerHistory = createVueHistory(base)
  const { listen } = routerHistory
  routerHistory.listen = (callback) =>
    listen((to, from, info) => {
      const { __id__: id = 1 } = (history.state ?? {}) as { __id__?: number }
      callback(to, from, info.direction === 'back' ? { ...info, delta: -countPagesAbove(id) } : info)
    })
  return routerHistory
}

/**
 * Changes the type that the framework stores for a page that replaces another. If no page lies below a page of the type
 * "redirectTo", for example after a reload, the framework hides the back button, so that the user can't leave the page.
 * With any other type, the button opens the home tab.
 */
function keepBackButton(to: RouteLocationRaw): RouteLocationRaw {
  if (typeof to === 'string' || to.state?.__type__ !== 'redirectTo') return to
  return { ...to, state: { ...to.state, __type__: 'replace' } }
}

/**
 * Adds each route to the router when it is first used. The framework passes all pages at the start, and compiling
 * their path patterns would delay the first page.
 */
export function createRouter({ routes, history, ...options }: RouterOptions) {
  const router = createVueRouter({ ...options, history, routes: [] })
  const addedPaths = new Set<string>()
  const addRoute = (to: RouteLocationRaw) => {
    const url = typeof to === 'string' ? to : 'path' in to ? to.path! : ''
    const path = url.replace(/\/?([?#].*)?$/, '').toLowerCase() || '/'
    if (addedPaths.has(path)) return
    addedPaths.add(path)
    const route = routes.find((candidate) =>
      [candidate.path, candidate.alias].some((name) => String(name).toLowerCase() === path),
    )
    if (route) router.addRoute(route)
  }
  addRoute(history.location)
  history.listen(addRoute)
  const { push, replace } = router
  router.push = (to) => (addRoute(to), push(to))
  router.replace = (to) => (addRoute(to), replace(keepBackButton(to)))
  return router
}
