import type { ServerResponse } from 'node:http'
import { send } from './core/http'
import { findCertificatePath } from './features/chain'
import { findProduct } from './features/products'

interface ExternalPage {
  title: string
  imageKey: string
  text: string
}

/** Placeholders for external websites, such as those of partners and of customer service, by the name in their URL. */
const placeholderPages: Record<string, ExternalPage> = {
  about: {
    title: 'Velmora',
    imageKey: 'ink-3',
    text: '与藏家一起，看见每一件作品的来处。这里是 Velmora 的公开主页。',
  },
  certificate: {
    title: '链上艺术品证书',
    imageKey: 'calligraphy-5',
    text: '本证书由本机演示环境签发。作品信息、持有人与流转记录已写入联盟链，任何人都可以凭编号查验。',
  },
  unknownCertificate: {
    title: '没有找到证书',
    imageKey: 'calligraphy-5',
    text: '链上没有这个编号的记录，请核对后再试。',
  },
  collectible: {
    title: '数字藏品证书',
    imageKey: 'calligraphy-5',
    text: '输入密钥后，正式页面会显示持有人的私人签名，本机演示环境以此页代替。',
  },
  space: {
    title: '3D 空间',
    imageKey: 'ink-5',
    text: '作品挂进展厅，可以走近看。展厅由合作伙伴提供，本机演示环境以此页代替。',
  },
  ar: {
    title: 'AR 展示',
    imageKey: 'oil-4',
    text: '把作品放进自己的房间里看。画面由合作伙伴提供，本机演示环境以此页代替。',
  },
  corvane: {
    title: '合作伙伴',
    imageKey: 'oil-2',
    text: '合作伙伴的页面由对方提供，本机演示环境以此页代替。',
  },
  tessolin: {
    title: '合作伙伴',
    imageKey: 'bronze-2',
    text: '合作伙伴的页面由对方提供，本机演示环境以此页代替。',
  },
  voz: {
    title: '商学院',
    imageKey: 'porcelain-6',
    text: '合作伙伴的页面由对方提供，本机演示环境以此页代替。',
  },
  service: {
    title: '在线客服',
    imageKey: 'ink-9',
    text: '客服工作时间为每日 9:00 至 18:00。本机演示环境没有真人应答。',
  },
}

export function serveExternalPage(response: ServerResponse, name: string, query: URLSearchParams) {
  const certificate = name === 'certificate' && findCertificatePath(query.get('id'))
  const page = placeholderPages[name === 'certificate' && !certificate ? 'unknownCertificate' : name]
  if (!page) return send(response, 404, 'text/plain', 'not found')
  const imageKey = findProduct(query.get('goods'))?.artwork.imageKey ?? page.imageKey
  const imagePath = certificate || `/art/${imageKey}.jpg?x-oss-process=style/m-size`
  send(
    response,
    200,
    'text/html; charset=utf-8',
    `<!doctype html>
<html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1">
<title>${page.title}</title>
<style>
  body { margin: 0; background: #faf8f5; color: #2b2622; font: 16px/1.8 "Noto Serif CJK SC", "Songti SC", serif }
  img { display: block; width: 100%; aspect-ratio: 1 }
  img[src*='/papers/'] { aspect-ratio: auto }
  main { padding: 24px }
  h1 { margin: 0 0 12px; font-size: 22px; font-weight: 600 }
</style>
<img src="${imagePath}" alt="">
<main><h1>${page.title}</h1><p>${page.text}</p></main></html>`,
  )
}
