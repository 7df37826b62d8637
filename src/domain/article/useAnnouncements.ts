import { useAsyncData } from '@/components/asyncData'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import './records'

/** Values of the request parameter `position`: the pages of the ancient-art mall that show announcements. */
export const AnnouncementPosition = { onlineAuctions: 1, offlineAuctions: 2 } as const

export const useAnnouncements = (
  position: (typeof AnnouncementPosition)[keyof typeof AnnouncementPosition],
) =>
  useAsyncData(async () => {
    const query = { platform: 0, position, page: 1, size: 10 }
    return (await dataOrThrow(request(apiTable.listByPosition, query))).data
  })
