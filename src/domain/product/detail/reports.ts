import { openPage } from '@/app/openPage'
import { trackEvent } from '@/utils/request'

export function openEvaluationReport(goodsId: number, name: string) {
  trackEvent('藏品相关', '查看藏品鉴定结果', 'Click', 'detailspage_appraisal_click', name)
  openPage('/pages/evaluations/evaluations', { id: goodsId })
}

export function openCertificate(goodsSn: string, name: string, analyticsCategory = '功能相关') {
  trackEvent(analyticsCategory, '点击藏品“区块链”按钮', 'Click', 'detailspage_blockchain_click', name)
  openPage('/pages/bockView/bockView', { id: goodsSn })
}
