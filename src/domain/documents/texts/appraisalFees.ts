import { textsFor } from '@/app/language'
import { serviceTexts } from '@/lang/serviceTexts'

/** Prices of appraisals. The amounts are the same in both languages. */
export function appraisalFees(): string {
  const texts = textsFor(serviceTexts)
  return `
# ${texts.feeListTitle}
${texts.procedureIntro}
一、${texts.procedureSteps}
二、${texts.feesHeading}
**${texts.basicTest}**
${texts.serviceFee}: ￥4,000-6,000/${texts.stockUnit}
**${texts.advancedTest}**
${texts.serviceFee}: ￥8,000-20,000/${texts.stockUnit}
${texts.testedElements}
三、${texts.memberFees}
${texts.memberLevels}
${texts.memberFeeAmounts}
1、${texts.memberBenefit1}
2、${texts.memberBenefit2}
3、${texts.memberBenefit3}
四、${texts.description}
1、${texts.testingNote1}
2、${texts.testingNote2}
3、${texts.testingNote3}
4、${texts.testingNote4}
`
}
