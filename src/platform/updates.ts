import { isBrowser } from './host'

interface UpdateManager {
  onUpdateReady(listener: () => void): void
  applyUpdate(): void
}

/**
 * Returns an object that reports when a new version of the app has been downloaded. Undefined in a browser, which
 * always loads the latest version.
 */
export function getUpdateManager(): UpdateManager | undefined {
  if (isBrowser || typeof uni.getUpdateManager !== 'function') return undefined
  return uni.getUpdateManager()
}

/** Restarts the app with the latest downloaded version. */
export function restartApp() {
  if (isBrowser) location.assign(location.pathname)
  else plus.runtime.restart()
}
