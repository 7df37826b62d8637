import type { AvailableCoupon } from '@/domain/coupon/availableCoupons'

/** A lot on which another user has bid more than the signed-in user. */
export interface OutbidEntry {
  goodsId: number
  /** The highest bid in yuan; 0 if the user is no longer outbid. */
  currentPrice: number
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** Despite its name, not a URL: notices for the signed-in user, which the home page shows in dialogs. */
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
    /** Sent by the server when another user has bid more. */
    outbid: OutbidEntry
    /** Sent by the app with the id of the user who has seen the notice. */
    outbidSeen: number
  }
}

/** The dialog about won or outbid lots appears again only if its lots differ from those that it has shown last time. */
export const shouldShowLotDialog = (shownIds: number[], currentIds: number[]) =>
  currentIds.length > 0 &&
  !(shownIds.length === currentIds.length && shownIds.every((id) => currentIds.includes(id)))

/** Updates the price if the lot is already in the list. */
export const addOutbidLot = (entries: OutbidEntry[], notice: OutbidEntry): OutbidEntry[] =>
  entries.some(({ goodsId }) => goodsId === notice.goodsId)
    ? entries.map((entry) =>
        entry.goodsId === notice.goodsId ? { ...entry, currentPrice: notice.currentPrice } : entry,
      )
    : [...entries, notice]

/**
 * Adds the higher bids that the socket has reported during a request, because the reply can be older than they are. The
 * shown lots were `previouslyShown` when the request was sent, and are `shown` now.
 */
export const addNewerOutbids = (
  reply: OutbidEntry[],
  previouslyShown: OutbidEntry[],
  shown: OutbidEntry[],
): OutbidEntry[] =>
  shown
    .filter(
      ({ goodsId, currentPrice }) =>
        !previouslyShown.some((entry) => entry.goodsId === goodsId && entry.currentPrice === currentPrice),
    )
    .reduce(addOutbidLot, reply)

const readStoredList = <Row>(key: string): Row[] => uni.getStorageSync(key) || []

export const readShownWonLotIds = () => readStoredList<number>('oldAcutionList')
export const readShownOutbidLots = () => readStoredList<OutbidEntry>('oldPidList')
