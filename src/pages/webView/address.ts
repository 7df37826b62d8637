const decodedOnce = (text: string) => {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
/** The browser's router encodes once more what came encoded. */
const decoded = (text: string) => decodedOnce(decodedOnce(text))

/** Anything else could run as a script of the app. */
const isWebAddress = (text: string) => /^https?:\/\//i.test(text)

/**
 * The address and title in the container's own path. Links from the server carry the address as it is,
 * with "&" and "?" of its own, so it ends only at a closing title.
 */
export function addressIn(fullPath: string): { url?: string; title: string } {
  const [, rest] = /[?&]url=(.*)$/s.exec(fullPath) ?? []
  if (!rest) return { title: decoded(/[?&]title=([^&]*)/.exec(fullPath)?.[1] ?? '') }
  const [, given, title = ''] = /^(.*?)(?:&title=([^&]*))?$/s.exec(rest)!
  const url = [given, decodedOnce(given), decoded(given)].find(isWebAddress)
  return { ...(url ? { url } : {}), title: decoded(title) }
}
