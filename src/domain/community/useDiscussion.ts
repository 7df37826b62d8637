import { useAsyncData } from '@/components/asyncData'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request, type ApiReply } from '@/utils/request'
import type { CommentRow, CommunityType } from './records'
import { useComposer } from './useComposer'

interface Subject {
  id: string
  type: CommunityType
}

interface DiscussionForm<Detail> {
  load: (subject: Subject) => Promise<ApiReply<Detail>>
  commentsOf: (detail: Detail) => CommentRow[]
  /** Whom a comment names as the one it speaks to. */
  addressee: (detail: Detail) => number | undefined
  loaded?: (detail: Detail) => void
}

/** A post or a lecture with its comments. */
export function useDiscussion<Detail>({ load, commentsOf, addressee, loaded }: DiscussionForm<Detail>) {
  let subject: Subject

  const detail = useAsyncData(async (asked: Subject): Promise<Detail> => {
    subject = asked
    const data = await dataOrThrow(load(asked))
    loaded?.(data)
    return data
  })

  const composer = useComposer({
    rows: () => (detail.data ? commentsOf(detail.data) : []),
    look: async () => commentsOf(await dataOrThrow(load(subject))),
    send(content, target) {
      const { id, type } = subject
      const to = target
        ? { commentId: target.parentId, parentId: target.parentId, toUserId: target.toUserId }
        : { parentId: Number(id), toUserId: detail.data && addressee(detail.data) }
      return request(apiTable.comment, { ...to, content, type, picUrls: [] }, 'POST')
    },
    refresh: () => detail.reload(),
  })

  return {
    detail,
    composer,
    /** `said`: the words that the user has come for. */
    async open(asked: Subject, said?: string) {
      composer.resume(`${asked.type}/${asked.id}`)
      await detail.reload(asked)
      if (said) await composer.pointTo(Number(said))
    },
  }
}
