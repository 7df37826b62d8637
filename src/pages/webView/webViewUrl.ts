import { isBrowser, getLocalHost } from '@/platform/host'
import { settings } from '@/settings'
import { getHost } from '@/utils/hosts'

const tryDecode = (text: string) => {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
/** In browsers, the router encodes the query again, even if it is already encoded. It must then be decoded twice. */
const decodeTwice = (text: string) => tryDecode(tryDecode(text))

/** URLs with other schemes, such as `javascript:`, could run code in the app. */
const isHttpUrl = (text: string) => /^https?:\/\//i.test(text)

/**
 * Extracts the URL to display and its title from the path of the web view page. Links from the server contain
 * the URL unencoded, with its own query parameters. Therefore, everything after `url=` belongs to the URL,
 * except for a `title` parameter at the end of the path.
 */
export function parseWebViewPath(fullPath: string): { url?: string; title: string } {
  const [, urlAndTitle] = /[?&]url=(.*)$/s.exec(fullPath) ?? []
  if (!urlAndTitle) return { title: decodeTwice(/[?&]title=([^&]*)/.exec(fullPath)?.[1] ?? '') }
  const [, rawUrl, title = ''] = /^(.*?)(?:&title=([^&]*))?$/s.exec(urlAndTitle)!
  const url = [rawUrl, tryDecode(rawUrl), decodeTwice(rawUrl)].find(isHttpUrl)
  return { ...(url ? { url } : {}), title: decodeTwice(title) }
}

const { serverHost, browserAppHost, mediaUrl, externalPages } = settings
const ownHosts = [serverHost, ...[mediaUrl, ...Object.values(externalPages)].map(getHost)]

/**
 * Returns the path and query of the app page that a URL leads to, or undefined if the URL is not one of the app. App
 * pages must not be shown inside the web view, where a malicious link could trick users into tapping their buttons.
 */
export function toAppPagePath(url: string): string | undefined {
  const appHost = isBrowser ? getLocalHost() : browserAppHost
  if (getHost(url).replace(/:(?:80|443)$/, '') !== appHost) return undefined
  const [, pathOnServer, appPagePath] = /^https?:[\\/]*[^\\/?#]*([^?#]*)(?:\?[^#]*)?(?:#(.*))?$/is.exec(url)!
  if (appPagePath?.startsWith('/')) return appPagePath
  return /^[\\/]*(?:index\.html)?$/i.test(pathOnServer) ? '/pages/first/first' : undefined
}

const MAX_LABEL_LENGTH = 26

/**
 * The host of an external page, to be shown as its title; empty for pages of the platform. Long names are shortened at the
 * start, because the end identifies the owner. Letters that only look like Latin ones are percent-encoded.
 */
export function getExternalHostLabel(url: string): string {
  const host = getHost(url)
  if (ownHosts.includes(host)) return ''
  const encodedHost = encodeURI(host)
  return encodedHost.length > MAX_LABEL_LENGTH ? `…${encodedHost.slice(-MAX_LABEL_LENGTH)}` : encodedHost
}
