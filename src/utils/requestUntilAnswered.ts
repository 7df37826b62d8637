import type { Endpoint } from './apiTable'
import { pollUntil } from './poll'
import { isDefinitiveReply, NOT_SIGNED_IN, request, type ApiReply } from './request'

/**
 * Repeats a request for up to ten seconds while the server is busy or doesn't reply. For questions such as "Has the user
 * paid the deposit?", where a missing answer must not count as "no".
 */
export const requestUntilAnswered = <Data>(
  endpoint: string | Endpoint<Data>,
  fields?: Record<string, unknown>,
): Promise<ApiReply<Data> | undefined> =>
  pollUntil(
    () => request(endpoint, fields),
    (reply) => reply.errno === NOT_SIGNED_IN || isDefinitiveReply(reply),
    { timeoutMs: 10_000 },
  )
