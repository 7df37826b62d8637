import type { Owner } from './form'
import type { GoodsDetail } from './record'

/** The brands' page of the modern-art mall lists a channel. */
const BRANDS = 200101522

export const brandOwner = (brand: NonNullable<GoodsDetail['brand']>): Owner => ({
  name: brand.name,
  picture: brand.picUrl,
  page: ['/modernArt/pages/brand/brand', { id: BRANDS, brandId: brand.id }],
})

export const authorOwner = ({ author }: GoodsDetail): Owner | undefined =>
  author?.on
    ? {
        name: author.name,
        picture: author.pic,
        page: ['/culCreation/pages/artistDetail/artistDetail', { id: author.id }],
      }
    : undefined
