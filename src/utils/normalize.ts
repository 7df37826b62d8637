import { apiTable } from './apiTable'
import type { SocketMessage } from './socketMessages'

/**
 * What a record declares a field to be: a number, a price, text, yes or no, a list, or a record, told by its place in
 * `records`; `a` has several forms, and its pages take it as it is. `-` wraps what may be missing, `?` what may be null.
 */
export type FieldType =
  'n' | 'p' | 't' | 'y' | 'a' | [row: FieldType] | number | { '?': FieldType } | { '-': FieldType }

export interface ReplySchema {
  /** By the path of the endpoint, without a slash at its end. */
  replies: Partial<Record<string, FieldType>>
  /** By the type of the socket's frame. */
  frames: Partial<Record<number, FieldType>>
  /** `*` stands for fields of any name. */
  records: Record<string, FieldType>[]
}

const YES_OR_NO: Partial<Record<string, boolean>> = { true: true, 1: true, false: false, 0: false }

function plain(value: unknown, form: 'n' | 'p' | 't' | 'y'): unknown {
  if (form === 't') return typeof value === 'number' ? String(value) : value
  if (form === 'y') return YES_OR_NO[String(value)] ?? value
  if (typeof value === 'boolean') return Number(value)
  // a longer one is no amount, and would lose its last digits
  const isNumber =
    typeof value === 'string' && value.trim() && Math.abs(Number(value)) <= Number.MAX_SAFE_INTEGER
  return isNumber ? Number(value) : value
}

/** Nobody declares a record without fields: where nothing is there, the platform sends one now and then. */
const isNothing = (value: unknown) =>
  value === null || value === undefined || (typeof value === 'object' && !Object.keys(value).length)

/** Older envelopes hold a list one level deeper, and some replies a single row without its list. */
function rowsOf(value: unknown): unknown[] {
  if (!value) return []
  const rows = typeof value === 'object' && 'data' in value ? value.data : value
  return (Array.isArray(rows) ? rows : [rows]).filter((row) => !isNothing(row))
}

/** What stands for a value that is always there, and is not: sums, texts and lists are empty, a price is unknown. */
const EMPTY = { n: 0, p: NaN, t: '', y: false }

/**
 * Brings the data of a reply into the form that its record declares, in place. What may be missing is missing, however
 * the platform says so; nothing comes for a record that is not there.
 */
export function coerceToType(data: unknown, form: FieldType, records: ReplySchema['records']): unknown {
  function bring(value: unknown, form: FieldType): unknown {
    if (form === 'a') return value
    if (Array.isArray(form)) return rowsOf(value).map((one) => bring(one, form[0]))
    if (typeof form === 'object') {
      const [[unset, one]] = Object.entries(form) as [string, FieldType][]
      const isUnset = typeof one === 'number' ? isNothing(value) : value === null || value === undefined
      if (isUnset) return unset === '-' ? undefined : null
      return bring(value, one)
    }
    if (typeof form === 'string')
      return value === null || value === undefined ? EMPTY[form] : plain(value, form)
    if (isNothing(value)) value = emptyRecord(form) ?? value
    if (typeof value !== 'object' || value === null) return value
    const fields = records[form]
    const record = (Array.isArray(value) && 'data' in fields ? { data: value } : value) as Record<
      string,
      unknown
    >
    for (const field of Object.keys('*' in fields ? record : fields)) {
      const now = bring(record[field], fields[field] ?? fields['*'])
      if (now !== record[field]) record[field] = now
    }
    return record
  }

  /** Only lists with their counts, sums and permissions can be empty: a record with a text of its own can't be made up. */
  function emptyOf(form: FieldType): unknown {
    if (form === 'n') return 0
    if (form === 'a') return null
    if (form === 'y') return false
    if (typeof form === 'string') return undefined
    if (Array.isArray(form)) return []
    if (typeof form === 'object') return Object.values(form).some(Array.isArray) ? [] : null
    const fields = Object.entries(records[form]).map(([field, one]) => [field, emptyOf(one)])
    return fields.some(([, empty]) => empty === undefined) ? undefined : Object.fromEntries(fields)
  }

  /** Within a reply: a lot without bids, a cart without sums. */
  function emptyRecord(form: number): unknown {
    const empty = emptyOf(form) as object | undefined
    return empty && Object.values(empty).some((one) => one !== null) ? empty : undefined
  }

  if (typeof form !== 'number' || !isNothing(data)) return bring(data, form)
  // nothing in place of a whole reply is a list without rows, and never a record of zeros
  const empty = emptyOf(form)
  const isList = Object.values(empty ?? {}).some(Array.isArray)
  const mayBeEmpty = Object.values(records[form]).every((one) => typeof one === 'object' && '-' in one)
  return isList || mayBeEmpty ? bring(empty, form) : undefined
}

const bare = (address: string) => address.replace(/\/$/, '')
let known: Set<string> | undefined

/** The path of the endpoint behind an address, in which values may follow it. */
export function endpointPathOf(url: string): string {
  known ??= new Set(Object.values(apiTable).map(bare))
  let address = bare(url)
  while (address && !known.has(address)) address = address.slice(0, Math.max(address.lastIndexOf('/'), 0))
  return address.slice(address.indexOf('/wx/') + 4)
}

let forms: Partial<ReplySchema> | undefined
const declared = () => {
  const {
    replies = {},
    frames = {},
    records = [],
  } = (forms ??= JSON.parse(REPLY_FORMS) as Partial<ReplySchema>)
  return { replies, frames, records }
}

/** Errno of a good reply to a question that lacks the record asked for. */
const NOT_FOUND = 404

/** Without the record that it is about, what stands beside it says nothing either. */
const isWhole = (data: unknown, fields: Record<string, FieldType>) =>
  data !== undefined &&
  Object.entries(fields).every(
    ([field, form]) => typeof form !== 'number' || !isNothing((data as Record<string, unknown>)[field]),
  )

/**
 * A good reply as its record declares it. The platform writes a number now as a number, now as text, and an empty
 * list now as one, now as nothing: that ends here, and pages compare and add what they get.
 */
export function normalizeReply<Reply extends { errno?: number; errmsg?: string; data?: unknown }>(
  url: string,
  reply: Reply,
  isQuestion = false,
): Reply {
  const { replies, records } = declared()
  const form = replies[endpointPathOf(url)]
  if (reply.errno || form === undefined) return reply
  const data = coerceToType(reply.data, form, records)
  if (isQuestion && typeof form === 'number' && !isWhole(data, records[form]))
    return { ...reply, errno: NOT_FOUND, errmsg: '未找到相关信息', data }
  return { ...reply, data }
}

/** The same for what the socket brings. */
export function normalizeMessage(frame: { type: unknown; data?: unknown }): SocketMessage {
  const { frames, records } = declared()
  const type = Number(frame.type)
  const form = frames[type]
  return {
    type,
    data: form === undefined ? frame.data : coerceToType(frame.data, form, records),
  } as SocketMessage
}
