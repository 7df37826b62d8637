import { apiPath } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { dataOrUndefined, dataOrThrow, request } from '@/utils/request'
import { consignmentOf } from './consignments'
import { Medium, type Copy } from './records'
import { pictureOf } from './sale'

/** What the forms for a copy say of it: `pic` is its own picture, or that of its series. */
export type CopyFacts = Copy & { pic: string }

export async function loadCopy({ id = '0' }: { id?: string }): Promise<CopyFacts> {
  const copy = await dataOrThrow(request(apiPath('givulgeDetail', id)))
  const series =
    copy.type === Medium.picture
      ? undefined
      : await dataOrUndefined(request(apiPath('getSeriesDetail', copy.seriesId)))
  return { ...copy, pic: pictureOf(copy, series?.seriesDetailsVo) }
}

/** A copy with the offer that its owner has made of it, if there is one. */
export async function loadOffered(query: { id?: string }) {
  const [copy, listed] = await Promise.all([loadCopy(query), consignmentOf(query.id ?? '0')])
  return { copy, listed }
}

/** Whether a copy is the user's own. */
export async function holdsCopy(id: string | number): Promise<boolean> {
  const { seriesId } = await dataOrThrow(request(apiPath('givulgeDetail', id)))
  const { nftWorks } = await dataOrThrow(request(apiPath('uerHaveDetail', seriesId)))
  return nftWorks.some(({ userHaveWorks }) => userHaveWorks?.some((copy) => isSameId(copy, id)))
}
