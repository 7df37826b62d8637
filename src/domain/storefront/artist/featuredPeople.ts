import { useAsyncData } from '@/components/asyncData'
import { settings } from '@/settings'
import { apiTable } from '@/utils/apiTable'
import { toApiError, request, type ApiReply } from '@/utils/request'

/** An artist or expert whom the app presents. */
export interface FeaturedPerson {
  id: number
  authorName: string
  /** Escaped HTML. */
  description: string
  /** URL of the portrait without "https://". */
  totalHeadPic: string
  /** Categories of the person's artworks, by the name of their group. */
  category: Record<string, { id: number; name: string }[]> | null
}

/** 1: artists; 2: experts who recommend artworks. */
export type FeaturedPersonType = 1 | 2

declare module '@/utils/apiTable' {
  interface Replies {
    AuthorsList: { authorsVoList: FeaturedPerson[] | null }
  }
}

/** Unlike other endpoints, this one reports success with `code` 200 instead of `errno` 0. */
interface PeopleReply extends ApiReply<{ authorsVoList: FeaturedPerson[] | null }> {
  code?: number
}

export const useFeaturedPeople = () =>
  useAsyncData(async ({ type }: { type: FeaturedPersonType }) => {
    const query = { pageNum: 1, pageSize: 100, type }
    const reply: PeopleReply = await request(apiTable.AuthorsList, query)
    if (reply.code !== 200) throw toApiError({ ...reply, errno: reply.errno || reply.code || 0 })
    const { hiddenArtistName } = settings
    return (reply.data.authorsVoList ?? []).filter(
      ({ authorName }) => !hiddenArtistName || !authorName.includes(hiddenArtistName),
    )
  })
