import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'
import { session } from '@/utils/session'

export function reportVisitDuration(pageType: string, pageName: string, visitStartMs: number) {
  const end = Date.now()
  const { userId = 0, nickName } = session.user
  const startTime = Math.round(visitStartMs / 1000)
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

/** Reports the duration of each visit when the user leaves the page. */
export function useVisitDuration(pageType: string, pageName: () => string) {
  let visitStartMs = Date.now()
  const report = () => reportVisitDuration(pageType, pageName(), visitStartMs)

  onShow(() => (visitStartMs = Date.now()))
  onHide(report)
  onUnload(report)
}
