import type { SocketMessage } from '@/utils/socketMessages'
import type { FieldType, ReplySchema } from '@/utils/normalize'
import type { JsonObject } from './endpoints'

/**
 * Converts numbers to strings, numeric strings to numbers and booleans to 1 or 0, because the real server sometimes
 * sends values in these types. Strings such as "007", which would lose characters as a number, stay unchanged.
 */
function toOtherType(value: unknown): unknown {
  if (typeof value === 'number') return String(value)
  if (typeof value === 'boolean') return Number(value)
  if (typeof value === 'string') return /^[1-9]\d{0,14}$/.test(value) ? Number(value) : value
  return value
}

const nestInData = (data: unknown) => ({ data })

/**
 * The real server sometimes wraps the data of these endpoints, for example in `{ data }` or in a list, and sometimes not.
 * If the sandbox normally omits the wrapper, the function adds it; otherwise, the function removes it.
 */
const wrapperChangesByEndpoint: Partial<Record<string, (data: unknown) => unknown>> = {
  'goods/getMyCollection': nestInData,
  'series/on/sell': nestInData,
  'series/sold': nestInData,
  'series/got': nestInData,
  'series/gift': (data) => (data as JsonObject).data,
  'userCredit/getUserCredit': (data) => (Array.isArray(data) && data.length === 1 ? data[0] : data),
}

/**
 * Converts a reply to the alternative format, in which missing values are `null` or an empty object, and lists end with
 * an additional `null`. The real server formats its replies inconsistently, so tests check that the app accepts both
 * formats. To send the alternative format, start the sandbox with REPLY_FORMAT=alternative.
 */
export function toAlternativeFormat(
  endpoint: string,
  { errno, data, ...otherFields }: JsonObject,
  schema: ReplySchema,
): JsonObject {
  function convert(value: unknown, fieldType?: FieldType): unknown {
    if (typeof fieldType === 'object' && !Array.isArray(fieldType)) {
      const [valueType] = Object.values(fieldType) as FieldType[]
      if (value !== null && value !== undefined) return convert(value, valueType)
      return typeof valueType === 'number' ? {} : null
    }
    if (Array.isArray(value)) {
      const [elementType] = Array.isArray(fieldType) ? fieldType : []
      const elements = value.map((element) => convert(element, elementType))
      return elements.length ? [...elements, ...(typeof elementType === 'number' ? [null] : [])] : null
    }
    if (typeof value !== 'object' || value === null) return toOtherType(value)
    const fields = typeof fieldType === 'number' ? schema.records[fieldType] : {}
    const fieldNames = new Set([...Object.keys(value), ...Object.keys(fields)].filter((name) => name !== '*'))
    return Object.fromEntries(
      [...fieldNames].map((name) => [
        name,
        convert((value as JsonObject)[name], fields[name] ?? fields['*']),
      ]),
    )
  }

  const changeWrapper = wrapperChangesByEndpoint[endpoint] ?? ((data) => data)
  // replies with a `body` contain Alipay parameters. In them, the real server sends `success` instead of `errno`
  return {
    ...(otherFields.body ? {} : { errno }),
    ...otherFields,
    data: changeWrapper(convert(data, schema.replies[endpoint])),
  }
}

/** Converts a WebSocket message to the alternative format, in which empty fields are omitted. */
export const toAlternativeMessage = ({ type, data }: SocketMessage) =>
  JSON.parse(JSON.stringify({ type: String(type), data }), (_, value) => toOtherType(value) ?? undefined)
