/** The seed of the shop: the same at every start. Pictures are named by their art keys. */
export { artists, type Artist } from './artists'
export { brands, type Brand } from './brands'
export { categories, type Category } from './categories'
export type { Mall } from './malls'
export { articles, exhibitions, type Article, type Exhibition } from './notices'
export { copyPrice, workOf, works, type Product, type Specification, type Work } from './works'
