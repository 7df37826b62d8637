/**
 * Pictures are drawn in processes beside the server's: no bid and no payment waits for one.
 * What was drawn once is kept in the packages' cache, until somebody changes how it is drawn.
 */
import { fork, type ChildProcess } from 'node:child_process'
import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises'
import { availableParallelism } from 'node:os'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { drawArt } from './art'

interface Order {
  id: number
  key: string
  width: number
}

interface Drawn {
  id: number
  picture?: Uint8Array
  failure?: string
}

interface Easel {
  painter: ChildProcess
  waiting: Map<number, { resolve(picture: Buffer): void; reject(error: Error): void }>
}

const file = fileURLToPath(import.meta.url)
const MOST = Math.max(1, Math.min(4, availableParallelism() - 1))
const easels: Easel[] = []
const drawn = new Map<string, Promise<Buffer>>()
let orders = 0

if (process.argv[1] === file) {
  process.on('message', ({ id, key, width }: Order) => {
    const done = (result: Omit<Drawn, 'id'>) => process.send?.({ id, ...result })
    drawArt(key, width).then(
      (picture) => done({ picture }),
      (error: Error) => done({ failure: error.message }),
    )
  })
}

function newEasel(): Easel {
  const painter = fork(file, { serialization: 'advanced' })
  const easel: Easel = { painter, waiting: new Map() }
  painter.on('message', ({ id, picture, failure }: Drawn) => {
    const order = easel.waiting.get(id)
    easel.waiting.delete(id)
    if (picture) order?.resolve(Buffer.from(picture))
    else order?.reject(new Error(failure))
  })
  painter.on('exit', () => {
    easels.splice(easels.indexOf(easel), 1)
    for (const { reject } of easel.waiting.values()) reject(new Error('the painter stopped'))
  })
  painter.unref()
  painter.channel?.unref()
  easels.push(easel)
  return easel
}

function freeEasel(): Easel {
  const least = easels.reduce<Easel | undefined>(
    (best, one) => (best && best.waiting.size <= one.waiting.size ? best : one),
    undefined,
  )
  return least && (!least.waiting.size || easels.length === MOST) ? least : newEasel()
}

const paint = (key: string, width: number) =>
  new Promise<Buffer>((resolve, reject) => {
    const { painter, waiting } = freeEasel()
    waiting.set(++orders, { resolve, reject })
    painter.send({ id: orders, key, width } satisfies Order)
  })

let folder: string | undefined
function store(): string {
  if (folder) return folder
  const sources = join(dirname(file), 'art')
  const hash = createHash('sha1')
  for (const name of readdirSync(sources).sort()) hash.update(readFileSync(join(sources, name)))
  folder = join(dirname(file), '../node_modules/.cache/velmora', hash.digest('hex').slice(0, 12))
  return folder
}

async function drawnOnce(key: string, width: number): Promise<Buffer> {
  const place = join(store(), `${key.replace(/[^\w-]/g, '')}@${width}.jpg`)
  const kept = await readFile(place).catch(() => undefined)
  if (kept) return kept
  const made = await paint(key, width)
  // another server may be writing the same one: it appears whole or not at all
  const draft = `${place}.${process.pid}`
  await mkdir(dirname(place), { recursive: true })
    .then(() => writeFile(draft, made))
    .then(() => rename(draft, place))
    .catch(() => undefined)
  return made
}

export function renderArtwork(key: string, width: number): Promise<Buffer> {
  const name = `${key}@${width}`
  let asked = drawn.get(name)
  if (!asked) {
    asked = drawnOnce(key, width)
    asked.catch(() => drawn.delete(name))
    drawn.set(name, asked)
  }
  return asked
}
