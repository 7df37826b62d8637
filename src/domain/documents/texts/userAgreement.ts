import { textsFor } from '@/app/language'
import { userAgreementTexts } from '@/lang/documents/userAgreementTexts'
import { documentDates } from '@/lang/documents/documentDates'
import { createDocumentLink } from '../document'

/**
 * The user agreement. Some texts lack their number or punctuation, which is added here because it is the same in both
 * languages.
 */
export const userAgreement = () => {
  const texts = { ...textsFor(userAgreementTexts()), ...textsFor(documentDates) }
  return `
# ${texts.userAgreement}
${texts.readAgreement}（${texts.especiallyPrefix}**__${texts.boldUnderline}__**${texts.especiallySuffix}）。${texts.askIfUnclear}。

## ${texts.article1}
1.1、${texts.onlineAuction}。
1.2、${texts.bidder}。
1.3、${texts.buyer}。
1.4、${texts.seller}。
1.5、${texts.auctionItem}。
1.6、${texts.platform}。
1.7、${texts.transactionService}。
1.8、${texts.riskUser}。
1.9、${texts.tradingParties}。

## ${texts.article2}
2.1、${texts.article2_1}。

## ${texts.article3}
${texts.article3_1}
${texts.article3_2}

## ${texts.article4}
${texts.article4_1}
${texts.article4_1_1}
${texts.article4_1_2}

## ${texts.article5}
${texts.article5_1}__${texts.article5_1_emphasized}__
${texts.article5_2}
${texts.article5_3}
${texts.article5_4}
${texts.article5_5}
5.6、**${texts.article5_6}**
${texts.article5_7}__${texts.article5_7_emphasized}__
${texts.article5_8}
${texts.article5_9}
${texts.article5_10}
${texts.article5_11}
5.12、**${texts.article5_12}**
5.13、**__${texts.article5_13}__**
${texts.article5_14}
${texts.article5_14_1}
${texts.article5_14_2}
${texts.article5_15}
${texts.article5_15_1}
${texts.article5_15_2}
${texts.article5_15_3}

## ${texts.article6}
${texts.article6_1}
${texts.article6_2}
${texts.article6_3}
${texts.article6_4}
${texts.article6_4_1}
${texts.article6_4_2}
${texts.article6_4_3}
6.5、**__${texts.article6_5}__**
${texts.article6_5_1}
${texts.article6_6}

## ${texts.article7}
${texts.article7_1}
${texts.article7_2}
${texts.article7_3}
${texts.article7_4}
${texts.article7_5}
${texts.article7_6}
${texts.article7_7}
${texts.article7_8}

## ${texts.article8}
${texts.article8_1}**__${texts.article8_1_emphasized}__**${texts.article8_1_causes}
${texts.article8_1_1}
${texts.article8_1_2}
${texts.article8_1_3}
${texts.article8_1_4}
8.2、**__${texts.article8_2}__**

## ${texts.article9}
${texts.article9_1}
${texts.power1}
${texts.power2}
${texts.article9_2}
${texts.article9_2_1}
${texts.article9_2_2}
${texts.article9_2_3}
${texts.article9_2_4}
${texts.article9_2_5}
${texts.article9_3}
${texts.article9_3_1}
${texts.article9_3_2}
${texts.article9_3_3}

## ${texts.article10}
10.1、**__${texts.article10_1}__**
10.2、**__${texts.article10_2}__****${texts.article10_2_emphasized}**

## ${texts.article11}
${texts.article11_1}
${texts.article11_2}**__${texts.article11_2_emphasized}__**
${texts.article12}

${texts.relatedDocuments}
${createDocumentLink('/ucenter/pages/ucenter/platformRules/platformRules', texts.platformRules)}
${createDocumentLink('/ucenter/pages/ucenter/jingpaifuwu/jingpaifuwu', texts.lotDepositRules)}
${createDocumentLink('/ucenter/pages/ucenter/zhiliangjianguan/zhiliangjianguan', texts.qualityRules)}
${createDocumentLink('/ucenter/pages/ucenter/xiaofeizhequanyi/xiaofeizhequanyi', texts.consumerRights)}
${createDocumentLink('/ucenter/pages/ucenter/jinzhihexianzhi/jinzhihexianzhi', texts.prohibitedItems)}

> __${texts.issueTime}__
> __${texts.updateTime}__
`
}
