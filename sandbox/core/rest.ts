import type { IncomingMessage, ServerResponse } from 'node:http'
import { setTimeout as wait } from 'node:timers/promises'
import { defineControls, findEndpoint, CustomReply, type JsonObject } from './endpoints'
import { readInput, getOrigin, send, sendJson } from './http'
import { replySchema, keepDeclaredFields } from './declaredFields'
import { toAlternativeFormat } from './alternativeFormat'
import { findUserByToken } from './users'
import { createState } from './state'

interface InjectedFault {
  /** Path of the affected endpoint, such as "goods/detail". If missing, the next request to any endpoint is affected. */
  endpoint?: string
  /** Milliseconds to wait before the request is handled. */
  delay?: number
  /** Rejects the request with this error code. */
  errno?: number
  errmsg?: string
  /** Replies with this HTTP status. */
  status?: number
  /** Replies with an HTML page instead of JSON. */
  html?: boolean
  /** Closes the connection without handling the request. */
  dropRequest?: boolean
  /** Handles the request, then closes the connection without replying. */
  dropReply?: boolean
  /** How many requests are affected. Default: 1. */
  times?: number
}

const injectedFaults = createState((): InjectedFault[] => [])
const delayedRequests = new Set<IncomingMessage>()
const recentRequests = createState((): { endpoint: string; input: JsonObject }[] => [])
const successfulRequests = createState((): { endpoint: string; method?: string }[] => [])

defineControls({
  /** Makes the next requests fail or respond slowly; see `InjectedFault`. */
  injectFault: (input) => void injectedFaults.value.push({ times: 1, ...input }),
  clearFaults: () => void (injectedFaults.value = []),
  /** Closes the connections of all delayed requests, like a server restart. */
  dropDelayedRequests() {
    for (const request of delayedRequests) request.socket.destroy()
  },
  /** Returns the requests since the last call of this control, but at most the latest 1000, oldest first. */
  takeRequests: () => recentRequests.value.splice(0),
  /** Returns all requests that the server has accepted since the last reset, even if their replies were lost. */
  listSuccessfulRequests: () => successfulRequests.value,
})

function takeFaultFor(endpoint: string): InjectedFault | undefined {
  const fault = injectedFaults.value.find((fault) => !fault.endpoint || fault.endpoint === endpoint)
  if (fault?.times && --fault.times === 0)
    injectedFaults.value = injectedFaults.value.filter((otherFault) => otherFault !== fault)
  return fault
}

export async function serveRestApi(
  request: IncomingMessage,
  response: ServerResponse,
  url: URL,
  path: string,
) {
  const endpoint = findEndpoint(path)
  if (!endpoint) {
    console.error(`sandbox: unknown endpoint ${request.method} ${path}`)
    return sendJson(response, { errno: 404, errmsg: `unknown endpoint ${path}` }, 404)
  }
  const input = await readInput(request, url)
  if (endpoint.name !== 'tracking')
    recentRequests.value = [...recentRequests.value.slice(-999), { endpoint: endpoint.name, input }]

  const fault = takeFaultFor(endpoint.name)
  if (fault?.delay) {
    delayedRequests.add(request)
    await wait(fault.delay)
    delayedRequests.delete(request)
  }
  if (fault?.dropRequest) return request.socket.destroy()
  if (fault?.html) return send(response, 200, 'text/html', '<html><body>502 Bad Gateway</body></html>')
  if (fault?.status) return sendJson(response, {}, fault.status)
  if (fault?.errno !== undefined) {
    return sendJson(response, { errno: fault.errno, errmsg: fault.errmsg ?? '系统繁忙' })
  }

  const token = String(request.headers['x-qvr-token'] ?? '')
  const result = await endpoint.handler({
    input,
    pathParams: endpoint.pathParams,
    method: request.method ?? 'GET',
    token,
    user: findUserByToken(token),
    origin: getOrigin(request),
  })
  if (!(result instanceof CustomReply) || (result.body as { errno?: number }).errno === 0)
    successfulRequests.value.push({ endpoint: endpoint.name, method: request.method })
  if (fault?.dropReply) return request.socket.destroy()
  if (Buffer.isBuffer(result)) return send(response, 200, 'image/png', result)
  const reply = (
    result instanceof CustomReply ? result.body : { errno: 0, errmsg: '成功', data: result }
  ) as JsonObject
  // sends all fields, because the app declares no types for WeChat's live player, which is an external service
  if (endpoint.name.startsWith('livePlayer/')) return sendJson(response, reply)
  const declaredReply = keepDeclaredFields(endpoint.name, reply)
  // only the app sends a referer; requests without one come from test code, which expects the default format
  const usesAlternativeFormat = process.env.REPLY_FORMAT === 'alternative' && request.headers.referer
  sendJson(
    response,
    usesAlternativeFormat ? toAlternativeFormat(endpoint.name, declaredReply, replySchema) : declaredReply,
  )
}
