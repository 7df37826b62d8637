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

/** Starts the app anew, with the newest version that is on the phone. */
export function restartApp() {
  if (isBrowser) location.assign(location.pathname)
  else plus.runtime.restart()
}
