import type { Page } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'
import { listTypes, type AppraisalRow } from './records'

const SIZE = 10

export const loadAppraisal = ({ id = '' }: { id?: string }) => granted(request(apiTable.appraisalGet, { id }))

export async function loadAppraisals(
  { type }: { type: (typeof listTypes)[number] },
  page: number,
): Promise<Page<AppraisalRow>> {
  const reply = await granted(request(apiTable.appraisalList, { page, pageSize: SIZE, type }))
  return { rows: reply?.list ?? [], more: (reply?.totalPages ?? 0) > page }
}

/** Whether the server has an application with these photos, apart from the one that they were taken from. */
export async function hasApplication(pics: string, exceptId: string): Promise<boolean> {
  const { errno, data } = await request(apiTable.appraisalList, { page: 1, pageSize: SIZE, type: 0 })
  return errno === 0 && data.list.some((row) => row.pics === pics && String(row.id) !== exceptId)
}
