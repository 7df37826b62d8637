import type { IncomingMessage, ServerResponse } from 'node:http'
import { setTimeout as wait } from 'node:timers/promises'
import { defineControls, findEndpoint, CustomReply, type Fields } from './endpoints'
import { fieldsOf, originOf, send, sendJson } from './http'
import { replySchema, keepDeclaredFields } from './declaredFields'
import { toAlternativeFormat } from './alternativeFormat'
import { userOf } from './users'
import { createState } from './state'

interface Disturbance {
  /** Endpoint path with its colons, such as "goods/detail"; absent: any. */
  endpoint?: string
  delay?: number
  errno?: number
  errmsg?: string
  status?: number
  /** Answers a web page in place of JSON. */
  html?: boolean
  /** Closes the connection without a word: before the call is handled … */
  drop?: boolean
  /** … or after it, so that only the reply is lost. */
  lose?: boolean
  /** How many replies; absent: one. */
  times?: number
}

const disturbances = createState((): Disturbance[] => [])
const delayed = new Set<IncomingMessage>()
const calls = createState((): { endpoint: string; input: Fields }[] => [])
const effects = createState((): { endpoint: string; method?: string }[] => [])

defineControls({
  /** Delays, refuses or spoils coming replies. */
  disturb: (input) => void disturbances.value.push({ times: 1, ...input }),
  calm: () => void (disturbances.value = []),
  /** Ends the calls that are still delayed, as a server does that starts anew. */
  hangUp() {
    for (const request of delayed) request.socket.destroy()
  },
  /** Calls since the last question, oldest first. */
  calls: () => calls.value.splice(0),
  /** Calls that were not refused, since the start. */
  effects: () => effects.value,
})

function disturbanceOf(endpoint: string): Disturbance | undefined {
  const found = disturbances.value.find((one) => !one.endpoint || one.endpoint === endpoint)
  if (found?.times && --found.times === 0)
    disturbances.value = disturbances.value.filter((one) => one !== found)
  return found
}

export async function serveRestApi(
  request: IncomingMessage,
  response: ServerResponse,
  url: URL,
  path: string,
) {
  const endpoint = findEndpoint(path)
  if (!endpoint) {
    console.error(`sandbox: no endpoint ${request.method} ${path}`)
    return sendJson(response, { errno: 404, errmsg: `no endpoint ${path}` }, 404)
  }
  const input = await fieldsOf(request, url)
  if (endpoint.name !== 'tracking')
    calls.value = [...calls.value.slice(-999), { endpoint: endpoint.name, input }]

  const disturbance = disturbanceOf(endpoint.name)
  if (disturbance?.delay) {
    delayed.add(request)
    await wait(disturbance.delay)
    delayed.delete(request)
  }
  if (disturbance?.drop) return request.socket.destroy()
  if (disturbance?.html) return send(response, 200, 'text/html', '<html><body>502 Bad Gateway</body></html>')
  if (disturbance?.status) return sendJson(response, {}, disturbance.status)
  if (disturbance?.errno !== undefined) {
    return sendJson(response, { errno: disturbance.errno, errmsg: disturbance.errmsg ?? '系统繁忙' })
  }

  const token = String(request.headers['x-qvr-token'] ?? '')
  const result = await endpoint.handler({
    input,
    values: endpoint.values,
    method: request.method ?? 'GET',
    token,
    user: userOf(token),
    origin: originOf(request),
  })
  if (!(result instanceof CustomReply) || (result.body as { errno?: number }).errno === 0)
    effects.value.push({ endpoint: endpoint.name, method: request.method })
  if (disturbance?.lose) return request.socket.destroy()
  if (Buffer.isBuffer(result)) return send(response, 200, 'image/png', result)
  const reply = (
    result instanceof CustomReply ? result.body : { errno: 0, errmsg: '成功', data: result }
  ) as Fields
  // the live player is not the platform's
  if (endpoint.name.startsWith('livePlayer/')) return sendJson(response, reply)
  const told = keepDeclaredFields(endpoint.name, reply)
  // tests that ask by themselves come from no page
  const isOther = process.env.REPLIES === 'other' && request.headers.referer
  sendJson(response, isOther ? toAlternativeFormat(endpoint.name, told, replySchema) : told)
}
