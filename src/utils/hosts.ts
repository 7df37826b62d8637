import { settings } from '@/settings'

/** The host of a URL, parsed like a browser does: without credentials, and with backslashes read as slashes. */
export const getHost = (url: string) =>
  /^https?:[\\/]*(?:[^\\/?#]*@)?([^\\/?#]*)/i.exec(url)?.[1].toLowerCase() ?? ''

const { serverHost, mediaUrl } = settings
/** User uploads can be on any subdomain of the server's domain. A local server has no domain, only a host. */
const uploadDomain = /\.[a-z][^.:]*\.[^:]+$/.exec(serverHost)?.[0] ?? serverHost
/** Domain on which WeChat stores the avatars of its users. */
const WECHAT_IMAGE_DOMAIN = '.qlogo.cn'

/** Whether an image URL sent by another user points to the platform's storage or to WeChat. */
export function isTrustedImageUrl(url: string): boolean {
  const host = getHost(url)
  return (
    host === getHost(mediaUrl) || [uploadDomain, WECHAT_IMAGE_DOMAIN].some((domain) => host.endsWith(domain))
  )
}
