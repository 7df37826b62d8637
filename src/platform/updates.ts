import { isBrowser } from './host'

interface UpdateManager {
  onUpdateReady(listener: () => void): void
  applyUpdate(): void
}

/** Reports when a new version of the app has been downloaded. Browsers always load the latest version. */
export function getUpdateManager(): UpdateManager | undefined {
  if (isBrowser || typeof uni.getUpdateManager !== 'function') return undefined
  return uni.getUpdateManager()
}

/** Restarts the app with the latest downloaded version. */
export function restartApp() {
  if (isBrowser) location.assign(location.pathname)
  else plus.runtime.restart()
}
