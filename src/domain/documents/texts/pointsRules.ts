import type { walleInfo } from '@/lang/walleInfo'

export const pointsRules = (lang: typeof walleInfo.zh) => `
# ${lang.integralrules}
${lang.principle}：
1.${lang.principleOne}
2.${lang.principleTwo}
3.${lang.principleThree}。
`
