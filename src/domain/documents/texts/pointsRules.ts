import { textsFor } from '@/app/language'
import { walleInfo } from '@/lang/walleInfo'

export const pointsRules = () => {
  const texts = textsFor(walleInfo)
  return `
# ${texts.integralrules}
${texts.principle}：
1.${texts.principleOne}
2.${texts.principleTwo}
3.${texts.principleThree}。
`
}
