import { sha1 as digest } from '@noble/hashes/legacy'
import { bytesToHex } from '@noble/hashes/utils'

/** UTF-8 bytes of a text. The JavaScript engine of the phone app has no TextEncoder. */
const toUtf8 = (text: string) =>
  Uint8Array.from(encodeURIComponent(text).match(/%..|./g) ?? [], (part) =>
    part.length > 1 ? parseInt(part.slice(1), 16) : part.charCodeAt(0),
  )

/** SHA-1 digest in lower-case hexadecimal. The server expects passwords in this form. */
export const sha1 = (text: string) => bytesToHex(digest(toUtf8(text)))
