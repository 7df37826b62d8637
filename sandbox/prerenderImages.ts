/** Runs while the app is being built, and renders the images of the home pages and live rooms, so that they load quickly. */
import { startSandbox } from './server'

const THUMBNAIL_QUERY = '?x-oss-process=style/m-size'
const createBannersPath = (position: string, platform: number) =>
  `ad/list?position=${position}&platform=${platform}`
const requests: [endpoint: string, imageQuery: string][] = [
  [createBannersPath('首页Banner', 5), THUMBNAIL_QUERY],
  [createBannersPath('首页推广1', 5), ''],
  [createBannersPath('直播', 1), ''],
  ['live/getLiveInfo?categoryId=999&start=1&limit=100', ''],
  [createBannersPath('首页Banner', 0), ''],
  ['catalog/index?platform=0', THUMBNAIL_QUERY],
  [createBannersPath('首页Banner', 4), ''],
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
