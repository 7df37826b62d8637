import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'

/** Where the parcel of an order is. */
export interface ParcelTrace {
  /** 2: on its way, 3: signed for. */
  state: number
  shipperName: string
  /** The waybill number. */
  shipperCode: string
  /** When the seller sent it. */
  shipDate: string
  shipTime: string
  address: string
  /** The newest first. */
  traces: { date: string; time: string; acceptStation: string }[]
}

declare module '@/utils/apiTable' {
  interface Replies {
    ExpressTrace: ParcelTrace
  }
}

export const loadTrace = ({ orderId }: { orderId?: string }) =>
  dataOrThrow(request(apiTable.ExpressTrace, { orderId }))
