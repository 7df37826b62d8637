import { apiPath } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { dataOrUndefined, dataOrThrow, request } from '@/utils/request'
import { findOwnConsignment } from './consignments'
import { Medium, type ArtworkCopy } from './records'
import { artworkPicture } from './sale'

/** A copy with a picture to display: its own, or the cover of its series if the artwork is not a picture. */
export type CopyWithPicture = ArtworkCopy & { pic: string }

export async function fetchCopy({ id = '0' }: { id?: string }): Promise<CopyWithPicture> {
  const copy = await dataOrThrow(request(apiPath('givulgeDetail', id)))
  const series =
    copy.type === Medium.picture
      ? undefined
      : await dataOrUndefined(request(apiPath('getSeriesDetail', copy.seriesId)))
  return { ...copy, pic: artworkPicture(copy, series?.seriesDetailsVo) }
}

/** An artwork copy with the user's own consignment of it, if there is one. */
export async function fetchCopyAndConsignment(query: { id?: string }) {
  const [copy, consignment] = await Promise.all([fetchCopy(query), findOwnConsignment(query.id ?? '0')])
  return { copy, consignment }
}

/** Whether the user owns the copy. */
export async function ownsCopy(id: string | number): Promise<boolean> {
  const { seriesId } = await dataOrThrow(request(apiPath('givulgeDetail', id)))
  const { nftWorks } = await dataOrThrow(request(apiPath('uerHaveDetail', seriesId)))
  return nftWorks.some(({ userHaveWorks }) => userHaveWorks?.some((copy) => isSameId(copy, id)))
}
