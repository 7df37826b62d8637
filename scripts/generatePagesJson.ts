import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { routes, type RouteRecord } from '../src/app/routes'

const sourceFolder = fileURLToPath(new URL('../src', import.meta.url))

const createTab = (path: string, text: string, iconName: string) => ({
  pagePath: path,
  text,
  iconPath: `static/static/images/${iconName}.png`,
  selectedIconPath: `static/static/images/${iconName}Se.png`,
})

const tabs = [
  createTab('pages/first/first', '首页', 'indexIcon'),
  createTab('pages/live/live', '直播', 'liveIcon'),
  createTab('pages/cart/cart', '购物车', 'cartIcon'),
  createTab('pages/center/center', '我的', 'centerIcon'),
]

const toPageStyle = (route: RouteRecord) => ({
  ...(route.title === undefined ? {} : { navigationBarTitleText: route.title }),
  ...(route.hasOwnBar ? { navigationStyle: 'custom' } : {}),
  ...(route.canPullToRefresh ? { enablePullDownRefresh: true } : {}),
  ...(route.navigationBarColor ? { navigationBarBackgroundColor: route.navigationBarColor } : {}),
  ...(route.hasPaperBackground ? { backgroundColor: '#faf8f5' } : {}),
  ...(route.reachBottomDistance ? { onReachBottomDistance: route.reachBottomDistance } : {}),
  ...(route.titleColor ? { navigationBarTextStyle: route.titleColor } : {}),
  ...(route.isPopUp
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

const routeEntries = Object.entries<RouteRecord>(routes)

/** Creates `src/pages.json`, the framework's list of pages, from `routes`. */
export function generatePagesJson() {
  const pages = routeEntries.map(([path, route]) => ({ path: path.slice(1), style: toPageStyle(route) }))
  const pagesJson = JSON.stringify(
    {
      pages,
      // these packages contain no pages, but listing them adds their `static` folders to the build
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
  const outputFile = `${sourceFolder}/pages.json`
  if (!existsSync(outputFile) || readFileSync(outputFile, 'utf8') !== pagesJson)
    writeFileSync(outputFile, pagesJson)
}
