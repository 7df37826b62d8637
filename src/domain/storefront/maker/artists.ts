import { onShow } from '@dcloudio/uni-app'
import { useSubmit } from '@/app/submit'
import { useAsyncData } from '@/components/asyncData'
import { requireSignIn, showApiError } from '@/domain/account/requireSignIn'
import { Mall, type ProductSummary } from '@/domain/product/records'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import { session } from '@/utils/session'

export interface ArtistRow {
  id: number
  name: string
  pic: string
  /** A contract artist of the platform. */
  sign?: boolean
  /** Escaped HTML. */
  desc: string
  background: string
  goods: Pick<ProductSummary, 'id' | 'picUrl' | 'sold' | 'saleType'>[]
}

declare module '@/utils/apiTable' {
  interface Replies {
    searchArtist: ArtistRow[]
    getCommendAut: ArtistRow[]
    getFollowAut: ArtistRow[]
  }
}

/** Artists of a mall, by name or all of them. */
export const useArtists = () =>
  useAsyncData((query: { platform: number | string; name?: string }) =>
    dataOrThrow(request(apiTable.searchArtist, query)),
  )

async function followedArtists(): Promise<ArtistRow[]> {
  if (!session.hasLogin) return []
  return (await dataOrThrow(request(apiTable.getFollowAut, { platform: Mall.cultural }))) ?? []
}

/** Whom the user follows: pages mark their artists by it, and each button does what it says. */
export function useFollowing() {
  const followed = useAsyncData(followedArtists)
  const submit = useSubmit()
  onShow(() => void followed.reload())

  const follows = (id: number) => followed.data?.some((artist) => artist.id === id) ?? false
  return {
    followed,
    follows,
    change(id: number) {
      if (requireSignIn()) return
      const wanted = !follows(id)
      void submit.run(async () => {
        // the call only toggles, and the marks on screen can be out of date
        await followed.renew()
        if (follows(id) === wanted) return
        const reply = await request(`${apiTable.changeCulAut}?id=${id}`, {}, 'POST')
        if (reply.errno !== 0) return showApiError(reply)
        await followed.renew()
      })
    },
  }
}
