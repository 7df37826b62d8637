import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Fields } from './endpoints'
import { now } from './state'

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
export async function uploadedFile(type: string, body: Buffer): Promise<File | undefined> {
  const form = await new Response(new Uint8Array(body), { headers: { 'Content-Type': type } }).formData()
  return [...form.values()].find((value) => typeof value !== 'string')
}
