/** A page of the virtual museum. */
interface MuseumTarget {
  /** The kind of page: "3d" is a single artwork, "1" is the user's own museum, and any other value is a room. */
  currentTab?: string
  /** Id of the room; only used for the page of a room. */
  roomId?: string
  /** Product id of the artwork; only used for the page of a single artwork. */
  id?: string
}

export function createMuseumUrl(
  siteUrl: string,
  { currentTab, roomId = '', id = '' }: MuseumTarget,
  sessionToken: string,
): string {
  const buildUrl = (path: string, query: Record<string, string>) =>
    `${siteUrl}${path}?${Object.entries(query)
      .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
      .join('&')}`
  if (currentTab === '3d') return buildUrl('/detail/', { goodsId: id })
  if (Number(currentTab) === 1) return buildUrl('/private', { token: sessionToken })
  return buildUrl('/1', { token: sessionToken, roomId })
}
