const decoded = (text: string) => {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/**
 * The address and title in the container's own path. Links from the server carry the address as it is,
 * with "&" and "?" of its own, so it ends only at a closing title.
 */
export function addressIn(fullPath: string): { url?: string; title: string } {
  const [, rest] = /[?&]url=(.*)$/s.exec(fullPath) ?? []
  if (!rest) return { title: decoded(/[?&]title=([^&]*)/.exec(fullPath)?.[1] ?? '') }
  const [, url, title = ''] = /^(.*?)(?:&title=([^&]*))?$/s.exec(rest)!
  return { url: /^\w+:\/\//.test(url) ? url : decoded(url), title: decoded(title) }
}
