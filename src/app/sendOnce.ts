import { onUnload } from '@dcloudio/uni-app'
import { PATIENCE, whenever } from '@/utils/patience'
import type { Envelope } from '@/utils/request'

/** What became of a wish: the server has it, has refused it, or it never got there. */
export type Fate = 'placed' | Envelope | 'lost'

interface Options<Wish> {
  send: (wish: Wish) => Promise<Envelope>
  /** Whether the server has this wish of the user; nothing while it cannot be asked. */
  isThere: (wish: Wish) => Promise<boolean | undefined>
  /** Hears once of each wish, however late, unless the page is closed. */
  settled: (fate: Fate, wish: Wish) => void
}

export const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms))

/**
 * For bids and whatever else must not be sent twice: what is on its way is not sent again, and without an answer the
 * server is asked what it has. Resolves as soon as the user may go on, with false when nobody knows yet what became of it.
 */
export function useSendOnce<Wish = number>({ send, isThere, settled }: Options<Wish>) {
  const onTheirWay = new Map<string, Promise<true>>()
  let isClosed = false
  onUnload(() => (isClosed = true))

  const fateOf = (wish: Wish) =>
    new Promise<Fate>((resolve) => {
      let isKnown = false
      let isLost = false
      function tell(fate: Fate) {
        isKnown = true
        resolve(fate)
      }
      async function search() {
        for (let second = 1; !isKnown && !isClosed; second++) {
          await wait(1000)
          // most answers only take their time
          if (isKnown || (!isLost && second % 3)) continue
          // only the answer may be lost, and the wish still on its way
          const wasLost = isLost
          const isPlaced = await isThere(wish)
          if (isPlaced) tell('placed')
          else if (wasLost && isPlaced === false) tell('lost')
        }
      }
      whenever(send(wish)).then(
        (reply) => tell(reply.errno === 0 ? 'placed' : reply),
        () => (isLost = true),
      )
      void search()
    })

  async function follow(wish: Wish): Promise<true> {
    const fate = await fateOf(wish)
    onTheirWay.delete(JSON.stringify(wish))
    if (!isClosed) settled(fate, wish)
    return true
  }

  return function place(wish: Wish): Promise<boolean> {
    const key = JSON.stringify(wish)
    const known = onTheirWay.get(key) ?? follow(wish)
    onTheirWay.set(key, known)
    return Promise.race([known, wait(PATIENCE).then(() => isClosed)])
  }
}
