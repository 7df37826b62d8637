import { useAsyncData } from '@/components/asyncData'
import { settings } from '@/settings'
import { apiTable } from '@/utils/apiTable'
import { toApiError, request, type ApiReply } from '@/utils/request'

export interface MasterRow {
  id: number
  authorName: string
  /** Escaped HTML. */
  description: string
  /** Host and path. */
  totalHeadPic: string
  /** Sub-categories by the names of their groups. */
  category: Record<string, { id: number; name: string }[]> | null
}

/** 1: who made the works; 2: who recommends them. */
export type MasterType = 1 | 2

declare module '@/utils/apiTable' {
  interface Replies {
    AuthorsList: { authorsVoList: MasterRow[] | null }
  }
}

/** The one endpoint that tells its success by a `code`. */
interface Reply extends ApiReply<{ authorsVoList: MasterRow[] | null }> {
  code?: number
}

export const useMasters = () =>
  useAsyncData(async ({ type }: { type: MasterType }) => {
    const query = { pageNum: 1, pageSize: 100, type }
    const reply: Reply = await request(apiTable.AuthorsList, query)
    if (reply.code !== 200) throw toApiError({ ...reply, errno: reply.errno || reply.code || 0 })
    const { unlistedMaster: name } = settings
    return (reply.data.authorsVoList ?? []).filter(({ authorName }) => !name || !authorName.includes(name))
  })
