import { settings } from '@/settings'

/** Of a web address, as a browser reads it. */
export const hostOf = (address: string) =>
  /^https?:[\\/]*(?:[^\\/?#]*@)?([^\\/?#]*)/i.exec(address)?.[1].toLowerCase() ?? ''

const { serverUrl, media } = settings
/** What users upload may lie on any host beside the server; one on the developer's own machine has none. */
const domain = /\.[a-z][^.:]*\.[^:]+$/.exec(serverUrl)?.[0] ?? serverUrl
/** Who signed in by WeChat can have a picture there. */
const WECHAT = '.qlogo.cn'

/** Whether a picture that other users name is one that the platform has taken in. */
export function isTrustedImageUrl(address: string): boolean {
  const host = hostOf(address)
  return host === hostOf(media) || [domain, WECHAT].some((end) => host.endsWith(end))
}
