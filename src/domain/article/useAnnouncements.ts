import { useRecord } from '@/components/record'
import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'
import './records'

/** Where the ancient-art mall announces something. */
export const Position = { onlineAuctions: 1, offlineAuctions: 2 } as const

export const useAnnouncements = (position: (typeof Position)[keyof typeof Position]) =>
  useRecord(async () => {
    const query = { platform: 0, position, page: 1, size: 10 }
    return (await granted(request(apiTable.listByPosition, query))).data
  })
