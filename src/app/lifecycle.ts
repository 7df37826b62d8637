import { isBrowser } from '@/platform/host'
import { loadSerifFont } from '@/platform/serifFont'
import { getUpdateManager } from '@/platform/updates'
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

const SEVEN_DAYS_MS = 604_800_000

function countDailyVisit() {
  const lastVisitTime: unknown = uni.getStorageSync('todayVisitTime')
  if (typeof lastVisitTime === 'number' && lastVisitTime >= new Date().setHours(0, 0, 0, 0)) return
  uni.setStorageSync('todayVisitTime', Date.now())
  trackEvent('功能相关', '新一天的访问', 'PageView', 'NewDayVisit_View', '-')
}

function measureScreen() {
  uni.getSystemInfo({
    success({ statusBarHeight = 0, windowHeight, screenHeight, platform, model }) {
      Object.assign(globalData, {
        statusBarHeight,
        navBarHeight: statusBarHeight + 44,
        titleRowTop: statusBarHeight,
        windowHeight,
        screenHeight,
        tabbarBottom: screenHeight - windowHeight,
        padd: platform,
        platform,
        model,
      } satisfies Partial<typeof globalData>)
    },
    fail: console.error,
  })
}

function promptForUpdate() {
  const updateManager = getUpdateManager()
  updateManager?.onUpdateReady(async () => {
    if (await showConfirm('更新提示', '新版本已经准备好，是否重启应用？')) updateManager.applyUpdate()
  })
}

/** Delay for work that must not slow down the first page. */
const DELAY_AFTER_FIRST_PAGE_MS = 300

export function launchApp() {
  if (!isChinese()) void useEnglishTitles()
  // a browser has no status bar, so the default sizes are right for its first page
  if (!isBrowser) measureScreen()
  setTimeout(() => {
    if (isBrowser) measureScreen()
    countDailyVisit()
    promptForUpdate()
    if (isBrowser) loadSerifFont()
  }, DELAY_AFTER_FIRST_PAGE_MS)
  setTimeout(allowZoom, 1000)
}

export function connectSocket(token: string) {
  const client = new WebSocketClient({ sendsHeartbeat: true, reconnects: true })
  globalData.socketClient?.close()
  globalData.socketClient = client
  const options = {
    url: apiTable.WsApiRoot + (token || settings.guestToken),
    success: () => undefined,
    fail: console.log,
  }
  client.open(options)
  client.setReconnectOptions({
    ...options,
    fail(reason) {
      globalData.socketClient?.close()
      console.log(reason)
    },
  })
  client.reconnectWhenOnline(options)
}

export function onAppShow() {
  const lastVisitTime: unknown = uni.getStorageSync('loginTime')
  if (!lastVisitTime) trackEvent('功能相关', '新增访问量', 'PageView', 'NewVisit_View', '-')
  if (typeof lastVisitTime === 'number' && Date.now() - lastVisitTime > SEVEN_DAYS_MS) {
    console.log('距离上次登录已超过七天')
  } else {
    console.log('距离上次登录未超过七天')
    uni.setStorageSync('loginTime', Date.now())
  }
  session.clearExpired()
  connectSocket(session.token)
}

export function onAppHide() {
  globalData.socketClient?.close()
}

/** Opens the home tab instead of a page that doesn't exist. */
export function onPageNotFound({ path }: { path: string }) {
  openPage('/pages/first/first', {}, 'relaunch')
  // this attempt fails again, but logs the path of the missing page
  openLink(path)
}
