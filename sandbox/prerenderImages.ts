/** Draws what the first pages show while the app is still being built: it is kept, and then nobody waits for it. */
import { startSandbox } from './server'

const SMALL = '?x-oss-process=style/m-size'
const banners = (position: string, platform: number) => `ad/list?position=${position}&platform=${platform}`
const pages: [endpoint: string, size: string][] = [
  [banners('首页Banner', 5), SMALL],
  [banners('首页推广1', 5), ''],
  [banners('直播', 1), ''],
  ['live/getLiveInfo?categoryId=999&start=1&limit=100', ''],
  [banners('首页Banner', 0), ''],
  ['catalog/index?platform=0', SMALL],
  [banners('首页Banner', 4), ''],
  ['catalog/channel?platform=4', SMALL],
]

const { port } = await startSandbox(0)
const ask = async (path: string) => (await fetch(`http://localhost:${port}${path}`)).text()
for (const [endpoint, size] of pages) {
  const reply = await ask(`/tamricwx/wx/${endpoint}`)
  const pictures = new Set(reply.match(/\/art\/[\w-]+\.jpg/g))
  await Promise.all([...pictures].map((picture) => ask(picture + size)))
}
process.exit()
