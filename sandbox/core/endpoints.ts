import type { RepliesByPath } from '../../src/utils/apiTable'
import type { User } from './users'

export type JsonObject = Record<string, unknown>

export interface EndpointRequest {
  /** Query parameters and JSON body. */
  input: JsonObject
  /** Values of the `:name` parts of the path, in order. */
  pathParams: string[]
  method: string
  token: string
  user: User | undefined
  /** Base URL of the request, "http://host:port", from which image URLs are created. */
  origin: string
}

export interface SignedInRequest extends EndpointRequest {
  user: User
}

type HandlerResult<Data> = Data | CustomReply | Promise<Data | CustomReply>
type Handler<Data = unknown> = (request: EndpointRequest) => HandlerResult<Data>

/** Makes the compiler check that each handler returns the data that the app declares in `Replies` for the endpoint. */
type DeclaredHandlers = { [Path in keyof RepliesByPath]?: Handler<RepliesByPath[Path]> }
interface EndpointTable extends DeclaredHandlers {
  [path: string]: Handler | undefined
}

interface Endpoint {
  pathSegments: string[]
  handler: Handler
}

const endpoints: Endpoint[] = []
const controls = new Map<string, (input: JsonObject) => unknown>()

/** If a handler returns a `CustomReply`, its `body` is sent as it is. All other values are sent as `data`. */
export class CustomReply {
  constructor(readonly body: unknown) {}
}

export const reject = (errno: number, errmsg: string, otherFields: JsonObject = {}) =>
  new CustomReply({ errno, errmsg, ...otherFields })

/** The `errno` of most rejections. The app shows the user the message that comes with it. */
export const REJECTED = 700

/** For the few endpoints whose replies have fields other than `errno`, `errmsg` and `data`. */
export const createCustomReply = (body: unknown) => new CustomReply(body)

/** Registers handlers by endpoint path, which can contain parameters (`:name`). Handlers return the reply's `data`. */
export function defineEndpoints(handlersByPath: EndpointTable) {
  for (const [path, handler] of Object.entries(handlersByPath))
    if (handler) endpoints.push({ pathSegments: path.split('/'), handler })
  // paths without parameters come first, so that `series/give` is not mistaken for `series/:id`
  const countParams = ({ pathSegments }: Endpoint) =>
    pathSegments.filter((segment) => segment.startsWith(':')).length
  endpoints.sort((a, b) => countParams(a) - countParams(b))
}

export const requireUser =
  <Data>(handler: (request: SignedInRequest) => HandlerResult<Data>): Handler<Exclude<Data, CustomReply>> =>
  (request) =>
    request.user
      ? (handler(request as SignedInRequest) as HandlerResult<Exclude<Data, CustomReply>>)
      : reject(501, '请登录')

/** Registers functions that tests call with POST /sandbox/<name>, to read or change the state of the sandbox. */
export function defineControls(controlsByName: Record<string, (input: JsonObject) => unknown>) {
  for (const [name, control] of Object.entries(controlsByName)) controls.set(name, control)
}

export const findControl = (name: string) => controls.get(name)

export function findEndpoint(
  path: string,
): { handler: Handler; pathParams: string[]; name: string } | undefined {
  const pathSegments = path.replace(/^\//, '').split('/')
  for (const endpoint of endpoints) {
    if (endpoint.pathSegments.length !== pathSegments.length) continue
    if (
      !endpoint.pathSegments.every(
        (segment, index) => segment.startsWith(':') || segment === pathSegments[index],
      )
    )
      continue
    const pathParams = pathSegments
      .filter((_, index) => endpoint.pathSegments[index].startsWith(':'))
      .map(decodeURIComponent)
    return { handler: endpoint.handler, pathParams, name: endpoint.pathSegments.join('/') }
  }
  return undefined
}

export const paginate = <Row>(rows: Row[], input: JsonObject, defaultPageSize = 10) => {
  const pageSize = Math.max(1, Number(input.size ?? input.limit) || defaultPageSize)
  const start = (Math.max(1, Number(input.page) || 1) - 1) * pageSize
  return {
    rows: rows.slice(start, start + pageSize),
    total: rows.length,
    totalPages: Math.ceil(rows.length / pageSize),
  }
}
