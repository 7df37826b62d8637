import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { readReplySchema } from '../../scripts/replySchema'
import { coerceToType } from '@/utils/normalize'
import { SocketMessageType } from '@/utils/socketMessages'
import { startSandbox } from '../server'
import { findEndpoint, type Fields } from './endpoints'
import { keepDeclaredFields } from './declaredFields'
import { toAlternativeFormat } from './alternativeFormat'
import { users } from './users'

const forms = readReplySchema()
const { replies, frames, records } = forms
let server: Awaited<ReturnType<typeof startSandbox>>
beforeAll(async () => void (server = await startSandbox(0)))
afterAll(() => server.close())

test.each<[endpoint: string, input?: Fields]>([
  ['address/list'],
  ['cart/index'],
  ['cart/checked', { productIds: [], isChecked: 1 }],
  ['goods/detail', { id: 10036 }],
  ['goods/getMyCollection'],
  ['live/getLiveInfo'],
  ['message/count'],
  ['order/list'],
  ['public/infolist'],
  ['series/works/sell'],
  ['take/detail', { id: 301 }],
  ['user/index'],
  ['userCredit/getUserCredit'],
])('%s means the same in either form', async (path, input = {}) => {
  const { handler, values } = findEndpoint(path)!
  const call = { input, values, method: 'GET', token: '', user: users.value[0], origin: '' }
  const sent = (reply: object) => JSON.parse(JSON.stringify(reply)).data
  const told = (data: unknown) => coerceToType(data, replies[path]!, records)
  const plain = keepDeclaredFields(path, { errno: 0, data: await handler(call) })
  expect(sent(toAlternativeFormat(path, plain, forms))).not.toEqual(sent(plain))
  expect(told(sent(toAlternativeFormat(path, plain, forms)))).toEqual(told(sent(plain)))
})

/** What the room of a lot tells who enters: the last bid, and all. */
const roomOf = (id: number) =>
  new Promise<{ type: number; data: unknown }[]>((resolve) => {
    const heard: { type: number; data: unknown }[] = []
    const socket = new WebSocket(`ws://127.0.0.1:${server.port}/tamricwx/wx/auction/`)
    socket.on('open', () => socket.send(JSON.stringify({ type: SocketMessageType.enter, data: id })))
    socket.on('message', (text) => {
      heard.push(JSON.parse(String(text)))
      if (heard.length < 2) return
      socket.close()
      resolve(heard)
    })
  })

test('so does what the socket brings', async () => {
  const plain = await roomOf(10182)
  vi.stubEnv('REPLIES', 'other')
  const other = await roomOf(10182)
  vi.unstubAllEnvs()
  expect(other).not.toEqual(plain)
  expect(other.map(({ type, data }) => coerceToType(data, frames[type]!, records))).toEqual(
    plain.map(({ data }) => data),
  )
})
