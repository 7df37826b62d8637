/** Pictures are drawn in processes beside the server's: no bid and no payment waits for one. */
import { fork, type ChildProcess } from 'node:child_process'
import { availableParallelism } from 'node:os'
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

export function picture(key: string, width: number): Promise<Buffer> {
  const name = `${key}@${width}`
  const held = drawn.get(name)
  if (held) return held
  const asked = new Promise<Buffer>((resolve, reject) => {
    const { painter, waiting } = freeEasel()
    waiting.set(++orders, { resolve, reject })
    painter.send({ id: orders, key, width } satisfies Order)
  })
  asked.catch(() => drawn.delete(name))
  drawn.set(name, asked)
  return asked
}
