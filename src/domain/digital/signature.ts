import { reactive } from 'vue'
import { localized } from '@/app/language'
import { session } from '@/utils/session'

/**
 * A private signature: a text that the buyer attaches to a collectible, and that can only be read with a password.
 * Neither the text nor the password may appear in a URL.
 */
export interface Signature {
  source: string
  password: string
}

const signatures = reactive(new Map<string, Signature>())
const toMapKey = (goodsId: number | string) => `${session.user.userId} ${goodsId}`

/** The signature entered so far for a collectible that the user is about to buy. */
export const getSignature = (goodsId: number | string): Signature =>
  signatures.get(toMapKey(goodsId)) ?? { source: '', password: '' }

export const updateSignature = (goodsId: number | string, changes: Partial<Signature>) =>
  void signatures.set(toMapKey(goodsId), { ...getSignature(goodsId), ...changes })

/** Called after the purchase, so that the buyer enters a new signature for the next copy. */
export const deleteSignature = (goodsId: number | string) => void signatures.delete(toMapKey(goodsId))

const MAX_SIGNATURE_LENGTH = 20

export function validateSignature({ source, password }: Signature): string | undefined {
  if (source.trim().length > MAX_SIGNATURE_LENGTH)
    return localized('签名不能超过20个字符', 'The signature can have 20 characters at most')
  return source.trim() && password
    ? undefined
    : localized('请填写私人签名和密码', 'Please enter a signature and password')
}
