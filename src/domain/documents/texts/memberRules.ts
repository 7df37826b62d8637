import { texts } from '@/app/language'
import { navInfo } from '@/lang/navInfo'

export const memberRules = () => {
  const lang = texts(navInfo)
  // some passages are Chinese in both languages
  const { zh } = navInfo
  return `
# ＂Velmora＂会员手册
# ＂Velmora＂会员俱乐部章程
### 2022.07.28

## ${lang.RulesOne}
${lang.one1}
${lang.one2}

## ${lang.RulesTwo}
${lang.level}
**${lang.Two1}**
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

## ${lang.RulesFour}
${lang.Four1}
${lang.Four2}
${lang.Four3}
${lang.Four4}
${lang.Four5}
| ${lang.Th1} | ${lang.Th2} | ${lang.Th3}（%） | ${lang.Th4}
| 1 | ${lang.td1} | 20 | 0
| 2 | ${lang.td2} | 30 | 2000
| 3 | ${lang.td3} | 40 | 7000

## ${lang.RulesFive}
${lang.specification}

## ${lang.RulesSix}
${lang.Six1}
${lang.Six2}

## ${lang.RulesSeven}
${lang.Seven1}
${lang.Seven2}
${lang.Seven3}
${lang.Seven4}
${lang.Seven5}
${lang.Seven6}

## ${lang.RulesEight}
${lang.Eight1}
${lang.Eight2}
${lang.Eight3}

## ${lang.RulesNine}
${lang.Nine1}
${lang.Nine2}

### ${lang.platform}
### ${lang.date}
`
}
