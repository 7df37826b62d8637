import type { communityTexts } from '@/lang/communityTexts'
import { settings } from '@/settings'
import { extractCertificateUrl } from './timelines'
import type { Certificates, ChainArtInfo } from './records'

type ChainTexts = (typeof communityTexts)['zh']

export interface Proof {
  title: string
  text?: string
  pictures?: string[]
  /** Whether the pictures are specimens of confidential documents. A tap does not enlarge specimens. */
  isSpecimen?: boolean
  /** Shows a note that there is no public certificate. */
  isMissing?: boolean
}

/** Returns the URL of a specimen, which is displayed in place of a confidential document. */
export const getSpecimenUrl = (file: string) => `${settings.mediaUrl}/chain/${file}`

type DocumentPictures = { src: string }[] | null | undefined
const getUrls = (documents: DocumentPictures) => (documents ?? []).map(({ src }) => src)
const getFirstUrlOrSpecimen = (documents: DocumentPictures, specimenFile: string) => [
  documents?.[0]?.src ?? getSpecimenUrl(specimenFile),
]

/**
 * Returns the six steps of registering a product on the blockchain. If the ownership statement is missing, a specimen
 * is shown instead. With `replacesEmptyStatement`, an empty URL counts as missing, too.
 */
export function getRegistrationSteps(
  { traceability_cert: documents, certificateInfo: certificateHtml, book: ownershipStatement }: ChainArtInfo,
  texts: ChainTexts,
  replacesEmptyStatement: boolean,
): Proof[] {
  const certificates = documents?.Other
  const statementUrl =
    (replacesEmptyStatement ? ownershipStatement || null : ownershipStatement) ?? getSpecimenUrl('sifa.png')
  return [
    { title: texts.registration, text: '藏家登记表已上传，授权查询' },
    {
      title: texts.appraisalCertificate,
      text: '鉴定数据已上传，授权查询',
      pictures: certificates ? getFirstUrlOrSpecimen(certificates.jdzs, 'jiqi.png') : [],
    },
    {
      title: texts.expertReview,
      text: '评估数据已上传，授权查询',
      pictures: certificates ? getFirstUrlOrSpecimen(certificates.pgzs, 'zhuanjia.png') : [],
    },
    { title: texts.ownershipStatement, pictures: [statementUrl] },
    { title: '痕迹防伪', text: '委托合同和鉴定评估证书已完成防伪处理' },
    { title: texts.traceability, pictures: [extractCertificateUrl(certificateHtml)] },
  ]
}

const createConfidentialProof = (title: string, documents: DocumentPictures, specimenFile: string): Proof =>
  documents
    ? { title, pictures: getUrls(documents) }
    : { title, pictures: [getSpecimenUrl(specimenFile)], isSpecimen: true }

const createPublicProof = (title: string, documents: DocumentPictures): Proof => ({
  title,
  pictures: getUrls(documents),
  isMissing: !documents?.length,
})

export const getOwnershipProofs = ({ Ownership }: Certificates, texts: ChainTexts): Proof[] => [
  createConfidentialProof(texts.ownerIdentity, Ownership?.owner_proof, 'qrkat8lyfw866eslsnx8.jpg'),
  createConfidentialProof(texts.proofOfPossession, Ownership?.proof, 'eulp7huukpedj8kkutna.jpg'),
]
export const getAuthenticityProofs = ({ Other, Truth }: Certificates, texts: ChainTexts): Proof[] => [
  createPublicProof(texts.velmoraCertificate, Other?.jdzs),
  createPublicProof(texts.otherCertificates, Truth?.other_cert),
]
export const getValuationProofs = ({ Other, ConfirmPrice }: Certificates, texts: ChainTexts): Proof[] => [
  createPublicProof(texts.velmoraValuation, Other?.pgzs),
  createPublicProof(texts.otherValuations, ConfirmPrice?.other_cert),
]
