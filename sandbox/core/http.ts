import type { IncomingMessage, ServerResponse } from 'node:http'
import type { JsonObject } from './endpoints'
import { now } from './state'

export async function readBody(request: IncomingMessage): Promise<Buffer> {
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk as Buffer)
  return Buffer.concat(chunks)
}

/** Base URL of a request, such as "http://localhost:8080". */
export const getOrigin = ({ headers }: IncomingMessage) =>
  `http://${headers['x-forwarded-host'] ?? headers.host}`

/** Merges the query parameters and the JSON body. */
export async function readInput(request: IncomingMessage, { searchParams }: URL): Promise<JsonObject> {
  const body = String(await readBody(request))
  return { ...Object.fromEntries(searchParams), ...(body && (JSON.parse(body) as JsonObject)) }
}

export function send(
  response: ServerResponse,
  status: number,
  contentType: string,
  body: string | Buffer,
  isCacheable = false,
) {
  response.writeHead(status, {
    Date: new Date(now()).toUTCString(),
    'Content-Type': contentType,
    'Content-Length': Buffer.byteLength(body),
    'Access-Control-Allow-Origin': '*',
    'Cache-Control': isCacheable ? 'public, max-age=86400' : 'no-store',
  })
  response.end(body)
}

export const sendJson = (response: ServerResponse, body: unknown, status = 200) =>
  send(response, status, 'application/json; charset=utf-8', JSON.stringify(body))

/** Returns the first file of an uploaded multipart form. */
export async function readUploadedFile(contentType: string, body: Buffer): Promise<File | undefined> {
  const form = await new Response(new Uint8Array(body), {
    headers: { 'Content-Type': contentType },
  }).formData()
  return [...form.values()].find((value) => typeof value !== 'string')
}
