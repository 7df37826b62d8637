import { textsFor } from '@/app/language'
import { memberTexts } from '@/lang/memberTexts'

export const returnRules = () => {
  const texts = textsFor(memberTexts)
  return `
# ${texts.returnRules}
${texts.returnRule1}
${texts.returnRule2}
${texts.returnRule3}
${texts.returnRule4}
`
}

export const buybackRules = () => {
  const texts = textsFor(memberTexts)
  return `
# ${texts.buybackRules}
${texts.buybackIntro}
${texts.buybackRule1}
${texts.buybackRule2}
${texts.buybackRule3}
${texts.buybackRule4}
${texts.buybackRule5}
${texts.buybackRule6}
`
}

export const hostingRules = () => {
  const texts = textsFor(memberTexts)
  return `
# ${texts.custodyRules}
${texts.custodyIntro}
${texts.custodyRule1}
${texts.custodyRule2}
${texts.custodyRule3}
${texts.custodyRule4}
${texts.custodyRule5}
`
}

export const exhibitionRules = () => {
  const texts = textsFor(memberTexts)
  return `
# ${texts.exhibitionRules}
${texts.exhibitionIntro}
${texts.exhibitionRule1}
${texts.exhibitionRule2}
${texts.exhibitionRule3}
${texts.exhibitionRule4}
`
}

export const insuranceRules = () => {
  const texts = textsFor(memberTexts)
  return `
# ${texts.insuranceRules}
${texts.insuranceIntro}
${texts.insuranceRule1}
${texts.insuranceRule2}
${texts.insuranceRule3}
`
}
