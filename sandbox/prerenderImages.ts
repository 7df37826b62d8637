/** Fills the image cache for the first pages while the app is being built, so that they load at once. */
import { startSandbox } from './server'

const THUMBNAIL_QUERY = '?x-oss-process=style/m-size'
const bannersPath = (position: string, platform: number) =>
  `ad/list?position=${position}&platform=${platform}`
const requests: [endpoint: string, size: string][] = [
  [bannersPath('首页Banner', 5), THUMBNAIL_QUERY],
  [bannersPath('首页推广1', 5), ''],
  [bannersPath('直播', 1), ''],
  ['live/getLiveInfo?categoryId=999&start=1&limit=100', ''],
  [bannersPath('首页Banner', 0), ''],
  ['catalog/index?platform=0', THUMBNAIL_QUERY],
  [bannersPath('首页Banner', 4), ''],
  ['catalog/channel?platform=4', THUMBNAIL_QUERY],
]

const { port } = await startSandbox(0)
const fetchText = async (path: string) => (await fetch(`http://localhost:${port}${path}`)).text()
for (const [endpoint, imageQuery] of requests) {
  const reply = await fetchText(`/tamricwx/wx/${endpoint}`)
  const imagePaths = new Set(reply.match(/\/art\/[\w-]+\.jpg/g))
  await Promise.all([...imagePaths].map((imagePath) => fetchText(imagePath + imageQuery)))
}
process.exit()
