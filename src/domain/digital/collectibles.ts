import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'

export const loadCollectible = (query: { goodsId?: string | number }) =>
  granted(request(apiTable.vlDigitDetails, { ...query }))
