import type { SocketMessage } from '@/utils/socketMessages'
import type { FieldType, ReplySchema } from '@/utils/normalize'
import type { Fields } from './endpoints'

/** Numbers and text change places where nothing is lost, and yes and no are 1 and 0. */
function other(value: unknown): unknown {
  if (typeof value === 'number') return String(value)
  if (typeof value === 'boolean') return Number(value)
  if (typeof value === 'string') return /^[1-9]\d{0,14}$/.test(value) ? Number(value) : value
  return value
}

const deeper = (data: unknown) => ({ data })

/** Older envelopes, by endpoint. */
const envelopes: Partial<Record<string, (data: unknown) => unknown>> = {
  'goods/getMyCollection': deeper,
  'series/on/sell': deeper,
  'series/sold': deeper,
  'series/got': deeper,
  'series/gift': (data) => (data as Fields).data,
  'userCredit/getUserCredit': (data) => (Array.isArray(data) && data.length === 1 ? data[0] : data),
}

/**
 * The platform writes one reply in several forms. The sandbox sends the plain one; this is the same reply in the
 * form that is furthest from it, which REPLIES=other makes it send: whatever may be missing is null, or a record
 * without fields, and lists have an empty entry.
 */
export function toAlternativeFormat(
  endpoint: string,
  { errno, data, ...more }: Fields,
  forms: ReplySchema,
): Fields {
  function write(value: unknown, form?: FieldType): unknown {
    if (typeof form === 'object' && !Array.isArray(form)) {
      const [one] = Object.values(form) as FieldType[]
      if (value !== null && value !== undefined) return write(value, one)
      return typeof one === 'number' ? {} : null
    }
    if (Array.isArray(value)) {
      const [row] = Array.isArray(form) ? form : []
      const rows = value.map((one) => write(one, row))
      return rows.length ? [...rows, ...(typeof row === 'number' ? [null] : [])] : null
    }
    if (typeof value !== 'object' || value === null) return other(value)
    const fields = typeof form === 'number' ? forms.records[form] : {}
    const names = new Set([...Object.keys(value), ...Object.keys(fields)].filter((name) => name !== '*'))
    return Object.fromEntries(
      [...names].map((name) => [name, write((value as Fields)[name], fields[name] ?? fields['*'])]),
    )
  }

  const envelope = envelopes[endpoint] ?? ((data) => data)
  // a bill for Alipay only says that it succeeded
  return { ...(more.body ? {} : { errno }), ...more, data: envelope(write(data, forms.replies[endpoint])) }
}

/** The same for a frame of the socket, which leaves out what is empty. */
export const toAlternativeMessage = ({ type, data }: SocketMessage) =>
  JSON.parse(JSON.stringify({ type: String(type), data }), (_, value) => other(value) ?? undefined)
