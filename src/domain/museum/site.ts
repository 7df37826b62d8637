interface Place {
  /** "3d": a single piece; "1": the user's own museum; else a room. */
  currentTab?: string
  roomId?: string
  /** Goods id of the piece. */
  id?: string
}

/** A place on the museum's own site. */
export function placeAt(site: string, { currentTab, roomId = '', id = '' }: Place, token: string): string {
  const url = (path: string, query: Record<string, string>) =>
    `${site}${path}?${Object.entries(query)
      .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
      .join('&')}`
  if (currentTab === '3d') return url('/detail/', { goodsId: id })
  if (Number(currentTab) === 1) return url('/private', { token })
  return url('/1', { token, roomId })
}
