import { isBrowser } from './host'

interface UpdateManager {
  onUpdateReady(listener: () => void): void
  applyUpdate(): void
}

/** Reports a newer version of the app once it is loaded; a browser always has the newest. */
export function updateManager(): UpdateManager | undefined {
  if (isBrowser || typeof uni.getUpdateManager !== 'function') return undefined
  return uni.getUpdateManager()
}
