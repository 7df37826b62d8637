/** A small phone for unit tests: storage that forgets, and calls that the tests replace. */
import { beforeEach, vi } from 'vitest'

const stored = new Map<string, unknown>()

function newPhone() {
  stored.clear()
  vi.stubGlobal('getCurrentPages', () => [])
  vi.stubGlobal('uni', {
    getStorageSync: (key: string) => stored.get(key) ?? '',
    setStorageSync: (key: string, value: unknown) => void stored.set(key, value),
    removeStorageSync: (key: string) => void stored.delete(key),
    getStorageInfoSync: () => ({ keys: [...stored.keys()] }),
    getSystemInfoSync: () => ({}),
    showToast: vi.fn(),
    showModal: vi.fn(),
    showLoading: vi.fn(),
    hideLoading: vi.fn(),
    request: vi.fn(),
    $on: vi.fn(),
  })
}

// files share a process, but nothing that another has changed or a module remembers
vi.resetModules()
vi.useRealTimers()
vi.unstubAllGlobals()
// what another left running still finds a phone
newPhone()
// settings read it while the modules load
vi.stubGlobal('location', { host: 'sandbox.test', origin: 'http://sandbox.test' })
vi.stubGlobal('requestAnimationFrame', (work: () => void) => setTimeout(work))

beforeEach(newPhone)
