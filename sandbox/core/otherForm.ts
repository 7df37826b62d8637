import type { Frame } from '@/utils/frames'
import type { Fields } from './endpoints'

/** Numbers and text change places where nothing is lost, yes and no are 1 and 0, and an empty list is missing. */
function other(value: unknown): unknown {
  if (typeof value === 'number') return String(value)
  if (typeof value === 'boolean') return Number(value)
  if (typeof value === 'string') return /^[1-9]\d{0,14}$/.test(value) ? Number(value) : value
  if (Array.isArray(value)) return value.length ? value.map(other) : undefined
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(Object.entries(value).map(([field, one]) => [field, other(one)]))
}

/** Older envelopes, by endpoint. */
const envelopes: Partial<Record<string, (data: unknown) => unknown>> = {
  'goods/getMyCollection': (data) => ({ data }),
  'userCredit/getUserCredit': (data) => (Array.isArray(data) && data.length === 1 ? data[0] : data),
}

/**
 * The platform writes one reply in several forms. The sandbox sends the plain one; this is the same reply in the
 * form that is furthest from it, which REPLIES=other makes it send.
 */
export function otherForm(endpoint: string, { errno, data, ...more }: Fields): Fields {
  const envelope = envelopes[endpoint] ?? ((data) => data)
  // a bill for Alipay only says that it succeeded
  return { ...(more.body ? {} : { errno }), ...more, data: other(envelope(data)) }
}

/** The same for a frame of the socket, which leaves out what is empty. */
export const otherFrame = ({ type, data }: Frame) =>
  JSON.parse(JSON.stringify({ type: String(type), data: other(data) }), (_, value) => value ?? undefined)
