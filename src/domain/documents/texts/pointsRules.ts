import { textsFor } from '@/app/language'
import { walletTexts } from '@/lang/walletTexts'

export const pointsRules = () => {
  const texts = textsFor(walletTexts)
  return `
# ${texts.pointsRules}
${texts.pointsIntro}：
1.${texts.pointsRule1}
2.${texts.pointsRule2}
3.${texts.pointsRule3}。
`
}
