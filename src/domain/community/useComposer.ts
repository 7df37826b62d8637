import { nextTick, reactive } from 'vue'
import { useDelivery } from '@/app/delivery'
import { openPage } from '@/app/openPage'
import { showErrorToast } from '@/utils/feedback'
import { NOT_SIGNED_IN, reasonOf, refusalOf, type Envelope } from '@/utils/request'
import { session } from '@/utils/session'
import type { CommentRow, ReplyRow } from './records'

/** Whom a reply answers, and under which message or comment it is filed. */
export interface Target {
  parentId: number
  toUserId: number
  nickName: string
  content: string
}

export const targetOf = (comment: CommentRow, reply?: ReplyRow): Target => {
  const { userId, nickName, content } = reply ?? comment
  return { parentId: reply?.parentId ?? comment.id, toUserId: userId, nickName, content }
}

interface Thread {
  /** What is on screen. */
  rows: () => readonly CommentRow[]
  /** The same as the server has it now. */
  look: () => Promise<readonly CommentRow[]>
  send: (content: string, target?: Target) => Promise<Envelope>
  /** Brings on screen what has been written. */
  refresh: (target?: Target) => Promise<unknown>
}

/** What the server holds at this moment, or a rejection: nothing is sent again on a guess. */
export async function confirmed<Data>(call: Promise<Envelope<Data>>): Promise<Data> {
  const reply = await call
  if (reply.errno === 0) return reply.data
  throw refusalOf(reply)
}

/** Why the server did not take a text. Whoever has to sign in first finds it again afterwards. */
export function tellRefusal(reply: Envelope) {
  showErrorToast(reasonOf(reply))
  if (reply.errno === NOT_SIGNED_IN) openPage('/pages/auth/login/login')
}

interface Written {
  content: string
  target?: Target
}

/** What the user has written with these words in this place. */
export function mine(rows: readonly CommentRow[], { content, target }: Written): number[] {
  const place: readonly (CommentRow | ReplyRow)[] =
    rows.find(({ id }) => id === target?.parentId)?.replay ?? rows
  return place
    .filter((one) => one.userId === session.user.userId && one.content === content)
    .map(({ id }) => id)
}

/**
 * What the user writes into a thread. The text stays until the server has it, and is sent once, also when an
 * answer gets lost: whether it has arrived is seen in the thread itself.
 */
export function useComposer(thread: Thread) {
  const { submit, deliver } = useDelivery()
  let sent: Written & { known: number[] } = { content: '', known: [] }
  const arrivedIn = (rows: readonly CommentRow[]) => mine(rows, sent).find((id) => !sent.known.includes(id))

  async function show() {
    await thread.refresh(sent.target)
    const id = arrivedIn(thread.rows())
    if (id) await composer.pointTo(id)
  }

  const composer = reactive({
    text: '',
    /** Nothing: it stands by itself. */
    target: undefined as Target | undefined,
    isOpen: false,
    /** The words that the page has moved to. */
    newest: 0,
    submit,

    open(target?: Target) {
      Object.assign(composer, { target, isOpen: true })
    },
    /** The text stays. */
    close: () => void (composer.isOpen = false),
    type: (text: string) => void (composer.text = text.trim()),
    async pointTo(id: number) {
      composer.newest = id
      await nextTick()
      uni.pageScrollTo({ selector: `#said${id}`, offsetTop: -240, duration: 300 })
    },
    send: () =>
      deliver({
        send() {
          const { text: content, target } = composer
          sent = { content, target, known: mine(thread.rows(), { content, target }) }
          return thread.send(content, target)
        },
        hasArrived: async () => arrivedIn(await thread.look()) !== undefined,
        async arrived() {
          // it may have been changed while the answer was on its way
          if (composer.text === sent.content) Object.assign(composer, { text: '', isOpen: false })
          void show()
        },
        refused: tellRefusal,
      }),
  })
  return composer
}

export type Composer = ReturnType<typeof useComposer>
