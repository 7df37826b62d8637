interface MuseumTarget {
  /** "3d": a single artwork; "1": the user's own museum; otherwise a room. */
  currentTab?: string
  roomId?: string
  /** Product id of the artwork. */
  id?: string
}

/** URL of a page on the website of the virtual museum. */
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
