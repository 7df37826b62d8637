import { textsFor } from '@/app/language'
import { memberTexts } from '@/lang/memberTexts'

export const memberRules = () => {
  const texts = textsFor(memberTexts)
  // some passages have no English translation, so both languages show the Chinese text
  const { zh } = memberTexts
  return `
# ＂Velmora＂会员手册
# ＂Velmora＂会员俱乐部章程
### 2022.07.28

## ${texts.article1}
${texts.article1Section1}
${texts.article1Section2}

## ${texts.article2}
${texts.levelsIntro}
**${texts.article2Section1}**
${zh.level1}
${zh.level2}
${zh.level3}
${zh.level4}
${zh.level5}
${zh.level6}
${zh.article2Section2}

## ${zh.article3}
**会员享有以下权益：**
${zh.article3Section1}
${zh.article3Section2}
${zh.article3Section3}
${zh.article3Section4}
${zh.article3Section5}
${zh.article3Section6}
- ${zh.article3Section6Item1}
- ${zh.article3Section6Item2}
- ${zh.article3Section6Item3}
- ${zh.article3Section6Item4}
${zh.article3Section7}

## ${texts.article4}
${texts.article4Section1}
${texts.article4Section2}
${texts.article4Section3}
${texts.article4Section4}
${texts.article4Section5}
| ${texts.taxLevel} | ${texts.taxableIncome} | ${texts.taxRate}（%） | ${texts.quickDeduction}
| 1 | ${texts.taxBracket1} | 20 | 0
| 2 | ${texts.taxBracket2} | 30 | 2000
| 3 | ${texts.taxBracket3} | 40 | 7000

## ${texts.article5}
${texts.article5Section1}

## ${texts.article6}
${texts.article6Section1}
${texts.article6Section2}

## ${texts.article7}
${texts.article7Section1}
${texts.article7Section2}
${texts.article7Section3}
${texts.article7Section4}
${texts.article7Section5}
${texts.article7Section6}

## ${texts.article8}
${texts.article8Section1}
${texts.article8Section2}
${texts.article8Section3}

## ${texts.article9}
${texts.article9Section1}
${texts.article9Section2}

### ${texts.charterIssuer}
### ${texts.charterDate}
`
}
