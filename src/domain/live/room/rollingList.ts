import { getCurrentScope, onScopeDispose, shallowRef } from 'vue'

/** Minimum time between two renderings. In a busy room, dozens of lines arrive per second. */
const RENDER_INTERVAL_MS = 100

export type Keyed<Row> = Row & { key: number }

/**
 * The latest `maxRows` rows of a fast stream, such as a chat. The first row after a pause is rendered at once, the ones
 * that follow in batches. With `lifetimeMs`, each row is removed after that time.
 */
export function useRollingList<Row extends object>(maxRows: number, lifetimeMs?: number) {
  const rows = shallowRef<Keyed<Row>[]>([])
  let pending: Keyed<Row>[] = []
  let lastKey = 0
  let renderTimer: ReturnType<typeof setTimeout> | undefined
  let removalTimer: ReturnType<typeof setTimeout> | undefined
  const expiryTimes = new Map<number, number>()

  function render() {
    renderTimer = undefined
    if (!pending.length) return
    rows.value = [...rows.value, ...pending].slice(-maxRows)
    pending = []
    renderTimer = setTimeout(render, RENDER_INTERVAL_MS)
    if (lifetimeMs) removeExpired()
  }
  function removeExpired() {
    clearTimeout(removalTimer)
    const now = Date.now()
    const remaining = rows.value.filter(({ key }) => expiryTimes.get(key)! > now)
    if (remaining.length < rows.value.length) rows.value = remaining
    for (const key of expiryTimes.keys()) if (expiryTimes.get(key)! <= now) expiryTimes.delete(key)
    const [next] = remaining
    if (next)
      removalTimer = setTimeout(removeExpired, Math.max(RENDER_INTERVAL_MS, expiryTimes.get(next.key)! - now))
  }
  if (getCurrentScope())
    onScopeDispose(() => {
      clearTimeout(renderTimer)
      clearTimeout(removalTimer)
    })

  return {
    rows,
    get isFull(): boolean {
      return rows.value.length + pending.length >= maxRows
    },
    add(row: Row) {
      pending.push({ ...row, key: ++lastKey })
      if (lifetimeMs) expiryTimes.set(lastKey, Date.now() + lifetimeMs)
      if (pending.length > maxRows) pending.shift()
      if (!renderTimer) render()
    },
  }
}
