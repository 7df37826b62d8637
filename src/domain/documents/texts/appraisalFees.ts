import { textsFor } from '@/app/language'
import { serveInfo } from '@/lang/serveInfo'

/** What an examination costs; the figures are the same in both languages. */
export function appraisalFees(): string {
  const texts = textsFor(serveInfo)
  return `
# ${texts.rates}
${texts.procedure}
一、${texts.procedureOne}
二、${texts.procedureTwo}
**${texts.generalTest}**
${texts.ervicecharge}: ￥4,000-6,000/${texts.piece}
**${texts.Precision}**
${texts.ervicecharge}: ￥8,000-20,000/${texts.piece}
${texts.range}
三、${texts.membercharge}
${texts.memberlevel}
${texts.expensestandard}
1、${texts.vipOne}
2、${texts.vipTwo}
3、${texts.vipThree}
四、${texts.explain}
1、${texts.explainOne}
2、${texts.explainTwo}
3、${texts.explainThree}
4、${texts.explainFour}
`
}
