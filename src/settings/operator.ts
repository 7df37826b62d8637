/**
 * The company that runs the platform, for texts about bank transfers and offline services. These are placeholders
 * until the real data is known.
 */
export const operator = {
  company: { zh: '上海维墨拉艺术科技有限公司', en: 'Shanghai Velmora Art Technology Co., Ltd.' },
  bank: { zh: '澜岸银行', en: 'Lanan' },
  branch: { zh: '上海临江支行', en: 'Shanghai Linjiang Branch' },
  /** Account number for bank transfers, without the name of the bank. */
  bankAccount: '9800000000012345',
  servicePhone: '021-01234567',
  appraisalCentre: {
    zh: '上海市黄浦区澄怀路88号3层',
    en: '3F, 88 Chenghuai Road, Huangpu District, Shanghai',
  },
  /** Another company of the same group. */
  affiliate: { zh: '上海维墨拉拍卖有限公司', en: 'Shanghai Velmora Auction Co., Ltd.' },
  complaintsEmail: 'complaints@velmora.example',
}
