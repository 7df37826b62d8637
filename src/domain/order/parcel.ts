import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'

/** Tracking data of an order's parcel. */
export interface ParcelTrace {
  /** 2: in transit, 3: delivered. */
  state: number
  shipperName: string
  /** The waybill number. */
  shipperCode: string
  /** When the parcel was shipped. */
  shipDate: string
  shipTime: string
  address: string
  /** Newest first. */
  traces: { date: string; time: string; acceptStation: string }[]
}

declare module '@/utils/apiTable' {
  interface Replies {
    ExpressTrace: ParcelTrace
  }
}

export const loadTrace = ({ orderId }: { orderId?: string }) =>
  dataOrThrow(request(apiTable.ExpressTrace, { orderId }))
