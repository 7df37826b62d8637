import type { SocketMessage } from '@/utils/socketMessages'
import { getReplySchema } from '../../scripts/replySchema'
import type { FieldType } from '@/utils/normalize'
import type { JsonObject } from './endpoints'

export const replySchema = getReplySchema()

/**
 * Removes fields that the app's reply types don't declare. The real server guarantees only declared fields. If the
 * sandbox sent other fields, a page could depend on them by mistake.
 */
function pickDeclaredFields(value: unknown, fieldType: FieldType): unknown {
  if (typeof value !== 'object' || value === null || typeof fieldType === 'string') return value
  if (Array.isArray(fieldType))
    return Array.isArray(value) ? value.map((element) => pickDeclaredFields(element, fieldType[0])) : value
  if (typeof fieldType === 'object') return pickDeclaredFields(value, Object.values(fieldType)[0])
  const fields = replySchema.records[fieldType]
  return Object.fromEntries(
    Object.entries(value).flatMap(([name, fieldValue]) => {
      const declaredType = fields[name] ?? fields['*']
      return declaredType === undefined ? [] : [[name, pickDeclaredFields(fieldValue, declaredType)]]
    }),
  )
}

export function keepDeclaredFields(endpoint: string, { data, ...envelope }: JsonObject): JsonObject {
  // the schema lists endpoints without their path parameters
  const fieldType = replySchema.replies[endpoint.replace(/\/:.*/, '')]
  return fieldType === undefined || data === undefined
    ? envelope
    : { ...envelope, data: pickDeclaredFields(data, fieldType) }
}

export const keepDeclaredMessageFields = ({ type, data }: SocketMessage) =>
  ({
    type,
    data:
      replySchema.messages[type] === undefined ? data : pickDeclaredFields(data, replySchema.messages[type]),
  }) as SocketMessage
