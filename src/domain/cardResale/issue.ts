import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'

/** The issue that all calls about cards name: the first box on sale. */
export async function loadIssueId(): Promise<number | undefined> {
  const boxes = await granted(request(apiTable.getNFTList, { page: 1, limit: 10000 }))
  return boxes?.[0]?.id
}
