import { localized } from '@/app/language'
import { SaleType } from '@/domain/product/records'

export const getSaleTypeOptions = (): { id: SaleType | ''; name: string }[] => [
  { id: '', name: localized('全部', 'All') },
  { id: SaleType.fixed, name: localized('定价', 'Fixed price') },
  { id: SaleType.auction, name: localized('拍卖', 'Auction') },
]
