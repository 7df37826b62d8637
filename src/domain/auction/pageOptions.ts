import type { PagePath } from '@/app/openPage'
import type { largePoster } from '@/components/poster'
import type { ancienInfo } from '@/lang/ancienInfo'
import type { CardOptions } from '../product/cardView'
import type { Mall } from '../product/records'

export type AuctionPageTexts = (typeof ancienInfo)['zh']

/** What the scene pages of the malls differ in. */
export interface AuctionPageOptions {
  path: PagePath
  texts: AuctionPageTexts
  mall?: Mall
  /** Further fields by which the scene is asked for. */
  fields?: Record<string, string | number>
  /** Looks for something else of this id, where there is no such scene. */
  otherwise?: () => Promise<unknown>
  /** Whoever may not see the scene is asked to sign in at once. */
  asksSignIn?: boolean
  /** Where the scene opened last is kept, so that its lots lead back to it. */
  kept: { read: () => string; write: (id: string) => void }
  cards: Omit<CardOptions, 'texts' | 'open'>
  /** After the days in the countdown. */
  day: string
  /** Tells its lots that nothing is known about the deposit yet. */
  unknownDeposit: string
  /** The deposit can be paid in more than one way. */
  payWays?: boolean
  /** Sold lots have a list of their own. */
  showsSold?: boolean
  /** Whoever wants to follow allows the reminders first. */
  remindsFirst?: boolean
  poster: typeof largePoster
  /** What a visit by invitation is counted under. */
  source: (id: string, isScene: boolean) => string
}
