const DAY = 86_400_000

interface Kept<Value> {
  value: Value
  at: number
}

/** Records that outlive the app for a day, by their names. A sign-out forgets them. */
export function dailyCache<Value>(storageKey: string) {
  /** What an earlier version has left, or a broken write, is none. */
  const isKept = (kept?: Partial<Kept<Value>>) => kept?.value && Date.now() - (kept.at ?? 0) < DAY
  const read = (): Record<string, Kept<Value>> =>
    Object.fromEntries(
      Object.entries<Kept<Value>>(uni.getStorageSync(storageKey) || {}).filter(([, kept]) => isKept(kept)),
    )
  const write = (change: (all: Record<string, Kept<Value>>) => void) => {
    const all = read()
    change(all)
    uni.setStorageSync(storageKey, all)
  }
  return {
    get: (name: string): Value | undefined => read()[name]?.value,
    entries: () => Object.entries(read()).map(([name, { value }]) => [name, value] as const),
    set: (name: string, value: Value) => write((all) => (all[name] = { value, at: Date.now() })),
    delete: (name: string) => write((all) => delete all[name]),
  }
}
