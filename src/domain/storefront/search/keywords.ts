export interface Keyword {
  keyword: string
}

const KEY = 'historyKeyword'

export const readKeywords = (): Keyword[] => uni.getStorageSync(KEY) || []
export const storeKeywords = (keywords: Keyword[]) => uni.setStorageSync(KEY, keywords)

/**
 * The phone's own history after a search. A keyword keeps its first place;
 * beside a history on the server the phone begins none.
 */
export function addKeyword(kept: Keyword[], keyword: string, hasOther: boolean): Keyword[] {
  if (!kept.length) return hasOther ? [] : [{ keyword }]
  return kept.some((one) => one.keyword === keyword) ? kept : [...kept, { keyword }]
}
