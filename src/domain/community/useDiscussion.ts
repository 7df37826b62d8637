import { useAsyncData } from '@/components/asyncData'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request, type ApiReply } from '@/utils/request'
import type { CommentRow, CommunityType } from './records'
import { useComposer } from './useComposer'

/** The post or lecture to which the comments belong. */
interface Subject {
  id: string
  type: CommunityType
}

interface DiscussionOptions<Detail> {
  load: (subject: Subject) => Promise<ApiReply<Detail>>
  getComments: (detail: Detail) => CommentRow[]
  /** User id of the author of the post or lecture, to whom comments are addressed. */
  getAuthorId: (detail: Detail) => number | undefined
  onLoaded?: (detail: Detail) => void
}

/** A post or lecture with its comments. */
export function useDiscussion<Detail>({
  load,
  getComments,
  getAuthorId,
  onLoaded,
}: DiscussionOptions<Detail>) {
  let subject: Subject

  const loadedSubject = useAsyncData(async (newSubject: Subject): Promise<Detail> => {
    subject = newSubject
    const data = await dataOrThrow(load(newSubject))
    onLoaded?.(data)
    return data
  })

  const composer = useComposer({
    getDisplayedComments: () => (loadedSubject.data ? getComments(loadedSubject.data) : []),
    fetchComments: async () => getComments(await dataOrThrow(load(subject))),
    send(content, target) {
      const { id, type } = subject
      const recipient = target
        ? { commentId: target.parentId, parentId: target.parentId, toUserId: target.toUserId }
        : { parentId: Number(id), toUserId: loadedSubject.data && getAuthorId(loadedSubject.data) }
      return request(apiTable.comment, { ...recipient, content, type, picUrls: [] }, 'POST')
    },
    refresh: () => loadedSubject.reload(),
  })

  return {
    loadedSubject,
    composer,
    /** Loads the post or lecture, and scrolls to the comment `commentId`, if given. */
    async open(newSubject: Subject, commentId?: string) {
      composer.restoreDraft(`${newSubject.type}/${newSubject.id}`)
      await loadedSubject.reload(newSubject)
      if (commentId) await composer.scrollTo(Number(commentId))
    },
  }
}
