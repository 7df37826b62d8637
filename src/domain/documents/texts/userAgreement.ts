import { textsFor } from '@/app/language'
import { agreement } from '@/lang/ruleInfo/agreement'
import { dates } from '@/lang/ruleInfo/dates'
import { linkLine } from '../document'

/** Numbers and marks that a text lacks stand here, the same in both languages. */
export const userAgreement = () => {
  const texts = { ...textsFor(agreement()), ...textsFor(dates) }
  return `
# ${texts.userAgreement}
${texts.readAgreement}（${texts.especially}**__${texts.boldunderline}__**${texts.annotatedcontent}）。${texts.doubt}。

## ${texts.one}
1.1、${texts.onlineAuction}。
1.2、${texts.Bidders}。
1.3、${texts.buyer}。
1.4、${texts.seller}。
1.5、${texts.auction}。
1.6、${texts.platform}。
1.7、${texts.transactionService}。
1.8、${texts.consumerRisk}。
1.9、${texts.Confirmation}。

## ${texts.two}
2.1、${texts.sign}。

## ${texts.three}
${texts.three1}
${texts.three2}

## ${texts.four}
${texts.four1}
${texts.four1_1}
${texts.four1_2}

## ${texts.five}
${texts.five1}__${texts.liability}__
${texts.five2}
${texts.five3}
${texts.five4}
${texts.five5}
5.6、**${texts.five6}**
${texts.five7}__${texts.five7_diagonal}__
${texts.five8}
${texts.five9}
${texts.five10}
${texts.five11}
5.12、**${texts.five12}**
5.13、**__${texts.five13}__**
${texts.five14}
${texts.five14_1}
${texts.five14_2}
${texts.five15}
${texts.five15_1}
${texts.five15_2}
${texts.five15_3}

## ${texts.six}
${texts.six1}
${texts.six2}
${texts.six3}
${texts.six4}
${texts.six4_1}
${texts.six4_2}
${texts.six4_3}
6.5、**__${texts.six5}__**
${texts.six5_1}
${texts.six6}

## ${texts.seven}
${texts.seven1}
${texts.seven2}
${texts.seven3}
${texts.seven4}
${texts.seven5}
${texts.seven6}
${texts.seven7}
${texts.seven8}

## ${texts.eight}
${texts.eight1}**__${texts.eight1_diagonal}__**${texts.comprehend}
${texts.eight1_1}
${texts.eight1_2}
${texts.eight1_3}
${texts.eight1_4}
8.2、**__${texts.eight2}__**

## ${texts.nine}
${texts.nine1}
${texts.power1}
${texts.power2}
${texts.nine2}
${texts.nine2_1}
${texts.nine2_2}
${texts.nine2_3}
${texts.nine2_4}
${texts.nine2_5}
${texts.nine3}
${texts.nine3_1}
${texts.nine3_2}
${texts.nine3_3}

## ${texts.ten}
10.1、**__${texts.ten1}__**
10.2、**__${texts.ten2}__****${texts.ten2_emphasize}**

## ${texts.eleven}
${texts.eleven1}
${texts.eleven2}**__${texts.eleven2_diagonal}__**
${texts.twelve}

${texts.link}
${linkLine('/ucenter/pages/ucenter/platformRules/platformRules', texts.rule)}
${linkLine('/ucenter/pages/ucenter/jingpaifuwu/jingpaifuwu', texts.Bid)}
${linkLine('/ucenter/pages/ucenter/zhiliangjianguan/zhiliangjianguan', texts.monitoring)}
${linkLine('/ucenter/pages/ucenter/xiaofeizhequanyi/xiaofeizhequanyi', texts.protect)}
${linkLine('/ucenter/pages/ucenter/jinzhihexianzhi/jinzhihexianzhi', texts.forbid)}

> __${texts.issueTime}__
> __${texts.updateTime}__
`
}
