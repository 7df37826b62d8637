import { channels } from '@/settings/channels'
import type { ArtistOrBrand } from './pageConfig'
import type { ProductDetails } from './details'

export const toBrandProfile = (brand: NonNullable<ProductDetails['brand']>): ArtistOrBrand => ({
  name: brand.name,
  picture: brand.picUrl,
  page: ['/modernArt/pages/brand/brand', { id: channels.brands, brandId: brand.id }],
})

/**
 * Creates the function that returns the brand for the page of a lot. If `usable` is 1, the brand must be hidden; `null`
 * means unknown. Only the modern mall has pages for brands.
 */
export const createLotBrandProfile =
  (hasBrandPage: boolean) =>
  ({ brand }: ProductDetails): ArtistOrBrand | undefined => {
    if (!brand || brand.usable === null || brand.usable === 1) return undefined
    return hasBrandPage ? toBrandProfile(brand) : { name: brand.name, picture: brand.picUrl }
  }

export const toArtistProfile = ({ author }: ProductDetails): ArtistOrBrand | undefined =>
  author?.on
    ? {
        name: author.name,
        picture: author.pic,
        page: ['/culCreation/pages/artistDetail/artistDetail', { id: author.id }],
      }
    : undefined
