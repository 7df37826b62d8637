import { getCurrentScope, onScopeDispose, shallowRef } from 'vue'

/** Minimum time between two updates of the screen, because dozens of messages can arrive per second. */
const RENDER_INTERVAL_MS = 100

/** A row with a unique key for rendering. */
export type Keyed<Row> = Row & { key: number }

/**
 * Keeps the latest `maxRows` rows of a list that grows quickly, such as a chat. Rows that arrive within
 * `RENDER_INTERVAL_MS` are displayed together. If `lifetimeMs` is set, each row is removed after that time.
 */
export function useRollingList<Row extends object>(maxRows: number, lifetimeMs?: number) {
  const rows = shallowRef<Keyed<Row>[]>([])
  let pendingRows: Keyed<Row>[] = []
  let lastKey = 0
  let renderTimer: ReturnType<typeof setTimeout> | undefined
  let removalTimer: ReturnType<typeof setTimeout> | undefined
  const expiryTimeByKey = new Map<number, number>()

  function render() {
    renderTimer = undefined
    if (!pendingRows.length) return
    rows.value = [...rows.value, ...pendingRows].slice(-maxRows)
    pendingRows = []
    renderTimer = setTimeout(render, RENDER_INTERVAL_MS)
    if (lifetimeMs) removeExpired()
  }
  function removeExpired() {
    clearTimeout(removalTimer)
    const now = Date.now()
    const remainingRows = rows.value.filter(({ key }) => expiryTimeByKey.get(key)! > now)
    if (remainingRows.length < rows.value.length) rows.value = remainingRows
    for (const key of expiryTimeByKey.keys())
      if (expiryTimeByKey.get(key)! <= now) expiryTimeByKey.delete(key)
    const [oldestRow] = remainingRows
    if (oldestRow)
      removalTimer = setTimeout(
        removeExpired,
        Math.max(RENDER_INTERVAL_MS, expiryTimeByKey.get(oldestRow.key)! - now),
      )
  }
  if (getCurrentScope())
    onScopeDispose(() => {
      clearTimeout(renderTimer)
      clearTimeout(removalTimer)
    })

  return {
    rows,
    get isFull(): boolean {
      return rows.value.length + pendingRows.length >= maxRows
    },
    add(row: Row) {
      pendingRows.push({ ...row, key: ++lastKey })
      if (lifetimeMs) expiryTimeByKey.set(lastKey, Date.now() + lifetimeMs)
      if (pendingRows.length > maxRows) pendingRows.shift()
      if (!renderTimer) render()
    },
  }
}
