import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Fields } from './endpoints'
import { now } from './world'

export async function readBody(request: IncomingMessage): Promise<Buffer> {
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk as Buffer)
  return Buffer.concat(chunks)
}

/** The address under which the app reached the sandbox: "http://host:port". */
export const originOf = ({ headers }: IncomingMessage) =>
  `http://${headers['x-forwarded-host'] ?? headers.host}`

/** Query and JSON body of a call together. */
export async function fieldsOf(request: IncomingMessage, { searchParams }: URL): Promise<Fields> {
  const body = String(await readBody(request))
  return { ...Object.fromEntries(searchParams), ...(body && (JSON.parse(body) as Fields)) }
}

export function send(
  response: ServerResponse,
  status: number,
  type: string,
  body: string | Buffer,
  cache = false,
) {
  response.writeHead(status, {
    Date: new Date(now()).toUTCString(),
    'Content-Type': type,
    'Content-Length': Buffer.byteLength(body),
    'Access-Control-Allow-Origin': '*',
    'Cache-Control': cache ? 'public, max-age=86400' : 'no-store',
  })
  response.end(body)
}

export const sendJson = (response: ServerResponse, body: unknown, status = 200) =>
  send(response, status, 'application/json; charset=utf-8', JSON.stringify(body))

/** The first file of a multipart form. */
export function uploadedFile(
  type: string,
  body: Buffer,
): { name: string; type: string; content: Buffer } | undefined {
  const boundary = /boundary="?([^";]+)"?/.exec(type)?.[1]
  if (!boundary) return undefined
  const mark = Buffer.from(`--${boundary}`)
  let start = body.indexOf(mark)
  while (start >= 0) {
    const end = body.indexOf(mark, start + mark.length)
    if (end < 0) return undefined
    const part = body.subarray(start + mark.length + 2, end - 2)
    const gap = part.indexOf('\r\n\r\n')
    const head = part.subarray(0, gap).toString()
    const name = /filename="([^"]*)"/.exec(head)?.[1]
    if (name !== undefined) {
      const fileType = /content-type: *(\S+)/i.exec(head)?.[1] ?? 'application/octet-stream'
      return { name, type: fileType, content: part.subarray(gap + 4) }
    }
    start = end
  }
  return undefined
}
