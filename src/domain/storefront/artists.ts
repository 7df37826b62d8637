import { usePagedList } from '@/components/pagedList'
import { Mall, type GoodsRow } from '@/domain/goods/records'
import { apiTable } from '@/utils/apiTable'
import { dataOf, granted, request } from '@/utils/request'

export interface ArtistRow {
  id: number
  name: string
  pic: string
  /** A contract artist of the platform. */
  sign?: boolean
  /** Escaped HTML. */
  desc: string
  background: string
  goods: GoodsRow[]
  isFollow?: boolean
}

declare module '@/utils/apiTable' {
  interface Replies {
    searchArtist: ArtistRow[]
    getCommendAut: ArtistRow[]
    getFollowAut: ArtistRow[]
  }
}

export async function followedArtists(): Promise<ArtistRow[]> {
  const followed = await dataOf(request(apiTable.getFollowAut, { platform: Mall.cultural }))
  return followed ?? []
}

/** Artists of a mall, by name or all of them, marked with whom the user follows. */
export const useArtists = () =>
  usePagedList<ArtistRow, { platform: number | string; name?: string }>(async (query) => {
    const [artists, followed] = await Promise.all([
      granted(request(apiTable.searchArtist, query)),
      followedArtists(),
    ])
    const isFollow = ({ id }: ArtistRow) => followed.some((one) => one.id === id)
    return { rows: artists.map((row) => ({ ...row, isFollow: isFollow(row) })), more: false }
  })

/** Follows an artist, or no longer; false when the server did neither. */
export const toggleFollow = (id: number): Promise<boolean> =>
  request(`${apiTable.changeCulAut}?id=${id}`, {}, 'POST').then(
    ({ errno }) => errno === 0,
    () => false,
  )
