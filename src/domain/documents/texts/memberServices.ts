import { textsFor } from '@/app/language'
import { navInfo } from '@/lang/navInfo'

export const returnRules = () => {
  const texts = textsFor(navInfo)
  return `
# ${texts.ReturnRule}
${texts.ReturnRule1}
${texts.ReturnRule2}
${texts.ReturnRule3}
${texts.ReturnRule5}
`
}

export const buybackRules = () => {
  const texts = textsFor(navInfo)
  return `
# ${texts.buybackRule}
${texts.Platformbuyback}
${texts.buybackRule1}
${texts.buybackRule2}
${texts.buybackRule3}
${texts.buybackRule4}
${texts.buybackRule5}
${texts.buybackRule6}
`
}

export const hostingRules = () => {
  const texts = textsFor(navInfo)
  return `
# ${texts.HostingRule}
${texts.hostingService}
${texts.HostingRule1}
${texts.HostingRule2}
${texts.HostingRule3}
${texts.HostingRule4}
${texts.HostingRule5}
`
}

export const exhibitionRules = () => {
  const texts = textsFor(navInfo)
  return `
# ${texts.ExhibitionRule}
${texts.SalesService}
${texts.ExhibitionRule1}
${texts.ExhibitionRule2}
${texts.ExhibitionRule3}
${texts.ExhibitionRule5}
`
}

export const insuranceRules = () => {
  const texts = textsFor(navInfo)
  return `
# ${texts.Insurancerules}
${texts.tenet}
${texts.tenet1}
${texts.tenet2}
${texts.tenet3}
`
}
