import { sha1 as digest } from '@noble/hashes/legacy'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils'

/** Digest in lower-case hexadecimal digits: the only form in which a password leaves the phone. */
export const sha1 = (text: string) => bytesToHex(digest(utf8ToBytes(text)))
