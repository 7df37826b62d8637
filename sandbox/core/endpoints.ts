import type { RepliesByPath } from '../../src/utils/apiTable'
import type { User } from './users'

export type Fields = Record<string, unknown>

export interface Call {
  /** Query of a GET, body of the rest. */
  input: Fields
  /** Values in the path, in the order of the colons. */
  values: string[]
  method: string
  token: string
  user: User | undefined
  /** Address under which the app reached the sandbox, for pictures: "http://host:port". */
  origin: string
}

export interface SignedInCall extends Call {
  user: User
}

type Answer<Data> = Data | CustomReply | Promise<Data | CustomReply>
type Handler<Data = unknown> = (call: Call) => Answer<Data>

/** Where a trade of the app has declared a reply, the handler answers with that. */
type Declared = { [Path in keyof RepliesByPath]?: Handler<RepliesByPath[Path]> }
interface Table extends Declared {
  [path: string]: Handler | undefined
}

interface Endpoint {
  parts: string[]
  handler: Handler
}

const endpoints: Endpoint[] = []
const controls = new Map<string, (input: Fields) => unknown>()

/** An answer other than plain success; thrown or returned by a handler. */
export class CustomReply {
  constructor(readonly body: unknown) {}
}

export const reject = (errno: number, errmsg: string, more: Fields = {}) =>
  new CustomReply({ errno, errmsg, ...more })

/** For the few replies that have fields beside `errno`, `errmsg` and `data`. */
export const customReply = (body: unknown) => new CustomReply(body)

/**
 * Serves endpoints of the platform under their paths; ":name" takes a value.
 * A handler returns the `data` of the reply.
 */
export function defineEndpoints(table: Table) {
  for (const [path, handler] of Object.entries(table))
    if (handler) endpoints.push({ parts: path.split('/'), handler })
  // fixed paths go before those that take values
  const openness = ({ parts }: Endpoint) => parts.filter((part) => part.startsWith(':')).length
  endpoints.sort((a, b) => openness(a) - openness(b))
}

export const requireUser =
  <Data>(handler: (call: SignedInCall) => Answer<Data>): Handler<Exclude<Data, CustomReply>> =>
  (call) =>
    call.user ? (handler(call as SignedInCall) as Answer<Exclude<Data, CustomReply>>) : reject(501, '请登录')

/** What a merchant or a test does by hand: POST /sandbox/<name>. */
export function defineControls(table: Record<string, (input: Fields) => unknown>) {
  for (const [name, run] of Object.entries(table)) controls.set(name, run)
}

export const findControl = (name: string) => controls.get(name)

export function findEndpoint(path: string): { handler: Handler; values: string[]; name: string } | undefined {
  const parts = path.replace(/^\//, '').split('/')
  for (const endpoint of endpoints) {
    if (endpoint.parts.length !== parts.length) continue
    if (!endpoint.parts.every((part, i) => part.startsWith(':') || part === parts[i])) continue
    const values = parts.filter((_, i) => endpoint.parts[i].startsWith(':')).map(decodeURIComponent)
    return { handler: endpoint.handler, values, name: endpoint.parts.join('/') }
  }
  return undefined
}

export const paginate = <Row>(rows: Row[], input: Fields, size = 10) => {
  const length = Math.max(1, Number(input.size ?? input.limit) || size)
  const start = (Math.max(1, Number(input.page) || 1) - 1) * length
  return {
    rows: rows.slice(start, start + length),
    total: rows.length,
    totalPages: Math.ceil(rows.length / length),
  }
}
