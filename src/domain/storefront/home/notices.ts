import type { OfferedCoupon } from '@/domain/coupon/offered'

/** A lot on which somebody else has bid more; a price of 0 means that nobody has. */
export interface OutbidEntry {
  goodsId: number
  currentPrice: number
}

declare module '@/utils/apiTable' {
  interface Replies {
    IndexUrl: {
      couponList: OfferedCoupon[] | null
      /** Lots that the user has won and not paid. */
      auctionList: { id: number }[] | null
      bidOutMap?: OutbidEntry[] | null
    }
  }
}

declare module '@/utils/socketMessages' {
  interface SocketMessageData {
    outbid: OutbidEntry
    /** Who has seen it. */
    outbidSeen: number
  }
}

/** Whether a set of ids is another one than that shown last; an empty set is no news. */
export const isNews = (shown: number[], current: number[]) =>
  current.length > 0 && !(shown.length === current.length && shown.every((id) => current.includes(id)))

/** The outbid lots with a notice taken in: a known lot gets the new price. */
export const withNotice = (entries: OutbidEntry[], notice: OutbidEntry): OutbidEntry[] =>
  entries.some(({ goodsId }) => goodsId === notice.goodsId)
    ? entries.map((entry) =>
        entry.goodsId === notice.goodsId ? { ...entry, currentPrice: notice.currentPrice } : entry,
      )
    : [...entries, notice]

const stored = <Row>(key: string): Row[] => uni.getStorageSync(key) || []

/** The ids of unpaid wins, and the outbid lots, that the masks told of last. */
export const shownWins = () => stored<number>('oldAcutionList')
export const shownOutbids = () => stored<OutbidEntry>('oldPidList')
