import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'
import { session } from '@/utils/session'

/** Reports how long a page has been looked at since `start`. */
export function reportStay(pageType: string, pageName: string, start: number) {
  const end = Date.now()
  const { userId = 0, nickName } = session.user
  const startTime = Math.round(start / 1000)
  request(
    apiTable.trackingAddPage,
    {
      userId,
      userName: nickName || '游客登录',
      pageType,
      pageName,
      startTime,
      endTime: Math.round(end / 1000),
      stayTime: Math.round(end / 1000 - startTime),
    },
    'POST',
  ).catch(() => undefined)
}

/** The same by itself, each time the page is left. */
export function usePageStay(pageType: string, pageName: () => string) {
  let start = Date.now()
  const report = () => reportStay(pageType, pageName(), start)

  onShow(() => (start = Date.now()))
  onHide(report)
  onUnload(report)
}
