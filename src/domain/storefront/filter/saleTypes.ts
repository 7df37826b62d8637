import { inLanguage } from '@/app/language'
import { SaleType } from '@/domain/goods/records'

/** The choices of how something is sold. */
export const saleTypes = (): { id: SaleType | ''; name: string }[] => [
  { id: '', name: inLanguage('全部', 'All') },
  { id: SaleType.fixed, name: inLanguage('定价', 'Fixed price') },
  { id: SaleType.auction, name: inLanguage('拍卖', 'Auction') },
]
