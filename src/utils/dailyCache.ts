const DAY_MS = 86_400_000

interface Entry<Value> {
  value: Value
  /** The time at which the entry was written, by the phone's clock. */
  at: number
}

type Entries<Value> = Record<string, Entry<Value>>

/** Entries that could not be written because the storage is full, by storage key. They last until the app closes. */
const unsavedEntries = new Map<string, Entries<unknown>>()

/** Called at sign-out: removes the entries that exist only in memory, except those under `keptKeys`. */
export function clearUnsavedEntries(keptKeys: readonly string[]) {
  for (const key of unsavedEntries.keys()) if (!keptKeys.includes(key)) unsavedEntries.delete(key)
}

/**
 * Stores values by name for one day, even if the app is restarted. If the storage is full, the values are kept in
 * memory, so that a write never fails.
 *
 * Signing out removes the values, except under the storage keys that `session` keeps, such as `paymentAttempts`.
 */
export function dailyCache<Value>(storageKey: string) {
  /** Returns false for expired entries, and for malformed ones left by an earlier version of the app. */
  const isValid = (entry?: Partial<Entry<Value>>) => entry?.value && Date.now() - (entry.at ?? 0) < DAY_MS
  function readEntries(): Entries<Value> {
    const entries = (unsavedEntries.get(storageKey) ??
      (uni.getStorageSync(storageKey) || {})) as Entries<Value>
    return Object.fromEntries(Object.entries(entries).filter(([, entry]) => isValid(entry)))
  }
  function updateEntries(change: (entries: Entries<Value>) => void) {
    const entries = readEntries()
    change(entries)
    try {
      uni.setStorageSync(storageKey, entries)
      unsavedEntries.delete(storageKey)
    } catch {
      unsavedEntries.set(storageKey, entries)
    }
  }
  return {
    get: (name: string): Value | undefined => readEntries()[name]?.value,
    entries: () => Object.entries(readEntries()).map(([name, { value }]) => [name, value] as const),
    set: (name: string, value: Value) =>
      updateEntries((entries) => (entries[name] = { value, at: Date.now() })),
    delete: (name: string) => updateEntries((entries) => delete entries[name]),
  }
}
