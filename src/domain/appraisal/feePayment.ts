import { localized } from '@/app/language'
import type { PaymentKind } from '@/domain/payment/kinds'
import { apiTable } from '@/utils/apiTable'
import { requestWithoutRetry } from '@/utils/request'
import { fetchAppraisal } from './requests'

export const appraisalFeePaymentKind: PaymentKind = {
  name: 'appraisal',
  getPageToCheck: () => localized('鉴定订单', 'Appraisals'),
  requestPrepay: (id, params) =>
    requestWithoutRetry(apiTable.appraisalPrepay, { id, payType: 'APP', ...params }),
  isPaid: async (id) => Boolean((await fetchAppraisal({ id: String(id) })).payId),
  hasNoOrder: true,
}
