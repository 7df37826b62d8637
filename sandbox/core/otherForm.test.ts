import { afterAll, beforeAll, expect, test } from 'vitest'
import { replyForms } from '../../scripts/forms'
import { inForm } from '../../src/utils/arrived'
import { startSandbox } from '../server'
import { findEndpoint, type Fields } from './endpoints'
import { otherForm } from './otherForm'
import { users } from './users'

const { replies, records } = replyForms()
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
  const told = (data: unknown) => inForm(data, replies[path]!, records)
  const plain = { errno: 0, data: await handler(call) }
  expect(sent(otherForm(path, plain))).not.toEqual(sent(plain))
  expect(told(sent(otherForm(path, plain)))).toEqual(told(sent(plain)))
})
