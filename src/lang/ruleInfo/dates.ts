import { pack } from '../pack'

/** They close the agreement and the rules. */
export const dates = pack({
  issueTime: ['首次发布时间：2021年1月1日', 'First published: January 1, 2021'],
  updateTime: ['更新时间：2021年8月1日', 'Updated: August 1, 2021'],
})
