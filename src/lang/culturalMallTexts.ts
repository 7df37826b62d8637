import { createTextGroup } from './textGroup'

/** Texts about artists and product filters of the cultural and creative art mall. */
export const culturalMallTexts = createTextGroup({
  following: ['我的关注', 'Following'],
  suggestedFollows: ['推荐关注', 'Suggested'],
  followed: ['已关注', 'Following'],
  follow: ['关注', 'Follow'],
  recommend: ['推荐', 'Recommended'],
  all: ['全部', 'All'],
  contractedArtist: ['签约艺术家', 'Signed artist'],
  designProject: ['“传统文化”创意产品及包装设计', '"Traditional culture": creative products and packaging'],
  productionProject: ['2021文创作品 - 文创艺学', 'Cultural and creative works 2021'],
  sortByPrice: ['价格排序', 'Sort by price'],
  filterByCategory: ['类别筛选', 'Category'],
  saleType: ['售卖类型', 'Sale type'],
  productType: ['品类选择', 'Product type'],
  reset: ['重置', 'Reset'],
  confirm: ['确定', 'Confirm'],
  bid: ['出价', 'Bid'],
  times: ['次', 'times'],
  productCategory: ['商品品类', 'Product category'],
  search: ['搜索', 'Search'],
})
