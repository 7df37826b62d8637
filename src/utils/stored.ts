const DAY = 86_400_000

interface Kept<Value> {
  value: Value
  at: number
}

/** Records that outlive the app for a day, by their names. A sign-out forgets them. */
export function stored<Value>(storageKey: string) {
  const read = (): Record<string, Kept<Value>> => uni.getStorageSync(storageKey) || {}
  const write = (change: (all: Record<string, Kept<Value>>) => void) => {
    const all = Object.fromEntries(Object.entries(read()).filter(([, { at }]) => Date.now() - at < DAY))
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
