import { shallowReactive } from 'vue'
import { settings } from '@/settings'
import { createIdRange } from '@/utils/ids'
import type { WebSocketClient } from '@/utils/websocket'

/**
 * State of the whole app. It is reactive because the screen is measured only after the first page has been rendered.
 */
export const globalData = shallowReactive({
  hiddenPriceIds: [...createIdRange(26881, 26891), 26853, 26866, 26868, 26869] as readonly number[],
  /** If false, pages show a notice instead of letting the user pay, bid or submit. */
  isTradingEnabled: true,
  socketClient: undefined as WebSocketClient | undefined,
  messageTemplates: settings.messageTemplates,
  language: 'zh',
  chatGroupId: settings.chat.group,
  statusBarHeight: 0,
  /** Height in px of the navigation bar that pages draw themselves, including the status bar. */
  navBarHeight: 44,
  /** For navigation bars that pages draw themselves: distance between the top of the bar and its title, in px. */
  titleRowTop: 0,
  titleRowHeight: 44,
  windowHeight: 0,
  screenHeight: 0,
  /** Total height of the system and framework bars above and below the page, in px. */
  tabbarBottom: 0,
  /** Operating system of the phone. `padd` and `platform` have the same value. */
  padd: '',
  platform: '',
  model: '',
  /**
   * Seconds until another SMS code can be requested: `countdown` for claiming prizes, `countdown2` for appraisals. Both
   * continue after the page is closed.
   */
  countdown: 0,
  countdown2: 0,
  setPageTitle(title: string) {
    uni.setNavigationBarTitle({ title })
  },
})
