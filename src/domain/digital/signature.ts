import { reactive } from 'vue'
import { localized } from '@/app/language'
import { session } from '@/utils/session'

/** How a buyer signs a piece, and what the signature can be read with. Neither stands in an address. */
export interface Signature {
  source: string
  password: string
}

const signatures = reactive(new Map<string, Signature>())
const keyOf = (goodsId: number | string) => `${session.user.userId} ${goodsId}`

/** As it is typed for a piece that the user is about to buy. */
export const signatureOf = (goodsId: number | string): Signature =>
  signatures.get(keyOf(goodsId)) ?? { source: '', password: '' }

export const sign = (goodsId: number | string, typed: Partial<Signature>) =>
  void signatures.set(keyOf(goodsId), { ...signatureOf(goodsId), ...typed })

/** The piece is bought: the next one is signed anew. */
export const forgetSignature = (goodsId: number | string) => void signatures.delete(keyOf(goodsId))

const LONGEST = 20

/** What is wrong with a signature. */
export function validateSignature({ source, password }: Signature): string | undefined {
  if (source.trim().length > LONGEST)
    return localized('签名不能超过20个字符', 'A signature has 20 characters at most')
  return source.trim() && password
    ? undefined
    : localized('请填写私人签名和密码', 'Please fill in signature and password')
}
