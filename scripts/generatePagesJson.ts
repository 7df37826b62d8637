import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { routes, type RouteRecord } from '../src/app/routes'

const source = fileURLToPath(new URL('../src', import.meta.url))

const tab = (path: string, text: string, icon: string) => ({
  pagePath: path,
  text,
  iconPath: `static/static/images/${icon}.png`,
  selectedIconPath: `static/static/images/${icon}Se.png`,
})

const tabs = [
  tab('pages/first/first', '首页', 'indexIcon'),
  tab('pages/live/live', '直播', 'liveIcon'),
  tab('pages/cart/cart', '购物车', 'cartIcon'),
  tab('pages/center/center', '我的', 'centerIcon'),
]

const style = (route: RouteRecord) => ({
  ...(route.title === undefined ? {} : { navigationBarTitleText: route.title }),
  ...(route.custom ? { navigationStyle: 'custom' } : {}),
  ...(route.pullDown ? { enablePullDownRefresh: true } : {}),
  ...(route.bar ? { navigationBarBackgroundColor: route.bar } : {}),
  ...(route.paper ? { backgroundColor: '#faf8f5' } : {}),
  ...(route.early ? { onReachBottomDistance: route.early } : {}),
  ...(route.titleColour ? { navigationBarTextStyle: route.titleColour } : {}),
  ...(route.popUp
    ? {
        disableScroll: true,
        'app-plus': {
          animationType: 'fade-in',
          animationDuration: 200,
          background: 'transparent',
          scrollIndicator: 'none',
          titleNView: false,
        },
      }
    : {}),
})

const entries = Object.entries<RouteRecord>(routes)

/** Writes the container's page list from the registry. */
export function generatePagesJson() {
  const pages = entries.map(([path, route]) => ({ path: path.slice(1), style: style(route) }))
  const text = JSON.stringify(
    {
      pages,
      // no pages, but their folders `static` go into the package
      subPackages: ['ancientArt', 'zefDANFT'].map((root) => ({ root, pages: [] })),
      globalStyle: {
        navigationBarBackgroundColor: '#FFFFFF',
        navigationBarTitleText: 'Tamric',
        navigationBarTextStyle: 'black',
        enablePullDownRefresh: false,
        backgroundColor: '#FFFFFF',
        backgroundTextStyle: 'dark',
      },
      tabBar: {
        color: '#B0704C',
        selectedColor: '#B0704C',
        backgroundColor: '#fafafa',
        borderStyle: 'white',
        height: '50px',
        fontSize: '11px',
        list: tabs,
      },
      easycom: { autoscan: false },
    },
    null,
    2,
  )
  const file = `${source}/pages.json`
  if (!existsSync(file) || readFileSync(file, 'utf8') !== text) writeFileSync(file, text)
}
