export const isBrowser = process.env.UNI_PLATFORM === 'h5'

/** The sandbox's host. It also serves the browser app; for phones, the host is set when building the app. */
export function getLocalHost(): string {
  if (isBrowser) return location.host
  return import.meta.env?.VITE_SANDBOX_HOST ?? '10.0.2.2:8080'
}
