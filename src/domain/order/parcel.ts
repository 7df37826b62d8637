import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'

export interface ParcelTrace {
  /** 2: in transit, 3: delivered. */
  state: number
  /** Name of the carrier. */
  shipperName: string
  /** The waybill number. */
  shipperCode: string
  shipDate: string
  shipTime: string
  /** Where the parcel is delivered. */
  address: string
  /** The steps of the delivery, newest first. `acceptStation` describes the step. */
  traces: { date: string; time: string; acceptStation: string }[]
}

declare module '@/utils/apiTable' {
  interface Replies {
    ExpressTrace: ParcelTrace
  }
}

export const loadTrace = ({ orderId }: { orderId?: string }) =>
  dataOrThrow(request(apiTable.ExpressTrace, { orderId }))
