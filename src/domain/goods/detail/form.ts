import type { PagePath, Query } from '@/app/openPage'
import type { Mall } from '../records'
import type { GoodsDetail } from './record'
import type { DetailTexts } from './texts'

/** What the pages of single pieces differ in, however these are sold. */
export interface PieceForm {
  mall: Mall
  path: PagePath
  lang: () => DetailTexts
  priceText: (price: number, brandId?: number, id?: number) => string
  /** Who is named below the piece: nobody when the record says so. */
  owner: (record: GoodsDetail) => Owner | undefined
  /** The owner stands below the questions. */
  ownerLast?: boolean
  /** Only questions about this kind of goods are shown. */
  questions?: number
  /** Page of the piece on the card for the customer service. */
  servicePath: PagePath
  /** The QR code of a piece only opens its page. */
  ignoresInvites?: boolean
  /** Stands for an inviter without a name. */
  unnamed?: string
}

export interface GoodsForm extends PieceForm {
  cart: () => PagePath
  /** Goes along to the checkout. */
  checkout?: Query
  /** Goods whose price the app hides are shown with it here. */
  pricesAll?: boolean
  /** Text of the button that confirms a choice, in every language. */
  confirm?: string
  /** Channels whose goods count down to their end in place of telling it. */
  channels?: { flashSale: number; goodThings: number }
  /** A long serial leads to its certificate on the chain. */
  certificate?: boolean
}

export interface Owner {
  name: string
  picture: string
  page?: [PagePath, Query]
}
