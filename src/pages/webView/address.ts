import { isBrowser, localHost } from '@/platform/host'
import { settings } from '@/settings'
import { hostOf } from '@/utils/hosts'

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

const { serverUrl, browserApp, media, outside } = settings
const own = [serverUrl, ...[media, ...Object.values(outside)].map(hostOf)]

/**
 * The page that an address of the app itself means, with its query: shown in a frame, taps there would be meant for
 * something else. Nothing for other documents of the same host.
 */
export function pageOfApp(address: string): string | undefined {
  const app = isBrowser ? localHost() : browserApp
  if (hostOf(address).replace(/:(?:80|443)$/, '') !== app) return undefined
  const [, path, page] = /^https?:[\\/]*[^\\/?#]*([^?#]*)(?:\?[^#]*)?(?:#(.*))?$/is.exec(address)!
  if (page?.startsWith('/')) return page
  return /^[\\/]*(?:index\.html)?$/i.test(path) ? '/pages/first/first' : undefined
}

const WIDEST = 26

/**
 * Who really speaks on a page that is not the platform's; nothing for its own. The end of a long name says whose it
 * is, and letters that only look like others stand as their codes.
 */
export function foreignHost(address: string): string {
  const host = hostOf(address)
  if (own.includes(host)) return ''
  const name = encodeURI(host)
  return name.length > WIDEST ? `…${name.slice(-WIDEST)}` : name
}
