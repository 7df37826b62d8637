import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'
import type { HeldCopy } from './records'

/** What the user holds: the server gives the list itself, or holds it in a `data` of its own. */
export async function loadCopies(): Promise<HeldCopy[]> {
  const held = (await granted(request(apiTable.xlUerHave, { limit: 10000, page: 1 }))) as
    HeldCopy[] | { data: HeldCopy[] }
  return Array.isArray(held) ? held : held.data
}
