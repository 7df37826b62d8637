import type { AvailableCoupon } from '@/domain/coupon/availableCoupons'

/** A lot on which another user has outbid the user. A price of 0 means that there is no higher bid. */
export interface OutbidEntry {
  goodsId: number
  currentPrice: number
}

declare module '@/utils/apiTable' {
  interface Replies {
    IndexUrl: {
      couponList: AvailableCoupon[] | null
      /** Unpaid lots that the user has won. */
      auctionList: { id: number }[] | null
      bidOutMap?: OutbidEntry[] | null
    }
  }
}

declare module '@/utils/socketMessages' {
  interface SocketMessageData {
    outbid: OutbidEntry
    /** Id of the user who has seen the notice. */
    outbidSeen: number
  }
}

/** Whether a dialog has to be shown again: the ids differ from those shown last, and there are any. */
export const shouldShowAgain = (shownIds: number[], currentIds: number[]) =>
  currentIds.length > 0 &&
  !(shownIds.length === currentIds.length && shownIds.every((id) => currentIds.includes(id)))

/** Adds a notice to the outbid lots, or updates the price if the lot is already known. */
export const applyOutbid = (entries: OutbidEntry[], notice: OutbidEntry): OutbidEntry[] =>
  entries.some(({ goodsId }) => goodsId === notice.goodsId)
    ? entries.map((entry) =>
        entry.goodsId === notice.goodsId ? { ...entry, currentPrice: notice.currentPrice } : entry,
      )
    : [...entries, notice]

const stored = <Row>(key: string): Row[] => uni.getStorageSync(key) || []

/** The unpaid lots and the outbid lots that the dialogs have shown last. */
export const readShownWins = () => stored<number>('oldAcutionList')
export const readShownOutbids = () => stored<OutbidEntry>('oldPidList')
