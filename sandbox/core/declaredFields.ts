import type { SocketMessage } from '@/utils/socketMessages'
import { readReplySchema } from '../../scripts/replySchema'
import type { FieldType } from '@/utils/normalize'
import type { Fields } from './endpoints'

export const replySchema = readReplySchema()

/**
 * The platform has promised the fields that the app's records declare, and no others: whatever else a trade answers
 * stays here, so that no page gets used to it.
 */
function named(value: unknown, form: FieldType): unknown {
  if (typeof value !== 'object' || value === null || typeof form === 'string') return value
  if (Array.isArray(form)) return Array.isArray(value) ? value.map((one) => named(one, form[0])) : value
  if (typeof form === 'object') return named(value, Object.values(form)[0])
  const fields = replySchema.records[form]
  return Object.fromEntries(
    Object.entries(value).flatMap(([name, one]) => {
      const field = fields[name] ?? fields['*']
      return field === undefined ? [] : [[name, named(one, field)]]
    }),
  )
}

export function keepDeclaredFields(endpoint: string, { data, ...envelope }: Fields): Fields {
  // values in a path are none of its name
  const form = replySchema.replies[endpoint.replace(/\/:.*/, '')]
  return form === undefined || data === undefined ? envelope : { ...envelope, data: named(data, form) }
}

export const keepDeclaredMessageFields = ({ type, data }: SocketMessage) =>
  ({
    type,
    data: replySchema.frames[type] === undefined ? data : named(data, replySchema.frames[type]),
  }) as SocketMessage
