/**
 * Converts replies and socket messages to their declared types.
 *
 * The server is inconsistent: a number may arrive as a string, and an empty list as a list, as `null` or not at all.
 * The build reads the declared types (see scripts/replySchema.ts), and every reply is converted here, so pages can
 * compare and add values without checking them.
 */
import { apiTable } from './apiTable'
import type { SocketMessage } from './socketMessages'

/**
 * The declared type of a field. The codes are short because they are part of the script that loads at startup:
 * - `'n'` a number, `'p'` a price, `'t'` a text, `'y'` a boolean
 * - `'a'` any value; it is not converted
 * - `['n']` a list of numbers
 * - `3` a record with the fields `records[3]`
 * - `{ '-': 'n' }` a number that may be missing, `{ '?': 'n' }` a number or null
 */
export type FieldType =
  'n' | 'p' | 't' | 'y' | 'a' | [row: FieldType] | number | { '?': FieldType } | { '-': FieldType }

export interface ReplySchema {
  /** The type of each reply's `data`, by endpoint path without a trailing slash. */
  replies: Partial<Record<string, FieldType>>
  /** The type of each socket message's `data`, by `SocketMessageType`. */
  messages: Partial<Record<number, FieldType>>
  /** The fields of each record type, with their types. The name `*` stands for all fields that are not listed. */
  records: Record<string, FieldType>[]
}

const BOOLEAN_BY_TEXT: Partial<Record<string, boolean>> = { true: true, 1: true, false: false, 0: false }

function convertValue(value: unknown, type: 'n' | 'p' | 't' | 'y'): unknown {
  if (type === 't') return typeof value === 'number' ? String(value) : value
  if (type === 'y') return BOOLEAN_BY_TEXT[String(value)] ?? value
  if (typeof value === 'boolean') return Number(value)
  // larger numbers are identifiers and stay text, because a JavaScript number would lose their last digits
  const isNumber =
    typeof value === 'string' && value.trim() && Math.abs(Number(value)) <= Number.MAX_SAFE_INTEGER
  return isNumber ? Number(value) : value
}

const isUnset = (value: unknown) => value === null || value === undefined

/** The server sometimes sends an object without fields for a missing record. */
const isMissingRecord = (value: unknown) =>
  isUnset(value) || (typeof value === 'object' && !Object.keys(value as object).length)

/** Some replies wrap a list in `{ data }`, and some contain a single row instead of a list. */
function toRows(value: unknown): unknown[] {
  if (!value) return []
  const rows = typeof value === 'object' && 'data' in value ? value.data : value
  return (Array.isArray(rows) ? rows : [rows]).filter((row) => !isMissingRecord(row))
}

/** Values for missing required fields. A missing price is unknown, not 0. */
const DEFAULT_VALUES = { n: 0, p: NaN, t: '', y: false }

/**
 * Converts the data of a reply to its declared type. Changes records in place, and returns undefined if the reply
 * should contain a record but has none.
 */
export function coerceToType(data: unknown, type: FieldType, records: ReplySchema['records']): unknown {
  function coerce(value: unknown, type: FieldType): unknown {
    if (type === 'a') return value
    if (Array.isArray(type)) return toRows(value).map((row) => coerce(row, type[0]))
    if (typeof type === 'object') {
      const [[optionalMark, innerType]] = Object.entries(type) as [string, FieldType][]
      const isMissing = typeof innerType === 'number' ? isMissingRecord(value) : isUnset(value)
      if (isMissing) return optionalMark === '-' ? undefined : null
      return coerce(value, innerType)
    }
    if (typeof type === 'string') return isUnset(value) ? DEFAULT_VALUES[type] : convertValue(value, type)
    if (isMissingRecord(value)) value = createEmptyRecord(type) ?? value
    if (typeof value !== 'object' || value === null) return value
    const fields = records[type]
    const record = (Array.isArray(value) && 'data' in fields ? { data: value } : value) as Record<
      string,
      unknown
    >
    for (const field of Object.keys('*' in fields ? record : fields)) {
      const converted = coerce(record[field], fields[field] ?? fields['*'])
      if (converted !== record[field]) record[field] = converted
    }
    return record
  }

  /**
   * Returns the empty value of a type: 0, false, null, an empty list, or a record of such values. Returns undefined for
   * text and prices, which have no sensible empty value, and for records that contain them.
   */
  function createEmpty(type: FieldType): unknown {
    if (type === 'n') return 0
    if (type === 'a') return null
    if (type === 'y') return false
    if (typeof type === 'string') return undefined
    if (Array.isArray(type)) return []
    if (typeof type === 'object') return Object.values(type).some(Array.isArray) ? [] : null
    const fields = Object.entries(records[type]).map(([name, fieldType]) => [name, createEmpty(fieldType)])
    return fields.some(([, empty]) => empty === undefined) ? undefined : Object.fromEntries(fields)
  }

  /**
   * Replaces a record that is missing inside a reply by an empty one, for example with an empty list of bids. Returns
   * undefined if the record type contains text or prices, or if all fields of the empty record would be null.
   */
  function createEmptyRecord(type: number): unknown {
    const emptyRecord = createEmpty(type) as object | undefined
    return emptyRecord && Object.values(emptyRecord).some((value) => value !== null) ? emptyRecord : undefined
  }

  if (typeof type !== 'number' || !isMissingRecord(data)) return coerce(data, type)
  // if a reply contains no data, it is treated as an empty record only if the record has a list, or only optional
  // fields. In other records, the app would show missing numbers as 0
  const emptyRecord = createEmpty(type)
  const hasList = Object.values(emptyRecord ?? {}).some(Array.isArray)
  const areAllFieldsOptional = Object.values(records[type]).every(
    (fieldType) => typeof fieldType === 'object' && '-' in fieldType,
  )
  return hasList || areAllFieldsOptional ? coerce(emptyRecord, type) : undefined
}

const removeTrailingSlash = (url: string) => url.replace(/\/$/, '')
let endpointUrls: Set<string> | undefined

/** The path of the endpoint that a URL belongs to, without ids and other values at the end of the URL. */
export function getEndpointPath(url: string): string {
  endpointUrls ??= new Set(Object.values(apiTable).map(removeTrailingSlash))
  let endpoint = removeTrailingSlash(url)
  while (endpoint && !endpointUrls.has(endpoint))
    endpoint = endpoint.slice(0, Math.max(endpoint.lastIndexOf('/'), 0))
  return endpoint.slice(endpoint.indexOf('/wx/') + 4)
}

let schema: Partial<ReplySchema> | undefined
const getSchema = () => {
  const {
    replies = {},
    messages = {},
    records = [],
  } = (schema ??= JSON.parse(REPLY_SCHEMA) as Partial<ReplySchema>)
  return { replies, messages, records }
}

/** The app's own `errno` for a successful reply that lacks the requested record. */
const NOT_FOUND = 404

/**
 * Whether a reply contains all nested records that its type requires. Without them, the other fields of the reply are
 * meaningless.
 */
const hasAllRecords = (data: unknown, fields: Record<string, FieldType>) =>
  data !== undefined &&
  Object.entries(fields).every(
    ([field, type]) => typeof type !== 'number' || !isMissingRecord((data as Record<string, unknown>)[field]),
  )

/**
 * Converts a successful reply to its declared type. If the reply to a GET request lacks the requested record, it
 * becomes a "not found" error.
 */
export function normalizeReply<Reply extends { errno?: number; errmsg?: string; data?: unknown }>(
  url: string,
  reply: Reply,
  isGetRequest = false,
): Reply {
  const { replies, records } = getSchema()
  const type = replies[getEndpointPath(url)]
  if (reply.errno || type === undefined) return reply
  const data = coerceToType(reply.data, type, records)
  if (isGetRequest && typeof type === 'number' && !hasAllRecords(data, records[type]))
    return { ...reply, errno: NOT_FOUND, errmsg: '未找到相关信息', data }
  return { ...reply, data }
}

export function normalizeMessage(message: { type: unknown; data?: unknown }): SocketMessage {
  const { messages, records } = getSchema()
  const messageType = Number(message.type)
  const dataType = messages[messageType]
  return {
    type: messageType,
    data: dataType === undefined ? message.data : coerceToType(message.data, dataType, records),
  } as SocketMessage
}
