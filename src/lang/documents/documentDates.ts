import { createTextGroup } from '../textGroup'

/** Dates shown at the end of the user agreement and the platform rules. */
export const documentDates = createTextGroup({
  issueTime: ['首次发布时间：2021年1月1日', 'First published: January 1, 2021'],
  updateTime: ['更新时间：2021年8月1日', 'Updated: August 1, 2021'],
})
