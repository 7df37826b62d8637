export const isBrowser = process.env.UNI_PLATFORM === 'h5'

/** Host name and port of the sandbox. A browser loads the app from there; for phones, the build sets the host. */
export function getLocalHost(): string {
  if (isBrowser) return location.host
  return import.meta.env?.VITE_SANDBOX_HOST ?? '10.0.2.2:8080'
}
