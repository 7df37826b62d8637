export const isBrowser = process.env.UNI_PLATFORM === 'h5'

/** The sandbox serves the browser app itself; a phone has to be told where it runs. */
export function localHost(): string {
  if (isBrowser) return location.host
  return import.meta.env?.VITE_SANDBOX_HOST ?? '10.0.2.2:8080'
}
