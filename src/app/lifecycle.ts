import { isBrowser } from '@/platform/host'
import { loadSerif } from '@/platform/serif'
import { updateManager } from '@/platform/updates'
import { allowZoom } from '@/platform/webView'
import { settings } from '@/settings'
import { apiTable } from '@/utils/apiTable'
import { showConfirm } from '@/utils/feedback'
import { trackEvent } from '@/utils/request'
import { session } from '@/utils/session'
import { WebSocketClient } from '@/utils/websocket'
import { globalData } from './globalData'
import { isChinese, useEnglishTitles } from './language'
import { openLink, openPage } from './openPage'

const SEVEN_DAYS = 604800000

function countDailyVisit() {
  const last: unknown = uni.getStorageSync('todayVisitTime')
  if (typeof last === 'number' && last >= new Date().setHours(0, 0, 0, 0)) return
  uni.setStorageSync('todayVisitTime', Date.now())
  trackEvent('功能相关', '新一天的访问', 'PageView', 'NewDayVisit_View', '-')
}

function measureScreen() {
  uni.getSystemInfo({
    success({ statusBarHeight = 0, windowHeight, screenHeight, platform, model }) {
      Object.assign(globalData, {
        statusBarHeight,
        navHeight: statusBarHeight + 44,
        navTop: statusBarHeight,
        windowHeight,
        screenHeight,
        tabbarBottom: screenHeight - windowHeight,
        padd: platform,
        platform,
        model,
      })
    },
    fail: console.error,
  })
}

function promptUpdates() {
  const manager = updateManager()
  manager?.onUpdateReady(async () => {
    if (await showConfirm('更新提示', '新版本已经准备好，是否重启应用？')) manager.applyUpdate()
  })
}

/** Time for the first page to come on screen. */
const FIRST_PAGE = 300

export function launchApp() {
  if (!isChinese()) void useEnglishTitles()
  // a browser has no status bar: the sizes that stand are right for its first page
  if (!isBrowser) measureScreen()
  setTimeout(() => {
    if (isBrowser) measureScreen()
    countDailyVisit()
    promptUpdates()
    if (isBrowser) loadSerif()
  }, FIRST_PAGE)
  setTimeout(allowZoom, 1000)
}

export function connectSocket(token: string) {
  const client = new WebSocketClient({ heartCheck: true, isReconnection: true })
  globalData.localSocket?.closeWebSocket()
  globalData.localSocket = client
  const options = {
    url: apiTable.WsApiRoot + (token || settings.guestToken),
    success: () => undefined,
    fail: console.log,
  }
  client.initWebSocket(options)
  client.onSocketClosed({
    ...options,
    fail(reason) {
      globalData.localSocket?.closeWebSocket()
      console.log(reason)
    },
  })
  client.onNetworkChange(options)
}

export function onAppShow() {
  const last: unknown = uni.getStorageSync('loginTime')
  if (!last) trackEvent('功能相关', '新增访问量', 'PageView', 'NewVisit_View', '-')
  if (typeof last === 'number' && Date.now() - last > SEVEN_DAYS) {
    console.log('距离上次登录已超过七天')
  } else {
    console.log('距离上次登录未超过七天')
    uni.setStorageSync('loginTime', Date.now())
  }
  session.retry()
  connectSocket(session.token)
}

export function onAppHide() {
  globalData.localSocket?.closeWebSocket()
}

/** An address without a page leads to the home tab; the console names it. */
export function onPageNotFound({ path }: { path: string }) {
  openPage('/pages/first/first', {}, 'relaunch')
  openLink(path)
}
