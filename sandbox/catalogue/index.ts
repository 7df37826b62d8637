/**
 * Demo content of the malls, which is the same at every start. An image key such as `ink-5` identifies a generated
 * image: the sandbox serves it as `/art/ink-5.jpg`.
 */
export { artists, type Artist } from './artists'
export { brands, type Brand } from './brands'
export { categories, type Category } from './categories'
export type { Mall } from './malls'
export { articles, exhibitions, type Article, type Exhibition } from './notices'
export {
  calculateCopyPrice,
  getArtwork,
  artworks,
  type ArtworkVariant,
  type Specification,
  type Artwork,
} from './artworks'
