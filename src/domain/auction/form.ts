import type { PagePath } from '@/app/openPage'
import type { CardForm } from '../goods/cardFace'
import type { PieceForm } from '../goods/detail/form'
import type { AuctionTexts } from './texts'

/** What the lot pages of the malls differ in. */
export interface AuctionForm extends PieceForm {
  lang: () => AuctionTexts
  /** The title is that of the route, in every language. */
  untitled?: boolean
  /** How far above the current price an amount has to be for a single step down. */
  margin: 'increaseRate' | 'currentPrice'
  /** The scene opened last, where its deposit can be paid. */
  scenePage: PagePath
  /** What the chooser calls that way. */
  sceneDeposit: string
  cards: Partial<CardForm>
}
