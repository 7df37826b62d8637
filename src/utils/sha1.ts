import { sha1 as digest } from '@noble/hashes/legacy'
import { bytesToHex } from '@noble/hashes/utils'

/** The script engine of phones has no TextEncoder. */
const utf8 = (text: string) =>
  Uint8Array.from(encodeURIComponent(text).match(/%..|./g) ?? [], (part) =>
    part.length > 1 ? parseInt(part.slice(1), 16) : part.charCodeAt(0),
  )

/** Digest in lower-case hexadecimal digits: the only form in which a password leaves the phone. */
export const sha1 = (text: string) => bytesToHex(digest(utf8(text)))
