import type { Page } from '@/components/pagedList'
import { fetchNewestRows } from '@/app/newestRows'
import { addOnce, setOnce } from '@/app/sendOnce'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import { session } from '@/utils/session'
import { AppraisalStatus, type AppraisalRow, type listTypes } from './records'

const SIZE = 10

export const loadAppraisal = ({ id = '' }: { id?: string }) =>
  dataOrThrow(request(apiTable.appraisalGet, { id }))

type ListType = (typeof listTypes)[number]

async function listed(type: ListType, page: number) {
  const query = { page, pageSize: SIZE, type }
  const { list: rows, totalPages: pages } = await dataOrThrow(request(apiTable.appraisalList, query))
  return { rows, pages }
}

export async function loadAppraisals(
  { type }: { type: ListType },
  page: number,
): Promise<Page<AppraisalRow>> {
  const { rows, pages } = await listed(type, page)
  return { rows, more: pages > page }
}

/** What somebody sends as an application. */
export type Wish = Pick<
  AppraisalRow,
  'authenticateType' | 'pics' | 'size' | 'location' | 'description' | 'phone'
> & { code: string; email: string }

/** No correction has arrived. */
const OPEN: readonly AppraisalStatus[] = [AppraisalStatus.sentBack, AppraisalStatus.cancelled]

/**
 * Files an application, or corrects the one that the form was opened for. Both spend the code. A correction from before
 * a new start of the app is found, not filed as another application.
 */
export const fileApplication = (wish: Wish, openedFor: string, isCorrection: boolean) => {
  const id = isCorrection ? openedFor : undefined
  const fields = { id, userId: session.user.userId, ...wish }
  const file = addOnce({
    kind: 'appraisal',
    send: () => request(id ? apiTable.appraisalUpdate : apiTable.appraisalAdd, fields, 'POST'),
    fetchRows: async ({ id }: { id?: string; pics: string }) =>
      id
        ? [await loadAppraisal({ id })]
        : fetchNewestRows(
            (page) => listed(0, page),
            ({ applyTime }) => applyTime,
          ),
    requestKey: ({ pics }) => [pics, true],
    rowKey: ({ pics, status }) => [pics, !OPEN.includes(status)],
    isUnique: true,
  })
  // nobody's particulars are kept on the phone meanwhile
  return file({ id, pics: wish.pics })
}

export const cancelApplication = (id: number, cancelReason: string) =>
  setOnce(
    request(apiTable.IdentOrderCancel, { id, cancelReason }, 'POST'),
    async () => (await loadAppraisal({ id: String(id) })).status === AppraisalStatus.cancelled,
  )
