/**
 * Renders artwork images in child processes, so that requests such as bids and payments are not delayed.
 * Images are cached in `node_modules/.cache` until the rendering code changes.
 */
import { fork, type ChildProcess } from 'node:child_process'
import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises'
import { availableParallelism } from 'node:os'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { drawArt } from './art'

interface RenderJob {
  id: number
  artKey: string
  width: number
  /** File in which the image is cached. */
  cacheFile: string
}

interface RenderResult {
  id: number
  image?: Uint8Array
  error?: string
}

interface ImageWorker {
  childProcess: ChildProcess
  pendingJobs: Map<number, { resolve(image: Buffer): void; reject(error: Error): void }>
}

const scriptFile = fileURLToPath(import.meta.url)
/** Tests get one worker per sandbox, because the small images in tests take less time than starting more workers. */
const MAX_WORKERS = process.env.MAX_IMAGE_WIDTH ? 1 : Math.max(1, Math.min(4, availableParallelism() - 1))
const workers: ImageWorker[] = []
const imagesByName = new Map<string, Promise<Buffer>>()
let lastJobId = 0

if (process.argv[1] === scriptFile) {
  let previousJob = Promise.resolve()
  process.on('message', ({ id, artKey, width, cacheFile }: RenderJob) => {
    const sendResult = (result: Omit<RenderResult, 'id'>) => void process.send?.({ id, ...result })
    // render one image at a time, because another sandbox may render the next one in the meantime
    previousJob = previousJob
      .then(() => renderToCache(artKey, width, cacheFile))
      .then(
        (image) => sendResult({ image }),
        (error: Error) => sendResult({ error: error.message }),
      )
  })
}

const readCachedImage = (cacheFile: string) => readFile(cacheFile).catch(() => undefined)

async function renderToCache(artKey: string, width: number, cacheFile: string): Promise<Buffer> {
  // another sandbox may have rendered the image while this job was waiting
  const cachedImage = await readCachedImage(cacheFile)
  if (cachedImage) return cachedImage
  const image = await drawArt(artKey, width)
  // another sandbox may write the same file, so write a temporary file and rename it when it is complete
  const temporaryFile = `${cacheFile}.${process.pid}`
  await mkdir(dirname(cacheFile), { recursive: true })
    .then(() => writeFile(temporaryFile, image))
    .then(() => rename(temporaryFile, cacheFile))
    .catch(() => undefined)
  return image
}

function startWorker(): ImageWorker {
  const childProcess = fork(scriptFile, { serialization: 'advanced' })
  const worker: ImageWorker = { childProcess, pendingJobs: new Map() }
  childProcess.on('message', ({ id, image, error }: RenderResult) => {
    const job = worker.pendingJobs.get(id)
    worker.pendingJobs.delete(id)
    if (image) job?.resolve(Buffer.from(image))
    else job?.reject(new Error(error))
  })
  childProcess.on('exit', () => {
    workers.splice(workers.indexOf(worker), 1)
    for (const { reject } of worker.pendingJobs.values()) reject(new Error('the image worker exited'))
  })
  childProcess.unref()
  childProcess.channel?.unref()
  workers.push(worker)
  return worker
}

function pickWorker(): ImageWorker {
  const [leastBusyWorker] = [...workers].sort((a, b) => a.pendingJobs.size - b.pendingJobs.size)
  const canReuseWorker =
    leastBusyWorker && (!leastBusyWorker.pendingJobs.size || workers.length === MAX_WORKERS)
  return canReuseWorker ? leastBusyWorker : startWorker()
}

const renderInWorker = (artKey: string, width: number, cacheFile: string) =>
  new Promise<Buffer>((resolve, reject) => {
    const { childProcess, pendingJobs } = pickWorker()
    pendingJobs.set(++lastJobId, { resolve, reject })
    childProcess.send({ id: lastJobId, artKey, width, cacheFile } satisfies RenderJob)
  })

let cacheFolder: string | undefined
function getCacheFolder(): string {
  if (cacheFolder) return cacheFolder
  const artFolder = join(dirname(scriptFile), 'art')
  const hash = createHash('sha1')
  for (const sourceFile of readdirSync(artFolder).sort())
    hash.update(readFileSync(join(artFolder, sourceFile)))
  cacheFolder = join(dirname(scriptFile), '../node_modules/.cache/velmora', hash.digest('hex').slice(0, 12))
  return cacheFolder
}

async function renderCached(artKey: string, width: number): Promise<Buffer> {
  const cacheFile = join(getCacheFolder(), `${artKey.replace(/[^\w-]/g, '')}@${width}.jpg`)
  return (await readCachedImage(cacheFile)) ?? renderInWorker(artKey, width, cacheFile)
}

export function renderArtwork(artKey: string, width: number): Promise<Buffer> {
  const imageName = `${artKey}@${width}`
  let image = imagesByName.get(imageName)
  if (!image) {
    image = renderCached(artKey, width)
    image.catch(() => imagesByName.delete(imageName))
    imagesByName.set(imageName, image)
  }
  return image
}
