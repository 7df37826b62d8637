import type { AvailableCoupon } from '@/domain/coupon/availableCoupons'

/** A lot on which another user has bid more than the signed-in user. */
export interface OutbidEntry {
  goodsId: number
  /** The highest bid in yuan; 0 if the user is no longer outbid. */
  currentPrice: number
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** Data of the home page that concerns the signed-in user. */
    IndexUrl: {
      /** Coupons that the user can claim. */
      couponList: AvailableCoupon[] | null
      /** Unpaid lots that the user has won. */
      auctionList: { id: number }[] | null
      /** Lots on which the user has been outbid. */
      bidOutMap?: OutbidEntry[] | null
    }
  }
}

declare module '@/utils/socketMessages' {
  interface SocketMessageData {
    /** Sent by the server when another user has bid more. */
    outbid: OutbidEntry
    /** Sent by the app with the id of the user who has seen the notice. */
    outbidSeen: number
  }
}

/**
 * Whether a dialog about products has to be shown again: there are products to show, and they differ from those in the
 * last dialog.
 */
export const shouldShowAgain = (shownIds: number[], currentIds: number[]) =>
  currentIds.length > 0 &&
  !(shownIds.length === currentIds.length && shownIds.every((id) => currentIds.includes(id)))

/** Adds a lot to the list of lots on which the user was outbid. If it is already in the list, updates its price. */
export const applyOutbid = (entries: OutbidEntry[], notice: OutbidEntry): OutbidEntry[] =>
  entries.some(({ goodsId }) => goodsId === notice.goodsId)
    ? entries.map((entry) =>
        entry.goodsId === notice.goodsId ? { ...entry, currentPrice: notice.currentPrice } : entry,
      )
    : [...entries, notice]

const readStoredList = <Row>(key: string): Row[] => uni.getStorageSync(key) || []

/** Ids of the lots in the latest dialog about won lots. */
export const readShownWins = () => readStoredList<number>('oldAcutionList')
/** The lots in the latest dialog about lots on which the user was outbid. */
export const readShownOutbids = () => readStoredList<OutbidEntry>('oldPidList')
