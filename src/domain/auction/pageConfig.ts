import type { PagePath } from '@/app/openPage'
import type { largePoster } from '@/components/poster'
import type { mallTexts } from '@/lang/mallTexts'
import type { CardOptions } from '../product/cardView'
import type { Mall } from '../product/records'

export type AuctionPageTexts = (typeof mallTexts)['zh']

/** Options of the auction page that differ from mall to mall. */
export interface AuctionPageConfig {
  path: PagePath
  texts: AuctionPageTexts
  mall?: Mall
  extraDetailsRequestFields?: Record<string, string | number>
  /**
   * Called if the auction can't be loaded. In some malls, links to a channel (a selection of products) also open the
   * auction page, so the id may belong to a channel.
   */
  onLoadFailed?: () => Promise<unknown>
  /** Opens the sign-in page if the auction is only visible to signed-in users. */
  requiresSignIn?: boolean
  /** Stores the id of the last opened auction, so that its lots can link back to it. */
  lastOpenedIdStorage: { read: () => string; write: (id: string) => void }
  cardOptions: Omit<CardOptions, 'texts' | 'onOpen'>
  /** Word or letter after the number of days in the countdown, such as "天". */
  dayUnit: string
  /**
   * Value of the `haspaydeposit` query parameter of a lot page while it is unknown whether the deposit has been paid.
   */
  unknownDepositStatus: string
  canChoosePaymentMethod?: boolean
  hasSoldTab?: boolean
  /** Users can only follow the auction after allowing the app to send reminders. */
  requiresReminders?: boolean
  poster: typeof largePoster
  /**
   * Returns a text that identifies the shared link or QR code through which the user has come. The app stores this text
   * on the phone. `isAuction` is false if `id` may be the id of a channel, see `onLoadFailed`.
   */
  toInvitationSource: (id: string, isAuction: boolean) => string
}
