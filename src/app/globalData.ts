import { shallowReactive } from 'vue'
import { settings } from '@/settings'
import { idsFromTo } from '@/utils/ids'
import type { WebSocketClient } from '@/utils/websocket'

/** State that lives as long as the app. Reactive, because screen metrics arrive after the first page. */
export const globalData = shallowReactive({
  /** Goods whose price block is hidden. */
  hiddenPriceIds: [...idsFromTo(26881, 26891), 26853, 26866, 26868, 26869] as readonly number[],
  /** Trading switch: while false, pages show a notice in place of paying, bidding and submitting. */
  environment: true,
  localSocket: undefined as WebSocketClient | undefined,
  tmplIds: settings.templates,
  language: 'zh',
  groupId: settings.chat.group,
  statusBarHeight: 0,
  /** Height of a page's own navigation bar, status bar included. */
  navHeight: 44,
  /** Top and height of the title row inside that bar. */
  navTop: 0,
  cenHeight: 44,
  windowHeight: 0,
  screenHeight: 0,
  tabbarBottom: 0,
  padd: '',
  platform: '',
  model: '',
  /** Seconds left of the two SMS waits that outlive their pages. */
  countdown: 0,
  countdown2: 0,
  modifiyNav(title: string) {
    uni.setNavigationBarTitle({ title })
  },
})
