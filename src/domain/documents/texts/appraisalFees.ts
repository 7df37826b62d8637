import { texts } from '@/app/language'
import { serveInfo } from '@/lang/serveInfo'

/** What an examination costs; the figures are the same in both languages. */
export function appraisalFees(): string {
  const lang = texts(serveInfo)
  return `
# ${lang.rates}
${lang.procedure}
一、${lang.procedureOne}
二、${lang.procedureTwo}
**${lang.generalTest}**
${lang.ervicecharge}: ￥4,000-6,000/${lang.piece}
**${lang.Precision}**
${lang.ervicecharge}: ￥8,000-20,000/${lang.piece}
${lang.range}
三、${lang.membercharge}
${lang.memberlevel}
${lang.expensestandard}
1、${lang.vipOne}
2、${lang.vipTwo}
3、${lang.vipThree}
四、${lang.explain}
1、${lang.explainOne}
2、${lang.explainTwo}
3、${lang.explainThree}
4、${lang.explainFour}
`
}
