import { nextTick, reactive } from 'vue'
import { addOnce } from '@/app/sendOnce'
import { useSubmit } from '@/app/submit'
import { sayRefusal } from '@/domain/account/gate'
import { showErrorToast } from '@/utils/feedback'
import type { Envelope } from '@/utils/request'
import { session } from '@/utils/session'
import { stored } from '@/utils/stored'
import type { CommentRow, ReplyRow } from './records'
import { confirmResend, tellScreened } from './screening'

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
  /** The same as the server has it now, as far as such words can stand in it. */
  look: (target?: Target) => Promise<readonly CommentRow[]>
  send: (content: string, target?: Target) => Promise<Envelope>
  /** Brings on screen what has been written. */
  refresh: (target?: Target) => Promise<unknown>
}

interface Written {
  content: string
  target?: Target
}

/** What somebody has written and not sent, by the thread. */
const unsent = stored<Written>('unsent')

/** What stands in the place that somebody writes into. */
const placeOf = (rows: readonly CommentRow[], target?: Target): readonly (CommentRow | ReplyRow)[] =>
  rows.find(({ id }) => id === target?.parentId)?.replay ?? rows

/**
 * What the user writes into a thread. The text stays until the server has it, also when its writer leaves, and is
 * sent once, whatever becomes of the answer.
 */
export function useComposer(thread: Thread) {
  const submit = useSubmit()
  let name = ''

  const shown = (written: Written) =>
    placeOf(thread.rows(), written.target).filter(
      (one) => one.userId === session.user.userId && one.content === written.content,
    )

  async function show(written: Written, known: readonly { id: number }[]) {
    await thread.refresh(written.target)
    const one = shown(written).find(({ id }) => !known.some((one) => one.id === id))
    if (one) await composer.pointTo(one.id)
    else tellScreened()
  }

  const keep = () => unsent.set(name, { content: composer.text, target: composer.target })

  const composer = reactive({
    text: '',
    /** Nothing: it stands by itself. */
    target: undefined as Target | undefined,
    isOpen: false,
    /** The words that the page has moved to. */
    newest: 0,
    submit,

    /** Goes on with what was written here before. */
    resume(thread: string) {
      name = thread
      const { content = '', target } = unsent.get(name) ?? {}
      Object.assign(composer, { text: content, target })
    },
    open(target?: Target) {
      Object.assign(composer, { target, isOpen: true })
      if (composer.text) keep()
    },
    /** The text stays. */
    close: () => void (composer.isOpen = false),
    type(text: string) {
      composer.text = text.trim()
      keep()
    },
    async pointTo(id: number) {
      composer.newest = id
      await nextTick()
      uni.pageScrollTo({ selector: `#said${id}`, offsetTop: -240, duration: 300 })
    },
    send: () =>
      submit.run(async () => {
        const { text: content, target } = composer
        if (!content) return showErrorToast('请输入内容')
        const written = { content, target }
        const known = shown(written)
        const say = addOnce({
          // the same text to another user is another reply
          kind: ['said', name, target?.parentId, target?.toUserId].join(' '),
          send: ({ content, target }: Written) => thread.send(content, target),
          fetchRows: async ({ target }) => placeOf(await thread.look(target), target),
          requestKey: ({ content }) => [session.user.userId, content],
          rowKey: ({ userId, content }) => [userId, content],
          isUnique: true,
          confirmResend,
        })
        const reply = await say(written)
        if (reply.errno !== 0) return sayRefusal(reply, showErrorToast)
        // it may have been changed while the answer was on its way
        if (unsent.get(name)?.content === content) unsent.delete(name)
        if (composer.text === content) Object.assign(composer, { text: '', isOpen: false })
        void show(written, known)
      }),
  })
  return composer
}

export type Composer = ReturnType<typeof useComposer>
