import { texts } from '@/app/language'
import { navInfo } from '@/lang/navInfo'

export const returnRules = () => {
  const lang = texts(navInfo)
  return `
# ${lang.ReturnRule}
${lang.ReturnRule1}
${lang.ReturnRule2}
${lang.ReturnRule3}
${lang.ReturnRule5}
`
}

export const buybackRules = () => {
  const lang = texts(navInfo)
  return `
# ${lang.buybackRule}
${lang.Platformbuyback}
${lang.buybackRule1}
${lang.buybackRule2}
${lang.buybackRule3}
${lang.buybackRule4}
${lang.buybackRule5}
${lang.buybackRule6}
`
}

export const hostingRules = () => {
  const lang = texts(navInfo)
  return `
# ${lang.HostingRule}
${lang.hostingService}
${lang.HostingRule1}
${lang.HostingRule2}
${lang.HostingRule3}
${lang.HostingRule4}
${lang.HostingRule5}
`
}

export const exhibitionRules = () => {
  const lang = texts(navInfo)
  return `
# ${lang.ExhibitionRule}
${lang.SalesService}
${lang.ExhibitionRule1}
${lang.ExhibitionRule2}
${lang.ExhibitionRule3}
${lang.ExhibitionRule5}
`
}

export const insuranceRules = () => {
  const lang = texts(navInfo)
  return `
# ${lang.Insurancerules}
${lang.tenet}
${lang.tenet1}
${lang.tenet2}
${lang.tenet3}
`
}
