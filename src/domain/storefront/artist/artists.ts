import { onShow } from '@dcloudio/uni-app'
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
  /** The artist is under contract with the platform. */
  sign?: boolean
  /** Escaped HTML. */
  desc: string
  background: string
  goods: Pick<ProductSummary, 'id' | 'picUrl' | 'sold' | 'saleType'>[]
}

declare module '@/utils/apiTable' {
  interface Replies {
    searchArtist: Artist[]
    getCommendAut: Artist[]
    getFollowAut: Artist[]
  }
}

/** The artists of a mall, optionally filtered by name. */
export const useArtists = () =>
  useAsyncData((query: { platform: number | string; name?: string }) =>
    dataOrThrow(request(apiTable.searchArtist, query)),
  )

async function followedArtists(): Promise<Artist[]> {
  if (!session.isSignedIn) return []
  return (await dataOrThrow(request(apiTable.getFollowAut, { platform: Mall.cultural }))) ?? []
}

/** The artists that the user follows, and a function to follow or unfollow one. */
export function useFollowedArtists() {
  const followed = useAsyncData(followedArtists)
  const submit = useSubmit()
  onShow(() => void followed.reload())

  const isFollowed = (id: number) => followed.data?.some((artist) => artist.id === id) ?? false
  return {
    followed,
    isFollowed,
    toggleFollow(id: number) {
      if (requireSignIn()) return
      const shouldFollow = !isFollowed(id)
      void submit.run(async () => {
        // the endpoint only toggles, so the current state is loaded first in case the button was outdated
        await followed.reloadOrThrow()
        if (isFollowed(id) === shouldFollow) return
        const reply = await request(`${apiTable.changeCulAut}?id=${id}`, {}, 'POST')
        if (reply.errno !== 0) return showApiError(reply)
        await followed.reloadOrThrow()
      })
    },
  }
}
