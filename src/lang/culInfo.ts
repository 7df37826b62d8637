/*
 * Supplies the Chinese and English labels for follow buttons, product filters, sorting, search and
 * bidding, and exports whatever `pack` makes of the pairs.
 */
import { pack } from './pack'

/**
 * Chinese comes first in each pair. Keys mix upper and lower case, as in `Sellingtype` and
 * `typeselection`, so lookups must match them exactly.
 */
export const culInfo = pack({
  interest: ['我的关注', 'my focus'],
  SuggestedFollows: ['推荐关注', 'suggest follows'],
  followed: ['已关注', 'followed'],
  follow: ['关注', 'follow'],
  recommend: ['推荐', 'recommend'],
  all: ['全部', 'all'],
  Contractartist: ['签约艺术家', 'Contract artist'],
  design: ['“传统文化”创意产品及包装设计', "'Traditional culture' creative products and packaging design"],
  production: ['2021文创作品 - 文创艺学', '2021 creative works - creative art'],
  pricesorted: ['价格排序', 'price sorted'],
  Categoryselection: ['类别筛选', 'Category selection'],
  Sellingtype: ['售卖类型', 'Selling type'],
  typeselection: ['品类选择', 'Category selection'],
  reset: ['重置', 'reset'],
  confirm: ['确定', 'confirm'],
  bid: ['出价', 'bid'],
  piece: ['次', 'piece'],
  Productcategory: ['商品品类', 'Product category'],
  search: ['搜索', 'search'],
})
