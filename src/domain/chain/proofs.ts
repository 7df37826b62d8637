import type { blockChainInfo } from '@/lang/blockChainInfo'
import { settings } from '@/settings'
import { certificatePicture } from './history'
import type { Certificates, ChainArtInfo } from './records'

type Lang = (typeof blockChainInfo)['zh']

/** One of the things that are on record about a piece. */
export interface Proof {
  title: string
  text?: string
  pictures?: string[]
  /** The pictures stand for papers that are not shown, and do not open. */
  sealed?: boolean
  /** The paper is still to come. */
  missing?: boolean
}

/** Specimens of papers that the piece has and nobody may see. */
export const specimen = (file: string) => `${settings.media}/chain/${file}`

type Papers = { src: string }[] | null | undefined
const all = (papers: Papers) => (papers ?? []).map(({ src }) => src)
const first = (papers: Papers, file: string) => [papers?.[0]?.src ?? specimen(file)]

/** The six steps of a registration. An empty statement of ownership is shown by its specimen where `stated`. */
export function registration(
  { traceability_cert, certificateInfo, book }: ChainArtInfo,
  texts: Lang,
  stated: boolean,
): Proof[] {
  const papers = traceability_cert?.Other
  const statement = (stated ? book || null : book) ?? specimen('sifa.png')
  return [
    { title: texts.Machine, text: '藏家登记表已上传，授权查询' },
    {
      title: texts.Expert,
      text: '鉴定数据已上传，授权查询',
      pictures: papers ? first(papers.jdzs, 'jiqi.png') : [],
    },
    {
      title: texts.certification,
      text: '评估数据已上传，授权查询',
      pictures: papers ? first(papers.pgzs, 'zhuanjia.png') : [],
    },
    { title: texts.antifake, pictures: [statement] },
    { title: '痕迹防伪', text: '委托合同和鉴定评估证书已完成防伪处理' },
    { title: texts.traceability, pictures: [certificatePicture(certificateInfo)] },
  ]
}

const shown = (title: string, papers: Papers, file: string): Proof =>
  papers ? { title, pictures: all(papers) } : { title, pictures: [specimen(file)], sealed: true }

const ours = (title: string, papers: Papers): Proof => ({
  title,
  pictures: all(papers),
  missing: !papers?.length,
})
const others = (title: string, papers: Papers): Proof => ({ title, pictures: all(papers), missing: !papers })

/** Whose the piece is, that it is genuine, and what it is worth. */
export const ownership = ({ Ownership }: Certificates, texts: Lang): Proof[] => [
  shown(texts.identification, Ownership?.owner_proof, 'qrkat8lyfw866eslsnx8.jpg'),
  shown(texts.Possession, Ownership?.proof, 'eulp7huukpedj8kkutna.jpg'),
]
export const truth = ({ Other, Truth }: Certificates, texts: Lang): Proof[] => [
  ours(texts.certificate, Other?.jdzs),
  others(texts.OtherCertificates, Truth?.other_cert),
]
export const worth = ({ Other, ConfirmPrice }: Certificates, texts: Lang): Proof[] => [
  ours(texts.Appraisalcertificate, Other?.pgzs),
  others(texts.otherAppraisal, ConfirmPrice?.other_cert),
]
