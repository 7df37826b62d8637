import { onUnload } from '@dcloudio/uni-app'
import { PATIENCE, whenever } from '@/utils/patience'
import type { Envelope } from '@/utils/request'

/** What became of a bid: the server has it, has refused it, or it never got there. */
export type BidFate = 'placed' | Envelope | 'lost'

interface Options<Bid> {
  send: (amount: Bid) => Promise<Envelope>
  /** Whether the server has this bid of the user; nothing while it cannot be asked. */
  isThere: (amount: Bid) => Promise<boolean | undefined>
  /** Hears once of each bid, however late, unless the page is closed. */
  settled: (fate: BidFate, amount: Bid) => void
}

export const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms))

/**
 * Places bids: an amount that is on its way is not sent again, and without an answer the server is asked what it has.
 * Resolves as soon as the user may go on, with false when nobody knows yet what became of the bid.
 */
export function usePlaceBid<Bid = number>({ send, isThere, settled }: Options<Bid>) {
  const onTheirWay = new Map<string, Promise<true>>()
  let isClosed = false
  onUnload(() => (isClosed = true))

  const fateOf = (amount: Bid) =>
    new Promise<BidFate>((resolve) => {
      let isKnown = false
      let isLost = false
      function tell(fate: BidFate) {
        isKnown = true
        resolve(fate)
      }
      async function search() {
        for (let second = 1; !isKnown && !isClosed; second++) {
          await wait(1000)
          // most answers only take their time
          if (isKnown || (!isLost && second % 3)) continue
          // only the answer may be lost, and the bid still on its way
          const wasLost = isLost
          const isPlaced = await isThere(amount)
          if (isPlaced) tell('placed')
          else if (wasLost && isPlaced === false) tell('lost')
        }
      }
      whenever(send(amount)).then(
        (reply) => tell(reply.errno === 0 ? 'placed' : reply),
        () => (isLost = true),
      )
      void search()
    })

  async function follow(amount: Bid): Promise<true> {
    const fate = await fateOf(amount)
    onTheirWay.delete(JSON.stringify(amount))
    if (!isClosed) settled(fate, amount)
    return true
  }

  return function place(amount: Bid): Promise<boolean> {
    const key = JSON.stringify(amount)
    const known = onTheirWay.get(key) ?? follow(amount)
    onTheirWay.set(key, known)
    return Promise.race([known, wait(PATIENCE).then(() => isClosed)])
  }
}
