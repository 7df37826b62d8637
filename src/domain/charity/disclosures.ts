import { useAsyncData } from '@/components/asyncData'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import './records'

/** The latest spending plans and audit reports. */
export const useDisclosures = () =>
  useAsyncData(() => dataOrThrow(request(apiTable.publicInfolist, { page: 1, size: 30 })))
