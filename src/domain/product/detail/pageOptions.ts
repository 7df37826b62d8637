import type { PagePath, Query } from '@/app/openPage'
import { Mall } from '../records'
import type { CollectType } from './favorite'
import type { ProductDetails } from './record'
import type { DetailTexts } from './texts'

/** What the pages of single pieces differ in, however these are sold. */
export interface ProductPageBaseOptions {
  mall: Mall
  path: PagePath
  texts: () => DetailTexts
  priceText: (price: number, brandId?: number, id?: number) => string
  /** Who is named below the piece: nobody when the record says so. */
  owner: (record: ProductDetails) => Owner | undefined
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
  /** An invitation over the page does not come back with it, and a code on the piece leads straight to the piece. */
  once?: boolean
  /** A film has the controls of the phone's own player. */
  nativePlayer?: boolean
  /** Links to the piece in a room, in space and on the chain stand below the pictures. */
  viewLinks?: boolean
  /** The piece can be shared beside its name. */
  shareByName?: boolean
  /** What vouches for the piece: rows with all its certificates, or the way to its report, with a serial or always. */
  proof?: 'certificates' | 'report' | 'results'
  /** A line about the piece stands below its name. */
  tellsBrief?: boolean
  /** The description came as text: it is turned into HTML, and not dressed by the page. */
  escapedDetail?: boolean
  /** Points goods and group buys are collected as a kind of their own. */
  collectType?: CollectType
}

/** What all pieces of the main mall share, and those of the themed ones. */
export const mainMallProduct = {
  mall: Mall.main,
  nativePlayer: true,
  viewLinks: true,
  proof: 'certificates',
} as const satisfies Partial<ProductPageBaseOptions>
export const themedMallProduct = {
  shareByName: true,
  proof: 'report',
  escapedDetail: true,
} as const satisfies Partial<ProductPageBaseOptions>

export interface ProductPageOptions extends ProductPageBaseOptions {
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
  /** The page closes when the goods leave the shelves. */
  closesWithSale?: boolean
}

export interface Owner {
  name: string
  picture: string
  page?: [PagePath, Query]
}
