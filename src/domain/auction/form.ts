import type { CardForm } from '../goods/cardFace'
import { mainPiece, themedPiece, type PieceForm } from '../goods/detail/form'
import type { AuctionTexts } from './texts'

/** What the lot pages of the malls differ in. */
export interface AuctionForm extends PieceForm {
  lang: () => AuctionTexts
  /** How far above the current price an amount has to be for a single step down. */
  margin: 'increaseRate' | 'currentPrice'
  /** What the chooser calls the way over the scene. */
  sceneDeposit: string
  cards: Partial<CardForm>
  /** A long serial leads to its certificate on the chain. */
  certificate?: boolean
  /** Dots below the pictures count them. */
  dots?: boolean
  /** Whoever looks without being signed in is asked to do so at once. */
  asksSignIn?: boolean
  /** A link can open a piece without anything of its auction. */
  mayOnlyShow?: boolean
  /** What the main button says beside its action: a hint goes before the amount. */
  hintFirst?: boolean
  /** The folded list of bids has a way to all only when there are more. */
  foldsLate?: boolean
  /** The panel with the latest bids has the user's own as well. */
  ownBids?: boolean
  /** The deposit can be paid in more than one way. */
  payWays?: boolean
  /** Shown while the payment of a deposit is being prepared. */
  paying: string
  /** Whoever bids on too many lots reads so in a dialog of its own. */
  tellsLimit?: boolean
  /** Each bid is counted. */
  countsBids?: boolean
}

/** What all lots of the main mall share, and those of the themed ones. */
export const mainLot = {
  ...mainPiece,
  asksSignIn: true,
  mayOnlyShow: true,
  ownBids: true,
  payWays: true,
  paying: '支付中',
  tellsLimit: true,
} as const satisfies Partial<AuctionForm>
export const themedLot = {
  ...themedPiece,
  certificate: true,
  dots: true,
  hintFirst: true,
  foldsLate: true,
  paying: '支付中...',
  countsBids: true,
} as const satisfies Partial<AuctionForm>
