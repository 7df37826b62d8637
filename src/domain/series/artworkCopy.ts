import { apiPath } from '@/utils/apiTable'
import { dataOrUndefined, dataOrThrow, request } from '@/utils/request'
import { findOwnConsignment } from './consignments'
import { Medium, type ArtworkCopy } from './records'
import { getArtworkPictureUrl } from './sale'

/** A copy with the URL of its picture in `pic`. For audio, videos and texts, this is the cover of the series. */
export type CopyWithPicture = ArtworkCopy & { pic: string }

export async function fetchCopy({ id = '0' }: { id?: string }): Promise<CopyWithPicture> {
  const copy = await dataOrThrow(request(apiPath('givulgeDetail', id)))
  const series =
    copy.type === Medium.picture
      ? undefined
      : await dataOrUndefined(request(apiPath('getSeriesDetail', copy.seriesId)))
  return { ...copy, pic: getArtworkPictureUrl(copy, series?.seriesDetailsVo) }
}

/** Loads a copy and, if the user has put it on sale, the consignment. */
export async function fetchCopyAndConsignment(query: { id?: string }) {
  const [copy, consignment] = await Promise.all([fetchCopy(query), findOwnConsignment(query.id ?? '0')])
  return { copy, consignment }
}
