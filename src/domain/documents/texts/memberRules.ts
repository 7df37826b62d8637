import { textsFor } from '@/app/language'
import { navInfo } from '@/lang/navInfo'

export const memberRules = () => {
  const texts = textsFor(navInfo)
  // some passages are Chinese in both languages
  const { zh } = navInfo
  return `
# ＂Velmora＂会员手册
# ＂Velmora＂会员俱乐部章程
### 2022.07.28

## ${texts.RulesOne}
${texts.one1}
${texts.one2}

## ${texts.RulesTwo}
${texts.level}
**${texts.Two1}**
${zh.level1}
${zh.level2}
${zh.level3}
${zh.level4}
${zh.level5}
${zh.level6}
${zh.Two2}

## ${zh.RulesThree}
**会员享有以下权益：**
${zh.Three1}
${zh.Three2}
${zh.Three3}
${zh.Three4}
${zh.Three5}
${zh.Three6}
- ${zh.Three6_1}
- ${zh.Three6_2}
- ${zh.Three6_3}
- ${zh.Three6_4}
${zh.Three7}

## ${texts.RulesFour}
${texts.Four1}
${texts.Four2}
${texts.Four3}
${texts.Four4}
${texts.Four5}
| ${texts.Th1} | ${texts.Th2} | ${texts.Th3}（%） | ${texts.Th4}
| 1 | ${texts.td1} | 20 | 0
| 2 | ${texts.td2} | 30 | 2000
| 3 | ${texts.td3} | 40 | 7000

## ${texts.RulesFive}
${texts.specification}

## ${texts.RulesSix}
${texts.Six1}
${texts.Six2}

## ${texts.RulesSeven}
${texts.Seven1}
${texts.Seven2}
${texts.Seven3}
${texts.Seven4}
${texts.Seven5}
${texts.Seven6}

## ${texts.RulesEight}
${texts.Eight1}
${texts.Eight2}
${texts.Eight3}

## ${texts.RulesNine}
${texts.Nine1}
${texts.Nine2}

### ${texts.platform}
### ${texts.date}
`
}
