import { getCurrentScope, onScopeDispose, shallowRef } from 'vue'

/** Between two changes of the screen, in ms: in a full room dozens of lines arrive in a second. */
const PACE = 100

export type Keyed<Row> = Row & { key: number }

/**
 * Rows that come by themselves, the newest `most` of them. The first one after a pause shows at once, what
 * follows closely comes in one change. With a `life` in ms each row leaves by itself.
 */
export function useRollingList<Row extends object>(most: number, life?: number) {
  const rows = shallowRef<Keyed<Row>[]>([])
  let coming: Keyed<Row>[] = []
  let keys = 0
  let pause: ReturnType<typeof setTimeout> | undefined
  let leaving: ReturnType<typeof setTimeout> | undefined
  const ends = new Map<number, number>()

  function show() {
    pause = undefined
    if (!coming.length) return
    rows.value = [...rows.value, ...coming].slice(-most)
    coming = []
    pause = setTimeout(show, PACE)
    if (life) leave()
  }
  function leave() {
    clearTimeout(leaving)
    const now = Date.now()
    const staying = rows.value.filter(({ key }) => ends.get(key)! > now)
    if (staying.length < rows.value.length) rows.value = staying
    for (const key of ends.keys()) if (ends.get(key)! <= now) ends.delete(key)
    const [next] = staying
    if (next) leaving = setTimeout(leave, Math.max(PACE, ends.get(next.key)! - now))
  }
  if (getCurrentScope())
    onScopeDispose(() => {
      clearTimeout(pause)
      clearTimeout(leaving)
    })

  return {
    rows,
    /** All places are taken. */
    get isFull(): boolean {
      return rows.value.length + coming.length >= most
    },
    add(row: Row) {
      coming.push({ ...row, key: ++keys })
      if (life) ends.set(keys, Date.now() + life)
      if (coming.length > most) coming.shift()
      if (!pause) show()
    },
  }
}
