import { useRecord } from '@/components/record'
import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'
import './records'

/** The newest published papers, of both kinds. */
export const useDisclosures = () =>
  useRecord(() => granted(request(apiTable.publicInfolist, { page: 1, size: 30 })))
