import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { getReplySchema } from '../../scripts/replySchema'
import { coerceToType } from '@/utils/normalize'
import { SocketMessageType } from '@/utils/socketMessages'
import { startSandbox } from '../server'
import { findEndpoint, type JsonObject } from './endpoints'
import { keepDeclaredFields } from './declaredFields'
import { toAlternativeFormat } from './alternativeFormat'
import { users } from './users'

const schema = getReplySchema()
const { replies: replyTypes, messages: messageTypes, records: recordTypes } = schema
let server: Awaited<ReturnType<typeof startSandbox>>
beforeAll(async () => void (server = await startSandbox(0)))
afterAll(() => server.close())

test.each<[endpoint: string, input?: JsonObject]>([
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
])(
  'the app reads the same data from %s in both formats that the server may use',
  async (path, input = {}) => {
    const { handler, pathParams } = findEndpoint(path)!
    const request = { input, pathParams, method: 'GET', token: '', user: users.value[0], origin: '' }
    const parseTransmittedData = (reply: object) => JSON.parse(JSON.stringify(reply)).data
    const normalize = (data: unknown) => coerceToType(data, replyTypes[path]!, recordTypes)
    const defaultReply = keepDeclaredFields(path, { errno: 0, data: await handler(request) })
    const alternativeReply = toAlternativeFormat(path, defaultReply, schema)
    expect(parseTransmittedData(alternativeReply)).not.toEqual(parseTransmittedData(defaultReply))
    expect(normalize(parseTransmittedData(alternativeReply))).toEqual(
      normalize(parseTransmittedData(defaultReply)),
    )
  },
)

/** Subscribes to the bids on a lot. Resolves with the first two messages: the last bid and the list of all bids. */
const enterLotRoom = (id: number) =>
  new Promise<{ type: number; data: unknown }[]>((resolve) => {
    const messages: { type: number; data: unknown }[] = []
    const socket = new WebSocket(`ws://127.0.0.1:${server.port}/tamricwx/wx/auction/`)
    socket.on('open', () => socket.send(JSON.stringify({ type: SocketMessageType.enter, data: id })))
    socket.on('message', (text) => {
      messages.push(JSON.parse(String(text)))
      if (messages.length < 2) return
      socket.close()
      resolve(messages)
    })
  })

test('the app reads the same bids in both WebSocket formats that the server may use', async () => {
  const defaultMessages = await enterLotRoom(10182)
  vi.stubEnv('REPLY_FORMAT', 'alternative')
  const alternativeMessages = await enterLotRoom(10182)
  vi.unstubAllEnvs()
  expect(alternativeMessages).not.toEqual(defaultMessages)
  expect(
    alternativeMessages.map(({ type, data }) => coerceToType(data, messageTypes[type]!, recordTypes)),
  ).toEqual(defaultMessages.map(({ data }) => data))
})
