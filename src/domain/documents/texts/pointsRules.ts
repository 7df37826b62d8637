import { texts } from '@/app/language'
import { walleInfo } from '@/lang/walleInfo'

export const pointsRules = () => {
  const lang = texts(walleInfo)
  return `
# ${lang.integralrules}
${lang.principle}：
1.${lang.principleOne}
2.${lang.principleTwo}
3.${lang.principleThree}。
`
}
