import type { Page } from '@/components/pagedList'
import { fetchNewestRows } from '@/app/newestRows'
import { addOnce, setOnce } from '@/app/sendOnce'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import { session } from '@/utils/session'
import { AppraisalStatus, type AppraisalRow, type appraisalListTypes } from './records'

const PAGE_SIZE = 10

export const fetchAppraisal = ({ id = '' }: { id?: string }) =>
  dataOrThrow(request(apiTable.appraisalGet, { id }))

type AppraisalListType = (typeof appraisalListTypes)[number]

async function fetchAppraisalPage(type: AppraisalListType, page: number) {
  const query = { page, pageSize: PAGE_SIZE, type }
  const { list: rows, totalPages: pageCount } = await dataOrThrow(request(apiTable.appraisalList, query))
  return { rows, pageCount }
}

export async function fetchAppraisals(
  { type }: { type: AppraisalListType },
  page: number,
): Promise<Page<AppraisalRow>> {
  const { rows, pageCount } = await fetchAppraisalPage(type, page)
  return { rows, hasMore: pageCount > page }
}

/** Fields of an application that are sent to the server. `code` is the SMS code. */
export type ApplicationRequest = Pick<
  AppraisalRow,
  'authenticateType' | 'pics' | 'size' | 'location' | 'description' | 'phone'
> & { code: string; email: string }

/** Once the server has received a correction, the application no longer has one of these statuses. */
const STATUSES_BEFORE_CORRECTION: readonly AppraisalStatus[] = [
  AppraisalStatus.changesRequested,
  AppraisalStatus.cancelled,
]

/**
 * Submits a new application or, with `isCorrection`, corrects the application `editedId`. A retry after a lost reply or
 * an app restart first checks whether the server already has the application, because the SMS code can only be used
 * once.
 */
export const submitApplication = (
  application: ApplicationRequest,
  editedId: string,
  isCorrection: boolean,
) => {
  const id = isCorrection ? editedId : undefined
  const fields = { id, userId: session.user.userId, ...application }
  const submit = addOnce({
    kind: 'appraisal',
    send: () => request(id ? apiTable.appraisalUpdate : apiTable.appraisalAdd, fields, 'POST'),
    fetchRows: async ({ id }: { id?: string; pics: string }) =>
      id
        ? [await fetchAppraisal({ id })]
        : fetchNewestRows(
            (page) => fetchAppraisalPage(0, page),
            ({ applyTime }) => applyTime,
          ),
    requestKey: ({ pics }) => [pics, true],
    rowKey: ({ pics, status }) => [pics, !STATUSES_BEFORE_CORRECTION.includes(status)],
    isUnique: true,
  })
  // the arguments of `submit` are stored on the phone, so they must not contain personal data
  return submit({ id, pics: application.pics })
}

export const cancelApplication = (id: number, cancelReason: string) =>
  setOnce(
    request(apiTable.IdentOrderCancel, { id, cancelReason }, 'POST'),
    async () => (await fetchAppraisal({ id: String(id) })).status === AppraisalStatus.cancelled,
  )
