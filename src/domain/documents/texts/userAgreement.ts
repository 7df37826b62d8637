import { texts } from '@/app/language'
import { agreement } from '@/lang/ruleInfo/agreement'
import { dates } from '@/lang/ruleInfo/dates'
import { linkLine } from '../document'

/** Numbers and marks that a text lacks stand here, the same in both languages. */
export const userAgreement = () => {
  const lang = { ...texts(agreement()), ...texts(dates) }
  return `
# ${lang.userAgreement}
${lang.readAgreement}（${lang.especially}**__${lang.boldunderline}__**${lang.annotatedcontent}）。${lang.doubt}。

## ${lang.one}
1.1、${lang.onlineAuction}。
1.2、${lang.Bidders}。
1.3、${lang.buyer}。
1.4、${lang.seller}。
1.5、${lang.auction}。
1.6、${lang.platform}。
1.7、${lang.transactionService}。
1.8、${lang.consumerRisk}。
1.9、${lang.Confirmation}。

## ${lang.two}
2.1、${lang.sign}。

## ${lang.three}
${lang.three1}
${lang.three2}

## ${lang.four}
${lang.four1}
${lang.four1_1}
${lang.four1_2}

## ${lang.five}
${lang.five1}__${lang.liability}__
${lang.five2}
${lang.five3}
${lang.five4}
${lang.five5}
5.6、**${lang.five6}**
${lang.five7}__${lang.five7_diagonal}__
${lang.five8}
${lang.five9}
${lang.five10}
${lang.five11}
5.12、**${lang.five12}**
5.13、**__${lang.five13}__**
${lang.five14}
${lang.five14_1}
${lang.five14_2}
${lang.five15}
${lang.five15_1}
${lang.five15_2}
${lang.five15_3}

## ${lang.six}
${lang.six1}
${lang.six2}
${lang.six3}
${lang.six4}
${lang.six4_1}
${lang.six4_2}
${lang.six4_3}
6.5、**__${lang.six5}__**
${lang.six5_1}
${lang.six6}

## ${lang.seven}
${lang.seven1}
${lang.seven2}
${lang.seven3}
${lang.seven4}
${lang.seven5}
${lang.seven6}
${lang.seven7}
${lang.seven8}

## ${lang.eight}
${lang.eight1}**__${lang.eight1_diagonal}__**${lang.comprehend}
${lang.eight1_1}
${lang.eight1_2}
${lang.eight1_3}
${lang.eight1_4}
8.2、**__${lang.eight2}__**

## ${lang.nine}
${lang.nine1}
${lang.power1}
${lang.power2}
${lang.nine2}
${lang.nine2_1}
${lang.nine2_2}
${lang.nine2_3}
${lang.nine2_4}
${lang.nine2_5}
${lang.nine3}
${lang.nine3_1}
${lang.nine3_2}
${lang.nine3_3}

## ${lang.ten}
10.1、**__${lang.ten1}__**
10.2、**__${lang.ten2}__****${lang.ten2_emphasize}**

## ${lang.eleven}
${lang.eleven1}
${lang.eleven2}**__${lang.eleven2_diagonal}__**
${lang.twelve}

${lang.link}
${linkLine('/ucenter/pages/ucenter/platformRules/platformRules', lang.rule)}
${linkLine('/ucenter/pages/ucenter/jingpaifuwu/jingpaifuwu', lang.Bid)}
${linkLine('/ucenter/pages/ucenter/zhiliangjianguan/zhiliangjianguan', lang.monitoring)}
${linkLine('/ucenter/pages/ucenter/xiaofeizhequanyi/xiaofeizhequanyi', lang.protect)}
${linkLine('/ucenter/pages/ucenter/jinzhihexianzhi/jinzhihexianzhi', lang.forbid)}

> __${lang.issueTime}__
> __${lang.updateTime}__
`
}
