/** Mocks uni-app's functions for unit tests. Before each test, the storage is cleared and the mocks are renewed. */
import { afterAll, beforeEach, vi } from 'vitest'

const storage = new Map<string, unknown>()

function resetPhone() {
  storage.clear()
  vi.stubGlobal('getCurrentPages', () => [])
  vi.stubGlobal('uni', {
    getStorageSync: (key: string) => storage.get(key) ?? '',
    setStorageSync: (key: string, value: unknown) => void storage.set(key, value),
    removeStorageSync: (key: string) => void storage.delete(key),
    getStorageInfoSync: () => ({ keys: [...storage.keys()] }),
    getSystemInfoSync: () => ({}),
    showToast: vi.fn(),
    showModal: vi.fn(),
    showLoading: vi.fn(),
    hideLoading: vi.fn(),
    request: vi.fn(),
    $on: vi.fn(),
  })
}

// test files share a process, so modules, timers and globals are reset before each file
vi.resetModules()
vi.useRealTimers()
vi.unstubAllGlobals()
// sets the mocks before the first test starts, because code of the previous file may still be running and use
// them
resetPhone()
// the settings read the location when they are imported
vi.stubGlobal('location', { host: 'sandbox.test', origin: 'http://sandbox.test' })
vi.stubGlobal('requestAnimationFrame', (callback: () => void) => setTimeout(callback))

beforeEach(resetPhone)

// test files share a process, so the timers of one file must not fire during the next, whose mocks differ
const originalSetTimeout = globalThis.setTimeout
const timers = new Set<ReturnType<typeof setTimeout>>()
globalThis.setTimeout = Object.assign((...args: Parameters<typeof setTimeout>) => {
  const timer = originalSetTimeout(...args)
  timers.add(timer)
  return timer
}, originalSetTimeout)
afterAll(() => {
  vi.useRealTimers()
  globalThis.setTimeout = originalSetTimeout
  timers.forEach((timer) => clearTimeout(timer))
})
