import type { Envelope } from '@/utils/request'

/** The data of a good reply. Whatever else comes, the storefront shows nothing and keeps what it has. */
export async function dataOf<Data>(call: Promise<Envelope<Data>>): Promise<Data | undefined> {
  try {
    const { errno, data } = await call
    return errno === 0 ? data : undefined
  } catch {
    return undefined
  }
}
