import { nextTick, reactive } from 'vue'
import { addOnce } from '@/app/sendOnce'
import { useSubmit } from '@/app/submit'
import { showApiError } from '@/domain/account/requireSignIn'
import { showErrorToast } from '@/utils/feedback'
import type { ApiReply } from '@/utils/request'
import { session } from '@/utils/session'
import { dailyCache } from '@/utils/dailyCache'
import type { CommentRow, ReplyRow } from './records'
import { showScreeningToast } from './screening'

/** The comment or reply to which the user replies. `parentId` is the id of the comment at the top of the thread. */
export interface ReplyTarget {
  parentId: number
  toUserId: number
  nickName: string
  content: string
}

export const toReplyTarget = (comment: CommentRow, reply?: ReplyRow): ReplyTarget => {
  const { userId, nickName, content } = reply ?? comment
  return { parentId: reply?.parentId ?? comment.id, toUserId: userId, nickName, content }
}

/** The place where the composer publishes: the comments on a post or lecture, or a message board. */
interface Thread {
  getDisplayedComments: () => readonly CommentRow[]
  /** Loads the part of the thread in which a new comment or reply appears. */
  fetchComments: (target?: ReplyTarget) => Promise<readonly CommentRow[]>
  send: (content: string, target?: ReplyTarget) => Promise<ApiReply>
  /** Reloads the thread on screen. Called after the user has published a text. */
  refresh: (target?: ReplyTarget) => Promise<unknown>
}

/** A text that has not been sent yet. `target` is missing if the text is a new comment instead of a reply. */
interface TextDraft {
  content: string
  target?: ReplyTarget
}

/** The page scrolls to this distance above a reply, so that the comment it answers stays visible. */
const SCROLL_MARGIN_PX = 240

/** The keys are thread names. */
const unsentDrafts = dailyCache<TextDraft>('unsent')

/**
 * Returns the list in which a new text appears. A reply appears among the replies to the same comment. A text without a
 * `target` is a new comment, and appears among all comments.
 */
const getSiblings = (rows: readonly CommentRow[], target?: ReplyTarget): readonly (CommentRow | ReplyRow)[] =>
  rows.find(({ id }) => id === target?.parentId)?.replay ?? rows

/**
 * State of the text input for comments and replies in a thread. The text is kept until the server has accepted it, even
 * if the user leaves the page, and a retry after a lost reply does not publish it twice.
 */
export function useComposer(thread: Thread) {
  const submission = useSubmit()
  let threadName = ''

  const findOwnDuplicates = (draft: TextDraft) =>
    getSiblings(thread.getDisplayedComments(), draft.target).filter(
      (text) => text.userId === session.user.userId && text.content === draft.content,
    )

  async function scrollToPublishedText(draft: TextDraft, earlierDuplicates: readonly { id: number }[]) {
    await thread.refresh(draft.target)
    const publishedText = findOwnDuplicates(draft).find(
      ({ id }) => !earlierDuplicates.some((duplicate) => duplicate.id === id),
    )
    if (publishedText) await composer.scrollTo(publishedText.id)
    else showScreeningToast()
  }

  function saveDraft() {
    const { text: content, target } = composer
    // without a text, the next visit starts with a new comment, not with a reply
    if (content) unsentDrafts.set(threadName, { content, target })
    else unsentDrafts.delete(threadName)
  }

  const composer = reactive({
    text: '',
    /** The comment to which the user replies. Undefined for a new comment. */
    target: undefined as ReplyTarget | undefined,
    isOpen: false,
    /** Id of the comment or reply that the page has last scrolled to; 0 if there is none. */
    highlightedId: 0,
    submission,

    restoreDraft(newThreadName: string) {
      threadName = newThreadName
      const { content = '', target } = unsentDrafts.get(threadName) ?? {}
      Object.assign(composer, { text: content, target })
    },
    open(target?: ReplyTarget) {
      Object.assign(composer, { target, isOpen: true })
      saveDraft()
    },
    /** Keeps the typed text. */
    close: () => void (composer.isOpen = false),
    setText(text: string) {
      composer.text = text.trim()
      saveDraft()
    },
    async scrollTo(id: number) {
      composer.highlightedId = id
      await nextTick()
      const query = uni.createSelectorQuery()
      query.select(`#said${id}`).boundingClientRect()
      query.selectViewport().scrollOffset(() => undefined)
      query.exec(([text, page]: [{ top: number } | null, { scrollTop: number }]) => {
        if (!text) return
        const scrollTop = Math.max(0, page.scrollTop + text.top - SCROLL_MARGIN_PX)
        uni.pageScrollTo({ scrollTop, duration: 300 })
      })
    },
    send: () =>
      submission.run(async () => {
        const { text: content, target } = composer
        if (!content) return showErrorToast('请输入内容')
        const draft = { content, target }
        const earlierDuplicates = findOwnDuplicates(draft)
        const submitText = addOnce({
          // the same text to another user is a different reply, so the user must be part of the key
          kind: ['said', threadName, target?.parentId, target?.toUserId].join(' '),
          send: ({ content, target }: TextDraft) => thread.send(content, target),
          fetchRows: async ({ target }) => getSiblings(await thread.fetchComments(target), target),
          requestKey: ({ content }) => [session.user.userId, content],
          rowKey: ({ userId, content }) => [userId, content],
          isUnique: true,
          isHiddenUntilReview: true,
        })
        const reply = await submitText(draft)
        if (reply.errno !== 0) return showApiError(reply, showErrorToast)
        // the user may have changed the text during the request
        if (unsentDrafts.get(threadName)?.content === content) unsentDrafts.delete(threadName)
        if (composer.text === content) Object.assign(composer, { text: '', isOpen: false })
        void scrollToPublishedText(draft, earlierDuplicates)
      }),
  })
  return composer
}

export type Composer = ReturnType<typeof useComposer>
