import { localized } from '@/app/language'
import { SaleType } from '@/domain/product/records'

/** The choices of how something is sold. */
export const saleTypes = (): { id: SaleType | ''; name: string }[] => [
  { id: '', name: localized('全部', 'All') },
  { id: SaleType.fixed, name: localized('定价', 'Fixed price') },
  { id: SaleType.auction, name: localized('拍卖', 'Auction') },
]
