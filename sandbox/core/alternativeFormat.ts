import type { SocketMessage } from '@/utils/socketMessages'
import type { FieldType, ReplySchema } from '@/utils/normalize'
import type { JsonObject } from './endpoints'

/**
 * Converts numbers to strings, numeric strings to numbers and booleans to 1 or 0, because the real server sometimes
 * sends values in these types. Strings such as "007", which would lose characters as a number, stay unchanged.
 */
function toAlternativeValue(value: unknown): unknown {
  if (typeof value === 'number') return String(value)
  if (typeof value === 'boolean') return Number(value)
  if (typeof value === 'string') return /^[1-9]\d{0,14}$/.test(value) ? Number(value) : value
  return value
}

const nestInData = (data: unknown) => ({ data })

/** Endpoints for which the real server sometimes wraps the data in another object or array, or omits such a wrapper. */
const envelopes: Partial<Record<string, (data: unknown) => unknown>> = {
  'goods/getMyCollection': nestInData,
  'series/on/sell': nestInData,
  'series/sold': nestInData,
  'series/got': nestInData,
  'series/gift': (data) => (data as JsonObject).data,
  'userCredit/getUserCredit': (data) => (Array.isArray(data) && data.length === 1 ? data[0] : data),
}

/**
 * Converts a reply to the format that differs most from the default format. The real server formats its replies
 * inconsistently, so tests check that the app accepts both formats. Missing values become `null` or an empty object, and
 * lists get an additional `null` entry. The sandbox sends this format if REPLY_FORMAT is "alternative".
 */
export function toAlternativeFormat(
  endpoint: string,
  { errno, data, ...otherFields }: JsonObject,
  schema: ReplySchema,
): JsonObject {
  function convert(value: unknown, fieldType?: FieldType): unknown {
    if (typeof fieldType === 'object' && !Array.isArray(fieldType)) {
      const [presentType] = Object.values(fieldType) as FieldType[]
      if (value !== null && value !== undefined) return convert(value, presentType)
      return typeof presentType === 'number' ? {} : null
    }
    if (Array.isArray(value)) {
      const [elementType] = Array.isArray(fieldType) ? fieldType : []
      const elements = value.map((element) => convert(element, elementType))
      return elements.length ? [...elements, ...(typeof elementType === 'number' ? [null] : [])] : null
    }
    if (typeof value !== 'object' || value === null) return toAlternativeValue(value)
    const fields = typeof fieldType === 'number' ? schema.records[fieldType] : {}
    const names = new Set([...Object.keys(value), ...Object.keys(fields)].filter((name) => name !== '*'))
    return Object.fromEntries(
      [...names].map((name) => [name, convert((value as JsonObject)[name], fields[name] ?? fields['*'])]),
    )
  }

  const wrapData = envelopes[endpoint] ?? ((data) => data)
  // a reply with a `body` contains Alipay parameters; the real server sends `success` instead of `errno` in such replies
  return {
    ...(otherFields.body ? {} : { errno }),
    ...otherFields,
    data: wrapData(convert(data, schema.replies[endpoint])),
  }
}

/** Converts a WebSocket message to the alternative format, in which empty fields are omitted. */
export const toAlternativeMessage = ({ type, data }: SocketMessage) =>
  JSON.parse(
    JSON.stringify({ type: String(type), data }),
    (_, value) => toAlternativeValue(value) ?? undefined,
  )
