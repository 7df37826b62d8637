const DAY_MS = 86_400_000

interface Entry<Value> {
  value: Value
  /** When it was written, by the phone's clock. */
  at: number
}

type Entries<Value> = Record<string, Entry<Value>>

/** Entries that could not be written because the storage is full, by storage key. They last until the app closes. */
const unsaved = new Map<string, Entries<unknown>>()

/** Removes what only memory holds, at sign-out. */
export function forgetUnsaved(keptKeys: readonly string[]) {
  for (const key of unsaved.keys()) if (!keptKeys.includes(key)) unsaved.delete(key)
}

/**
 * Named values that survive a restart of the app for one day. If the storage is full, they are kept in memory, so
 * that a write never interrupts the caller.
 *
 * Signing out removes them, except for the storage keys that `session` keeps, such as pending payments.
 */
export function stored<Value>(storageKey: string) {
  /** Skips expired entries, and whatever an earlier version or an interrupted write has left. */
  const isValid = (entry?: Partial<Entry<Value>>) => entry?.value && Date.now() - (entry.at ?? 0) < DAY_MS
  function read(): Entries<Value> {
    const entries = (unsaved.get(storageKey) ?? (uni.getStorageSync(storageKey) || {})) as Entries<Value>
    return Object.fromEntries(Object.entries(entries).filter(([, entry]) => isValid(entry)))
  }
  function write(change: (entries: Entries<Value>) => void) {
    const entries = read()
    change(entries)
    try {
      uni.setStorageSync(storageKey, entries)
      unsaved.delete(storageKey)
    } catch {
      unsaved.set(storageKey, entries)
    }
  }
  return {
    get: (name: string): Value | undefined => read()[name]?.value,
    entries: () => Object.entries(read()).map(([name, { value }]) => [name, value] as const),
    set: (name: string, value: Value) => write((entries) => (entries[name] = { value, at: Date.now() })),
    delete: (name: string) => write((entries) => delete entries[name]),
  }
}
