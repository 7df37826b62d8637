/** A page of the virtual museum. */
interface MuseumTarget {
  /** Determines the page. "3d": a single artwork; "1": the user's own museum; any other value: a room. */
  currentTab?: string
  /** Only for rooms. */
  roomId?: string
  /** Product id of the artwork. */
  id?: string
}

/** Returns the URL of a page on the website of the virtual museum. `token` is the session token of the user. */
export function museumUrl(
  site: string,
  { currentTab, roomId = '', id = '' }: MuseumTarget,
  token: string,
): string {
  const url = (path: string, query: Record<string, string>) =>
    `${site}${path}?${Object.entries(query)
      .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
      .join('&')}`
  if (currentTab === '3d') return url('/detail/', { goodsId: id })
  if (Number(currentTab) === 1) return url('/private', { token })
  return url('/1', { token, roomId })
}
