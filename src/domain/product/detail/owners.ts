import { channels } from '@/settings/channels'
import type { Owner } from './pageOptions'
import type { ProductDetails } from './record'

export const brandOwner = (brand: NonNullable<ProductDetails['brand']>): Owner => ({
  name: brand.name,
  picture: brand.picUrl,
  page: ['/modernArt/pages/brand/brand', { id: channels.brands, brandId: brand.id }],
})

/** On the pages of lots a brand of which nothing is said is not shown. The modern mall alone has a page for it. */
export const lotBrand =
  (hasPage: boolean) =>
  ({ brand }: ProductDetails): Owner | undefined => {
    if (!brand || brand.usable === null || brand.usable === 1) return undefined
    return hasPage ? brandOwner(brand) : { name: brand.name, picture: brand.picUrl }
  }

export const authorOwner = ({ author }: ProductDetails): Owner | undefined =>
  author?.on
    ? {
        name: author.name,
        picture: author.pic,
        page: ['/culCreation/pages/artistDetail/artistDetail', { id: author.id }],
      }
    : undefined
