/** An entry of the search history or of the suggested keywords. */
export interface Keyword {
  keyword: string
}

const STORAGE_KEY = 'historyKeyword'

export const readKeywords = (): Keyword[] => uni.getStorageSync(STORAGE_KEY) || []
export const storeKeywords = (keywords: Keyword[]) => uni.setStorageSync(STORAGE_KEY, keywords)

/**
 * Adds a keyword to the search history on the phone. A keyword that is already in the history keeps its position. If
 * the history on the phone is empty and the server has one, nothing is added.
 */
export function addKeyword(storedKeywords: Keyword[], keyword: string, hasServerHistory: boolean): Keyword[] {
  if (!storedKeywords.length) return hasServerHistory ? [] : [{ keyword }]
  return storedKeywords.some((entry) => entry.keyword === keyword)
    ? storedKeywords
    : [...storedKeywords, { keyword }]
}
