import { onShow } from '@dcloudio/uni-app'
import { setOnce } from '@/app/sendOnce'
import { useSubmit } from '@/app/submit'
import { useAsyncData } from '@/components/asyncData'
import { requireSignIn, showApiError } from '@/domain/account/requireSignIn'
import { Mall, type ProductSummary } from '@/domain/product/records'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import { session } from '@/utils/session'

export interface Artist {
  id: number
  name: string
  pic: string
  /** Whether the artist has a contract with the platform. */
  sign?: boolean
  /** Description as escaped HTML. */
  desc: string
  background: string
  goods: Pick<ProductSummary, 'id' | 'picUrl' | 'sold' | 'saleType'>[]
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** All artists of a mall, or those whose names match. */
    searchArtist: Artist[]
    /** Recommended artists. */
    getCommendAut: Artist[]
    /** Artists that the user follows. */
    getFollowAut: Artist[]
  }
}

export const useArtists = () =>
  useAsyncData((query: { platform: number | string; name?: string }) =>
    dataOrThrow(request(apiTable.searchArtist, query)),
  )

async function fetchFollowedArtists(): Promise<Artist[]> {
  if (!session.isSignedIn) return []
  return (await dataOrThrow(request(apiTable.getFollowAut, { platform: Mall.cultural }))) ?? []
}

export function useFollowedArtists() {
  const followedArtists = useAsyncData(fetchFollowedArtists)
  const submission = useSubmit()
  onShow(() => void followedArtists.reload())

  const isFollowed = (id: number) => followedArtists.data?.some((artist) => artist.id === id) ?? false
  return {
    followedArtists,
    isFollowed,
    toggleFollow(id: number) {
      if (requireSignIn()) return
      const shouldFollow = !isFollowed(id)
      void submission.run(async () => {
        // The endpoint only toggles between following and not following, and the button may be outdated. The app
        // therefore first loads the artists that the user follows.
        await followedArtists.reloadOrThrow()
        if (isFollowed(id) === shouldFollow) return
        const reply = await setOnce(
          request(`${apiTable.changeCulAut}?id=${id}`, {}, 'POST'),
          async () => (await fetchFollowedArtists()).some((artist) => artist.id === id) === shouldFollow,
        )
        if (reply.errno !== 0) return showApiError(reply)
        await followedArtists.reloadOrThrow()
      })
    },
  }
}
