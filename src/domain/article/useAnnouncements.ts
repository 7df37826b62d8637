import { useAsyncData } from '@/components/asyncData'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import './records'

/** Where the ancient-art mall announces something. */
export const Position = { onlineAuctions: 1, offlineAuctions: 2 } as const

export const useAnnouncements = (position: (typeof Position)[keyof typeof Position]) =>
  useAsyncData(async () => {
    const query = { platform: 0, position, page: 1, size: 10 }
    return (await dataOrThrow(request(apiTable.listByPosition, query))).data
  })
